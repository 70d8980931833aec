/*
 * Draws one line of a challenge list, which is either a challenge with its progress and worth or
 * the title of a week with its remaining time. Init and InitAsHeader switch an item between the
 * two, so it can be used again for the other kind. They set either challenge or week and clear the
 * other, and Layout and the event handlers go by these pointers. Handlers that change a text call
 * Layout again with the last size, because places depend on the measured texts.
 */
#include "game/dialogs/patrons/challenge_list_item.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/challenge_week.h"
#include "game/defs/progress/patron_def.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float markArea = 45, pointsArea = 80, gap = 6;
constexpr std::int32_t barHeight = 20;
constexpr float timeUpdates = 0.2f; // seconds

std::string TimeText(const ChallengeWeek& week)
{
    const auto time = [](const engine::SimpleTimeRemaining& left) {
        return engine::Utils::FormatTime(left.TimeRemaining(), false);
    };
    // A week that has neither ended nor is still to come is running, so the last return counts
    // down to its end.
    if (week.Future())
        return base::Concat(game::Text("unlocks_in"_sym, "Unlocks in"), ": ", time(week.TimeUntilStart));
    if (week.Past())
        return game::Text("challenges_ended"_sym, "Challenges Ended");
    return base::Concat(game::Text("available_for"_sym, "Available for:"), " ", time(week.TimeUntilEnds));
}

}

ChallengeListItem::ChallengeListItem()
    : panel(engine::AddPanel(*this, "ContainerBox2")),
      openMark(engine::AddIcon(*this, "WeeklyChallenge_Arrow", {28, 28})),
      completeMark(engine::AddIcon(*this, "WeeklyChallenge_Checkmark", {28, 28})),
      description(engine::AddLabel(*this, "", "Verdana14")),
      progress(New<engine::ProgressBar>("BlessingsDialog_ProgressBar", "QuestBar_QuestProgressBar")),
      trackToggle(New<TrackChallengeToggle>()),
      pointsIcon(engine::AddIcon(*this, "", {32, 32})),
      points(engine::AddLabel(*this, "", "Verdana12", {.color = UIConstants::LightYellow})),
      weekTitle(engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true})),
      weekLine(engine::AddGraphic(*this, "WeeklyChallenge_Swipe")),
      weekTime(engine::AddLabel(*this, "", "Verdana14", {.color = UIConstants::LightYellow})),
      trackAllButton(engine::AddButton(*this, "Button_SimpleGreen", " ", {190, 32}))
{
    description->tmpText().SetRichTextEnabled(true);
    addChild(progress);
    trackToggle->SetScale(0.7f);
    addChild(trackToggle);
    if (engine::IsConsole()) {
        trackAllButton->SetConsoleButton(engine::GamepadButton::A);
        trackAllButton->OnGamepadSelectionChanged(false); // its prompt comes with the selection
    }
    // The timer follows the label on and off the tree, so no ticks are spent on a title that is
    // not there.
    weekTime->Events().Activated.Add(Bind<&ChallengeListItem::StartWeekTimer>(this));
    weekTime->Events().Deactivated.Add(Bind<&ChallengeListItem::StopWeekTimer>(this));
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    // Every item hears of every change and has to pick out its own.
    events.ChallengeChanged.Add(Bind<&ChallengeListItem::ChallengeChanged>(this));
    events.PatronPerkChanged.Add(Bind<&ChallengeListItem::PerkChanged>(this));
}

void ChallengeListItem::ShowAsHeader(bool isHeader)
{
    // Both marks are switched together here, so ShowState has to run afterwards to leave just one.
    // The tracking star is not in the list, as its own Init takes care of it.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{
             panel, openMark, completeMark, description, progress, pointsIcon, points})
        part->SetVisible(!isHeader);
    for (engine::Drawable* const part : {weekTitle.Get(), weekLine.Get(), weekTime.Get()})
        part->SetVisible(isHeader);
    // Off for both kinds; InitAsHeader turns it on again where it is wanted.
    trackAllButton->SetVisible(false);
}

