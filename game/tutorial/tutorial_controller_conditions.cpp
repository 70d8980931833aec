/*
 * Answers the conditions of tutorial steps and listens for changes in them. CheckConditions walks
 * a tree of and, or and not down to its leaves, where CheckCondition asks a handler or answers
 * from the controller's own state. Between passes, ListenFor wakes the handlers that the leaves
 * name and notes the present answers of the other leaves; StopListening undoes both. A closed
 * dialog or a clicked blocker sets its flag and then reports that a condition may be done.
 */
#include "game/battle/ostvars_game_controller.h"
#include "game/tutorial/conditions/tutorial_condition_handler.h"
#include "game/tutorial/tutorial_clips.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/tutorial/tutorial_state_def.h"

namespace game
{

// Handlers tell when an answer may have changed; then the tree is asked again, once in the pass. What the controller
// answers itself is asked in each pass, and the tree when that answer has changed.

bool TutorialController::CheckConditions(const std::optional<ConditionTree>& tree, Set<std::int32_t>* sticky)
{
    // A missing tree and an unknown answer both fall back to "starting": they count as true while
    // the tutorial starts and as false afterwards.
    return (tree ? Check(*tree, sticky) : std::nullopt).value_or(starting);
}

bool TutorialController::DoneConditionsHold(TutorialStateDef& state)
{
    return CheckConditions(
        state.DoneConditions, state.DoneConditionsSticky ? &state.StickyCompletedDoneConditions : nullptr);
}

// Nothing is "unknown": it keeps no "and" from being true, and makes no "or" true.
std::optional<bool> TutorialController::Check(const ConditionTree& tree, Set<std::int32_t>* sticky)
{
    switch (tree.Is) {
    case ConditionTree::Kind::Leaf:
        return CheckCondition(tree.Leaf);
    case ConditionTree::Kind::Not: {
        // The sticky set isn't handed down here or in the other branches, so only an "and" at the
        // root of the tree remembers its children.
        const std::optional<bool> child = Check(tree.Children[0]);
        return child ? std::optional(!*child) : std::nullopt;
    }
    case ConditionTree::Kind::Or:
        // An "or" without children is true, which any_of alone would deny.
        return tree.Children.empty() || std::ranges::any_of(tree.Children, [this](const ConditionTree& child) {
            return Check(child).value_or(false);
        });
    case ConditionTree::Kind::And:
        for (std::int32_t i = 0; i < std::int32_t(tree.Children.size()); ++i) {
            if (sticky && sticky->Contains(i))
                continue;
            // Stops at the first false child, so later ones aren't remembered in this pass. If the
            // children give true, false, true, only index 0 becomes sticky, and the next pass
            // begins with index 1.
            if (!Check(tree.Children[i]).value_or(true))
                return false;
            if (sticky)
                sticky->Add(i);
        }
        return true;
    }
    return {};
}

std::optional<bool> TutorialController::CheckCondition(const NameAndParams& condition)
{
    // Handlers come first, so one registered under a name such as "wait" would replace the answer
    // below.
    if (const Ref<TutorialConditionHandler>* const handler = handlers.Find(condition.Name))
        return (*handler)->CheckCondition(condition);
    // A flag that isn't raised has a time of -1, so it fails even when 0 seconds are asked for.
    if (condition.Name == "flag_on_for_time"_sym)
        return controller.GetTutorialEvents().GetFlagActiveTime(Symbol(condition.Text(0))) >= condition.Number(1);
    const bool waits = condition.Name == "wait"_sym, closed = condition.Name == "tutorial_closed"_sym;
    const bool clicked = condition.Name == "click_to_close"_sym;
    if (starting && (waits || closed || clicked))
        return GetStartingConditionValue();
    if (waits || closed || clicked)
        return waits ? secondsWaited >= condition.Number(0) : closed ? dialogClosed : blockerClicked;
    UIController* const hud = Hud();
    // Without an interface the answer is a definite false and not unknown, so it makes an "and"
    // false.
    return hud && FindTutorialClip(*hud, condition).Node; // "hero_info", "coin": whether it is there
}

void TutorialController::ForgetWhatHappened()
{
    secondsWaited = 0;
    dialogClosed = blockerClicked = false;
}

// --- Listening, from one StopListening to the next

void TutorialController::ListenFor(const std::optional<ConditionTree>& tree)
{
    if (!tree)
        return;
    for (const NameAndParams* condition : tree->Leaves()) {
        const Ref<TutorialConditionHandler>* const handler = handlers.Find(condition->Name);
        if (!handler) {
            // An unknown answer is noted as false.
            polled.emplace_back(*condition, CheckCondition(*condition).value_or(false));
            continue;
        }
        (*handler)->WaitOnCondition();
        // A handler that two leaves name is entered twice, so each WaitOnCondition gets its own
        // StopWaitOnCondition.
        listening.push_back(*handler);
    }
}

void TutorialController::StopListening()
{
    // The list is emptied before the first handler is called, so nothing that a handler sets off
    // finds the old entries in it.
    for (TutorialConditionHandler* handler : std::exchange(listening, {}))
        handler->StopWaitOnCondition();
    polled.clear();
}

void TutorialController::DialogClosed()
{
    // Set before ConditionDone, so that a check made from there already sees it.
    dialogClosed = true;
    ConditionDone();
}

void TutorialController::BlockerClicked()
{
    blockerClicked = true;
    ConditionDone();
}

}
