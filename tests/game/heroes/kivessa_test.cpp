/*
 * Takes a hero through her stances, in a watched and an unwatched game, and checks which ultimate,
 * keys, stacks and buffs go with each. Most tests grant the effect that holds the stance, change
 * it with Take, and stand in for real blows by firing battle events through AttackWith and
 * BeAttacked. The keys of an effect are then read by index or through the handler on its base key.
 * The stance and one buff amount survive the removal of their effects, so the order of steps
 * within a test matters.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/kivessa/kivessa_divine_sense_handler.h"
#include "game/effects/heroes/kivessa/kivessa_last_resort_handler.h"
#include "game/effects/heroes/kivessa/kivessa_stance_ability.h"
#include "game/effects/heroes/kivessa/kivessa_thunderous_smite_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Kivessa : HeroArena, testing::WithParamInterface<bool> {
    Kivessa() : HeroArena("kivessa", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()})
    {
        // SmitesAfterTheLastResort relies on this monster being the front one of the active
        // monsters.
        Come({1200, 500});
    }

    // The handler is dereferenced unchecked, so the effect must carry it on its base key.
    static KivessaDivineSenseHandler& Sense(const Effect& ability)
    {
        return *ability.BaseEffectKey().GetActiveEffectKeyHandler<KivessaDivineSenseHandler>();
    }
    // Lets 0.3 seconds pass after the change, and checks that count seconds must add them.
    // EndsKeysOfOtherStances calls TakeStance itself because it looks at the keys at once.
    void Take(Effect& sense, KivessaStance stance)
    {
        Sense(sense).TakeStance(stance);
        Run(0.3);
    }
    // Plays a whole attack without a figure. The hits come before the end is announced, so that
    // whoever listens to the end can count them. FinishedUse comes last, since the instance is
    // still passed around until then. With no monsters given, the attack ends without having hit.
    void AttackWith(std::int32_t attack, std::initializer_list<Monster*> hit = {})
    {
        HeroAttackInstance& one = BeginAttack(attack);
        for (Monster* const monster : hit)
            one.DamageMonsterTarget(&monster->TargetReference(), 1, 1);
        Party().Events().FireHeroAttackEnded(hero, one);
        hero.OnAttackEnded(one);
        one.FinishedUse();
    }
    // Only announces the attack and deals no damage. The monster needs a current attack, as it is
    // dereferenced.
    void BeAttacked(Monster& by) const { Party().Events().FireHeroAttacked(hero, by, *by.CurrentAttack(), {}); }
    std::int32_t Ultimate() const { return hero.UltimateAttack()->ID; }
    bool Has(Symbol key) const { return hero.CheckHasEffect(key, false); }
};

}

TEST_P(Kivessa, BringsHerStanceFromTheBench)
{
    // The second effect is granted while she is off the slot and acts only in the Wall stance. It
    // must be applied as soon as she returns, without the stance being taken again.
    const Ref<Effect> sense = Grant(1819);
    Take(*sense, KivessaStance::Wall);
    Place().Init(nullptr);
    const Ref<Effect> avenger = Grant(92213);
    Place().Init(&hero);
    EXPECT_TRUE(avenger->GetEffectKeyAtIndex(1)->IsApplied());
    for (const Ref<Effect>& effect : {avenger, sense})
        effect->UnApplyDestroy();
}

TEST_P(Kivessa, ChangesStancesWithHerUltimates)
{
    struct Step {
        KivessaStance stance;
        std::int32_t ultimate;
        std::string_view name;
    };
    using enum KivessaStance;
    // The same walk for two ways of defining the effect. The one with an id has three stances and
    // gives Wall the ultimate 405. The one written out has Deflect as well, which takes 405 and
    // leaves 404 to Wall.
    const struct {
        std::string_view effect;
        std::vector<Step> steps;
    } versions[] = {
        {R"({"id": 1819})", {{Aggressive, 403, "Aggressive"}, {Wall, 405, "Wall"}, {LastResort, 406, "Last Resort"}}},
        {R"({"effect_keys": [{"effect_string": "kivessa_divine_sense"}]})",
            {{Aggressive, 403, "Aggressive"}, {Wall, 404, "Wall"}, {Deflect, 405, "Deflect"},
                {LastResort, 406, "Last Resort"}}},
    };
    for (const auto& [effect, steps] : versions) {
        const Json data = *Json::Parse(effect);
        Ref<Effect> ability = data.Has("id"_sym) ? Grant(1819) : Apply(hero, data);
        for (const auto& [stance, ultimate, name] : steps) {
            Run(0.3);
            EXPECT_EQ(Sense(*ability).CurrentStance(), stance) << name;
            EXPECT_EQ(Sense(*ability).GetCurrentStanceName(), name);
            EXPECT_EQ(Ultimate(), ultimate) << name;
            // The end of attack 403 moves her one stance on, even when another ultimate is set by
            // then. In the first version that leads from Aggressive through Wall and Last Resort
            // back to Aggressive.
            AttackWith(403);
        }
        EXPECT_EQ(Sense(*ability).CurrentStance(), Aggressive);
        // One more step to Wall, so that the stance found after the new grant differs from the
        // first in the list.
        AttackWith(403);
        ability->UnApplyDestroy();
        ability = data.Has("id"_sym) ? Grant(1819) : Apply(hero, data);
        EXPECT_EQ(Sense(*ability).CurrentStance(), Wall) << "remembered";
        // The stance is remembered, so it has to be Aggressive again before the next version
        // begins its walk there.
        Take(*ability, Aggressive);
        ability->UnApplyDestroy();
    }
}

TEST_P(Kivessa, EndsKeysOfOtherStances)
{
    // The sense is key 0, so the melee reduction at index 1 belongs to Wall and the ranged one at
    // index 2 to Deflect.
    const Ref<Effect> ability = Apply(hero, *Json::Parse(R"({"effect_keys": [{"effect_string": "kivessa_divine_sense"},
        {"effect_string": "damage_reduction_melee,1"}, {"effect_string": "damage_reduction_ranged,1"}]})"));
    for (const KivessaStance stance : {KivessaStance::Wall, KivessaStance::Deflect}) {
        Sense(*ability).TakeStance(stance);
        EXPECT_EQ(ability->GetEffectKeyAtIndex(1)->IsApplied(), stance == KivessaStance::Wall);
        EXPECT_EQ(ability->GetEffectKeyAtIndex(2)->IsApplied(), stance == KivessaStance::Deflect);
    }
    ability->UnApplyDestroy();
}

TEST_P(Kivessa, StancesDecideWhatActs)
{
    const Ref<Effect> sense = Grant(1819);
    // Whether each effect acts in the three stances. 1824 is the one that acts in two.
    const struct {
        std::int32_t effect;
        bool aggressive, wall, lastResort;
    } abilities[] = {{92212, false, false, true}, {92213, false, true, false}, {92214, true, false, false},
        {1829, false, true, false}, {1824, false, true, true}};
    for (const auto& [id, aggressive, wall, lastResort] : abilities) {
        SCOPED_TRACE(id);
        const Ref<Effect> ability = Grant(id);
        const auto& handler = *ability->BaseEffectKey().GetActiveEffectKeyHandler<KivessaStanceAbility>();
        // Each call also checks that the handler and the key it governs agree, before the result
        // is compared with the table.
        const auto acts = [&] {
            EXPECT_EQ(handler.IsManualEffectApplied(), ability->GetEffectKeyAtIndex(1)->IsApplied());
            return handler.IsManualEffectApplied();
        };
        EXPECT_EQ(acts(), aggressive);
        Take(*sense, KivessaStance::Wall);
        EXPECT_EQ(acts(), wall);
        Take(*sense, KivessaStance::LastResort);
        EXPECT_EQ(acts(), lastResort);
        // The next ability is first checked in the Aggressive stance, so each pass has to end
        // there.
        Take(*sense, KivessaStance::Aggressive);
        ability->UnApplyDestroy();
    }
    EXPECT_TRUE(sense->GetEffectKeyAtIndex(1)->IsApplied());
    EXPECT_FALSE(sense->GetEffectKeyAtIndex(2)->IsApplied() || sense->GetEffectKeyAtIndex(3)->IsApplied());
    const Ref<Effect> vow = Grant(1824);
    Take(*sense, KivessaStance::Wall);
    EXPECT_TRUE(vow->GetEffectKeyAtIndex(1)->IsApplied());
    // Without the sense there is no Wall to act in, so the vow stops although it is still granted.
    sense->UnApplyDestroy();
    EXPECT_FALSE(vow->GetEffectKeyAtIndex(1)->IsApplied());
    vow->UnApplyDestroy();
}

TEST_P(Kivessa, ShieldReflectsAsOftenAsItWasCharged)
{
    const Ref<Effect> sense = Grant(1819), shield = Grant(1829);
    Monster &first = Come({1200, 500}), &second = Come({1300, 500});
    const EffectStacks& charges = *shield->GetEffectKeyAtIndex(0)->Stacks();
    const EffectKeyHandler& reflection = *shield->GetEffectKeyAtIndex(1);
    // She is still Aggressive, and a hit in that stance brings no charge.
    AttackWith(718, {&first});
    EXPECT_EQ(charges.StackCount(), 0) << "another stance";
    Take(*sense, KivessaStance::Wall);
    EXPECT_TRUE(reflection.IsApplied()) << "the first attack finds it ready";
    // Two monsters hit give 2 charges, and two attacks on her use them up. The reflection outlasts
    // the first and ends with the second.
    AttackWith(718, {&first, &second});
    EXPECT_EQ(charges.StackCount(), 2);
    BeAttacked(first);
    EXPECT_TRUE(reflection.IsApplied());
    BeAttacked(first);
    EXPECT_EQ(charges.StackCount(), 0);
    EXPECT_FALSE(reflection.IsApplied());
    shield->UnApplyDestroy();
    sense->UnApplyDestroy();
}

TEST_P(Kivessa, PsychomancyCountsOrWeakens)
{
    const Ref<Effect> sense = Grant(1819), weakening = Grant(92214);
    // Key 0 does the counting, key 1 holds the stacks and key 2 is a strength buff. Both of the
    // latter are applied by hand, so whatever they show comes from the handler.
    const Ref<Effect> counting = Apply(hero, *Json::Parse(R"({"effect_keys": [
        {"effect_string": "kivessa_shield_of_psychomancy"},
        {"effect_string": "buff_upgrade,10", "id": 99999, "apply_manually": true, "manual_stacking": true, "stacks_on_trigger": "never"},
        {"effect_string": "strength,1", "apply_manually": true}]})"));
    Monster &usual = Come({1200, 500}), &armored = Come({1300, 500});
    // Only this monster gets health counted in hits, and only this one is expected to become weak.
    const_cast<MonsterDef&>(armored.Def()).HealthRanges.front().HealthType = MonsterHealthType::HitsBased;
    const EffectStacks& stacks = *counting->GetEffectKeyAtIndex(1)->Stacks();
    const auto isWeak = [](Monster& monster) {
        return monster.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents);
    };
    AttackWith(402, {&usual, &armored});
    EXPECT_EQ(stacks.StackCount(), 2);
    EXPECT_TRUE(isWeak(armored));
    EXPECT_FALSE(isWeak(usual));
    // The count is replaced and not added to: 2 becomes 1, not 3. The armored monster loses its
    // weakness because this attack missed it.
    AttackWith(402, {&usual});
    EXPECT_EQ(stacks.StackCount(), 1) << "of the last attack";
    EXPECT_FALSE(isWeak(armored));
    // Makes the monster weak again, so that the change of stance has something to end.
    AttackWith(402, {&armored});
    Take(*sense, KivessaStance::Wall);
    EXPECT_EQ(stacks.StackCount(), 0);
    EXPECT_FALSE(isWeak(armored) || counting->GetEffectKeyAtIndex(2)->IsApplied());
    for (const Ref<Effect>& effect : {counting, weakening, sense})
        effect->UnApplyDestroy();
}

TEST_P(Kivessa, BuffsOfSingleStances)
{
    const Ref<Effect> sense = Grant(1819), wall = Grant(92211);
    Ref<Effect> lastResort = Grant(92210);
    const auto amount = [&] {
        return double(
            lastResort->BaseEffectKey().GetActiveEffectKeyHandler<KivessaLastResortHandler>()->GetCurrentBuffAmount());
    };
    EXPECT_FALSE(Has("health_mult"_sym));
    EXPECT_EQ(amount(), 100);
    Take(*sense, KivessaStance::LastResort);
    EXPECT_TRUE(Has("health_mult"_sym));
    // With the 0.3 seconds of Take, 2.3 have passed and the amount has fallen from 100 to 60,
    // which fits 20 for each full second. Ten seconds later it rests at 10 and doesn't reach 0.
    Run(2);
    EXPECT_EQ(amount(), 60);
    Run(10);
    EXPECT_EQ(amount(), 10);
    lastResort->UnApplyDestroy();
    EXPECT_FALSE(Has("health_mult"_sym));
    lastResort = Grant(92210);
    EXPECT_EQ(amount(), 10) << "remembered";
    Take(*sense, KivessaStance::Aggressive);
    EXPECT_FALSE(Has("health_mult"_sym));
    // Outside Last Resort the amount recovers more slowly: from 10 to 30 in 2.3 seconds, which
    // fits 10 for each full second.
    Run(2);
    EXPECT_EQ(amount(), 30);

    Monster& attacker = Come({1200, 500});
    BeAttacked(attacker);
    Run(2);
    BeAttacked(attacker);
    // The armor is still there 4 seconds after the first attack and 2 after the second, and gone
    // 1.5 seconds later.
    Run(2);
    EXPECT_TRUE(Has("armor"_sym));
    Run(1.5);
    EXPECT_FALSE(Has("armor"_sym));
    for (const Ref<Effect>& effect : {lastResort, wall, sense})
        effect->UnApplyDestroy();
}

TEST_P(Kivessa, SmitesAfterTheLastResort)
{
    const Ref<Effect> smite = Grant(92215), sense = Grant(1819);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<KivessaThunderousSmiteHandler>(&hero);
    // A reference, so it follows the statistic, while `before` below is a copy to compare with.
    const std::int32_t& killed = UserData::Instance().StatHandler().KivessaReadyForAnything;
    Take(*sense, KivessaStance::Wall);
    Take(*sense, KivessaStance::Aggressive);
    EXPECT_EQ(Ultimate(), 403) << "not after another stance";
    Take(*sense, KivessaStance::LastResort);
    // Removes the fixture's monster, so that the one with 1 life is the only target left for the
    // smite.
    GetArea().ActiveMonsters().front()->KillMonster({.ForceKillNow = true});
    Come({1200, 500}, 1);
    const std::int32_t before = killed;
    Take(*sense, KivessaStance::Aggressive);
    EXPECT_EQ(Ultimate(), 407);
    Run(5);
    // The kills are kept as stacks, and saving them brings the statistic up to date before it is
    // read.
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(killed, before + 1);
    EXPECT_EQ(Ultimate(), 403);
    EXPECT_EQ(KivessaThunderousSmiteHandler::GetTotalCooldownTime(&hero), 15);
    EXPECT_GT(handler.CooldownRemaining(), 8);
    // The cooldown of 15 seconds is still running, so the same change of stance that gave 407
    // before leaves 403 in place.
    Take(*sense, KivessaStance::LastResort);
    Take(*sense, KivessaStance::Aggressive);
    EXPECT_EQ(Ultimate(), 403) << "too soon";
    Run(15);
    EXPECT_EQ(handler.CooldownRemaining(), 0);
    smite->UnApplyDestroy();
    sense->UnApplyDestroy();
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Kivessa, testing::Bool());
