/*
 * Takes the player through one step after another: SetTutorialState makes a step active,
 * StartActiveState runs it once its start conditions hold, and FinishActiveState ends it and hands
 * over to StateFinished, where derived classes choose what follows. Condition handlers don't move
 * steps themselves but raise mustCheck, which Update reads once a frame before CheckActiveState
 * decides. The flag "started" tells a waiting step from a running one and guards the teardown in
 * ClearState. Init must come before Start, which registers Update only if InitialStateSetup found
 * something to do.
 */
#include "game/tutorial/tutorial_controller.h"

#include "base/scoped.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/arrow_container.h"
#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/features/quest_def.h"
#include "game/dialogs/features/tutorial_dialog.h"
#include "game/hud/boxes/chat_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/conditions/condition_table.h"
#include "game/tutorial/conditions/tutorial_condition_handler.h"
#include "game/tutorial/tutorial_arrow.h"
#include "game/tutorial/tutorial_events.h"
#include "game/tutorial/tutorial_highlight.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using engine::EnterFrameManager;
using engine::GamepadButton;
using engine::GamepadManager;

namespace
{

constexpr float secondsBetweenAttacks = 1.5f; // at most, of a player who attacks with B

}

TutorialController::TutorialController(OstvarsGameController& controller)
    : controller(controller),
      dialog(New<TutorialDialog>(&controller)),
      arrow(New<TutorialArrow>()),
      highlight(New<TutorialHighlight>()),
      formationArrows(New<ArrowContainer>()),
      arrowRegion(New<ChatAvoidRegion>())
{
    // All handlers share one callback that only sets a flag, so a condition that comes true in the
    // middle of battle code never switches the step there.
    for (const Symbol name : TutorialConditions::Names()) {
        const Ref<TutorialConditionHandler> handler = TutorialConditions::Make(name);
        handler->Init(controller, Bind<&TutorialController::ConditionDone>(this));
        handlers.Add(name, handler);
    }
    formationArrows->SetZ(-999); // below the heroes
    formationArrows->SetMouseEnabled(false);
    formationArrows->SetMouseChildren(false);
    dialog->OnClose = Bind<&TutorialController::DialogClosed>(this);
    arrow->OnArrowPositionSet.Add(Bind<&TutorialController::ArrowPlaced>(this));
    controller.OnResize.Add(Bind<&TutorialController::Resized>(this));
}

UserData& TutorialController::Account() const
{
    return controller.GetUserData();
}

// --- From the first step to the last

void TutorialController::Init(std::span<TutorialStateDef* const> all)
{
    states.assign(all.begin(), all.end());
    // The definitions aren't owned here and keep their sticky results between runs; left in place,
    // those would count towards the done conditions of this run.
    for (TutorialStateDef* state : states)
        state->StickyCompletedDoneConditions.Clear();
    activeState = nullptr;
    started = false;
}

void TutorialController::Start()
{
    const base::Scoped inStart(starting, true);
    // SetTutorialState sets "active" too, but the return value has the last word.
    active = InitialStateSetup();
    if (active)
        EnterFrameManager::Instance().Add(this, Bind<&TutorialController::Update>(this));
    else
        TutorialFinished(true); // others wait for it
}

void TutorialController::TutorialFinished(bool completed)
{
    active = false;
    EnterFrameManager::Instance().Remove(this);
    Account().StatHandler().ForcedTutorialDone = completed;
    // Loops over a copy, because RemoveOption changes the set itself.
    for (const Symbol option : Set<Symbol>(options))
        RemoveOption(option);
    if (completed)
        Save("tutorial_finished");
    controller.GetTutorialEvents().FireTutorialFinished();
    FireCurrentStateCleared();
}

void TutorialController::CancelTutorial()
{
    if (!active)
        return;
    const base::Scoped teardown(tearingDown, true);
    // Must come before activeState is reset: it reads there whether the step had paused the game.
    ClearState();
    activeState = nullptr;
    TutorialFinished(false);
}

void TutorialController::HardStopTutorial()
{
    // Unlike CancelTutorial, this writes no stat, removes no options and doesn't announce the end
    // of the tutorial; only those waiting in OnCurrentStateCleared are called.
    EnterFrameManager::Instance().Remove(this);
    ClearState();
    activeState = nullptr;
    FireCurrentStateCleared();
}

