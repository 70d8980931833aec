/*
 * Moves the figure off the left side, rolls in a second drawable as the cannon, and sends the
 * figure along a curved path to a random landing point, where it deals its damage. Control passes
 * from Start to CannonComes, Shoot, ShootOut and Land by way of tweens, timers and the end of the
 * first sequence. The flight and the cannon's departure finish independently, and flightAndCannon
 * joins them before the jump home and Complete. Headless parties follow the same steps and times
 * without the cannon and clips.
 */
#include "game/visuals/characters/heroes/skelv_ultimate.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

namespace
{

// Sequences of the figure, counted from that of the ultimate.
constexpr std::int32_t cannonSequence = 1, missileSequence = 2;
constexpr std::int32_t runFrame = 6; // of the ultimate
constexpr std::int32_t arrivedFrame = 20, shotFrame = 50; // of the cannon's
constexpr Vector2 muzzle{100, -100};

}

void FormationCharacterAnimationSkelvUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    // On a field 1000 wide that starts at 0, the landing x lies between 700 and 800.
    landing = {field.x + field.width * engine::Utils::RandomFloatInRange(0.7f, 0.8f),
        field.y + field.height * engine::Utils::RandomFloatInRange(0.4f, 0.6f)};
    // The path starts 60 above his usual place and passes 500 above the landing point, so he comes
    // down on it steeply.
    trajectory.Clear();
    for (const Vector2 point : {character->DefaultPosition - Vector2{0, 60}, landing - Vector2{0, 500}, landing})
        trajectory.Add(point);
    // This runs only after both WaitDone calls, one from Land and one from the timer in Shoot.
    flightAndCannon.Init(WhileRunning([this] { JumpToDefault(WhileRunning([this] { Complete(); })); }));

    Graphic().ClearFrameEvents();
    const std::int32_t sequence = sequencesDef->Ultimate();
    const auto frames = static_cast<float>(Graphic().GetSequenceLength(sequence));
    way.Init(Bind(this,
                 [this, frames](float part) {
                     // He stays in place until runFrame and then covers the way in the remaining
                     // frames. With 36 frames, half the tween is frame 18, so run is (18 - 6) / 30
                     // = 0.4. The clamp holds him still during the first frames, and the lower
                     // bound of 1 prevents a division by zero in a short sequence.
                     const float run = (part * frames - runFrame) / std::max(1.f, frames - runFrame);
                     character->SetHeroPos(
                         Lerp(character->DefaultPosition, OffScreen(), std::clamp(run, 0.f, 1.f)), false);
                 }),
        SimpleTween::EaseLinear, 0, 1, SecondsOf(static_cast<std::int32_t>(frames)));
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { CannonComes(); }));
}

float FormationCharacterAnimationSkelvUltimate::SecondsOf(std::int32_t frames) const
{
    // 50 frames at 25 per second give 2 seconds. Shoot passes a difference that can be negative if
    // the sequence is shorter than shotFrame; that becomes 0.
    return static_cast<float>(std::max(0, frames)) / std::max(1.f, Graphic().Framerate());
}

Vector2 FormationCharacterAnimationSkelvUltimate::OffScreen() const
{
    return {-100, character->DefaultPosition.y};
}

// --- The cannon

void FormationCharacterAnimationSkelvUltimate::CannonComes()
{
    // The tween would otherwise go on setting his position and pull him back from where he is
    // parked.
    way.Stop();
    character->SetHeroPos({-100, -100}, false);
    Graphic().stop();
    const std::int32_t sequence = sequencesDef->Ultimate() + cannonSequence;
    if (!character->GameController().GameInstance().IsHeadless() && character->Parent()) {
        // The cannon uses the figure's own graphic with another sequence, so the figure itself
        // stays free for the flight.
        cannon = New<Drawable>(Graphic().GraphicID());
        cannon->SetMouseEnabled(false);
        cannon->SetStopAtEnd(true);
        cannon->SetSequence(sequence);
        cannon->gotoAndPlay(0);
        cannon->SetPosition(OffScreen());
        cannon->SetZ(OffScreen().y - 0.5f);
        character->Parent()->addChild(cannon);
        rolling.Init(Bind(cannon,
                         [node = cannon.Get(), from = OffScreen(), to = character->DefaultPosition](
                             float part) { node->SetXYUnrounded(Lerp(from, to, part)); }),
            SimpleTween::EaseLinear, 0, 1, SecondsOf(arrivedFrame));
    }
    // Like the cannon's picture it goes on while the party waits for loot.
    New<engine::SimpleTimer>(SecondsOf(shotFrame), WhileRunning([this] { Shoot(); }));
}

