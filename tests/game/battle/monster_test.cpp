/*
 * Follows single monsters through a battle: how they take damage, die and come back, walk, attack,
 * and show marks and health bars. Most tests bring a monster with Come, hurt it with Hit and let
 * time pass with Run, then look at its state. Monsters are lent by a pool, so a reference kept
 * after a death may stand for another monster; tests that look past a death therefore hold a
 * target or a weak reference. Bars and marks need drawing switched on before the monster comes.
 * The tests at the end use the plain BattleParty, because their own definitions have to be in
 * place before the battle begins.
 */
#include "game/battle/monsters/monster.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster_death_animation_handler.h"
#include "game/battle/monsters/specials/monster_special_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/monster_health_bar.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/melee_hit.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

class MonsterTest : public BattleParty
{
protected:
    MonsterTest()
    {
        // These must be defined before Begin. Monster 2003 has a base attack of weight 0 and a
        // disabled second one, and effect 770 is the slowdown that the test on spreading hands
        // from one monster to another.
        Define(R"({"graphic_defines": [{"id": 1509, "graphic": "stars", "type": 1, "v": 1},
            {"id": 1322, "graphic": "puff", "type": 1, "v": 1}, {"id": 3025, "graphic": "rock", "type": 1, "v": 1}],
            "attack_defines": [{"id": 3102, "target": "front", "cooldown": 3,
                "animations": [{"type": "melee_attack", "damage_frame": 5, "end_frame": 9}]}],
            "monster_defines": [{"id": 2003, "graphic_id": 20002, "attack_id": 3101,
                "properties": {"attacks": [{"attack_id": 3102, "enabled": false}], "base_attack_weight": 0}}],
            "effect_key_defines": [{"effect_key_id": 4, "key": "monster_speed_reduce", "param_names": "amount",
                "properties": {"negative": true}},
                {"effect_key_id": 5, "key": "increase_tagged_monster_damage_from_tagged_source",
                    "param_names": "amount,str montag,str herotag"},
                {"effect_key_id": 3, "key": "spread_monster_effect", "param_names": "range,int effect_id"}],
            "effect_defines": [{"id": 770, "effect_keys": [{"effect_string": "monster_speed_reduce,10"}]}]})");
        Begin({});
    }

    Area& GetArea() const { return Party().Controller()->GetArea(); }

    // One of 100 health that has walked in.
    Monster& Come(
        const std::function<void(MonsterDef&)>& change = {}, Vector2 place = {1200, 500}, std::int32_t id = 2001)
    {
        // The change edits the definition the monster is made from, so a test can give it a second
        // range of health or another death without more JSON.
        return CallMonster(Party(), {.At = place, .ID = id, .Change = change});
    }
    static DamageResult Hit(Monster& monster, Quad damage, std::int32_t hits = 1)
    {
        // No hero is named, so nothing that depends on the attacker takes part. The number of hits
        // matters to the kinds of health that count blows, and 0 stands for damage over time.
        return monster.DamageMonster(damage, MonsterDamageCategory::DPS, nullptr, {.NumUniqueHits = hits});
    }
};

}

// Others leave a monster alone that is doomed already.
TEST_F(MonsterTest, KnowsTheDamageThatIsOnItsWay)
{
    Monster& monster = Come();
    MonsterTarget& target = monster.TargetReference();
    const auto available = [&] { return monster.AvailableForDamage(MonsterDamageCategory::DPS); };
    // No time limit is given here, so this token stays until it is taken back. 60 of 100 leaves
    // the monster worth attacking.
    const Ref<QueuedDamageToken> first = target.QueueDamage(60, 1, nullptr, {}, nullptr);
    EXPECT_TRUE(available());
    // Together 120 are on their way to 100 health, which dooms the monster until this token runs
    // out after 0.5 seconds.
    const Ref<QueuedDamageToken> second = target.QueueDamage(60, 1, nullptr, 0.5, nullptr);
    EXPECT_FALSE(available());
    Run(0.6);
    EXPECT_TRUE(available()) << "the second was dropped in time";
    // A token that ran out is refused, so its 60 can't be subtracted a second time; the sum ends
    // at exactly 0 once the first is taken back.
    EXPECT_FALSE(target.UnqueueDamage(second));
    EXPECT_TRUE(target.UnqueueDamage(first));
    EXPECT_EQ(target.QueuedDamage(), Quad());
}

