#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/trials/trials_seat_row.h"

namespace game
{

// A trial of the lobby: who has taken it, or the button that takes it.
class TrialsLobbyRoleDisplay : public TrialsSeatRow
{
public:
    TrialsLobbyRoleDisplay();
    void Init(TrialsCampaignDef& campaign, TrialsRoleDef& shown);
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void(TrialsRoleDef&)> OnChoose; // also with how to pay, if guests have to
    Callback<void()> OnUnchoose;
    engine::DrawableButton& ChooseButton() const { return *chooseButton; }

private:
    void ChooseClicked();
    void UnchooseClicked() { OnUnchoose(); }

    Ref<engine::DrawableButton> chooseButton;
    Ref<engine::Drawable> rewardGround;
    Ref<engine::UniformScaledGraphic> reward;
    Ref<engine::DrawableButton> unchooseButton;
    TrialsRoleDef* role = nullptr;
    TrialsCampaignDef* campaign = nullptr;
};

}
