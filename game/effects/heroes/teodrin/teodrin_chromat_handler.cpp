/*
 * Puts acid and cold on the monsters that the hero's own spells hit, and blows up those that have
 * both while he has the adept upgrade. HeroAttackEnded leads to AddAcid and AddCold, which both
 * end in CheckExplosion; that starts a countdown, after which Explode spreads the acid, raises the
 * stacks and deals the damage. What is known of a monster stays in debuffed until Forget or
 * ForgetAll stops its timers and ends its effects. Upgrades are looked up at each use, so no copy
 * of them has to be kept up to date.
 */
#include "game/effects/heroes/teodrin/teodrin_chromat_handler.h"

#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/teodrin/teodrin_explosion.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t acidSplash = 348, rayOfFrost = 349, prismaticSpray = 351; // attacks
constexpr std::int32_t acidEffect = 734, coldEffect = 735, stunGraphic = 9309, explosionGraphic = 9305;

const Symbol& acidUpgrade = "teodrin_acid_dot"_sym;
const Symbol& coldUpgrade = "teodrin_cold_slow"_sym;
const Symbol& adeptUpgrade = "elemental_adept"_sym;
const Symbol& dichromancy = "dichromancy"_sym;
const Symbol& masterUpgrade = "elemental_master"_sym;
const Symbol& chillUpgrade = "lingering_chill"_sym;

}

void TeodrinChromatHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void TeodrinChromatHandler::AddEffect()
{
    using H = TeodrinChromatHandler;
    for (const Symbol upgrade : {acidUpgrade, coldUpgrade, adeptUpgrade, dichromancy, masterUpgrade, chillUpgrade})
        listen(hero->EffectKeys(), upgrade, Bind<&H::UpgradesChanged>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&H::AmountChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    // One monster may come through both events. The second call of Forget finds no entry and
    // returns.
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::Forget>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::Forget>(this));
    // Takes in the upgrades that he had before the listeners were there.
    UpgradesChanged();
}

void TeodrinChromatHandler::RemoveEffect()
{
    ForgetAll();
}

// --- What his upgrades say

const EffectKey* TeodrinChromatHandler::Upgrade(Symbol name) const
{
    return hero->EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents).FirstOrDefault();
}

Quad TeodrinChromatHandler::AmountOf(Symbol name, double usual) const
{
    const EffectKey* const upgrade = Upgrade(name);
    // The usual amount counts only if the upgrade is missing, not if its amount is zero.
    return upgrade ? upgrade->GetDefaultComputedAmount() : Quad(usual);
}

Quad TeodrinChromatHandler::AcidPerTick() const
{
    AttackDef* const spell = hero->OwnAttack(acidSplash);
    // Attack damage of 500 and an amount of 10 give 50 per tick.
    return spell ? hero->AttackDamage(*spell) * AmountOf(acidUpgrade, 10) / 100 : 0;
}

std::int32_t TeodrinChromatHandler::AcidTickTime() const
{
    const EffectKey* const upgrade = Upgrade(acidUpgrade);
    // At least 1, because ExplosionDamage divides by it.
    return std::max(1, upgrade ? SafeRead::Int(upgrade->Data(), "tick_rate_in_ms"_sym, 1000) : 1000);
}

std::int32_t TeodrinChromatHandler::LingeringChillStackResetPercentage() const
{
    return static_cast<std::int32_t>(AmountOf(chillUpgrade, 50));
}

std::int32_t TeodrinChromatHandler::MaxElementalAdeptStacks() const
{
    return 100 + static_cast<std::int32_t>(AmountOf(masterUpgrade, 0));
}

// The damage of the acid in a second, times one for each five stacks begun.
Quad TeodrinChromatHandler::ExplosionDamage(Quad acidPerTick) const
{
    // Zero to five stacks give 1, six to ten give 2. With 50 acid per tick, a tick each 500 ms and
    // six stacks, the damage is 100 * 2 = 200, and a dichromancy amount of 50 makes it 300.
    const std::int32_t times = (std::max(1, stacks) + 4) / 5;
    return acidPerTick * 1000 / AcidTickTime() * times * (1 + AmountOf(dichromancy, 0) / 100);
}

Quad TeodrinChromatHandler::LastElementalExplosionDamage() const
{
    return ExplosionDamage(AcidPerTick());
}