TEST_F(MonsterTest, DiesAndLeavesItsTargetsWithoutIt)
{
    Monster& monster = Come();
    // The reference keeps the target object itself beyond the monster's death, as an attack under
    // way would.
    const Ref<MonsterTarget> target = &monster.TargetReference();
    EXPECT_FALSE(Hit(monster, 99).Killed);
    EXPECT_TRUE(monster.IsAlive());
    EXPECT_TRUE(Hit(monster, 1).Killed);
    EXPECT_FALSE(monster.IsAlive());
    EXPECT_EQ(std::ranges::count(GetArea().ActiveMonsters(), &monster, &Ref<Monster>::Get), 0);

    Monster& next = Come();
    // The rest proves something only if both lives share one object: the old target must then tell
    // them apart by more than the address.
    ASSERT_EQ(&next, &monster) << "the pool lends it again";
    EXPECT_FALSE(target->HasRealMonster());
    // Damage through the old target goes nowhere: there is no token and no hit, and the new
    // monster keeps its 100.
    EXPECT_EQ(target->QueueDamage(1000, 1, nullptr, {}, nullptr), nullptr);
    EXPECT_FALSE(target->Damage(1000, 1, nullptr).Hit);
    EXPECT_EQ(next.Health(), Quad(100));
}

// The health that is left of 100 after 30 damage in 2 hits, by the kind of health.
TEST_F(MonsterTest, LosesHealthByItsKind)
{
    // A new monster for each call, so that no result builds on the damage of the one before.
    const auto left = [this](MonsterHealthType type, std::int32_t segments, std::int32_t hits = 2) {
        Monster& monster = Come([=](MonsterDef& def) {
            def.HealthRanges.front().HealthType = type;
            def.HealthRanges.front().ArmorChunks = segments;
        });
        Hit(monster, 30, hits);
        return monster.Health();
    };
    EXPECT_EQ(left(MonsterHealthType::Normal, 0), Quad(70));
    // Here a hit costs 1 whatever its damage: 100 - 2 = 98.
    EXPECT_EQ(left(MonsterHealthType::HitsBased, 0), Quad(98));
    // Ten segments are worth 10 each, so two hits take 20. With two segments, as in the next line,
    // each is worth 50 and 30 damage breaks none.
    EXPECT_EQ(left(MonsterHealthType::ArmorBased, 10), Quad(80)) << "each hit breaks a segment";
    EXPECT_EQ(left(MonsterHealthType::ArmorBased, 2), Quad(100)) << "too weak for one";
    EXPECT_EQ(left(MonsterHealthType::ArmorBased, 10, 0), Quad(100)) << "damage over time breaks nothing";
    EXPECT_EQ(left(MonsterHealthType::Favor, 0), Quad(100));
}

TEST_F(MonsterTest, BeginsTheNextRangeOfHealthWhole)
{
    Monster& monster = Come([](MonsterDef& def) { def.HealthRanges.push_back(def.HealthRanges.front()); });
    // The blow stops at the end of the first range: the 900 left over are lost and don't reach the
    // second, which starts at its full 100.
    EXPECT_FALSE(Hit(monster, 1000).Killed);
    EXPECT_EQ(monster.CurrentHealthRangeIndex(), 1);
    EXPECT_EQ(monster.Health(), Quad(100));
    EXPECT_TRUE(Hit(monster, 1000).Killed);
}

// Each range has a bar of its own, on which the marks of effects stand.
TEST_F(MonsterTest, TakesItsMarksToTheNextBar)
{
    // Drawing has to be on before the monster comes, or it would have no bar to put marks on.
    Party().ClearHeadlessGameMode(true);
    Monster& monster = Come([](MonsterDef& def) { def.HealthRanges.push_back(def.HealthRanges.front()); });
    OverlayDef mark;
    mark.GraphicID = 1322;
    const engine::Drawable& overlay = monster.AddOverlay(mark);
    // Kept for comparing addresses alone; after the blow it must not be followed, since the
    // monster has gone over to another bar.
    const MonsterHealthBar* const first = monster.HealthBar();
    Hit(monster, 1000);
    EXPECT_NE(monster.HealthBar(), first);
    // The same overlay object is hung under the new bar, so a caller's reference to it outlasts
    // the change of range.
    EXPECT_EQ(overlay.Parent()->Parent(), monster.HealthBar());
}

TEST_F(MonsterTest, TellsItsHealthOnEachBar)
{
    Party().ClearHeadlessGameMode(true);
    UserOptions::Instance().EnemyInfoAlwaysOn = true;
    Monster& monster = Come([](MonsterDef& def) { def.HealthRanges.push_back(def.HealthRanges.front()); });
    Hit(monster, 1); // a full bar is hidden
    Run(1);
    // The height of the texts serves as the measure of which details are shown. It is taken on the
    // first bar and must be the same on the second, which has to learn of the option for itself.
    const float height = monster.HealthBar()->TextsOnScreen().height;
    Hit(monster, 1000);
    Run(1);
    EXPECT_EQ(monster.HealthBar()->TextsOnScreen().height, height);
}

