/*
 * Tests a hero in battle: how long its attacks wait, what they deal, how its health falls and
 * returns, and what a single attack instance records. Most tests use one fixture that fields two
 * heroes and applies effects written as short strings. They then either let the battle's clock run
 * or call the hero and its attacks directly. Definitions that a test changes are set before Begin.
 * Many expected numbers follow from 50 damage a second and a base cooldown of 5 seconds, which
 * make 250 a blow.
 */
#include "game/battle/heroes/hero.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/hero_stat_params.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/damage_over_time.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/party_of_hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

// Hears of what a healer does.
struct Patient : base::Object {
    // The unnamed number is ignored. The last one is the amount after the bonuses of healer and
    // healed, as the healing test shows.
    void Healed(Hero& target, double, double amount)
    {
        last = &target;
        counted = amount;
    }
    const Hero* last = nullptr;
    double counted = 0;
};

class HeroInBattle : public BattleParty
{
protected:
    // Two of them, at level 5: 50 damage a second, 500 health.
    void Begin()
    {
        // These keys are what the effect strings in the tests refer to. param_names gives the
        // order of the values after the key: "reduce_damage_with_limit,80,50" sets amount to 80
        // and limit to 50. A test that needs a further key defines it itself before calling Begin.
        Define(R"({"effect_key_defines": [
            {"effect_key_id": 901, "key": "attack_speed_mult", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 902, "key": "reduce_attack_cooldown", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 903, "key": "base_attack_cooldown_override", "param_names": "time", "owner": "auto"},
            {"effect_key_id": 904, "key": "health_mult", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 905, "key": "reduce_damage_with_limit", "param_names": "amount,limit", "owner": "auto"},
            {"effect_key_id": 906, "key": "evade_damage", "param_names": "", "owner": "auto"},
            {"effect_key_id": 908, "key": "attack_crit_chance", "param_names": "amount,chance", "owner": "auto"},
            {"effect_key_id": 909, "key": "bonus_damage_when_monster_damaged", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 910, "key": "attack_start_effect", "param_names": "", "owner": "auto"},
            {"effect_key_id": 911, "key": "healer_mult", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 912, "key": "healing_reduce_mult", "param_names": "amount", "owner": "auto",
                "properties": {"negative": true}},
            {"effect_key_id": 913, "key": "set_ultimate_attack", "param_names": "attack_id", "owner": "auto"},
            {"effect_key_id": 907, "key": "clamp_valdrun_health", "param_names": "amount", "owner": "auto"}
        ]})");
        BattleParty::Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}});
        hero = &GetHero(1001);
    }
    // Hides the base's Apply, so tests that pass JSON or aim at another hero name
    // BattleParty::Apply. The returned effect is what a test needs to undo it.
    Ref<Effect> Apply(std::string_view effect) { return BattleParty::Apply(*hero, effect); }
    // Makes an instance of the base attack without beginning it. The tests either call Start on it
    // or end it with FinishedUse.
    HeroAttackInstance& Attack()
    {
        return HeroAttackInstance::GetNewAttack(
            *Party().Controller(), hero->Slot()->HeroGraphic(), *hero, *hero->BaseAttack(), true);
    }
    Monster& WaitForMonster()
    {
        Area& area = Party().Controller()->GetArea();
        // Steps the battle a second at a time and stops waiting at 60, so a monster has to arrive
        // before then.
        while (area.ActiveMonsters().empty() && Now() < 60)
            Run(1);
        Monster& monster = *area.ActiveMonsters().front();
        monster.DoneTransitioning();
        return monster;
    }

    Hero* hero = nullptr;
};

}

TEST_F(BattleWorld, AHeroFightsWithItsOwnAttacks)
{
    LoadDefinitions({"hero_defines"_sym, "attack_defines"_sym});
    HeroDef& def = *OstvarsGameDataSet::Instance().GetHeroDefByID(1001);
    // Two heroes of one definition, to show that they don't share the state of their attacks.
    const Ref<Hero> hero = New<Hero>(def), twin = New<Hero>(def);
    ASSERT_NE(hero->BaseAttack(), nullptr);
    EXPECT_EQ(hero->BaseAttack()->ID, def.BaseAttackID);
    // The same ID but another object: each hero has its own copy, so setting a timer on one
    // changes neither the definition nor the twin.
    EXPECT_NE(hero->BaseAttack(), def.BaseAttack());
    EXPECT_FALSE(hero->AttackReady());
    hero->BaseAttack()->SetCooldownTimer(0);
    EXPECT_EQ(hero->ReadyAttack(), hero->BaseAttack());
    EXPECT_FALSE(twin->AttackReady());
    EXPECT_EQ(hero->OwnAttack(hero->BaseAttack()->ID), hero->BaseAttack());
    // An ID that the hero has no attack for gives null.
    EXPECT_EQ(hero->OwnAttack(-7), nullptr);
}

