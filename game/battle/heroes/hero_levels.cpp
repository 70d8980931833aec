/*
 * Prices a hero's levels, previews what they would bring and carries out the purchase. BulkLevelUp
 * caps the number of levels and hands it to LevelUp, which checks the party, the hero and the
 * gold, pays, unlocks upgrades, sets the level and then adjusts health. Prices and upgrade ranges
 * are counted from the current level, so they have to be worked out before SetLevel changes it. A
 * hero at level 0 isn't in the party yet and joins it on the way.
 */
#include "base/log.h"
#include "engine/core/sound_player.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_stat_params.h"
#include "game/battle/heroes/level_up_properties.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t levelUpSound = 24;

}

// --- Prices

Quad Hero::GetCostOfLevelUpAtLevel(std::int32_t atLevel, const GameRules& rules) const
{
    // Rounded before the reductions below, so a reduced price may have a fraction. A base cost of
    // 100 with a power of 1.5 and an adjustment of 0.9 gives 900, and a factor of 0.75 makes that
    // 675.
    const Quad cost
        = Quad::Round(Quad::Pow(def.GetLevelUpCost(atLevel), rules.OstvarCostPower) * rules.OstvarCostAdjustment);
    // Without a controller there is nothing to ask the keys with, so the price stays unreduced.
    if (!controller)
        return cost;
    const auto factor = [this](Symbol key) {
        return effects->GetEffectKeyValue(
            key, "amount"_sym, 1, EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams());
    };
    return cost * factor("reduce_hero_level_cost"_sym) * factor("reduce_target_hero_level_cost"_sym);
}

Quad Hero::LevelCost(const GameRules& rules) const
{
    return GetCostOfLevelUpAtLevel(level, rules);
}

Quad Hero::FutureLevelCost(std::int32_t levels, const GameRules& rules) const
{
    // Three levels from level 10 cost the prices at 10, 11 and 12. For 0 levels the sum is 0.
    Quad sum;
    for (std::int32_t i = 0; i < levels; ++i)
        sum += GetCostOfLevelUpAtLevel(level + i, rules);
    return sum;
}

// With levels below 1: the price up to the next upgrade.
Quad Hero::GetLevelCost(QuellaneGameInstance& party, std::int32_t levels, const GameRules& rules) const
{
    // A new hero is priced for its first level, whatever number was asked for.
    if (level == 0)
        return GetCostOfLevelUpAtLevel(0, rules);
    if (levels > 0)
        return FutureLevelCost(levels, rules);
    // The first upgrade in the list at or above the current level decides. At level 42 with one at
    // 50, the price covers the eight levels from 42 to 49.
    for (const UpgradeDef* upgrade : UpdateUpgrades(party).Available)
        if (upgrade->RequiredLevel >= level) {
            // An upgrade waiting at the present level needs no further levels, so the search ends
            // with the price below that can't be paid.
            if (upgrade->RequiredLevel == level)
                break;
            return FutureLevelCost(upgrade->RequiredLevel - level, rules);
        }
    return std::numeric_limits<double>::max();
}

Ref<LevelUpProperties> Hero::GetLevelUpInformation(
    std::int32_t levels, bool includeAdvancedStats, const GameRules& rules, std::optional<Quad> gold) const
{
    const auto info = New<LevelUpProperties>(const_cast<Hero&>(*this));
    // Adds levels until the next would cost more than the gold. With costs of 10, 20 and 30 and 35
    // gold it stops at two levels for 30. Without a gold figure nothing limits it, but CanAfford
    // is then false.
    for (std::int32_t i = 0; i < levels; ++i) {
        const Quad cost = GetCostOfLevelUpAtLevel(level + i, rules);
        // Set before the gold is tested, so the next price can be shown to a player who can't pay
        // it.
        if (i == 0)
            info->NextLevelCost = cost;
        if (gold && info->Cost + cost > *gold)
            break;
        info->Cost += cost;
        ++info->NumLevels;
    }
    info->FinalLevel = level + info->NumLevels;
    info->CanAfford = gold && info->Cost <= *gold;
    if (!includeAdvancedStats)
        return info;
    // When no level can be paid, the gains of the next one are shown instead of zeros.
    const std::int32_t to = level + std::max(1, info->NumLevels);
    const auto gained = [&](Quad (Hero::*value)(std::int32_t, HeroStatParams) const, HeroStatParams params) {
        return Quad::Floor((this->*value)(to, params) - (this->*value)(level, params));
    };
    info->BaseClickDamageIncrease = gained(&Hero::GetClickDamageAtLevel, HeroStatParams::LocalBenched());
    info->ClickDamageIncrease = gained(&Hero::GetClickDamageAtLevel, HeroStatParams::Default());
    info->BaseDPSIncrease = gained(&Hero::GetDPSAtLevel, HeroStatParams::LocalBenched());
    info->DPSIncrease = gained(&Hero::GetDPSAtLevel, HeroStatParams::Default());
    // Overrides are left out because set_max_health would give both levels the same health and
    // thus a gain of 0.
    const HPOptions own{.HealthOverrides = false, .AsIfUnbenched = false, .RecursiveBonuses = false};
    info->HPIncrease = std::floor(HPAtLevel(to, own) - HPAtLevel(level, own));
    info->LastAdvancedStatsNumLevels = info->NumLevels;
    info->LastAdvancedStatsFinalLevel = info->FinalLevel;
    info->NeedsAdvancedStatsUpdate = false;
    return info;
}