void TutorialController::FireCurrentStateCleared()
{
    // The list is emptied before the calls, so a callback that registers again waits for the next
    // time.
    std::exchange(OnCurrentStateCleared, {})();
}

void TutorialController::Save(std::string_view source) const
{
    Account().SaveAccount({.Source = std::string(source)});
}

TutorialStateDef* TutorialController::FindState(std::string_view name) const
{
    const auto state = std::ranges::find(states, name, &TutorialStateDef::Name);
    // Steps may be unnamed, so an empty name finds none of them. With duplicates the first one
    // wins.
    return name.empty() || state == states.end() ? nullptr : *state;
}

bool TutorialController::AtOrPastState(std::string_view name) const
{
    const TutorialStateDef* const state = FindState(name);
    // Compares positions: with step 5 active, the names of steps 3 and 5 give true, that of step 6
    // false. An unknown name or no active step gives false as well.
    return state && activeState && activeState->Index >= state->Index;
}

// --- One step

void TutorialController::SetTutorialState(TutorialStateDef& state)
{
    if (UIController* const hud = Hud())
        hud->GetTopBar().SetMinimized(false, true);
    StopListening();
    activeState = &state;
    active = true;
    // A running step must have gone through ClearState before this. With the flag down, ClearState
    // returns early and would no longer give back the gamepad or the pause.
    started = false;
    state.HasEverBeenStarted = true;
    state.ChangedAreaSinceLastRan = false;
    // Options apply while the step still waits for its start conditions. One that stands in both
    // lists ends up removed.
    for (const Symbol option : state.AddOptions)
        AddOption(option);
    for (const Symbol option : state.RemoveOptions)
        RemoveOption(option);
    // Otherwise a dialog closed during the previous step could fulfil a condition of this one.
    ForgetWhatHappened();
    if (startsAtOnce || CheckConditions(state.StartConditions))
        StartActiveState();
    else
        ListenFor(state.StartConditions);
}

void TutorialController::StartActiveState()
{
    TutorialStateDef& state = *activeState;
    GamepadManager::Instance().PushOwner(*this);
    StopListening();
    started = true;
    // Time is counted anew from here: 4 seconds spent waiting for the start don't help a done
    // condition.
    ForgetWhatHappened();
    for (const NameAndParams& action : state.Actions)
        RunAction(action);
    if (state.PauseGame) {
        controller.EnablePauseTimer(false);
        controller.Pause(true);
    }
    ListenFor(state.DoneConditions);
    // The done conditions may hold already, and then no handler might report a change. The check
    // comes in the next pass, not at once.
    mustCheck = true;
}

void TutorialController::FinishActiveState()
{
    // Kept as a reference, because StateFinished may already make another step active.
    TutorialStateDef& state = *activeState;
    // Before StateFinished: the next step may add the same option, and removing it afterwards
    // would take it away again.
    for (const Symbol option : state.RemoveAfterOptions)
        RemoveOption(option);
    ClearState();
    StateFinished(state);
    if (!state.Name.empty())
        controller.GetTutorialEvents().FireTutorialStateComplete(state.Name);
    Save("tutorial_state_complete");
}

void TutorialController::BreakOffActiveState()
{
    for (const Symbol option : activeState->RemoveAfterOptions)
        RemoveOption(option);
    ClearState();
    activeState->HasEverBeenStarted = false;
}

// Leaves the state active: the caller sets another, or none.
void TutorialController::ClearState()
{
    StopListening();
    secondsWaited = 0;
    // A step that never started took neither gamepad nor pause, so there is nothing to undo.
    // Lowering the flag here makes a second call harmless.
    if (!activeState || !std::exchange(started, false))
        return;
    GamepadManager::Instance().RemoveOwner(*this);
    if (activeState->PauseGame) {
        controller.EnablePauseTimer(true);
        controller.Resume(true);
    }
    HideStateUI();
}

