/*
 * Carries one animation of a figure from its beginning to its end. Begin marks a run as active and
 * gives it a new number; Stop and Complete let the subclass act and clear the active flag, then
 * Deactivate halts the timers and tells doneCallback how the run ended. StartTimer and
 * WhileRunning rely on that flag, so a subclass has to pass through Begin before it uses them. The
 * rest are helpers for subclasses: poses, dust, and frame events found by key.
 */
#include "game/visuals/characters/formation_character_animation.h"

#include "base/number.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;
using engine::PlayWithCallback;

FormationCharacterAnimation::FormationCharacterAnimation(FormationCharacter& character)
    : character(&character),
      characterTarget(New<CharacterTarget>(character))
{
}

void FormationCharacterAnimation::Start(const AttackRun& run)
{
    Begin();
    doneCallback = run.Done;
}

void FormationCharacterAnimation::Begin()
{
    expectingHeroGraphicChange = false;
    paused = false;
    active = true;
    // The object serves many runs, so the active flag alone can't tell them apart: a closure left
    // from run 3 would find it set again in run 4. WhileRunning compares this number as well.
    ++run;
}

void FormationCharacterAnimation::Stop()
{
    managedCallbacks.Cancel();
    StopInternal();
    // Cleared before Deactivate, so whoever hears of the end finds the animation inactive:
    // StartTimer refuses new timers and Complete returns at once.
    active = false;
    Deactivate(false);
}

void FormationCharacterAnimation::Complete()
{
    if (!active)
        return;
    managedCallbacks.Cancel();
    CompleteInternal();
    active = false;
    Deactivate(true);
}

void FormationCharacterAnimation::Pause()
{
    paused = true;
}

void FormationCharacterAnimation::Resume()
{
    paused = false;
}

void FormationCharacterAnimation::Deactivate(bool finished)
{
    // Cancelled again, because StopInternal or CompleteInternal may have played something since
    // the first time.
    managedCallbacks.Cancel();
    timers.Stop();
    // Comes last, since the listener may start this same object again; timers stopped after the
    // call would be those of the new run.
    doneCallback.CallOnce(finished);
}

Drawable& FormationCharacterAnimation::Graphic() const
{
    return character->HeroGraphic();
}

void FormationCharacterAnimation::Idle()
{
    Drawable& graphic = Graphic();
    graphic.ClearFrameEvents();
    graphic.SetStopAtEnd(false);
    graphic.SetSequence(character->AniFrames().Idle());
    graphic.gotoAndPlay(0);
}

void FormationCharacterAnimation::AddDustPuff(bool isFlipped)
{
    Drawable* layer = character->CharacterLayer();
    if (!layer || character->GameController().GameInstance().IsHeadless())
        return;
    if (!dustPuff) {
        dustPuff = New<Drawable>();
        dustPuff->SetStopAtEnd(true);
        dustPuff->AnimationCompleted = Bind(dustPuff, [](Drawable& puff) { puff.RemoveFromParent(); });
    }
    const Area* area = character->GetArea();
    const AreaLevel* level = area ? area->GetAreaLevel() : nullptr;
    const BackgroundDef* background = level ? level->GetAreaDef().GetBackgroundDef() : nullptr;
    // Without an area, level or background the ground counts as dirt.
    const bool dirt = !background || background->GroundType == GroundTypes::Dirt;
    dustPuff->LoadFromGraphicID(dirt ? 444 : 445);
    dustPuff->SetPosition(character->Position() - Vector2{20, 0});
    dustPuff->SetZ(character->Z() - 1); // in front of the circle that the hero leaves
    // The same puff is used each time and may still be mirrored, so its sign is dropped first:
    // from -1, an unflipped puff gets 1 again.
    dustPuff->SetScaleX(std::abs(dustPuff->ScaleX()) * (isFlipped ? -1.f : 1.f));
    dustPuff->gotoAndPlay(0);
    layer->addChild(dustPuff);
}

void FormationCharacterAnimation::ShakeScreen(std::int32_t strength, float seconds)
{
    if (character->ParentSlot())
        character->GameController().GameScreen().ShakeScreen(static_cast<float>(strength), seconds);
}

