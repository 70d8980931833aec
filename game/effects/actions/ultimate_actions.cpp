/*
 * Carries out hero ultimates and the debuffs that help critical hits, taking their numbers by
 * position from the ActionCall. Work that takes time lives in an object, CompanionHops or
 * KiExplosions, which adds itself to the controller's Lingering collection when it starts and
 * removes itself when it is done. Gelvanna's ultimates and the critical hit debuffs build and
 * apply their effects within the call. Where a needed hero or target is missing, nothing happens.
 */
#include "base/subscriptions.h"
#include "base/text.h"
#include "engine/core/count_waiter.h"
#include "engine/core/simple_timer.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/actions/mark_for_death.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stack_with_manual_count_handler.h"
#include "game/effects/heroes/gelvanna/gelvanna_blessed_hammer_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/characters/formation_character_animation_nibbo_attack.h"

namespace game::InstantActions
{

namespace
{

OstvarsGameDataSet& Definitions()
{
    return OstvarsGameDataSet::Instance();
}

const Json& AnimationData(const AttackDef* attack)
{
    // Stands in when there is no attack or no animation info, so callers can look up keys without
    // a null check. It is static because a reference to it is returned.
    static const Json none;
    return attack && attack->AnimationInfo() ? attack->AnimationInfo()->AllData : none;
}

// --- Nibbo: a companion hops from enemy to enemy and weakens each.

class CompanionHops : public base::Object
{
public:
    // The order matters: callers fill this by position. Enemies is the number of visits left and
    // counts down in CompanionHops' own copy; the rest stays as given.
    struct Details {
        std::int32_t Enemies;
        double AttackTime; // seconds
        double EffectTime; // seconds
        double DamageIncrease;
    };

    // Construction starts the hops at once. The companion's visibility is noted among the
    // initializers, before the body forces it on, so that Finished can restore it.
    CompanionHops(OstvarsGameController& controller, Hero& hero, FormationCharacter& companion, const Details& details)
        : controller(controller),
          hero(hero),
          companion(companion),
          details(details),
          wasVisible(companion.ShouldBeVisible()),
          debuff(EffectDef::GetEffectDefFromString(base::Concat("increase_monster_damage,", details.DamageIncrease),
              *Json::Parse(R"({"active_graphic_id": 664})")))
    {
        // StartHops keeps no reference, so this is what holds the object until Finished.
        controller.Lingering().Add(this);
        // Ties the time spent at a monster to the game's own timers: it runs only while those
        // should run.
        timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&controller);
        animation = companion.GetAnimation<FormationCharacterAnimationNibboAttack>();
        animation->FinishedCallback = Bind<&CompanionHops::Finished>(this);
        companion.SetAnimation(animation);
        companion.SetShouldBeVisible(true);
        animation->Start(Bind<&CompanionHops::Arrived>(this), Bind<&CompanionHops::Left>(this),
            Bind<&CompanionHops::HopBack>(this), false);
    }

private:
    void Arrived(Monster& monster)
    {
        --details.Enemies;
        const Ref<Effect> effect = New<Effect>(&controller, &hero, debuff, &monster);
        effect->SetEffectTime(static_cast<float>(details.EffectTime));
        effect->SetEffectTimeStack(EffectKeyTimeStacking::None);
        effect->RequiresActiveOwner = false;
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
        // Two things can end the visit: the attack time running out, or the monster being
        // deactivated first. Both lead to GoOn, which cancels the other.
        timer.Start(static_cast<float>(details.AttackTime), Bind<&CompanionHops::GoOn>(this));
        toMonster(monster.OnDeactivate, Bind<&CompanionHops::GoOn>(this));
    }
    void Left(Monster&, bool cancelled)
    {
        toMonster.Clear();
        // The count already includes the monster being left. Starting from 3, the arrivals leave
        // 2, 1 and 0, so the companion hops back on leaving the third.
        if (details.Enemies <= 0 || cancelled)
            HopBack();
    }
    void GoOn()
    {
        timer.Stop(); // a monster that left early mustn't end the next hop
        toMonster.Clear();
        // Once the way back has begun, a late call must not send the companion to another enemy.
        if (!hopsBack)
            animation->PickNewEnemy(false);
    }
    void HopBack()
    {
        // Both Left and the animation itself can ask for the way back. The flag lets only the
        // first request through, so Finish is called once.
        if (std::exchange(hopsBack, true))
            return;
        timer.Stop();
        animation->Finish();
    }
    void Finished()
    {
        // The hero may have lost its slot while the companion was hopping, so the figure is looked
        // up afresh and may be null.
        FormationCharacter* const figure = hero.Slot() ? &hero.Slot()->HeroGraphic() : nullptr;
        if (figure && figure->IsAttacking())
            if (auto* const attack = dynamic_cast<FormationCharacterAnimationAttack*>(figure->ActiveAnimation()))
                attack->InterruptSequence(); // the attack's animation waits for the companion
        companion.SetShouldBeVisible(wasVisible);
        // Last, because it may release the last reference to this object.
        controller.Lingering().Remove(this);
    }