// A gamepad's trigger shows the details of all monsters and hides them again.
TEST_F(MonsterTest, KeepsDetailsThatAreAlwaysOn)
{
    Party().ClearHeadlessGameMode(true);
    UserOptions::Instance().EnemyInfoAlwaysOn = true;
    Monster& monster = Come();
    Hit(monster, 1);
    Run(1);
    // Measured before the trigger is pressed and let go. Hiding must go back to what the option
    // asks for, not to a bar without texts.
    const float height = monster.HealthBar()->TextsOnScreen().height;
    GetArea().ShowMonsterTags();
    GetArea().HideMonsterTags();
    Run(1);
    EXPECT_EQ(monster.HealthBar()->TextsOnScreen().height, height);
}

TEST_F(MonsterTest, ShowsNoBarWhileOneHidesIt)
{
    Party().ClearHeadlessGameMode(true);
    Monster& monster = Come();
    // The symbol names who hides the bar, and the same one is given again to lift it.
    monster.SetHealthBarInvisible("test"_sym, true);
    // An untouched monster shows no bar anyway, so without this scratch the two widths would tell
    // nothing.
    Hit(monster, 1);
    Run(0.1);
    const float hidden = monster.HealthBar()->GetBounds().width;
    monster.SetHealthBarInvisible("test"_sym, false);
    EXPECT_LT(hidden, monster.HealthBar()->GetBounds().width);
}

// One frame for each tenth of the amount.
TEST_F(MonsterTest, ShowsHowStrongAnEffectIs)
{
    Party().ClearHeadlessGameMode(true);
    Monster& monster = Come();
    // With manual stacking and no trigger the test alone sets the height of the stack. The amount
    // is 35 for each stack, on a range of 0 to 100.
    const auto effect = New<Effect>(Party().Controller(), New<SimpleEffectSource>("test"),
        EffectDef::GetEffectDefFromString("monster_speed_reduce,35",
            *Json::Parse(R"({"active_graphic_id": 20003, "active_graphic_amount_frame_range": "0,100",
                "max_stacks": 3, "manual_stacking": true, "stacks_on_trigger": "never"})")),
        &monster);
    effect->CheckRequirementsAndApply();
    OverlayDef looks;
    looks.GraphicID = 20003;
    // The false asks for an existing overlay without making one.
    const auto frame = [&] { return monster.GetOverlay(looks, false)->Graphic().CurrentFrame(); };
    EffectStacks& stacks = *effect->BaseEffectKey().Stacks();
    stacks.SetStackCount(1);
    // 35 falls into the fourth tenth, which is frame 3 counted from 0. Two stacks make 70 and
    // frame 7.
    EXPECT_EQ(frame(), 3);
    stacks.SetStackCount(2);
    EXPECT_EQ(frame(), 7);
    // Counting again must start from the present stack and not fall back to one, which would show
    // frame 3.
    GetArea().UpdateMonsterOverlayCounts(); // a hero's effects may stack higher now
    EXPECT_EQ(frame(), 7);
    effect->UnApplyDestroy();
}

// However high it is stacked, and also if the effect may return.
TEST_F(MonsterTest, LosesTheMarkOfAnEffectThatPauses)
{
    Party().ClearHeadlessGameMode(true);
    Monster& monster = Come();
    const auto effect = New<Effect>(Party().Controller(), New<SimpleEffectSource>("test"),
        EffectDef::GetEffectDefFromString("monster_speed_reduce,35",
            *Json::Parse(R"({"active_graphic_id": 20003, "max_stacks": 3, "manual_stacking": true,
                "stacks_on_trigger": "never"})")),
        &monster);
    effect->CheckRequirementsAndApply();
    OverlayDef looks;
    looks.GraphicID = 20003;
    // At the highest stack, so that a removal that took off one stack at a time would leave the
    // mark standing.
    effect->BaseEffectKey().Stacks()->SetStackCount(3);
    EXPECT_TRUE(monster.GetOverlay(looks, false));
    // The effect isn't destroyed here and could be applied again, yet its mark has to go at once.
    // UnApplyDestroy ends it for good afterwards.
    effect->UnApply(UnapplyReason::MayReturn);
    EXPECT_FALSE(monster.GetOverlay(looks, false));
    effect->UnApplyDestroy();
}

