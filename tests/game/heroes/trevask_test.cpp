/*
 * Tests a hero who stands behind a dragon shown as the companion of his slot, and whose breath
 * strikes all monsters. The main test follows the companion through swaps, death and removal of
 * the ability by comparing positions. Both tests run in watched and unwatched battles.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Trevask : HeroArena, testing::WithParamInterface<bool> {
    Trevask()
        : HeroArena(
              "trevask", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam(), .account = R"({"stats": {}})"})
    {
    }
};

}

TEST_P(Trevask, StandsBehindHisDragon)
{
    // Looks the companion up anew at each call, because the swaps below change what stands in the
    // slot.
    const auto place = [this] { return Place().Companion()->Position(); };
    const Vector2 usual = place();
    const Ref<Effect> ability = Grant(92290);
    // The walk begins left of the field at -200; a second later the place behind the dragon is
    // reached.
    EXPECT_EQ(place().x, -200);
    Run(1);
    const Vector2 behind = place();
    EXPECT_EQ(behind, Vector2(-40, Place().HeroGraphic().DefaultPosition.y + 20));
    FormationSlot& other = *GetHero(1002).Slot();
    other.SwapIn(Place());
    EXPECT_EQ(other.Companion()->Position(), behind) << "he walks on from there";
    Place().SwapIn(other);
    Run(1);
    hero.KillHero(false);
    Run(1);
    EXPECT_EQ(place().x, -200);
    hero.RestoreHealth(false);
    const Ref<Effect> maneuvers = Grant(92291);
    // The stacks are written to the statistics only when saved, so each reading saves them first.
    const auto count = [this] {
        StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
        return UserData::Instance().StatHandler().GetStatValue("trevask_keep_away"_sym);
    };
    const Quad before = count();
    Party().Events().FireEffectTriggerTriggered(*ability, 1);
    Party().Events().FireEffectTriggerTriggered(*maneuvers, 1);
    // Both effects are triggered, but just one of the two may count.
    EXPECT_EQ(count(), before + 1);
    maneuvers->UnApplyDestroy();
    ability->UnApplyDestroy();
    EXPECT_EQ(place(), usual);
}

TEST_P(Trevask, BreathStrikesAllOnce)
{
    Monster &near = Come({700, 500}), &far = Come({1400, 700});
    Strike(92293, 4);
    EXPECT_EQ(1e9 - near.Health(), Damage(92293));
    EXPECT_EQ(1e9 - far.Health(), Damage(92293));
    // The breath also pushes the near monster back.
    EXPECT_GT(near.X(), 700);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Trevask, testing::Bool());
