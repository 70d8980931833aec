/*
 * Plays one sequence on a hero's figure while his attacks are paused and the figure is held in its
 * manual attacking state. Play takes both holds and Release gives both back, whether the sequence
 * ends or Cancel breaks it off.
 */
#include "game/effects/generic/held_animation.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void HeldAnimation::Play(Hero& of, std::int32_t sequence, Callback<void()> then, std::int32_t startFrame)
{
    Cancel();
    if (!of.Slot() || !of.Slot()->HeroGraphic().HasGraphic())
        return then();
    hero = &of;
    figure = &of.Slot()->HeroGraphic();
    pause = of.PauseAttacks(AttacksPausedFlags::All);
    attacking = figure->StartIsAttackingManually();
    plays.PlayNew(figure->HeroGraphic(), sequence,
        Bind(this,
            [this, then = std::move(then)] {
                // The hero is freed first, so the callback may start another Play without having
                // its hold released afterwards.
                Release();
                then();
            }),
        engine::Drawable::PlayMode::Forwards, startFrame);
}

void HeldAnimation::Cancel()
{
    plays.Cancel();
    Release();
}

void HeldAnimation::Release()
{
    // The pause also marks that something is held, so a second Release does nothing.
    const std::optional<std::uint32_t> ended = std::exchange(pause, {});
    if (!ended)
        return;
    if (hero)
        hero->ResumeAttacks(*ended);
    if (!figure)
        return;
    figure->StopIsAttackingManually(attacking);
    figure->SetNormalGraphicState();
}

}
