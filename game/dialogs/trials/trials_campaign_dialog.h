#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class LocationAdventuresDialog;
class TrialsCampaignPanel;

// The running campaign. It fills the screen.
class TrialsCampaignDialog : public engine::Dialog
{
public:
    explicit TrialsCampaignDialog(engine::Drawable* parentClip);
    // The dialog opens once the campaign's newest state and its adventures are known.
    void Show(UserTrialsHandler& trials);
    void Refreshed(); // the trials handler has read new data by itself
    Callback<void()> OnRefreshClose; // the campaign has ended; forgotten when the dialog hides

    void Hide(bool instant = false) override;
    void FinishHide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Open();
    bool ShowCampaign();
    AdventureDef* FindAdventure() const;
    void ShowAdventure();
    void AdventureStarted();
    void CampaignEnded();
    void ShowFAQ();
    void Close() { Hide(); }
    void Layout(std::int32_t width, std::int32_t height);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    std::array<Ref<engine::Drawable>, 2> torches;
    Ref<engine::Drawable> frame;
    Ref<TrialsCampaignPanel> panel;
    Ref<engine::DrawableButton> faqButton;
    Ref<engine::DrawableButton> closeButton;
    UserTrialsHandler* handler = nullptr;
    Weak<LocationAdventuresDialog> adventureDialog;
    bool hasRefreshed = false; // for this opening
    bool hasAskedForAdventures = false; // for this opening
    bool saysItEnded = false; // until the player has read it
};

}