LevelUpProperties::LevelUpProperties(Hero& hero) : hero(hero) { }

Hero& LevelUpProperties::GetHero()
{
    return hero;
}

// --- Levelling up

void Hero::Join(QuellaneGameInstance& party)
{
    if (ActiveGameInstanceId == party.GameInstanceId() && controller)
        return;
    // The hero belongs to another party and has to leave it before it is set up in this one.
    if (controller)
        Remove(false);
    SetGameInstance(party, false);
    InitActive(false, false);
}

void Hero::SetLevel(QuellaneGameInstance& party, std::int32_t to)
{
    if (level == 0)
        Join(party);
    const bool wasNew = level == 0;
    // The record is told beforehand, while the hero still has its old level.
    if (UserInstanceData* const record = UserData::Instance().GetInstanceData(ActiveGameInstanceId))
        record->LevelWillChange(*this);
    SetLevel(to);
    MarkAsDirty();
    if (wasNew)
        UpdateOverwhelm();
}

void Hero::BulkLevelUp(
    QuellaneGameInstance& party, std::int32_t levels, bool fireEvents, bool obtainUpgradesToo, bool forceMax)
{
    const GameRules* rules = party.GetActiveCampaignData().CurrentRules();
    // With a highest level of 100, a hero at 95 who asks for 10 gets 5. A negative MaxHeroLevel
    // means no limit.
    if (rules && rules->MaxHeroLevel >= 0)
        levels = std::min(levels, rules->MaxHeroLevel - level);
    if (level == 0 && levels > 1) { // the first level brings the hero into the party
        LevelUp(party, 1, fireEvents, obtainUpgradesToo, forceMax);
        LevelUp(party, levels - 1, fireEvents, obtainUpgradesToo, forceMax);
    } else if (levels >= 0)
        LevelUp(party, levels, fireEvents, obtainUpgradesToo, forceMax);
    if (IsInForeground())
        engine::SoundPlayer::Instance().PlaySound(levelUpSound);
}

void Hero::LevelUp(
    QuellaneGameInstance& party, std::int32_t levels, bool fireEvents, bool obtainUpgradesToo, bool forceMax)
{
    if (!party.Inited()) // it is being read anew
        return;
    // Upgrades are taken along on request, and also with purchases of other than one level, unless
    // forceMax is set or the next level waits for a specialization choice.
    const bool obtain = obtainUpgradesToo || (!forceMax && levels != 1 && !WaitingOnSpecializationChoice(level + 1));
    if (level == 0)
        Join(party);
    ActiveCampaignData& data = party.GetActiveCampaignData();
    const GameRules* rules = data.CurrentRules();
    const UserInstanceHeroHandler& heroes = party.HeroHandler();
    if (!rules || !controller || !heroes.AvailableOrInInstance(*this) || !heroes.CanPurchaseHero(def.ID, true))
        return;
    const std::int32_t before = level;
    // It is all or nothing: if the gold doesn't cover the full number of levels, none is bought.
    const Quad price = FutureLevelCost(levels, *rules);
    if (data.Gold() < price)
        return;
    data.AddGold(-price, true);
    // From level 10 with 5 levels the range starts at 11. Both calls need the old level and so
    // stand before SetLevel.
    UnlockUpgradesInLevelRange(level + 1, levels);
    if (obtain)
        AddUpgradesInLevelRange(level + 1, levels, false);
    SetLevel(party, level + levels);
    EffectKeyCollection::ValuesChanged();
    // While the hero is injured, health holds the remaining seconds and must not be overwritten.
    if (health >= 0) {
        const double max = MaxHealth();
        // A new hero starts full and others keep their percentage: 300 of 400 becomes 450 of 600.
        SetHealth(before > 0 ? max * lastHealthPercent : max);
        // Each level also heals a tenth of the new maximum, before healing modifiers: two levels
        // at 600 give 120. A dead hero is left out, since the heal would revive it.
        if (health > 0)
            HealHealthInternal(0.1 * max * levels, {}, this);
    }
    if (fireEvents)
        FireLevelUpEvents(levels, before == 0);
}

void Hero::FireLevelUpEvents(std::int32_t levels, bool isNew)
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    // The purchase is announced before the level, so listeners know of the hero when its level
    // arrives.
    if (isNew)
        events.FireHeroPurchased(*this);
    events.FireHeroChanged(*this);
    events.FireHeroLeveled(*this, levels);
    campaign->EventDispatcher().FireHeroLeveled(*this, levels);
    campaign->DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
    controller->GetTutorialEvents().ResetTutorialFlagTime("level_up_available"_sym);
}

// The highest level with an upgrade that can be reached.
std::int32_t Hero::SoftCapLevel() const
{
    if (!softCapLevel) {
        // An empty value means not yet computed, so a hero without reachable upgrades keeps 0 and
        // isn't searched again.
        softCapLevel = 0;
        for (const UpgradeDef* upgrade : OstvarsGameDataSet::Instance().GetUpgradesByHeroId(def.ID))
            if (IsUpgradeReachable(*upgrade))
                softCapLevel = std::max(*softCapLevel, upgrade->RequiredLevel);
    }
    return *softCapLevel;
}

}
