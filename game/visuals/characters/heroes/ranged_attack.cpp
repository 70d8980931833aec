/*
 * Fires an attack's projectiles and applies their damage, with an optional jump to the target and
 * back. Shooting gathers what the projectiles need into a volley, which their callbacks share. The
 * figure and the projectiles finish independently: each side sets its flag, and whichever is last
 * completes the run. The graphic may be held meanwhile, and the end of its sequence is then put
 * off until the release. A projectile that outlives its run gets the members of its own attack put
 * back for the length of a callback.
 */
#include "game/visuals/characters/heroes/ranged_attack.h"

#include "base/scoped.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

using engine::Drawable;

void FormationCharacterAnimationRangedAttack::Start(const AttackRun& attack)
{
    FormationCharacterAnimationAttack::Start(attack);
    // The same object can be started again, so whatever the last run left in the counters, the
    // flags and the callback must go before a new sequence is played.
    projectilesFired = 0;
    holdsGraphic = holdsForShots = false;
    endsAfterHold = false;
    animationDone = false;
    projectilesDone = false;
    OnProjectileDamage = nullptr;
    for (const Ref<TargetInfo>& target : targets)
        AnnounceDamage(*target);

    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // Without a first target to jump to, the attack is played from where the character stands.
    if (!info.JumpToTarget || targets.empty() || !targets.front()->Target) {
        PlayAttack();
        return;
    }
    const Vector2 at = targets.front()->Target->Position();
    // Lands 90 to the left of the target but not left of x = 30: a target at x = 100 without an
    // offset gives 10, so 30 is used.
    JumpTo({std::max(30.f, at.x - 90 + static_cast<float>(info.TargetOffsetX())),
               at.y + 1 + static_cast<float>(info.TargetOffsetY())},
        6400, 0, {.ShowBlur = true, .OnArrived = WhileRunning([this] { PlayAttack(); })});
}

// --- The figure

void FormationCharacterAnimationRangedAttack::PlayAttack()
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    const std::int32_t sequence = DoShootAnimationSequence(targets, *info.AttackFrameSequences.front());
    // Playing the sequence may already have ended the run, and then no hold may be set up.
    if (!info.HoldForProjectilesFrame || !Active())
        return;
    // Frame 0 is already showing, so the hold is applied directly. Later frames use an event, and
    // a negative number means no hold.
    if (*info.HoldForProjectilesFrame == 0)
        HoldForProjectiles();
    else if (*info.HoldForProjectilesFrame > 0)
        Graphic().SetFrameEvent(
            sequence, *info.HoldForProjectilesFrame, WhileRunning([this] { HoldForProjectiles(); }), true);
}

void FormationCharacterAnimationRangedAttack::HoldForProjectiles()
{
    // The last projectile to finish is what releases this hold. With none under way the graphic
    // would stay stopped.
    if (projectilesFired <= 0)
        return;
    holdsGraphic = true;
    Graphic().stop();
}

void FormationCharacterAnimationRangedAttack::ReleaseHold()
{
    // The flag is taken, so further calls do nothing. This matters because both a timer and the
    // last projectile may ask for the release.
    if (!std::exchange(holdsGraphic, false) || !Active())
        return;
    // The sequence may have run out while it was held. Its end is then made up for here, as
    // playing on would not report it again.
    if (std::exchange(endsAfterHold, false))
        AnimationEnd();
    else
        Graphic().play();
}

// Under a hold the end is only noted, and ReleaseHold carries it out.
void FormationCharacterAnimationRangedAttack::AttackAnimationSequenceComplete(AttackFrameSequence&)
{
    // A single frame is shown for a while.
    if (Graphic().Loaded() && Graphic().TotalFrames() < 2)
        StartTimer(0.5f, Bind(this, [this] { AnimationEnd(); }));
    else if (holdsGraphic)
        endsAfterHold = true;
    else
        AnimationEnd();
}

void FormationCharacterAnimationRangedAttack::AnimationEnd()
{
    // A hold frame or another key of this sequence must not fire once the figure is on its way
    // home.
    Graphic().ClearFrameEvents();
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    if (info.JumpToTarget || info.JumpFromTarget)
        JumpTo(character->DefaultPosition, 10000, 100, {.OnArrived = WhileRunning([this] { BackHome(); })});
    else
        BackHome();
}