// A bar of an earlier life would show a definition that is gone.
TEST_F(MonsterTest, HasNoBarWhileNothingIsDrawn)
{
    Party().ClearHeadlessGameMode(true);
    Monster& monster = Come();
    EXPECT_TRUE(monster.HealthBar());
    // Sends the object back to the pool with a bar that was made while drawing was on.
    Hit(monster, 1000);
    // Drawing is off after this call in spite of its argument, as the missing bar below shows.
    Party().SetHeadlessGameMode(false);
    // Only the same object could still carry the old bar, so another one would make the check
    // empty.
    ASSERT_EQ(&Come(), &monster);
    EXPECT_FALSE(monster.HealthBar());
}

// Effects on the area are effects on each monster, also on those that come later. Those on the speed of attacks count
// twice.
TEST_F(MonsterTest, FeelsWhatActsOnTheArea)
{
    const auto source = New<SimpleEffectSource>("test");
    // Holds the effects until the end and in the order of the calls, on which the index 1 for the
    // health effect depends.
    std::vector<Ref<Effect>> effects;
    const auto apply = [&](std::string_view text, IEffectOwner& target) {
        effects.push_back(New<Effect>(Party().Controller(), source, EffectDef::GetEffectDefFromString(text), &target));
        effects.back()->CheckRequirementsAndApply();
    };
    // Both act on the area before any monster of this test is there, so the one that comes next
    // has to pick them up on arrival: 100 health becomes 150.
    apply("monster_attack_speed_increase,50", GetArea());
    apply("monster_health_increase_dynamic,50", GetArea());
    Monster& monster = Come();
    EXPECT_EQ(monster.MaxHealth(), Quad(150));
    apply("monster_attack_speed_increase,100", monster);
    const float before = monster.AttackCooldownTimer();
    Run(1);
    // In one second the cooldown runs down by 4.5: the area's 50 % counts twice, 1.5 * 1.5 = 2.25,
    // and the monster's own 100 % doubles that once.
    EXPECT_NEAR(before - monster.AttackCooldownTimer(), 1.5 * 1.5 * 2, 0.01);

    Monster& wounded = Come([](MonsterDef& def) { def.StartingHealthPercent = 0.4; });
    // While the area's effect holds, this one has the full 150 in spite of its 0.4. Afterwards it
    // must not drop to a mere remnant when the effect ends.
    EXPECT_EQ(wounded.Health(), Quad(150));
    effects[1]->UnApply();
    EXPECT_GT(wounded.Health(), Quad(10));
    for (Effect* effect : effects)
        effect->UnApplyDestroy();
}

// A number of seconds for each pause between attacks, which starts from 0: a factor would never change it.
TEST_F(MonsterTest, WaitsLongerOrShorterBetweenAttacks)
{
    // ReevaluateAttacks sets a new pause, which is read before any time passes. Without that call
    // the timer would still show a pause set under earlier effects.
    const auto pause = [](Monster& monster) {
        monster.ReevaluateAttacks();
        return monster.AttackCooldownTimer();
    };
    // Taken from a monster without effects, so the test doesn't depend on the cooldown in the
    // definition.
    const float usual = pause(Come());
    const auto source = New<SimpleEffectSource>("test");
    const auto apply = [&](std::string_view text, IEffectOwner& target) {
        const auto effect = New<Effect>(Party().Controller(), source, EffectDef::GetEffectDefFromString(text), &target);
        effect->CheckRequirementsAndApply();
        return effect;
    };
    const Ref<Effect> onAll = apply("monster_attack_timer_increase,2", GetArea());
    Monster& monster = Come();
    EXPECT_FLOAT_EQ(pause(monster), usual + 2);
    // The seconds of the area and of the monster add up: 2 - 3 = -1. With both effects gone the
    // pause is the usual one again, so nothing is left behind in the monster.
    const Ref<Effect> onOne = apply("monster_attack_timer_increase,-3", monster);
    EXPECT_FLOAT_EQ(pause(monster), usual - 1);
    onAll->UnApplyDestroy();
    onOne->UnApplyDestroy();
    EXPECT_FLOAT_EQ(pause(monster), usual);
}

// One bar that is to be filled to 40 %, two of which the last is.
TEST_F(MonsterTest, StartsWithAPartOfItsHealth)
{
    // An ordinary monster has 0.4 of its maximum. A boss has two bars, one full and one at 0.4,
    // which makes (1 + 0.4) / 2 = 0.7.
    for (const auto& [boss, share] : {std::pair(false, 0.4), std::pair(true, 0.7)}) {
        Monster& monster = Come([boss = boss](MonsterDef& def) {
            def.Boss = boss;
            def.StartingHealthPercent = 0.4;
        });
        EXPECT_NEAR(static_cast<double>(monster.Health() / monster.MaxHealth()), share, 1e-9);
    }
}