void TeodrinChromatHandler::UpgradesChanged()
{
    if (AttackDef* const spell = hero->OwnAttack(acidSplash)) {
        const EffectKey* const acid = Upgrade(acidUpgrade);
        const std::string more = acid ? SafeRead::GetString(acid->Data(), "attack_description_amend"_sym) : "";
        // Built from the base description each time, so repeated calls don't append the text
        // twice.
        spell->OverrideDescription = more.empty() ? "" : spell->BaseDescription + more;
    }
    // A monster that already has both debuffs starts its countdown as soon as he gets the adept
    // upgrade.
    for (const auto& [monster, on] : debuffed)
        CheckExplosion(monster);
}

void TeodrinChromatHandler::AmountChanged()
{
    if (gameInstance->InOfflineMode())
        return; // nobody reads the description
    // The exchange stores the new damage and compares the old one, so amounts that change without
    // affecting the explosion don't refresh the description.
    if (const Quad damage = LastElementalExplosionDamage(); std::exchange(describedDamage, damage) != damage)
        Describe();
}

void TeodrinChromatHandler::Describe() const
{
    if (const EffectKey* const upgrade = Upgrade(adeptUpgrade))
        upgrade->ParentEffect().FireDescriptionUpdated();
}

// --- Debuffs

void TeodrinChromatHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero)
        return;
    const std::int32_t spell = attack.GetAttackDef() ? attack.GetAttackDef()->ID : 0;
    const bool hasAcid = Upgrade(acidUpgrade), hasCold = Upgrade(coldUpgrade);
    // The spray needs both upgrades. With just one of them it leaves neither debuff.
    const bool both = spell == prismaticSpray && hasAcid && hasCold;
    const bool acid = both || (spell == acidSplash && hasAcid), cold = both || (spell == rayOfFrost && hasCold);
    if (!acid && !cold)
        return;
    const Quad perTick = acid ? AcidPerTick() : 0;
    for (Monster* const monster : attack.GetHitMonsters()) {
        if (acid)
            AddAcid(*monster, perTick);
        if (cold)
            AddCold(*monster);
    }
}

TeodrinChromatHandler::Debuffs& TeodrinChromatHandler::DebuffsOn(Monster& monster)
{
    Ref<Debuffs>& on = debuffed[&monster];
    if (!on)
        on = New<Debuffs>();
    return *on;
}

Ref<Effect> TeodrinChromatHandler::Put(
    std::int32_t effectID, Monster& on, std::initializer_list<DebuffValue> values) const
{
    EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(effectID);
    if (!def)
        return nullptr;
    const auto debuff = New<Effect>(controller, hero, def, &on);
    // The values go in before the effect is applied, so it starts with them. A key that the effect
    // doesn't have is skipped.
    for (const DebuffValue& value : values)
        if (EffectKeyHandler* const key = debuff->GetEffectKeyByKey(value.Key)) {
            key->EnsureCopiedEffectData();
            key->SetKeyValue(value.Name, value.Amount);
        }
    debuff->CheckRequirementsAndApply();
    return debuff;
}

// Acid that is there already goes on as it was. Only what it gives away is as strong as the last.
void TeodrinChromatHandler::AddAcid(Monster& monster, Quad perTick)
{
    if (!Active() || !monster.IsAlive())
        return;
    Debuffs& on = DebuffsOn(monster);
    // If a hit worth 50 per tick is followed by one worth 80, the acid still ticks for 50, but the
    // explosion and the acid it spreads are reckoned from 80.
    on.AcidPerTick = perTick;
    if (!on.Acid)
        on.Acid = Put(acidEffect, monster,
            {{"damage_ticker"_sym, "amount"_sym, perTick},
                {"damage_ticker"_sym, "tick_rate_in_ms"_sym, AcidTickTime()}});
    CheckExplosion(&monster);
}

void TeodrinChromatHandler::AddCold(Monster& monster)
{
    const EffectKey* const upgrade = Upgrade(coldUpgrade);
    if (!Active() || !monster.IsAlive() || !upgrade)
        return;
    Debuffs& on = DebuffsOn(monster);
    if (!on.Cold)
        on.Cold = Put(coldEffect, monster,
            {{"increase_monster_damage"_sym, "amount"_sym, upgrade->GetDefaultComputedAmount()},
                {"monster_speed_reduce"_sym, "slow_amount"_sym,
                    SafeRead::Int(upgrade->Data(), "slow_amount"_sym, 50)}});
    // Later cold hits renew the time but not the effect. Once the countdown runs, no timer may
    // start here, or the cold could end before the explosion.
    if (!on.Explodes)
        StartTimer(on.ColdTime, SafeRead::Float(upgrade->Data(), "slow_duration_in_ms"_sym, 10000) / 1000,
            Bind(&on, [on = Weak(&on)] { End(on->Cold); }));
    // Must come after the timer is started, because CheckExplosion stops it when the monster is
    // going to explode.
    CheckExplosion(&monster);
}