    OstvarsGameController& controller;
    Hero& hero;
    FormationCharacter& companion;
    Details details;
    const bool wasVisible;
    const Ref<EffectDef> debuff;
    Ref<FormationCharacterAnimationNibboAttack> animation;
    engine::SimpleTimer timer;
    // Holds the subscription to the monster being visited, and is cleared before the next visit so
    // that an earlier monster's end can't cut it short.
    base::Subscriptions toMonster;
    bool hopsBack = false;
};

void StartHops(const ActionCall& call, const CompanionHops::Details& details)
{
    Hero* const hero = call.Owner();
    // The slot is followed only for a hero that isn't benched.
    FormationCharacter* const companion = hero && !hero->Benched() ? hero->Slot()->Companion() : nullptr;
    if (!companion || !companion->HasGraphic())
        return;
    companion->StopAnimation(); // ends the hops of an earlier ultimate
    New<CompanionHops>(call.Controller, *hero, *companion, details);
}

// --- Ki explosions around a monster

class KiExplosions : public base::Object
{
public:
    KiExplosions(const ActionCall& call, const Hero* hero, Quad damage, float scale)
        : controller(call.Controller),
          source(call.Source()),
          hero(hero),
          damage(damage),
          scale(scale),
          waiter(engine::CountWaiterMode::WaitForGo)
    {
        // Without a hero or an ultimate, damageSource stays null and the damage is dealt without a
        // source. The casts are needed because GetDescriptionSource is reached through non-const
        // pointers.
        const AttackDef* const ultimate = hero ? hero->UltimateAttack() : nullptr;
        if (ultimate)
            damageSource = const_cast<AttackDef*>(ultimate)->GetDescriptionSource(const_cast<Hero*>(hero));
    }

