/*
 * Holds a stream's live state: its texts, graphics, news and weeks, plus the stock of votes that
 * the user can give. Two private timers decide the phase; Future, Active and Past are worked out
 * from them on each call, so no stored flag can get out of step. The vote stock is private too and
 * changes through methods that raise an event, whereas the public fields are replaced by ReadData
 * without one.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Live state, made by the UserStreamHandler and read again in place: subscribe freely.
class StreamDef : public engine::DataDef
{
public:
    // Weeks that aren't sent again stay.
    void ReadData(const Json& record) override;
    std::string Name;
    std::string ConsoleTitle;
    std::string Description;
    std::string ShowAdURL;
    Symbol FaqKey;
    std::int32_t LogoGraphicID = 0;
    std::int32_t VoteGraphicID = 0;
    std::int32_t MysteryClipGraphicID = 0;
    std::int32_t MysteryRewardGraphicID = 0;
    std::int32_t ClaimRewardsIconID = 0;
    std::int32_t CompleteChallengesIconID = 0;
    std::int32_t VoteDailyIconID = 0;
    std::int32_t WatchMondaysIconID = 0;
    std::int32_t ShowAdGraphicID = 0;
    std::int32_t ChallengeSetID = 0;
    std::int32_t NotificationGraphicID = 0;
    // The same value that ReadData falls back to if no priority is sent.
    std::int32_t NotificationPriority = -100;
    std::int32_t ConsoleNotificationGraphicID = 0;
    std::int32_t AvailableVoteTokens = 0;
    std::vector<std::string> FeaturedClipUrls;
    std::vector<std::string> FeaturedClipStillUrls;
    std::vector<std::int32_t> FeaturedPremiumItemIDs;
    std::vector<std::int32_t> FeaturedPremiumItemCustomGraphicIDs;
    // An object belongs to a place in the list, so after another read it may show a different news
    // entry.
    std::vector<Ref<StreamNewsDef>> News;
    // Keyed by week ID. ActiveWeek, NextStreamWeek and NextDay depend on the order in which this
    // is walked.
    Dictionary<std::int32_t, Ref<StreamWeekDef>> Weeks;
    StreamWeekDef* ActiveWeek() const;
    StreamWeekDef* NextStreamWeek(std::int32_t seconds = 0) const; // whose stream doesn't begin within these
    StreamDayDef* ActiveDay() const;
    StreamDayDef* NextDay() const;
    bool Future() const { return startTimer.Active(); }
    bool Active() const { return !Future() && !Past(); }
    // Looks at the end timer alone, so a stream whose end timer isn't running counts as past and
    // can't be active.
    bool Past() const { return !endTimer.Active(); }
    bool VoteAvailable() const; // the active day has no vote yet
    bool RewardAvailable() const;
    std::int32_t AvailableVotes() const { return availableVotes; }
    void CastVote(StreamWeekDef&, StreamDayDef&, std::int32_t answer);
    void UncastVote(StreamWeekDef&, StreamDayDef&, std::int32_t answer);
    void AwardVotes(std::int32_t);
    Event<void()> OnAvailableVotesChanged;
    Event<void()> OnStart;
    Event<void()> OnEnd;

private:
    void ReadWeeks(const Json& record);
    void ReadNews(const Json& record);
    void SetAvailableVotes(std::int32_t);
    void Started() { OnStart(); }
    void Ended() { OnEnd(); }

    std::int32_t availableVotes = 0;
    engine::SimpleTimer startTimer;
    engine::SimpleTimer endTimer;
};

}
