/*
 * Carries a monster from its fatal blow through death to a clean state for reuse. A fatal blow
 * either uses up a respawn or is recorded before the state leaves Alive, since the later steps do
 * nothing without a recorded blow. Death then runs through a custom callback, an animation
 * handler, or both the at-death and finishing steps at once. Finishing either starts a timed
 * return as an undead or reports the kill, and one-shot flags turn a repeated finish into
 * deactivation. Deactivation undoes timers, effects, overlays and listeners, because the same
 * object can later serve as another monster.
 */
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_additional_graphic_layer.h"
#include "game/battle/monsters/monster_death_animation_handler.h"
#include "game/battle/monsters/specials/monster_special_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/monster_health_bar.h"
#include "game/visuals/projectiles/projectile.h"

// From the moment when a monster's health is gone to its return to the pool.
namespace game
{

namespace
{

using DeathTypes = MonsterSpecialTypes<MonsterDeathAnimationHandler>;
using DeathClipPool = engine::SharedPool<engine::Drawable, struct MonsterDeathClip>;

// Played when the monster's definition names no "death" sound.
constexpr std::int32_t usualDeathSound = 12;
constexpr std::size_t longestLog = 10000;

}

void Monster::Killed(const LastHitInfo& blow, std::optional<std::int32_t> deathGraphic)
{
    if (!IsAlive())
        return;
    // With two respawns in total, the first two fatal blows end here and the third one kills. On
    // this path no blow is recorded and the state stays Alive.
    if (TimesRespawned < TotalRespawns())
        return Respawn();
    // Must be set before the death process starts: StartDeathProcess and DoAtDeathEffects both
    // return early without a recorded blow.
    killingBlow = blow;
    specialDeathGraphic = deathGraphic;
    // Saved before the state changes, because GoldPosition reads this field as soon as the monster
    // is no longer alive.
    deathGoldPosition = Position();
    RemoveCurrentAttackTarget();
    state = MonsterState::Dying;
    health = {};
    // The list is taken out of the member before the walk, so the links are gone on both sides
    // afterwards. The references are weak, so a connected monster that no longer exists is
    // skipped.
    for (const Weak<Monster>& monster : std::exchange(connectedMonsters, {}))
        if (monster)
            monster->mainConnectedMonster = nullptr;
    mainConnectedMonster = nullptr;
    RemoveAllSpecialAttackHandlers();
    powerBoostTimer.Stop();
    HidePower();

    // A boss whose death belongs to an area transition waits only if the area will really play its
    // cinematic; otherwise it dies in the normal way.
    const bool beforeCinematic
        = def->DieAfterAreaTransition != DeathAreaTransitionMode::Normal && parentArea->WillAutoPlayBossCinematic();
    waitingForEndCinematic = beforeCinematic;
    // This mode skips the death process: the monster stands idle, counts as Killed at once and its
    // at-death effects run now. OnKilled gets false, so its listeners are not asked to deactivate
    // a monster that the cinematic still needs.
    if (beforeCinematic && def->DieAfterAreaTransition == DeathAreaTransitionMode::AfterTransition) {
        Events().FireBossMonsterLootSpawnLocation(*this);
        SetAnimation("idle"_sym, true);
        state = MonsterState::Killed;
        DoAtDeathEffects();
        MakeOnKilledCallback(false);
    } else
        StartDeathProcess();
    DeactivateParticles();
}

// Adds respawns for the area level to the fixed number. With a RespawnCount of 1, an increase
// every 50 levels and level 120, the result is 1 + 120 / 50 = 3. A negative count is taken as 0,
// and an interval below 1 adds nothing, which also avoids a division by zero.
std::int32_t Monster::TotalRespawns() const
{
    const std::int32_t every = def->RespawnIncreasesEvery;
    return std::max(0, def->RespawnCount) + (every >= 1 ? parentArea->GetAreaLevel()->Level() / every : 0);
}

// Brings the monster back without passing through Dying, so none of the death effects or callbacks
// run. The counter goes up first, so the event reports the number of this respawn, starting at 1
// for a fresh monster.
void Monster::Respawn()
{
    ++TimesRespawned;
    for (const Json& data : SafeRead::ListObject(def->Properties, "respawn_effects"_sym))
        if (const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromJSONObject(data)) {
            const auto source = New<SimpleEffectSource>("respawn_effects Property");
            const auto effect = New<Effect>(&controller, source, effectDef, this);
            effect->RemoveOnFinish();
            effect->CheckRequirementsAndApply();
        }
    SetAliveInfo();
    Events().FireMonsterRespawned(*this, TimesRespawned);
}

// Removes health without a hit, so the last hit is cleared and Killed receives an empty blow with
// no hero, attack or source. Unless all health ranges are to go, a monster with ranges left moves
// on to the next one instead of dying.
void Monster::KillMonster(const MonsterKill& how)
{
    lastHit = {};
    // The old amount is kept for the pop text while the member is already zero for the health
    // update that follows.
    const Quad removed = std::exchange(health, Quad());
    SetHealthDelayed(health, true);
    if (how.PopDamage && CurrentHealthRange().HealthType != MonsterHealthType::HitsBased)
        PopMonsterText({.GroupingCategory = PopTextCategory::NormalDamage, .Amount = removed});
    CancelAtStartOnlyProperties();
    if (!how.AllHealthRanges && !IsInFinalHealthRange())
        return NextHealthRange();
    // Jumps to the last range, index 2 of three, so that no remaining range can keep the monster
    // alive.
    currentHealthRange = static_cast<std::int32_t>(def->HealthRanges.size()) - 1;
    // Otherwise it dies when the animation ends.
    if (how.ForceKillNow || animation != "hit"_sym
        || (!def->DeathAnimation.IsEmpty() && def->DeathAnimationReplacesHit))
        Killed({});
}

// Returns whether a death was started. An alive monster, one without a recorded blow, or one whose
// death animation is already running gives false, so calling this again during the animation does
// not start a second one.
bool Monster::StartDeathProcess()
{
    if (IsAlive() || !killingBlow || deathAnimation)
        return false;
    // A custom death replaces everything below, including the at-death and finishing steps, which
    // this method then does not call.
    if (ManualDeath) {
        ManualDeath();
        return true;
    }
    deathAnimation = DeathTypes::Instance().GetNewHandler(def->DeathAnimation);
    if (deathAnimation) {
        deathAnimation->Go(controller, def->DeathAnimationDetails, *this, *killingBlow, specialDeathGraphic);
        return true;
    }
    // With no handler for the animation name there is nothing to wait for, so both halves of the
    // death run back to back.
    DoAtDeathActions(true);
    DoDeathFinishedActions(true);
    return true;
}

void Monster::DoAtDeathActions(bool hide)
{
    // Taken again because the monster may have moved since Killed, for instance during its death
    // animation.
    deathGoldPosition = Position();
    DoAtDeathEffects();
    // A monster with an undead respawn time keeps its body visible. Only the time is checked here;
    // the chance is rolled later in RisesAgain.
    if (hide && !UndeadRespawnTime())
        HideMonsterAtDeath();
    if (Party().IsForgroundInstance() && !IsHeadless())
        engine::SoundPlayer::Instance().PlaySound(SafeRead::Int(def->Sounds, "death"_sym, usualDeathSound));
    if (specialDeathGraphic && !IsHeadless()) {
        const Ref<engine::Drawable> clip = DeathClipPool::Instance().GetNextObject();
        clip->LoadFromGraphicID(*specialDeathGraphic);
        clip->SetPosition(Position());
        clip->SetStopAtEnd(true);
        // The pooled clip leaves its parent before it goes back, so the next user gets one that is
        // not attached to this layer.
        clip->AnimationCompleted = Bind(clip, [](engine::Drawable& ended) {
            ended.RemoveFromParent();
            DeathClipPool::Instance().ReturnObject(&ended);
        });
        clip->gotoAndPlay(1);
        parentArea->MonsterLayer().addChild(clip);
    }
    Events().FireBossMonsterLootSpawnLocation(*this);
}

void Monster::DoAtDeathEffects()
{
    // The flag is read and set in one step, so a later call, such as the one after Killed has
    // already run the effects for a cinematic, cannot repeat them.
    if (std::exchange(atDeathEffectsAdded, true) || IsAlive() || !killingBlow)
        return;
    StartEffects(true);
    OnDeathChanceMonsterExplodes();
    OnDeathSpawnMonsters();
    OnDeathChanceSpawnMonsters();
    OnDeathKills();
    OnDeathEffects();
    OnDeathDropCorruptedGem();
    ApplyRuleEffectsWhenKilled();
}

void Monster::HideMonsterAtDeath()
{
    SetVisible(false);
    for (MonsterAdditionalGraphicLayer* layer : layers)
        layer->SetVisible(false);
}

Vector2 Monster::GoldPosition() const
{
    return IsAlive() ? Position() : deathGoldPosition;
}

// --- The end, or not yet

void Monster::DoDeathFinishedActions(bool shouldDeactivate)
{
    // A second call finds the callback already made and therefore ends in DeactivateMonster.
    if (std::exchange(calledDeathFinishedActions, true))
        return MakeOnKilledCallback(true);
    HideHealthBar();
    state = MonsterState::Killed;
    // While the cinematic is pending the monster must stay active, whatever the caller asked for.
    shouldDeactivate = shouldDeactivate && !waitingForEndCinematic;
    // The time is tested first, so the random roll in RisesAgain happens only for monsters that
    // can rise at all. RisesAgain reads the recorded blow, which must therefore still be set.
    if (const std::optional<double> seconds = UndeadRespawnTime(); seconds && RisesAgain()) {
        BecomeUndead(*seconds);
        shouldDeactivate = false;
    } else if (shouldDeactivate)
        active = false;
    // Here the area takes the monster away directly, without OnKilled. In the AfterTransition mode
    // Killed has already made that callback.
    if (waitingForEndCinematic && def->DieAfterAreaTransition != DeathAreaTransitionMode::AfterTransitionAnimateFirst)
        return parentArea->DeactivateMonster(*this);
    MakeOnKilledCallback(shouldDeactivate);
}

// The shortest time wins: 10 seconds in the definition with keys of 8 and 12 gives 8. Without a
// time in the definition the first valid key supplies the start value, and with neither the result
// is empty. For a boss, only keys marked "includeBosses" count.
std::optional<double> Monster::UndeadRespawnTime() const
{
    std::optional<double> time = def->UndeadRespawnTime;
    for (const EffectKey* key :
        effects.GetEffectsByKey("monster_undead_respawn"_sym, ParentMode::IncludeParents, &Query()))
        if (key->Data().Has("amount"_sym) && (!def->Boss || key->Data().Has("includeBosses"_sym))) {
            const auto seconds = static_cast<double>(key->GetDefaultComputedAmount());
            time = std::min(time.value_or(seconds), seconds);
        }
    return time;
}

// A chance of 0.3 with a roll of 0.5 leaves the monster dead; an unset chance passes without a
// roll. After that, the attack or hero that struck the blow can still prevent the return if its ID
// is the listed exception.
bool Monster::RisesAgain() const
{
    if ((def->UndeadRespawnChance && engine::Utils::RandomDouble() > *def->UndeadRespawnChance)
        || def->DeathAnimation == "run"_sym)
        return false;
    const Json& exceptions = def->UndeadRespawnExceptions;
    const auto isException = [&exceptions](Symbol key, std::int32_t id) {
        return exceptions.Has(key) && SafeRead::Int(exceptions, key) == id;
    };
    return !(killingBlow->AttackDef && isException("killed_by_attack_id"_sym, killingBlow->AttackDef->ID))
        && !(killingBlow->Hero && isException("killed_by_hero_id"_sym, killingBlow->Hero->Def().ID));
}

void Monster::BecomeUndead(double seconds)
{
    ClearAliveInfo();
    const Json& properties = def->Properties;
    if (properties.Has("undead_graphic_id"_sym)) {
        // The overlay is a member and may hold values from an earlier death, so it starts empty.
        undeadOverlay = {};
        undeadOverlay.GraphicID = SafeRead::Int(properties, "undead_graphic_id"_sym);
        undeadOverlay.OffsetX = SafeRead::Double(properties, "undead_graphic_x"_sym);
        undeadOverlay.OffsetY = SafeRead::Double(properties, "undead_graphic_y"_sym);
        undeadOverlay.Scale = Vector2{1, 1} * SafeRead::Float(properties, "undead_graphic_scale"_sym, 1);
        undeadOverlay.SortBottom = SafeRead::Bool(properties, "undead_graphic_bottom"_sym);
        AddOverlay(undeadOverlay);
    }
    if (!def->UndeadRespawnAnimation.IsEmpty()) {
        ShowSequence(def->AnimationFrames.GetAnimation(def->UndeadRespawnAnimation));
        graphic->SetStopAtEnd(false);
        graphic->gotoAndPlay(0);
    }
    // The bar hidden by DoDeathFinishedActions comes back in grey, set up with the waiting time
    // instead of health.
    if (healthBar && !IsHeadless()) {
        const std::string bar = engine::IsConsole() ? "ConsoleHealthBarDarkGrey" : "HealthBarDarkGrey";
        const InnerBarGraphics grey = {bar, bar, {1, 1, 1, 1}};
        healthBar->Init(def, seconds, {}, nullptr, 1, &grey);
        healthBar->Show();
        PositionHealthBar();
    }
    // Deactivate stops this timer, so a monster that is taken away while waiting does not rise
    // later.
    undeadTimer.Start(static_cast<float>(seconds), Bind<&Monster::UndeadRespawn>(this));
}

// Reverses the hiding and drops the old blow, so the next death has to record its own before it
// can proceed.
void Monster::UndeadRespawn()
{
    EndDeathAnimation(); // the next death has its own
    SetVisible(true);
    for (MonsterAdditionalGraphicLayer* layer : layers)
        layer->SetVisible(true);
    killingBlow.reset();
    SetAliveInfo();
    StartLive();
}

void Monster::EndDeathAnimation()
{
    // The member is emptied first, so a nested or repeated call finds nothing to end. The handler
    // goes back under the same name it was fetched with.
    const Ref<MonsterDeathAnimationHandler> ended = std::exchange(deathAnimation, nullptr);
    if (!ended)
        return;
    ended->Deactivate();
    DeathTypes::Instance().ReturnHandler(def->DeathAnimation, ended);
}

void Monster::MakeOnKilledCallback(bool shouldDeactivate)
{
    if (std::exchange(madeOnKilledCallback, true))
        return parentArea->DeactivateMonster(*this);
    // A copy, because a listener that deactivates the monster resets killingBlow while the
    // callback is still using the blow.
    const LastHitInfo blow = killingBlow.value_or(LastHitInfo());
    OnKilled(*this, blow, shouldDeactivate);
}

// --- Back to the pool

void Monster::Deactivate(bool clearEffectKeys)
{
    animation = {}; // leaving the pose of a fatal hit would kill it now
    critHandler.Remove();
    stunTimes.clear();
    // The largest value stands for "not hit yet", so no recent hit carries over into the next
    // life.
    timeSinceHitByAttack = std::numeric_limits<float>::max();
    slowStacks = 0;
    if (stunned)
        EndStun(false);
    ClearAliveInfo();
    EndDeathAnimation();
    ManualDeath = nullptr;
    for (engine::SimpleTween* tween : {&wobbleWalkTween, &powerScaleTween, &scaleTween, &updateScaleTween, &alphaTween,
             &knockBack, &jumpTweenX, &jumpTweenY})
        tween->Stop();
    graphic->SetRotation(0); // the wobble leaves it tilted
    // Callbacks of these timers would otherwise act on the monster that uses this object next.
    for (engine::SimpleTimer* timer : {&powerBoostTimer, &undeadTimer, &cancelEffectsTimer, &removeInvisibleTimer,
             &removeIndestructibleTimer, &missingAnimationTimer, &moveAfterTargetKilledDelay})
        timer->Stop();
    reappearing = false;
    listen.Clear();
    DeactivateParticles();
    active = false;
    eventOrder = -1;
    // Has to come before the keys are cleared, since it reads them to find what to pass on.
    SpreadEffects();
    if (clearEffectKeys)
        ClearEffectKeys();

    specialDeathGraphic.reset();
    killingBlow.reset();
    lastHit = {};
    waitingMonsterKilled = waitingMonsterSpawned = false;
    // The list is emptied before its effects are destroyed, so the walk does not depend on the
    // member while they unapply.
    for (Effect* effect : std::exchange(monsterEffects, {}))
        effect->UnApplyDestroy();
    RemoveRuleEffects();
    for (AdditionalMonsterEffects* spread : std::exchange(otherMonsterEffects, {}))
        parentArea->RemoveAdditionalMonsterEffects(this, *spread);
    effectOverlays.Clear();
    keysInRange.Clear();
    for (const auto& [name, overlay] : overlays)
        RemoveOverlay(OverlayDef(overlay->Def), true);
    RemoveLayers();
    RemoveAllSpecialAttackHandlers();
    ReturnSpecialSpawn();
    ReturnSpecialAbility();
    BringToFront(false);
    HidePower();
    isPowerBoosting = false;
    lockAnimation = false;
    SetFootprint({});
    overrideAttack = nullptr;
    path.OnComplete = nullptr;
    path.Clear();
    delayedHealthBarUpdate.reset();
    if (std::exchange(powerBoostStacks, 0) > 0)
        Events().FirePowerBoostCleared();
    RemoveVisualEffects();
    if (healthBar)
        healthBar->ReturnInnerClips();

    // Listeners hear of the deactivation before the other two callback lists are cleared.
    OnDeactivate(*this);
    Events().FireMonsterDeactivated(*this);
    OnMonsterHit.Clear();
    OnSequenceChanged.Clear();
    if (Log.size() > longestLog)
        Log = "TOO LONG";
}

void Monster::ClearEffectKeys()
{
    // Fired while the keys are still present, so listeners can read them one last time.
    Events().FireMonsterPreEffectKeysCleared(*this);
    effects.SetParent(nullptr);
    effects.ClearEffectKeys();
    incomingTrackedEffects.ClearSources();
    taunters.clear();
}

// Hands effects this monster carries to the monsters near it when it is deactivated. The keys are
// copied to a list first, as adding effects may change the collection.
void Monster::SpreadEffects()
{
    Set<std::int32_t> spread;
    for (const EffectKey* key :
        effects.GetEffectsByKey("spread_monster_effect"_sym, ParentMode::IncludeParents, &Query()).ToList()) {
        const std::int32_t id = SafeRead::Int(key->Data(), "effect_id"_sym);
        EffectDef* const effectDef = OstvarsGameDataSet::Instance().GetEffectDefByID(id);
        if (!effectDef || spread.Contains(id))
            continue;
        // Parents are left out: the monster must carry the effect itself, and its current amount,
        // source and owner go along.
        const EffectKey* own
            = effects.GetEffectKeysFromEffectDef(*effectDef, ParentMode::DontIncludeParents).FirstOrDefault();
        if (!own)
            continue;
        spread.Add(id);
        // The range is a percentage of the play area's width: 20 on a width of 1000 reaches 200.
        const float range = static_cast<float>(key->GetDefaultComputedAmount("range"_sym)) / 100 * PlayArea().width;
        for (Monster* monster : parentArea->GetMonstersInRange(Position(), range))
            HeroAttackInstance::AddAttackBasedEffectToTarget(controller, *effectDef, monster,
                own->ParentEffect().Source(), *monster,
                {.Amount = own->GetDefaultComputedAmount(), .SetOwner = own->ParentEffect().Owner()});
    }
}

void Monster::RemoveRuleEffects()
{
    if (ruleEffects.empty())
        return;
    for (const RuleEffect& entry : std::exchange(ruleEffects, {})) {
        // Without a persist time the effect ends with the monster. Otherwise it is taken off,
        // given that time and a source independent of this monster, and applied again.
        if (!entry.persistAfterDeath) {
            entry.effect->UnApplyDestroy();
            continue;
        }
        entry.effect->UnApply();
        entry.effect->SetEffectTime(*entry.persistAfterDeath);
        entry.effect->UpdateSource(New<SimpleEffectSource>("Monster"));
        entry.effect->CheckRequirementsAndApply();
        entry.effect->RemoveOnFinish();
    }
    controller.ActiveCampaign().DisplayValuesUpdated();
}

}
