/*
 * Tests a hero who paints the monsters he strikes, gains stacks from the strokes and builds up a
 * lasting count of painted monsters. Two generations of his paint and brush effects are covered:
 * the earlier pair loses its strokes with the monster, the later one keeps them until the area
 * changes. Other tests check where his figure stands at each blow, how layers of paint add up and
 * what is credited for areas passed without play. The lasting counts live in the user's
 * statistics, which the fixture holds by reference and which the tests both set and read.
 */
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler_v2.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Tovra : HeroArena {
    Tovra() : HeroArena("tovra", {.heroes = {{1001, 5, {6220}}, {1002}}, .watched = true})
    {
        for (const std::int32_t id : {1001, 1002})
            GetHero(id).SetNewUltimateAttack(90727, false);
    }
    static bool Has(Monster& monster, Symbol key)
    {
        return monster.EffectKeys().HasEffect(key, ParentMode::DontIncludeParents);
    }
    // The stacks are kept by the key at index 1 unless a test asks for another one.
    static double Stacks(const Effect& effect, std::int32_t key = 1)
    {
        return double(effect.GetEffectKeyAtIndex(key)->GetStackCount());
    }
    UserStatHandler& stats{UserData::Instance().StatHandler()};
};

}

TEST_F(Tovra, StrokesOnTheFieldStrengthenHim)
{
    const Ref<Effect> paint = Grant(90720), brush = Grant(90721);
    Monster& monster = Come({1200, 500}, 1e9, true);
    Strike(90727, 25);
    EXPECT_EQ(Stacks(*paint), 3) << "two red, one green";
    for (const Symbol key : {"tovra_paint"_sym, "weakness"_sym, "strength"_sym})
        EXPECT_TRUE(Has(monster, key)) << key.Text();
    Strike(90727, 25);
    Strike(90727, 25);
    // Three strikes bring more red strokes than allowed, so it stays at three red and one green.
    EXPECT_EQ(Stacks(*paint), 4) << "no more than three red ones";
    // The monster was struck three times but counts as painted once.
    EXPECT_EQ(stats.TovraMonstersPainted, 1);
    // The keys are left on the monster here, so the effect must take its own paint off when the
    // monster goes.
    GetArea().DeactivateMonster(monster, {.ClearEffectKeys = false, .CheckNewSpawns = false});
    EXPECT_EQ(Stacks(*paint), 0);
    EXPECT_FALSE(Has(monster, "tovra_paint"_sym));
    brush->UnApplyDestroy();
    paint->UnApplyDestroy();
}

TEST_F(Tovra, FacesWhomHeStrikes)
{
    const std::array monsters{&Come({1200, 500}), &Come({1240, 500})};
    const FormationCharacter& figure = Place().HeroGraphic();
    int strikes = 0;
    for (int attack = 0; attack < 6; ++attack) { // the second strike of each is at random
        Strike(90728, 0.1);
        // Steps of 0.05 seconds show the figure close to the moment of each blow, before he moves
        // on to the next monster.
        while (hero.Attacking()) {
            const std::array before{monsters[0]->Health(), monsters[1]->Health()};
            Run(0.05);
            for (std::size_t i = 0; i < monsters.size(); ++i)
                if (monsters[i]->Health() < before[i]) {
                    ++strikes;
                    // He stands 90 to the left of the monster that has just lost health, and the
                    // positive scale means he isn't mirrored.
                    EXPECT_NEAR(figure.X(), monsters[i]->X() - 90, 1);
                    EXPECT_GT(figure.HeroGraphic().ScaleX(), 0);
                }
        }
    }
    // Six attacks with two strikes each.
    EXPECT_EQ(strikes, 12);
}

TEST_F(Tovra, LayersAddUp)
{
    // Set before the grant, so that the brush starts with two painted monsters, one short of the
    // first layer.
    stats.TovraMonstersPainted = 2;
    const Ref<Effect> brush = Grant(90721);
    using Brush = TovraWayOfTheBrushHandler;
    const auto buff = [&] { return double(brush->GetEffectKeyAtIndex(1)->Amount()); };
    EXPECT_NEAR(buff(), 10, 1e-9);
    // This is the threshold of the next layer and not the number still missing, which would be 1.
    EXPECT_EQ(Brush::GetEnemiesForNextPaintLayer(&hero), 3);
    EXPECT_EQ(Brush::GetPaintLayerTable(&hero),
        "Layer 0 at 0 Enemies Painted\n{Layer 1 at 3 Enemies Painted}#9f9f9f\n{Layer 2 at 1,000 Enemies "
        "Painted}#9f9f9f\n");
    auto* const handler = ActiveEffectKeyHandler::GetHandler<Brush>(&hero);
    handler->AddPaintedMonsters(1);
    // Layers multiply: 1.1 * 1.1 = 1.21, a bonus of 21%. The third painted monster completed the
    // first layer.
    EXPECT_NEAR(buff(), 21, 1e-9);
    EXPECT_EQ(stats.TovraPaintTheTown, 1);
    handler->AddPaintedMonsters(1007);
    // Two layers give 1.1 cubed, or 33.1%. The count is now 1010, 10 past the last threshold, and
    // another 20 comes on top.
    EXPECT_NEAR(buff(), 33.1 + 20, 1e-9);
    EXPECT_EQ(Brush::GetEnemiesForNextPaintLayer(&hero), 0);
    brush->UnApplyDestroy();
}

