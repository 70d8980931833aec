/*
 * The panel keeps the drawables of the page, its subscriptions and its last size. Both buttons
 * take the same way: each handler passes the callback of its button to AskToClaimBefore.
 */
#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/trials/trials_dialog_panel.h"
#include "game/names.h"

namespace game
{

class TrialsPreviousCampaignDisplay;

// The first page: begins a campaign or goes to look for one.
class TrialsStartPanel : public TrialsDialogPanel
{
public:
    TrialsStartPanel();
    Callback<void()> OnNew;
    Callback<void()> OnJoin;

    void Show() override;
    // The subscriptions end with the page, so none of those in news calls into it while it is
    // hidden.
    void Hide() override { news.Clear(); }
    void Layout(std::int32_t width, std::int32_t height) override;
    std::string Title() const override;
    // Each button has its own gamepad button.
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    // OnNew is not called from here but handed on as the next step. JoinClicked does the same with
    // OnJoin, so a change to the claiming step reaches both buttons.
    void CreateClicked() { AskToClaimBefore(OnNew); }
    void JoinClicked() { AskToClaimBefore(OnJoin); }
    void AskToClaimBefore(const Callback<void()>& next);
    void Refill();
    void ShowTimeLeft();
    void ShowResults(TrialsCampaignDef& campaign);

    Ref<engine::Drawable> title;
    Ref<engine::Drawable> narrativeGround;
    Ref<engine::Drawable> narrative;
    Ref<engine::Drawable> timeLeft; // until trials are open again
    Ref<engine::DrawableButton> createButton;
    Ref<engine::DrawableButton> joinButton;
    Ref<TrialsPreviousCampaignDisplay> previous;
    base::Subscriptions news;
    Vector2 size;
};

}