TEST_F(MonsterTest, WalksAsFastAsEffectsLetIt)
{
    // Monsters walk towards smaller x, so the way of one second comes out positive.
    const auto walked = [this](Monster& monster) {
        const float from = monster.X();
        Run(1);
        return from - monster.X();
    };
    Monster& monster = Come();
    // It stands behind the measured one, which would otherwise be the last and change its pace.
    Come({}, {1400, 500}); // the last one hurries
    Run(0.2);
    const float before = walked(monster);
    const Ref<Effect> slow = New<Effect>(Party().Controller(), New<SimpleEffectSource>("test"),
        EffectDef::GetEffectDefFromString("monster_speed_reduce,50"), &monster);
    slow->CheckRequirementsAndApply();
    // Ratios are compared, so the test holds for any walking speed in the definition. The margin
    // of 0.08 allows for uneven steps.
    EXPECT_NEAR(walked(monster) / before, 0.5, 0.08);
    slow->UnApplyDestroy();
    EXPECT_NEAR(walked(monster) / before, 1, 0.08);
}

TEST_F(MonsterTest, FearsSomeHeroes)
{
    Monster& monster = Come();
    // Both heroes strike the same monster for 10, so the final amounts differ by who strikes
    // alone. The 25 taken in all leave it alive.
    const auto taken = [&](std::int32_t hero) {
        return monster.DamageMonster(10, MonsterDamageCategory::DPS, &GetHero(hero), {.NumUniqueHits = 1}).FinalAmount;
    };
    // The effect sits on the monster and asks for two tags: beast for the one who is hit and dwarf
    // for the one who strikes. Hero 1003 fits, so 10 becomes 15; hero 1001 doesn't and stays at
    // 10.
    const Ref<Effect> fear = New<Effect>(Party().Controller(), New<SimpleEffectSource>("test"),
        EffectDef::GetEffectDefFromString("increase_tagged_monster_damage_from_tagged_source,50,beast,dwarf"),
        &monster);
    fear->CheckRequirementsAndApply();
    EXPECT_EQ(taken(1003), Quad(15));
    EXPECT_EQ(taken(1001), Quad(10));
    fear->UnApplyDestroy();
}

// Some heroes earn more with their last blow.
TEST_F(MonsterTest, LeavesGoldToWhoKillsIt)
{
    // Measures what one kill adds to the campaign's gold. The short run after the blow gives the
    // reward time to arrive.
    const auto gold = [this] {
        const Quad before = Party().GetActiveCampaignData().Gold();
        Monster& monster = Come([](MonsterDef& def) { def.Gold = 100; });
        monster.DamageMonster(1000, MonsterDamageCategory::DPS, &GetHero(1001), {.NumUniqueHits = 1});
        Run(0.2);
        return Party().GetActiveCampaignData().Gold() - before;
    };
    const Quad usual = gold();
    EXPECT_GT(usual, Quad());
    const Ref<Effect> greed = New<Effect>(Party().Controller(), &GetHero(1001),
        EffectDef::GetEffectDefFromString("hero_kills_gold_mult,50"), &GetHero(1001));
    // Set before the requirements are checked, so the effect holds without its hero being active
    // in the formation.
    greed->RequiresActiveOwner = false;
    greed->CheckRequirementsAndApply();
    // Compared with the measured amount and not with the 100 of the definition, so other factors
    // on gold don't matter; 50 % more is 1.5 times.
    EXPECT_EQ(gold(), usual * 1.5);
    greed->UnApplyDestroy();
}

TEST_F(MonsterTest, WalksUntilItIsStunned)
{
    Monster& monster = Come();
    Run(1);
    const float walked = monster.X();
    EXPECT_LT(walked, 1200);
    EXPECT_TRUE(monster.Stun(2, {}, true, nullptr, true));
    // The stun is turned down but still raises the stack to 2, and it doesn't cut short the 2
    // seconds of the first.
    EXPECT_FALSE(monster.Stun(1, {}, true, nullptr, true)) << "shorter than what is left";
    EXPECT_EQ(monster.StunStacks(), 2);
    Run(1.5);
    EXPECT_EQ(monster.X(), walked);
    // 3 seconds have passed after this, so the stun of 2 is over and the monster has had about a
    // second to walk on.
    Run(1.5);
    EXPECT_LT(monster.X(), walked);
    EXPECT_EQ(monster.StunStacks(), 0);
}