    void Start(Monster& first, float radius)
    {
        controller.Lingering().Add(this);
        waiter.Init(Bind<&KiExplosions::Done>(this));
        // Each explosion takes one Wait here or below and gives one WaitDone in Explode. The first
        // one explodes before the others are counted, so the count can touch zero early; WaitForGo
        // holds Done back until Go. With two neighbours there are three waits, and Done comes
        // after the second timer.
        waiter.Wait();
        // Taken before the first explosion, whose damage may remove that monster; range and delays
        // are measured from here.
        const Vector2 center = first.Position();
        Explode(&first, false);
        for (Monster* const monster : controller.GetArea().GetMonstersInRange(center, radius))
            if (monster != &first) {
                waiter.Wait();
                // Runs from 0 at the center to half a second at the edge: with a radius of 200, a
                // monster 100 away explodes after 0.25 seconds. It is held weakly, since it may be
                // gone by then.
                const float delay = (monster->Position() - center).Length() / (2 * radius);
                New<engine::SimpleTimer>(
                    delay, Bind(this, [this, monster = Weak<Monster>(monster)] { Explode(monster, true); }));
            }
        waiter.Go();
    }

private:
    void Explode(Monster* monster, bool marks)
    {
        if (monster && monster->Active() && monster->IsAlive())
            Hit(*monster, marks);
        // Must run even if the monster has gone or died in the meantime; otherwise the count never
        // reaches zero, and Done neither reports the hits nor lets this object go.
        waiter.WaitDone();
    }
    void Hit(Monster& monster, bool marks)
    {
        constexpr std::int32_t markOfKi = 439;
        // Counts the hit even if the hero's disable_special_damage effect holds back the damage.
        // That effect stops neither the visual nor the mark.
        ++hits;
        if (!hero || !hero->CheckHasEffect("disable_special_damage"_sym, true))
            monster.DamageMonster(damage, MonsterDamageCategory::Other, damageSource, {.PopDamage = true});
        if (!UserOptions::Instance().DisableFlashingEffects)
            ShowVisual(controller, "EffectExplosion", monster.Position(), scale);
        // Checked after the damage, so a monster killed by it gets no mark. The first monster gets
        // none either, since Start passes false for it.
        EffectDef* const mark = marks && monster.IsAlive() ? Definitions().GetEffectDefByID(markOfKi) : nullptr;
        if (!mark || !HeroAttackInstance::ShouldApplyAttackEffect(controller, nullptr, source, *mark, monster))
            return;
        const Ref<Effect> effect = New<Effect>(&controller, source, mark, &monster);
        effect->RequiresActiveOwner = false;
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }
    void Done()
    {
        controller.ActiveCampaign().EventDispatcher().FireKiExplosionHits(hits);
        controller.Lingering().Remove(this);
    }

    OstvarsGameController& controller;
    const Ref<IEffectSource> source;
    const Hero* const hero;
    const Quad damage;
    const float scale;
    Ref<IEffectSource> damageSource;
    engine::CountWaiter waiter;
    std::int32_t hits = 0;
};

// --- Gelvanna

template <class F>
void ForHeroesAt(Effect& effect, const Hero& hero, Symbol target, const F& act)
{
    // Target keys such as "adj" or "col" are resolved from the hero's own slot. Empty slots and
    // occupants of a type other than HeroType::Hero are passed over.
    for (FormationSlot* const slot :
        effect.GetFormation()->ProcessTargetsFromKey(&effect, target, hero.Slot(), {}, true, true))
        if (Hero* const found = slot->GetHero(); found && found->Type() == HeroType::Hero)
            act(*found);
}

// Gives the hero the blessing at the strength of the active upgrade, then fills its stacks on the
// neighbours. If the upgrade isn't active there is no handler, and nothing is applied.
void BlessByUpgrade(const ActionCall& call, Hero& hero, EffectDef& blessing, UpgradeDef& upgrade)
{
    const EffectKeyHandler* const handler
        = call.Controller.GameInstance().HeroHandler().GetActiveUpgradeEffectHandler(upgrade.ID);
    if (!handler)
        return;
    const Ref<Effect> effect = New<Effect>(&call.Controller, &upgrade, &blessing, &hero);
    // The amount has to be set before the effect is applied.
    effect->BaseEffectKey().SetEffectAmount(handler->GetSampleEffectAmount());
    effect->RequiresActiveOwner = false;
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
    // Runs after the blessing was applied, because it searches the neighbours for keys that stem
    // from that blessing.
    ForHeroesAt(*effect, hero, "adj"_sym, [&](Hero& neighbour) {
        for (const EffectKey* const key :
            neighbour.EffectKeys().GetEffectKeysFromEffectDef(blessing, ParentMode::DontIncludeParents))
            if (auto* const stacks = key->GetActiveEffectKeyHandler<StackWithManualCountHandler>()) {
                // Only the first key with a manual stack handler is set to 6 on each neighbour;
                // the break leaves any further ones alone.
                stacks->SetStacks(6, true);
                break;
            }
    });
}

}

