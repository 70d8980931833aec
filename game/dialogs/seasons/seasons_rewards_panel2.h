#pragma once

#include "base/subscriptions.h"
#include "game/defs/forward.h"
#include "game/dialogs/seasons/seasons_dialog_panel.h"
#include "game/names.h"

namespace game
{

class ClaimAllUnclaimedRewardsBox;
class SeasonRewardPreviewDisplay2;
class SeasonRewardTrackDisplay;

// The rewards by level, and the one that is chosen. The first seasons also had a track for what comes after them.
class SeasonsRewardsPanel2 : public SeasonsDialogPanel
{
public:
    SeasonsRewardsPanel2(SeasonsDialog& dialog, bool bonusTracks);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;
    void SelectReward(std::int32_t rewardID);

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void RewardSelected(const SeasonRewardDef& reward);
    void Refresh(); // page and selection stay
    void MoveCursorToSelection();
    void SeasonChanged(std::int32_t season);

    const bool bonusTracks;
    Ref<engine::Drawable> picture; // of the season
    Ref<engine::Drawable> shelf;
    Ref<SeasonRewardPreviewDisplay2> preview;
    Ref<ClaimAllUnclaimedRewardsBox> claimAll;
    Ref<SeasonRewardTrackDisplay> track;
    Vector2 size;
    base::Subscriptions account; // while it is shown
};

}