// --- A challenge

void ChallengeListItem::Init(ChallengeDef& shown, PatronDef* from)
{
    challenge = &shown;
    patron = from;
    week = nullptr;
    ShowAsHeader(false);
    ShowState();
    // The star gets no challenge while tracking is switched off in the settings.
    trackToggle->Init(GameSettings::Instance().ChallengeTrackingEnabled ? challenge.Get() : nullptr);
}

void ChallengeListItem::ShowState()
{
    openMark->SetVisible(!challenge->Complete);
    completeMark->SetVisible(challenge->Complete);
    engine::ChangeText(*description, challenge->GetDisplayDescription(true));
    const bool isActive = challenge->IsActive();
    description->SetAlpha(isActive ? 1 : 0.5f);
    panel->SetAlpha(isActive ? 1 : 0.5f);
    progress->UpdateBar(challenge->PercentComplete(), false);
    // The value is rounded for the text: 12.4 of 50 reads "12 / 50".
    progress->OverrideText(base::Concat(engine::Utils::FormatWithCommasOrBig(Quad::Round(challenge->UserStatValue())),
                               " / ", engine::Utils::FormatWithCommasOrBig(challenge->Goal())),
        "Zhavarr12");
    ShowWorth();
}

void ChallengeListItem::ShowWorth()
{
    // The order matters: a stream set brings its own icon and text and wins even over a patron.
    // Next come challenges without a patron, which are worth points, and last those paid in the
    // patron's currency.
    const ChallengeSetDef* const set = challenge->ChallengeSet;
    if (set && set->IsStreamChallengeSet()) {
        pointsIcon->SetGraphicByID(set->PointGraphicID);
        engine::ChangeText(*points, set->PointTextOverride);
        return;
    }
    if (!patron) {
        pointsIcon->SetGraphicByName("WeeklyChallenge_Star");
        engine::ChangeText(*points, base::Concat(challenge->Points, " Points"));
        return;
    }
    pointsIcon->SetGraphicByID(patron->CurrencyGraphicID);
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Without an active party there is no campaign to add a bonus, so it is 0.
    const Quad bonus = party ? party->GetActiveCampaignData().GetAdditionalPatronChallengePoints(challenge->Points) : 0;
    engine::ChangeText(*points,
        bonus > 0 ? base::Concat("x", challenge->Points, "+", Quad::Round(bonus))
                  : base::Concat("x", challenge->Points));
}