// --- Explosions

void TeodrinChromatHandler::CheckExplosion(const Weak<Monster>& monster)
{
    const Ref<Debuffs> on = debuffed.Get(monster);
    const EffectKey* const upgrade = Upgrade(adeptUpgrade);
    // The exchange stands last, so the flag is set only when all other conditions hold. A monster
    // whose flag is set already can't start a second countdown or be stunned here again.
    if (!monster || !on || !on->Acid || !on->Cold || !upgrade || std::exchange(on->Explodes, true))
        return;
    on->ColdTime.Stop();
    const float seconds = SafeRead::Float(upgrade->Data(), "stun_time_in_ms"_sym, 3000) / 1000;
    StartTimer(on->Countdown, seconds, Bind(this, [this, monster] { Explode(monster); }));
    monster->Stun(seconds, stunGraphic, true, EffectSource(), true);
}

void TeodrinChromatHandler::Explode(const Weak<Monster>& weak)
{
    const Ref<Monster> monster = weak.Get();
    // Holds the entry through the whole explosion. The damage below may kill the monster, and then
    // Forget takes the entry out of debuffed while this method still runs.
    const Ref<Debuffs> on = debuffed.Get(weak);
    if (!monster || !on)
        return;
    const EffectKey* const upgrade = Upgrade(adeptUpgrade);
    const float radius = upgrade ? SafeRead::Float(upgrade->Data(), "spread_radius"_sym, 100) : 100;
    // A monster nearby that already has cold gets its own countdown from this, so explosions can
    // set off others. The exploding monster itself can't, as its flag is still set.
    for (Monster* const near : controller->GetArea().GetActiveMonstersInArea(monster->Position(), radius))
        AddAcid(*near, on->AcidPerTick);
    ShowTeodrinExplosion(*controller, explosionGraphic, monster->Position());
    // Raised before the damage, so an explosion counts itself: the one that brings the stacks from
    // five to six already deals double.
    SetStacks(std::min(stacks + 1, MaxElementalAdeptStacks()));
    monster->DamageMonster(
        ExplosionDamage(on->AcidPerTick), MonsterDamageCategory::Other, hero, {.NumUniqueHits = 0, .PopDamage = true});
    StatHandlerInstanced().CountForAccount("TeodrinElementalAdeptExplosions"_sym);
    // Needed for a monster that survives: it loses both debuffs and its flag, and can be made to
    // explode again. For one that was killed and forgotten this does nothing.
    Forget(*activeCampaign, *monster);
}

void TeodrinChromatHandler::SetStacks(std::int32_t to)
{
    if (std::exchange(stacks, to) == to)
        return;
    // The keys are put in a list first, so whatever their updates set off can't disturb the walk
    // through the collection.
    for (EffectKey* const key :
        engine::Utils::ToList(activeCampaign->EffectKeys().GetEffectsByKey("teodrin_quessan_synergy_contribution"_sym,
            ParentMode::DontIncludeParents, &controller->ControllerQueryParams())))
        key->AmountUpdated();
    Describe();
}

// --- Ends

void TeodrinChromatHandler::AreaChanged()
{
    const bool keepsSome = Upgrade(chillUpgrade);
    // Whole numbers round down: seven stacks with a reset of 50 percent leave 3. A reset above 100
    // counts as 100, so the stacks can't become negative. Without the chill upgrade none are kept.
    SetStacks(keepsSome ? stacks * std::max(0, 100 - LingeringChillStackResetPercentage()) / 100 : 0);
    ForgetAll();
}

void TeodrinChromatHandler::Forget(ActiveCampaignData&, Monster& monster)
{
    const Ref<Debuffs> ended = debuffed.Get(&monster);
    if (!ended)
        return;
    // Removed before the effects end, so anything their end sets off no longer finds the monster
    // here. The local reference keeps the timers and effects until they are dealt with.
    debuffed.Remove(&monster);
    ended->ColdTime.Stop();
    ended->Countdown.Stop();
    End(ended->Acid);
    End(ended->Cold);
}

void TeodrinChromatHandler::ForgetAll()
{
    for (const auto& [monster, on] : debuffed)
        if (monster)
            Forget(*activeCampaign, *monster);
    // The loop passes over entries whose monster no longer exists. They are dropped here.
    debuffed.Clear();
}

}
