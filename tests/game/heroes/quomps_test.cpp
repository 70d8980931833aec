/*
 * Tests a hero made up of six figures, three of which are outside the wagon at a time. The party
 * stats hold the three types, the hero graphic and two companions show them, and the tests compare
 * both after every shake of the box. A jump attack shakes the box as well, and the choice has to
 * survive removing and granting the ability again. TEST_F creates its fixture without arguments,
 * so the unwatched party and the one with an extra upgrade get structs of their own.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/quomp/quomp_wagon_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Quomps : HeroArena {
    explicit Quomps(std::vector<std::int32_t> upgrades = {}, bool watched = true)
        : HeroArena("quomps", {.heroes = {{1001, 5, upgrades}, {1002}, {1003}}, .watched = watched})
    {
    }

    QuompWagonHandler& Wagon() { return *ActiveEffectKeyHandler::GetHandler<QuompWagonHandler>(&hero); }
    // Slot order matters: the first entry is the primary type, and Graphics returns its figures in
    // the same order, so the two lists can be compared directly.
    std::vector<std::int32_t> Outside() const
    {
        const PartyStats& stats = Party().StatHandler();
        return {stats.ActiveQuomp0, stats.ActiveQuomp1, stats.ActiveQuomp2};
    }
    std::vector<std::int32_t> Graphics() const
    {
        std::vector<std::int32_t> shown;
        for (const FormationCharacter* const figure :
            {&Place().HeroGraphic(), Place().GetCompanion(0), Place().GetCompanion(1)})
            shown.push_back(figure->HeroGraphic().GraphicID() - 92180);
        return shown;
    }
};

struct UnseenQuomps : Quomps {
    UnseenQuomps() : Quomps({}, false) { }
};

struct PinkQuomps : Quomps {
    PinkQuomps() : Quomps({6150}) { }
};

}

TEST_F(Quomps, ThreeAreOutside)
{
    const Ref<Effect> ability = Grant(92180), ofRanger = Grant(92187);
    std::set<std::int32_t> seen;
    // The choice is random, so thirty rounds are used to see all six types. Each round checks the
    // current three before shaking for the next.
    for (int i = 0; i < 30; ++i) {
        const auto outside = Outside();
        // A set drops duplicates, so a size of 3 proves that no type is outside twice.
        EXPECT_EQ(std::set(outside.begin(), outside.end()).size(), 3u);
        EXPECT_EQ(Graphics(), outside);
        EXPECT_TRUE(Wagon().IsQuompTypePrimary(QuompType(outside[0])));
        EXPECT_FALSE(Wagon().IsQuompTypePrimary(QuompType(outside[1])));
        // Effect 92187 may strengthen the hero only while the red ranger is among the three.
        EXPECT_EQ(Wagon().IsQuompTypeActive(QuompType::Ranger_Red), hero.CheckHasEffect("strength"_sym, false));
        seen.insert(outside.begin(), outside.end());
        Wagon().ShakeTheBox();
    }
    EXPECT_EQ(seen.size(), 6u);
    // Taken after the last shake, so this is the choice that the new grant must bring back.
    const auto last = Outside();
    ability->UnApplyDestroy();
    EXPECT_FALSE(Place().GetCompanion(0)->ShouldBeVisible()) << "without the ability there is none";
    EXPECT_EQ(Place().GetCompanion(1)->HeroGraphic().GraphicID(), 20001);
    const Ref<Effect> again = Grant(92180);
    EXPECT_EQ(Outside(), last) << "the party remembers them";
    EXPECT_EQ(Graphics(), last);
    again->UnApplyDestroy();
    ofRanger->UnApplyDestroy();
}

TEST_F(PinkQuomps, ALeaderIsAlwaysFirst)
{
    const Ref<Effect> ability = Grant(92180);
    // Upgrade 6150 pins type 5 to the first place; ten shakes make it unlikely that chance alone
    // gives this result.
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(Outside().front(), 5);
        Wagon().ShakeTheBox();
    }
    ability->UnApplyDestroy();
}

TEST_F(Quomps, KeepTheirWagonWhileNobodySeesThem)
{
    const Ref<Effect> ability = Grant(92180);
    Place().HideHero();
    // The skin changes while the hero is hidden. All four companions, not just the two figures,
    // must be visible once the hero is shown again.
    Party().Events().FireHeroSkinChanged(hero);
    Run(2);
    Place().ShowHero();
    for (std::int32_t i = 0; i < 4; ++i)
        EXPECT_TRUE(Place().GetCompanion(i)->Visible()) << i;
    ability->UnApplyDestroy();
}

TEST_F(Quomps, JumpIntoTheirBox)
{
    const Ref<Effect> ability = Grant(92180);
    const auto before = Outside();
    const FormationCharacter& figure = *Place().GetCompanion(0);
    Come({1200, 500});
    Strike(451, 3);
    // Midway the figure has left its place but the choice is still the old one; it changes only
    // later in the jump.
    EXPECT_NE(figure.Position(), figure.DefaultPosition);
    EXPECT_EQ(Outside(), before);
    Run(7);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(figure.Position(), figure.DefaultPosition);
    EXPECT_NE(Outside(), before);
    EXPECT_EQ(Graphics(), Outside());
    // The account stat is read after this call, which saves the stacks of this party.
    StacksDataBinderHandler::SaveBGStacksForGameInstance(Party().GameInstanceId());
    EXPECT_EQ(UserData::Instance().StatHandler().QuompsAllOut, 1);
    ability->UnApplyDestroy();
}

TEST_F(Quomps, MayLeaveWithTheirPartyInTheMiddleOfAJump)
{
    // Ends while the attack is still running, so the arena is torn down in the middle of the jump.
    // That has to work without the attack being finished first.
    Come({1200, 500});
    Strike(451, 1);
    EXPECT_TRUE(hero.Attacking());
}

TEST_F(UnseenQuomps, JumpIntoTheirBox)
{
    const Ref<Effect> ability = Grant(92180);
    const auto before = Outside();
    Come({1200, 500});
    // As long as both steps of the watched test together, 3 + 7. Only the outcome is checked, not
    // positions on the way.
    Strike(451, 10);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NE(Outside(), before);
    ability->UnApplyDestroy();
}