void FormationCharacterAnimationRangedAttack::BackHome()
{
    Idle();
    // Set before the check. If projectiles are still flying, ProjectileComplete finds the flag and
    // completes the run instead.
    animationDone = true;
    if (projectilesDone)
        Complete();
}

// --- Shots

void FormationCharacterAnimationRangedAttack::Shoot(TargetList& list)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // Targets found since the start join the list at the moment of shooting and are announced like
    // the first ones.
    if (targetSource)
        for (const Ref<TargetInfo>& found : targetSource->GetNewTargets()) {
            AnnounceDamage(*found);
            list.push_back(found);
        }
    const std::int32_t wanted = info.GetAttackProjectileCount(attackInstance);
    // At least one projectile for each target: 3 wanted and 5 targets make 5.
    const std::int32_t most = std::max(wanted, static_cast<std::int32_t>(list.size()));
    // An attack that takes no targets gets empty entries, so that its shots have something to
    // stand for their aim.
    if (attackDef->Target == AttackTarget::NONE && static_cast<std::int32_t>(list.size()) < wanted)
        while (static_cast<std::int32_t>(list.size()) < most)
            list.push_back(New<TargetInfo>(nullptr));
    // Nothing will be fired, so no projectile could report the end. The shooting side is marked as
    // done here.
    if (list.empty()) {
        projectilesFired = 0;
        projectilesDone = true;
        if (animationDone)
            Complete();
        return;
    }

    const auto targetCount = static_cast<std::int32_t>(list.size());
    // With 5 wanted and 2 targets, the limit gives 2 shots. Without it 5 are fired, at targets 0,
    // 1, 0, 1 and 0.
    const std::int32_t count
        = SafeRead::Bool(info.AllData, "limit_num_projectiles_by_targets"_sym) ? std::min(most, targetCount) : most;
    // Holds what belongs to this attack, as the members may serve another run by the time a
    // projectile lands.
    const auto shots = New<Volley>();
    shots->attack = HeldAttack(attackInstance);
    shots->attackDef = attackDef;
    shots->damage = dmg;
    shots->run = Run();
    // Moved, not copied: the callback belongs to this volley, and a later one does not inherit it.
    shots->damaged = std::exchange(OnProjectileDamage, {});
    // Must be set before the loop, since each finished projectile counts it down.
    projectilesFired = count;
    if (info.HoldShootFrame) {
        Graphic().stop();
        holdsGraphic = true;
        // With a delay the graphic is held for the whole salvo, 0.5 seconds for 5 shots at 0.1.
        // Without one it is held until the last projectile is done.
        holdsForShots = info.ProjectileDelay != 0;
        if (holdsForShots)
            StartTimer(info.ProjectileDelay * static_cast<float>(most), Bind(this, [this] {
                // Cleared first, so that the hold is no longer regarded as the timer's.
                holdsForShots = false;
                ReleaseHold();
            }));
    }
    for (std::int32_t i = 0; i < count; ++i) {
        const Ref<TargetInfo> at = list[static_cast<std::size_t>(i % targetCount)];
        // The first shot at a target takes its token. Further shots at the same target carry none,
        // so the queued damage is not handed out twice.
        const Ref<QueuedDamageToken> token = std::exchange(at->QueuedDamage, nullptr);
        const float delay = info.ProjectileDelay * static_cast<float>(i);
        if (delay <= 0) {
            FireProjectile(shots, at, token, i);
            continue;
        }
        // The delays count from now, not from shot to shot: at 0.1 seconds the fourth shot comes
        // after 0.3. The timer keeps the volley, and FireProjectile checks that the attack still
        // exists.
        const auto timer = New<engine::SimpleTimer>(
            delay, Bind(this, [this, shots, at, token, i] { FireProjectile(shots, at, token, i); }));
        timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController());
    }
}

