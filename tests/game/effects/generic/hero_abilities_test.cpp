// Abilities that belong to no single hero.
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/every_attack_handler.h"
#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"
#include "game/effects/generic/revive_with_effect_handler.h"
#include "game/effects/generic/save_throw_info.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

class HeroAbilities : public BattleParty
{
protected:
    // The default makes this usable by TEST_F as it stands; WatchedHeroAbilities passes true.
    // Definition 770 is the disease that spreads in DiseaseSpreadsToNeighbours.
    explicit HeroAbilities(bool watched = false)
    {
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
            "effect_defines": [{"id": 770, "effect_keys": [{"effect_string": "disease,1"}]}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003}}, .watched = watched});
    }

    Area& GetArea() const { return Party().Controller()->GetArea(); }

    // One that nobody kills.
    Monster& Come() const { return CallMonster(Party(), {.Health = 1e9, .Stands = true}); }
    Ref<Effect> Grant(const char* text) { return Apply(GetHero(1001), *Json::Parse(text)); }
};

// Some keep still while the party plays in the background.
struct WatchedHeroAbilities : HeroAbilities {
    WatchedHeroAbilities() : HeroAbilities(true) { }
};

}

TEST_F(HeroAbilities, TauntsWithItsAttacks)
{
    Monster& monster = Come();
    // Even an amount of 100 doesn't make base attacks taunt. That takes the flag in the second
    // effect, which gets the same 8 seconds.
    const Ref<Effect> careful = Grant(R"({"effect_string": "taunt,100"})");
    Run(8);
    EXPECT_FALSE(monster.IsTaunted());
    careful->UnApplyDestroy();
    const Ref<Effect> bold = Grant(R"({"effect_string": "taunt,100", "base_attack_taunts": true})");
    Run(8);
    EXPECT_TRUE(monster.IsTaunted());
    bold->UnApplyDestroy();
}

TEST_F(HeroAbilities, DiseaseSpreadsToNeighbours)
{
    const Ref<Effect> effect
        = Grant(R"({"effect_string": "spread_effect", "monster_ids": [2001], "time": 1, "effect_id": 770})");
    // Counts the heroes who have the disease, each adding 0 or 1.
    const auto ill = [this] {
        int count = 0;
        for (const std::int32_t id : {1001, 1002, 1003})
            count += GetHero(id).CheckHasEffect("disease"_sym, false);
        return count;
    };
    Monster& monster = Come();
    EXPECT_EQ(ill(), 0);
    const Ref<AttackDef> bite = New<AttackDef>();
    // The attack is reported by hand and infects just the hero it names. The others can catch the
    // disease only from him, as time passes.
    Party().Events().FireHeroAttacked(GetHero(1001), monster, *bite, CritInstance());
    EXPECT_EQ(ill(), 1);
    Run(5);
    EXPECT_GT(ill(), 1);
    effect->UnApplyDestroy();
    // Undoing the effect cures those infected by their neighbours too, not only the first.
    EXPECT_EQ(ill(), 0);
}

TEST_F(HeroAbilities, SaveThrowsByStat)
{
    // Chances of 0 and 100 make the outcome certain, so a hundred throws give exactly 0 or 100
    // without depending on luck.
    const auto saves = [this](const char* data) {
        const auto info = New<SaveThrowInfo>(*Json::Parse(data));
        int count = 0;
        for (int i = 0; i < 100; ++i)
            count += info->DoSaveThrow(&GetHero(1001));
        return count;
    };
    EXPECT_EQ(saves(R"({"stat": "str", "stat_chances": [{"max": 1000, "chance": 100}]})"), 100);
    // A limit of -5 lies below the hero's strength, so the first entry is passed over. The entry
    // without `max` takes whatever is left, with a chance of 0.
    EXPECT_EQ(saves(R"({"stat": "str", "stat_chances": [{"max": -5, "chance": 100}, {"chance": 0}]})"), 0);
    EXPECT_EQ(saves(R"({"stat": "str", "stat_base": 1000, "base_chance": 0, "chance": 0})"), 0) << "and it ends";
    // The base lies so far below the stat that a chance of 50 still makes all hundred throws
    // succeed.
    EXPECT_EQ(saves(R"({"stat": "str", "stat_base": -100, "chance": 50})"), 100);
    // Without data and without a hero the throw simply fails.
    EXPECT_FALSE(New<SaveThrowInfo>()->DoSaveThrow(nullptr));
}

