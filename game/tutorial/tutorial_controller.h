#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"
#include "game/tutorial/name_and_params.h"
#include "game/user/forward.h"

namespace game
{

class ArrowContainer;
class TutorialArrow;
class TutorialConditionHandler;
class TutorialDialog;
class TutorialHighlight;
struct ConditionTree;
struct TutorialClip;

// Runs the steps of a party's tutorial, one at a time: it waits until one begins, shows it, and waits until it is done.
// Which one comes next is up to the derived classes. Owned by the party's controller, whose GetTutorialController() is
// none if all was done before the party's battle began.
//
// Its sources are split: tutorial_controller.cpp (steps, options), _conditions (what it waits for), _interface (what
// the player sees) and _actions.
class TutorialController : public base::Object, public engine::IGamepadElementOwner
{
public:
    explicit TutorialController(OstvarsGameController&);

    bool Active() const { return active; }
    bool InActiveState() const { return activeState != nullptr; }
    bool HasDialogOpen() const; // or an arrow
    bool IsSeen() const; // the same, unless it is hidden meanwhile
    bool AtOrPastState(std::string_view name) const;
    AreaLevel* FakeArea() const { return fakeArea; } // while the option "fake_quest" is set

    // Options that steps set for the rest of the game: "block_next_area", "no_area_clicks" …
    bool Option(Symbol name) const { return options.Contains(name); }
    void AddOption(Symbol name);
    void RemoveOption(Symbol name);

    // For dialogs that must stay usable meanwhile
    void PauseForDialog();
    void ResumeAfterDialog(); // counted
    Callbacks<void()> OnCurrentStateCleared; // once

    bool ClosesWithB() const; // a gamepad's B closes the speech now, and doesn't attack
    bool IsGamepadButtonAllowed(engine::GamepadButton button) const;
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::TutorialController; }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;
    base::Object& AsObject() override { return *this; }

    // For the battle's controller
    virtual void Init(std::span<TutorialStateDef* const> all);
    void Start();
    virtual void CancelTutorial();
    void HardStopTutorial(); // before the controller is dropped

protected:
    // Makes a state active, or tells that there is none left.
    virtual bool InitialStateSetup() = 0;
    virtual void StateFinished(TutorialStateDef& state) = 0;
    virtual void ConditionDoneNoActiveState() { }
    virtual void ConditionDoneInActiveState() { } // which isn't done yet
    virtual void RunAction(const NameAndParams& action);
    // The answer of conditions that need the player, while Start finds out which steps are done.
    virtual std::optional<bool> GetStartingConditionValue() const { return {}; }

    void SetTutorialState(TutorialStateDef& state);
    void BreakOffActiveState(); // it may start again, after the one that the caller sets
    void TutorialFinished(bool completed);
    void FireCurrentStateCleared();
    TutorialStateDef* FindState(std::string_view name) const; // or none
    UserData& Account() const;

    // Without a tree the answer is no, but yes while Start runs.
    bool CheckConditions(const std::optional<ConditionTree>& tree, Set<std::int32_t>* sticky = nullptr);
    bool DoneConditionsHold(TutorialStateDef& state);
    void ListenFor(const std::optional<ConditionTree>& tree);
    void StopListening();
    void ConditionDone() { mustCheck = true; } // it may be done, the next pass checks it
    void ForgetWhatHappened(); // the seconds waited, and what was closed or clicked

    OstvarsGameController& controller;
    std::vector<TutorialStateDef*> states;
    TutorialStateDef* activeState = nullptr;
    bool startsAtOnce = false; // a state that was set; else it waits for its start conditions
    bool dialogClosed = false;

private:
    void Update(float elapsed);
    void CheckActiveState();
    void StartActiveState();
    void FinishActiveState();
    void ClearState();
    void Save(std::string_view source) const;
    void MakeFakeArea();

    // Conditions
    std::optional<bool> Check(const ConditionTree& tree, Set<std::int32_t>* sticky = nullptr);
    std::optional<bool> CheckCondition(const NameAndParams& condition);

    // Speech, arrows and blockers on the screen
    UIController* Hud() const; // none for a party in the background
    void ShowStateUI(UIController& hud);
    void HideStateUI();
    void PlaceSpeech(UIController& hud);
    void Resized();
    void ShowFormationArrows();
    void ActivateBlocker();
    void UpdateStateUI(UIController& hud); // what it points at and leaves usable comes and goes
    bool IsCoveredByDialog(const TutorialClip& clip) const; // call it only while one is open
    bool IsBehindGamepadPrompts() const;
    void PointAt(UIController& hud, const TutorialClip& clip);
    void StopPointing();
    void ArrowPlaced();
    void DialogClosed();
    void BlockerClicked();

    Dictionary<Symbol, Ref<TutorialConditionHandler>> handlers;
    std::vector<TutorialConditionHandler*> listening; // one entry for each condition
    std::vector<std::pair<NameAndParams, bool>> polled; // conditions that nobody announces, and whether they held
    bool mustCheck = false;
    bool blockerClicked = false;
    float secondsWaited = 0;

    Set<Symbol> options;
    Ref<AreaLevel> fakeArea;
    bool active = false;
    bool started = false; // the active state
    bool starting = false; // within Start
    bool tearingDown = false;
    std::int32_t pauses = 0;

    const Ref<TutorialDialog> dialog;
    const Ref<TutorialArrow> arrow;
    const Ref<TutorialHighlight> highlight;
    const Ref<ArrowContainer> formationArrows;
    const Ref<ChatAvoidRegion> arrowRegion;
    Weak<engine::Drawable> pointedAt;
    engine::SimpleTimer blockerTimer;
    engine::SimpleTimer attacking; // with a gamepad's B: the next press may be meant for the battle, too
    bool shown = false; // the active state's interface
};

}
