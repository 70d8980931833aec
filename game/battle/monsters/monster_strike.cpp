/*
 * Takes a monster's attack from the range test to the cooldown. UpdateAttack calls TryAttack,
 * which starts currentAttack through ActivateCurrentAttack; melee damage then comes from frame
 * events of the animation, ranged damage from the callbacks of the projectiles. Both ways lead to
 * EndAttack, which deactivates the attack, sets the cooldown and has the next one chosen. Damage,
 * events and effects can replace or clear currentAttack in between, so later steps test it again
 * or hold a Ref of their own. projectilesLeft counts the shots of a volley that haven't finished
 * yet.
 */
#include "base/small_copy.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/specials/monster_override_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_handler_overrides.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/melee_hit.h"
#include "game/visuals/projectiles/projectile.h"
#include "game/visuals/projectiles/projectile_manager.h"

// One attack from its start to its end.
namespace game
{

namespace
{

using HitPool = engine::SharedPool<MeleeHit, Monster>;

constexpr float cleanupTime = 15; // an attack that hasn't ended by then is ended

}

// The range updates come first, so that the tests below read the state of this call. Nothing
// happens without targets or an attack, or while the party is in transition; then lost targets
// aren't looked for either.
void Monster::UpdateAttack()
{
    if (!attackTargets.HasTargets() || !currentAttack || controller.Transitioning())
        return;
    UpdateAttackInRange();
    UpdateAtMinRangedDistance();
    if (atMinRangedDistance) {
        if (def->PowerBoosts && !isPowerBoosting)
            StartPowerBoosting();
        // A ranged attacker reports to its target slots as soon as it stands far enough forward,
        // even if its cooldown still runs. A melee attacker does so in ReachTargets.
        if (CurrentAttackRanged())
            for (FormationSlot* slot : attackTargets.Targets())
                slot->AddAttacker(*this);
    }
    if (!waitingForChainedAttack && isInRangeOfAttackTarget && Attackable() && MayAttackHere())
        TryAttack();
    CheckTargetsLost();
}

// Two rules can hold back a monster that is in range: one for a monster that has yet to become
// static, one for a static monster that fights hand to hand.
bool Monster::MayAttackHere()
{
    const Json& rule = def->BecomeStaticAt;
    // The Has test lets a rule without the key forbid nothing; only a key that is present and
    // false makes the monster wait until it is static.
    if (!rule.IsNothing() && !currentlyStatic && rule.Has("attack_before_reaching"_sym)
        && CheckEventOrder(rule, EventOrder::Ask) && !SafeRead::Bool(rule, "attack_before_reaching"_sym))
        return false;
    // One slot near enough will do. A monster at x 300 with a slot's target x at 180 is 120 away,
    // which passes if the melee distance is 150 and fails if it is 100.
    return !currentlyStatic || !def->MeleeWhileStatic
        || std::ranges::any_of(attackTargets.Targets(),
            [this](const FormationSlot* slot) { return X() - GetTargetX(slot) <= MaxMeleeAttackDistance(); });
}

// The order matters: the event and ReachTargets come before the cooldown test, so a monster that
// dies at the formation or kills by touch doesn't wait for its timer.
void Monster::TryAttack()
{
    Events().FirePreMonsterAttack(*this, *currentAttack);
    if (!CurrentAttackRanged() && !ReachTargets())
        return;
    // The cooldown holds the attack back only if the def asks for it. currentAttack is tested
    // again because the event or a stun above may have taken it away, and an attack under way
    // isn't started twice.
    if ((attackCooldownTimer > 0 && def->WaitForAttackTimer) || !currentAttack || currentAttack->Active)
        return;
    // A taunt that came during an attack animation takes effect here, between two attacks. The new
    // target may be farther off, so the range is tested once more.
    if (tauntWaits && !InAttackingAnimation()) {
        tauntWaits = false;
        UpdateAttackTarget();
        if (!isInRangeOfAttackTarget)
            return;
    }
    lastAttackMissed = false;
    // Each effect rolls for itself and the first success is enough: amounts of 50 and 20 let 1 -
    // 0.5 * 0.8 = 60 percent of the attacks miss. The roll has to come before
    // ActivateCurrentAttack, which may deal melee damage at once.
    for (const EffectKey* key :
        effects.GetEffectsForOutput("monster_attack_miss"_sym, ParentMode::IncludeParents, &Query()))
        if (engine::Utils::RandomDouble() <= key->GetDefaultComputedAmount() / 100) {
            lastAttackMissed = true;
            break;
        }
    ActivateCurrentAttack();
    // A timer that already runs isn't started again, so further attacks don't put off the
    // cancelling.
    if (hasCancelableEffects && !cancelEffectsTimer.Active())
        cancelEffectsTimer.Start(0.5f, Bind<&Monster::CancelAtStartOnlyProperties>(this));
}

// Handles what happens when a melee monster gets to its targets. False means that the contact
// itself was the whole strike and no attack may follow; true lets TryAttack go on.
bool Monster::ReachTargets()
{
    if (def->DiesAtFormation) {
        DieHere({});
        return false;
    }
    const base::SmallCopy slots(attackTargets.Targets()); // strikes may change them
    for (FormationSlot* slot : slots) {
        slot->AddAttacker(*this);
        Hero* const hero = slot->GetHero();
        if (!hero || !hero->CheckHasEffect("stun_monster_on_attack"_sym, true))
            continue;
        // Only the first key counts, so several stuns on one hero don't add up. A key without
        // stun_time stuns nobody.
        const EffectKey* stun = hero->EffectKeys()
                                    .GetEffectsByKey("stun_monster_on_attack"_sym, ParentMode::IncludeParents)
                                    .FirstOrDefault();
        if (stun && stun->Data().Has("stun_time"_sym))
            Stun(SafeRead::Float(stun->Data(), "stun_time"_sym), {}, true, nullptr, true);
    }
    if (def->PowerBoosts && !isPowerBoosting)
        StartPowerBoosting();

    if (def->InstaWipe)
        parentArea->AreaFailed();
    else if (def->InstaKill == "hero"_sym)
        for (FormationSlot* slot : slots)
            slot->KillHero(true);
    else if (def->InstaKill == "col"_sym) {
        // Kills whole columns, not just the targets: with one target in column 2, each slot of
        // column 2 loses its hero, while the branch for a single hero stops at the target slots.
        for (FormationSlot* slot : controller.GetFormation().Slots())
            if (std::ranges::find(slots, slot->Column(), &FormationSlot::Column) != slots.end())
                slot->KillHero(true);
    } else
        return true;
    CheckDieAfterDamageHero();
    return false;
}

// Starts the attack and arms the cleanup timer if it is still to deliver its damage. The start
// functions return false if nothing was started, if the attack is over already or if a special
// melee handler will end it.
void Monster::ActivateCurrentAttack()
{
    if (EffectDef* onSelf = FrameEffect(currentAttack, "self"_sym))
        ApplyEffect(*onSelf, this);
    const Ref<AttackDef> attack = currentAttack; // starting the attack may end it and clear currentAttack
    const std::int32_t before = currentAttackId;
    if (CurrentAttackRanged() ? StartRangedAttack() : StartMeleeAttack())
        attackCleanupTimer.Start(cleanupTime, Bind<&Monster::CleanupAttack>(this));
    // A changed id tells that an attack did start, even if it has ended since. The jump is added
    // last because StartMeleeAttack changes the animation and clears the frame events of its
    // sequence.
    if (currentAttackId != before)
        JumpAtFrame(*attack);
}

// Returns true in each case, since damage comes later, from the shots or from the handler, and the
// cleanup timer has to watch over that.
bool Monster::StartRangedAttack()
{
    currentAttack->Activate();
    ++currentAttackId;
    const Json& special = SequenceData(currentAttack)["override_attack_handler"_sym];
    // The hero is null if there are no targets or the first slot is empty; the handler gets it as
    // it is.
    Hero* const hero = attackTargets.HasTargets() ? attackTargets.TargetAtIndex(0)->GetHero() : nullptr;
    // An override handler replaces the shooting animation. If none can be started for the type,
    // the usual animation plays.
    if (special.AsDictionary())
        if (MonsterOverrideAttackHandler* handler
            = StartOverrideAttack(SafeRead::GetSymbol(special, "type"_sym), hero)) {
            handler->DoOverrideAttack(special);
            return true;
        }
    SetAnimation("shoot"_sym, false, currentAttack->AnimationInfo()->SequenceName());
    return true;
}

// Returns true only if the damage waits for a frame of the animation. With no attackable slot the
// attack isn't activated at all, so it can be tried again later.
bool Monster::StartMeleeAttack()
{
    if (std::ranges::none_of(attackTargets.Targets(), &FormationSlot::Attackable))
        return false;
    currentAttack->Activate();
    ++currentAttackId;
    const Json& special = SequenceData(currentAttack)["special_attack_handler"_sym];
    Hero* const hero = attackTargets.TargetAtIndex(0)->GetHero();
    if (hero && special.AsDictionary())
        if (MonsterSpecialAttackHandler* handler = StartSpecialAttack(SafeRead::GetSymbol(special, "type"_sym), hero)) {
            // True from the handler means that it is done, so the attack ends here. Otherwise it
            // ends when the handler reports OnDone.
            if (handler->ActivateMelee(special))
                EndAttack();
            else
                handler->OnDone.Add(Bind<&Monster::EndAttack>(this));
            return false;
        }

    const AttackAnimationInfo& info = *currentAttack->AnimationInfo();
    SetAnimation("attack"_sym, false, info.SequenceName());
    // Read after SetAnimation, since the sequence and its length belong to the animation now
    // playing.
    const std::int32_t sequence = graphic->GetSequence(), frames = graphic->TotalFrames();
    if (InAttackingAnimation())
        graphic->ClearFrameEvents(sequence); // also the jump of the attack before
    // Without a frame that can be reached the hit lands at once, or the attack would stay open
    // until the cleanup timer. With 20 frames, a damage frame of 19 is scheduled and one of 20
    // strikes here.
    if (info.DamageFrame() < 1 || !InAttackingAnimation() || info.DamageFrame() >= frames) {
        DoMeleeDamage(false);
        return false;
    }
    graphic->SetFrameEvent(sequence, info.DamageFrame(), Bind<&Monster::DoAttackDamage>(this));
    // Extra hits deal damage without ending the attack. Those past the last frame are dropped.
    for (const std::int32_t frame : info.ExtraDamageFrames())
        if (frame < frames)
            graphic->SetFrameEvent(sequence, frame, Bind<&Monster::DoExtraAttackDamage>(this), true);
    return true;
}

// Takes the attack as an argument because currentAttack may be the next one by now. A negative
// jump frame means no jump.
void Monster::JumpAtFrame(const AttackDef& attack)
{
    const AttackAnimationInfo* info = attack.AnimationInfo();
    if (info->JumpFrame() < 0)
        return;
    // Distance and time are copied into the callback, so it doesn't need the attack to exist when
    // the frame comes.
    const auto jump
        = [this, distance = info->JumpDistance(), seconds = info->JumpTime()] { JumpForward(distance, seconds, {}); };
    graphic->SetFrameEvent(graphic->GetSequence(), info->JumpFrame(), Bind(this, jump), true);
}

// The event takes itself off so that it strikes once. That has to happen before the damage:
// EndAttack may change the animation, and then the current sequence and frame would name another
// event.
void Monster::DoAttackDamage(engine::Drawable&)
{
    graphic->RemoveFrameEvent(graphic->GetSequence(), graphic->CurrentFrame(), Bind<&Monster::DoAttackDamage>(this));
    DoMeleeDamage(false);
}

void Monster::DoExtraAttackDamage(engine::Drawable&)
{
    graphic->RemoveFrameEvent(
        graphic->GetSequence(), graphic->CurrentFrame(), Bind<&Monster::DoExtraAttackDamage>(this));
    DoMeleeDamage(true);
}

// Damages each target slot and returns the sum. The main hit ends the attack, even if it did no
// damage; an additional hit leaves it open. With currentAttack gone the sum is 0 and EndAttack
// does nothing.
float Monster::DoMeleeDamage(bool isAdditionalHit)
{
    double sum = 0;
    if (currentAttack) {
        // Effect and graphic flag are read before the loop, because a hit may take currentAttack
        // away while later slots are still to be struck.
        EffectDef* const onHit = FrameEffect(currentAttack, "hit"_sym);
        const bool showsHit = SafeRead::Bool(SequenceData(currentAttack), "melee_hit_graphic"_sym) && !IsHeadless();
        for (FormationSlot* slot : base::SmallCopy(attackTargets.Targets())) {
            const double damage = DamageTargetSlot(slot, HeroDamageType::Melee, nullptr, onHit, 1, true);
            sum += damage;
            if (!showsHit || damage <= 0 || !slot->HasHero())
                continue;
            const Ref<MeleeHit> hit = HitPool::Instance().GetNextObject();
            const Vector2 place = slot->SlotPosition();
            hit->Play(place - Vector2{0, 30},
                Bind(&HitPool::Instance(), [hit = Weak<MeleeHit>(hit)] { HitPool::Instance().ReturnObject(hit); }),
                controller.GameScreen().CharacterLayer(), place.y + 1);
        }
    }
    if (!isAdditionalHit)
        EndAttack();
    return static_cast<float>(sum);
}

// Closes an attack of either kind. A call without a current attack does nothing, so a late
// callback does no harm then.
void Monster::EndAttack()
{
    if (!currentAttack)
        return;
    OnAttackEffects();
    // Keeps the attack alive for the steps below, though listeners or ChooseNextAttack may replace
    // currentAttack.
    const Ref<AttackDef> ended = currentAttack;
    ended->Deactivate();
    Events().FireMonsterAttackEnded(*this, *ended);
    attackCleanupTimer.Stop();
    // These effects count for one attack and are used up now. ToList makes a copy, since removing
    // a key changes the collection that is being walked.
    for (EffectKey* key : effects.GetEffectsByKey("next_attack_miss_chance"_sym, ParentMode::IncludeParents).ToList())
        controller.ActiveCampaign().RemoveEffectKey(*key);
    // Has to come before ChooseNextAttack, which then starts from an empty target list.
    if (SafeRead::Bool(SequenceData(ended), "always_new_targets"_sym))
        attackTargets.Clear();
    // The modifier goes into the running timer only: a cooldown of 2 with a modifier of 0.5 waits
    // 2.5, while attackCooldownTime stays 2.
    attackCooldownTime = ended->CooldownTime();
    attackCooldownTimer = attackCooldownTime + attackTimerMod;
    ChooseNextAttack(*ended);
}

// Called when an attack has been open too long, for example because its animation was replaced
// before the damage frame. A running override handler is cancelled instead of calling EndAttack
// here.
void Monster::CleanupAttack()
{
    if (specialOverride.handler)
        specialOverride.handler->Cancel();
    else if (active && currentAttack && currentAttack->Active)
        EndAttack();
}

void Monster::OnAttackEffects()
{
    if (!parentArea->Active())
        return;
    for (const Json& data : def->EffectsOnAttack)
        if (const Ref<EffectDef> effectDef = EffectDef::GetEffectDefFromString({}, data)) {
            const auto effect = New<Effect>(&controller, this, effectDef, &controller.ActiveCampaign());
            // Set before the effect is applied, so that it also covers an effect that finishes
            // within that call.
            effect->RemoveOnFinish();
            effect->CheckRequirementsAndApply();
        }
}

// The flags must be set before DieHere, which runs the death. Both kinds of death block quest
// progress, but only the immediate one blocks gold, and gold that was blocked before stays
// blocked.
void Monster::CheckDieAfterDamageHero()
{
    if (!active || !IsAlive() || !(def->DieAfterDamageHero || def->DieAfterDamageHeroImmediate))
        return;
    blockQuestProgress = true;
    blockGold = blockGold || def->DieAfterDamageHeroImmediate;
    DieHere(def->DieAfterDamageGraphicID);
}

// A death without a hit. Health and health range are brought to their final state first, so that
// Killed finds a monster with nothing left: three ranges give index 2. An empty graphicID names no
// special graphic.
void Monster::DieHere(std::optional<std::int32_t> graphicID)
{
    health = {};
    SetHealthDelayed(health, true);
    currentHealthRange = static_cast<std::int32_t>(def->HealthRanges.size()) - 1;
    Killed({}, graphicID);
}

// --- Projectiles

void Monster::AnimationFireFrame(engine::Drawable&)
{
    // The animation may reach its firing frame after the attack was taken away; then nothing is
    // fired.
    if (!currentAttack)
        return;
    const AttackAnimationInfo& info = *currentAttack->AnimationInfo();
    std::int32_t count = 1;
    if (!info.SingleProjectile) {
        count = info.GetProjectileCount(*currentAttack, &controller, &effects);
        if (const Overrides* overrides = OverridesOfCurrentAttack(); overrides && !overrides->empty()) {
            TellDetails(*overrides);
            // The first handler that gives a number wins, and later ones aren't asked.
            for (const MonsterSpecialHandlerOverrides* link : *overrides)
                if (const auto number = link->GetOverrideNumTargets()) {
                    count = *number;
                    break;
                }
        }
        // An override can raise the count but not push it below the number of targets: 1 from a
        // handler with 3 targets still gives 3 shots, while 5 gives 5.
        count = std::max({count, attackTargets.NumTargets(), currentAttack->NumTargetsBase});
    }
    const Ref<AttackDef> attack = currentAttack;
    // The full count is set before the first shot, because a shot without a target is counted down
    // inside the loop. With 3 shots and 2 lacking a target, 1 is left and its arrival ends the
    // attack.
    projectilesLeft = count;
    for (std::int32_t i = 0; i < count; ++i)
        FireProjectile(projectilesFired++);
    // If no shot found a target, nothing will arrive later to end the attack, so it ends here. The
    // comparison keeps this from ending a newer attack that was chosen during the loop.
    if (projectilesLeft <= 0 && attack->Active && attack == currentAttack)
        EndAttack();
}

// Hands the sequence's data to the first handler before the overrides are asked. The list must not
// be empty.
void Monster::TellDetails(const Overrides& overrides) const
{
    if (const Json& data = SequenceData(currentAttack); data.AsDictionary())
        overrides.front()->GetDetails(data["override_data"_sym]);
}

// Asks the overrides first, then takes the slot for the index. Null means that this shot has
// nobody to aim at.
Ref<Target> Monster::FindProjectileTarget(std::int32_t index)
{
    if (const Overrides* overrides = OverridesOfCurrentAttack(); overrides && !overrides->empty()) {
        TellDetails(*overrides);
        for (const MonsterSpecialHandlerOverrides* link : *overrides)
            if (Ref<Target> target = link->GetOverrideNextTarget())
                return target;
    }
    const FormationSlot* slot = attackTargets.TargetAtIndex(index);
    if (slot && !slot->ContainsTargetableHero()) {
        slot = nullptr;
        // A single projectile damages all target slots when it lands, so any slot with a
        // targetable hero will do to aim at. One of several projectiles is given up instead.
        if (currentAttack->AnimationInfo()->SingleProjectile)
            for (const FormationSlot* other : attackTargets.Targets())
                if (other->ContainsTargetableHero()) {
                    slot = other;
                    break;
                }
    }
    return slot ? Ref<Target>(New<CharacterTarget>(slot->HeroGraphic())) : nullptr;
}

void Monster::FireProjectile(std::int32_t index)
{
    if (!currentAttack)
        return;
    const AttackAnimationInfo& info = *currentAttack->AnimationInfo();
    const Ref<Target> target = FindProjectileTarget(index);
    // Counts the shot as finished without flying. Two nulls keep it from ending the attack while
    // the volley is still being fired.
    if (!target)
        return AttackRangedComplete(nullptr, nullptr);
    // The offset grows with the graphic but doesn't flip with it: a scale of -1.5 and an offset of
    // 21 give 31.5, cut to 31.
    const Vector2 from = Position()
        + Vector2{std::trunc(std::abs(graphic->ScaleX()) * static_cast<float>(info.ShootOffsetX())),
            std::trunc(std::abs(graphic->ScaleY()) * static_cast<float>(info.ShootOffsetY()))};
    if (currentAttack->Target == AttackTarget::ALL && info.SingleProjectile)
        target->SetPosition(controller.GetFormation().FormationCenter());
    // Comes after the centring, so both can apply: a centre of (200, 350) becomes (0, 350).
    if (info.TargetFormationBack)
        target->SetPosition({0, target->Y()});
    if (info.ShootSound > 0 && Party().IsForgroundInstance())
        engine::SoundPlayer::Instance().PlaySound(info.ShootSound, info.ShootSoundVolume);

    // Mostly nothing is added, and the copy shares its entries.
    Json details = info.AllData.AsDictionary() ? info.AllData : Json::Dictionary();
    // Later sources overwrite earlier ones, so a key found in all three ends with the value from
    // the monster's def.
    for (const Json* more :
        std::array<const Json*, 2>{&info.AllData["projectile_details"_sym], &def->ProjectileDetails})
        if (const Json::Dictionary* entries = more->AsDictionary())
            for (const auto& [key, value] : *entries)
                details.Set(key.AsSymbol(), value);
    // The projectile may arrive when the monster is dead, but not in its next life.
    const auto ifSameLife
        = [this, life = Weak<MonsterTarget>(targetReference)] { return life && life->GetMonster() == this; };
    // Other types of projectile damage are ignored here, and so is a hit from an earlier life of
    // this monster object.
    const auto damage
        = [this, ifSameLife](Target& hit, float share, Projectile& shot, bool, ProjectileDamageType type) {
              if (type == ProjectileDamageType::Real && ifSameLife())
                  ProjectileDamage(hit, share, shot);
          };
    const auto complete = [this, ifSameLife](Target* hit, Projectile& shot) {
        if (ifSameLife())
            AttackRangedComplete(hit, &shot);
    };
    Projectile& projectile = ProjectileManager::Instance().FireProjectile(controller, info.ProjectileName(), from,
        controller.GameScreen().CharacterLayer(), *target,
        {.Source = this,
            .Details = std::move(details),
            .MonsterAttackID = currentAttackId,
            .DamageCallback = Bind(this, damage),
            .OnComplete = Bind(this, complete)});
    if (specialAbility.handler)
        specialAbility.handler->FiredProjectile(projectile);
}

// A single projectile strikes each target slot, whatever it hit; otherwise only the slot of the
// character that was hit takes damage, and a target that is no character takes none.
void Monster::ProjectileDamage(Target& target, float share, Projectile& projectile)
{
    if (controller.Transitioning() || !currentAttack)
        return;
    if (SafeRead::Bool(AnimationData(currentAttack), "single_projectile"_sym))
        for (FormationSlot* slot : base::SmallCopy(attackTargets.Targets())) {
            if (!currentAttack)
                return; // the hit before took the monster's last attack away
            DoProjectileDamage(*slot, projectile, share);
        }
    else if (const auto* hit = dynamic_cast<CharacterTarget*>(&target); hit && hit->GetCharacter())
        DoProjectileDamage(*hit->GetCharacter()->ParentSlot(), projectile, share);
}

void Monster::DoProjectileDamage(FormationSlot& slot, Projectile& projectile, double multiplier)
{
    // The slot counts the attacker for a little longer than the cooldown, 2.2 for a cooldown of 2,
    // so that the entry lasts until the next shot. currentAttack must be set here.
    slot.AddRangedAttacker(*targetReference, currentAttack->CooldownTime() * 1.1);
    const AttackDef* const attack = currentAttack;
    const bool scaled = SafeRead::Bool(AnimationData(attack), "use_damage_mult"_sym);
    // The share counts only if the animation asks for it: a share of 0.5 then halves the damage,
    // and otherwise the hit does full damage.
    DamageTargetSlot(&slot, HeroDamageType::Ranged, &projectile, FrameEffect(attack, "projectile"_sym),
        scaled ? multiplier : 1, true);
    const Dictionary<Symbol, Json>& visuals = attack->AnimationInfo()->AttackFrameSequences.front()->VisualEffectFrames;
    if (const Json* visual = visuals.Find("projectile"_sym))
        ApplyVisualEffect(*visual);
}

// Runs once a shot is over, or at once for a shot without a target. A special handler may hold the
// shot open.
void Monster::AttackRangedComplete(Target* target, Projectile* projectile)
{
    if (!currentAttack || !active)
        return;
    const auto* hit = dynamic_cast<CharacterTarget*>(target);
    Hero* const hero = hit && hit->GetCharacter() ? hit->GetCharacter()->ParentSlot()->GetHero() : nullptr;
    // The hero left the slot while the projectile flew. The shot still counts as complete, or the
    // attack would stay open.
    if (hit && !hero)
        return FinishProjectile(true);
    const Json& special = SequenceData(currentAttack)["special_attack_handler"_sym];
    // False from ActivateRanged means that the handler is still at work, so the shot is counted
    // when it reports OnDone. With no handler, or one that is done, it is counted below.
    if (projectile && special.AsDictionary())
        if (MonsterSpecialAttackHandler* handler = StartSpecialAttack(SafeRead::GetSymbol(special, "type"_sym), hero);
            handler && !handler->ActivateRanged(special, *projectile)) {
            handler->OnDone.Add(Bind(this, [this] { FinishProjectile(true); }));
            return;
        }
    FinishProjectile(target);
}

// Of 3 shots, the first two only lower the count to 1 and the third ends the attack. Without
// canCallComplete the count falls but the attack stays open.
void Monster::FinishProjectile(bool canCallComplete)
{
    if (--projectilesLeft <= 0 && canCallComplete)
        EndAttack();
}

}
