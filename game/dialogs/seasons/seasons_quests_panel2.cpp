/*
 * Shows a season's quests in two columns, the kinds on the left and the quests of the chosen kind
 * on the right. A choice in the selector leads to ShowKind, which fills the right column. Account
 * events either rebuild the page through Reload, which puts back the player's selection and
 * scroll, or go straight to the list. The flag isAmongQuests tells which column the gamepad works
 * in, and the prompts, elements and buttons go by it. Show subscribes and starts the timer, and
 * Hide ends both.
 */
#include "game/dialogs/seasons/seasons_quests_panel2.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_quest_type_selector_display.h"
#include "game/dialogs/seasons/season_quests_display2.h"
#include "game/dialogs/seasons/season_quests_header.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr float margin = 12, selectorWidth = 400;

Ref<engine::Drawable> AddGround(engine::Drawable& to)
{
    const Ref<engine::Drawable> ground = engine::AddPanel(to, "circle_16");
    // Drawn as a nine-slice, so Layout can stretch the ground without distorting its corners.
    ground->SetNineRect(engine::Drawable::CenterNineRect);
    ground->SetTint(SeasonColors::Night);
    return ground;
}

}

SeasonsQuestsPanel2::SeasonsQuestsPanel2(SeasonsDialog& dialog)
    : SeasonsDialogPanel(dialog),
      selectorGround(AddGround(*this)),
      questsGround(AddGround(*this)),
      selector(New<SeasonQuestTypeSelectorDisplay>()),
      quests(New<SeasonQuestsDisplay2>())
{
    selector->OnSelected = Bind<&SeasonsQuestsPanel2::ShowKind>(this);
    addChild(selector);
    addChild(quests);
}

void SeasonsQuestsPanel2::Show()
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    account(events.ChallengeSetsReloaded, Bind<&SeasonsQuestsPanel2::Reload>(this));
    account(events.AvailableSeasonChallengesUpdated, Bind<&SeasonsQuestsPanel2::Reload>(this));
    account(events.ChallengeCompleted, Bind<&SeasonsQuestsPanel2::QuestCompleted>(this));
    account(events.TrackedGoalsBatchAdded, Bind<&SeasonsQuestsPanel2::GoalsTracked>(this));
    account(events.TrackedGoalsBatchRemoved, Bind<&SeasonsQuestsPanel2::GoalsTracked>(this));
    account(events.ChallengeChanged, Bind<&SeasonsQuestsPanel2::QuestChanged>(this));
    selector->Init(seasonID);
    // Showing the page starts with completed quests hidden, so Reload has to put the player's
    // choice back afterwards.
    quests->Header().SetShowsCompleted(false);
    ShowKind();
    // The flag outlives Hide: a page that was left among the quests starts among the kinds again.
    MoveGamepad(false);
    timesTimer.Start(60, Bind<&SeasonsQuestsPanel2::UpdateTimes>(this), engine::Repeat::Loop, engine::FrameTime::Real);
}

void SeasonsQuestsPanel2::Hide()
{
    account.Clear();
    timesTimer.Stop();
    TrackChallengeToggle::HideToolTip();
}

void SeasonsQuestsPanel2::ShowKind()
{
    // Also runs as the selector's callback, so it must cope with either column having the gamepad.
    // Among the quests the cursor is left alone.
    quests->Init(seasonID, selector->Selected());
    ShowPrompt();
    if (!isAmongQuests) // the mouse may have chosen it
        engine::GamepadManager::Instance().SelectElement(selector->SelectedButton());
}

void SeasonsQuestsPanel2::Layout(std::int32_t width, std::int32_t height)
{
    // For a width of 1000, left is 2 * 12 + 400 = 424 and wide is 1000 - 424 - 12 = 564, which
    // leaves 12 at both sides and between the grounds.
    const float high = float(height) - 2 * margin, left = 2 * margin + selectorWidth;
    const float wide = float(width) - left - margin;
    const std::pair<engine::Drawable*, Rect> grounds[]{
        {selectorGround, {margin, margin, selectorWidth, high}}, {questsGround, {left, margin, wide, high}}};
    for (const auto& [ground, area] : grounds) {
        ground->SetPosition(area.Position());
        ground->SetWidth(area.width);
        ground->SetHeight(area.height);
    }
    // The selector and the list are children of the page, not of their grounds, so each is given
    // its ground's place and size.
    selector->SetPosition(selectorGround->Position());
    selector->Layout(selectorWidth, high);
    quests->SetPosition(questsGround->Position());
    quests->Layout(wide, high);
}

