/*
 * Reads a challenge from its record, decides whether it is running, holds its progress and writes
 * its texts. The kind that ReadSeasonsData finds steers the rest: IsActive chooses its test by it,
 * and BonusPrefix adds a tier for bonus quests alone. Progress arrives from outside through
 * SetUserStatValue, which also sets Complete. The set and the week are given to the constructor
 * and may be null, so the methods test them before use.
 */
#include "game/defs/progress/challenge_def.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/challenge_week.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/season_def.h"
#include "game/game_text.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/party/instance_summary.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void BonusSeasonChallengeData::ReadData(const Json& record)
{
    GroupName = SafeRead::GetString(record, "bonus_set_name"_sym);
    GroupGraphicID = SafeRead::Int(record, "bonus_set_icon"_sym);
    Color = SafeRead::Color(record, "bonus_set_color"_sym);
    // The record holds seconds from now, not dates, so both countdowns begin at the moment of
    // reading. Reading the same record later would start them afresh.
    TimeToStart.Init(SafeRead::Int(record, "start_seconds"_sym));
    TimeToEnd.Init(SafeRead::Int(record, "end_seconds"_sym));
    SetID = SafeRead::Int(record, "set_id"_sym);
    SetCount = SafeRead::Int(record, "set_count"_sym);
    SetOrder = SafeRead::Int(record, "set_order"_sym);
}

ChallengeDef::ChallengeDef(ChallengeSetDef* set, ChallengeWeek* week) : ChallengeSet(set), Week(week) { }

void ChallengeDef::ReadData(const Json& record)
{
    // The whole record is kept because Copy builds the new challenge by reading it again.
    data = record;
    ID = SafeRead::Int(record, "challenge_id"_sym);
    description = SafeRead::GetString(record, "description"_sym);
    Difficulty = SafeRead::Int(record, "difficulty"_sym);
    goal = SafeRead::Quad(record, "goal"_sym);
    Points = SafeRead::Int(record, "points"_sym);
    ReadStat(record);
    IsBuffable = SafeRead::Bool(record, "is_buffable"_sym, true);
    ReadSeasonsData(record);
}

// "pid|kills,5" counts the statistic "kills" with the parameters ",5".
void ChallengeDef::ReadStat(const Json& record)
{
    UserStat = SafeRead::GetSymbol(record, "user_stat"_sym);
    RefStat = SafeRead::GetString(record, "ref_stat"_sym);
    // Text with a bar but another beginning stays whole.
    if (const std::size_t bar = RefStat.find('|'); bar != std::string::npos && RefStat.starts_with("pid"))
        RefStat.erase(0, bar + 1);
    // Without a comma, find gives npos, which is larger than any size; the minimum then makes the
    // whole text the base and leaves the parameters empty.
    const std::size_t comma = std::min(RefStat.find(','), RefStat.size());
    RefStatBase = Symbol(std::string_view(RefStat).substr(0, comma));
    RefStatParams = RefStat.substr(comma);
    LinkedStat = SafeRead::GetSymbol(record, "linked_stat"_sym);
    // Comes last, so that base and parameters are free of it: with the linked statistic "boss",
    // RefStat ends as "kills,5,boss" while RefStatParams stays ",5".
    if (!LinkedStat.IsEmpty())
        RefStat += base::Concat(",", LinkedStat);
}

void ChallengeDef::ReadSeasonsData(const Json& record)
{
    using enum SeasonChallengeType;
    // Set back first, because the loop takes a kind just while there is none. If a record sets
    // several flags, the earliest in the list wins, so daily goes before weekly.
    type = None;
    for (const auto& [key, kind] : {std::pair{"daily"_sym, Daily}, std::pair{"seasonal"_sym, Weekly},
             std::pair{"milestone"_sym, Milestone}, std::pair{"bonus"_sym, Bonus}})
        if (type == None && SafeRead::Bool(record, key))
            type = kind;
    // Cleared so that no numbers remain from an earlier read. For daily, weekly and milestone
    // quests the digits of the ID are then taken apart: 12345 gives quest type 2, group 34, index
    // 5 in the group and daily index 345.
    idData = {};
    if (type == Bonus) {
        // An existing object is refilled rather than replaced, so copies that share it see the new
        // values too.
        if (!bonusData)
            bonusData = New<BonusSeasonChallengeData>();
        bonusData->ReadData(record);
    } else if (type != None)
        idData
            = {.QuestType = ID / 1000 % 10, .GroupID = ID / 10 % 100, .GroupIndex = ID % 10, .DailyIndex = ID % 1000};
}

