/*
 * Plays three pooled bolt animations around a character. Go sets one timer for each bolt, Strike
 * shows it, and StrikeDone returns it to the pool and counts down to the callback. The counter,
 * holder and callback serve one run at a time, so Go should wait until Active is false.
 */
#include "game/visuals/effects/character_lightning_strike.h"

#include "engine/core/simple_timer.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr std::int32_t BoltGraphic = 2478;
constexpr std::array<Vector2, 3> Offsets{{{-50, 0}, {50, 0}, {0, 50}}};
constexpr float TimeBetween = 0.1f;

}

CharacterLightningStrike::CharacterLightningStrike(OstvarsGameController& controller)
    : controller(controller),
      holder(New<engine::Drawable>())
{
}

void CharacterLightningStrike::Go(FormationCharacter& character, Callback<void()> done)
{
    onDone = std::move(done);
    controller.GameScreen().CharacterLayer().addChild(holder);
    // Taken once: the bolts do not follow a character that moves on.
    holder->SetPosition(character.Position());
    // Counts all the bolts up front, so the first to end cannot finish the run while others still
    // wait on their timers.
    activeStrikes = std::int32_t(Offsets.size());
    float delay = 0;
    for (const Vector2 offset : Offsets) {
        const Ref<engine::Drawable> bolt = engine::Drawable::GetPoolDrawable();
        bolt->LoadFromGraphicID(BoltGraphic);
        bolt->SetPosition(offset);
        // Raised before use, so the bolts strike after 0.1, 0.2 and 0.3 seconds.
        delay += TimeBetween;
        New<engine::SimpleTimer>(delay, Bind(this, [this, bolt] { Strike(bolt); }));
    }
}

void CharacterLightningStrike::Strike(Ref<engine::Drawable> bolt)
{
    holder->addChild(bolt);
    bolt->SetStopAtEnd(true);
    bolt->AnimationCompleted = Bind<&CharacterLightningStrike::StrikeDone>(this);
    bolt->gotoAndPlay(1);
}

void CharacterLightningStrike::StrikeDone(engine::Drawable& bolt)
{
    // Cleared before the return to the pool, or the drawable's next user would count down here.
    bolt.AnimationCompleted = {};
    bolt.RemoveFromParent();
    engine::Drawable::ReturnPoolDrawable(&bolt);
    if (--activeStrikes > 0)
        return;
    holder->RemoveFromParent();
    onDone.CallOnce();
}

}