TEST_F(HeroInBattle, EffectsChangeHowLongItWaits)
{
    Begin();
    AttackDef& attack = *hero->BaseAttack();
    EXPECT_EQ(attack.CooldownTime(), 5);
    attack.SetCooldownTimer(3);
    // The cooldown goes from 5 to 4. With 3 of 5 seconds left, 60 percent was still to wait, and
    // 60 percent of 4 is 2.4.
    const Ref<Effect> shorter = Apply("reduce_attack_cooldown,1");
    EXPECT_FLOAT_EQ(attack.CooldownTime(), 4);
    EXPECT_FLOAT_EQ(attack.CooldownTimer(), 2.4f); // the same part of it is still to wait
    // Twice the speed halves the 4 seconds to 2, which leaves 1.2 on the timer.
    const Ref<Effect> faster = Apply("attack_speed_mult,100");
    EXPECT_FLOAT_EQ(attack.CooldownTime(), 2);

    const auto delay = New<AdditionalAttackDelay>(1.f, true);
    hero->AddAdditionalBaseAttackDelay(delay);
    // A delay, unlike the effects above, is followed by an explicit update, both when it is added
    // and when it is removed. It is added after the speed has been applied: 2 + 1 = 3, and the
    // timer gains the whole second, 1.2 + 1 = 2.2.
    hero->UpdateAttackCooldown();
    EXPECT_FLOAT_EQ(attack.CooldownTime(), 3);
    EXPECT_FLOAT_EQ(attack.CooldownTimer(), 2.2f);
    hero->RemoveAdditionalBaseAttackDelay(*delay);
    hero->UpdateAttackCooldown();

    const Ref<Effect> fixed = Apply("base_attack_cooldown_override,0.1");
    EXPECT_FLOAT_EQ(attack.CooldownTime(), 0.3f); // never less
    for (const Ref<Effect>& effect : {shorter, faster, fixed})
        effect->UnApplyDestroy();
    EXPECT_EQ(attack.CooldownTime(), 5);
}

TEST_F(HeroInBattle, IsAsFastAsBeforeOnceItIsRevived)
{
    Begin();
    const Ref<Effect> shorter = Apply("reduce_attack_cooldown,1");
    hero->KillHero(false);
    Apply("reduce_attack_cooldown,1")->UnApplyDestroy(); // computes it anew, while what the hero has doesn't count
    // The effect that shortens the wait is still on the hero, but a dead hero's effects don't
    // count, so the full 5 comes out.
    EXPECT_EQ(hero->BaseAttack()->CooldownTime(), 5);
    // Reviving has to compute the cooldown again; otherwise the 5 found during death would stay.
    hero->RestoreHealth(false);
    EXPECT_EQ(hero->BaseAttack()->CooldownTime(), 4);
    shorter->UnApplyDestroy();
}

TEST_F(HeroInBattle, WaitsForAnUltimateThatItIsLent)
{
    Begin();
    const Ref<Effect> lent = Apply("set_ultimate_attack,3002");
    ASSERT_NE(hero->UltimateAttack(), nullptr);
    // A lent ultimate begins with its wait ahead of it and can't be used at once.
    EXPECT_EQ(hero->UltimateAttack()->CooldownTimer(), 60);
    lent->UnApplyDestroy();
}

TEST_F(HeroInBattle, AttacksAgainAtOnceWhenItIsLucky)
{
    // Gives the monster so much health that it outlives both counts.
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1e6}]})");
    Begin();
    WaitForMonster();
    // Empties the log first, so that only attacks begun within the next 20 seconds are counted.
    // Moving on by one character keeps the search from finding the same entry again.
    const auto attacks = [this] {
        TakeLog();
        Run(20);
        const std::string log = TakeLog();
        int count = 0;
        for (std::size_t at = 0; (at = log.find("Marta begins", at)) != log.npos; ++at)
            ++count;
        return count;
    };
    // 20 seconds at a cooldown of 5 make 4 attacks, one more or less depending on where the timer
    // stands at the start.
    EXPECT_NEAR(attacks(), 4, 1);
    const Ref<Effect> luck = BattleParty::Apply(*hero,
        *Json::Parse(
            R"({"effect_string": "chance_on_attack_to_reset_attack_cooldown,100", "attack_type": "base_attack"})"));
    // With a chance of 100 each base attack clears its own cooldown, so the count must pass the 5
    // that the usual pace allows at most.
    EXPECT_GT(attacks(), 5);
    luck->UnApplyDestroy();
}