Ref<ChallengeDef> ChallengeDef::Copy() const
{
    // Built from the record, so what was set after reading, such as the progress, Complete and the
    // flags that IsActive tests, isn't carried over.
    const auto copy = New<ChallengeDef>(ChallengeSet, Week);
    copy->ReadData(data);
    copy->bonusData = bonusData; // its countdowns began when the definitions came
    return copy;
}

std::int32_t ChallengeDef::PatronID() const
{
    return ChallengeSet ? ChallengeSet->PatronID : 0;
}

// --- Time and progress

bool ChallengeDef::IsActive() const
{
    using enum SeasonChallengeType;
    // Outside the seasons a challenge follows its own flag if it is an emergence one, and
    // otherwise its week; without a week it is inactive.
    if (type == None)
        return IsEmergenceChallenge ? IsActiveEmergenceChallenge : Week && Week->Active();
    const GameSettings& settings = GameSettings::Instance();
    // Season quests stay closed until the account has at least one reset.
    if (!settings.SeasonsEnabled || UserData::Instance().StatHandler().Resets == 0)
        return false;
    switch (type) {
    case Milestone:
        return IsActiveMilestoneChallenge;
    case Weekly:
        // Asks that the week has begun, not that it is still running, so a weekly quest can be
        // finished after its week. Admins also get the weeks to come.
        return IsActiveSeasonalChallenge && Week && (!Week->Future() || settings.ADMIN());
    case Daily:
        return IsActiveSeasonDailyChallenge;
    // This is the bonus case, as None has returned above.
    default:
        return IsActiveBonusChallenge;
    }
}

bool ChallengeDef::Past() const
{
    // Being active wins over the calendar: a weekly quest that is still open after its week isn't
    // past.
    return !IsActive() && Week && !Week->TimeUntilEnds.Active();
}

bool ChallengeDef::Future() const
{
    return Week && Week->Future();
}

void ChallengeDef::SetUserStatValue(Quad to)
{
    // Capped before the comparison: 120 towards a goal of 100 is kept as 100 and is complete. With
    // a goal of 0, a value of 0 already completes it.
    progress = std::min(to, goal);
    Complete = progress >= goal;
}

float ChallengeDef::PercentComplete() const
{
    // Capped again, because a new read can lower the goal and leave the progress above it. A goal
    // of 0 gives 1 instead of a division by zero.
    return goal > 0 ? static_cast<float>(std::min<Quad>(1, progress / goal)) : 1;
}

std::string ChallengeDef::StatKey() const
{
    return base::Concat(ChallengeSet ? ChallengeSet->ID : 0, "-", ID);
}

// --- Texts

std::string ChallengeDef::GetDisplayDescription(bool boldGoalAmount) const
{
    std::string text = description;
    // The tags go round the placeholder while it can still be found; the number replaces it in the
    // next step.
    if (const std::size_t place = text.find("$goal"); place != std::string::npos && boldGoalAmount)
        text.replace(place, std::string_view("$goal").size(), "<b>$goal</b>");
    text = base::Replace(text, "$goal", engine::Utils::FormatBigNumber(goal, true, 7, 4, 3));
    constexpr std::string_view heroes = "$HIGHEST_BASE_ATTACK_VALDRUN$";
    // Tested first, since making the list asks every party of the user for a summary.
    if (text.find(heroes) != std::string::npos)
        text = base::Replace(text, heroes, ListStrongestHeroes());
    return BonusPrefix() + text;
}

