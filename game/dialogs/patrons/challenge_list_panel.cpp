/*
 * Turns the weeks of one challenge set into a flat scrolling list: a title row for each week,
 * followed by its challenges unless the week is still to come. The panel keeps the set's ID and
 * looks the set up again through GetSet whenever it needs it. Init, Layout and SetsReloaded lead
 * to Fill and then ScrollToStart, but they hold back until Layout has given rowWidth a positive
 * value. The scroll window gets its widgets from GetRow and hands them back through ReturnRow,
 * which keeps the list of titles in step. Tracking events just refresh the button text on those
 * titles.
 */
#include "game/dialogs/patrons/challenge_list_panel.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/challenge_week.h"
#include "game/dialogs/patrons/challenge_list_item.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_tracked_challenge_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t border = 8, gap = 5;
constexpr float fadeSeconds = 2;

}

ChallengeListPanel::ChallengeListPanel(bool showBackground)
    : frame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      list(New<engine::ScrollWindow<Row, ChallengeListItem>>())
{
    IsGamepadTraversible = true;
    frame->SetVisible(showBackground);
    list->DisplayItemSource = Bind<&ChallengeListPanel::GetRow>(this);
    list->DisplayItemReturn = Bind<&ChallengeListPanel::ReturnRow>(this);
    list->ScrollPane().OnScroll.Add(Bind<&ChallengeListPanel::Scrolled>(this));
    list->SetPosition({border, border});
    addChild(list);
    if (engine::IsConsole())
        list->ShowWhole();
    olderNotice = engine::AddLabel(*this,
        game::Text("CHALLENGELISTPANEL_LAST_WEEK_TEXT"_sym, "Last week challenges still\navailable above!"),
        "Verdana12", {.at = {2 * border, 2 * border}, .outlined = true});
    olderNotice->SetAlpha(0);
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.ChallengeSetsReloaded.Add(Bind<&ChallengeListPanel::SetsReloaded>(this));
    events.TrackedGoalAdded.Add(Bind<&ChallengeListPanel::TrackingChanged>(this));
    events.TrackedGoalRemoved.Add(Bind<&ChallengeListPanel::TrackingChanged>(this));
    events.TrackedGoalsBatchAdded.Add(Bind<&ChallengeListPanel::TrackingChanged>(this));
    events.TrackedGoalsBatchRemoved.Add(Bind<&ChallengeListPanel::TrackingChanged>(this));
}

// Before the first Layout this just notes the ID; that Layout then sees rowWidth change from 0 and
// fills the list.
void ChallengeListPanel::Init(ChallengeSet& set)
{
    setID = set.Def().ID;
    if (rowWidth > 0) {
        Fill();
        ScrollToStart();
    }
}

void ChallengeListPanel::Layout(std::int32_t width, std::int32_t height)
{
    frame->SetWidth(float(width));
    frame->SetHeight(float(height));
    list->Layout(width - 2 * border, height - 2 * border, 1, {0, gap});
    // Rows are made for a fixed width, so a new width means building them again. A call with the
    // same width leaves the rows and the scroll position alone.
    const auto before = std::exchange(rowWidth, list->GetScrollWidth() - list->ScrollBarWidth() - gap);
    if (before != rowWidth) {
        Fill();
        ScrollToStart();
    }
}

std::int32_t ChallengeListPanel::FullHeight() const
{
    return list->ScrollPane().FullLength() + 2 * border;
}

ChallengeSet* ChallengeListPanel::GetSet() const
{
    return UserData::Instance().ChallengeHandler().GetChallengeSetByID(setID);
}

void ChallengeListPanel::SetsReloaded()
{
    if (rowWidth > 0) { // also out of view: consoles may scroll back to it
        Fill();
        ScrollToStart();
    }
}

// --- Rows

std::span<const Ref<ChallengeWeek>> ChallengeListPanel::GetWeeks() const
{
    const ChallengeSet* const set = GetSet();
    if (!set)
        return {};
    const std::span<const Ref<ChallengeWeek>> weeks = set->Def().Weeks;
    // The min keeps first() within range when a patron's set has no weeks at all.
    return set->Def().IsPatronChallengeSet() ? weeks.first(std::min<std::size_t>(1, weeks.size())) : weeks;
}

