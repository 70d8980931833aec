/*
 * Offers tips whenever their conditions fit, in no fixed sequence. InitialStateSetup gathers the
 * incomplete steps, and OfferState either runs the first that fits or listens until a condition
 * changes. While a step runs, its break-off conditions and the steps that may interrupt it are
 * watched too. StateFinished marks the step complete where that applies, then follows its link to
 * another step or offers again. Completion is kept in the account and also raised as a flag, which
 * conditions can ask for.
 */
#include "game/tutorial/tutorial_controller_pro_tip_style.h"

#include "base/scoped.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_data.h"

namespace game
{

TutorialControllerProTipStyle::TutorialControllerProTipStyle(OstvarsGameController& controller)
    : TutorialController(controller)
{
    startsAtOnce = true; // its start conditions have been checked
}

void TutorialControllerProTipStyle::Init(std::span<TutorialStateDef* const> all)
{
    TutorialController::Init(all);
    for (TutorialStateDef* state : states) {
        state->CompletedAsProTipStyle = Account().CompletedProtipTutorialStates.Contains(Symbol(state->Name));
        // Flags live only in TutorialEvents, so those of steps completed earlier have to be raised
        // anew from the account.
        if (state->CompletedAsProTipStyle)
            RaiseFlag(*state);
    }
}

bool TutorialControllerProTipStyle::InitialStateSetup()
{
    ForgetWhatHappened();
    incomplete.clear();
    if (GameSettings::Instance().IsTwitchPlays)
        return false;
    // Steps without start conditions are shown by others, such as the campaign map.
    std::ranges::copy_if(states, std::back_inserter(incomplete), [](const TutorialStateDef* state) {
        return !state->CompletedAsProTipStyle && state->StartConditions && state->IsOffered;
    });
    // Sets the priority: FindStateToOffer takes the first step that fits, so a lower index wins.
    // Steps with equal indices keep their order.
    std::ranges::stable_sort(incomplete, {}, &TutorialStateDef::Index);
    if (incomplete.empty())
        return false;
    OfferState();
    return InActiveState() || !incomplete.empty(); // the last one may have led to another
}

void TutorialControllerProTipStyle::MarkComplete(TutorialStateDef& state)
{
    state.CompletedAsProTipStyle = true;
    // Uses |= so that a step already in the account doesn't clear a mark that another change has
    // set.
    Account().IsDirty |= Account().CompletedProtipTutorialStates.Add(Symbol(state.Name));
    std::erase(incomplete, &state);
    RaiseFlag(state);
}

void TutorialControllerProTipStyle::RaiseFlag(const TutorialStateDef& state)
{
    if (!state.Name.empty())
        controller.GetTutorialEvents().AddTutorialFlag(Symbol(base::Concat("tutorial_complete_", state.Name)));
}

void TutorialControllerProTipStyle::OfferState()
{
    if (TutorialStateDef* const state = FindStateToOffer())
        return RunState(*state);
    // Nothing fits now. Old listeners go first, then each incomplete step is listened for anew,
    // except those held back by their PreSkipConditions.
    activeState = nullptr;
    StopListening();
    for (const TutorialStateDef* state : incomplete)
        if (!Hold(state->PreSkipConditions)) {
            ListenFor(state->StartConditions);
            ListenFor(state->SkipConditions);
        }
    FireCurrentStateCleared();
}

void TutorialControllerProTipStyle::RunState(TutorialStateDef& state)
{
    // Comes before the ListenFor calls, which add to what the new step listens for.
    SetTutorialState(state);
    ListenFor(state.BreakOffConditions);
    for (const TutorialStateDef* other : incomplete)
        if (other->Interrupts)
            ListenFor(other->StartConditions);
}

void TutorialControllerProTipStyle::ConditionDoneInActiveState()
{
    // Breaking off takes precedence over interrupting: the step ends and the usual search decides
    // what follows, while an urgent step is run directly.
    if (Hold(activeState->BreakOffConditions)) {
        BreakOffActiveState();
        return OfferState();
    }
    const auto urgent = std::ranges::find_if(incomplete, [this](const TutorialStateDef* state) {
        return state->Interrupts && state != activeState && Hold(state->StartConditions)
            && !Hold(state->SkipConditions);
    });
    if (urgent == incomplete.end())
        return;
    BreakOffActiveState();
    RunState(**urgent);
}

bool TutorialControllerProTipStyle::Hold(const std::optional<ConditionTree>& tree)
{
    // Differs from CheckConditions in that a missing tree is false even while the tutorial starts.
    return tree && CheckConditions(tree);
}

TutorialStateDef* TutorialControllerProTipStyle::FindStateToOffer()
{
    // Walks through a copy, because MarkComplete erases from the list itself.
    for (TutorialStateDef* state : std::vector(incomplete)) {
        if (Hold(state->SkipConditions)) {
            MarkComplete(*state);
            continue;
        }
        if (!Hold(state->StartConditions) || Hold(state->PreSkipConditions))
            continue;
        // Without this, a dialog closed in the previous step would make a "tutorial_closed" among
        // the DoneConditions of this one true at once.
        ForgetWhatHappened();
        if (!Hold(state->DoneConditions))
            return state;
        // The event that has just ended another state may be all that ends this one. The next pass checks it again.
        if (finishing) {
            ConditionDone();
            continue;
        }
        if (state->CompletedWhenDone)
            MarkComplete(*state);
        // The step is done before it was ever shown, so only the "always" link is followed; the
        // ordinary one belongs to steps that have run.
        if (TutorialStateDef* const next = FindState(state->ProtipAlwaysGotoStateWhenDone))
            return next;
    }
    return nullptr;
}

void TutorialControllerProTipStyle::StateFinished(TutorialStateDef& state)
{
    // Holds until this method returns, so it also covers the OfferState calls below and the search
    // they make.
    const base::Scoped inFinish(finishing, true);
    if (state.CompletedWhenDone || Hold(state.SkipConditions))
        MarkComplete(state);
    // The player closed the text early: the links to further steps are ignored, and the search
    // starts over after the quit actions.
    if (dialogClosed && state.ShowCloseButton && !state.ContinueOnCloseButton) {
        for (const NameAndParams& action : state.QuitEarlyActions)
            RunAction(action);
        return OfferState();
    }
    TutorialStateDef* next = FindState(state.ProtipGotoStateWhenDone);
    if (!next)
        next = FindState(state.ProtipAlwaysGotoStateWhenDone);
    if (next)
        RunState(*next);
    else
        OfferState();
}

void TutorialControllerProTipStyle::RunAction(const NameAndParams& action)
{
    if (action.Name != "complete_state"_sym)
        return TutorialController::RunAction(action);
    TutorialStateDef* const state = FindState(action.Text(0));
    // Flags are counted, so completing a step twice would raise its flag to 2, and one removal
    // would no longer clear it.
    if (state && !state->CompletedAsProTipStyle)
        MarkComplete(*state);
}

}
