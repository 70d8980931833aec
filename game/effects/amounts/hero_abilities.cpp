/*
 * Reads the counters that handlers of single heroes' abilities keep and turns them into amounts or
 * stack counts. Most functions follow one path: find the hero or the upgrade, get its handler, and
 * return 0 if either is missing, else the counter or a product with it. Handlers are reached
 * through the hero's own keys, by upgrade ID, or through a lookup of the handler class itself. The
 * synergy functions first make sure that their hero is alive in this party, while others take him
 * from the account without that condition. State is read here but not changed.
 */
#include "base/small_list.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/actions/mark_for_death.h"
#include "game/effects/amounts/amount_functions.h"
#include "game/effects/amounts/arithmetic.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/ombrisca/ombrisca_spore_handler.h"
#include "game/effects/heroes/pazzu/pazzu_ki_points.h"
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler.h"
#include "game/effects/heroes/sylvath/sylvath_lingering_anger_handler.h"
#include "game/effects/heroes/tarvu/tarvu_steelbones_handler.h"
#include "game/effects/heroes/teodrin/teodrin_chromat_handler.h"
#include "game/effects/heroes/torvika/torvika_explosive_arrow_handler_v2.h"
#include "game/effects/heroes/trabaskin/trabaskin_bounty_hunter_handler.h"
#include "game/effects/heroes/tumbek/tumbek_lifelong_enemies_handler.h"
#include "game/effects/heroes/tuppard/tuppard_atonement_for_the_past_handler.h"
#include "game/effects/heroes/vashkul/vashkul_zealot_handler.h"
#include "game/effects/heroes/vorzak/vorzak_rise_my_minions_handler.h"
#include "game/effects/heroes/ysvel/ysvel_prime_tracker_handler.h"
#include "game/effects/heroes/ysvel/ysvel_storm_aura_handler.h"
#include "game/effects/heroes/zelka/zelka_discovery_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

// Amounts and counts that abilities of single heroes keep.
namespace game::Amounts
{

namespace
{

// The ability handler of the first of the hero's own keys that has brought one up.
template <class T>
T* HandlerOf(Hero* hero, Symbol key)
{
    // No hero is accepted and gives no handler, so the result of GroupMember() can be passed in
    // directly. Keys that come from parent collections are left out, and keys whose handler is of
    // another type or not there yet are passed over.
    if (hero)
        for (const EffectKey* const own :
            hero->EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents, hero->ControllerQueryParams()))
            if (T* const handler = own->GetActiveEffectKeyHandler<T>())
                return handler;
    return nullptr;
}

template <class T>
T* UpgradeHandler(const AmountQuestion& asked, std::int32_t upgradeID)
{
    // None without a campaign as well as for an upgrade without such a handler, so callers need a
    // single check for both.
    return asked.Campaign ? asked.Campaign->GameInstance().HeroHandler().GetUpgradeHandler<T>(upgradeID) : nullptr;
}

Hero* AccountHero(const AmountQuestion& asked, std::int32_t id)
{
    // Neither health nor bench nor party is looked at here; GroupMember() adds those conditions.
    return asked.Campaign ? asked.Campaign->HeroHandler().GetHeroByID(id) : nullptr;
}

// A hero who adds to what the others of his group get: he must stand in this party and be alive.
Hero* GroupMember(const AmountQuestion& asked, std::int32_t id)
{
    // A controller from CampaignController() implies a campaign, which the comparison of game
    // instances below relies on.
    Hero* const hero = asked.CampaignController() ? AccountHero(asked, id) : nullptr;
    return hero && hero->Alive() && !hero->Benched()
            && hero->ActiveGameInstanceId == asked.Campaign->GameInstance().GameInstanceId()
        ? hero
        : nullptr;
}

Quad CampaignValue(const AmountQuestion& asked, Symbol chain)
{
    // The sum comes from the campaign's own keys, not from the collection that is asked, but under
    // the same query. The hero's contributions to a shared pool are read back this way.
    return asked.Campaign ? asked.Campaign->EffectKeys().GetEffectChainValue(chain, 0, asked.Query) : 0;
}

}

// --- The heroes of Quessan

Quad ZwikkaSynergyContribution(const AmountQuestion& asked)
{
    const Hero* const zwikka = GroupMember(asked, 44);
    if (!zwikka)
        return 0;
    const Json& data = asked.Data();
    // Empty slots are skipped, and a hero counts as healthy at or above his maximum. Escorts are
    // not singled out.
    const auto healthy
        = std::ranges::count_if(asked.CampaignController()->GetFormation().Slots(), [](const FormationSlot* slot) {
              return slot->GetHero() && slot->GetHero()->Health() >= slot->GetHero()->MaxHealth();
          });
    // The order matters: the minimum applies to the plain product, and healing then raises the
    // result beyond it. With an amount of 10, four healthy heroes, a minimum of 50 and an increase
    // of 10 for two healed, 40 becomes 50 and then 50 * 1.21 = 60.5.
    Quad amount = asked.Amount * healthy;
    if (data.Has("min_amount"_sym))
        amount = Quad::Max(amount, SafeRead::Quad(data, "min_amount"_sym));
    if (data.Has("increase_per_healed_valdrun"_sym))
        amount *= Quad::Pow(
            1 + SafeRead::Quad(data, "increase_per_healed_valdrun"_sym) / 100, zwikka->GetValdrunsHealedSince());
    return amount;
}

