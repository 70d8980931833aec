#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class SimpleTimeRemaining;
}

namespace game
{

class TimeGateAdventureItem;
class TimeGateItem;
class TimeGateKeeper;
class TimeGateScrollPanelItem;

// The plain dialog of time gates: up to three that are offered, or the open one with two adventures and free play.
// To be opened by DialogManager; the game itself uses TimeGateDialog2. Nothing in the game makes one yet.
class TimeGateDialog : public FramedDialog
{
public:
    static constexpr std::size_t MostOffered = 3;

    explicit TimeGateDialog(engine::Drawable* parentClip);
    void Show(UserData& user, OstvarsGameController* controller, Callback<void()> closed);
    void Hide(bool instant = false) override;
    void Update(float elapsed) override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    Callback<void()> OnAdventureStarted; // for one showing

private:
    void UpdateDisplay();
    void ShowOpenGate();
    const engine::SimpleTimeRemaining& Remaining() const;
    void ShowTime();
    void Reload();
    void Reloaded();
    void Choose(TimeGateData& gate);
    void AskToClose();
    void Start();
    void AdventureStarted();

    UserTimeGateHandler* handler = nullptr;
    OstvarsGameController* controller = nullptr;
    Callback<void()> closed;
    Ref<TimeGateKeeper> keeper;
    Ref<engine::Drawable> waiting; // none is offered or open
    std::array<Ref<TimeGateScrollPanelItem>, MostOffered> offered;
    Ref<engine::Drawable> openGate;
    Ref<TimeGateItem> gateItem;
    std::array<Ref<TimeGateAdventureItem>, 3> adventures; // the last one is free play
    Ref<engine::Drawable> completeFirst; // the party is still on an adventure
    float sinceTick = 0; // seconds
    bool reloading = false;
};

}
