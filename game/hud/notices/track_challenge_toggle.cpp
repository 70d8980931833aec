/*
 * Shows a star that mirrors whether a goal is tracked and changes that in the user's challenge
 * handler. Init binds a goal and reads its state; a click flips the state, tells the handler and
 * rewrites the tooltip. Mouse and gamepad selection lead to the same enter and leave steps. The
 * tooltip's data and the star it belongs to are shared by all stars, so hiding and moving it need
 * no particular star.
 */
#include "game/hud/notices/track_challenge_toggle.h"

#include "base/singleton.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/tracked_goal.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_tracked_challenge_handler.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// One star at a time has a tooltip.
struct TrackChallengeToggle::Shared : base::Object, base::Singleton<Shared> {
    // Also handed over when hiding, so it must be the same object that the tooltip was set up
    // with.
    ToolTipData data;
    // Null while no star has the tooltip.
    Weak<TrackChallengeToggle> target;
};

TrackChallengeToggle::TrackChallengeToggle()
    : glow(engine::AddGraphic(*this, "WeeklyChallenge_Star")),
      star(engine::AddGraphic(*this, "WeeklyChallenge_Star"))
{
    glow->SetScale(1.25f);
    glow->SetGreyscale(true);
    glow->SetHighlight(true);
    // The glow is larger than the star and must not take part in its mouse events.
    glow->SetMouseEnabled(false);
    glow->SetVisible(false);
    star->OnGraphicLoaded.Add(Bind<&TrackChallengeToggle::PlaceGlow>(this));
    PlaceGlow();
    if (!engine::IsConsole()) {
        star->Events().MouseClick.Add(Bind<&TrackChallengeToggle::Clicked>(this));
        star->Events().MouseEnter.Add(Bind<&TrackChallengeToggle::MouseEntered>(this));
        star->Events().MouseExit.Add(Bind<&TrackChallengeToggle::MouseLeft>(this));
    }
    ShowState(State::Untracked);
}

void TrackChallengeToggle::PlaceGlow()
{
    // Centres the glow on the star: a star of 40 and a glow of 50 give an offset of -5. Both sizes
    // come from the picture, so it is done again when the star's has loaded.
    glow->SetXYUnrounded((star->Size() - glow->Size()) / 2);
}

void TrackChallengeToggle::Init(TrackedGoal* to)
{
    const bool isOpen = to && !to->IsComplete();
    // Before the goal changes, so that a tooltip or glow for the former goal doesn't stay on a
    // star that now stands for another or is hidden.
    MouseLeft();
    SetVisible(isOpen);
    ShowToolTipOnHover = isOpen;
    // A complete goal is dropped like a missing one, so later calls need only test for null.
    goal = isOpen ? to : nullptr;
    if (isOpen)
        ShowState(UserData::Instance().TrackedChallengeHandler().IsGoalTracked(to) ? State::Tracked : State::Untracked);
}

void TrackChallengeToggle::ShowState(State to)
{
    state = to;
    star->SetGreyscale(state == State::Untracked);
    star->SetAlpha(state == State::Untracked ? 0.5f : 1);
}

void TrackChallengeToggle::ToggleTracked()
{
    UserTrackedChallengeHandler& tracked = UserData::Instance().TrackedChallengeHandler();
    // Decided before ShowState, which overwrites the state.
    const bool track = state == State::Untracked;
    ShowState(track ? State::Tracked : State::Untracked);
    // Without a goal only the look changes, and the handler isn't told.
    if (!goal)
        return;
    if (track)
        tracked.TrackGoal(goal, true);
    else
        tracked.UntrackGoal(goal, true);
}

void TrackChallengeToggle::Clicked()
{
    ToggleTracked();
    // The text depends on the state, so it is built again after the toggle to offer the opposite
    // action.
    ShowToolTip();
}

// --- Tooltip

void TrackChallengeToggle::ShowToolTip()
{
    if (!ShowToolTipOnHover || !goal)
        return;
    Shared& shared = Shared::Instance();
    shared.data.Clear();
    shared.data.BuildFromDescription(
        state == State::Tracked ? goal->QuestLogUntrackText() : goal->QuestLogTrackText(), "Zhavarr13");
    GameDialogs::Instance().InitColoredToolTip(shared.data, {.textAlignment = "center", .reduceSpacing = true});
    GameDialogs::Instance().ShowColoredToolTip(
        star->ScreenBounds(), TooltipPosition, TooltipPadding, ToolTipAlignment::Center);
    // From here on RepositionTooltip follows this star, and only its own MouseLeft takes the
    // tooltip away.
    shared.target = this;
}

void TrackChallengeToggle::HideToolTip()
{
    Shared& shared = Shared::Instance();
    GameDialogs::Instance().HideColoredToolTip(shared.data);
    shared.target = nullptr;
}

void TrackChallengeToggle::RepositionTooltip()
{
    if (engine::IsConsole())
        return; // there, tooltips follow the selection by themselves
    if (const TrackChallengeToggle* const target = Shared::Instance().target)
        GameDialogs::Instance().ShowColoredToolTip(
            target->star->ScreenBounds(), target->TooltipPosition, target->TooltipPadding, ToolTipAlignment::Center);
}

void TrackChallengeToggle::MouseEntered()
{
    ShowToolTip();
    glow->SetVisible(true);
}

void TrackChallengeToggle::MouseLeft()
{
    // Another star may have taken over the tooltip already, for instance when it is entered before
    // this one is left. Its tooltip must stay.
    if (Shared::Instance().target == this)
        HideToolTip();
    glow->SetVisible(false);
}

// --- Gamepad

bool TrackChallengeToggle::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        MouseEntered();
    else
        MouseLeft();
    return true;
}

bool TrackChallengeToggle::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // A hidden star, one without an open goal, leaves the button to others.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || !Visible())
        return false;
    Clicked();
    return true;
}

}
