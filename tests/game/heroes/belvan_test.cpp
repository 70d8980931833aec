/*
 * Checks a hero's strikes, evasion, bombs and a bonus for strong heroes of his city. The first
 * three use the small arena and set off the abilities with attacks and party events, reading the
 * result from health and stack counts. The last builds a party of ten from demo content, in which
 * three heroes are redefined under the IDs that the ability looks for. The strike is played
 * watched and unwatched through one shared method.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Belvan : HeroArena {
    explicit Belvan(bool watched = true)
        : HeroArena("belvan", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    // Stays on the monster until it goes off.
    void PlaceBomb(Monster& monster, const char* effect)
    {
        // The blow of 200 lands first, since a bomb may base its damage on it. The effect is built
        // from the attack's source while the attack is still in use, and FinishedUse comes last.
        HeroAttackInstance& attack = BeginAttack();
        attack.DamageMonsterTarget(&monster.TargetReference(), 200, 1);
        New<Effect>(Party().Controller(), attack.Source(),
            EffectDef::GetEffectDefFromJSONObject(*base::Json::Parse(effect)), &monster)
            ->CheckRequirementsAndApply();
        attack.FinishedUse();
    }
    // Plays both attacks on the same monster, so its health is read anew before each. The
    // neighbour must stay unharmed, and the struck monster must be free to move by itself
    // afterwards.
    void StrikeFromBehind()
    {
        Monster &struck = Come({900, 450}), &other = Come({950, 500});
        for (const std::int32_t attack : {93252, 93253}) {
            const Quad before = struck.Health(), damage = Damage(attack);
            Strike(attack, 8);
            EXPECT_FALSE(hero.Attacking());
            EXPECT_EQ(before - struck.Health(), damage * 2) << "3 - 1, for himself";
        }
        EXPECT_EQ(other.Health(), 1e9);
        EXPECT_FALSE(struck.ManuallyMovingMonster());
    }
};

struct UnseenBelvan : Belvan {
    UnseenBelvan() : Belvan(false) { }
};

// Three heroes of his city among the ten of the demo.
struct Korvenholt : BattleParty {
    // Copies the definitions of the first three heroes, gives the copies the city's IDs and puts
    // them at the head of the party at level 5. The definitions have to exist before Begin creates
    // the heroes.
    Korvenholt()
    {
        UseDemoContent();
        Start start = TenHeroes(40, 3);
        for (std::size_t i = 0; i < city.size(); ++i) {
            Json record = *FindDefinition("hero_defines"_sym, start.heroes[i].id);
            record.Set("id"_sym, city[i]);
            Json tables;
            tables.Set("hero_defines"_sym, Json::List{record});
            Define(tables.Write());
            start.heroes[i] = {.id = city[i], .level = 5};
        }
        Begin(start);
    }

    // IDs given to the three heroes; the last test also goes through them in this order.
    static constexpr std::array city = {60, 8, 7};
};

}

TEST_F(Belvan, StrikesFromBehind)
{
    StrikeFromBehind();
}

TEST_F(UnseenBelvan, StrikesFromBehind)
{
    StrikeFromBehind();
}

TEST_F(Belvan, Evades)
{
    const Ref<Effect> ability = Grant(93250);
    const EffectStacks& stacks = *ability->BaseEffectKey().Stacks();
    const std::int64_t most = hero.Overwhelm();
    // The test needs at least one evasion, and each one costs two stacks.
    ASSERT_GE(most, 2);
    EXPECT_EQ(stacks.StackCount(), most);
    Monster& monster = Come({900, 450});
    // Plays one attack on the hero and tells whether he evaded it. The event before the damage
    // spends two stacks and puts the block on him; the event after it takes the block off again.
    // With fewer than two stacks nothing is spent and no block appears.
    const auto attacked = [&] {
        const std::int64_t before = stacks.StackCount();
        Party().Events().FireHeroAttackedPreDamage(hero, monster, *hero.BaseAttack());
        const bool evades = hero.CheckHasEffect("block_monster_damage"_sym, false);
        EXPECT_EQ(before - stacks.StackCount(), evades ? 2 : 0);
        Party().Events().FireHeroAttacked(hero, monster, *hero.BaseAttack(), {});
        EXPECT_FALSE(hero.CheckHasEffect("block_monster_damage"_sym, false));
        return evades;
    };
    // A full supply lasts for half as many attacks. With 5 stacks, two are evaded and the third
    // finds 1 left, which isn't enough.
    for (std::int64_t i = 0; i < most / 2; ++i)
        EXPECT_TRUE(attacked());
    EXPECT_FALSE(attacked());
    Run(5.2);
    // The odd stack that may have remained is kept, three come back for the three heroes, and the
    // total is held at the maximum.
    EXPECT_EQ(stacks.StackCount(), std::min(most, most % 2 + 3)) << "one for each hero";

    Party().Events().FireHeroOverwhelmedChanged(hero, true);
    Run(7.5);
    // Goes on until one attack gets through; it ends because each evasion uses up stacks and no
    // time passes in between.
    while (attacked()) { }
    Run(3);
    Party().Events().FireHeroOverwhelmedChanged(hero, false);
    // The time without a hit was 7.5 seconds when the last attack got through, recorded as 7 whole
    // seconds. The 3 seconds after it don't raise the record.
    EXPECT_EQ(UserData::Instance().StatHandler().GetStatValue("BelvanCantTouchThis"_sym), 7);
    ability->UnApplyDestroy();
}

TEST_F(Belvan, PlacesBombs)
{
    Monster &first = Come({900, 450}), &near = Come({950, 450}), &far = Come({1300, 450});
    const double party = double(Party().GetActiveCampaignData().UltimateDamageDPS());
    // Without a damage percentage the bomb deals three times the party's damage per second. It
    // waits 2 seconds, so nothing has happened after 1 and everything after 2.5; its bearer has
    // also lost the 200 of the blow.
    PlaceBomb(first, R"({"effect_string": "belvan_smokepowder_bomb_v2", "wait_time": 2})");
    Run(1);
    EXPECT_EQ(near.Health(), 1e9);
    Run(1.5);
    EXPECT_NEAR(double(1e9 - near.Health()), 3 * party, 1e-3);
    EXPECT_NEAR(double(1e9 - first.Health()), 200 + 3 * party, 1e-3);

    const Quad before = near.Health();
    // Half of the blow of 200 makes 100. The neighbour stands 50 away, inside the radius of 100,
    // while the far monster is 400 away.
    PlaceBomb(first,
        R"({"effect_string": "belvan_smokepowder_bomb", "damage_percent": 50, "wait_time": 1, "aoe_radius": 100, "graphic_id": 750})");
    Run(1.5);
    EXPECT_EQ(before - near.Health(), 100);
    PlaceBomb(first, R"({"effect_string": "belvan_smokepowder_bomb_v2"})");
    // The bearer dies before the bomb goes off, and the bomb goes with it: the neighbour's loss
    // stays at the 100 of the bomb before.
    first.KillMonster({.ForceKillNow = true});
    Run(4);
    EXPECT_EQ(before - near.Health(), 100);
    EXPECT_EQ(far.Health(), 1e9);
}

TEST_F(Korvenholt, HasThreeStrongHeroes)
{
    // A reference to the statistic itself, so it shows each change without being fetched again.
    const std::int32_t& done = UserData::Instance().StatHandler().BelvanReturnToKorvenholt;
    const Ref<Effect> ability
        = Apply(GetHero(60), *base::Json::Parse(R"({"effect_string": "belvan_return_to_korvenholt"})"));
    // Makes one hero enormously strong for a moment. The level event comes while the multiplier is
    // on, because that is when the ability has to see the strength, and the multiplier is removed
    // afterwards.
    const auto strengthen = [this](std::int32_t id) {
        const Ref<Effect> strength
            = Apply(GetHero(id), *base::Json::Parse(R"({"effect_string": "hero_dps_multiplier_mult,100000000000"})"));
        Run(0.1);
        UserData::Instance().EventDispatcher().FireHeroLeveled(GetHero(id), 1);
        strength->UnApplyDestroy();
    };
    // This hero isn't from the city, so his strength must not count.
    strengthen(1010);
    EXPECT_EQ(done, 0);
    for (std::int32_t i = 0; i < 3; ++i) {
        strengthen(city[static_cast<std::size_t>(i)]);
        // The same hero a second time adds nothing: the count rises by one for each hero, and
        // isn't lost when his strength is gone.
        strengthen(city[static_cast<std::size_t>(i)]);
        EXPECT_EQ(done, i + 1);
    }
    ability->UnApplyDestroy();
}