void FormationCharacterAnimation::ReturnToNormalGraphicState(OstvarsGameController* controller)
{
    character->RestoreDefaultPosition();
    // The position is restored in any case, but the pose changes only while there is an active
    // area to take the walking state from.
    if (!controller || !controller->GetArea().Active())
        return;
    const bool stands
        = controller->GetArea().GetParalaxBackground().Speed() == 0 || !controller->GetFormation().FormationCanWalk;
    Drawable& graphic = Graphic();
    graphic.SetStopAtEnd(false);
    graphic.SetSequence(stands ? character->AniFrames().Idle() : character->AniFrames().Walk());
    graphic.gotoAndPlay(0);
}

void FormationCharacterAnimation::StartTimer(
    engine::SimpleTimer& timer, float seconds, Callback<void()> then, engine::Repeat repeat)
{
    // A timer asked for after the end is dropped along with its callback; Deactivate has already
    // run and wouldn't stop it.
    if (active)
        timers.Start(character->GameController(), timer, seconds, std::move(then), repeat);
}

void FormationCharacterAnimation::StartTimer(float seconds, Callback<void()> then)
{
    StartTimer(*New<engine::SimpleTimer>(), seconds, std::move(then));
}

PlayWithCallback::CancelFunction FormationCharacterAnimation::PlayWithManagedCallback(Drawable& node,
    std::int32_t sequence, Callback<void(bool)> callback, Drawable::PlayMode mode, std::int32_t startFrame,
    std::optional<std::int32_t> endFrame)
{
    return managedCallbacks.Play(node, sequence, std::move(callback), mode, startFrame, endFrame);
}

PlayWithCallback::CancelFunction FormationCharacterAnimation::ClearManagedCallbacksAndPlay(Drawable& node,
    std::int32_t sequence, Callback<void(bool)> callback, Drawable::PlayMode mode, std::int32_t startFrame,
    std::optional<std::int32_t> endFrame)
{
    return managedCallbacks.PlayNew(node, sequence, std::move(callback), mode, startFrame, endFrame);
}

void FormationCharacterAnimation::AddFrameEvent(const AttackFrameSequence* frameSequence, std::int32_t sequence,
    Symbol frame, FrameKeyCallback callback, std::string_view prefix)
{
    if (frame == "start"_sym) {
        callback(base::Concat(prefix, "start"));
        return;
    }
    const std::optional<std::int64_t> number = base::ParseInteger(frame.Text());
    if (!number)
        return;
    std::int64_t at = *number;
    // Counted from the end: in a sequence of 20 frames -1 gives 19, with an EndFrame of 12 it
    // gives 11, and -30 is held at 0.
    if (at < 0) {
        std::int32_t length = Graphic().GetSequenceLength(sequence);
        if (frameSequence && frameSequence->EndFrame != 0)
            length = std::min(length, frameSequence->EndFrame);
        at = std::max<std::int64_t>(0, length + at);
    }
    // Limited before the cast, which would otherwise turn a number beyond 32 bits into some other
    // frame.
    AddFrameEvent(sequence,
        static_cast<std::int32_t>(std::min<std::int64_t>(at, std::numeric_limits<std::int32_t>::max())),
        std::move(callback), prefix);
}

void FormationCharacterAnimation::AddFrameEvent(
    std::int32_t sequence, std::int32_t frame, FrameKeyCallback callback, std::string_view prefix)
{
    // The key carries the frame as it was worked out: -1 in 20 frames arrives as "19", or as
    // "cooldown_19" with that prefix.
    Graphic().SetFrameEvent(sequence, std::max(0, frame),
        WhileRunning([callback = std::move(callback), key = base::Concat(prefix, frame)] { callback(key); }), true);
}

void FormationCharacterAnimation::AddFrameEventWithin(
    std::int32_t sequence, std::int32_t frame, FrameKeyCallback callback, std::string_view prefix)
{
    // Only the frame is limited to the sequence; the key keeps the number that was asked for.
    const std::int32_t within = std::clamp(frame, 0, std::max(0, Graphic().GetSequenceLength(sequence)));
    Graphic().SetFrameEvent(sequence, within,
        WhileRunning([callback = std::move(callback), key = base::Concat(prefix, frame)] { callback(key); }), true);
}

}
