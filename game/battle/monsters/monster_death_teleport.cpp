/*
 * Fades the monster out while a separate graphic plays at its place, and finishes the death when
 * both are done. GoInternal loads the effect and waits for it up to a limit; GraphicLoaded then
 * starts one timer for the effect and one for the fade. Each branch sets its own flag and calls
 * CheckDone, so it doesn't matter which ends first. A looping effect counts as finished from the
 * outset and plays on until Deactivate removes it.
 */
#include "game/battle/monsters/monster_death_teleport.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

namespace
{

// When this runs out, the death goes on even though the effect's graphic hasn't loaded.
constexpr float longestLoad = 2; // seconds

// The details for definitions without a graphic.
const Json& UsualDetails()
{
    static const Json usual = *Json::Parse(R"({"graphic_id": 1322, "scale_x": 1.7, "scale_y": 1.7, "offset_y": -90,
        "offset_z": 1, "effect_after": 0.25, "fade_after": 0.1, "fade_time": 0.5, "framerate": 15})");
    return usual;
}

}

void MonsterDeathTeleport::GoInternal()
{
    if (!DoAtDeathActions(false))
        return;
    // Replaces the details as a whole, not key by key: without a graphic_id, the other keys given
    // are dropped too.
    if (!details.Has("graphic_id"_sym))
        details = UsualDetails();
    monster->MonsterGraphic().SetFlattenedAlpha(true);
    for (engine::SimpleTimer* timer : {&effectTimer, &fadeTimer})
        timer->PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(controller);
    // A looping effect never completes, so only the fade decides when the death ends.
    effectFinished = SafeRead::Bool(details, "loop"_sym);
    fadeFinished = false;
    effect->LoadFromGraphicID(SafeRead::Int(details, "graphic_id"_sym));
    // Nobody waits for a picture that isn't drawn.
    if (effect->Loaded() || controller->GameInstance().IsHeadless())
        GraphicLoaded();
    else {
        effect->OnGraphicLoaded.Add(Bind<&MonsterDeathTeleport::GraphicLoaded>(this));
        effectTimer.Start(
            longestLoad, Bind<&MonsterDeathTeleport::GraphicLoaded>(this)); // in case the graphic never loads
    }
}

void MonsterDeathTeleport::GraphicLoaded()
{
    // Clearing the event and starting effectTimer anew removes the trigger that didn't fire, so
    // the timers aren't started a second time.
    effect->OnGraphicLoaded.Clear();
    effectTimer.Start(SafeRead::Float(details, "effect_after"_sym), Bind<&MonsterDeathTeleport::StartEffect>(this));
    fadeTimer.Start(SafeRead::Float(details, "fade_after"_sym, 0.2f), Bind<&MonsterDeathTeleport::StartFade>(this));
    // Without this key the monster keeps its current sequence while it fades. The default is -1
    // because 0 is a valid sequence.
    const std::int32_t sequence = SafeRead::Int(details, "fade_sequence"_sym, -1);
    if (sequence >= 0) {
        monster->MonsterGraphic().SetSequence(sequence);
        monster->MonsterGraphic().play();
    }
}

void MonsterDeathTeleport::StartEffect()
{
    const auto number = [this](Symbol key, float fallback = 0) { return SafeRead::Float(details, key, fallback); };
    effect->SetPosition(monster->Position() + Vector2{number("offset_x"_sym), number("offset_y"_sym)});
    effect->SetZ(monster->Z() + number("offset_z"_sym));
    effect->SetScaleX(number("scale_x"_sym, 1));
    effect->SetScaleY(number("scale_y"_sym, 1));
    effect->SetFramerate(number("framerate"_sym, 30));
    effect->SetSequence(SafeRead::Int(details, "sequence"_sym));
    controller->GameScreen().CharacterLayer().addChild(effect);
    const bool loops = SafeRead::Bool(details, "loop"_sym);
    effect->SetStopAtEnd(!loops);
    // The effect is reused, so a handler left from before must not fire for a looping or
    // single-frame graphic.
    effect->AnimationCompleted = nullptr;
    if (!loops && effect->TotalFrames() >= 2)
        effect->AnimationCompleted = Bind<&MonsterDeathTeleport::EffectComplete>(this);
    effect->gotoAndPlay(0);
    // With fewer than two frames there is no completion to wait for, so the effect ends at once
    // and doesn't hold up the death.
    if (!loops && effect->TotalFrames() < 2)
        EffectComplete();
}

void MonsterDeathTeleport::EffectComplete()
{
    effectFinished = true;
    effect->RemoveFromParent();
    CheckDone();
}

void MonsterDeathTeleport::StartFade()
{
    fadeTween.Init(Bind<&engine::Drawable::SetAlpha>(&monster->MonsterGraphic()), engine::SimpleTween::EaseLinear, 1, 0,
        SafeRead::Float(details, "fade_time"_sym, 0.6f));
    fadeTween.OnFinish = Bind<&MonsterDeathTeleport::FinishedFade>(this);
}

void MonsterDeathTeleport::FinishedFade()
{
    fadeFinished = true;
    // Hidden before the alpha goes back to 1, or the monster would show again while a longer
    // effect is still playing.
    monster->HideMonsterAtDeath();
    monster->MonsterGraphic().SetAlpha(1);
    monster->MonsterGraphic().SetFlattenedAlpha(false);
    CheckDone();
}

void MonsterDeathTeleport::CheckDone()
{
    // With the usual details the fade ends 0.6 seconds after loading, 0.1 of delay plus 0.5 of
    // fading. If the effect runs longer, its own call passes this test.
    if (effectFinished && fadeFinished)
        DoDeathFinishedActions(true);
}

void MonsterDeathTeleport::Deactivate()
{
    effectTimer.Stop();
    fadeTimer.Stop();
    fadeTween.Stop();
    // The effect is kept for the next death, so its callbacks are removed; a late load could
    // otherwise start a fade after this one was ended.
    effect->OnGraphicLoaded.Clear();
    effect->AnimationCompleted = nullptr;
    effect->RemoveFromParent();
}

}
