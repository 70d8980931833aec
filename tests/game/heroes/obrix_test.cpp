/*
 * Tests a hero with an echo whose bonuses depend on the area just left, on the area entered and on
 * who attacks her slot. Area changes, monster spawns and offline progress are fired as events, and
 * attackers are added to slots directly. Results come from the echo's description, effect keys,
 * stack counts and saved statistics. Each test runs both watched and unwatched with the same
 * expectations.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/obrix/obrix_echo_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Obrix : HeroArena, testing::WithParamInterface<bool> {
    Obrix() : HeroArena("obrix", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = GetParam()}) { }

    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }
    // The highest level is set before the event is fired, so that whoever handles the event
    // already sees the new frontier. An area counts as the frontier according to what was the
    // highest when the party was in it.
    void Enter(std::int32_t from, std::int32_t to, std::int32_t highest) const
    {
        const auto level
            = [this](std::int32_t number) { return Campaign().GetAdventureDef()->GetAreaByLevel(Campaign(), number); };
        Campaign().SetHighestAvailableAreaLevel(highest);
        Party().Events().FireAreaChanged(*level(from), *level(to), true);
    }
};

}

TEST_P(Obrix, EchoRemembersTheLastArea)
{
    const Ref<Effect> ability = Grant(92220), buffs = Grant(92222);
    const auto& echo = *ability->BaseEffectKey().GetActiveEffectKeyHandler<ObrixEchoHandler>();
    // The line break is part of the search, so the list of bonuses must match to its end:
    // "Resolution" isn't found in "Resolution, Healing". An empty argument accepts any active
    // bonus.
    const auto isActive = [&](std::string_view bonuses) {
        const std::string text = echo.GetEchoEffectDetailsDesc(false);
        const std::string active = bonuses.empty() ? "Active" : "Active:  " + std::string(bonuses) + "\n";
        return (text + "\n").find(active) != std::string::npos;
    };
    Monster& monster = Come({1200, 500});
    Enter(1, 2, 3);
    EXPECT_FALSE(isActive(""));
    // Area 2 was left while 3 was already the highest, so nothing is active. Leaving 3 for a new
    // highest, 4, is what brings Resolution.
    Enter(2, 3, 3);
    EXPECT_FALSE(isActive("")) << "the last one wasn't the frontier";
    Enter(3, 4, 4);
    EXPECT_TRUE(isActive("Resolution"));
    // Healing is there as long as somebody attacks her slot, and comes and goes without an area
    // change.
    Place().AddAttacker(monster);
    EXPECT_TRUE(isActive("Resolution, Healing")) << echo.GetEchoEffectDetailsDesc(false);
    Place().RemoveAttacker(monster);
    EXPECT_TRUE(isActive("Resolution"));
    Enter(4, 5, 5);
    EXPECT_TRUE(isActive("Amplification")) << "even at the frontier";
    // Going back to area 1 ends every bonus, and the description for the other argument is empty.
    Enter(5, 1, 5);
    EXPECT_FALSE(isActive(""));
    EXPECT_EQ(echo.GetEchoEffectDetailsDesc(true), "");

    // A reference, so later checks read the current statistic, while the next line keeps a copy to
    // compare with.
    const std::int32_t& triggers = UserData::Instance().StatHandler().ObrixResolutionTriggers;
    const std::int32_t before = triggers;
    // Four areas at 75% make 3 triggers. The second round, after her death, brings another 3, so
    // the total is 6. Both times the stacks are saved before the statistic is read.
    Party().Events().FireOfflineAreasCompleted(1, 5, 4);
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(triggers, before + 3) << "75 % of them";
    Place().KillHero(false);
    Party().Events().FireOfflineAreasCompleted(1, 5, 4);
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(triggers, before + 6) << "also while she is dead";
    buffs->UnApplyDestroy();
    ability->UnApplyDestroy();
}

TEST_P(Obrix, EchoHealsHerWhereSheIsAttacked)
{
    const Ref<Effect> ability = Grant(92220);
    FormationSlot &front = Place(), &back = *GetHero(1002).Slot();
    const auto isHealed = [this] { return hero.CheckHasEffect("heal"_sym, false); };
    Monster& monster = Come({1200, 500});
    front.AddAttacker(monster);
    EXPECT_TRUE(isHealed());
    // The attacker stays with the front slot, not with her. She loses the healing when she moves
    // away and gets it back on returning, though the attacker was added once.
    back.SwapIn(front);
    EXPECT_FALSE(isHealed());
    front.SwapIn(back);
    EXPECT_TRUE(isHealed());
    front.RemoveAttacker(monster);
    EXPECT_FALSE(isHealed());
    ability->UnApplyDestroy();
}

TEST_P(Obrix, EchoComesAndGoesWithHer)
{
    const FormationCharacter& figure = *Place().Companion();
    const Ref<Effect> ability = Grant(92220);
    Run(3);
    EXPECT_TRUE(figure.ShouldBeVisible());
    hero.KillHero(false);
    Run(3);
    EXPECT_FALSE(figure.ShouldBeVisible());
    // After a death the figure needs time to leave, but with her health restored it must be there
    // at once.
    hero.RestoreHealth(false);
    EXPECT_TRUE(figure.ShouldBeVisible());
    hero.KillHero(false);
    Run(3);
    // Removed while she is dead: the ability hid the figure, so it has to show it again when it
    // goes.
    ability->UnApplyDestroy();
    EXPECT_TRUE(figure.ShouldBeVisible()) << "as without the ability";
}

TEST_P(Obrix, SynergyGrowsWithMonsters)
{
    const Ref<Effect> ability = Grant(92221);
    const EffectStacks& stacks = *ability->GetEffectKeyAtIndex(1)->Stacks();
    Come({1200, 500});
    // The event is fired by hand, and the count is read after it, so the following numbers measure
    // time alone.
    Party().Events().FireMonsterSpawned(Come({1200, 500}, 1e9, true));
    const std::int64_t before = stacks.StackCount();
    Run(4.2);
    EXPECT_EQ(stacks.StackCount(), before + 2);
    Party().Events().FireOfflineAreaSeconds(1, 24);
    EXPECT_EQ(stacks.StackCount(), before + 12);
    // The count stops at 20. Entering the same area again keeps it, while a new area halves it to
    // 10.
    Party().Events().FireOfflineAreaSeconds(1, 100);
    EXPECT_EQ(stacks.StackCount(), 20) << "the most";
    Enter(1, 1, 1);
    EXPECT_EQ(stacks.StackCount(), 20);
    Enter(1, 2, 2);
    EXPECT_EQ(stacks.StackCount(), 10);
    ability->UnApplyDestroy();
    // The Ref still holds the effect here, so its stacks can be read after it was removed.
    EXPECT_EQ(stacks.StackCount(), 0);
}

TEST_P(Obrix, ChargesThroughMonsters)
{
    const Ref<Effect> ability = Grant(92220);
    // Heights are relative to her own slot, because she charges along its line. A monster 50 off
    // the line is hit, one 250 off isn't.
    Monster& first = Come({900, Place().SlotBasePosition().y});
    Monster& behind = Come({1500, Place().SlotBasePosition().y + 50});
    Monster& aside = Come({1500, Place().SlotBasePosition().y + 250});
    Strike(92223, 8);
    EXPECT_EQ(1e9 - first.Health(), Damage(92223));
    EXPECT_EQ(1e9 - behind.Health(), Damage(92223));
    EXPECT_EQ(aside.Health(), 1e9);
    EXPECT_FALSE(hero.Attacking());
    // She must end exactly where she started, not merely near it.
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
    ability->UnApplyDestroy();
}

INSTANTIATE_TEST_SUITE_P(SeenOrNot, Obrix, testing::Bool());
