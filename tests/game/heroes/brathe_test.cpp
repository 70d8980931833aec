/*
 * Plays a hero with all of his abilities granted at once, since they build on each other: hits put
 * hexes on monsters, hexed monsters leave specters when they die, and specters spread hexes and
 * weaken whoever is near. The constructor grants the effects and the destructor removes them. Two
 * of the scenarios are methods of the fixture, so that a watched and an unwatched battle can run
 * the same steps.
 */
#include "base/text.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"
#include "game/effects/heroes/brathe/brathe_cloak_of_flies_handler.h"
#include "game/effects/heroes/brathe/brathe_hex_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

constexpr std::int32_t openVoid = 91280;

struct Brathe : HeroArena {
    explicit Brathe(bool watched = true)
        : HeroArena("brathe", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
        // The order matters, as a scenario reaches for one of them by its index: effects[4] is
        // 91284.
        for (const std::int32_t id : {91280, 91281, 91282, 91283, 91284, 91285, 91286})
            effects.push_back(Grant(id));
    }
    // Runs before the destructor of HeroArena, so the effects come off while the arena still
    // exists.
    ~Brathe() override
    {
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }

    // Reads the stack count from the handler of the first hex on the monster itself, and gives 0
    // if it has none.
    static std::int32_t Hexes(Monster& monster)
    {
        const EffectKey* const hex
            = monster.EffectKeys().GetEffectsByKey("brathe_hex"_sym, ParentMode::DontIncludeParents).FirstOrDefault();
        return hex ? static_cast<std::int32_t>(hex->ParentEffectKeyHandler().GetStackCount()) : 0;
    }
    BratheAccursedSpecterHandler& Specters()
    {
        return *ActiveEffectKeyHandler::GetHandler<BratheAccursedSpecterHandler>(&hero);
    }
    void Kill(Monster& monster) { monster.KillMonster({.ForceKillNow = true}); }
    void SpectersWeaken();
    void VoidDrawsIn();

    std::vector<Ref<Effect>> effects;
};

struct BratheUnseen : Brathe {
    BratheUnseen() : Brathe(false) { }
};

}

TEST_F(Brathe, HexesWhomHeStrikes)
{
    Monster &first = Come({1000, 500}), &near = Come({1150, 500}), &far = Come({1400, 500});
    Hit(first, 100);
    EXPECT_EQ(Hexes(first), 1);
    // A hit of 100 becomes 150, and a splash of 150 * 0.25 * 0.5 = 18.75 comes on top, 168.75 in
    // all. The neighbour, 150 away, gets the splash alone.
    EXPECT_NEAR(double(1e9 - first.Health()), 100 * 1.5 + 150 * 0.25 * 0.5, 1e-3);
    EXPECT_NEAR(double(1e9 - near.Health()), 150 * 0.25 * 0.5, 1e-3);
    for (std::int32_t i = 0; i < 4; ++i)
        Hit(first);
    // Five hits in all, but a monster holds no more than three hexes.
    EXPECT_EQ(Hexes(first), 3);
    Hit(far);
    // Writes the gathered stacks to the statistics, so it has to come before they are read. Two
    // monsters were hexed, and 3 + 1 hexes give the highest number of 4; the splash hexed nobody.
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(UserData::Instance().StatHandler().BratheHexedMonsters, 2);
    EXPECT_EQ(BratheCloakOfFliesHandler::GetDescription(&hero),
        "\nHighest number of Active Hexes this area: 4"
        "\nAttacks deal an extra 50% of attack damage in a small AOE");
    // Leaving the area removes the hexes from a living monster and sets the highest number back to
    // 0.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(Hexes(first), 0);
    EXPECT_EQ(ActiveEffectKeyHandler::GetHandler<BratheHexHandler>(&hero)->MostHexes(), 0);
}

// Follows two specters from their origin to their attack on a distant monster. The steps build on
// each other: the hexes that the first specter puts on the neighbour are what lets the neighbour
// leave a second one.
void Brathe::SpectersWeaken()
{
    Monster &first = Come({1000, 500}), &near = Come({1150, 500}), &far = Come({1600, 500});
    Kill(Come({1000, 500}));
    EXPECT_EQ(Specters().SpawnedSpectersCount(), 0) << "it had no hex";
    Hit(first);
    Kill(first);
    EXPECT_EQ(Specters().SpawnedSpectersCount(), 1);
    EXPECT_EQ(Hexes(near), 3) << "the specter spreads them";
    Run(0.3);
    EXPECT_EQ(Specters().GetSpecterDebuffStacks(near), 1);
    // The far monster stands 600 from the first specter's place of death, out of its reach until
    // the rush.
    EXPECT_EQ(Specters().GetSpecterDebuffStacks(far), 0);
    Kill(near);
    EXPECT_EQ(Specters().SpawnedSpectersCount(), 2);
    // Sends both specters to the far monster, which then carries one weakening stack from each.
    Specters().RushSpectersUlt({1600, 500});
    Run(0.5);
    EXPECT_EQ(Specters().GetSpecterDebuffStacks(far), 2);
    effects[4]->UnApplyDestroy();
    // With effects[4] gone, the announced change of slot leaves one specter of the two.
    Party().Events().FireHeroSlotChanged(GetHero(1002), nullptr, GetHero(1002).Slot());
    EXPECT_EQ(Specters().SpawnedSpectersCount(), 1);
}

TEST_F(Brathe, SpectersWeakenMonsters)
{
    SpectersWeaken();
}

TEST_F(BratheUnseen, SpectersWeakenMonsters)
{
    SpectersWeaken();
}

// The near monster is held after 1.8 seconds and must be let go by the end. It has then taken the
// attack's damage once, compared as a ratio to allow for rounding, while the far one hasn't lost
// anything.
void Brathe::VoidDrawsIn()
{
    Monster &near = Come({800, 500}), &far = Come({1700, 500});
    Strike(openVoid, 1.8);
    EXPECT_TRUE(near.Paused());
    Run(10);
    EXPECT_FALSE(hero.Attacking() || near.Paused());
    EXPECT_NEAR(double((1e9 - near.Health()) / Damage(openVoid)), 1, 1e-9);
    EXPECT_EQ(1e9, far.Health());
}

TEST_F(Brathe, VoidDrawsInThoseWhoAreNear)
{
    VoidDrawsIn();
}

TEST_F(BratheUnseen, VoidDrawsInThoseWhoAreNear)
{
    VoidDrawsIn();
}