TEST_F(HeroInBattle, DealsByLevelAndEffects)
{
    Begin();
    EXPECT_EQ(hero->DPS(), 50);
    // A blow carries the damage of its whole cooldown: 50 a second for 5 seconds.
    EXPECT_EQ(hero->AttackDamage(*hero->BaseAttack()), 250);
    const Ref<Effect> stronger = Apply("hero_dps_multiplier_mult,100");
    EXPECT_EQ(hero->DPS(), 50); // kept until somebody says that it has changed
    hero->SetNeedsDPSUpdate();
    EXPECT_EQ(hero->DPS(), 100);
    // Level 5 gives 50, so level 10 gives 100, and the effect doubles that.
    EXPECT_EQ(hero->GetDPSAtLevel(10, HeroStatParams::Default()), 200);
    stronger->UnApplyDestroy();
}

TEST_F(HeroInBattle, CountsEachAttackOfAChainOnce)
{
    // The two attacks name each other as the next in the chain, so following the chain without
    // noting what was visited would never end.
    Define(R"({"attack_defines": [
        {"id": 3001, "animations": [{"type": "melee_attack", "damage_frame": 5, "end_frame": 9, "chain_attack_id": 3002}]},
        {"id": 3002, "tags": [], "cooldown": 10, "animations": [
            {"type": "melee_attack", "damage_frame": 5, "end_frame": 9, "chain_attack_id": 3001}]}]})");
    Begin();
    const auto damage = [this](ChainedAttacksMode chained) {
        return hero->AttackDamage(
            *hero->BaseAttack(), DamageDPSMode::UseFieldedStatus, TargetsMode::ForSingleTarget, chained);
    };
    // 3001 waits 5 seconds and deals 250, 3002 waits 10 and deals 500. Together that is 750; the
    // highest alone is 500.
    EXPECT_EQ(damage(ChainedAttacksMode::IncludeChainedAttacks), 750);
    EXPECT_EQ(damage(ChainedAttacksMode::HighestDamageAttackOnly), 500);
}

TEST_F(HeroInBattle, TakesDamageAndHeals)
{
    Begin();
    const double max = hero->MaxHealth();
    EXPECT_EQ(hero->Health(), max);
    hero->ActivateTemporaryHP(30, hero);
    // The shield takes 30 and health the other 70, but the result reports the full 100.
    EXPECT_EQ(hero->TakeDamage(100, nullptr, HeroDamageType::Other).Damage, 100);
    EXPECT_EQ(hero->TemporaryHP(), 0);
    EXPECT_EQ(hero->Health(), max - 70);

    // 80 off a blow of 100 would leave 20; the limit of 50 keeps half of it.
    const Ref<Effect> armor = Apply("reduce_damage_with_limit,80,50");
    EXPECT_EQ(hero->TakeDamage(100, nullptr, HeroDamageType::Melee).Damage, 50);
    armor->UnApplyDestroy();
    const double before = hero->Health();
    const Ref<Effect> nimble = Apply("evade_damage");
    EXPECT_EQ(hero->TakeDamage(100, nullptr, HeroDamageType::Melee).ReductionReason, DamageReductionReason::Evaded);
    EXPECT_EQ(hero->Health(), before);
    nimble->UnApplyDestroy();

    // Returns what was asked for, not what fitted: health itself stops at the maximum.
    EXPECT_EQ(hero->HealHealth(1e6), 1e6);
    EXPECT_EQ(hero->Health(), max);
    // A hero at full health stays full when the maximum doubles, and comes down with it when the
    // effect ends.
    const Ref<Effect> healthy = Apply("health_mult,100");
    EXPECT_EQ(hero->MaxHealth(), 2 * max);
    EXPECT_EQ(hero->Health(), 2 * max);
    healthy->UnApplyDestroy();
    EXPECT_EQ(hero->Health(), max);

    // canRevive alone saves nobody: without a listener that raises the health, the hero dies.
    hero->ChangeHealthBy(-1e6, true, nullptr, false);
    EXPECT_FALSE(hero->Alive());
    hero->RestoreHealth(false);
    EXPECT_EQ(hero->Health(), max);
}

