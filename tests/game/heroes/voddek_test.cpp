/*
 * Follows plagues from one monster to its neighbours and ghouls from the attack to the pools they
 * leave. The scenarios live in the fixture, so that the same steps and numbers run once with the
 * party watched and once unwatched. Blows go through the fixture's own strike, and the plagues are
 * then read back from the monster's effect keys as one total. Two further tests look at what the
 * player sees: the overlay on a plagued monster and the text that describes the plagues.
 */
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/multiplier_over_time_handler.h"
#include "game/effects/heroes/voddek/voddek_plague_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Voddek : HeroArena {
    explicit Voddek(bool watched = true)
        : HeroArena("voddek", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    // Hides the base class's function of the same name, which is why SendGhouls has to name
    // HeroArena to reach the other one. The attack instance is released with FinishedUse once the
    // damage is dealt.
    void Strike(Monster& monster, Quad damage = 1)
    {
        HeroAttackInstance& blow = BeginAttack(254);
        blow.DamageMonsterTarget(&monster.TargetReference(), damage, 1);
        blow.FinishedUse();
    }
    // The stacks of all plagues on the monster, or −1 if it lacks one.
    static std::int32_t Stacks(Monster& monster)
    {
        std::int32_t total = 0;
        for (const Symbol name :
            {"weakness"_sym, "monster_speed_reduce"_sym, "monster_damage_nearby_when_damaged"_sym}) {
            const EffectKey* const key
                = monster.EffectKeys().GetEffectsByKey(name, ParentMode::DontIncludeParents).FirstOrDefault();
            if (!key)
                return -1;
            // A plague that grows over time keeps its own stack count in its handler; for the
            // others the count comes from the parent handler.
            const auto* const growing = key->GetActiveEffectKeyHandler<MultiplierOverTimeHandler>();
            total += growing ? growing->CurrentStacks()
                             : static_cast<std::int32_t>(key->ParentEffectKeyHandler().GetStackCount());
        }
        return total;
    }

    void SpreadPlagues()
    {
        const Ref<Effect> plague = Grant(93230);
        Monster &first = Come({900, 450}), &next = Come({1000, 450}), &far = Come({1400, 450});
        // One plague is there before any blow, and the neighbour has none yet. The next two
        // strikes bring the total to 3, one stack for each plague; the third raises it to 9.
        EXPECT_EQ(first.EffectKeys().GetAllEffectKeys(ParentMode::DontIncludeParents).size(), 1)
            << "the others came too soon";
        EXPECT_EQ(next.EffectKeys().GetAllEffectKeys(ParentMode::DontIncludeParents).size(), 0);
        Strike(first);
        Strike(first);
        EXPECT_EQ(Stacks(first), 3);
        Strike(first);
        EXPECT_EQ(Stacks(first), 9);
        // Taken just before the hit, because the neighbour's loss is measured as a difference:
        // 1000 * 3 * 0.1 = 300. The monster at 1400 is too far away to be hurt.
        const Quad before = next.Health();
        Hit(first, 1000);
        EXPECT_NEAR(double(before - next.Health()), 300, 1e-6) << "three stacks of a tenth";
        EXPECT_EQ(far.Health(), 1e9);
        first.KillMonster({.ForceKillNow = true});
        EXPECT_EQ(UserData::Instance().StatHandler().VoddekEnemyKilledWithMaxPlagues, 1);
        // Either survivor may inherit the plagues, so the larger total is compared. The same form
        // works after the undoing: the maximum is -1 only if both monsters lack a plague.
        EXPECT_EQ(std::max(Stacks(next), Stacks(far)), 9);
        plague->UnApplyDestroy();
        EXPECT_EQ(std::max(Stacks(next), Stacks(far)), -1);
    }
    void SendGhouls()
    {
        Monster &near = Come({900, 500}), &far = Come({1300, 500});
        const Quad damage = Damage(93231);
        HeroArena::Strike(93231, 8);
        EXPECT_FALSE(hero.Attacking());
        // The attack itself is over by now; this time is for what it left on the field. In units
        // of the ability's damage the near monster loses 2 * (1 + 2) = 6.
        Run(12);
        EXPECT_NEAR(double((1e9 - near.Health()) / damage), 2 * (1 + 2), 1e-6) << "two bursts, and each pool twice";
        EXPECT_EQ(far.Health(), 1e9);
    }
};

// TEST_F builds its fixture without arguments, so the unwatched party needs a class of its own.
struct UnseenVoddek : Voddek {
    UnseenVoddek() : Voddek(false) { }
};

}

TEST_F(Voddek, SpreadsPlagues)
{
    SpreadPlagues();
}

TEST_F(UnseenVoddek, SpreadsPlagues)
{
    SpreadPlagues();
}

TEST_F(UnseenVoddek, ShowsPlaguesOnceSomebodySeesTheParty)
{
    const Ref<Effect> plague = Grant(93230);
    Monster& monster = Come({900, 450});
    OverlayDef look;
    look.ManualGraphic = "voddek_plague";
    look.OffsetY = -40;
    Strike(monster);
    EXPECT_FALSE(monster.GetOverlay(look, false));
    // Leaving headless mode does not have to draw anything by itself: another strike follows
    // before the overlay is expected.
    Party().ClearHeadlessGameMode(true);
    Strike(monster);
    EXPECT_TRUE(monster.GetOverlay(look, false));
    plague->UnApplyDestroy();
    EXPECT_FALSE(monster.GetOverlay(look, false));
}

TEST_F(Voddek, SendsGhouls)
{
    SendGhouls();
}

TEST_F(UnseenVoddek, SendsGhouls)
{
    SendGhouls();
}

TEST_F(Voddek, DescribesThePlagues)
{
    const Ref<Effect> plague = Grant(93230);
    const auto& handler = *ActiveEffectKeyHandler::GetHandler<VoddekPlagueHandler>(&hero);
    EXPECT_EQ(handler.GetPlagueEffectDetailsDesc(true), "");
    EXPECT_EQ(handler.GetPlagueEffectDetailsDesc(false), "\nPilfer: Hurts 5%\nPain: Hurts 5%\nTraitor: Hurts 10%");
    plague->UnApplyDestroy();
}