TEST_F(HeroAbilities, ActsAtEveryThirdAttack)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "strength,1", "every_num_attacks": 3})");
    auto* const every = effect->BaseEffectKey().GetActiveEffectKeyHandler<EveryAttackHandler>();
    ASSERT_TRUE(every);
    std::string acts;
    // ShouldActivate moves the count on as it answers, so it must be asked once per attack. It
    // says yes at the third call and starts again from there.
    for (int i = 0; i < 6; ++i)
        acts += every->ShouldActivate() ? '!' : '.';
    EXPECT_EQ(acts, "..!..!");
    effect->UnApplyDestroy();
}

TEST_F(HeroAbilities, AttacksLeaveDebuffs)
{
    // `anything` only carries the data. The handler under test is made by hand and reads the
    // attack and the debuffs from this effect in Setup.
    const Ref<Effect> effect = Grant(R"({"effect_string": "anything", "debuffing_attack_ids": [3001],
        "debuff_effects": [{"effect_string": "weakness,5"}]})");
    EffectKey& key = *effect->BaseEffectKey().AllEffectKeys().front();
    const auto handler = New<GenericDebuffOnAttackActiveEffectKeyHandler>();
    handler->Setup(*effect);
    handler->Init(key);
    handler->Add();
    Monster& monster = Come();
    const auto weak = [&monster] {
        return monster.EffectKeys().GetEffectsByKey("weakness"_sym, ParentMode::DontIncludeParents).Count();
    };
    Run(15);
    // Further attacks within the 15 seconds don't pile up more keys; the monster has a single
    // weakness.
    EXPECT_EQ(weak(), 1u);
    handler->Remove();
    // Remove takes the debuff back from the monster, not just from later attacks.
    EXPECT_EQ(weak(), 0u);
    effect->UnApplyDestroy();
}

TEST_F(HeroAbilities, LeaveNoDebuffWhenItsArrivalEndsThem)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "anything",
        "debuff_effects": [{"effect_string": "weakness,5"}, {"effect_string": "slowness,5"}]})");
    // Ends the ability as soon as a key arrives on the monster, while ApplyDebuffsToTarget is
    // still at work on its list of two.
    struct Ender : base::Object {
        void End() const { ability->Remove(); }
        const Ref<GenericDebuffHandler> ability = New<GenericDebuffOnAttackActiveEffectKeyHandler>();
    } ender;
    ender.ability->Setup(*effect);
    ender.ability->Init(*effect->BaseEffectKey().AllEffectKeys().front());
    ender.ability->Add();
    Monster& monster = Come();
    // Bound before the debuffs are applied, so the arrival of the first one already calls Remove.
    // The one just added must go, and the second must not be left behind afterwards.
    monster.EffectKeys().EffectKeyAdded.Add(Bind<&Ender::End>(&ender));
    ender.ability->ApplyDebuffsToTarget(monster, 1);
    for (const Symbol debuff : {"weakness"_sym, "slowness"_sym})
        EXPECT_FALSE(monster.EffectKeys().HasEffect(debuff, ParentMode::DontIncludeParents)) << debuff.Text();
    effect->UnApplyDestroy();
}

TEST_F(HeroAbilities, ShieldsTheInjured)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "grant_temporary_hp_with_cooldown,20", "cooldown": 5,
        "targets": ["all"]})");
    Hero& hero = GetHero(1002);
    Run(2);
    EXPECT_EQ(hero.TemporaryHP(), 0) << "in full health";
    hero.SetHealth(50);
    Run(2);
    EXPECT_EQ(hero.TemporaryHP(), 20);
    // The shield is used up, so a new one would show as 20 again.
    hero.RemoveTempHP(20);
    Run(2);
    EXPECT_EQ(hero.TemporaryHP(), 0) << "not again so soon";
    // Counted from the injury, the checks fall at 2, 4 and 5.9 seconds. With a cooldown of 5 the
    // shield can't return by the second, but must by the third if the first grant came within 0.9
    // seconds.
    Run(1.9);
    EXPECT_EQ(hero.TemporaryHP(), 20) << "in the round in which the cooldown ends";
    effect->UnApplyDestroy();
}

TEST_F(HeroAbilities, PaysForTheLifeOfAnother)
{
    // The bearer of the effect pays 30 percent of health for a hero who gets 50. Both start full,
    // which leaves 0.7 and 0.5.
    const Ref<Effect> effect = Grant(R"({"effect_string": "revive_with_health_transfer",
        "targets": [{"type": "heroes", "hero_ids": [1002, 1003]}],
        "wait_time": 5, "lose_percent": 30, "gain_percent": 50,
        "cooldown_effects": [{"effect_string": "weakness,5"}]})");
    Hero& payer = GetHero(1001);
    Hero& saved = GetHero(1002);
    saved.KillHero(true);
    EXPECT_NEAR(saved.HealthPercent(), 0.5, 0.01);
    EXPECT_NEAR(payer.HealthPercent(), 0.7, 0.01);
    EXPECT_TRUE(saved.CheckHasEffect("weakness"_sym, false));
    // No time has run since the first rescue, so the wait of 5 is still on and this hero stays
    // dead, although he is among the targets.
    GetHero(1003).KillHero(true);
    EXPECT_FALSE(GetHero(1003).Alive()) << "it needs a rest";
    Run(6);
    // The cooldown effect lies on the hero who was saved and ends with the wait, here after 6
    // seconds.
    EXPECT_FALSE(saved.CheckHasEffect("weakness"_sym, false));
    effect->UnApplyDestroy();
}

