#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TrialsCreateDialog;
class TrialsDialogPanel;
class TrialsJoinPanel;
class TrialsLobbyPanel;
class TrialsStartPanel;

// The way to a campaign: it is opened or joined here, and waits for its players. Once it runs the TrialsCampaignDialog
// shows it.
class TrialsDialog : public FramedDialog
{
public:
    explicit TrialsDialog(engine::Drawable* parentClip);
    void Show(UserTrialsHandler& trials);
    void Refreshed(); // the trials handler has read new data by itself

    void Hide(bool instant = false) override;
    void FinishHide() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowPage(TrialsDialogPanel& page); // with new data, if it needs them
    void ShowPageNow(TrialsDialogPanel& page);
    void ShowStart();
    void ShowJoin();
    void ShowLobby();
    void LeaveLobby();

    void AskHowToCreate();
    void Create(TrialsCampaignDef& campaign, Cost* cost, bool autoStart);
    void Join(std::string_view code);
    void CampaignStarted();
    void ShowFAQ();

    Ref<PanelHolder> pages;
    Ref<TrialsStartPanel> start;
    Ref<TrialsJoinPanel> join;
    Ref<TrialsLobbyPanel> lobby;
    Ref<engine::DrawableButton> faqButton;
    UserTrialsHandler* handler = nullptr;
    TrialsDialogPanel* awaited = nullptr; // until new data have come for it
    Weak<TrialsCreateDialog> createDialog;
    bool cameFromJoin = false; // opened from the lobby
    bool isBusy = false; // a campaign is being opened or joined
};

}