TEST_F(HeroInBattle, StaysWoundedWhenItsLevelRises)
{
    Begin();
    // Pays for the level that is bought below.
    Party().GetActiveCampaignData().SetGold(1e9);
    // Half of the health plus a tenth for the one new level makes 0.6, measured against the
    // maximum at level 6.
    hero->SetHealth(hero->MaxHealth() / 2);
    hero->BulkLevelUp(Party(), 1, true, false, false);
    ASSERT_EQ(hero->Level(), 6);
    EXPECT_DOUBLE_EQ(hero->HealthPercent(), 0.6) << "each level heals a tenth";
}

TEST_F(HeroInBattle, ShowsNoDamageWhileItIsDead)
{
    Begin();
    ActiveCampaignData& party = Party().GetActiveCampaignData();
    // Taken while both heroes live, as the values that must return after the revival.
    const Quad shown = party.DisplayModifiedAttackBasedDPS(), alone = hero->UpdateStaticBaseAttackDPS();
    EXPECT_GT(shown, 0);
    EXPECT_GT(alone, 0);
    // Both must fall, since the party's number adds up its heroes and would otherwise stay above
    // 0.
    for (const std::int32_t id : {1001, 1002})
        GetHero(id).KillHero(false);
    EXPECT_EQ(hero->StaticBaseAttackDPS(), 0);
    EXPECT_EQ(hero->UpdateStaticBaseAttackDPS(), 0);
    // The party's number is refreshed by force here, while after the revival a short run of the
    // battle is enough.
    party.ForceDisplayValuesUpdate();
    EXPECT_EQ(party.DisplayModifiedAttackBasedDPS(), 0);

    for (const std::int32_t id : {1001, 1002})
        GetHero(id).RestoreHealth(false);
    EXPECT_EQ(hero->DPS(), 50) << "its next attack may come at once";
    EXPECT_EQ(hero->StaticBaseAttackDPS(), alone);
    Run(0.1);
    EXPECT_EQ(party.DisplayModifiedAttackBasedDPS(), shown);
}

TEST_F(HeroInBattle, IsRevivedOnlyFromDamageThatAllowsIt)
{
    Begin();
    // Called before the death is final: a listener that sets the health above 0 in time keeps the
    // hero alive. It is told whether this damage allows that.
    Party().Events().AddHeroPreKilledListener(
        0, Bind(hero, [](ActiveCampaignData&, Hero& dying, IEffectSource*, bool canRevive) {
            if (canRevive)
                dying.SetHealth(1);
        }));
    // The case that is survived comes first, because the second leaves the hero dead.
    for (const bool canRevive : {true, false}) {
        hero->ChangeHealthBy(-1e6, canRevive, nullptr, false);
        EXPECT_EQ(hero->Alive(), canRevive);
    }
}

TEST_F(HeroInBattle, BurnsNoMoreOnceItHasDied)
{
    Begin();
    const auto fire = New<DamageOverTimeData>(0.5f, 2.f, 0.1f, Json(), false, false);
    hero->AddDot(*fire, nullptr, 10);
    Run(1);
    const double burnt = hero->Health();
    EXPECT_LT(burnt, hero->MaxHealth());
    hero->KillHero(false);
    // A burn that is added after death must be dropped just as the earlier one was, or it would
    // hurt the hero once it is revived.
    hero->AddDot(*fire, nullptr, 10); // of the deadly blow
    hero->RestoreHealth(false);
    Run(1);
    EXPECT_EQ(hero->Health(), hero->MaxHealth());
}

TEST_F(HeroInBattle, HasCriticalBonusesForSomeAttacksOnly)
{
    Define(R"({"game_rule_defines": [{"id": 90001, "rule_name": "default_crit_info",
        "rule": {"enable_on_live": true, "default_hero_crit_damage": 200}}]})");
    Begin();
    const Ref<Effect> bonus = BattleParty::Apply(
        *hero, *Json::Parse(R"({"effect_string": "buff_per_attack_crit_chance_add,100", "attack_ids": [3001]})"));
    // A chance of 100 leaves nothing to luck: 3001 is listed in attack_ids and has its one
    // critical hit, 3002 isn't and has none.
    EXPECT_EQ(hero->CreateCritInstance(nullptr, 3001).CritHitCount, 1);
    EXPECT_EQ(hero->CreateCritInstance(nullptr, 3002).CritHitCount, 0);
    bonus->UnApplyDestroy();
}