void NibboUltimate(const ActionCall& call)
{
    // Parameters 3 and 4 are swapped to fit Details: 5, 2, 100, 10 means five enemies, 2 seconds
    // at each, and a debuff of 100 that lasts 10 seconds.
    StartHops(call, {call.Whole(1), call.Real(2), call.Real(4), call.Real(3)});
}

// Here the third parameter is the debuff's duration, and its strength comes from the hero's
// upgrades instead of the call.
void NibboUltimateRebalanced(const ActionCall& call)
{
    double increase = 0;
    for (const std::int32_t upgrade : {108, 109, 110, 111, 112})
        if (const Effect* const effect
            = call.Controller.GameInstance().HeroHandler().GetFirstActiveUpgradeEffect(upgrade)) {
            // An amount of 50 with a multiplier of 1.5 and an additive bonus of 25 gives 100. The
            // first active upgrade in the list decides and later ones are ignored; with none
            // active the hops still run, with an increase of 0.
            increase = static_cast<double>(
                effect->BaseEffectKey().Amount() * effect->GetBonusMult() + effect->GetBonusAdditive());
            break;
        }
    StartHops(call, {call.Whole(1), call.Real(2), call.Real(3), increase});
}

void KiExplosion(const ActionCall& call)
{
    // The first parameter is a factor on the campaign's ultimate damage: 3 means three times
    // UltimateDamageDPS. Radius and scale fall back to 200 and 1 when not given.
    const Quad damage = call.Controller.ActiveCampaign().UltimateDamageDPS() * call.Real(1);
    const float radius = call.Real(2, 200);
    const float scale = call.Real(3, 1);
    if (Monster* const monster = call.TargetMonster())
        New<KiExplosions>(call, call.Owner(), damage, scale)->Start(*monster, radius);
}

// Has two parts: a hammer bonus, whose form depends on the rebalance setting, and temporary
// health, which needs the healing upgrade to be active.
void GelvannaUltimate(const ActionCall& call)
{
    constexpr std::int32_t hammerUpgrade = 640;
    constexpr std::int32_t healingUpgrade = 641;
    constexpr std::int32_t hammerBlessing = 72;
    const bool isRebalanced = GameSettings::Instance().Y1RebalancePart2;
    Hero* const hero = call.Owner();
    if (!hero || hero->Benched())
        return;
    if (isRebalanced) {
        // The rebalanced bonus is named by the ultimate's animation data. A missing ID reads as 0,
        // and if no effect is found only the bonus is left out; the healing below still follows.
        const Json& id = AnimationData(hero->UltimateAttack())["gelvanna_bonus_effect"_sym];
        if (EffectDef* const bonus = Definitions().GetEffectDefByID(id.To(0)))
            call.Apply(bonus, hero, hero, hero);
    } else {
        EffectDef* const blessing = Definitions().GetEffectDefByID(hammerBlessing);
        UpgradeDef* const upgrade = Definitions().GetUpgradeDefByID(hammerUpgrade);
        // Unlike a missing bonus above, a missing definition here ends the whole ultimate, healing
        // included.
        if (!blessing || !upgrade)
            return;
        BlessByUpgrade(call, *hero, *blessing, *upgrade);
    }
    const EffectKeyHandler* const healing
        = call.Controller.GameInstance().HeroHandler().GetActiveUpgradeEffectHandler(healingUpgrade);
    if (!healing)
        return;
    // Ten times the upgrade's amount: 5 gives each hero reached 50 temporary health.
    const auto health = static_cast<double>(healing->GetSampleEffectAmount()) * 10;
    ForHeroesAt(healing->Parent(), *hero, "col"_sym, [&](Hero& found) { found.ActivateTemporaryHP(health, hero); });
    // Adds the next column, but only for heroes tagged as tanking; in the hero's own column no tag
    // is needed.
    if (isRebalanced)
        ForHeroesAt(healing->Parent(), *hero, "next_col"_sym, [&](Hero& found) {
            if (found.Def().HasTag("tanking"_sym))
                found.ActivateTemporaryHP(health, hero);
        });
}