Vector2 FormationCharacterAnimationRangedAttack::OffsetOf(const Volley& shots, std::int32_t index) const
{
    const AttackAnimationInfo& info = *shots.attackDef->AnimationInfo();
    Vector2 offset = info.UsePerProjectileShootOffset()
        ? info.GetShootOffsetByProjectile(index)
        : Vector2{static_cast<float>(info.ShootOffsetX()), static_cast<float>(info.ShootOffsetY())};
    const Hero* hero = shots.attack->GetHero();
    if (const HeroSkinDef* skin = hero ? hero->SkinDef() : nullptr) {
        const Vector2 ofSkin = {skin->GetShootOffsetX(shots.attackDef->ID), skin->GetShootOffsetY(shots.attackDef->ID)};
        // The skin replaces each axis by itself, and 0 means it sets none: (0, -40) over (60, -30)
        // gives (60, -40).
        offset = {ofSkin.x != 0 ? ofSkin.x : offset.x, ofSkin.y != 0 ? ofSkin.y : offset.y};
    }
    return offset;
}

void FormationCharacterAnimationRangedAttack::FireProjectile(
    const Ref<Volley>& shots, const Ref<TargetInfo>& at, const Ref<QueuedDamageToken>& token, std::int32_t index)
{
    // A delayed shot may come due when its attack is already gone.
    if (!shots->attack.Get())
        return;
    const AttackAnimationInfo& info = *shots->attackDef->AnimationInfo();
    const Hero* hero = shots->attack->GetHero();
    const float scale = hero ? hero->GetScaleMod() : 1;
    shootOffset = OffsetOf(*shots, index);
    // The offsets grow with the hero: 60 at a scale of 1.5 puts the start 90 away.
    Vector2 from = character->Position() + shootOffset * scale;
    if (!info.IgnoreDefaultShootOffset())
        from += DefaultShootOffset * scale;
    if (info.ShootSound > 0)
        PlaySound(info.ShootSound, info.ShootSoundVolume);

    Json details = info.AllData["projectile_details"_sym];
    // The skin's graphic counts only if it is not negative and the details already name a graphic
    // to be replaced.
    if (const HeroSkinDef* skin = hero ? hero->SkinDef() : nullptr)
        if (const std::int32_t graphic = skin->GetProjectileGraphicID(shots->attackDef->ID);
            graphic >= 0 && details.Has("projectile_graphic_id"_sym))
            details.Set("projectile_graphic_id"_sym, graphic);

    // A shot without a target flies ahead.
    const Ref<Target> aim = at->Target ? Ref<Target>(at->Target) : Ref<Target>(New<MonsterTarget>());
    if (!at->Target)
        aim->SetPosition(from + Vector2{500, 0});
    ProjectileManager::Instance().FireProjectile(character->GameController(), info.ProjectileName(), from,
        *character->CharacterLayer(), *aim,
        {.Source = shots->attack->Source(),
            .Details = std::move(details),
            .DamageToken = token,
            .Attack = shots->attack.Get(),
            .DamageCallback = Bind(this,
                [this, shots](Target& struck, float share, Projectile& shot, bool dequeue, ProjectileDamageType type,
                    const CritInstance* crit) {
                    // Damage goes through InVolley, so it is reckoned with this volley's attack
                    // even if another run has begun.
                    InVolley(*shots, [&] { DoProjectileDamage(*shots, struck, share, shot, dequeue, type, crit); });
                }),
            .AOETargetCallback = Bind(this,
                [this, shots](Target& struck, Projectile& shot) {
                    std::vector<MonsterTarget*> found;
                    InVolley(*shots, [&] { found = GetAOETargets(struck, shot); });
                    return found;
                }),
            .OnComplete = Bind(this, [this, shots](Target* struck, Projectile& shot) {
                // A projectile of an earlier run must not count down those of the present one.
                if (shots->run == Run() && Active())
                    ProjectileComplete(struck, shot);
            })});
}

// A projectile of an attack that was stopped still belongs to it.
template <class Code>
void FormationCharacterAnimationRangedAttack::InVolley(const Volley& shots, Code code)
{
    // During its own run the members already hold the right values, and the code runs directly.
    if (shots.run == Run() && attackInstance) {
        code();
        return;
    }
    if (!shots.attack.Get())
        return;
    // The code passed in reads these members, so they are exchanged for the volley's until this
    // function returns. The present run then finds its own again.
    const base::Scoped ofAttack(attackInstance, Weak<HeroAttackInstance>(shots.attack.Get()));
    const base::Scoped ofDef(attackDef, shots.attackDef);
    const base::Scoped ofDamage(dmg, shots.damage);
    const base::Scoped ofTargets(targetSource, shots.attack->TargetSource());
    code();
}