TEST_F(HeroInBattle, IsHealedMoreByGoodHealers)
{
    Begin();
    Hero& healer = GetHero(1002);
    const Ref<Effect> skill = BattleParty::Apply(healer, "healer_mult,50");
    const Ref<Effect> weakness = Apply("healing_reduce_mult,20");
    // Low enough that the healing isn't cut off at the maximum.
    hero->SetHealth(10);
    hero->HealHealthFromSource(50, &healer);
    // The healer's 50 percent more and the patient's 20 percent less are multiplied: 50 * 1.5 *
    // 0.8 = 60, so health ends at 70.
    EXPECT_DOUBLE_EQ(hero->Health(), 10 + 50 * 1.5 * 0.8);
    const auto patient = New<Patient>();
    healer.OnPerformedHeal.Add(Bind<&Patient::Healed>(patient.Get()));
    // An effect may stand in as the source. The heal is credited to the healer it comes from, with
    // the same factors: 5 becomes 6, and the healer's event is raised.
    hero->HealHealthFromSource(5, skill); // its source is the healer
    EXPECT_EQ(patient->last, hero);
    EXPECT_DOUBLE_EQ(patient->counted, 5 * 1.5 * 0.8);
    EXPECT_TRUE(hero->ActivateTemporaryHP(50, &healer, {}, false));
    // The weaker shield is refused and neither replaces the 50 nor adds to it.
    EXPECT_FALSE(hero->ActivateTemporaryHP(40, hero, {}, false)) << "a weaker shield";
    EXPECT_EQ(hero->TemporaryHP(), 50);
    skill->UnApplyDestroy();
    weakness->UnApplyDestroy();
}

TEST_F(HeroInBattle, IsBackAfterAnInjury)
{
    Begin();
    hero->Injure(5);
    hero->RestoreHealth(false);
    // RestoreHealth doesn't end an injury. Health below 0 is the time still to wait: from -4, 3.5
    // seconds are too few and 4.5 are enough.
    EXPECT_EQ(hero->Health(), -4);
    Run(3.5);
    EXPECT_LT(hero->Health(), 0);
    Run(1);
    EXPECT_EQ(hero->Health(), hero->MaxHealth());
}

TEST_F(HeroInBattle, LiesThereWhileItIsKnockedOut)
{
    Begin();
    hero->TakeDamage(100000, nullptr, HeroDamageType::Other);
    ASSERT_FALSE(hero->Alive());
    FormationCharacter& character = hero->Slot()->HeroGraphic();
    // Asking for the normal state must still give the knocked-out pose while the hero is dead, and
    // that pose doesn't stop at its last frame.
    character.SetNormalGraphicState();
    EXPECT_EQ(character.HeroGraphic().GetSequence(), hero->Def().AnimationFrames.KOed());
    EXPECT_FALSE(character.HeroGraphic().StopAtEnd());
}

TEST_F(HeroInBattle, PausesAttacksUntilTheLastTokenIsBack)
{
    Begin();
    hero->BaseAttack()->SetCooldownTimer(0);
    // The two pauses overlap, and each returns its own token. Giving back the first changes
    // nothing for the hero while the second still holds base and ultimate attacks.
    const std::uint32_t one = hero->PauseAttacks(AttacksPausedFlags::Base);
    const std::uint32_t both = hero->PauseAttacks(AttacksPausedFlags::All);
    hero->ResumeAttacks(one);
    EXPECT_FALSE(hero->AttackReady());
    EXPECT_TRUE(hero->UltAttacksPaused());
    hero->ResumeAttacks(both);
    // The timer was at 0 all along, so the attack is ready as soon as the last token is back.
    EXPECT_EQ(hero->ReadyAttack(), hero->BaseAttack());
}

TEST_F(HeroInBattle, IsBlockedInOnePartyOrInAll)
{
    Begin();
    QuellaneGameInstance& party = Party();
    hero->UpdateBlocked(&party, "rule"_sym, true, nullptr, false);
    EXPECT_TRUE(hero->IsBlocked(&party));
    // A blocked hero counts for no damage in the party that blocks it.
    EXPECT_EQ(hero->GetDPSAtLevel(5, HeroStatParams::Default()), 0);
    hero->UpdateBlocked(&party, "rule"_sym, false, nullptr, false);
    EXPECT_FALSE(hero->IsBlocked(&party));
    // Null in place of a party blocks the hero in all of them, also in 77, which is asked for by
    // number only. A block is lifted with the same party and name that it was set with.
    hero->UpdateBlocked(nullptr, "account"_sym, true, nullptr, false);
    EXPECT_TRUE(hero->IsBlocked(&party));
    EXPECT_TRUE(hero->IsBlocked(77));
    hero->UpdateBlocked(nullptr, "account"_sym, false, nullptr, false);
}

