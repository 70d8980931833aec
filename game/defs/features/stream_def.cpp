/*
 * Reads a whole stream from JSON and answers what is current in it. ReadData fills the stream's
 * own fields and hands nested records to the weeks, which hand them on to their days; known
 * objects are reused, so pointers and subscriptions to them survive a read. The queries walk the
 * weeks in the dictionary's order and ask the weeks and days for their timer-based state. Casting
 * a vote changes both the stream's stock of votes and the day's tally, each with its own event.
 */
#include "game/defs/features/stream_def.h"

#include "engine/foundation/safe_read.h"
#include "game/app/ostvars_utils.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_news_def.h"
#include "game/defs/features/stream_week_def.h"

namespace game
{

void StreamDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    ConsoleTitle = SafeRead::GetString(record, "console_title"_sym);
    LogoGraphicID = SafeRead::Int(record, "logo_graphic_id"_sym);
    VoteGraphicID = SafeRead::Int(record, "vote_icon_graphic_id"_sym);
    MysteryClipGraphicID = SafeRead::Int(record, "mystery_clip_graphic_id"_sym);
    MysteryRewardGraphicID = SafeRead::Int(record, "mystery_reward_graphic_id"_sym);
    VoteDailyIconID = SafeRead::Int(record, "vote_daily_icon_id"_sym);
    CompleteChallengesIconID = SafeRead::Int(record, "complete_challenges_icon_id"_sym);
    ClaimRewardsIconID = SafeRead::Int(record, "claim_rewards_icon_id"_sym);
    WatchMondaysIconID = SafeRead::Int(record, "watch_mondays_icon_id"_sym);
    Description = OstvarsUtils::SwitchSanitizeLinks(SafeRead::GetString(record, "description"_sym));
    ChallengeSetID = SafeRead::Int(record, "challenge_set_id"_sym);
    FeaturedClipUrls = SafeRead::ListString(record, "featured_clip_urls"_sym);
    FeaturedClipStillUrls = SafeRead::ListString(record, "featured_clip_still_urls"_sym);
    FeaturedPremiumItemIDs = SafeRead::ListInt(record, "featured_premium_item_ids"_sym);
    FeaturedPremiumItemCustomGraphicIDs = SafeRead::ListInt(record, "featured_premium_item_custom_graphic_ids"_sym);
    ShowAdGraphicID = SafeRead::Int(record, "show_ad_graphic_id"_sym);
    ShowAdURL = SafeRead::GetString(record, "show_ad_url"_sym);
    // Goes through the setter so that listeners hear of each read. At this point the timers, weeks
    // and news still have their former state.
    SetAvailableVotes(SafeRead::Int(record, "available_votes"_sym));
    AvailableVoteTokens = SafeRead::Int(record, "available_vote_tokens"_sym);
    ReadStreamTimer(startTimer, record, "starts_in"_sym, Bind<&StreamDef::Started>(this));
    ReadStreamTimer(endTimer, record, "ends_in"_sym, Bind<&StreamDef::Ended>(this));
    ReadWeeks(record);
    ReadNews(record);
    NotificationGraphicID = SafeRead::Int(record, "notification_background"_sym);
    NotificationPriority = SafeRead::Int(record, "notification_priority"_sym, -100);
    ConsoleNotificationGraphicID = SafeRead::Int(record, "console_notification"_sym);
    FaqKey = SafeRead::GetSymbol(record, "faq_key"_sym);
}

void StreamDef::ReadWeeks(const Json& record)
{
    if (!record.Has("weeks"_sym))
        return;
    for (const auto& [id, data] : SafeRead::DictIntObj(record, "weeks"_sym)) {
        // Indexing adds an empty entry for a new ID, which is filled below; a known ID keeps its
        // object.
        Ref<StreamWeekDef>& week = Weeks[id];
        if (!week)
            week = New<StreamWeekDef>();
        // The ID has to be set before the read, because the week builds its name from it.
        week->ID = id;
        week->Stream = this;
        week->ReadData(*data);
    }
}

// The list never gets shorter.
void StreamDef::ReadNews(const Json& record)
{
    std::size_t index = 0;
    for (const Json* data : SafeRead::ListDictStrObj(record, "news"_sym)) {
        // Entries are matched by position, not by ID: with 2 known and 3 sent, two are overwritten
        // and one is added. With fewer sent, the rest keep their old content.
        if (index == News.size())
            News.push_back(New<StreamNewsDef>());
        News[index++]->ReadData(*data);
    }
}

// An active week is returned at once. Otherwise the result is the last week that isn't in the
// future, or the first week if all of them are: past, past, future gives the second one. Null
// means that there are no weeks.
StreamWeekDef* StreamDef::ActiveWeek() const
{
    StreamWeekDef* best = nullptr;
    for (const auto& [id, week] : Weeks) {
        if (week->Active())
            return week;
        if (!best || !week->Future())
            best = week;
    }
    return best;
}

StreamWeekDef* StreamDef::NextStreamWeek(std::int32_t seconds) const
{
    // The comparison is strict: at 60 seconds, a stream that starts in 60 is skipped and one that
    // starts in 61 is taken. The first match in dictionary order counts, without comparing it to
    // later ones.
    for (const auto& [id, week] : Weeks)
        if (week->StreamFuture() && week->TimeToStream() > seconds)
            return week;
    return nullptr;
}

StreamDayDef* StreamDef::ActiveDay() const
{
    const StreamWeekDef* const week = ActiveWeek();
    return week ? week->ActiveDay() : nullptr;
}

StreamDayDef* StreamDef::NextDay() const
{
    // Takes the first future day by order of weeks and then of days; start times aren't compared.
    for (const auto& [weekID, week] : Weeks)
        for (const auto& [dayID, day] : week->Days)
            if (day->Future())
                return day;
    return nullptr;
}

bool StreamDef::VoteAvailable() const
{
    const StreamDayDef* const day = ActiveDay();
    // There is no day if the stream has no weeks or the chosen week has no active day. The stock
    // of available votes plays no part here.
    return day && !day->Voted();
}

bool StreamDef::RewardAvailable() const
{
    // Looks through all weeks, as a reward can still wait on a day that is over.
    return std::ranges::any_of(Weeks, [](const auto& entry) {
        return std::ranges::any_of(entry.value->Days, [](const auto& day) { return day.value->RewardIsWaiting(); });
    });
}

void StreamDef::CastVote(StreamWeekDef&, StreamDayDef& day, std::int32_t answer)
{
    // The stock changes first, so a handler of its event finds the day's tally still without this
    // vote.
    SetAvailableVotes(availableVotes - 1);
    day.CastVote(answer);
}

void StreamDef::UncastVote(StreamWeekDef&, StreamDayDef& day, std::int32_t answer)
{
    // Reverses CastVote in the same order: a stock of 2 went to 1 and returns to 2.
    SetAvailableVotes(availableVotes + 1);
    day.UncastVote(answer);
}

void StreamDef::AwardVotes(std::int32_t count)
{
    SetAvailableVotes(availableVotes + count);
}

void StreamDef::SetAvailableVotes(std::int32_t to)
{
    // Reading, casting, uncasting and awarding all end up here, so the event follows each of them,
    // even if the number stays the same.
    availableVotes = to;
    OnAvailableVotesChanged();
}

}
