/*
 * Shows the figure of a hero or companion: loads its graphic, picks its pose, scales and places
 * it, and runs its attack and hop animations. SetNormalGraphicState picks KO, idle or walk from
 * the state of hero, slot and area; hits and evasions return to it at their end. A pose first
 * stops the active animation, then sets its sequence, then plays. Animations are cached by maker
 * with one active at a time, and an attack's end comes back through AttackDone.
 */
#include "game/visuals/characters/formation_character.h"

#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character_animation.h"
#include "game/visuals/characters/heroes/hop.h"

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

FormationCharacter::FormationCharacter(OstvarsGameController& controller)
    : controller(controller),
      heroGraphic(New<Drawable>()),
      aniFrames(New<AnimationSequencesDef>())
{
    SetMouseEnabled(false);
    heroGraphic->SetMouseEnabled(false);
    addChild(heroGraphic);
}

Area* FormationCharacter::GetArea() const
{
    return &controller.GetArea();
}

Drawable* FormationCharacter::CharacterLayer() const
{
    return &controller.GameScreen().CharacterLayer();
}

void FormationCharacter::SetAnimationFrames(const AnimationSequencesDef& to)
{
    aniFrames = &to;
}

// Each frame of an animation has other bounds. With these the pointer would find several heroes in turn.
Rect FormationCharacter::PointerArea() const
{
    const std::int32_t pose = heroGraphic->GetSequence();
    // Measured once, in the first idle or walk pose seen; width 0 means not yet, and until then
    // the present frame's bounds serve.
    if (standing.width == 0 && (pose == aniFrames->Idle() || pose == aniFrames->Walk()))
        standing = heroGraphic->GetBounds();
    const Rect own = standing.width == 0 ? heroGraphic->GetBounds() : standing;
    // A mirrored figure has a negative x scale, which would make the width negative.
    const Vector2 scale{std::abs(heroGraphic->ScaleX()), heroGraphic->ScaleY()};
    return {own.x * scale.x, own.y * scale.y, own.width * scale.x, own.height * scale.y};
}

void FormationCharacter::SetShouldBeVisible(bool to)
{
    if (shouldBeVisible == to)
        return;
    shouldBeVisible = to;
    if (parentSlot)
        parentSlot->UpdateCharacterHeroShown(*this);
}

void FormationCharacter::StartGrey()
{
    // Counted because causes may overlap: after two starts and one end the figure is still grey.
    // Each start needs its own end.
    ++greyStarts;
    SetGreyscale(true);
}

void FormationCharacter::EndGrey()
{
    --greyStarts;
    SetGreyscale(greyStarts > 0);
}

void FormationCharacter::SetHeroGraphicByID(std::int32_t id, bool defaultVisible)
{
    RandomFrameOnIdle = false;
    // An animation that expects the change goes on; ClearGraphic would stop it through Idle.
    if (!activeAnimation || !activeAnimation->ExpectingHeroGraphicChange())
        ClearGraphic();
    // The old graphic's bounds don't fit the new one, so PointerArea has to measure again.
    standing = {};
    heroGraphic->LoadFromGraphicID(id);
    heroGraphic->SetFramerate(30);
    SetName(base::Concat(
        "FormationCharacter_", heroGraphic->GraphicName(), "_Instance_", controller.GameInstance().GameInstanceId()));
    // Must come before SetNormalGraphicState, whose IsAttacking test is false without a graphic
    // and would let the pose of a running attack be replaced.
    hasGraphic = true;
    DefaultVisible = defaultVisible;
    SetShouldBeVisible(defaultVisible);
    SetNormalGraphicState();
}

void FormationCharacter::ClearGraphic()
{
    SetName("FormationCharacter");
    hasGraphic = false;
    // Ends a running animation while the graphic it works on is still there.
    Idle();
    heroGraphic->SetAlpha(1);
    heroGraphic->SetFramerate(30);
    heroGraphic->SetGraphicDef(nullptr);
    heroGraphic->ClearSprite();
    heroGraphic->ClearFrameEvents();
}

// --- Poses

