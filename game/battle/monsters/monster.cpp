/*
 * Runs a monster's frame: clocks first, then movement, attacks and damage over time, and last its
 * depth, layers and distance effects. Update does this and hands the part for living monsters to
 * Act; PostUpdate then brings the health bar up to date. Pausing is counted, and a paused monster
 * still takes part in a few of these steps. The rest wires up the monster once for all its lives
 * and answers questions about clicks, tags, favored foes and pop texts.
 */
#include "game/battle/monsters/monster.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster_additional_graphic_layer.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/hud/monster_health_bar.h"
#include "game/visuals/effects/flash_effect.h"

namespace game
{

namespace
{

Symbol TrackingNameOf(EffectKey& key)
{
    return key.ParentEffect().Def().TrackingName;
}

}

// Sets up what outlasts a single life. There is no definition or area yet, so nothing here may use
// them.
Monster::Monster(OstvarsGameController& controller)
    : controller(controller),
      attackTargets(*this),
      damageOverTimes(*this),
      queuedDamage(*this),
      effects(&controller.ActiveCampaign(), this),
      incomingTrackedEffects(TrackingNameOf),
      critHandler(*this),
      graphic(New<engine::Drawable>()),
      flash(New<FlashEffect>())
{
    SetName("Monster Container");
    graphic->SetName("Monster Graphic");
    graphic->AnimationCompleted = Bind<&Monster::AnimationCompleted>(this);
    graphic->SetUseSkeletalScaleXFakeFlip(true);
    graphic->Events().AddMouseRollOver(Bind<&Monster::PointerEntered>(this));
    graphic->Events().AddMouseRollOut(Bind<&Monster::PointerLeft>(this));
    addChild(graphic);

    critHandler.Setup();
    effects.EffectKeyAmountChanged.Add(Bind<&Monster::CheckEffectAmountChanged>(this));
    healthBarHidden.OnTrue = Bind<&Monster::HideHealthBar>(this);
    healthBarHidden.OnFalse = Bind<&Monster::ShowHealthBar>(this);

    // These timers follow the game's own timers; the group below needs only a running game
    // instance.
    for (engine::SimpleTimer* timer : {&stunTimer, &healTimer, &explosionDelayTimer, &undeadTimer, &powerBoostTimer,
             &cancelEffectsTimer, &removeIndestructibleTimer})
        timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&controller);
    for (engine::SimpleTimer* timer : {&attackCleanupTimer, &moveAfterTargetKilledDelay, &missingAnimationTimer})
        timer->PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&controller);
}

QuellaneGameInstance& Monster::Party() const
{
    return controller.GameInstance();
}

ActiveCampaignEventDispatcher& Monster::Events() const
{
    return controller.ActiveCampaign().EventDispatcher();
}

const EffectKeyQueryParams& Monster::Query() const
{
    return controller.ControllerQueryParams();
}

bool Monster::IsHeadless() const
{
    return Party().IsHeadless();
}

const Rect& Monster::PlayArea() const
{
    return controller.PlayAreaRect().PlayArea();
}

// The name and the removal are set before the effect is applied, so they hold even if it ends at
// once. The effect is returned whether or not its requirements were met.
Ref<Effect> Monster::ApplyEffect(EffectDef& effectDef, IEffectOwner* target)
{
    const auto effect = New<Effect>(&controller, this, &effectDef, target);
    effect->OverrideOwnerName(def->Name);
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
    return effect;
}

void Monster::Update(float elapsed)
{
    constexpr float never = std::numeric_limits<float>::max();
    // The largest float means "not hit yet" and must stay untouched.
    if (timeSinceHitByAttack < never)
        timeSinceHitByAttack = std::clamp(timeSinceHitByAttack + elapsed, 0.f, never);
    // Stands before the pause check, so stun attempts run out while the monster is paused too.
    // Several that end in one pass fire a single event.
    if (!stunTimes.empty()) {
        for (float& time : stunTimes)
            time -= elapsed;
        if (std::erase_if(stunTimes, [](float time) { return time <= 0; }) > 0)
            Events().FireMonsterStunStacksChanged(*this, StunStacks());
    }
    clickThroughChunksTimeout = std::max(clickThroughChunksTimeout - elapsed, 0.f);
    if (isMouseOn || def->HealthBarBottomOffsetY)
        PositionHealthBar();
    if (HasHealth())
        targetReference->UpdatePosition();
    // While the monster is undead, its bar shows the seconds it has left instead of health.
    if (healthBar && !IsAlive() && undeadTimer.Active() && !IsHeadless())
        healthBar->SetHealth(undeadTimer.TimeSecondsLeft(), false, true);

    // A pause stops walking and attacking, but a push still carries the monster on, and damage
    // over time still ticks on a stunned one.
    if (!active || Paused()) {
        if (InPushBack())
            UpdateMovement(elapsed);
        if (stunned && IsAlive())
            UpdateDOTS(elapsed);
        return;
    }
    if (IsAlive())
        Act(elapsed);
    // Act can end in Deactivate, and then the steps below must not touch a finished life.
    if (!active)
        return;
    UpdateDepth();
    for (MonsterAdditionalGraphicLayer* layer : layers)
        layer->UpdateFrame(false);
    UpdateEffectsByDistance();
    targetReference->Update(elapsed);
}

