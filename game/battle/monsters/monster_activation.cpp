/*
 * Brings a Monster object to life from its definition, and does so again whenever the same object
 * is used for another life. Activate() wipes what an earlier life left, stores the definition, and
 * then lets the helpers below derive flags, attacks, attached monsters, timers, health and effects
 * from it. The helpers talk to one another through members rather than parameters, so their order
 * matters: flags and attacks come before the alive state, and the listeners for effect keys come
 * before the definition's lasting effects. Later on, event handlers end the waits for another
 * monster's death or spawn, while timers or CancelAtStartOnlyProperties() take away the properties
 * the monster had only at its start.
 */
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/additional_monster_effects.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/battle/monsters/specials/monster_special_spawn_handler.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/hud/monster_health_bar.h"
#include "game/rules/game_rules.h"
#include "game/visuals/effects/blur_effect.h"

// A monster's appearance, up to the moment when it walks.
namespace game
{

using engine::Utils::GetRandom;

namespace
{

using BlurPool = engine::SharedPool<BlurEffect, Monster, bool, float>;

// Lives in the sim context rather than in a monster, so that nested activations see which ids the
// chain above them is already spawning.
struct AttachedMonsters : base::Object {
    std::vector<std::int32_t> ids; // of those that are being attached to one another
};

}

// The helpers called from here read def, so none of them may move above its assignment. monsterDef
// is empty once it has been moved into def.
void Monster::Activate(Area& area, MonsterGenerator* from, Ref<MonsterDef> monsterDef, Vector2 place)
{
    listen(OnXChanged, Bind<&Monster::Moved>(this));
    listen(OnYChanged, Bind<&Monster::Moved>(this));
    critHandler.InitActive(controller);
    // The largest float stands for "not hit yet": a check for a recent hit then finds the last one
    // endlessly long ago.
    timeSinceHitByAttack = std::numeric_limits<float>::max();
    takesDamageAskedIn = 0;
    stunTimes.clear();
    taunters.clear();
    tauntWaits = false;
    slowStacks = 0;
    SetVisible(true);
    ShowDust(true); // an arrival that was cut short has left it hidden
    waitingForEndCinematic = false;
    movedByOthers.Clear();
    animation = lastWalkAnimation = "walk"_sym;
    blockGold = blockQuestProgress = false;
    zOffsets.Clear();
    zOffset = 0;
    speedCheckPoint.reset();
    isFarthestMonster = false;
    OnKilled.Clear();
    OnDeactivate.Clear();

    parentArea = &area;
    generator = from;
    activatedOnArea = area.GetAreaLevel()->Level();
    def = std::move(monsterDef);
    TimesRespawned = 0;
    ReadFlags();
    SetFootprint(def->Footprint);
    SetPosition(place);
    const GameRules* rules = controller.CurrentRules();
    // Without current rules the timeout keeps the value it had.
    if (rules)
        clickThroughChunksTimeout = rules->ClickThroughHealthChunksTime;
    currentHealthRange = 0;
    delayedHealthBarUpdate.reset();
    ReadAttacks();
    ReadSpecials();
    SpawnAttachedMonsters();
    StartTimersOfStartProperties();
    spawn = place;
    eventOrder = -1;
    SetGraphic(def->Graphic);

    // The old target object lets go of the monster here and a new one is made further down, so a
    // holder of the old one is not led into this new life.
    if (targetReference)
        targetReference->ClearTargetMonster();
    ActiveCampaignEventDispatcher& events = Events();
    // A wait is on only when the definition has a rule for it. The matching handler turns it off,
    // so the listener is needed just in that case.
    waitingMonsterKilled = !def->WaitForMonsterDeath.IsNothing();
    if (waitingMonsterKilled)
        listen(events.MonsterKilled, Bind<&Monster::CheckWaitingMonsterKilled>(this));
    waitingMonsterSpawned = !def->WaitForMonsterSpawn.IsNothing();
    if (waitingMonsterSpawned)
        listen(events.MonsterSpawned, Bind<&Monster::CheckWaitingMonsterSpawned>(this));
    if (def->KillsDecreaseFavor)
        listen(events.MonsterKilled, Bind<&Monster::MonsterKilledDecreasesFavor>(this));
    noMonsterActiveEffects = def->NoMonsterActiveEffects;
    listen(effects.EffectKeyAdded, Bind<&Monster::CheckEffectAddedForOverlay>(this));
    listen(effects.EffectKeyRemoved, Bind<&Monster::CheckEffectRemovedForOverlay>(this));
    effects.SetParent(&area.EffectKeys());
    // These effects are applied ahead of SetAliveInfo(), so they are already in place when it
    // calculates maxHealth and fills the health. Unlike those in AddEffectsOfDefinition(), they
    // are not kept in monsterEffects but remove themselves when they finish.
    for (const Ref<EffectDef>& effectDef : def->PreAliveMonsterEffects) {
        const auto effect = New<Effect>(&controller, this, effectDef, this);
        effect->RemoveOnFinish();
        effect->CheckRequirementsAndApply();
    }

    healthBarHidden.Clear();
    SetAliveInfo();
    // Has to follow SetAliveInfo(), which sets up the health bar through InitHealthBar().
    if (healthBar) {
        addChild(healthBar);
        SetHealthBarInvisible("monster"_sym, invisible);
    }
    healTimer.Stop();
    UpdateAttackTimerMult();
    UpdateAttackTimer();

    pushBack = PushBackMode::None;
    stunned = false;
    transitioning = true;
    additionalScale = 1;
    flipScale = 1;
    alternateWalkCounter = def->AlternateWalkEvery;
    backgroundMoveAccum = 0;
    pushbackHitAnimationTime = 0;
    // The target gets the address of this monster's own queuedDamage, so it depends on the monster
    // for as long as it is attached to it.
    targetReference = New<MonsterTarget>(this, &queuedDamage);
    targetReference->UpdatePosition();
    randomRangedOffset = static_cast<float>(GetRandom(-75, 75));
    randomMeleeOffset.x = static_cast<float>(GetRandom(-20, 20));
    randomMeleeOffset.y = static_cast<float>(GetRandom(-20, 20));
    active = true;

    ShowSlowedAnimation(false);
    RemoveOverlay(stunnedOverlay, false);
    ListenToEffects();
    timeAlive = timeAliveOnScreen = 0;
    for (const Ref<AdditionalMonsterEffects>& spread : def->OtherMonsterEffects) {
        otherMonsterEffects.push_back(spread);
        area.AddAdditionalMonsterEffects(this, spread);
    }
    damageOverTimes.Clear();
    StartLive();
    // ListenToEffects() has run by now, so keys that these effects add reach the callbacks for
    // scale, speed, health and attack timers.
    AddEffectsOfDefinition();
    AddVisualEffects();
    lockAnimation = false;
    Log.clear();
    if (activatedOnArea == 2000 && def->Boss)
        Log = base::Concat("Health: ", maxHealth);
}

void Monster::ReadFlags()
{
    // Both flags end up in one member. The start-only variant is taken back by
    // CancelAtStartOnlyProperties().
    clickDamageOnly = def->ClickDamageOnly || def->StartClickDamageOnly;
    clickImmune = def->ClickImmune;
    invisible = def->StartInvisible;
    flying = def->HasTag("flying"_sym);
    if (def->StartTranslucent)
        graphic->SetFlattenedAlpha(true);
    // The fallback of 1 matters for a reused object, whose graphic may still have the alpha of its
    // earlier life.
    graphic->SetAlpha(def->StartTranslucent ? def->StartingAlpha : 1);
    hasAlreadySwitchedToStatic = false;
    // isStatic also covers monsters that come to a halt later, currentlyStatic only those that
    // stand still from the start. With BecomeStaticAt set but not StaticMonster, isStatic is true
    // and currentlyStatic false, so StartLive() does not put it into the idle animation.
    isStatic = def->StaticMonster || !def->BecomeStaticAt.IsNothing();
    StaticPosition = def->StaticPosition;
    currentlyStatic = def->StaticMonster;
}

// Sorts the available attacks by range and picks the first one. A ranged attack with AllowInMelee
// lands in both lists, so the sizes of the lists can add up to more than the number of attacks.
void Monster::ReadAttacks()
{
    overrideAttack = nullptr;
    attackTimerMod = 0;
    projectilesLeft = 0;
    lastAttackMissed = false;
    meleeAttacks.clear();
    rangedAttacks.clear();
    for (const Ref<MonsterAttack>& attack : def->AvailableAttacks()) {
        const bool ranged = IsRanged(&attack->GetAttackDef());
        if (ranged)
            rangedAttacks.push_back(attack);
        if (!ranged || attack->AllowInMelee)
            meleeAttacks.push_back(attack);
    }
    pickedAttack = nullptr;
    waitingForChainedAttack = false;
    currentAttack = nullptr;
    atMinRangedDistance = false;
    pauseAttacks = false;
    // Needs the two lists filled and the picks of the earlier life cleared. It may leave
    // currentAttack null, which the next line allows for.
    TryPickNewAttack();
    attackCooldownTime = currentAttack ? currentAttack->CooldownTime() : 0;
    // Spreads out the first attacks of monsters that arrive together. With a cooldown of 3, an
    // attackTimerMod of 0 and a random value of 0.5, the timer starts at 0 + 1 + 0.5 * 2 = 2.
    // Without an attack the cooldown is 0, and the same random value gives 1 - 0.5 = 0.5.
    attackCooldownTimer = attackTimerMod + 1 + engine::Utils::RandomFloat() * (attackCooldownTime - 1);
}

// Spawns the companions the definition lists and links both sides. Say 5 attaches 7 and 7 attaches
// 5: the first 5 spawns 7 with the list at [7], that one spawns another 5 with [7, 5], and there
// the entry for 7 is skipped, which ends the chain.
void Monster::SpawnAttachedMonsters()
{
    connectedMonsters.clear();
    mainConnectedMonster = nullptr;
    std::vector<std::int32_t>& attaching = controller.GetSimContext().Get<AttachedMonsters>().ids;
    for (const Json& entry : def->SpawnAttachedMonsters) {
        const std::int32_t id = SafeRead::Int(entry, "monster_id"_sym);
        if (engine::Utils::Contains(attaching, id))
            continue; // a monster that brings its own kind would bring it without end
        std::vector<std::int32_t> withThis = attaching;
        withThis.push_back(id);
        // The longer list holds just for this entry and is put back at the end of the iteration.
        // Two entries with the same id therefore both spawn, as only nesting is blocked, not
        // repetition.
        const base::Scoped inside(attaching, std::move(withThis));
        Monster* const monster = SpawnMonster(id, entry["monster_properties"_sym], false, false, 0);
        // A failed spawn is passed over, so connectedMonsters has no null entries.
        if (!monster)
            continue;
        monster->connectionOffset = {SafeRead::Float(entry, "x_offset"_sym), SafeRead::Float(entry, "y_offset"_sym)};
        // Must be set after SpawnMonster() returns, because the companion's own activation runs
        // this method too and resets its mainConnectedMonster to null.
        monster->mainConnectedMonster = this;
        connectedMonsters.push_back(monster);
    }
}

void Monster::StartTimersOfStartProperties()
{
    indestructible.Clear();
    // Indestructibility is kept under a name. RemoveIndestructibility() lifts the one called
    // "monster" and leaves those set under other names.
    SetIndestructable("monster"_sym, def->Indestructible || def->StartIndestructible);
    const std::optional<std::int32_t> graphicID
        = SafeRead::NullableInt(def->Properties, "start_indestructible_graphic_id"_sym);
    if (Indestructable() && graphicID) {
        indestructibleOverlay.OffsetY = -65;
        indestructibleOverlay.GraphicID = *graphicID;
        AddOverlay(indestructibleOverlay);
    }
    // Notes whether something is left for CancelAtStartOnlyProperties() to end. Invisibility or
    // indestructibility with a timer of its own does not count, since the timer ends it; starting
    // translucent or click-only has no such timer here and counts by itself.
    hasCancelableEffects = def->StartClickDamageOnly || (def->StartInvisible && !def->RemoveInvisibleTimer)
        || (def->StartIndestructible && !def->RemoveIndestructibleTimer) || def->StartTranslucent;
    if (def->StartInvisible && def->RemoveInvisibleTimer)
        removeInvisibleTimer.Start(
            static_cast<float>(*def->RemoveInvisibleTimer), Bind<&Monster::RemoveInvisibility>(this));
    // Asks for the present state rather than StartIndestructible, so a monster with
    // def->Indestructible also loses it when a timer is given.
    if (Indestructable() && def->RemoveIndestructibleTimer)
        removeIndestructibleTimer.Start(
            static_cast<float>(*def->RemoveIndestructibleTimer), Bind<&Monster::RemoveIndestructibility>(this));
}

void Monster::ListenToEffects()
{
    listen(effects, "monster_scale_mod"_sym, Bind<&Monster::MonsterScaleEffectCallback>(this));
    listen(effects, "monster_dynamic_health_mod"_sym, Bind<&Monster::RecalculateMaxHealth>(this));
    listen(effects, "monster_speed_mod"_sym, Bind<&Monster::MonsterSpeedEffectCallback>(this));
    listen(effects, "monster_attack_speed_mod"_sym, Bind<&Monster::UpdateAttackTimerMult>(this));
    listen(effects, "monster_attack_timer_mod"_sym, Bind<&Monster::UpdateAttackTimer>(this));
    listen(effects, "monster_power_boost_timer_speed_mod"_sym, Bind<&Monster::PowerBoostSpeedChanged>(this));
    listen(effects, "monster_enrage_timer_mod"_sym, Bind<&Monster::PowerBoostSpeedChanged>(this));
    incomingTrackedEffects.AddEffectKeyCollection(effects);
    listen(effects.EffectKeyAmountChanged, Bind<&Monster::EffectKeyAmountChanged>(this));
    // Has to stay last: keys that were added before the listeners existed, such as those of
    // PreAliveMonsterEffects, are reported to them only through this call.
    effects.FireCallbacksForAllLocalEffectKeys();
}

void Monster::AddEffectsOfDefinition()
{
    for (const Ref<EffectDef>& effectDef : def->MonsterEffects) {
        const auto effect = New<Effect>(&controller, this, effectDef, this);
        // Stored before it is applied, so that code set off by applying it already finds it in the
        // list.
        monsterEffects.push_back(effect);
        effect->CheckRequirementsAndApply();
    }
    for (const OverlayDef& overlay : def->DefaultOverlays)
        AddOverlay(overlay);
    effectsOnTheWay.clear();
    const Json& onTheWay = def->Properties["effects_at_percent_to_formation"_sym];
    // The keys are percentages written as text and become fractions: an entry "50" is stored as
    // 0.5 with its list of strings. Keys that are no number are skipped, and a missing or
    // different value leaves effectsOnTheWay empty.
    if (const Json::Dictionary* entries = onTheWay.AsDictionary())
        for (const auto& [percent, strings] : *entries)
            if (const auto value = Json(percent.Text()).As<float>())
                effectsOnTheWay.emplace_back(*value / 100, SafeRead::ListString(*entries, percent.AsSymbol()));
}

void Monster::AddVisualEffects()
{
    for (const Json& details : def->VisualEffects) {
        const Symbol type = SafeRead::GetSymbol(details, "type"_sym);
        // One blur per monster: while blur is set, further blur entries do nothing, which keeps a
        // second pooled object from being taken and the first from being lost.
        if (type == "blur"_sym && !blur) {
            const float intensity = SafeRead::Float(details, "blur_intensity"_sym, 1);
            blur = BlurPool::Instance().GetNextObject(false, intensity);
            blur->Intensity = intensity;
            graphic->AddLiveEffect(blur);
        } else if (type == "alpha"_sym) {
            graphic->SetFlattenedAlpha(true);
            // Runs after ReadFlags() and so replaces the starting alpha. Among several alpha
            // entries the last one wins.
            graphic->SetAlpha(SafeRead::Float(details, "alpha_amount"_sym, 1));
        }
    }
}

// Takes the blur off the graphic before the pool gets it back, as another monster may be handed it
// next. Setting blur to null lets AddVisualEffects() fetch a new one.
void Monster::RemoveVisualEffects()
{
    if (blur) {
        graphic->RemoveLiveEffect(blur);
        BlurPool::Instance().ReturnObject(blur);
        blur = nullptr;
    }
    graphic->SetFlattenedAlpha(false);
    graphic->SetAlpha(1);
}

void Monster::SetAliveInfo()
{
    hadAreaKillPass = atDeathEffectsAdded = madeOnKilledCallback = false;
    path.Clear();
    // maxHealth comes first, since refilling the health and setting up the bar build on it.
    maxHealth = CalculateMaxHealth();
    ResetHealth();
    InitHealthBar(false);
    SetDefaultWalkTarget();

    attackTargets.Clear();
    isInRangeOfAttackTarget = isPowerBoosting = killingBlowHit = false;
    if (!IsAlive() && currentAttack)
        currentAttack->Deactivate(); // the attack that its death cut short
    // Comes after the IsAlive() check above, which has to see the state that the earlier life
    // ended in.
    state = MonsterState::Alive;
    powerBoostStacks = 0;
    powerScale = 1;
    hitCount = 0;
    hasAttacked = false;
    pauseCount = 0;
    queuedDamage.ClearQueuedDamage();
    lastAttackIdEffectOnHero.Clear();
    // Different from the 0 that currentAttackId starts with, so the first attack is not mistaken
    // for one whose effects were already applied.
    lastAttackAppliedEffectsOnHit = -1;
    currentAttackId = 0;
    calledDeathFinishedActions = false;
}

// Sets the living monster going: scale, speed, graphic offset and the special handlers. It runs
// after ListenToEffects(), so effect keys already present are known when scale and speed are
// worked out.
void Monster::StartLive()
{
    undeadTimer.Stop();
    UpdateScale();
    UpdateBaseMoveSpeed();
    UpdateMonsterGraphicOffset({});
    if (currentlyStatic)
        SetAnimation("idle"_sym);
    if (specialSpawn.handler) {
        SetManuallyMovingMonster("specialspawn"_sym, true);
        // Hooked up before Activate(), so that a handler that is done at once is still heard.
        // Until then the monster counts as moved by "specialspawn".
        specialSpawn.handler->OnDone.Add(Bind<&Monster::SpecialSpawnDone>(this));
        specialSpawn.handler->Activate(def->SpecialSpawn);
    }
    if (specialAbility.handler)
        specialAbility.handler->Activate(def->SpecialAbility);
    RemoveOverlay(undeadOverlay, false);
}

// Stops what an ongoing life keeps running: queued damage, damage over time, timers, the attack
// target and the special handlers. It does not touch state, maxHealth or the effect lists.
void Monster::ClearAliveInfo()
{
    lastAttackIdEffectOnHero.Clear();
    queuedDamage.ClearQueuedDamage();
    RemoveCurrentAttackTarget();
    HideHealthBar();
    damageOverTimes.Clear();
    attackCleanupTimer.Stop();
    if (specialSpawn.handler)
        specialSpawn.handler->Deactivate();
    if (specialAbility.handler)
        specialAbility.handler->Deactivate();
    healTimer.Stop(); // an arrival that is cut short has started it
}

// Bound to X and Y separately, so a change of either one sends its own event with both
// coordinates.
void Monster::Moved()
{
    Events().FireMonsterMoved(*this, X(), Y());
}

void Monster::CheckWaitingMonsterKilled(ActiveCampaignData&, Monster& killed)
{
    const Json& rule = def->WaitForMonsterDeath;
    // The id is compared first on purpose: CheckEventOrder() is called with Take, and deaths of
    // other monsters must not use up a turn.
    if (killed.def->ID != SafeRead::Int(rule, "monster_id"_sym) || !CheckEventOrder(rule, EventOrder::Take))
        return;
    waitingMonsterKilled = false;
    if (currentHealthRange == 0 && CurrentHealthRange().HealthType != MonsterHealthType::Normal)
        ShowHealthBar();
    // The presence of the key decides, not its value.
    if (!rule.Has("end_static_when_ready"_sym) || !currentlyStatic)
        return;
    EndStaticForScipting();
    // Range flag and path belong to the place where it stood still. They are reset so that the
    // walk to the attack target, or else along the default way, is worked out afresh.
    isInRangeOfAttackTarget = false;
    path.Clear();
    if (attackTargets.HasTargets())
        GotoAttackTarget();
    else
        SetDefaultWalkTarget();
}

// Works like the handler for deaths, but does not set a static monster moving.
void Monster::CheckWaitingMonsterSpawned(ActiveCampaignData&, Monster& spawned)
{
    const Json& rule = def->WaitForMonsterSpawn;
    if (spawned.def->ID != SafeRead::Int(rule, "monster_id"_sym) || !CheckEventOrder(rule, EventOrder::Take))
        return;
    waitingMonsterSpawned = false;
    if (currentHealthRange == 0 && CurrentHealthRange().HealthType != MonsterHealthType::Normal)
        ShowHealthBar();
}

// Reached from the timer as well as from CancelAtStartOnlyProperties(), hence the stop at the top.
// Overlays and health bar are shown again along with the graphic.
void Monster::RemoveInvisibility()
{
    removeInvisibleTimer.Stop();
    invisible = false;
    addChild(graphic);
    if (healthBar)
        healthBar->SetVisible(true);
    SetHealthBarInvisible("monster"_sym, false);
    for (const auto& [name, overlay] : overlays)
        overlay->SetVisible(true);
}

void Monster::RemoveTranslucence()
{
    // A second call during the fade would start the tween anew from the alpha reached so far, so
    // it is ignored until OnFinish.
    if (reappearing)
        return;
    reappearing = true;
    alphaTween.Init(Bind<&engine::Drawable::SetAlpha>(graphic.Get()), engine::SimpleTween::EaseLinear, graphic->Alpha(),
        1, def->ReappearTime);
    alphaTween.OnFinish = Bind(this, [this] { reappearing = false; });
}

void Monster::RemoveIndestructibility()
{
    removeIndestructibleTimer.Stop();
    SetIndestructable("monster"_sym, false);
    RemoveOverlay(indestructibleOverlay, false);
}

void Monster::CancelAtStartOnlyProperties()
{
    // The exchange lets this run once per activation; later calls return at once until
    // StartTimersOfStartProperties() sets the flag again.
    if (!std::exchange(hasCancelableEffects, false))
        return;
    cancelEffectsTimer.Stop();
    if (def->StartClickDamageOnly)
        clickDamageOnly = false;
    // Properties with their own timer are left to it: with a RemoveInvisibleTimer of 5 the monster
    // stays invisible here even if its translucence is cancelled.
    if (def->StartInvisible && !def->RemoveInvisibleTimer)
        RemoveInvisibility();
    if (graphic->Alpha() < 1 && def->StartTranslucent)
        RemoveTranslucence();
    if (def->StartIndestructible && !def->RemoveIndestructibleTimer)
        RemoveIndestructibility();
}

}
