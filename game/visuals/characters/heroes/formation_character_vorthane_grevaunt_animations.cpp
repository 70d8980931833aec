/*
 * Moves a companion on or off the battlefield by a tween and, on the way in, lets him cast. Both
 * directions share one walk and differ in the method it calls on arrival: one plays the attack
 * sequence, whose frames trigger the glow and the event, the other completes at once. The walk
 * holds the background and takes the token for manual movement; deactivation gives both back,
 * however the run ends.
 */
#include "game/visuals/characters/heroes/formation_character_vorthane_grevaunt_animations.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

using Grevaunt = FormationCharacterVorthaneGrevauntAnimations;

namespace
{

constexpr std::int32_t glowFrame = 11, castFrame = 23; // of his attack

}

void Grevaunt::WalkOnStart(Vector2 from, Vector2 to, Callback<void(bool finished)> done)
{
    Walk(from, to, std::move(done), &Grevaunt::Cast);
}

void Grevaunt::WalkOffStart(Vector2 from, Vector2 to, Callback<void(bool finished)> done)
{
    Walk(from, to, std::move(done), &Grevaunt::Finish);
}

void Grevaunt::Walk(Vector2 from, Vector2 to, Callback<void(bool finished)> done, void (Grevaunt::*arrived)())
{
    constexpr float seconds = 0.75f, stride = 65; // units for each round of the walk
    character->SetAnimation(this);
    attacking = character->StartIsAttackingManually();
    Begin();
    doneCallback = std::move(done);
    character->GameController().GetArea().GetParalaxBackground().Pause("vorthane_grevaunt_ult"_sym);
    // The absolute value drops the flip of an earlier walk, so he faces left when the goal is
    // further left and right otherwise.
    Graphic().SetScaleX(std::abs(Graphic().ScaleX()) * (to.x < from.x ? -1.f : 1.f));
    Graphic().SetSequence(character->AniFrames().Walk());
    // The time is fixed, so a longer way means faster steps. 650 units make 10 rounds; at a
    // quarter of the way that is 2.5, which shows the sequence at half.
    const float rounds = (to - from).Length() / stride;
    const auto step = [this, from, to, rounds](float part) {
        const Vector2 place = Lerp(from, to, std::clamp(part, 0.f, 1.f));
        character->SetPosition(place);
        character->SetZ(place.y);
        Graphic().gotoAndStopByPercentOfSequence(rounds * part - std::floor(rounds * part));
    };
    // Puts him at the start right away, before the tween's first update.
    step(0);
    walk.Init(Bind(this, step), engine::SimpleTween::EaseLinear, 0, 1, seconds);
    walk.OnFinish = Bind(this, [this, arrived] { (this->*arrived)(); });
}

void Grevaunt::Cast()
{
    const std::int32_t attack = character->AniFrames().Attack();
    Graphic().SetFrameEvent(attack, glowFrame, Bind<&Grevaunt::ShowGlow>(this));
    Graphic().SetFrameEvent(attack, castFrame, Bind<&Grevaunt::TellCast>(this));
    PlayWithManagedCallback(Graphic(), attack, Bind(this, [this](bool) { Complete(); }));
}

void Grevaunt::ShowGlow()
{
    // The glow is mere decoration and is left out of headless parties. The event in TellCast is
    // raised there as well.
    if (!Active() || character->GameController().GameInstance().IsHeadless())
        return;
    PlayOneTimeClip(1321, character->Position(), *character->CharacterLayer(), {.Depth = character->Y() - 1});
}

void Grevaunt::TellCast()
{
    if (Active())
        character->GameController().ActiveCampaign().EventDispatcher().FireVorthaneGrevauntResurrectionCasted();
}

void Grevaunt::Deactivate(bool finished)
{
    character->StopIsAttackingManually(attacking);
    // Otherwise an interrupted walk would go on moving him and call its next step.
    walk.Stop();
    Graphic().ClearFrameEvents();
    character->GameController().GetArea().GetParalaxBackground().Resume("vorthane_grevaunt_ult"_sym);
    FormationCharacterAnimation::Deactivate(finished);
}

}