void ChallengeListItem::ChallengeChanged(ChallengeDef& changed)
{
    // A header holds no challenge, so it never matches and stops here too.
    if (&changed != challenge)
        return;
    ShowState();
    if (challenge->Complete) // else the star keeps its light and tooltip while monsters are counted
        trackToggle->Init(nullptr);
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ChallengeListItem::PerkChanged()
{
    // Only the patron's bonus depends on perks, so headers and challenges without a patron have
    // nothing to update.
    if (challenge && patron) {
        ShowWorth();
        Layout(std::int32_t(size.x), std::int32_t(size.y));
    }
}

// --- The title of a week

void ChallengeListItem::InitAsHeader(ChallengeWeek& shown, Callback<void()> onTrackAll)
{
    week = &shown;
    challenge = nullptr;
    patron = nullptr;
    ShowAsHeader(true);
    // Takes the star away from a challenge this item may have shown before.
    trackToggle->Init(nullptr);
    // Has to come before the move below, which may leave onTrackAll empty.
    trackAllButton->SetVisible(onTrackAll && GameSettings::Instance().ChallengeTrackingEnabled);
    trackAllButton->OnClick = std::move(onTrackAll);
    SetTrackAllButtonText(game::Text("track_all_challenges"_sym, "Track All Challenges"));
    // A week with ID 3 and no title of its own becomes "Week 3" in English.
    engine::ChangeText(*weekTitle,
        shown.TitleText.empty() ? base::Concat(game::Text("CHALLENGELISTITEM_WEEK_TEXT"_sym, "Week"), " ", shown.ID)
                                : shown.TitleText);
    engine::ChangeText(*weekTime, TimeText(shown));
}

// Consoles take sections that are scrolled out of view from the tree, and put them back.
void ChallengeListItem::StartWeekTimer()
{
    // Looks at the clock five times a second, in real time, so the countdown does not depend on
    // the speed of the game.
    weekTimer.Start(
        timeUpdates, Bind<&ChallengeListItem::ShowTimeLeft>(this), engine::Repeat::Loop, engine::FrameTime::Real);
}

void ChallengeListItem::ShowTimeLeft()
{
    const std::string text = TimeText(*week);
    // Most ticks give the same text; only a new one is worth another layout.
    if (text == weekTime->Text())
        return;
    engine::ChangeText(*weekTime, text);
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ChallengeListItem::SetTrackAllButtonText(std::string_view text)
{
    trackAllButton->SetButtonText(text, "Zhavarr14");
}

void ChallengeListItem::Layout(std::int32_t width, std::int32_t height)
{
    // Kept for both kinds, before the branch, since later text changes lay the item out with it.
    size = {float(width), float(height)};
    if (week) {
        // A hidden button takes no room. One of 190 gets a strip of 196 at the right edge and
        // stands in its middle, 3 from either side.
        const float buttonWidth = trackAllButton->Visible() ? trackAllButton->Background().Width() + gap : 0;
        engine::Arrangement(trackAllButton).PlaceInMiddleOf({size.x - buttonWidth, 0, buttonWidth, size.y});
        constexpr float lineHeight = 10;
        // The area has no width because only the heights matter here; both x positions are
        // replaced below, so that the lines start at the left.
        engine::Column(lineHeight, {weekTitle, weekTime}).PlaceInMiddleOf({gap, 0, 0, size.y});
        weekTitle->SetX(gap);
        weekTime->SetX(gap);
        // Half of the ten between title and time puts the line midway between them.
        weekLine->SetPosition({gap + weekLine->Width() / 2, weekTime->Y() - lineHeight / 2});
        return;
    }
    panel->SetWidth(size.x);
    panel->SetHeight(size.y);
    // Both marks are placed though one is hidden, so a completed challenge finds its mark already
    // in position.
    for (engine::Drawable* const mark : {openMark.Get(), completeMark.Get()})
        engine::Arrangement(mark).PlaceInMiddleOf({0, 0, markArea, size.y});
    engine::Column(2, {pointsIcon, points}, engine::Across::Middle)
        .PlaceInMiddleOf({size.x - pointsArea, 0, pointsArea, size.y});

    // At 500 by 70 this leaves 500 - 45 - 80 = 375 between mark and points, and the bar starts at
    // 70 - 20 - 6 = 44.
    const float inside = size.x - markArea - pointsArea, barTop = size.y - barHeight - gap;
    description->SetTextAreaWidth(inside);
    // Tries the fonts from large to small for two lines. It has to come before TextHeight is read:
    // a text of 30 above a bar at 44 then starts at 7.
    description->FitTextOnLines(2, {"Verdana14", "Verdana12", "Verdana11"});
    description->SetPosition({markArea, std::floor((barTop - description->TextHeight()) / 2)});
    // The bar gives way only to a visible star, so the star's Init has to come before Layout. If
    // it is 25 wide, the bar shrinks from 375 to 344 and the star stands at 45 + 344 + 6 = 395.
    const float starWidth = trackToggle->Visible() ? trackToggle->Width() + gap : 0;
    progress->Layout(std::int32_t(inside - starWidth), barHeight);
    progress->SetPosition({markArea, barTop});
    trackToggle->SetPosition({markArea + inside - starWidth + gap, std::floor((size.y - trackToggle->Height()) / 2)});
}

}