// Names the hero with the strongest base attack of each party that plays for the set's patron.
std::string ChallengeDef::ListStrongestHeroes() const
{
    std::vector<std::string> names;
    for (const auto& [id, party] : UserData::Instance().UserGameInstances()) {
        const InstanceSummary summary = party->GetInstanceSummary();
        const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(summary.HighestBaseDamageDealtHeroID);
        if (!hero || !summary.ActivePatron || summary.ActivePatron->ID != PatronID())
            continue;
        const std::string text = Text("hero_in_party"_sym, "$hero_name in $party_name");
        // The party's name goes in last, so one that happens to contain $hero_name isn't altered.
        names.push_back(
            base::Replace(base::Replace(text, "$hero_name", hero->Name()), "$party_name", party->PartyName()));
    }
    if (names.empty())
        return Text("none"_sym, "None");
    // The Chinese comma is full width and takes no space after it.
    return base::Join(names, GameSettings::Instance().Language() == GameLanguage::Chinese ? "，" : ", ");
}

// "Tier 2 of 4: ", without the steps that the account could skip.
std::string ChallengeDef::BonusPrefix() const
{
    // The kind is tested first because bonusData may be null for other kinds. A set id below 1
    // means no tiers to count.
    if (type != SeasonChallengeType::Bonus || bonusData->SetID < 1)
        return {};
    const game::ChallengeSet* const own
        = UserData::Instance().ChallengeHandler().GetChallengeSetByID(ChallengeSet ? ChallengeSet->ID : 0);
    // Skipped steps come off both numbers: step 4 of 6 with 2 skipped reads "Tier 2 of 4". Without
    // a set of the user's own, nothing is taken off.
    const std::int32_t skipped = own ? own->BonusChallengeSkips.Get(bonusData->SetID) : 0;
    const std::string text = Text("tier_num_of_max"_sym, "Tier $tier of $maxTier");
    const std::string counted = engine::Utils::Replace(text, "$tier", bonusData->SetOrder - skipped);
    return base::Concat("<b>", engine::Utils::Replace(counted, "$maxTier", bonusData->SetCount - skipped), ": </b>");
}

// --- In the quest log

std::string ChallengeDef::Key() const
{
    // Includes the set, so that equal challenge ids in two sets give two keys: challenge 12 of set
    // 3 is "ChallengeDef_3_12".
    return base::Concat("ChallengeDef_", ChallengeSet ? ChallengeSet->ID : 0, "_", ID);
}

// The picture belongs to the set's season, patron or emergence event, tested in that order. A
// missing set or definition gives −1, which GetQuestLogGraphic passes on as it is.
std::int32_t ChallengeDef::SourceGraphicID() const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (!ChallengeSet)
        return -1;
    if (ChallengeSet->IsSeasonChallengeSet()) {
        const SeasonDef* const season = definitions.GetSeasonDefByID(ChallengeSet->SeasonID);
        return season ? season->IconGraphicID : -1;
    }
    if (ChallengeSet->IsPatronChallengeSet()) {
        const PatronDef* const patron = definitions.GetPatronDefByID(PatronID());
        return patron ? patron->CurrencyGraphicID : -1;
    }
    return ChallengeSet->IsEmergenceChallengeSet ? CorruptedGemInfo::EventIndependent().GraphicID : -1;
}

engine::GraphicDef* ChallengeDef::GetQuestLogGraphic() const
{
    return engine::GraphicFactory::Instance().GetGraphicDefByID(SourceGraphicID());
}

std::string ChallengeDef::GetQuestLogDescription(bool boldGoalAmount) const
{
    return GetDisplayDescription(boldGoalAmount);
}

std::string ChallengeDef::QuestLogTrackText() const
{
    // Season sets speak of quests, and others, like a challenge without a set, of challenges.
    // QuestLogUntrackText must use the same test, or the wording would change once the goal is
    // tracked.
    return ChallengeSet && ChallengeSet->IsSeasonChallengeSet()
        ? Text("track_this_quest"_sym, "Track this quest")
        : Text("track_this_challenge"_sym, "Track this challenge");
}

std::string ChallengeDef::QuestLogUntrackText() const
{
    return ChallengeSet && ChallengeSet->IsSeasonChallengeSet()
        ? Text("untrack_this_quest"_sym, "Untrack this quest")
        : Text("untrack_this_challenge"_sym, "Untrack this challenge");
}

}
