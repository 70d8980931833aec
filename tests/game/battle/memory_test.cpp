#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/battle/battle_world.h"

namespace game
{

// Ten heroes with all their upgrades fight where they can't win, so that monsters, pools and the account's counters are
// as busy as they get.
TEST_F(BattleWorld, KeepsNothingOfAnHourNorOfAClearedParty)
{
    Logs = false;
    UseDemoContent();
    Begin(TenHeroes(400, 70));
    const auto living = [] { return base::Object::CountIf([](const base::Object&) { return true; }); };
    Run(300, 0.2);
    const std::size_t before = living();
    Run(3600, 0.2);
    EXPECT_LT(living(), before + before / 10) << base::Object::DescribeLiving();

    ASSERT_GT(base::Object::Count<EffectKey>(), 0u);
    Party().Clear(true);
    Run(0.2, 0.2); // what waits for the end of a pass
    EXPECT_EQ(base::Object::Count<Effect>(), 0u);
    EXPECT_EQ(base::Object::Count<EffectKey>(), 0u);
    EXPECT_EQ(base::Object::Count<EffectKeyHandler>(), 0u);
    EXPECT_EQ(base::Object::Count<ActiveEffectKeyHandler>(), 0u);
}

// Its time is the player's, and each second counts once.
TEST_F(BattleWorld, PicturesStayThreeMinutesAfterTheirLastUse)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    engine::GraphicFactory& graphics = engine::GraphicFactory::Instance();
    const Ref<engine::GraphicDef> seldom = New<engine::GraphicDef>();
    seldom->SetLoaded();
    graphics.AddUnreferencedGraphicId(*seldom);
    Run(175);
    EXPECT_TRUE(seldom->IsLoaded());
    Run(10);
    EXPECT_FALSE(seldom->IsLoaded());
}

}