Hero* FormationCharacter::SlotHero() const
{
    return parentSlot ? parentSlot->GetHero() : nullptr;
}

bool FormationCharacter::AnimationsLocked() const
{
    const Hero* hero = SlotHero();
    return hero && hero->AnimationsLocked;
}

bool FormationCharacter::PartyWalks() const
{
    const Area& area = controller.GetArea();
    return area.Active() && area.IsScrolling() && controller.GetFormation().FormationCanWalk;
}

// An empty slot, an attack and locked animations leave the pose as it is. Otherwise KO comes
// before all else, and attackers who have reached the slot keep the hero idle even while the party
// walks.
void FormationCharacter::SetNormalGraphicState()
{
    const Hero* hero = SlotHero();
    if (!hero || IsAttacking() || hero->AnimationsLocked)
        return;
    if (!hero->Alive()) {
        KOed();
    } else if (parentSlot->HaveAttackingMonstersReached()) {
        Idle();
    } else {
        // Takes back a mirrored or changed x scale; the empty y keeps its value.
        SetBaseScale(1, {});
        if (PartyWalks())
            Walk(RandomFrameOnIdle && aniFrames->Walk() == aniFrames->Idle());
        else
            Idle();
    }
}

void FormationCharacter::SetNormalCompanionState()
{
    if (PartyWalks())
        Walk();
    else
        Idle();
}

void FormationCharacter::Idle(bool randomFrame)
{
    // Starting a playing pose again would throw it back to frame 0 at every call. A stopped one
    // goes through, so it can begin to play once the hero's attacks are enabled.
    if ((heroGraphic->isPlaying() && heroGraphic->GetSequence() == aniFrames->Idle()) || AnimationsLocked())
        return;
    // Stopped before the new sequence is set, so that nothing the animation does on stopping can
    // overwrite the pose.
    StopAnimation();
    Strike(aniFrames->Idle(), false);
    PlayFrames(false, randomFrame);
}

void FormationCharacter::Walk(bool randomFrame)
{
    if ((heroGraphic->isPlaying() && heroGraphic->GetSequence() == aniFrames->Walk()) || AnimationsLocked())
        return;
    StopAnimation();
    Strike(aniFrames->Walk(), false);
    PlayFrames(false, randomFrame);
}

void FormationCharacter::Hit()
{
    const Hero* hero = SlotHero();
    // Asks for the tokens themselves, not IsAttacking as Evade does: they block a hit even without
    // an active animation.
    if ((hero && (hero->Attacking() || hero->AnimationsLocked)) || !isAttackingTokens.IsEmpty())
        return;
    StopAnimation();
    Strike(aniFrames->GetHit(), true);
    // After Strike, which removes this handler.
    ReturnToNormalAtEnd();
    PlayFrames(true, false);
}

void FormationCharacter::Evade()
{
    const Hero* hero = SlotHero();
    // A negative sequence means that the figure has no such pose.
    if (aniFrames->Evade() < 0 || (hero && (hero->Attacking() || hero->AnimationsLocked)) || IsAttacking())
        return;
    StopAnimation();
    Strike(aniFrames->Evade(), true);
    ReturnToNormalAtEnd();
    PlayFrames(true, false);
}

void FormationCharacter::KOed()
{
    // Doesn't ask whether the frames still play, as Idle does: a KO pose once set isn't started
    // again.
    if (heroGraphic->GetSequence() == aniFrames->KOed() || AnimationsLocked())
        return;
    StopAnimation();
    Strike(aniFrames->KOed(), false);
    PlayFrames(true, false);
}

void FormationCharacter::Strike(std::int32_t sequence, bool stopAtEnd)
{
    heroGraphic->AnimationCompleted.Remove(
        Bind<&FormationCharacter::SetNormalGraphicState>(this)); // of a pose that didn't reach its end
    heroGraphic->SetSequence(sequence);
    heroGraphic->SetStopAtEnd(stopAtEnd);
}

void FormationCharacter::ReturnToNormalAtEnd()
{
    heroGraphic->AnimationCompleted = Bind<&FormationCharacter::SetNormalGraphicState>(this);
}

