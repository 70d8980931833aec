/*
 * Reads a challenge set and builds its weeks and quests. The weeks must be read first, because
 * each quest is created with the week that GetWeek finds for it. Start and end go through
 * ReadTimes, which the weeks share, and then feed the countdowns behind Active.
 */
#include "game/defs/progress/challenge_set_def.h"

#include "game/app/game_settings.h"
#include "game/defs/field_reader.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_week.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"

namespace game
{

void ChallengeSetDef::ReadTimes(const Json& record, std::int32_t& start, std::int32_t& end)
{
    const std::int64_t now
        = GameSettings::Instance().ChallengeSetsNoDeltas ? UserData::Instance().ServerReferenceTime() : 0;
    // With the setting on, a start of 1700000600 read at 1700000000 becomes 600 seconds from now;
    // with it off, the value stays as it is. The subtraction is done in 64 bits and narrowed
    // afterwards, because a Unix time may not fit in 32.
    start = static_cast<std::int32_t>(SafeRead::Long(record, "start_seconds"_sym) - now);
    end = static_cast<std::int32_t>(SafeRead::Long(record, "end_seconds"_sym) - now);
}

void ChallengeSetDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    const Json& details = record["details"_sym];
    PatronID = SafeRead::Int(details, "patron_id"_sym);
    Weeks.clear();
    for (const Json* week : SafeRead::ListDictStrObj(details, "weeks"_sym)) {
        Weeks.push_back(New<ChallengeWeek>());
        Weeks.back()->ReadData(*week);
    }
    // The last week is the last in the record's order, not the one with the latest end. An empty
    // list has no back() to mark.
    if (!Weeks.empty())
        Weeks.back()->IsLastWeek = true;
    Challenges.clear();
    for (const Json* challenge : SafeRead::ListDictStrObj(details, "challenges"_sym)) {
        // Here week_id is a position counted from 1; it isn't compared with the weeks' own IDs.
        ChallengeWeek* const week = GetWeek(SafeRead::Int(challenge, "week_id"_sym));
        Challenges.push_back(New<ChallengeDef>(this, week));
        Challenges.back()->ReadData(*challenge);
    }
    ReadTimes(record, StartSeconds, EndSeconds);
    TimeUntilStart.Init(StartSeconds);
    TimeUntilEnds.Init(EndSeconds);
    Description = SafeRead::GetString(details, "challenge_set_description"_sym);
    FAQKey = SafeRead::GetSymbol(details, "faq_key"_sym);
    // Needs PatronID and the weeks, both read above.
    if (IsPatronChallengeSet() && !Weeks.empty())
        Weeks.front()->TitleText = Text("weekly_challenges"_sym, "Weekly Challenges");
    PointGraphicID = SafeRead::Int(details, "point_graphic_id"_sym);
    PointTextOverride = SafeRead::GetString(details, "point_text_override"_sym);
    StreamID = SafeRead::Int(details, "stream_id"_sym);
    SeasonID = SafeRead::Int(details, "season_id"_sym);
    MaxSeasonalQuests = SafeRead::Int(details, "max_seasonal_quests"_sym);
    SeasonFavorMultiplier = SafeRead::Float(details, "season_favor_ratio"_sym);
    SeasonCurrencyMultiplier = SafeRead::Float(details, "season_currency_ratio"_sym);
    SeasonXPMultiplier = SafeRead::Float(details, "season_xp_ratio"_sym);
    IsEmergenceChallengeSet = SafeRead::Bool(details, "is_emergence"_sym);
}

ChallengeWeek* ChallengeSetDef::GetWeek(std::int32_t n) const
{
    // With four weeks, 1 to 4 give Weeks[0] to Weeks[3], while 0 and 5 give null.
    return n >= 1 && n <= std::ssize(Weeks) ? Weeks[static_cast<std::size_t>(n) - 1].Get() : nullptr;
}

}