TEST_F(HeroInBattle, RollsEachKeyOncePerAttack)
{
    Begin();
    // A chance of 250 means two certain criticals and a third in half of the attacks, so the
    // answer is 2 or 3.
    const Ref<Effect> crits = Apply("attack_crit_chance,100,250");
    EffectKey& key
        = *hero->EffectKeys().GetEffectsByKey("attack_crit_chance"_sym, ParentMode::IncludeParents).FirstOrDefault();
    Set<std::int32_t> seen;
    for (int i = 0; i < 30; ++i) {
        HeroAttackInstance& attack = Attack();
        const std::int32_t times = attack.CheckShouldApplyEffect(key);
        // The first answer is kept for the attack; asking again must not roll again.
        EXPECT_EQ(attack.CheckShouldApplyEffect(key), times);
        seen.Add(times);
        attack.FinishedUse();
    }
    // If both answers are equally likely, 30 attacks show only one of them about once in 500
    // million runs.
    EXPECT_EQ(seen.Count(), 2u);
    EXPECT_TRUE(seen.Contains(2) && seen.Contains(3));
    crits->UnApplyDestroy();
}

TEST_F(HeroInBattle, RecordsWhatItsAttackDoes)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 6}]})"); // 600
    Begin();
    Monster& monster = WaitForMonster();
    MonsterTarget& target = monster.TargetReference();
    const Ref<Effect> crits = Apply("attack_crit_chance,50,100");
    const Ref<Effect> bonus = Apply("bonus_damage_when_monster_damaged,10");

    HeroAttackInstance& attack = Attack();
    // Doesn't keep the instance alive, so it shows when the last use has ended.
    const Weak<HeroAttackInstance> life = &attack;
    TargetInfo info(&target);
    // Only shows a hit: nothing is counted and no health is lost.
    attack.ShowMonsterHit(&info, 0);
    EXPECT_EQ(attack.HitMonsterCount(), 0);
    EXPECT_EQ(monster.Health(), 600);
    // The critical hit is certain and adds 50 percent: 100 becomes 150.
    EXPECT_EQ(attack.DamageMonsterTarget(&info, 100, 1).FinalAmount, 150);
    EXPECT_TRUE(attack.HasAttackHit(target) && attack.WasMonsterCrit(monster));
    EXPECT_EQ(monster.Health(), 450);
    attack.DamageMonsterTarget(&info, 100, 1);
    EXPECT_EQ(monster.Health(), 300);
    // The first blow found the monster unhurt and earned no bonus. The second finds it damaged and
    // adds 10 percent of its 150, so 300 becomes 285.
    Run(0.6); // the bonus shows a little later
    EXPECT_DOUBLE_EQ(static_cast<double>(monster.Health()), 285);
    EXPECT_TRUE(attack.DamageMonsterTarget(&info, 1000, 1).Killed);
    // The three calls of DamageMonsterTarget count; the hit that was only shown and the late bonus
    // don't.
    EXPECT_EQ(attack.TotalHits(), 3);
    EXPECT_EQ(attack.KilledMonsterCount(), 1);

    // Adds a second use, so it takes two calls of FinishedUse to let the instance go. The
    // reference must not be used after the second.
    attack.KeepInUse();
    attack.FinishedUse();
    EXPECT_EQ(life, &attack);
    attack.FinishedUse();
    EXPECT_EQ(life, nullptr);
    crits->UnApplyDestroy();
    bonus->UnApplyDestroy();
}

