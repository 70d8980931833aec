/*
 * Reads one condition of an objective from a record and checks it against the state of a party.
 * The constructor looks the condition's name up in a table that says which type it is and which
 * fields it needs. ConditionMet and HasFailed then switch on that type and read campaign,
 * statistics and heroes afresh on each call, so no progress is stored here. TimeRemaining and
 * DistractionsClicked return an empty optional where the condition sets no such goal, and the
 * comparisons in the checks count on that.
 */
#include "game/defs/battle/objective_condition.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

// Pairs each record key with a pointer to the field it fills, so that one loop in the constructor
// serves all kinds.
struct Kind {
    ConditionType type;
    std::vector<std::pair<Symbol, std::int32_t ObjectiveCondition::*>> needed;
};

// A new kind needs a row here and a case in ConditionMet; without the case it is never met.
const Dictionary<Symbol, Kind>& Kinds()
{
    using C = ObjectiveCondition;
    static const Dictionary<Symbol, Kind> kinds{
        {"no_wipe"_sym, {ConditionType::NoWipe, {}}},
        {"reach_area"_sym, {ConditionType::ReachArea, {{"area"_sym, &C::AreaLevel}}}},
        {"complete_area"_sym, {ConditionType::CompleteArea, {{"area"_sym, &C::AreaLevel}}}},
        {"objective_time_limit"_sym, {ConditionType::TimeLimit, {{"time"_sym, &C::Time}}}},
        {"seat_min_level"_sym, {ConditionType::SeatLevel, {{"seat_id"_sym, &C::SeatId}, {"level"_sym, &C::Level}}}},
        {"all_heroes_min_level"_sym, {ConditionType::AllHeroesLevel, {{"level"_sym, &C::Level}}}},
        {"hero_min_level"_sym, {ConditionType::HeroLevel, {{"hero_id"_sym, &C::HeroId}, {"level"_sym, &C::Level}}}},
        {"no_escort_deaths"_sym, {ConditionType::NoEscortDeaths, {}}},
        {"distractions_clicked"_sym, {ConditionType::DistractionsClicked, {}}},
    };
    return kinds;
}

}

ObjectiveCondition::ObjectiveCondition(const Json& record)
{
    const Kind* const kind = Kinds().Find(SafeRead::GetSymbol(record, "condition"_sym));
    // A name outside the table leaves the type at None, which is neither met nor failed.
    if (!kind)
        return;
    Condition = kind->type;
    // A missing key is logged and leaves its field at −1, but the type stays set. A time limit
    // without "time" therefore counts as no limit.
    for (const auto& [key, field] : kind->needed)
        if (record.Has(key))
            this->*field = SafeRead::Int(record, key);
        else
            base::Log::Warning(base::Concat("Missing ", key, " from Objective"));
    // Read for each known kind and without a warning, as it isn't in the table.
    TargetDistractionCount = SafeRead::Int(record, "distractions"_sym, -1);
}

