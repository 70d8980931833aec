/*
 * Switches the weather to snow and back, and checks that two pieces of background, one from the
 * centre layer and one from the far layer, hold a temporary frame only while it snows. The scenery
 * has to follow SetWeather at once, as no time is run between a change and its check.
 */
#include "engine/display/drawable_settings.h"
#include "engine/display/sprite/simple_sprite.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/weather_key.h"
#include "game/defs/battle/area_def.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/background/scrolling_background_layer.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

TEST_F(BattleWorld, SnowLiesOnTheSceneryWhileItSnows)
{
    UseDemoContent();
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    // The setting is shared by the drawables, and the frames are expected with fast rendering off.
    engine::Drawable::GlobalSettings().FastRenderMode = false;
    OstvarsGameController& party = *Party().Controller();
    ParalaxBackground& scenery = party.GetArea().GetParalaxBackground();
    // Both static chunks need at least one child here, as the first one is taken.
    const auto pieces = {scenery.CenterLayer().GetStaticBackgroundChunk()->getChildAt(0),
        scenery.FarLayer().GetStaticBackgroundChunk()->getChildAt(0)};
    for (engine::Drawable* const piece : pieces) {
        const auto field = New<engine::Drawable>();
        field->Sprite().SetAsBox(10, 10, Color::White);
        piece->addChild(field);
    }
    party.SetWeather(WeatherType::Snow, {}, WeatherChangeSource::HeroUlt);
    for (const engine::Drawable* const piece : pieces)
        EXPECT_TRUE(piece->HasTempFrame());
    party.SetWeather(WeatherType::None, {}, WeatherChangeSource::HeroUlt);
    for (const engine::Drawable* const piece : pieces)
        EXPECT_FALSE(piece->HasTempFrame());
}