void FormationCharacterAnimationRangedAttack::ProjectileComplete(Target*, Projectile&)
{
    if (--projectilesFired != 0)
        return;
    // Set before the release, because that may lead through AnimationEnd to BackHome, which reads
    // it.
    projectilesDone = true;
    // While the salvo's timer is running, the release is left to it.
    if (!holdsForShots)
        ReleaseHold();
    if (animationDone)
        Complete();
}

// --- Their damage

void FormationCharacterAnimationRangedAttack::DoProjectileDamage(Volley& shots, Target& struck, float share,
    Projectile& shot, bool dequeue, ProjectileDamageType type, const CritInstance* crit)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    const Quad amount = dmg * share;
    Hero* hero = attackInstance->GetHero();
    // This kind is only recorded for the hero and touches no monster.
    if (type == ProjectileDamageType::InstrumentedOnly) {
        if (hero)
            hero->InstrumentDamage(amount, attackInstance);
        return;
    }
    auto* monster = dynamic_cast<MonsterTarget*>(&struck);
    if (!monster)
        return;
    PlaySound(info.HitSound);
    const auto uniqueHits = [&](MonsterTarget& one) {
        // Hits are remembered for each projectile separately. The same monster gives unique hits
        // again to another projectile, but to the same one only if multiple hits are set.
        const bool first = shots.hits[shot.ProjectileID()].Add(Ref<MonsterTarget>(&one));
        return (first || info.ProjectileMultiHits) && ShouldDoTargetUniqueHit(one) ? info.UniqueHitMultiplier : 0;
    };
    // A local copy, since the damage call takes a pointer to an optional it may change. Without a
    // given crit it gets null.
    std::optional<CritInstance> rolled = crit ? std::optional(*crit) : std::nullopt;
    // The blow can take the attack away, which is why attackInstance is tested again before the
    // area and before each of its targets. The area is searched after the blow.
    attackInstance->DamageMonsterTarget(monster, amount, uniqueHits(*monster),
        {.DamageToken = dequeue ? shot.Shot().DamageToken : nullptr, .Shot = &shot, .Crit = crit ? &rolled : nullptr});
    // Monsters that come out of the one struck are hit, too.
    if (attackInstance)
        for (const Ref<TargetInfo>& one : *AreaTargets(*monster, shot))
            if (attackInstance)
                attackInstance->DamageMonsterTarget(one, amount, uniqueHits(*one->Target), &shot);
    // Taken out of the volley before the call, so it runs for the first projectile that strikes a
    // monster and not for the rest.
    const auto damaged = std::exchange(shots.damaged, {});
    damaged();
}

// Gives the projectile the same monsters that the damage uses, without their modifiers.
std::vector<MonsterTarget*> FormationCharacterAnimationRangedAttack::GetAOETargets(Target& struck, Projectile& shot)
{
    std::vector<MonsterTarget*> found;
    for (const Ref<TargetInfo>& one : *AreaTargets(struck, shot))
        found.push_back(one->Target);
    return found;
}