void FormationCharacter::PlayFrames(bool forcePlay, bool randomFrame)
{
    // Idle and walk stand still at frame 0 here. Hit, evade and KO force their frames to play.
    if (!forcePlay && AreDefaultAnimationsStopped()) {
        heroGraphic->gotoAndStop(0);
        return;
    }
    const std::int32_t frames = heroGraphic->TotalFrames();
    heroGraphic->gotoAndPlay(randomFrame && frames > 0 ? engine::LooksRandom().Next(0, frames) : 0);
}

bool FormationCharacter::AreDefaultAnimationsStopped() const
{
    if (!parentSlot)
        return true;
    const Hero* hero = parentSlot->GetHero();
    // Just the slot's own hero figure stands still while his attacks are disabled; another figure
    // in the slot goes on playing.
    return &parentSlot->HeroGraphic() == this && hero && !hero->AttacksEnabled();
}

// --- Place and size

void FormationCharacter::SetHeroPos(Vector2 to, bool updateDepth)
{
    SetPosition(to);
    if (updateDepth && parentSlot)
        SetZ(parentSlot->CalculateClipZ(*this, to.y) - parentSlot->HeroGraphicOffset().y);
}

void FormationCharacter::RestoreDefaultPosition()
{
    SetPosition(DefaultPosition);
    RestoreDefaultDepth();
    // Turns the figure back from a mirrored state. Without baseScale the next UpdateScale would
    // mirror it again.
    baseScale.x = std::abs(baseScale.x);
    SetScaleX(std::abs(ScaleX()));
    heroGraphic->SetScaleX(std::abs(heroGraphic->ScaleX()));
}

void FormationCharacter::RestoreDefaultDepth()
{
    SetZ(DefaultDepth);
}

void FormationCharacter::SetBaseScale(std::optional<float> x, std::optional<float> y)
{
    baseScale = {x.value_or(baseScale.x), y.value_or(baseScale.y)};
    // Without a running tween the modifier has fully arrived, hence 1; during one the new base
    // applies at the point reached.
    UpdateScale(scaleTween.Active() ? scaleTween.TweenValue() : 1);
}

void FormationCharacter::SetScaleMod(float scaleMod, bool instant, float seconds, Callback<void()> done)
{
    // The new change starts from where the last one has got to: from 1 to 2 at part 0.4 gives 1.4,
    // so the size doesn't jump.
    fromScaleMod += (toScaleMod - fromScaleMod) * scalePart;
    toScaleMod = scaleMod;
    scalePart = 0;
    if (scaleTween.Active()) {
        scaleTween.Stop();
        // The change cut short counts as done for its caller, who is told before the new callback
        // takes the place of his.
        onScaled.CallOnce();
    }
    onScaled = std::move(done);
    if (instant) {
        UpdateScale(1);
        onScaled.CallOnce();
        return;
    }
    scaleTween.Init(Bind<&FormationCharacter::UpdateScale>(this), SimpleTween::EaseLinear, 0, 1,
        seconds >= 0 ? seconds : std::abs(toScaleMod - fromScaleMod));
    scaleTween.OnFinish = Bind<&FormationCharacter::ScaleFinished>(this);
}

void FormationCharacter::ScaleFinished()
{
    onScaled.CallOnce();
}

void FormationCharacter::UpdateScale(float part)
{
    scalePart = part;
    const float mod = fromScaleMod + (toScaleMod - fromScaleMod) * part;
    heroGraphic->SetScaleX(mod * baseScale.x);
    heroGraphic->SetScaleY(mod * baseScale.y);
}

// --- Attacks

bool FormationCharacter::Attack(Hero& hero, AttackDef& attackDef, bool isRegularHeroAttack, AttackCallback done,
    std::optional<Quad> damage, TargetsCallback setupTargets, bool isAsyncAttack)
{
    HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
        controller, *this, hero, attackDef, isRegularHeroAttack, std::move(setupTargets));
    attack.IsAsyncAttack = isAsyncAttack;
    // Damage given by the caller goes before the attack's own override.
    if (!damage)
        damage = attack.OverrideAttackDamage;
    AttackCallback ended = Bind<&FormationCharacter::AttackDone>(this); // costs nothing: it may have no targets
    if (done)
        ended = Bind(this, [this, done = std::move(done)](bool finished, HeroAttackInstance& attack) {
            // The figure is put back first. If the caller starts another attack from done,
            // AttackDone would otherwise forget that one's animation.
            AttackDone(finished);
            done(finished, attack);
        });
    return attack.Start(std::move(ended), damage);
}