void GelvannaUltimateV2(const ActionCall& call)
{
    Hero* const hero = call.Owner();
    const AttackDef* const ultimate = hero && !hero->Benched() ? hero->UltimateAttack() : nullptr;
    auto* const hammer = ActiveEffectKeyHandler::GetHandler<GelvannaBlessedHammerHandler>(hero);
    // Nothing happens unless the hero has an active hammer handler, since that handler carries out
    // the bonus. Its amount and time are read from the ultimate's animation data, not from the
    // call.
    if (!ultimate || !ultimate->AnimationInfo() || !hammer)
        return;
    const Json& data = AnimationData(ultimate);
    hammer->UltimateAttackActivated(
        SafeRead::Quad(data, "blessed_hammer_bonus_amount"_sym), SafeRead::Int(data, "blessed_hammer_buff_time"_sym));
}

// --- Marks that make monsters easier to hit critically

namespace
{

// The data of a debuff that lasts for the first parameter, with the graphic of the second one if there is any.
Json DebuffData(const ActionCall& call)
{
    Json data = Json::Dictionary();
    // Without a second parameter, both graphic entries stay out of the data.
    if (const auto graphic = call.Graphic(2)) {
        data.Set("active_graphic_id"_sym, *graphic);
        data.Set("active_graphic_y"_sym, -40);
    }
    data.Set("for_time"_sym, call.Real(1));
    return data;
}

}

void MarkForDeath(const ActionCall& call)
{
    // The action's class is qualified with game:: because this function has the same name and
    // would hide it.
    if (Monster* const monster = call.TargetMonster())
        New<game::MarkForDeath>(*monster, *call.Handler)->Execute(call.Controller, call.IsUserAction);
}

// Turns each of the hero's attack_crit_chance keys into a separate debuff on the target, so
// several sources give several debuffs.
void RaiseCritChance(const ActionCall& call)
{
    Hero* const hero = call.SourceHero();
    Monster* const monster = call.TargetMonster();
    if (!hero || !monster)
        return;
    const EffectKeyQueryParams& query = call.Controller.ControllerQueryParams();
    // ToList gathers the keys before the loop starts applying effects.
    for (const EffectKey* const key :
        hero->EffectKeys().GetEffectsByKey("attack_crit_chance"_sym, ParentMode::IncludeParents, &query).ToList()) {
        Quad chance = SafeRead::Double(key->Data(), "chance"_sym);
        // Bonuses on the key's parent effect multiply its chance: 20 with a doubling bonus becomes
        // 40. With a computed amount of 100, the debuff then reads
        // "monster_crit_hit_chance,100,40".
        if (const EffectKeyCollection* const bonuses = key->ParentEffect().EffectBonuses())
            chance = bonuses->GetEffectKeyValue(
                "buff_crit_chance"_sym, {}, chance, EffectKeyCombineMode::Multiplicative, query);
        call.Apply(EffectDef::GetEffectDefFromString(
                       base::Concat("monster_crit_hit_chance,", key->GetDefaultComputedAmount(), ",", chance),
                       DebuffData(call)),
            hero, monster, hero, call.IsUserAction);
    }
}

void RaiseCritChanceAndDamage(const ActionCall& call)
{
    Hero* const hero = call.SourceHero();
    Monster* const monster = call.TargetMonster();
    if (!hero || !monster)
        return;
    // The effect strings carry 0 as a placeholder; the hero's current percentage replaces it
    // before the effect is applied. It is read once, so later changes to the hero's values don't
    // reach the debuff through this call.
    const auto add = [&](std::string_view effectString, Quad percent) {
        const Ref<Effect> effect = New<Effect>(&call.Controller, hero,
            EffectDef::GetEffectDefFromString(effectString, DebuffData(call)), monster, call.IsUserAction);
        effect->SetOwner(hero);
        effect->BaseEffectKey().SetEffectAmount(percent);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    };
    add("buff_incoming_crit_chance,0", hero->CritChancePercent());
    add("buff_incoming_crit_damage,0", hero->CritDamagePercent());
}

}