void Monster::Act(float elapsed)
{
    CheckDoChainedAttack();
    UpdateMovement(elapsed);
    if (!active)
        return; // the monster has left the screen
    // New targets are sought only when there are none, and not before the monster has walked in.
    if (!transitioning && !attackTargets.HasTargets() && !pauseAttacks)
        UpdateAttackTarget();
    if (attackTargets.HasTargets())
        UpdateAttack();
    // Asked again, because the attack above may have cost the monster its own life.
    if (IsAlive())
        UpdateDOTS(elapsed);
    // The damage over time may have taken the last health; the clocks below then stop.
    if (!HasHealth())
        return;
    // Monsters come in from the right, so the time on screen starts once X is within the default
    // width.
    if (X() <= GameSettings::DefaultScreenWidth)
        timeAliveOnScreen += elapsed;
    timeAlive += elapsed;
    // With a multiplier of 1.5, a pass of 0.1 seconds takes 0.15 off the cooldown.
    if (currentAttack && !waitingForChainedAttack && Attackable() && !pauseAttacks)
        attackCooldownTimer -= static_cast<float>(attackTimerMultiplier * elapsed);
}

// The pending value is a single slot, so the bar changes at most once here, however many hits came
// before. The slot is emptied even when there is no bar to show it.
void Monster::PostUpdate()
{
    if (!delayedHealthBarUpdate)
        return;
    if (healthBar && !IsHeadless()) {
        const bool hurt = *delayedHealthBarUpdate < maxHealth; // otherwise only the maximum has changed
        healthBar->SetHealth(
            *delayedHealthBarUpdate, delayedHealthBarUpdateTween, hurt && !healthBarHidden.HasAnyTrue());
        PositionHealthBar();
    }
    delayedHealthBarUpdate.reset();
}

void Monster::Pause()
{
    // Only the first pause stops the picture; after two calls of Pause, one Resume changes nothing
    // yet.
    if (++pauseCount == 1)
        StopAnimation();
}

void Monster::Resume()
{
    // A Resume too many is ignored, so the count can't fall below zero and swallow a later Pause.
    if (pauseCount > 0 && --pauseCount == 0)
        ResumeAnimation();
}

void Monster::StopAnimation()
{
    graphic->stop();
}

void Monster::ResumeAnimation()
{
    if (!IsAlive())
        return graphic->play(); // its death waits for the end of the pose
    CurrentAnimationCompleted(true);
}

// The order starts at -1. Once 3 is taken, 2 and another 3 are refused, while 4 passes. An action
// without an order passes and leaves the mark alone. Ask only tests; Take also moves the mark.
bool Monster::CheckEventOrder(const Json& action, EventOrder mode)
{
    const std::optional<std::int32_t> order = SafeRead::NullableInt(action, "order"_sym);
    if (!order)
        return true;
    if (eventOrder >= *order && !SafeRead::Bool(action, "allow_out_of_order"_sym))
        return false;
    // The maximum keeps an action that is allowed out of order from moving the mark back.
    if (mode == EventOrder::Take)
        eventOrder = std::max(eventOrder, *order);
    return true;
}

// Doesn't ask CanBeClicked; that is left to the caller.
void Monster::MonsterClicked()
{
    if (!controller.Paused())
        OnClicked(*this);
}

bool Monster::CanBeClicked() const
{
    switch (CurrentHealthRange().HealthType) {
    case MonsterHealthType::Normal:
        return true;
    case MonsterHealthType::Favor:
        return false;
    default:
        // Other kinds of health take clicks only after the timeout, which Update counts down to 0.
        return clickThroughChunksTimeout <= 0;
    }
}

void Monster::AddDynamicTag(Symbol tag, base::Object& source)
{
    // The definition reports whether anything changed; if not, neither the bar nor the listeners
    // are bothered.
    if (!def->AddDynamicTag(tag, source))
        return;
    if (healthBar)
        healthBar->UpdateMonsterTagDisplay();
    Events().FireMonsterDynamicTagsChanged(*this, tag);
}

void Monster::RemoveDynamicTag(Symbol tag, base::Object& source)
{
    if (!def->RemoveDynamicTag(tag, source))
        return;
    if (healthBar)
        healthBar->UpdateMonsterTagDisplay();
    Events().FireMonsterDynamicTagsChanged(*this, tag);
}

bool Monster::IsFavoredFoe() const
{
    return parentArea && parentArea->IsMonsterFavoredFoe(*this);
}

std::vector<EffectKey*> Monster::GetFavoredFoeSources() const
{
    return parentArea ? parentArea->GetMonsterFavoredFoeSources(*def) : std::vector<EffectKey*>();
}

// Compares the hero with the source of each key that makes this monster a favored foe. Without a
// hero or an area the answer is false.
bool Monster::IsHeroFavoredFoeSource(const Hero* hero) const
{
    return hero && std::ranges::any_of(GetFavoredFoeSources(), [hero](EffectKey* key) {
        return OstvarsObjects::GetThisAs<Hero>(key->Source()) == hero;
    });
}

Vector2 Monster::GetPopTextSourcePosition() const
{
    return Position();
}

float Monster::GetPopTextSourceZDepth() const
{
    // At Y 300 the text lies at 301, while the monster lies at 300 plus its zOffset.
    return Y() + 1;
}

engine::Drawable* Monster::GetPopTextParentClip() const
{
    // The text hangs on the screen's layer and not on the monster, so it doesn't vanish or scale
    // with it.
    return &controller.GameScreen().PopTextLayer();
}

}
