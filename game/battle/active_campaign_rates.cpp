// How fast a party would kill and earn where nobody watches it: for the catch-up and for rewards of so many seconds.
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_stat_params.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"

namespace game
{

namespace
{

// Rates that look wrong are reported to the server: at most so many in a run, and so many between two starts of a
// party.
constexpr std::int32_t reportsPerStart = 2;
// Shared by all parties of the process and not refilled in this file, so three starts that use up
// their two reports each exhaust it.
std::int32_t reportsLeft = 6;
std::int32_t reportsLeftSinceStart = reportsPerStart;

// The seconds until the last monster of a wave has walked in.
double WalkInTime(std::int32_t monstersPerWave, float staggerDelay)
{
    // The time the first monster needs to cross its distance at base speed. The others follow one
    // delay apart: five monsters with a delay of 0.5 take this time plus 4 * 0.5 = 2 seconds.
    constexpr double first
        = double(Monster::MONSTER_SPAWN_X_OFFSCREEN + Monster::MONSTER_TRANSITION_THRESHOLD) / Monster::BaseSpawnSpeed;
    return first + (monstersPerWave - 1) * staggerDelay;
}

// Chooses between two ways to rate a party. When false, the kill rates below are 0 and gold comes
// from CalculateIdleGoldRate, which works from offline DPS instead of measured averages.
bool MeasuresRates()
{
    return GameSettings::Instance().BetterOfflineGold;
}

}

// The damage and kills of one attacker.
struct ActiveCampaignData::KillsPerSecondInfo {
    Quad Damage; // of one hit
    double HitsPerSecond = 0;
    double PercentDPS = 0; // its part of the party's damage
};

void ActiveCampaignData::AllowRateReports()
{
    // Refills only the allowance per start. The one for the whole run keeps falling.
    reportsLeftSinceStart = reportsPerStart;
}

// --- Gold

Quad ActiveCampaignData::CalculateIdleGoldRateModified(bool includeBuffs, AreaLevel* level)
{
    if (!gameController)
        return 0;
    // A null level stands for the one the party is in now.
    if (!level)
        level = gameController->GetArea().GetAreaLevel();
    if (!level)
        return 0;
    if (!MeasuresRates())
        return CalculateIdleGoldRate(level->Level(), includeBuffs);

    // Weaker areas may pay better. Looks ten levels down, further after each better one, and on while they are as good.
    Quad best = CalculateGoldRateAt(*level, includeBuffs);
    // With a best rate of 100, ten lower levels at 90 use this up, yet the search goes on until a
    // rate falls below 80. If a level then pays 110, patience becomes 4 and drops to 3 at once, so
    // the limit, now 88, applies again from the third level after it.
    std::int32_t patience = 10;
    // Without an adventure there are no lower levels to ask for, and the rate of the given level
    // stands.
    for (std::int32_t number = level->Level() - 1; adventure && number >= 1; --number) {
        const Ref<AreaLevel> lower = adventure->GetAreaByLevel(*this, number);
        if (!lower)
            break;
        const Quad rate = CalculateGoldRateAt(*lower, includeBuffs);
        if (rate > best) {
            patience = std::max(patience, 4);
            best = rate;
        }
        patience = std::max(0, patience - 1);
        if (patience == 0 && rate < best * 0.8)
            break;
    }
    // The modifier scales the measured rate but not the failsafe. A best of 100 at 0.5 gives 50,
    // so a failsafe of 60 wins.
    return Quad::Max(FailsafeGoldRate(), best * (rules ? rules->IdleGoldRateModifierV2 : 0.5));
}

Quad ActiveCampaignData::CalculateGoldRateAt(AreaLevel& level, bool includeBuffs)
{
    // Kills and the multiplier are each held at zero or above before they meet, since two negative
    // factors would make a positive rate.
    const double kills = std::max(0.0, CalculateKillsPerSecondModified(level));
    return Quad::Max(0,
        level.MonsterGold() * kills * Quad::Max(0, CalculateOfflineGoldMultiplier(includeBuffs))
            * instrumentation->LatestAverageGoldMultiplier());
}

Quad ActiveCampaignData::CalculateIdleGoldRate(std::int32_t minimumLevel, bool includeBuffs)
{
    const std::int32_t highest = currentArea ? CalculateHighestIdleArea(includeBuffs) : 0;
    if (highest == 0)
        return 0;
    // Adventure needs no test: CalculateHighestIdleArea returns 0 without one, and that case has
    // already left. The caller's level acts as a lower bound, so the area may be harder than the
    // highest idle one.
    const Ref<AreaLevel> area = adventure->GetAreaByLevel(*this, std::max({1, minimumLevel, highest}));
    if (!area)
        return 0;
    const std::int32_t monsters = area->GetAverageNumberOfMonstersPerWave(rules);
    // Seconds to kill a whole wave one monster after another: 1000 health at 500 DPS is 2 seconds,
    // times 5 monsters is 10. If walking in takes 6 seconds, the rate below is 5 / 16 monsters a
    // second.
    const double killTime = double(area->GetAverageMonsterHealth() / GetOfflineDPS(includeBuffs) * monsters);
    const float stagger = gameController->GetArea().StandardMonsterWaves().MonsterSpawnStaggerDelay();
    return area->MonsterGold() * CalculateOfflineGoldMultiplier(includeBuffs)
        * (monsters / (killTime + WalkInTime(monsters, stagger))) * (rules ? rules->IdleGoldRateModifier : 0.25);
}

std::int32_t ActiveCampaignData::CalculateHighestIdleArea(bool includeBuffs)
{
    const Quad dps = GetOfflineDPS(includeBuffs);
    Ref<AreaLevel> level = adventure ? adventure->GetAreaByLevel(*this, HighestAvailableAreaLevel()) : nullptr;
    if (!level)
        return 0;
    // Goes down from the highest available level to the first whose wave dies faster than the next
    // one spawns. With 100 DPS, four monsters of 300 health take 12 seconds and fail a spawn time
    // of 10; at 200 health they take 8 and pass.
    for (; level; level = level->PreviousArea())
        if (level->GetAverageMonsterHealth() / dps * level->GetAverageNumberOfMonstersPerWave(rules)
            < level->GetSpawnTime(rules))
            return level->Level();
    // Even the lowest level was too slow. This differs from 0, which tells CalculateIdleGoldRate
    // that there is no level at all.
    return 1;
}

Quad ActiveCampaignData::GetOfflineDPS(bool includeBuffs)
{
    // Tests and clears the flag in one step, then refreshes both values together, so a later call
    // with the other includeBuffs needs no new sum. Whatever changes the party's damage must set
    // the flag again, or the old values stay in use.
    if (std::exchange(needsOfflineDPSUpdate, false)) {
        offlineDPS = CalculateOfflineDPS(false);
        offlineDPSWithBuffs = CalculateOfflineDPS(true);
    }
    return includeBuffs ? offlineDPSWithBuffs : offlineDPS;
}

Quad ActiveCampaignData::CalculateOfflineDPS(bool includeBuffs) const
{
    const HeroStatParams counting{
        .OnlyFielded = true, .Offline = true, .IncludeBuffs = includeBuffs, .WithStatus = true};
    Quad sum;
    // Each hero with a base attack adds damage per use over its cooldown: 600 damage every 5
    // seconds adds 120.
    for (const Hero* hero : Heroes())
        if (AttackDef* attack = hero->BaseAttack())
            sum += hero->AttackDamage(*attack, hero->Level(), counting, TargetsMode::ForNumAttackTargets,
                       ChainedAttacksMode::IncludeChainedAttacks)
                / attack->CooldownTime();
    return sum;
}

Quad ActiveCampaignData::CalculateOfflineGoldMultiplier(bool includeBuffs)
{
    return effectKeys->GetEffectChainValue(
        "gold_mod"_sym, 1, {.IncludeFromDeadHeroes = true, .IncludeBuffs = includeBuffs});
}

Quad ActiveCampaignData::FailsafeGoldRate() const
{
    // One monster's gold every 15 seconds, without any multiplier: 300 gold gives 20 a second.
    // Without a current area it is a flat 0.25.
    return currentArea ? currentArea->MonsterGold() * double(1 / 15.0f) : Quad(0.25);
}

// --- Kills

double ActiveCampaignData::CalculateKillsPerSecondModified(AreaLevel& level)
{
    if (!MeasuresRates())
        return 0;
    const Quad health = level.GetAverageMonsterHealth();
    double sum = 0;
    for (Hero* hero : Heroes())
        sum += CalculateKillsPerSecondModified(level, *hero, health);
    // Familiar clicks count as one more attacker. Their share is a fixed 0.8 instead of being
    // worked out from DPS as for a hero.
    sum += CalculateKillsPerSecond(level,
        {.Damage = instrumentation->GetAverageFamiliarClickDamage(60),
            .HitsPerSecond = instrumentation->GetAverageFamiliarClickRate(60),
            .PercentDPS = 0.8},
        health);
    // Each attacker was already held to the limit alone, but their sum can still exceed it.
    return ClampedKillRate(level, sum);
}

double ActiveCampaignData::CalculateKillsPerSecondModified(
    AreaLevel& level, Hero& hero, std::optional<Quad> monsterHealth)
{
    if (!MeasuresRates())
        return 0;
    // A benched hero is treated like one without an attack. The cooldown test that follows also
    // keeps zero out of the divisions below.
    AttackDef* const attack = hero.Benched() ? nullptr : hero.BaseAttack();
    if (!attack || attack->CooldownTime() <= 0)
        return 0;
    const Quad multiplier = instrumentation->GetLatestAverageDamageMultiplier(hero.Def());
    // Caps the measured hits per attack by the monsters now present plus 5: an average of 20 with
    // 3 monsters counts as 8.
    const double hits = std::min(double(gameController->GetArea().ActiveMonsters().size() + 5),
        instrumentation->GetLatestAverageNumHits(hero.Def()));
    return CalculateKillsPerSecond(level,
        {.Damage = hero.AttackDamage(*attack) * multiplier,
            .HitsPerSecond = hits / attack->CooldownTime(),
            .PercentDPS = double(hero.BaseAttackDPS() * multiplier / modifiedAttackBasedDPS)},
        monsterHealth.value_or(level.GetAverageMonsterHealth()));
}

double ActiveCampaignData::CalculateKillsPerSecond(AreaLevel& level, const KillsPerSecondInfo& info, Quad monsterHealth)
{
    if (info.Damage <= 0)
        return 0;
    // Rounded up because a monster takes whole hits: 1000 health at 300 damage needs 4. Beyond
    // 1000 hits the attacker counts as unable to kill.
    const double hitsNeeded = double(Quad::Ceiling(monsterHealth / info.Damage));
    if (hitsNeeded > 1000)
        return 0;
    // The share is raised to at least about 0.4. Two hits a second with 4 needed is 0.5, and a
    // share of 0.1 then yields 0.2 kills a second, not 0.05.
    return ClampedKillRate(level, info.HitsPerSecond / hitsNeeded * std::max(double(0.4f), info.PercentDPS));
}

// Monsters must walk in first, and each needs a hit.
double ActiveCampaignData::ClampedKillRate(AreaLevel& level, double rate)
{
    // Hits per second of all unbenched heroes plus the clicking familiars, whatever damage they
    // do.
    float attackRate = 0;
    for (const Hero* hero : Heroes())
        if (!hero->Benched() && hero->BaseAttack())
            attackRate
                += float(instrumentation->GetLatestAverageNumHits(hero->Def()) / hero->BaseAttack()->CooldownTime());
    attackRate += float(gameController->GetFamiliarDisplay().NumClickers())
        / FamiliarSlot::DefaultFamiliarClickTime(AssignmentType::Clicks);
    if (attackRate <= 0.0001f)
        return 0;
    const std::int32_t monsters = level.GetAverageNumberOfMonstersPerWave(rules);
    const float stagger = gameController->GetArea().StandardMonsterWaves().MonsterSpawnStaggerDelay();
    // The ceiling is one wave per walk-in plus one hit for each monster. Ten monsters, 5 seconds
    // of walking and 2 hits a second give 10 / (5 + 5) = 1 kill a second.
    return std::min(rate, monsters / (WalkInTime(monsters, stagger) + double(monsters / attackRate)));
}

// --- Gold that was granted

void ActiveCampaignData::SanityCheckGoldRateFromInstrumentedStats(Quad granted, double seconds, bool includeBuffs)
{
    const Quad measured = gameInstance.StatHandler().InstrumentedL120SecondsGold;
    // A measured value of -1 is taken as no measurement, so there is nothing to compare with.
    if (measured == -1 || !MeasuresRates() || reportsLeft < 1 || reportsLeftSinceStart < 1)
        return;
    // Turns gold measured over 120 seconds into gold for the asked time: 1200 measured and 60
    // seconds give 600. Without buffs it is divided by their effect, so multipliers of 6 with and
    // 3 without leave 300.
    Quad expected = measured / 120 * seconds;
    if (!includeBuffs)
        expected /= CalculateOfflineGoldMultiplier(true) / CalculateOfflineGoldMultiplier(false);
    const Quad failsafe = FailsafeGoldRate() * seconds;
    const Quad ratio = granted / expected;
    // Reports only a ratio outside 0.05 to 2, and only if the grant exceeds the failsafe by over
    // one percent, since a grant at that floor may differ from the measurement. A grant of 1500
    // against 600 is 2.5 and qualifies if the failsafe is low enough.
    if ((!Quad::IsInfinity(ratio) && ratio <= 2 && ratio >= 0.05) || !(granted > failsafe * double(1.01f)))
        return;
    --reportsLeft;
    --reportsLeftSinceStart;

    std::string message = base::Concat("Received ", engine::Utils::FormatBigNumber(granted, false, 4, 4, 3),
        " gold over ", seconds, " seconds, instrumented ", expected, " in that time, a rate of ", ratio,
        ", old style gold: ", failsafe, "\n\n");
    if (adventure)
        message += base::Concat("Adventure: ", adventure->ID, "\n");
    message += base::Concat("Area: ", currentAreaID, "\n");
    if (gameController && !gameController->GetFormation().Slots().empty()) {
        std::vector<std::string> ids, gear;
        for (const FormationSlot* slot : gameController->GetFormation().Slots()) {
            const Hero* hero = slot->GetHero();
            if (!hero || hero->Type() != HeroType::Hero) {
                // Keeps the list in step with the slots, as in 12,-1,7. The gear list skips such
                // slots and names its heroes instead.
                ids.push_back("-1");
                continue;
            }
            ids.push_back(base::Concat(hero->Def().ID));
            std::vector<std::string> loot;
            for (const LootDef* item : hero->Loot())
                loot.push_back(base::Concat(item->ID));
            gear.push_back(base::Concat(hero->Def().Name(), ": ", base::Join(loot, ",")));
        }
        message += base::Concat("Formation: ", base::Join(ids, ","), "\nGear: ", base::Join(gear, "|"), "\n");
    }
    ServerRequests::Instance().ReportException("gold_rate", message, {});
}

// --- Shares that other features ask for

Quad ActiveCampaignData::CalculateBonusIdolPercent()
{
    if (!gameController)
        return 0;
    const EffectKeyQueryParams& benchedToo = gameController->ControllerIncludeBenchedQueryParams();
    Quad bonus;
    const Json& data = gameInstance.ObjectiveHandler().AdventureSpecificData();
    const std::int32_t areasWithHero = SafeRead::Int(data, "area_complete_with_63"_sym);
    // The hero is looked up only if areas were counted. The ID must match the one in the key
    // above.
    Hero* hero = areasWithHero > 0 ? HeroHandler().GetHeroByID(63) : nullptr;
    if (hero)
        bonus += Quad::Max(0,
                     hero->EffectKeys().GetEffectKeyValue("valdrun_areas_complete_favor_bonus"_sym, "amount"_sym, 0,
                         EffectKeyCombineMode::Additive, benchedToo))
            * areasWithHero * 0.01;
    // A multiplier of 1.5 becomes a bonus of 0.5. All three parts are fractions, so they can be
    // added.
    bonus += effectKeys->GetEffectChainValue("idols_multiplier"_sym, 1, gameController->ControllerQueryParams()) - 1;
    bonus += effectKeys->GetEffectKeyValue(
                 "lindrow_adventurous_tale_favor_bonus"_sym, {}, 0, EffectKeyCombineMode::Additive, benchedToo)
        / 100;
    return bonus;
}

Quad ActiveCampaignData::GetBonusPatronCurrencyPercent() const
{
    if (!gameController)
        return 0;
    // Starts from 1 and takes it off again, so no effect gives 0 and a combined 1.3 gives 0.3.
    return effectKeys->GetEffectKeyValue("bonus_patron_currency_earned_from_freeplay"_sym, {}, 1,
               EffectKeyCombineMode::Multiplicative, gameController->ControllerQueryParams())
        - 1;
}

Quad ActiveCampaignData::GetAdditionalPatronChallengePoints(std::int32_t points) const
{
    if (!gameController)
        return 0;
    // The value is a percentage of the points: 20 on 50 points adds 10.
    return effectKeys->GetEffectKeyValue("increase_patron_challenge_rewards"_sym, {}, 0, EffectKeyCombineMode::Additive,
               gameController->ControllerQueryParams())
        * double(float(points) * 0.01f);
}

Quad ActiveCampaignData::GetCompanionBountyAmount(const EffectKeyQueryParams& query) const
{
    // Returns percent, not a fraction as the bonuses above: 1.25 gives 25. The query comes from
    // the caller, so no controller is needed.
    return (effectKeys->GetEffectChainValue("bounty_of_the_hall_pool"_sym, 1, query) - 1) * 100;
}

bool ActiveCampaignData::GetIsFormationFull() const
{
    // A formation with no slots counts as full, as none of them is open; a missing controller does
    // not.
    return gameController && std::ranges::none_of(gameController->GetFormation().Slots(), &FormationSlot::Open);
}

}