TEST_F(HeroInBattle, MissesWhoIsHardToHit)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1e6}]})");
    Begin();
    Monster& monster = WaitForMonster();
    TargetInfo info(&monster.TargetReference());
    HeroAttackInstance& attack = Attack();
    const auto hitsOf300 = [&] {
        int hits = 0;
        // Hit is added as 0 or 1. Each blow deals a single point, so the monster lives through all
        // 600.
        for (int i = 0; i < 300; ++i)
            hits += attack.DamageMonsterTarget(&info, 1, 1).Hit;
        return hits;
    };
    EXPECT_EQ(hitsOf300(), 300);
    // Built by hand because its target is the monster, while the fixture's Apply aims at the hero.
    const Ref<Effect> blurred = New<Effect>(
        Party().Controller(), hero, EffectDef::GetEffectDefFromString("monster_get_hit_chance,30"), &monster);
    // Has to be set before the requirements are checked in the next line.
    blurred->RequiresActiveOwner = false;
    blurred->CheckRequirementsAndApply();
    // 30 percent of 300 is 90. The margin of 30 is nearly four standard deviations, so chance
    // alone rarely breaks it.
    EXPECT_NEAR(hitsOf300(), 90, 30);
    EXPECT_TRUE(attack.HadAnyMisses);
    attack.FinishedUse();
    blurred->UnApplyDestroy();
}

TEST_F(HeroInBattle, KeepsOneOfTheEffectsThatAttacksBegin)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 60}]})");
    Begin();
    WaitForMonster();
    const Ref<Effect> rage = BattleParty::Apply(*hero, *Json::Parse(R"({"effect_string": "attack_start_effect",
        "only_one": true, "apply_effect": {"effect_string": "hero_dps_multiplier_mult,100"}})"));
    // Each of the three attacks would begin the damage effect; only_one leaves a single one on the
    // hero.
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(Attack().Start({}));
    const std::vector<EffectKey*> begun
        = hero->EffectKeys().GetEffectsByKey("hero_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents).ToList();
    ASSERT_EQ(begun.size(), 1u);
    // The effect that an attack began is a separate one, so it is undone separately from the one
    // that began it.
    begun.front()->ParentEffect().UnApplyDestroy();
    rage->UnApplyDestroy();
}

// In a catch-up, as here, all hits of an attack fall into a few milliseconds of the wall clock.
TEST_F(HeroInBattle, HitsAgainByThePartysTime)
{
    // The touch at frame 1 and the blow at frame 8 are more than 0.15 seconds apart in the party's
    // time. By the wall clock the blow would come too soon and be dropped.
    Define(R"({"attack_defines": [{"id": 3001, "animations": [{"type": "melee_attack", "hit_frames": [1],
        "damage_frame": 8, "end_frame": 9, "unique_hit_cooldown_time": 0.15}]}]})");
    Begin();
    Area& area = Party().Controller()->GetArea();
    const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(2001);
    HealthRange& health = def->HealthRanges.front();
    // A hits-based monster loses one point for each hit with damage, whatever its size, so its
    // health counts the hits. Its maximum is kept from being overridden to stay at 100.
    health.HealthType = MonsterHealthType::HitsBased;
    health.MaxHealth = 100;
    health.DontOverrideMaxHealth = true;
    Monster& monster = *area.ActivateMonster(def, nullptr, {1200, 500}, true);
    monster.DoneTransitioning();
    hero->BaseAttack()->SetCooldownTimer(0);
    // Holds the other hero back, so all hits come from one. Three seconds are less than the
    // cooldown of 5, so there is only one attack.
    GetHero(1002).BaseAttack()->SetCooldownTimer(100);
    Run(3);
    EXPECT_EQ(monster.Health(), Quad(99)) << "only the second hit has damage";
}

TEST_F(HeroInBattle, StrikesBack)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 6}]})");
    Begin();
    Monster& monster = WaitForMonster();
    const Ref<Effect> thorns = Apply("return_damage_when_hit,40"); // of 250
    const double before = hero->Health();
    hero->TakeDamage(10, &monster, HeroDamageType::Melee);
    EXPECT_EQ(hero->Health(), before - 10);
    // 40 percent of the hero's blow of 250 is 100, which takes the monster from 600 to 500.
    EXPECT_EQ(monster.Health(), 500);
    hero->TakeDamage(10, &monster, HeroDamageType::Melee);
    EXPECT_EQ(monster.Health(), 500) << "once for each attack";
    hero->AreaTransitionDone(); // forgets the attack
    // Meant for ranged blows only, so the melee blow below must not add another 100.
    const Ref<Effect> others = BattleParty::Apply(
        *hero, *Json::Parse(R"({"effect_string": "return_damage_when_hit,40", "filter_damage_types": ["ranged"]})"));
    const Ref<Effect> shield = BattleParty::Apply(
        *hero, *Json::Parse(R"({"effect_string": "return_damage_when_hit,0", "take_no_damage": true})"));
    // The shield keeps the hero from losing health, yet the first effect still strikes back: the
    // hero stays at 20 below the start and the monster falls from 500 to 400.
    hero->TakeDamage(10, &monster, HeroDamageType::Melee);
    EXPECT_EQ(hero->Health(), before - 20);
    EXPECT_EQ(monster.Health(), 400);
    for (const Ref<Effect>& effect : {thorns, others, shield})
        effect->UnApplyDestroy();
}

