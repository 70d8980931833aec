/*
 * Brings rain into a battle and checks the volume of its sound as the weather starts, starts again
 * and ends. Which audio source the rain will use is found by elimination: a short probe sound gets
 * an idle source, and once the probe gets a different one, the first is taken by the rain.
 */
#include "engine/core/sound_player.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/weather_key.h"
#include "game/defs/battle/area_def.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "platform/sound/audio_source.h"
#include "tests/game/battle/battle_world.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/tone.h"

using namespace game;

TEST_F(BattleWorld, RainIsHeardUntilTheBattleEnds)
{
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.Path() + "/Sounds");
    for (const char* const name : {"/Sounds/rain.wav", "/Sounds/click.wav"})
        platform::WriteFile(folder.Path() + name, Tone(1));
    platform::Resources::SetRoot(folder.Path());
    UseDemoContent();
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    OstvarsGameController& party = *Party().Controller();
    const auto playAlone = [] { // with the first player that is idle
        platform::AudioSource* const source = engine::SoundPlayer::Instance().PlaySound(11, 1, false);
        if (source)
            source->Stop();
        // Stopping the probe leaves its source idle, so the rain or the next probe can get the
        // same one.
        return source;
    };
    const platform::AudioSource* const rain = playAlone();
    ASSERT_TRUE(rain);
    const float full = engine::SoundPlayer::Instance().SoundVolume();
    party.SetWeather(WeatherType::Rain, {}, WeatherChangeSource::HeroUlt);
    EXPECT_NE(playAlone(), rain);
    EXPECT_EQ(rain->Volume(), 0);
    // After 0.3 the fade in is under way; after 0.8 in all it has reached the full volume.
    Run(0.3);
    EXPECT_GT(rain->Volume(), 0);
    EXPECT_LT(rain->Volume(), full);
    Run(0.5);
    EXPECT_EQ(rain->Volume(), full);
    party.SetWeather(WeatherType::Rain, {}, WeatherChangeSource::HeroUlt);
    EXPECT_NE(playAlone(), rain) << "silent when it begins anew at once";
    Run(1);
    EXPECT_EQ(rain->Volume(), full);
    party.Clear();
    EXPECT_NE(playAlone(), rain) << "it ends without a fade";
    Run(0.8);
    EXPECT_EQ(playAlone(), rain);
    // The root is static, so it must not go on pointing into this test's folder.
    platform::Resources::SetRoot("");
}
