/*
 * Runs the steps in the order of their list. At the start it passes over steps that are skipped or
 * done and enters the first one left; from then on each finished step leads to the next index, and
 * the last one ends the tutorial.
 */
#include "game/tutorial/tutorial_controller_linear.h"

#include "game/tutorial/tutorial_state_def.h"

namespace game
{

// The first step that isn't done. The options of those before it are in force again.
bool TutorialControllerLinear::InitialStateSetup()
{
    Set<Symbol> collected;
    for (TutorialStateDef* state : states) {
        // A skipped step leaves no trace: its options are neither added nor removed.
        if (state->SkipConditions && CheckConditions(state->SkipConditions))
            continue;
        if (!DoneConditionsHold(*state)) {
            for (const Symbol option : collected)
                AddOption(option);
            SetTutorialState(*state);
            return true;
        }
        for (const Symbol option : state->AddOptions)
            collected.Add(option);
        // Later steps undo earlier ones: an option that step 0 adds and step 2 removes isn't put
        // back when starting at step 3.
        for (const std::vector<Symbol>* removed : {&state->RemoveOptions, &state->RemoveAfterOptions})
            for (const Symbol option : *removed)
                collected.Remove(option);
    }
    return false;
}

void TutorialControllerLinear::StateFinished(TutorialStateDef& state)
{
    const auto next = std::size_t(state.Index) + 1;
    if (next < states.size())
        SetTutorialState(*states[next]);
    else
        TutorialFinished(true);
}

}