TEST_F(HeroInBattle, StrikesThoughItsFigureLacksThePose)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 60}]})");
    Begin();
    // Empties the other hero's place, so the damage to the monster can only be Marta's.
    GetHero(1002).Slot()->Init(nullptr);
    // The multiplier of 0 changes no damage; the effect is there for its sequence, a pose that the
    // figure doesn't have. The attack must go through all the same.
    const Ref<Effect> dance = BattleParty::Apply(*hero,
        *Json::Parse(R"({"effect_string": "hero_dps_multiplier_mult,0", "alternate_attack_sequence": "dance"})"));
    Monster& monster = WaitForMonster();
    hero->BaseAttack()->SetCooldownTimer(0);
    Run(3);
    EXPECT_LT(monster.Health(), monster.MaxHealth());
    dance->UnApplyDestroy();
}

TEST_F(HeroInBattle, TellsWheneverItsHealthIsRestored)
{
    Begin();
    // Unhurt, wounded and dead: the message has to come in each case, even when there is nothing
    // to restore.
    for (const double damage : {0., 100., 1e6}) {
        hero->ChangeHealthBy(-damage, true, nullptr, false);
        // Drops what the damage wrote, so the message found below comes from the restoring.
        TakeLog();
        hero->RestoreHealth(true);
        EXPECT_THAT(TakeLog(), testing::HasSubstr("Marta is up again")) << damage;
        EXPECT_EQ(hero->HealthPercent(), 1);
    }
}

// On the map they are in none, but chests show what is for them.
TEST_F(HeroInBattle, MayBeInNoPartyWhileItsItemsAreDescribed)
{
    Begin();
    // Made straight from the definition and never placed in a party, so it has no controller and
    // PartyOf falls back on the party in play.
    const Ref<Hero> atHome = New<Hero>(hero->Def());
    ASSERT_EQ(atHome->Controller(), nullptr);
    EXPECT_EQ(&PartyOf(atHome), &Party().GetActiveCampaignData());
}

// A chain that goes on, or waits for its moment, may begin after an attack that was chosen later.
TEST_F(HeroInBattle, GoesOnWithTheLatestAttack)
{
    Begin();
    WaitForMonster();
    TakeLog();
    HeroAttackInstance& older = Attack();
    HeroAttackInstance& newer = Attack();
    EXPECT_TRUE(newer.Start({}));
    EXPECT_THAT(TakeLog(), testing::HasSubstr("Marta begins Strike"));
    // The older attack does start, but the log stays empty, since the newer one has already begun
    // and the hero stays with it.
    EXPECT_TRUE(older.Start({}));
    EXPECT_EQ(TakeLog(), "");
}

// Its sword touches the monster before the blow that does the damage, which sets it on fire.
TEST_F(HeroInBattle, BurnsWhomItStrikes)
{
    // The touch is at frame 2 and the damage at frame 5. A cooldown of 100 leaves time for only
    // one attack in the 10 seconds of the test.
    Define(R"({"effect_key_defines": [{"effect_key_id": 920, "key": "chance_attack_adds_dot", "param_names": "amount"}],
        "attack_defines": [{"id": 3001, "cooldown": 100, "animations": [{"type": "melee_attack", "hit_frames": [2],
            "damage_frame": 5, "end_frame": 9,
            "damage_over_time": {"percent": 0.5, "time": 2, "tick_time": 1, "extends_time": true}}]}]})");
    Begin();
    // So much health that neither the blow nor the burning comes near killing it.
    const Monster& monster = CallMonster(Party(), {.Health = 1e9, .Stands = true});
    const auto lost = [&] { return double(monster.MaxHealth() - monster.Health()); };
    BattleParty::Apply(
        *hero, *Json::Parse(R"({"effect_string": "chance_attack_adds_dot,100", "time": 2, "tick_time": 1})"));
    const double blow = double(hero->AttackDamage(*hero->BaseAttack()));
    hero->BaseAttack()->SetCooldownTimer(0);
    GetHero(1002).BaseAttack()->SetCooldownTimer(100);
    Run(10);
    // The blow counts once, and all the burning within the 10 seconds adds up to one blow more.
    EXPECT_NEAR(lost(), 2 * blow, 1);
}