// One that is sent somewhere gets there, also when the window changes on its way.
TEST_F(MonsterTest, KeepsItsWay)
{
    Monster& monster = Come();
    int arrived = 0;
    monster.WalkTo({1000, 700}, Bind(&monster, [&arrived] { ++arrived; }), {}, "walk"_sym);
    Run(0.2);
    // Stands for the change of the window. The new spawn position must neither replace the goal of
    // the walk nor count as an arrival.
    monster.UpdateSpawnPosition({1700, 500});
    EXPECT_EQ(arrived, 0);
    // Gives it up to 10 seconds and stops at the first arrival, so the test doesn't rest on an
    // exact walking time.
    for (int i = 0; i < 100 && arrived == 0; ++i)
        Run(0.1);
    EXPECT_EQ(arrived, 1);
    EXPECT_NEAR(monster.Y(), 700, 5);
}

// Disabled attacks don't make it look for others, but in a list with one that is enabled they count.
TEST_F(MonsterTest, PicksByWeight)
{
    Monster& monster = Come({}, {1200, 500}, 2003);
    ASSERT_TRUE(monster.CurrentAttack());
    // The base attack has weight 0, so the choice falls on 3102 although that one is marked as
    // disabled.
    EXPECT_EQ(monster.CurrentAttack()->ID, 3102);
}

// An effect that spreads after the monster's death still belongs to its hero.
TEST_F(MonsterTest, SpreadsEffectsOfTheirHero)
{
    Monster& monster = Come();
    // Both stand at the same place, well within the range of 10 that the effect spreads over.
    Monster& near = Come();
    const auto source = New<SimpleEffectSource>("test");
    Hero& hero = GetHero(1001);
    std::vector<Ref<Effect>> effects;
    // The first effect is the slowdown to be handed on, the second tells the monster to spread
    // effect 770 when it dies. The cast gives both entries of the list one type.
    for (EffectDef* def : {OstvarsGameDataSet::Instance().GetEffectDefByID(770),
             static_cast<EffectDef*>(EffectDef::GetEffectDefFromString("spread_monster_effect,10,770"))}) {
        effects.push_back(New<Effect>(Party().Controller(), source, def, &monster));
        // The owner differs from the source here, so the check below can tell whether the spread
        // copy was given the hero.
        effects.back()->SetOwner(&hero);
        effects.back()->RequiresActiveOwner = false;
        effects.back()->CheckRequirementsAndApply();
    }
    Hit(monster, 1000);
    // Parents are left out, so only an effect on this monster itself is found and none that it
    // feels through the area.
    const EffectKey* const spread = near.EffectKeys()
                                        .GetEffectsByKey("monster_speed_reduce"_sym, ParentMode::DontIncludeParents)
                                        .FirstOrDefault();
    ASSERT_TRUE(spread);
    EXPECT_EQ(spread->ParentEffect().Owner(), &hero);
    for (Effect* effect : effects)
        effect->UnApplyDestroy();
}

TEST_F(MonsterTest, RisesAsOftenAsItMay)
{
    Monster& monster = Come([](MonsterDef& def) { def.RespawnCount = 2; });
    for (int respawned = 1; respawned <= 2; ++respawned) {
        // Each blow ends a whole life, and the monster is up again before Hit returns, with no
        // time passing. The third finds both returns used up.
        Hit(monster, 1000);
        EXPECT_TRUE(monster.IsAlive());
        EXPECT_EQ(monster.TimesRespawned, respawned);
    }
    Hit(monster, 1000);
    EXPECT_FALSE(monster.IsAlive());
}

TEST_F(MonsterTest, RisesFromTheDead)
{
    // Once with no death animation named and once with one, since the return must not depend on
    // how the body falls.
    for (const Symbol death : {Symbol(), "simple_animation"_sym}) {
        Monster& monster = Come([death](MonsterDef& def) {
            def.UndeadRespawnTime = 0.5;
            def.DeathAnimation = death;
        });
        // Twice, so that a first return can't use up the second. The reference stays good
        // throughout, because a monster waiting to rise isn't given back to the pool.
        for (int times = 1; times <= 2; ++times) {
            Hit(monster, 1000);
            EXPECT_FALSE(monster.IsAlive());
            Run(2.5); // some collapse first
            ASSERT_TRUE(monster.IsAlive()) << death.Text() << ", " << times;
            EXPECT_EQ(monster.Health(), Quad(100));
        }
    }
}