TEST_F(Tovra, PaintsWhileNobodyPlays)
{
    const Ref<Effect> brush = Grant(90723);
    auto* const handler = ActiveEffectKeyHandler::GetHandler<TovraWayOfTheBrushHandlerV2>(&hero);
    BeginCatchUp(60);
    Monster& monster = Come({1200, 500});
    const std::int32_t area = Party().GetActiveCampaignData().CurrentAreaID();
    LastHitInfo blow;
    // The blow names no hero yet, so this kill isn't his and must not count.
    Party().Events().FireMonsterKilledPreDeactivate(monster, blow, 0);
    blow.Hero = &hero;
    Party().Events().FireMonsterKilledPreDeactivate(monster, blow, 0);
    // The span begins one area before the kill. That area earns nothing, which leaves three areas,
    // each with 12.5 rounded up to 13.
    handler->CatchUp({Party().GetActiveCampaignData(), area - 1, area + 3, 0, 0});
    EXPECT_EQ(handler->GetNumOfLifetimePaintedMonsters(&hero), 3 * 13) << "half of 25, from that area on";
    brush->UnApplyDestroy();
}

TEST_F(Tovra, ColoursSpreadAndStun)
{
    const Ref<Effect> paint = Grant(90722), brush = Grant(90723);
    std::vector<Ref<Effect>> colours;
    for (const std::int32_t colour : {90724, 90725, 90726})
        colours.push_back(Grant(colour));
    Monster& struck = Come({1200, 500});
    Monster& beside = Come({1300, 500});
    // With a health of 1 it dies from the spreading colour, but it must still be counted as
    // painted.
    Come({1250, 400}, 1);
    Monster& boss = Come({1800, 500}, 1e9, true);
    Strike(90727, 25);
    for (const Symbol key :
        {"tovra_paint"_sym, "tovra_yellow_paint"_sym, "tovra_green_paint"_sym, "tovra_blue_paint"_sym})
        EXPECT_TRUE(Has(struck, key) && Has(beside, key)) << key.Text();
    EXPECT_LT(beside.Health(), 1e9);
    // Whether the boss is struck is left open. It may have lost health only if it was painted, and
    // the statistic below allows for both cases.
    EXPECT_EQ(boss.Health() < 1e9, Has(boss, "tovra_paint"_sym));
    EXPECT_EQ(Stacks(*paint), 5) << "no more in one area";
    EXPECT_EQ(stats.TovraMonstersPainted, 3 + Has(boss, "tovra_paint"_sym)) << "the dead one, too";
    GetArea().DeactivateMonster(struck, {.ClearEffectKeys = false, .CheckNewSpawns = false});
    // Unlike the earlier paint effect, this one keeps its strokes when the monster disappears;
    // only the change of area clears them.
    EXPECT_EQ(Stacks(*paint), 5) << "they stay";
    AreaLevel& here = *GetArea().GetAreaLevel();
    Party().Events().FireAreaChanged(here, here, false);
    EXPECT_EQ(Stacks(*paint), 0);
    for (const Ref<Effect>& colour : colours)
        colour->UnApplyDestroy();
    brush->UnApplyDestroy();
    paint->UnApplyDestroy();
}

TEST_F(Tovra, StrokesInAnAreaStillCountAfterAMove)
{
    const Ref<Effect> paint = Grant(90722);
    Come({1200, 500});
    Strike(90727, 25);
    EXPECT_EQ(Stacks(*paint), 2);
    // Taken off in a way that allows a return, the effect must keep its two strokes, so the next
    // strike makes four.
    paint->UnApply(UnapplyReason::MayReturn);
    paint->CheckRequirementsAndApply();
    Strike(90727, 25);
    EXPECT_EQ(Stacks(*paint), 4);
    paint->UnApplyDestroy();
}
