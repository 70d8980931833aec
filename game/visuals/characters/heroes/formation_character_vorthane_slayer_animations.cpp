/*
 * Carries a change of figure through a chain of steps, each started by the end of the one before.
 * On the way in he dashes out, plays his ultimate, changes and plays a closing sequence; on the
 * way out the order is reversed and the ultimate runs backwards. The caller's callback does the
 * change itself, and since it may end the run, the chain checks for that before going on.
 */
#include "game/visuals/characters/heroes/formation_character_vorthane_slayer_animations.h"

#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

using Slayer = FormationCharacterVorthaneSlayerAnimations;

namespace
{

constexpr std::int32_t afterChange = 3, beforeChangingBack = 4; // sequences of the slayer's figure

}

void Slayer::TransformInStart(Vector2 to, Callback<void()> changes, Callback<void(bool finished)> done)
{
    Begin(std::move(changes), std::move(done));
    place = to;
    DashTo(place, Bind(this, [this] { Play(character->AniFrames().Ultimate(), &Slayer::ChangeIn); }));
}

void Slayer::ChangeIn()
{
    change.CallOnce();
    if (!Active()) // what listens to the change may have ended it
        return;
    // The new figure plays on from the default position. ChangeOut does the opposite and puts the
    // restored figure at the place of the change, from where it dashes home.
    character->RestoreDefaultPosition();
    Play(afterChange, &Slayer::Finish);
}

void Slayer::TransformOutStart(Vector2 from, Callback<void()> changes, Callback<void(bool finished)> done)
{
    Begin(std::move(changes), std::move(done));
    place = from;
    Play(beforeChangingBack, &Slayer::ChangeOut);
}

void Slayer::ChangeOut()
{
    change.CallOnce();
    if (!Active())
        return;
    character->SetHeroPos(place, true);
    Play(character->AniFrames().Ultimate(), &Slayer::DashHome, engine::Drawable::PlayMode::Backwards);
}

void Slayer::DashHome()
{
    DashTo(character->DefaultPosition, Bind(this, [this] { Complete(); }));
}

void Slayer::Begin(Callback<void()> changes, Callback<void(bool finished)> done)
{
    character->SetAnimation(this);
    attacking = character->StartIsAttackingManually();
    FormationCharacterAnimation::Begin();
    // Set for the whole run, since the change of graphic in the middle would otherwise end it.
    SetExpectingHeroGraphicChange(true);
    change = std::move(changes);
    doneCallback = std::move(done);
}

void Slayer::Play(std::int32_t sequence, void (Slayer::*next)(), engine::Drawable::PlayMode mode)
{
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this, next](bool) { (this->*next)(); }), mode);
}

void Slayer::DashTo(Vector2 to, Callback<void()> arrived)
{
    dash = &Dash(*character, to, std::move(arrived));
}

FormationCharacterAnimation& Slayer::Dash(FormationCharacter& figure, Vector2 to, Callback<void()> arrived)
{
    constexpr float seconds = 0.1f;
    auto* const leap = figure.GetAnimation<FormationCharacterAnimationLeap>();
    // The speed comes from the horizontal distance, so that the time stays the same: 500 units in
    // 0.1 seconds make 5000 a second.
    leap->Start(to, std::abs(to.x - figure.X()) / seconds, 0,
        Bind(leap,
            [arrived = std::move(arrived)](bool finished) {
                // A dash that is stopped must not start the next step.
                if (finished)
                    arrived();
            }),
        {.JumpSequence = figure.AniFrames().Walk(),
            .RepeatAnimation = true,
            .ShowBlur = true,
            .ShowDust = true,
            .FlipWithDirection = false,
            .FlipDust = to.x < figure.X()});
    return *leap;
}

void Slayer::Deactivate(bool finished)
{
    character->StopIsAttackingManually(attacking);
    // The dash is an animation of its own and would run on after this one. The pointer is cleared
    // before the stop, so a nested call finds nothing to stop again.
    if (FormationCharacterAnimation* const running = std::exchange(dash, nullptr); running && running->Active())
        running->Stop();
    // Drops a change that hasn't happened, along with whatever the callback holds.
    change = nullptr;
    ReturnToNormalGraphicState(&character->GameController());
    FormationCharacterAnimation::Deactivate(finished);
}

}