// --- What happens meanwhile

void SeasonsQuestsPanel2::Reload()
{
    // All this has to be read before RefreshPage, because Show sets the filter, the selector and
    // the gamepad's column anew.
    const SeasonQuestTypeKey kind = selector->Selected();
    const float kindsScrolled = selector->ScrollPercent(), questsScrolled = quests->ScrollPercent();
    const bool showsCompleted = quests->Header().ShowsCompleted(), wasAmongQuests = isAmongQuests;
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    const engine::GamepadElements before = GetAllGamepadElements();
    const auto selected = std::ranges::find_if(
        before, [&](const engine::IGamepadElement* row) { return gamepads.OwnerThatSelects(*row); });
    // The cursor is remembered by its place, as the rows may be other objects after the refresh.
    // If the third of five rows was selected, place is 2; with only two rows left, 2 < 2 fails and
    // no row is forced.
    const auto place = std::size_t(selected - before.begin());
    dialog.RefreshPage();
    // Filter, kind and column come back before ShowKind, which fills the list for the selected
    // kind and would pull the cursor to the kinds if the flag were still false. The scroll
    // positions follow once the rows are there.
    quests->Header().SetShowsCompleted(showsCompleted);
    selector->Select(kind);
    MoveGamepad(wasAmongQuests);
    ShowKind();
    selector->SetScrollPercent(kindsScrolled);
    quests->SetScrollPercent(questsScrolled, true);
    if (const engine::GamepadElements rows = GetAllGamepadElements();
        wasAmongQuests && selected != before.end() && place < rows.size())
        gamepads.SetOwnerSelectedElement(dialog, rows[place]);
    gamepads.RefreshOwner(); // each kind has another button now
}

void SeasonsQuestsPanel2::QuestCompleted(ChallengeDef& quest)
{
    // A quest without a set can't be matched to a season and is ignored.
    if (quest.ChallengeSet && quest.ChallengeSet->SeasonID == seasonID)
        Reload();
}

void SeasonsQuestsPanel2::GoalsTracked(TrackedGoalKind kind)
{
    // The event tells only the kind of goal, not which quests it concerns, so the whole page is
    // rebuilt.
    if (kind == TrackedGoalKind::Challenge)
        Reload();
}

void SeasonsQuestsPanel2::QuestChanged(ChallengeDef& quest)
{
    // Handed to the list without a rebuild and without a check of the season here.
    quests->QuestChanged(quest);
}

void SeasonsQuestsPanel2::UpdateTimes()
{
    quests->UpdateTimes();
}

// --- Gamepad: first among the kinds, then among the quests of one

void SeasonsQuestsPanel2::MoveGamepad(bool toQuests)
{
    // Set first because ShowPrompt reads it. This doesn't move the cursor itself, so callers that
    // switch columns while the page is open refresh the gamepad's owner afterwards.
    isAmongQuests = toQuests;
    ShowPrompt();
    quests->Header().EnablePrompt(toQuests);
    dialog.ShowWayOut(toQuests);
}

void SeasonsQuestsPanel2::ShowPrompt()
{
    selector->SelectedButton()->SetPrompt(isAmongQuests ? engine::GamepadButton::B : engine::GamepadButton::A);
}

engine::GamepadElements SeasonsQuestsPanel2::GetAllGamepadElements() const
{
    return isAmongQuests ? quests->GetAllGamepadElements() : selector->GetAllGamepadElements();
}

engine::IGamepadElement* SeasonsQuestsPanel2::GetDefaultGamepadElement() const
{
    return isAmongQuests ? quests->GetDefaultGamepadElement() : selector->SelectedButton();
}

bool SeasonsQuestsPanel2::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    using enum engine::GamepadButton;
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == A && !isAmongQuests) {
        MoveGamepad(true);
    } else if (button == B && isAmongQuests) {
        MoveGamepad(false);
        quests->SetScrollPercent(0, false);
    } else if (button == X && isAmongQuests) {
        quests->Header().ToggleShowCompleted();
    } else {
        // B among the kinds ends up here unhandled, which matches what MoveGamepad told the dialog
        // through ShowWayOut.
        return false;
    }
    // Reached only by handled buttons: the column or the filter has changed, and with it the
    // elements the cursor can go to.
    engine::GamepadManager::Instance().RefreshOwner();
    return true;
}

bool SeasonsQuestsPanel2::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return isAmongQuests && axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Sustain
        && quests->ScrollByGamepad(stick);
}

}