TEST_F(MonsterTest, LeavesHoweverItDies)
{
    // Goes through the registered handlers themselves, so a new kind of death is tested here
    // without being added to a list.
    for (const auto& [name, type] : MonsterSpecialTypes<MonsterDeathAnimationHandler>::Instance().All()) {
        Monster& monster = Come([name = name](MonsterDef& def) {
            def.DeathAnimation = name;
            def.DeathAnimationDetails = *Json::Parse(R"({"morivex_move_speed": 1000})");
            def.CountsForQuests = false;
        });
        // Becomes empty when this life ends, even if the object is lent again. A plain pointer
        // couldn't show that.
        const Weak<Monster> life = &monster;
        Hit(monster, 1000);
        EXPECT_FALSE(monster.IsAlive()) << name.Text();
        // A stun that lands on a dead monster must not hold up its death animation and keep it in
        // the area.
        monster.Stun(1, {}, true, nullptr, true); // by the blow that killed it
        Run(8);
        EXPECT_FALSE(life) << name.Text();
        // Clears the field for the next kind of death. The copy is needed because
        // DeactivateMonster changes the list that is walked.
        for (const Ref<Monster>& other : std::vector(GetArea().ActiveMonsters())) // before they get through
            GetArea().DeactivateMonster(*other);
    }
}

TEST_F(MonsterTest, LeavesWithoutThePictureOfItsDeath)
{
    Party().ClearHeadlessGameMode(true);
    // Held weakly from the start, as a strong reference would itself keep the monster from going.
    // Drawing is on, so the death has a real picture to play and to end.
    const Weak<Monster> life = &Come([](MonsterDef& def) { def.DeathAnimation = "teleport"_sym; });
    Hit(*life, 1000);
    Run(5);
    EXPECT_FALSE(life);
}

// One falls, two of its kind come; they don't bring others.
TEST_F(MonsterTest, BringsOthersWhenItDies)
{
    Monster& monster
        = Come([](MonsterDef& def) { def.SpawnsOnDeath = *Json::Parse(R"({"monster_id": 2002, "count": 2})"); });
    // Counts by the id of the definition, as the test has no references to the newcomers.
    const auto count = [this] {
        return std::ranges::count(GetArea().ActiveMonsters(), 2002, [](const Monster* one) { return one->Def().ID; });
    };
    EXPECT_EQ(count(), 0);
    Hit(monster, 1000);
    // They are there as soon as the blow is done, without time passing, since no delay is given.
    EXPECT_EQ(count(), 2);
}

// Their parent's object is another monster by then.
TEST_F(MonsterTest, IsFollowedAfterATime)
{
    Monster& dead = Come(
        [](MonsterDef& def) {
            def.SpawnsOnDeath = *Json::Parse(R"({"monster_id": 2002, "delay": true, "delay_time": 1})");
            def.PowerBoosts = true;
            // Without speed it dies where it was put, so x 1100 is a fixed place to compare with.
            def.Speed = 0;
        },
        {1100, 450});
    dead.StartPowerBoosting();
    dead.SetBossPowerBoostStacks(3);
    Hit(dead, 1000);
    // Hands the object back at once and without looking for new spawns, so that the next monster
    // gets it while the follower is still due.
    GetArea().DeactivateMonster(dead, {.CheckNewSpawns = false});
    EXPECT_EQ(&Come({}, {1500, 600}), &dead) << "it is lent again";
    // Longer than the delay of 1 second, which began with the blow.
    Run(1.2);
    const auto& monsters = GetArea().ActiveMonsters();
    const auto found = std::ranges::find(monsters, 2002, [](const Monster* one) { return one->Def().ID; });
    ASSERT_NE(found, monsters.end());
    // The monster that now has the object came at x 1500, so a follower placed by its parent's
    // pointer would be far outside this margin.
    EXPECT_NEAR((*found)->X(), 1100, 100);
    EXPECT_TRUE((*found)->Def().PowerBoosts);
    // The parent's 3 stacks and one more, kept from before its object was lent again.
    EXPECT_EQ((*found)->BossPowerBoostStacks(), 4);
}

TEST_F(MonsterTest, StopsAtWhatStandsInItsWay)
{
    // The footprint is relative to the position, so the obstacle covers x 850 to 950 and y 450 to
    // 550, right across the way of a monster that walks at y 500.
    Come(
        [](MonsterDef& def) {
            def.StaticMonster = true;
            def.StaticPosition = {900, 500};
            def.Passable = false;
            def.Footprint = {-50, -50, 100, 100};
        },
        {900, 500});
    Monster& monster = Come();
    Run(10);
    // It may get in over the right edge at 950, but 10 seconds must not bring it out at the left
    // one.
    EXPECT_GE(monster.X(), 850);
    EXPECT_LT(monster.X(), 950);
}

