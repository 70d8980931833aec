#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/timegate/time_gate_adventure_item.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TimeGateItem;
class TimeGateKeeper;
class TimeGateRecentValdrun;
class TimeGateValdrunSelect;

// Time gates: the open one with its four adventures, or the way to a list of those that can be opened. Which of them it
// shows follows from the account's UserTimeGateHandler.
class TimeGateDialog2 : public FramedDialog
{
public:
    explicit TimeGateDialog2(engine::Drawable* parentClip);
    void Show(UserData& user, OstvarsGameController* controller);
    void Update(float elapsed) override;
    void FinishHide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;

    void TimeGateClicked(TimeGateData& gate); // asks whether to open it
    Callback<void()> OnAdventureStarted; // for one showing

private:
    // Building it
    void AddOpenGate();
    void AddClosedGate();
    void AddRecentValdruns();

    // Display
    void UpdateDisplay();
    void ShowOpenGate();
    TimeGateAdventureItem::State StateOf(std::size_t adventure) const;
    void ShowClosedGate();
    void ShowRecentValdruns();
    std::string Speech() const;
    void ShowValdrunSelect();
    void HideValdrunSelect();
    void SelectDefaultElement();
    void ShowPrompts(); // on consoles
    std::string VariantTerms() const; // empty: none, or no gate is open
    void ShowVariantTerms(); // with a gamepad; the pointer has a tooltip

    // Time
    void ShowTime();
    void Refresh();
    void DataReloaded();
    void DataChanged();
    void StartShining();
    void Shine(float seconds);

    // Opening, closing, starting (time_gate_dialog2_actions.cpp)
    bool TellWhyNot(const TimeGateData& gate) const;
    void OpenGate(std::int32_t hero, std::int32_t cost);
    void TimeGateOpened(TimeGateData* gate);
    void AskToClose();
    void CloseGate();
    void TimeGateClosed();
    void StartAdventure(std::int32_t adventure);
    void Start(std::int32_t adventure);
    void AdventureStarted();

    UserTimeGateHandler* handler = nullptr;
    OstvarsGameController* controller = nullptr;
    Ref<engine::Drawable> mainPage;
    Ref<TimeGateKeeper> keeper;

    Ref<engine::Drawable> openGate; // this or the next one is shown
    Ref<TimeGateItem> gateItem;
    Ref<engine::Drawable> highestArea;
    std::array<Ref<TimeGateAdventureItem>, 4> adventures; // the last one is free play
    Ref<engine::Drawable> completeFirst; // the party is still on an adventure
    Ref<engine::Drawable> completeFirstShine;
    Ref<engine::Drawable> shineMask;
    engine::SimpleTween shineTween;

    Ref<engine::Drawable> closedGate;
    std::array<Ref<engine::Drawable>, 3> closedTexts;
    Ref<engine::DrawableButton> viewButton;

    Ref<engine::Drawable> recentValdruns;
    std::array<Ref<TimeGateRecentValdrun>, 2> recentItems;

    Ref<TimeGateValdrunSelect> valdrunSelect;
    float sinceTick = 0; // seconds
    bool refreshing = false;
    bool opening = false; // the server hasn't answered yet
};

}