void FormationCharacterAnimationSkelvUltimate::Shoot()
{
    const FormationSlot* const slot = character->ParentSlot();
    // Without a slot there is no hero to look up, and a hero without this handler is passed over
    // too.
    if (auto* const piece
        = ActiveEffectKeyHandler::GetHandler<SkelvOneGoldPieceHandler>(slot ? slot->GetHero() : nullptr))
        piece->CannonLaunched();
    ShakeScreen(5, 0.1f);
    const std::int32_t sequence = sequencesDef->Ultimate() + cannonSequence;
    // What is left of the cannon's sequence after the shot: 80 frames at 30 per second leave 30
    // frames, or 1 second, for rolling out.
    const float secondsOut = SecondsOf(Graphic().GetSequenceLength(sequence) - shotFrame);
    if (cannon) {
        const Vector2 place = character->DefaultPosition;
        ShowClip(7088, place + muzzle, place.y - 0.5f, 3, 205);
        ShowClip(446, place + muzzle, place.y - 0.5f, 2, -70, 0.25f);
        rolling.Init(Bind(cannon,
                         [node = cannon.Get(), place, to = OffScreen()](
                             float part) { node->SetXYUnrounded(Lerp(place, to, part)); }),
            SimpleTween::EaseLinear, 0, 1, secondsOut);
    }
    // Both ends must be announced before the timer and the flight start, or the first to finish
    // could not be matched against the count.
    flightAndCannon.WaitMany(2);
    flightAndCannon.Go();
    New<engine::SimpleTimer>(secondsOut, WhileRunning([this] { flightAndCannon.WaitDone(); }));
    ShootOut();
}

void FormationCharacterAnimationSkelvUltimate::ShowClip(
    std::int32_t graphic, Vector2 place, float z, float scale, float rotation, float alpha)
{
    if (character->GameController().GameInstance().IsHeadless() || !character->Parent())
        return;
    const auto clip = New<Drawable>(graphic);
    clip->SetMouseEnabled(false);
    clip->SetPosition(place);
    clip->SetZ(z);
    clip->SetScale(scale);
    clip->SetRotation(rotation);
    clip->SetAlpha(alpha);
    character->Parent()->addChild(clip);
    // Each clip removes itself when it has played; the list lets Deactivate remove those cut
    // short.
    clips.push_back(clip);
    engine::PlayWithCallback::Play(*clip, 0, Bind<&Drawable::RemoveFromParent>(clip.Get()));
}

// --- His flight

void FormationCharacterAnimationSkelvUltimate::ShootOut()
{
    Graphic().SetSequence(sequencesDef->Ultimate() + missileSequence);
    Graphic().gotoAndPlay(0);
    way.Init(Bind(this,
                 [this, last = trajectory[0]](float part) mutable {
                     // The direction comes from the step since the last call, so the lambda keeps
                     // its own last point. The y axis points down, hence the minus: a step of (1,
                     // 1) turns him to -45 degrees.
                     const Vector2 now = trajectory.GetPositionAlongPath_Accurate(part), step = now - last;
                     character->SetRotation(std::atan2(-step.y, step.x) / std::numbers::pi_v<float> * 180);
                     character->SetHeroPos(now, true);
                     last = now;
                 }),
        SimpleTween::EaseLinear, 0, 1, 0.5f);
    way.OnFinish = WhileRunning([this] { Land(); });
}

void FormationCharacterAnimationSkelvUltimate::Land()
{
    character->SetHeroPos(landing, true);
    character->SetRotation(0);
    Graphic().SetStopAtEnd(false);
    Graphic().SetSequence(sequencesDef->Idle());
    Graphic().gotoAndPlay(0);
    ShakeScreen(10, 0.25f);
    ShowClip(5244, landing, landing.y + 1, 3);
    // Monsters have moved or died since Start, so the targets are picked again at the moment of
    // impact. Without a source the old list is used.
    if (targetSource) {
        targetSource->Reset();
        targetSource->GetNewTargets();
        targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    }
    DoDamage(targets);
    flightAndCannon.WaitDone();
}

void FormationCharacterAnimationSkelvUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    // A blow can end the attack or change the list, so both are tested before each target.
    for (std::size_t i = 0; i < struck.size() && attackInstance; ++i)
        DealDamage(*struck[i]);
    DoDamageFinished();
}

void FormationCharacterAnimationSkelvUltimate::Deactivate(bool finished)
{
    // Tweens and waiter stop first, so that none of them moves him or starts the jump home after
    // his position is restored.
    way.Stop();
    rolling.Stop();
    flightAndCannon.Clear();
    Graphic().ClearFrameEvents();
    character->RestoreDefaultPosition();
    character->SetRotation(0);
    // The members are emptied before the nodes are removed, so a second call finds nothing left to
    // do.
    if (const Ref<Drawable> gone = std::exchange(cannon, nullptr))
        gone->RemoveFromParent();
    for (const Ref<Drawable>& clip : std::exchange(clips, {}))
        clip->RemoveFromParent();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