void FormationCharacter::AttackDone(bool finished)
{
    // StartAttackAnimation shows figures that are hidden by default; they go again even if the
    // attack was cut short.
    if (!DefaultVisible)
        SetShouldBeVisible(false);
    // After an attack cut short, whoever stopped it decides what follows: StopAnimation forgets
    // the animation, and SetAnimation puts another in its place.
    if (finished) {
        ForgetAnimation();
        SetNormalGraphicState();
    }
}

bool FormationCharacter::IsAttacking() const
{
    // Tokens don't suffice by themselves: there must be a graphic and an active animation too.
    return hasGraphic && activeAnimation && (!isAttackingTokens.IsEmpty() || activeAnimation->IsAttack());
}

std::int32_t FormationCharacter::StartIsAttackingManually()
{
    // Each call gets a number of its own, so that overlapping callers can be told apart; they
    // count until the set is empty.
    isAttackingTokens.Add(nextAttackingToken);
    return nextAttackingToken++;
}

// --- Animations

FormationCharacterAnimation* FormationCharacter::GetAnimation(AnimationMaker maker, bool createIfNotFound)
{
    // Each Make<T> has its own address, so there is one object for each class, made at first use.
    // The cache holds the Ref, and callers get a plain pointer.
    for (const auto& [madeBy, animation] : cachedAnimations)
        if (madeBy == maker)
            return animation;
    return createIfNotFound ? cachedAnimations.emplace_back(maker, maker(*this)).second.Get() : nullptr;
}

void FormationCharacter::StartAttackAnimation(AnimationMaker maker, const AttackRun& run)
{
    SetShouldBeVisible(true);
    // SetShouldBeVisible returns early if the flag was set already, so the slot is told here in
    // any case.
    if (parentSlot)
        parentSlot->UpdateCharacterHeroShown(*this);
    FormationCharacterAnimation* animation = GetAnimation(maker);
    // Ends the old animation before the new one starts; both may be the same cached object. It is
    // also active by the time Start runs, so IsAttacking can already see it.
    SetAnimation(animation);
    animation->Start(run);
}

void FormationCharacter::SetAnimation(FormationCharacterAnimation* to)
{
    if (activeAnimation && activeAnimation->Active())
        EndAnimation();
    activeAnimation = to;
    OnAnimationChanged();
}

void FormationCharacter::StopAnimation()
{
    if (!activeAnimation)
        return;
    EndAnimation();
    // The stop may have come through AttackDone and cleared activeAnimation already.
    // ForgetAnimation then returns at once, and OnAnimationChanged isn't called twice.
    ForgetAnimation();
}

void FormationCharacter::EndAnimation()
{
    // Set while Stop runs, so that code called from there can tell that the figure itself ends the
    // animation. There must be an active one.
    const base::Scoped ending(endsAnimation, true);
    activeAnimation->Stop();
}

void FormationCharacter::ForgetAnimation()
{
    if (!activeAnimation)
        return;
    activeAnimation = nullptr;
    OnAnimationChanged();
}

void FormationCharacter::PauseAnimation()
{
    if (activeAnimation)
        activeAnimation->Pause();
}

void FormationCharacter::RestoreAnimation()
{
    if (activeAnimation)
        activeAnimation->Resume();
}

void FormationCharacter::StartHopAnimation()
{
    auto* hop = GetAnimation<FormationCharacterAnimationHop>();
    SetAnimation(hop);
    hop->StartHop();
}

void FormationCharacter::StopHop()
{
    // Passes false so that no hop is made just to be stopped.
    auto* hop = GetAnimation<FormationCharacterAnimationHop>(false);
    if (hop && hop->Active())
        hop->Stop();
}

}