bool ObjectiveCondition::ConditionMet(QuellaneGameInstance& party) const
{
    const UserHeroHandler& heroes = UserData::Instance().HeroHandler();
    switch (Condition) {
    case ConditionType::None:
        return false;
    case ConditionType::NoWipe:
    case ConditionType::NoEscortDeaths:
        // These hold from the start of a run and are lost with the first wipe or escort death.
        return !HasFailed(party);
    case ConditionType::ReachArea:
        return party.Controller()->ActiveCampaign().HighestAvailableAreaLevel() >= AreaLevel;
    case ConditionType::CompleteArea:
        // Strictly greater: with area 50, ReachArea is met once 50 is available, CompleteArea once
        // 51 is.
        return party.Controller()->ActiveCampaign().HighestAvailableAreaLevel() > AreaLevel;
    case ConditionType::TimeLimit:
        // An empty optional compares less than a number, so a condition without a limit is not met
        // here.
        return TimeRemaining(party) > 0;
    case ConditionType::SeatLevel:
        return std::ranges::any_of(
            heroes.GetHeroesOwnedBySeatID(SeatId), [this](const Hero* hero) { return hero->Level() >= Level; });
    case ConditionType::AllHeroesLevel:
        // Heroes who don't count pass the test, so the level is asked only of owned heroes seated
        // in this party. With none seated the result is true.
        return std::ranges::all_of(heroes.Heroes(), [&](const Hero* hero) {
            return !hero->Owned || hero->Controller() != party.Controller() || !party.HeroHandler().IsHeroSeated(*hero)
                || hero->Level() >= Level;
        });
    case ConditionType::HeroLevel: {
        const Hero* const hero = heroes.GetHeroByID(HeroId);
        return hero && hero->Level() >= Level && hero->Controller() == party.Controller();
    }
    case ConditionType::DistractionsClicked:
        // With a target below 1 the left side is empty and the comparison false.
        return DistractionsClicked(party) >= std::max(TargetDistractionCount, 1);
    }
    return false;
}

bool ObjectiveCondition::HasFailed(QuellaneGameInstance& party) const
{
    switch (Condition) {
    case ConditionType::NoWipe:
        return party.StatHandler().WipesThisReset > 0;
    case ConditionType::NoEscortDeaths:
        return party.StatHandler().EscortDeathsThisReset > 0;
    case ConditionType::TimeLimit:
        // Empty is not equal to 0, so a condition without a limit can't fail.
        return TimeRemaining(party) == 0;
    default:
        return false;
    }
}

std::string ObjectiveCondition::GetString(QuellaneGameInstance& party) const
{
    if (Condition == ConditionType::CompleteArea)
        return Text("complete_area"_sym, "Complete Area $areaNumber", {{"$areaNumber", AreaLevel}});
    if (Condition != ConditionType::DistractionsClicked)
        return {};
    const bool isOne = TargetDistractionCount == 1;
    const engine::TextMark wanted{"$targetDistractionCount", TargetDistractionCount};
    if (ConditionMet(party))
        return TextIf(isOne, {"click_1_distraction_complete"_sym, "Click 1 Distraction"},
            {"click_distractions_complete"_sym, "Click $targetDistractionCount Distractions"}, {wanted});
    // With a target of 5 and 2 clicks the text ends in (2/5). The text for a single distraction
    // can have a fixed 0/1, since one click would already have met the condition.
    const std::optional<std::int32_t> clicked = DistractionsClicked(party);
    return TextIf(isOne, {"click_1_distraction_incomplete"_sym, "Click 1 Distraction (0/1)"},
        {"click_distractions_incomplete"_sym,
            "Click $targetDistractionCount Distractions ($currentDistractionsClicked/$targetDistractionCount)"},
        {wanted, {"$currentDistractionsClicked", clicked ? base::Concat(*clicked) : std::string()}});
}

std::optional<std::int32_t> ObjectiveCondition::TimeRemaining(QuellaneGameInstance& party) const
{
    if (Time == -1)
        return {};
    // A choice that lies in the future counts as a very long time ago.
    const std::uint32_t elapsed
        = UserData::Instance().ServerReferenceTime() - party.StatHandler().LastChooseObjectiveTime;
    // The subtraction is done in 64 bits so that it can go below zero before it is clamped: a Time
    // of 600 with 45 elapsed leaves 555, with 700 elapsed 0.
    return static_cast<std::int32_t>(std::max<std::int64_t>(0, std::int64_t(Time) - elapsed));
}

std::optional<std::int32_t> ObjectiveCondition::DistractionsClicked(QuellaneGameInstance& party) const
{
    if (TargetDistractionCount < 1)
        return {};
    return party.StatHandler().ThisResetDistractionsClicked;
}

std::int32_t ObjectiveCondition::GetValue() const
{
    return Condition == ConditionType::CompleteArea ? AreaLevel : -1;
}

}
