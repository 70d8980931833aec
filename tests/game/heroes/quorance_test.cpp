/*
 * Tests a counter of completed areas kept in the party stats, and a ship attack that hits several
 * monsters. The fixture starts with saved values, 7 stacks in the account and 3 areas in the
 * party, so the first test shows that they are loaded and then counted on from there. Areas arrive
 * in three ways: skipped, completed and caught up offline.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/quorance/quorance_reboot_expert_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Quorance : HeroArena {
    Quorance()
        : HeroArena("quorance",
              {.heroes = {{1001, 5}, {1002}, {1003}},
                  .watched = true,
                  .account
                  = R"({"stats": {"resets": 0, "forced_tutorial_done": 1, "quorance_reboot_expert_stacks": 7}})",
                  .party = R"({"stats": {"quorance_reboot_expert_cur_num_areas": 3}})"})
    {
    }
    int Areas() const
    {
        return static_cast<int>(Party().StatHandler().GetStatValue("quorance_reboot_expert_cur_num_areas"_sym));
    }
};

}

TEST_F(Quorance, CountsAreasUpToALimit)
{
    const Ref<Effect> effect = Grant(90610);
    // The 7 comes from the account stat in the fixture, not from anything done in this test.
    EXPECT_EQ(effect->GetEffectKeyAtIndex(1)->GetStackCount(), 7);
    Party().Events().FireAreasSkipped(1, 4, 3);
    EXPECT_EQ(Areas(), 3) << "too many at once";
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    EXPECT_EQ(Areas(), 4);
    // An empty slot means that the hero isn't in the formation; the area completed meanwhile must
    // not count.
    Place().Init(nullptr);
    Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    EXPECT_EQ(Areas(), 4) << "on the bench";
    Place().Init(&hero);
    auto* const ability = ActiveEffectKeyHandler::GetHandler<QuoranceRebootExpertHandler>(&hero);
    ASSERT_TRUE(ability);
    // Catching up from area 1 to 11 raises the counter by only 1, from 4 to 5, not by ten.
    ability->CatchUp({Party().GetActiveCampaignData(), 1, 11, 0, 0});
    EXPECT_EQ(Areas(), 5);
    effect->UnApplyDestroy();
}

TEST_F(Quorance, ShipHurtsEachMonsterOnceAndThrowsOneOff)
{
    Monster& first = Come({700, 500});
    Monster& second = Come({710, 500});
    Monster& boss = Come({1200, 500}, 1e9, true);
    // A copy, since the boss is pushed during the strike and its new x is compared with this one.
    const Vector2 before = boss.Position();
    Strike(90611, 12);
    // Exactly one of the two neighbours is gone: the ship throws off one monster, not both and not
    // none.
    EXPECT_NE(first.Active(), second.Active());
    EXPECT_EQ(1e9 - boss.Health(), Damage(90611));
    EXPECT_GT(boss.X(), before.x + 100);
    EXPECT_FALSE(hero.Attacking());
}
