/*
 * Drives how a monster looks: its graphic and extra layers, the pose it plays, its size and what a
 * hit shows. Pose changes go through SetAnimation, which can refuse or redirect a request, ends an
 * attack that is being left, may carry out a pending death, and then shows the sequence and
 * signals the layers. When a pose ends, CurrentAnimationCompleted picks the next one. `scale`
 * holds the size that hits and tweens return to. Layers, flashes and blood come from pools and
 * have to be given back.
 */
#include "engine/core/timer_group.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_additional_graphic_layer.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/hud/monster_health_bar.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/electrify_floor.h"
#include "game/visuals/effects/flash_effect.h"
#include "game/visuals/effects/play_alone.h"

namespace game
{

namespace
{

using LayerPool = engine::SharedPool<MonsterAdditionalGraphicLayer>;
using FlashPool = engine::SharedPool<FlashEffect, Monster>;
using BloodPool = engine::SharedPool<engine::Drawable, struct MonsterBlood>;

constexpr float largestScale = 2; // whatever effects do
constexpr float flashTime = 0.05f;
constexpr float flashPause = 0.15f; // many hits in a row would keep the monster white
constexpr float squashTime = 0.1f;
constexpr float mirrored = -1; // figures are drawn looking to the right
constexpr std::array bloodGraphics = {434, 435, 436, 437};

// The monsters' graphics that were used last stay loaded.
class LoadedGraphics : public base::Object, public base::Singleton<LoadedGraphics>
{
public:
    // A graphic that is already listed moves to the end, so there are no duplicates and the front
    // is the one unused for longest. With 8 graphics listed, a ninth unloads the front one.
    void Used(engine::GraphicDef* graphic)
    {
        if (!graphic)
            return;
        std::erase(graphics, graphic);
        graphics.push_back(graphic);
        if (graphics.size() <= most)
            return;
        engine::GraphicFactory::Instance().UnloadGraphicDef(*graphics.front());
        graphics.erase(graphics.begin());
    }

private:
    static constexpr std::size_t most = 8;
    std::vector<Ref<engine::GraphicDef>> graphics; // the newest last
};

}

// Layers are only added here, so those of an earlier graphic stay in the list unless RemoveLayers
// has run first.
void Monster::SetGraphic(std::int32_t id)
{
    graphic->LoadFromGraphicID(id);
    LoadedGraphics::Instance().Used(graphic->Graphic());
    graphic->ClearFrameEvents();
    if (invisible)
        graphic->RemoveFromParent();
    else
        addChild(graphic);
    for (const AdditionalLayer& layerDef : def->AdditionalLayers) {
        const Ref<MonsterAdditionalGraphicLayer> layer = LayerPool::Instance().GetNextObject();
        layer->Init(layerDef, *this);
        layer->SetVisible(true);
        layers.push_back(layer);
        // An invisible monster gets its layers too, but they stay outside the display tree, where
        // their UpdateFrame does nothing.
        if (!invisible)
            controller.GameScreen().CharacterLayer().addChild(layer);
    }
    UpdateScale();
}

void Monster::RemoveLayers()
{
    // The flash has to end while the layers are still listed and alive: this takes the pooled
    // effects off them, so no layer goes back to its pool with a flash on it. Stopping the timer
    // keeps its closure from running later.
    flashTimer.Stop();
    FlashComplete();
    for (const Ref<MonsterAdditionalGraphicLayer>& layer : std::exchange(layers, {})) {
        layer->Clear();
        layer->RemoveFromParent();
        LayerPool::Instance().ReturnObject(layer);
    }
}

engine::Drawable* Monster::FirstLayer() const
{
    return layers.empty() ? nullptr : layers.front().Get();
}

Rect Monster::ClickRect() const
{
    return graphic->LocalRectToGlobal(graphic->GetBounds());
}

float Monster::MonsterGraphicOffsetY() const
{
    return graphic->Y();
}

void Monster::UpdateMonsterGraphicOffset(Vector2 offset)
{
    graphic->SetPosition(offset);
}

AnimationSequencesDef& Monster::AnimationFrames() const
{
    return def->AnimationFrames;
}

// --- Poses

void Monster::SetAnimation(Symbol name, bool overrideAnimationHandling, Symbol specificSequence)
{
    const bool dies = deathAnimation && !IsAlive(); // its death waits for the end of a pose
    // A locked pose can't be changed even with the override, while the override does get past a
    // pending death.
    if (lockAnimation || (dies && !overrideAnimationHandling))
        return;
    if (name == "walk"_sym && currentlyStatic) {
        name = "idle"_sym;
        specificSequence = {};
    }
    const Symbol before = animation;
    const bool leaves = name != before;
    // DoMonsterHitEffect counts a hit before it asks for the pose, so with StunsAllowed 2 the
    // third hit no longer disturbs a shot. Apart from that, a living monster with projectiles left
    // refuses to leave an active shot; with none left, or when dead, the attack is ended here and
    // the new pose goes on.
    if (before == "shoot"_sym && !overrideAnimationHandling) {
        if (name == "hit"_sym && hitCount > StunsAllowed)
            return;
        if (currentAttack && currentAttack->Active && leaves) {
            if (IsAlive() && projectilesLeft > 0)
                return;
            EndAttack();
        }
    }
    if (before == "attack"_sym && leaves && currentAttack && currentAttack->Active)
        currentAttack->Deactivate();
    // Both branches can end the monster's life, and `animation` still holds the old pose while
    // they run. Only a death that happens right here stops the change; a monster that was dead
    // before goes on, which lets its death pose through.
    const bool wasAlive = IsAlive();
    if (InAttackingAnimation() && leaves)
        CheckDieAfterDamageHero();
    else if (before == "hit"_sym && !HasHealth() && IsInFinalHealthRange())
        Killed(LastHitInfo(lastHit));
    if (wasAlive && !IsAlive())
        return; // a dead monster keeps the pose of its death

    animation = name;
    DeactivateParticles();
    const AnimationSequencesDef& frames = def->AnimationFrames;
    // A specific sequence replaces the lookup by role for this one request.
    const auto sequenceOr
        = [&](Symbol role) { return frames.GetAnimation(specificSequence.IsEmpty() ? role : specificSequence); };
    if (name == "hit"_sym)
        PlayOnce(frames.GetHit());
    else if (name == "attack"_sym)
        PlayOnce(sequenceOr("attack"_sym));
    else if (name == "shoot"_sym)
        PlayShot(sequenceOr("shoot"_sym));
    else if (name == "walk"_sym) {
        lastWalkAnimation = name;
        ShowSequence(specificSequence.IsEmpty() ? frames.Walk() : frames.GetAnimation(specificSequence));
        // A stunned monster takes the new sequence but stands still on its first frame.
        if (stunned)
            graphic->gotoAndStop(1);
        else
            graphic->gotoAndPlay(1);
        // With an alternate walk the sequence stops at its end, so that CurrentAnimationCompleted
        // can choose the sequence for the next round. Otherwise the walk loops.
        graphic->SetStopAtEnd(!def->AlternateWalkSequence.IsEmpty());
        // A walk with a single frame has no movement of its own, so the figure is rocked instead.
        if (def->UseWobble && graphic->TotalFrames() == 1)
            WobbleWalk();
    } else if (name == "idle"_sym) {
        ShowSequence(frames.Idle());
        graphic->ClearFrameEvents(frames.Idle());
        if (stunned)
            graphic->gotoAndStop(1);
        else
            graphic->gotoAndPlay(1);
        graphic->SetStopAtEnd(false);
    } else if (name == "charge"_sym || name == "koed"_sym || name == "die"_sym) {
        const bool charges = name == "charge"_sym;
        ShowSequence(charges ? frames.Charge() : frames.KOed());
        graphic->gotoAndPlay(charges ? 0 : 1);
        // CurrentAnimationCompleted picks no successor for these three poses, so they rest on
        // their last frame until another pose is requested.
        graphic->SetStopAtEnd(true);
    }
}

// Use this rather than setting the sequence on the graphic directly: the layers learn of the
// change through OnSequenceChanged. The signal goes out before the caller sets the start frame.
void Monster::ShowSequence(std::int32_t sequence)
{
    graphic->SetSequence(sequence);
    OnSequenceChanged();
}

// Valid numbers run from 0 to NumSequences() - 1. A negative number counts as a missing pose.
bool Monster::HasSequence(std::int32_t sequence) const
{
    return sequence >= 0 && sequence < graphic->NumSequences();
}

void Monster::PlayOnce(std::int32_t sequence)
{
    const bool exists = HasSequence(sequence);
    if (exists) {
        ShowSequence(sequence);
        graphic->gotoAndPlay(1);
        graphic->SetStopAtEnd(true);
    }
    // Nothing plays in a missing or single-frame pose that could bring it to an end, so a timer
    // completes it.
    if (!exists || graphic->TotalFrames() == 1)
        CompleteMissingAnimation();
}

void Monster::PlayShot(std::int32_t sequence)
{
    projectilesFired = 0;
    if (HasSequence(sequence)) {
        ShowSequence(sequence);
        graphic->gotoAndPlay(1);
        graphic->SetStopAtEnd(true);
        const std::int32_t count = graphic->TotalFrames();
        const AttackAnimationInfo* info = currentAttack ? currentAttack->AnimationInfo() : nullptr;
        // A ShootFrame of 0 means the last frame: with 12 frames the shot leaves at frame 11. A
        // ShootFrame of 15 in the same sequence lies outside it, so the shot is fired at once
        // below and the pose is completed by the timer.
        const std::int32_t fireFrame = info && info->ShootFrame() != 0 ? info->ShootFrame() : count - 1;
        // The fire frame can differ from one attack to the next, so an event left from an earlier
        // shot would fire an extra projectile.
        graphic->ClearFrameEvents(sequence);
        if (count > 1 && fireFrame < count) {
            graphic->SetFrameEvent(sequence, fireFrame, Bind<&Monster::AnimationFireFrame>(this));
            return;
        }
    }
    AnimationFireFrame(*graphic);
    CompleteMissingAnimation();
}

// Figures that lack a pose must come out of it all the same.
void Monster::CompleteMissingAnimation()
{
    missingAnimationTimer.Start(1, Bind<&Monster::AnimationCompleted>(this));
}

void Monster::CurrentAnimationCompleted(bool forceRestart)
{
    // Losing all health kills only in the final health range; before that the monster has further
    // ranges to go through.
    const bool healthGone = !HasHealth() && IsInFinalHealthRange();
    if (animation == "hit"_sym && healthGone)
        Killed(LastHitInfo(lastHit));
    // A monster that is stunned, out of health or inactive gets no next pose from here.
    if (stunned || healthGone || !active)
        return;
    if (animation == "attack"_sym)
        SetAnimation("idle"_sym);
    else if (animation == "shoot"_sym)
        SetAnimation(atMinRangedDistance ? "idle"_sym : "walk"_sym, true);
    else if (animation == "hit"_sym) {
        const bool ranged = CurrentAttackRanged();
        const bool inPlace = ranged ? atMinRangedDistance : isInRangeOfAttackTarget;
        // Without an attack the monster walks on. With one it idles if it is in place or its
        // attacks are paused, and walks otherwise. Being in place means the minimum distance for a
        // ranged attack and the target's range for a melee one.
        SetAnimation(!currentAttack || (!inPlace && !pauseAttacks) ? "walk"_sym : "idle"_sym);
    } else if (animation == "walk"_sym) {
        Symbol sequence;
        // With AlternateWalkEvery 3 the counter goes 2, 1, 0 after an alternate round, so two
        // plain rounds follow it and the next is alternate again.
        if (!def->AlternateWalkSequence.IsEmpty() && --alternateWalkCounter <= 0) {
            alternateWalkCounter = def->AlternateWalkEvery;
            sequence = def->AlternateWalkSequence;
        }
        SetAnimation("walk"_sym, false, sequence);
    } else if (animation == "idle"_sym && forceRestart)
        SetAnimation("idle"_sym);
}

// One run swings the angle from 0 to 5, back through 0 to -5 and to 0, then starts itself again.
// As a run ends upright, a monster that has stopped walking isn't left tilted; the check at the
// top ends the chain.
void Monster::WobbleWalk()
{
    if (wobbleWalkTween.Active() || animation != "walk"_sym)
        return;
    const auto turn = [this](float angle) { graphic->SetRotation(std::sin(angle) * 5); };
    wobbleWalkTween.Init(Bind(this, turn), engine::SimpleTween::EaseLinear, 0, 2 * std::numbers::pi_v<float>, 0.3f);
    wobbleWalkTween.OnFinish = Bind<&Monster::WobbleWalk>(this);
}

// --- Size

void Monster::CalculateMonsterScale()
{
    const auto factor = static_cast<float>(effects.GetEffectChainValue("monster_scale_mod"_sym, 1, Query()));
    const auto own = static_cast<float>(def->Scale);
    // The limit applies before additionalScale. With Scale 1.5, factor 1.2 and powerScale 1.5 the
    // product 2.7 is cut to 2, and an additionalScale of 1.1 makes that 2.2. With IgnoreScaleLimit
    // the limit is Scale itself, so a large figure keeps its size, and effects can shrink it but
    // not enlarge it.
    scale = additionalScale * std::min(def->IgnoreScaleLimit ? own : largestScale, own * factor * powerScale);
}

// Mirroring touches only the x scale: for 1.5 an unflipped monster gets -1.5 and 1.5, a flipped
// one 1.5 and 1.5. The y scale can thus be read as the size shown now, and readers of the x scale
// need its absolute value.
void Monster::SetGraphicScale(float to)
{
    graphic->SetScaleX(flipScale * mirrored * to);
    graphic->SetScaleY(to);
}

void Monster::UpdateScale()
{
    CalculateMonsterScale();
    SetGraphicScale(scale);
}

void Monster::SetAdditionalMonsterScale(float to)
{
    additionalScale = to;
    UpdateScale();
}

void Monster::SetFlipped(bool flipped)
{
    flipScale = flipped ? -1 : 1;
    SetGraphicScale(scale);
}

void Monster::MonsterScaleEffectCallback()
{
    const float before = scale;
    CalculateMonsterScale();
    // A monster of size 0 takes its new size at once instead of growing.
    if (before == 0)
        return SetGraphicScale(scale);
    // Starting from the y scale instead of `before` lets a change that arrives during a running
    // tween go on from the size on screen.
    updateScaleTween.Init(
        Bind<&Monster::SetGraphicScale>(this), engine::SimpleTween::EaseLinear, graphic->ScaleY(), scale, 0.5f);
}

// --- Hits

void Monster::DoMonsterHitEffect(Quad damage, bool doHitAnimation)
{
    if (Indestructable())
        return;
    ++hitCount;
    // Both ends are `scale`, so the size stays the same. The tween's end matters:
    // MonsterHitEffectScaleFinished then checks for death.
    scaleTween.Init(Bind<&Monster::SetGraphicScale>(this), engine::SimpleTween::EaseLinear, scale, scale, squashTime);
    scaleTween.OnFinish = Bind<&Monster::MonsterHitEffectScaleFinished>(this);

    // With 30 health in the final range, 40 damage kills, but an ArmorBased monster with armorLeft
    // 2 survives it; with armorLeft 1 it dies.
    const bool kills = health - damage <= Quad() && IsInFinalHealthRange()
        && (CurrentHealthRange().HealthType != MonsterHealthType::ArmorBased || armorLeft < 2);
    // A melee attack is broken off only by a killing hit. A ranged one can be interrupted by any
    // hit, as far as SetAnimation allows it.
    if (doHitAnimation && def->HitStuns && (kills || !InAttackingAnimation() || CurrentAttackRanged()))
        SetAnimation("hit"_sym);
    FlashMonster();
    // The exchange makes the knock back and the ground splatter happen once, however many hits
    // follow the killing one.
    if (kills && !std::exchange(killingBlowHit, true)) {
        if (!isStatic && !InPushBack())
            knockBack.Init(Bind<&engine::Drawable::SetX>(this), engine::SimpleTween::QuadEaseOut, X(), X() + 20, 0.1f);
        parentArea->AddBloodSplatter({std::trunc(X()) + 60, std::trunc(Y())}, {1, 1}, "BloodGroundSplat");
        Bleed();
    }
    Bleed();
}

// Catches monsters that took no hit pose, for example with HitStuns off. For those in the pose,
// its end or a change of pose can bring the death first. The knock back is stopped before that, so
// it doesn't move X any further.
void Monster::MonsterHitEffectScaleFinished()
{
    knockBack.Stop();
    if (!HasHealth() && IsInFinalHealthRange())
        Killed(LastHitInfo(lastHit));
    SetGraphicScale(scale);
}

// Shows a hit without damage: hitCount stays as it is, so it doesn't use up StunsAllowed.
void Monster::DoFakeHitEffect(bool hitAnimation, bool flashes)
{
    if (hitAnimation && !(InAttackingAnimation() && !CurrentAttackRanged()))
        SetAnimation("hit"_sym);
    if (flashes)
        FlashMonster();
}

void Monster::ShowDust(bool visible)
{
    if (dust)
        dust->SetVisible(visible);
}

void Monster::FlashMonster()
{
    // flashTimer is active during the flash and the pause after it, 0.05 + 0.15. With hits at 0,
    // 0.1 and 0.25 the second shows no flash and the third does.
    if (flashTimer.Active() || UserOptions::Instance().DisableFlashingEffects || !Party().FullUI() || IsHeadless())
        return;
    graphic->AddLiveEffect(flash);
    for (MonsterAdditionalGraphicLayer* layer : layers) {
        if (std::ranges::any_of(layerFlashes, [layer](const auto& entry) { return entry.first == layer; }))
            continue;
        const Ref<FlashEffect> effect = FlashPool::Instance().GetNextObject();
        layer->AddLiveEffect(effect);
        layerFlashes.emplace_back(layer, effect);
    }
    flashTimer.Start(flashTime, Bind(this, [this] {
        FlashComplete();
        flashTimer.Start(flashPause, {}); // last: it ends this closure
    }));
}

// Also called when no flash is on; the list is then empty. A layer may be gone by now, but its
// effect still returns to the pool.
void Monster::FlashComplete()
{
    graphic->RemoveLiveEffect(flash);
    for (const auto& [layer, effect] : std::exchange(layerFlashes, {})) {
        if (layer)
            layer->RemoveLiveEffect(effect);
        FlashPool::Instance().ReturnObject(effect);
    }
}

void Monster::Bleed()
{
    if (blood || !Parent() || UserOptions::Instance().DisableBlood || Party().InOfflineMode() || IsHeadless())
        return;
    blood = BloodPool::Instance().GetNextObject();
    blood->SetPosition({X() + 50, Y() - 80 + 20 * engine::LooksPart()});
    // A drawable from the pool keeps the graphic of its first use, so the random choice is made
    // only for one that has none yet.
    if (!blood->Graphic())
        blood->LoadFromGraphicID(
            bloodGraphics[static_cast<std::size_t>(engine::LooksRandom().Next(0, bloodGraphics.size()))]);
    blood->SetStopAtEnd(true);
    blood->AnimationCompleted = [](engine::Drawable& played) { // the monster may be gone by then
        played.RemoveFromParent();
        BloodPool::Instance().ReturnObject(&played);
    };
    blood->gotoAndPlay(0);
    Parent()->addChild(blood);
}

void Monster::ActivateParticles()
{
    if (invisible || flying)
        return DeactivateParticles();
    if (particlesActive || IsHeadless())
        return;
    particlesActive = true;
    if (!dust)
        dust = New<engine::Drawable>("Effect_MonsterDust");
    // Index 0 puts the dust beneath the monster's other children.
    addChildAt(dust, 0);
    dust->SetFramerate(10);
    dust->gotoAndPlay(0);
    dust->SetX(30);
}

void Monster::DeactivateParticles()
{
    // The flag is set only together with a dust drawable, which is why `dust` needs no check
    // below.
    if (!std::exchange(particlesActive, false))
        return;
    dust->RemoveFromParent();
    dust->stop();
}

void Monster::ApplyVisualEffect(const Json& details)
{
    if (SafeRead::GetSymbol(details, "effect"_sym) == "electrify_floor"_sym && !IsHeadless())
        PlayAlone(controller, New<ElectrifyFloor>(controller));
}

// --- Texts and the pointer

void Monster::PopMonsterText(const PopTextInfo& info, float delay)
{
    if (GameSettings::Instance().HideDamageText || !Parent() || IsHeadless())
        return;
    if (delay > 0) {
        // The delayed call comes back through this method, so the checks above are made again when
        // the text is due. The weak reference drops the text if the monster is gone by then.
        New<engine::SimpleTimer>(delay, Bind(this, [this, info, life = Weak<Monster>(this)] {
            if (life)
                PopMonsterText(info);
        }));
        return;
    }
    PopTextInfo text = info;
    text.UseRealTimeTweens = true;
    IPopTextSource* source = this;
    // Monsters close together share one source, so their texts can be merged. A group with a
    // single member brings nothing, and the monster remains the source.
    if (UserOptions::Instance().EnableDamageTextDistanceMerging)
        if (PopTextSourceGroup* group = parentArea->GetMonsterSpatialHash().GetGroupedPopTextSource(*this);
            group && group->GetNumMonstersInGroup() > 1)
            source = group;
    PopText::Play(*source, text);
}

void Monster::BringToFront(bool entered)
{
    if (entered == isMouseOn)
        return;
    isMouseOn = entered;
    if (!healthBar)
        return;
    if (entered) {
        // Under the monster's parent the bar is drawn over neighbouring monsters. On leaving, it
        // returns to the monster. Either move changes the space its coordinates refer to, so
        // PositionHealthBar has to follow.
        if (Y() <= static_cast<float>(controller.PlayAreaRect().MaxPlayAreaHeight()) && !isStatic && Parent())
            Parent()->addChild(healthBar);
        healthBar->FadeTag(true);
    } else {
        if (healthBar->Parent() != this)
            addChild(healthBar);
        if (!UserOptions::Instance().EnemyInfoAlwaysOn)
            healthBar->FadeTag(false);
    }
    PositionHealthBar();
}

// The result tells whether the monster has the marker overlay, not whether it is selected.
bool Monster::OnGamepadSelectionChanged(bool selected)
{
    OverlayDef marker;
    marker.ManualGraphic = "gamepad";
    Overlay* const overlay = GetOverlay(marker, false);
    if (overlay)
        overlay->Graphic().SetAlpha(selected ? 1 : 0.5f);
    return overlay;
}

}