Quad YsvelSynergyContribution(const AmountQuestion& asked)
{
    Hero* const ysvel = GroupMember(asked, 42);
    if (!ysvel)
        return 0;
    const auto* const aura = HandlerOf<YsvelStormAuraHandler>(ysvel, "ysvel_storm_aura"_sym);
    // The limit applies to the product, not to the number of enemies: 10 for each of seven enemies
    // with a maximum of 50 gives 50.
    return Quad::Min(
        aura ? asked.Amount * aura->GetNumElectrifiedEnemies() : 0, SafeRead::Quad(asked.Data(), "max_amount"_sym));
}

Quad TeodrinSynergyContribution(const AmountQuestion& asked)
{
    const auto* const chromat = HandlerOf<TeodrinChromatHandler>(GroupMember(asked, 72), "teodrin_chromat"_sym);
    // Grows evenly with the stacks: 10 at three stacks gives 30.
    return chromat ? asked.Amount * chromat->ElementalAdeptStacks() : 0;
}

Quad ZelkaSynergyContribution(const AmountQuestion& asked)
{
    const auto* const discovery = HandlerOf<ZelkaDiscoveryHandler>(GroupMember(asked, 62), "zelka_discovery"_sym);
    // Each buffed hero multiplies the bonus instead of adding to it: 50 for two heroes gives 125,
    // not 100. A count of 0 gives 0.
    return discovery ? Compound(asked.Amount, discovery->BuffedHeroCount()) : 0;
}

Quad FromQuessanSynergy(const AmountQuestion& asked)
{
    // The asked amount is the share taken from the pool in percent: 20 of a pool of 300 gives 60.
    return CampaignValue(asked, "quessan_synergy_pool"_sym) * asked.Amount / 100;
}

Quad CountQuessanSynergy(const AmountQuestion& asked)
{
    return CampaignValue(asked, "quessan_synergy_stacks"_sym);
}

Quad CountGharmundelStacks(const AmountQuestion& asked)
{
    return CampaignValue(asked, "gharmundel_stacks"_sym);
}

Quad CountThulvaranceStacks(const AmountQuestion& asked)
{
    return CampaignValue(asked, "thulvarance_stacks"_sym);
}

// --- Others

Quad CountTuppardAtonementPoints(const AmountQuestion& asked)
{
    Hero* const hero = asked.SourceHero();
    const Quad points = hero ? TuppardAtonementForThePastHandler::GetAtonementPoints(hero) : 0;
    const std::string_view formula = asked.Text("atonement_formula"_sym);
    // Points can be negative, and the formula decides what becomes of the sign: -3 gives 9 for
    // "sqr", 3 for "abs" and stays -3 for anything else, including a missing formula.
    return formula == "sqr" ? points * points : formula == "abs" ? Quad::Abs(points) : points;
}

Quad TuppardAddHealthPercentAmount(const AmountQuestion& asked)
{
    // The health is that of the effect's owner while the points are those of the key's source. The
    // points take the place of stacks, so Stacks() is not asked, and negative points make the
    // result negative.
    return SourcePercentHealth(asked) * CountTuppardAtonementPoints(asked);
}

Quad CountElectrified(const AmountQuestion& asked)
{
    // Taken from the account, so being benched or dead does not by itself stop the count here.
    const auto* const tracker = YsvelPrimeTrackerHandler::Of(AccountHero(asked, YsvelPrimeTrackerHandler::HeroID));
    return tracker ? tracker->GetElectrifiedCount() : 0;
}

Quad TorvikaExplosiveArrowEnemiesHit(const AmountQuestion& asked)
{
    const auto* const arrow = ActiveEffectKeyHandler::GetHandler<TorvikaExplosiveArrowHandlerV2>(
        AccountHero(asked, TorvikaExplosiveArrowHandlerV2::TorvikaHeroID), "torvika_explosive_arrow_v2"_sym);
    return arrow ? arrow->LargestNumEnemiesHit() : 0;
}

Quad MerovinWeatherControlAmount(const AmountQuestion& asked)
{
    if (!asked.Campaign)
        return 0;
    const float percent = SafeRead::Float(asked.Data(), "stack_mult_percent"_sym, 10);
    base::SmallList<Quad, 8> percents;
    // Each weather gives one entry, its stacks times the percentage: at the default of 10, two and
    // three stacks give 20 and 30. Stacks of one weather thus add up, and the entries of different
    // weathers are then combined by MultAmounts.
    for (const auto& [weather, stacks] : asked.Campaign->GameInstance().StatHandler().MerovinWeatherStacks)
        percents.Add(percent * static_cast<float>(stacks));
    return EffectKeyCollection::MultAmounts(percents);
}