void ChallengeListPanel::Fill()
{
    list->Clear();
    listed.clear();
    // This may be null, but then GetWeeks is empty and the loop body that uses it does not run.
    const ChallengeSet* const set = GetSet();
    for (ChallengeWeek* const week : GetWeeks()) {
        list->AddItem({week, nullptr}, rowWidth, ChallengeListItem::BoxHeight);
        if (week->Future())
            continue;
        for (ChallengeDef* const challenge : set->GetChallengesByWeek(week->ID)) {
            list->AddItem({week, challenge}, rowWidth, ChallengeListItem::BoxHeight);
            listed.push_back(challenge);
        }
    }
    list->Refresh();
    TrackingChanged(); // the first title may have come before its challenges
}

void ChallengeListPanel::ScrollToStart()
{
    // Rows are counted here just as Fill adds them, so the two loops must change together. Say the
    // first week has 3 challenges and 3 days left, the second 10 days: the first takes rows 0 to
    // 3, so start ends up as 4, the second title.
    std::int32_t row = 0, start = 0, longest = 0;
    bool endsSoon = false; // a week with something to do
    for (const ChallengeWeek* const week : GetWeeks()) {
        const std::int32_t left = week->TimeUntilEnds.TimeRemaining();
        // With >=, the later of two weeks that end at the same time wins.
        if (!week->Future() && left >= longest) {
            longest = left;
            start = row;
        }
        ++row;
        if (week->Future())
            continue;
        for (const ChallengeDef* const challenge : GetSet()->GetChallengesByWeek(week->ID)) {
            ++row;
            endsSoon
                = endsSoon || (left < engine::Utils::OneWeekInSeconds && challenge->IsActive() && !challenge->Complete);
        }
    }
    list->ScrollPane().ScrollToIndex(start, true);
    startPercent = list->GetScrollPercent();
    // A fade still running would go on changing the alpha that is set next.
    noticeFade.Stop();
    // In the example above the notice shows if one of the first week's challenges is active and
    // not complete: start is 4, 10 days exceed a week and 3 days do not.
    olderNotice->SetAlpha(start > 0 && longest > engine::Utils::OneWeekInSeconds && endsSoon ? 1 : 0);
}

void ChallengeListPanel::Scrolled()
{
    TrackChallengeToggle::RepositionTooltip();
    // Alpha is 1 only until the fade gets going, so further scrolling does not restart it.
    // Comparing with startPercent ignores scroll events that leave the list where ScrollToStart
    // put it.
    if (olderNotice->Alpha() == 1 && !noticeFade.Active() && list->GetScrollPercent() != startPercent)
        noticeFade.Init(
            Bind<&engine::Drawable::SetAlpha>(olderNotice), engine::SimpleTween::EaseLinear, 1, 0, fadeSeconds);
}

Ref<ChallengeListItem> ChallengeListPanel::GetRow(const Row& row)
{
    const auto item = New<ChallengeListItem>();
    if (row.challenge) {
        item->Init(*row.challenge, UserData::Instance().PatronHandler().GetPatronByID(row.challenge->PatronID()));
    } else {
        item->InitAsHeader(*row.week, Bind<&ChallengeListPanel::TrackAllClicked>(this));
        item->SetTrackAllButtonText(TrackAllText());
        // A plain pointer, valid because ReturnRow erases it when the scroll window gives the row
        // back.
        titles.push_back(item);
    }
    item->IsGamepadTraversible = true;
    item->Layout(rowWidth, ChallengeListItem::BoxHeight);
    return item;
}

void ChallengeListPanel::ReturnRow(ChallengeListItem* row)
{
    std::erase(titles, row);
}

// --- Tracking

bool ChallengeListPanel::AreAllTracked() const
{
    // Completed challenges count as tracked, or a finished one that nobody tracks would keep the
    // button from ever offering to untrack. An empty list counts as all tracked too.
    return std::ranges::all_of(listed, [](const ChallengeDef* challenge) {
        return challenge->Complete || UserData::Instance().TrackedChallengeHandler().IsGoalTracked(challenge);
    });
}

std::string ChallengeListPanel::TrackAllText() const
{
    return AreAllTracked() ? game::Text("untrack_all_challenges"_sym, "Untrack All Challenges")
                           : game::Text("track_all_challenges"_sym, "Track All Challenges");
}

void ChallengeListPanel::TrackAllClicked()
{
    UserTrackedChallengeHandler& tracked = UserData::Instance().TrackedChallengeHandler();
    // This covers the challenges of every listed week, not just those under the clicked title.
    // ScrollToStart is left out, as the set and its weeks are the same.
    if (AreAllTracked() ? tracked.UntrackGoals(listed) : tracked.TrackGoals(listed))
        Fill(); // for the stars
}

void ChallengeListPanel::TrackingChanged()
{
    for (ChallengeListItem* const title : titles)
        title->SetTrackAllButtonText(TrackAllText());
}

}