// The flash is lent by a pool, and comes back when it has been seen.
TEST_F(BattleParty, LosesTheFlashOfABlowWithTheScreen)
{
    // The battle has to be watched, as the flash hangs in the character layer of its screen.
    Begin({.watched = true});
    Area& area = Party().Controller()->GetArea();
    Monster& monster = *area.ActivateMonster(area.GetAreaLevel()->CreateMonsterDef(2001), nullptr, {1200, 500}, true);
    // Counts the living objects of the class, which shows whether a flash that left the screen is
    // still held somewhere.
    const auto flashes = [] { return base::Object::Count<MeleeHit>(); };
    monster.TargetReference().AddHitEffect();
    EXPECT_EQ(flashes(), 1u);
    Party().Screen()->CharacterLayer().RemoveAllChildren();
    // Lets go of objects that nothing holds any more, so the count after it shows real leftovers.
    base::Object::Sweep();
    EXPECT_EQ(flashes(), 0u);
}

// Its only attack is taken away for 2 seconds each time.
TEST_F(BattleParty, LetsAMonsterAttackAgainWhenItMay)
{
    // Defined before Begin, so that the monster comes with this attack in place of the usual one.
    Define(R"({"attack_defines": [{"id": 3101, "cooldown": 1,
        "animations": [{"type": "melee_attack", "damage_frame": 5, "remove_from_available": {"for_time": 2}}]}]})");
    Begin({.heroes = {{.id = 1001}}});
    // So much health that the hero can't kill it within the 10 seconds.
    const Monster& monster = CallMonster(Party(), {.Health = 1e6, .At = {700, 500}});
    Run(10);
    // The number rises with each attack. If the attack never came back after the first removal, it
    // would stop short of this.
    EXPECT_GT(monster.CurrentAttackID(), 2);
}

// A blow is played to its end, also when the next one is for somebody else.
TEST_F(BattleParty, EndsItsBlowBeforeItLooksForOthers)
{
    Define(R"({"attack_defines": [{"id": 3101, "cooldown": 3,
        "animations": [{"type": "melee_attack", "damage_frame": 5, "reset_targets_after_each_attack": true}]}]})");
    Begin({.heroes = {{.id = 1001}}});
    const Monster& monster = CallMonster(Party(), {.Health = 1e6, .At = {700, 500}});
    // Waits up to 10 seconds for the blow to land, which is when the targets are reset.
    for (int pass = 0; pass < 100 && !monster.HasAttacked(); ++pass)
        Run(0.1);
    const float place = monster.X();
    Run(0.2);
    // The animation has to go on after its damage frame although the monster has no target now.
    // Staying in place over the next second shows that it didn't set off for another one.
    EXPECT_EQ(monster.CurrentAnimationName(), "attack"_sym);
    Run(1);
    EXPECT_EQ(monster.X(), place);
}

// A taunt in the middle of a blow counts for the next one, and only for that: abilities count how often monsters are
// turned away.
TEST_F(BattleParty, TurnsToItsTaunterAfterTheBlow)
{
    // The comparison adds 1 for the watched monster and 0 for others, so strangers that are turned
    // away don't disturb the count.
    struct Counter : base::Object {
        void TurnedAway(ActiveCampaignData&, Monster& one, const Set<std::int32_t>&) { count += &one == monster; }
        const Monster* monster = nullptr;
        int count = 0;
    } counter;
    UseDemoContent(); // both heroes stand in front
    Define(R"({"effect_key_defines": [{"effect_key_id": 9001, "key": "reverse_taunt", "param_names": "amount"}]})");
    Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    Monster& monster = CallMonster(Party(), {.Health = 1e6, .At = {700, 500}});
    const auto target = [&] { return monster.CurrentAttackTargets().FirstTarget()->GetHero()->Def().ID; };
    // Steps in tenths of a second until the attack animation plays, so that the taunt below falls
    // into the middle of a blow.
    for (int pass = 0; pass < 100 && monster.CurrentAnimationName() != "attack"_sym; ++pass)
        Run(0.1);
    // Which hero is struck first is left open; the other one becomes the taunter, so the taunt
    // asks for a real change.
    const std::int32_t first = target(), other = first == 1001 ? 1002 : 1001;
    // The hero who is being attacked gets the effect, since the event tells of monsters turned
    // away from such a hero.
    Apply(GetHero(first), "reverse_taunt,1");
    counter.monster = &monster;
    Party().Events().MonsterReverseTaunted.Add(Bind<&Counter::TurnedAway>(&counter));
    monster.Taunt(other);
    // The blow under way keeps its target. After 3 seconds it is over and the taunter is the
    // target.
    EXPECT_EQ(target(), first);
    Run(3);
    EXPECT_EQ(target(), other);
    const std::int32_t blows = monster.CurrentAttackID();
    Run(20);
    // Several more blows have to happen, or a count of 1 would prove little: a taunt that was
    // applied anew with each blow would raise it further.
    EXPECT_GT(monster.CurrentAttackID(), blows + 2);
    EXPECT_EQ(counter.count, 1);
}