Quad CountDavrienneMarkedOrStunnedMult(const AmountQuestion& asked)
{
    // The two numbers are added without comparing the monsters, so one that is in both counts
    // twice.
    return asked.Campaign ? MarkForDeath::GetNumMarkedForDeathMonsters(*asked.Campaign)
            + MarkForDeath::GetNumMarkedForDeathMonstersEverStunned(*asked.Campaign)
                          : 0;
}

Quad DavrienneMarkedOrStunnedMult(const AmountQuestion& asked)
{
    // The count serves as the exponent: an amount of 10 with a count of 2 gives 21.
    return Compound(asked.Amount, static_cast<double>(CountDavrienneMarkedOrStunnedMult(asked)));
}

Quad PercentOfLifelongEnemiesTotal(const AmountQuestion& asked)
{
    // Two upgrades can bring this handler. The one tried first wins, and the second is asked only
    // if the first has none, so their bonuses do not add up.
    const auto* enemies = UpgradeHandler<TumbekLifelongEnemiesHandler>(asked, 12989);
    if (!enemies)
        enemies = UpgradeHandler<TumbekLifelongEnemiesHandler>(asked, 857);
    // The amount is a percentage of the total bonus: 50 of a total of 80 gives 40. Without a
    // controller in the query the result is 0, even if the handler exists.
    return enemies && asked.Controller() ? asked.Amount / 100 * enemies->GetTotalBonusPercentOverAllBuffs() : 0;
}

Quad CountValdrunsOfFessali(const AmountQuestion& asked)
{
    const auto* const valdruns = ActiveEffectKeyHandler::GetHandler<RuskelValdrunOfFessaliHandler>(asked.SourceHero());
    return valdruns ? valdruns->GetActiveFessaliCount() : 0;
}

Quad CountZealotStacks(const AmountQuestion& asked)
{
    const auto* const zealot = ActiveEffectKeyHandler::GetHandler<VashkulZealotHandler>(asked.SourceHero());
    return zealot ? zealot->GetZealotStackCount() : 0;
}

Quad GetPerPazzuKiPoints(const AmountQuestion& asked)
{
    // The query's controller is enough here, even before its party is set up.
    return asked.Controller() ? PazzuKiPoints::Of(*asked.Controller()).Count() : 0;
}

namespace
{

const OmbriscaSporeHandler* Spores(const AmountQuestion& asked)
{
    // May be none, so each caller checks it before use.
    return UpgradeHandler<OmbriscaSporeHandler>(asked, 3440);
}

}

Quad CountOmbriscaReserveSpores(const AmountQuestion& asked)
{
    return Spores(asked) ? Spores(asked)->NumReserveSpores() : 0;
}

Quad IfOmbriscaReserveAtMaxSpores(const AmountQuestion& asked)
{
    // The full amount or nothing; a reserve that is partly filled gives no share.
    return Spores(asked) && Spores(asked)->ReserveAtMaxSpores() ? asked.Amount : 0;
}

Quad CountOmbriscaSporesUsed(const AmountQuestion& asked)
{
    constexpr std::int32_t secondVersion = 13250;
    // Unlike the two functions for the reserve, this one also accepts the handler of a second
    // upgrade, but only when the first has none.
    const auto* const spores
        = Spores(asked) ? Spores(asked) : UpgradeHandler<OmbriscaSporeHandler>(asked, secondVersion);
    return spores ? spores->SporesUsedThisArea() : 0;
}

Quad CountTarvuSteelbones(const AmountQuestion& asked)
{
    const auto* const steelbones = UpgradeHandler<TarvuSteelbonesHandler>(asked, 3450);
    return steelbones ? steelbones->SteelbonesStackCount() : 0;
}

Quad CountSylvathLingeringAnger(const AmountQuestion& asked)
{
    const auto* const anger = UpgradeHandler<SylvathLingeringAngerHandler>(asked, 3630);
    return anger ? anger->Stacks() : 0;
}

Quad CountActiveVorzakZombies(const AmountQuestion& asked)
{
    // Asked for the key's target, not its source, so the same key can count differently for each
    // hero it acts on.
    return asked.TargetHero() ? VorzakRiseMyMinionsHandler::GetActiveZombieCount(asked.TargetHero()) : 0;
}

Quad CountTrabaskinFavoredFoes(const AmountQuestion& asked)
{
    // Here too the target decides, and a target that is not a hero gives 0.
    return asked.TargetHero() ? TrabaskinBountyHunterHandler::GetFavoredFoeCount(asked.TargetHero()) : 0;
}

}
