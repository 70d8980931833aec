/*
 * Moves a wave graphic sideways from a character while a lightning effect on the game world grows
 * stronger. ReadDetails sets the duration and offsets and has to run before Go to have an effect
 * on that run. Go places everything and starts the tween, Move follows it frame by frame, and
 * Finished cleans up and calls back.
 */
#include "game/visuals/effects/thunder_wave.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/lightning_effect.h"

namespace game
{

namespace
{

constexpr std::int32_t WaveGraphic = 15721;
constexpr std::int32_t ThunderSound = 57;
constexpr float DefaultDuration = 0.5f;
constexpr float BrighterPerSecond = 0.5f;

}

ThunderWave::ThunderWave(OstvarsGameController& controller)
    : controller(controller),
      soundWave(New<engine::Drawable>()),
      lightning(New<LightningEffect>()),
      duration(DefaultDuration)
{
}

void ThunderWave::ReadDetails(const Json& details)
{
    // A missing duration falls back to half a second.
    duration = SafeRead::Float(details, "duration"_sym, DefaultDuration);
    endOffsetX = SafeRead::Float(details, "end_offset_x"_sym);
    yOffset = SafeRead::Float(details, "y_offset"_sym);
}

void ThunderWave::Go(FormationCharacter& character, Callback<void()> done)
{
    onDone = std::move(done);
    active = true;
    time = 0;
    const Vector2 place = character.Position();
    soundWave->LoadFromGraphicID(WaveGraphic);
    soundWave->SetStopAtEnd(false);
    soundWave->gotoAndPlay(1);
    soundWave->SetPosition({place.x, place.y + yOffset});
    soundWave->SetZ(9999);
    OstvarsGameScreen& screen = controller.GameScreen();
    screen.CharacterLayer().addChild(soundWave);
    // Instances in the background show the wave but stay silent.
    if (controller.GameInstance().IsForgroundInstance())
        engine::SoundPlayer::Instance().PlaySound(ThunderSound, 0.5f);
    // The lightning object is used again for each wave, so the strength left by the last one has
    // to go before it is added.
    lightning->ApplyPercent = 0;
    screen.GameWorldLayer().AddLiveEffect(lightning);
    positionTween.Init(
        Bind<&ThunderWave::Move>(this), engine::SimpleTween::EaseLinear, place.x, place.x + endOffsetX, duration);
    positionTween.OnFinish = Bind<&ThunderWave::Finished>(this);
}

void ThunderWave::Move(float x)
{
    soundWave->SetXYUnrounded(x, soundWave->Y());
    // Strength follows the real time elapsed, not the tween's progress: after 0.5 seconds it is
    // 0.25, and a longer wave gets brighter. The option is read each frame, so switching it takes
    // effect in mid-wave.
    time += engine::EnterFrameManager::Instance().CurrentFrameRealTimeElapsed;
    lightning->ApplyPercent = UserOptions::Instance().DisableFlashingEffects ? 0 : time * BrighterPerSecond;
}

// Active is already false and both effects are detached when the callback runs, so it may start
// the next wave with Go.
void ThunderWave::Finished()
{
    active = false;
    soundWave->RemoveFromParent();
    controller.GameScreen().GameWorldLayer().RemoveLiveEffect(lightning);
    onDone.CallOnce();
}

}