void TutorialController::Update(float elapsed)
{
    // Only a dialog that is attached but invisible stops the clock; without a dialog, time runs
    // on.
    const bool isHidden = dialog->HasParent() && !dialog->Visible();
    if (!isHidden) // the player shall have had time to read it
        secondsWaited += elapsed;
    if (activeState && started) {
        UIController* const hud = Hud();
        // The interface waits for the first layout, so it may appear some frames after the step
        // started.
        if (hud && hud->InitialLayoutComplete()) {
            if (!std::exchange(shown, true))
                ShowStateUI(*hud);
            UpdateStateUI(*hud);
        }
    }
    for (const auto& [name, handler] : handlers)
        handler->BeginCheck();
    for (auto& [condition, held] : polled) {
        // A condition without an answer counts as not held. Only a change asks for a check: false
        // to true does, and so does true to false, but true to true doesn't.
        const bool holds = CheckCondition(condition).value_or(false);
        mustCheck |= std::exchange(held, holds) != holds;
    }
    // Lowered before the check, because StartActiveState raises it again for the next pass.
    if (std::exchange(mustCheck, false))
        CheckActiveState();
}

void TutorialController::CheckActiveState()
{
    if (!activeState)
        ConditionDoneNoActiveState();
    else if (!started && CheckConditions(activeState->StartConditions))
        StartActiveState();
    else if (started && DoneConditionsHold(*activeState))
        FinishActiveState();
    else if (started)
        ConditionDoneInActiveState();
}

// --- Options

void TutorialController::AddOption(Symbol name)
{
    // Adding an option twice neither builds a second area nor fires a second event.
    if (!options.Add(name))
        return;
    if (name == "fake_quest"_sym)
        MakeFakeArea();
    // Checked on each addition, so the two options may come in either order.
    if (fakeArea && options.Contains("fake_quest_completed"_sym))
        fakeArea->SetQuestComplete();
    controller.GetTutorialEvents().FireTutorialOptionAdded(name);
}

void TutorialController::RemoveOption(Symbol name)
{
    if (!options.Remove(name))
        return;
    if (name == "fake_quest"_sym)
        fakeArea = nullptr;
    if (!tearingDown)
        controller.GetTutorialEvents().FireTutorialOptionRemoved(name);
}

void TutorialController::MakeFakeArea()
{
    constexpr std::int32_t tutorialGraphic = 1585;
    const Ref<QuestDef> quest = New<QuestDef>();
    quest->QuestType = QuestTypes::Tutorial;
    quest->Description = "Complete the Tutorial";
    quest->QuestItemName = "Tutorials Completed";
    quest->QuestItemGraphic = tutorialGraphic;
    const Ref<AreaDef> area = New<AreaDef>();
    area->SetQuestDef(quest);
    fakeArea = New<AreaLevel>(controller.ActiveCampaign(), *area, 0, 0);
    fakeArea->ResetQuest(false); // areas behind the party are complete
}

// --- The gamepad: it lies above what the step explains, and passes on what the step allows

bool TutorialController::IsGamepadButtonAllowed(GamepadButton button) const
{
    // No list allows all buttons, while an empty list allows none.
    return !activeState || !activeState->AllowedGamepadButtons
        || std::ranges::count(*activeState->AllowedGamepadButtons, button) > 0;
}

bool TutorialController::ClosesWithB() const
{
    return dialog->HasParent() && dialog->Visible() && dialog->CloseButtonShown();
}

bool TutorialController::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode == engine::GamepadButtonMode::Down && button == GamepadButton::B && ClosesWithB()) {
        dialog->CloseClicked();
        return true;
    }
    // Noted before the filter below, so a B that the step blocks starts the timer too. It runs in
    // real time, even if the step has paused the game.
    if (button == GamepadButton::B)
        attacking.Start(secondsBetweenAttacks, {}, engine::Repeat::Once, engine::FrameTime::Real);
    if (!IsGamepadButtonAllowed(button))
        return false;
    GamepadManager::Instance().PassButtonToNextOwner(button, mode);
    return true;
}

bool TutorialController::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (activeState && activeState->AllowedGamepadAxes
        && std::ranges::count(*activeState->AllowedGamepadAxes, axis) == 0)
        return false;
    GamepadManager::Instance().PassAxisToNextOwner(axis, mode, stick);
    return true;
}

}