TEST_F(WatchedHeroAbilities, RevivesAndGrowsStronger)
{
    // `$replace` stands for the effect's own amount, so 2.5e9 becomes the damage bonus. It goes to
    // the bearer, hero 1001, and lasts until the revived hero dies.
    const Ref<Effect> effect = Grant(R"({"effect_string": "revive_with_health_effect,2.5e9", "wait_time": 5,
        "revived_hp": 40, "apply_source_until_death": {"effect_string": "hero_dps_multiplier_mult,$replace"}})");
    Hero& saved = GetHero(1002);
    const auto bonus = [this] { return GetHero(1001).CheckHasEffect("hero_dps_multiplier_mult"_sym, false); };
    saved.KillHero(true);
    // `revived_hp` is a plain number of health points, not a percentage.
    EXPECT_EQ(saved.Health(), 40);
    EXPECT_TRUE(bonus());
    const auto* const djinn
        = ActiveEffectKeyHandler::GetHandler<ReviveWithEffectHandler>(&GetHero(1001), "revive_with_health_effect"_sym);
    EXPECT_NE(djinn->GetDjinnDescription(false).find("Total DPS Buff: 2.50B%"), std::string::npos)
        << djinn->GetDjinnDescription(false);
    EXPECT_NE(djinn->GetDjinnDescription(false).find("Post Stack Bonus: 0%"), std::string::npos);
    const Ref<Effect> more = Grant(R"({"effect_string": "increase_revive_effect_post_stack,100"})");
    // Changed after the grant to show that the description follows the present amount. 2.5 billion
    // times 1 + 300/100 is 10 billion, hence `10.0B%`.
    more->BaseEffectKey().SetEffectAmount(300);
    const std::string text = djinn->GetDjinnDescription(false);
    EXPECT_NE(text.find("Post Stack Bonus: 300%"), std::string::npos) << text;
    EXPECT_NE(text.find("Total DPS Buff: 10.0B%"), std::string::npos) << text;
    more->UnApplyDestroy();
    // The test runs no time, so the wait of 5 isn't over. The second death is final and takes the
    // bonus along.
    saved.KillHero(true);
    EXPECT_FALSE(saved.Alive()) << "it needs a rest";
    EXPECT_FALSE(bonus());
    effect->UnApplyDestroy();
}

TEST_F(HeroAbilities, TimeRunsFasterInQuietTimes)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "time_scale_when_not_attacked,50", "delay": 3})");
    // Compared with the count at the start, because the party may have other sources of its own.
    const auto sources = [this] { return Party().GetTimeScaleSources().Count(); };
    const auto before = sources();
    Run(2);
    EXPECT_EQ(sources(), before);
    // 4 seconds in all, past the delay of 3.
    Run(2);
    EXPECT_EQ(sources(), before + 1);
    const Ref<AttackDef> bite = New<AttackDef>();
    // The attack strikes a hero who doesn't carry the effect, and still ends the quiet for the
    // party. No run follows, so the source must go within the event itself.
    Party().Events().FireHeroAttacked(GetHero(1002), Come(), *bite, CritInstance());
    EXPECT_EQ(sources(), before);
    effect->UnApplyDestroy();
}

TEST_F(HeroAbilities, BroadcastsReachStatistics)
{
    const Ref<Effect> effect = Grant(R"({"effect_string": "update_stat_from_broadcast", "broadcast_name": "news",
        "stat_name": "CrowsShot"})");
    UserStatHandler& stats = UserData::Instance().StatHandler();
    // The later and smaller 5 neither adds to the statistic, which would give 12, nor replaces the
    // 7. The 9 goes by another name and is ignored.
    Party().Events().FireBroadcastStacks("news"_sym, 7);
    Party().Events().FireBroadcastStacks("news"_sym, 5);
    Party().Events().FireBroadcastStacks("others"_sym, 9);
    EXPECT_EQ(stats.CrowsShot, 7);
    effect->UnApplyDestroy();
}