// All others whom the attack hits around a target.
Ref<TargetList> FormationCharacterAnimationRangedAttack::AreaTargets(Target& struck, Projectile& shot)
{
    const auto found = New<TargetList>();
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // The one struck is left out, as the caller damages it directly.
    const auto add = [&](MonsterTarget& one, double modifier, float closeness) {
        if (&one != &struck)
            found->push_back(New<TargetInfo>(&one, modifier, std::nullopt, HitType::AOE, closeness));
    };
    Hero* hero = attackInstance->GetHero();
    FormationSlot* slot = character->ParentSlot();
    // These rules choose from a list of monsters. If none applies, the search of the area is
    // spared and the list stays empty.
    const bool picks = info.DamageTankedMonsters || info.LineDamageDistance > 0 || info.ConeDamageAngle > 0
        || info.AOERect.width > 0 || info.AOEAll;
    MonsterList candidates;
    if (picks) {
        const Area& area = *character->GetArea();
        const auto monsters = area.GetAllMonstersAvailableForDamage(
            MonsterDamageCategory::DPS, slot ? std::optional(slot->SlotBasePosition().x) : std::nullopt);
        candidates.assign(monsters.begin(), monsters.end());
        std::vector<MonsterTarget*> picked;
        if (FormationSlot* tanks = hero ? hero->Slot() : nullptr; tanks && info.DamageTankedMonsters) {
            Set<Monster*> attackers;
            tanks->AddAttackersTo(attackers);
            for (Monster* monster : attackers)
                picked.push_back(&monster->TargetReference());
        }
        if (info.LineDamageDistance > 0)
            targetSource->GetBeamTargets(picked, candidates, character->Position(), shot.StartPosition(),
                struck.Position(), static_cast<float>(info.LineDamageDistance), info.LineDamageStopAtTarget);
        // The cone opens straight to the right from where the shot began, not towards the target.
        if (info.ConeDamageAngle > 0)
            targetSource->GetConeTargets(picked, candidates, shot.StartPosition(), shot.StartPosition() + Vector2{1, 0},
                static_cast<float>(info.ConeDamageAngle), static_cast<float>(info.ConeDamageDistance),
                static_cast<float>(info.ConeDamagePadding));
        if (info.AOERect.width > 0)
            targetSource->GetRectTargets(picked, candidates, struck.Position(), info.AOERect);
        // Whatever shape picked them, these monsters take the full amount.
        for (MonsterTarget* one : picked)
            add(*one, 1, 1);
    }

    const auto addWithin = [&](float radius, double modifier) {
        // Each rule strikes anew, so a monster may stand here more than once.
        const auto more = New<TargetList>();
        AddAOETargetInfo(*more, *targetSource, struck.Position(), radius, modifier);
        found->insert(found->end(), more->begin(), more->end());
    };
    if (attackDef->AOERadius > 0)
        addWithin(static_cast<float>(attackDef->AOERadius), 1);
    if (info.AOEAll)
        for (Monster* monster : candidates)
            add(monster->TargetReference(), 1, 1);
    // Effects add further circles to regular attacks only. Their amount is a percentage: 50 gives
    // a modifier of 0.5.
    if (hero && attackInstance->IsRegularHeroAttack()) {
        const EffectKeyQueryParams& query = character->GameController().ControllerQueryParams();
        for (EffectKey* key :
            hero->EffectKeys().GetEffectsByKey("add_attack_aoe_targets"_sym, ParentMode::IncludeParents, &query))
            if (attackInstance->CheckShouldApplyEffect(*key) > 0)
                addWithin(SafeRead::Float(key->Data(), "radius"_sym),
                    static_cast<double>(key->GetDefaultComputedAmount() / 100));
    }
    // The searches by radius do not go through add and may have found the struck monster itself,
    // which would then be damaged twice.
    std::erase_if(*found, [&](const Ref<TargetInfo>& one) { return one->Target == &struck; });
    return found;
}

// --- Keys, pauses, the end

void FormationCharacterAnimationRangedAttack::AddFrameEvent(const AttackFrameSequence* frames, std::int32_t sequence,
    Symbol frame, FrameKeyCallback callback, std::string_view prefix)
{
    // Keys for the projectiles' damage are kept in OnProjectileDamage until Shoot hands them to a
    // volley. The callback is moved only afterwards, when the key was not one of these and goes to
    // the base class.
    if (!AddProjectileEvent(OnProjectileDamage, frame, callback, prefix,
            Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController())))
        FormationCharacterAnimationAttack::AddFrameEvent(frames, sequence, frame, std::move(callback), prefix);
}

void FormationCharacterAnimationRangedAttack::Deactivate(bool finished)
{
    // A hold timer that still comes due finds nothing to release.
    holdsGraphic = holdsForShots = false;
    Graphic().AnimationCompleted = nullptr;
    FormationCharacterAnimationAttack::Deactivate(finished);
}

void FormationCharacterAnimationRangedAttack::Resume()
{
    FormationCharacterAnimationAttack::Resume();
    // Resuming may set the graphic playing again, so a hold that was in force is renewed.
    if (holdsGraphic)
        Graphic().stop();
}

}
