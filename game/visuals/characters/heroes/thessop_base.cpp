/*
 * Plays a ranged attack in one of three randomly chosen forms; music sends four notes, the others
 * a single shot. Start announces the damage and runs the animation, Shoot turns the targets into
 * Shots, Fire launches each as a projectile, and Strike deals the damage when one hits. The
 * counter figureAndShots joins the figure and the shots, so that the run completes only after the
 * animation is over and each shot has reported back. What a note needs is kept in its Shot,
 * because it can outlive the run that fired it.
 */
#include "game/visuals/characters/heroes/thessop_base.h"

#include "base/scoped.h"
#include "engine/core/util/utils_random.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

// What all notes of an attack share.
struct FormationCharacterAnimationThessopBase::Volley : base::Object {
    Callbacks<void()> damaged; // at their first damage
};

// A note in flight. It flies on when the attack is stopped.
struct FormationCharacterAnimationThessopBase::Shot : base::Object {
    // Get() can give null once the attack is gone, so Fire and the strike callback test it before
    // use.
    HeldAttack attack;
    Ref<Volley> volley;
    Ref<MonsterTarget> target;
    // Null for a note that goes to a target whose token an earlier note has taken.
    Ref<QueuedDamageToken> queuedDamage;
    Quad damage;
    bool isSong = false;
    Callback<void()> landed; // reports to the run that fired the note
    // Kept per note, not per volley, so a monster struck by two notes counts as a first hit for
    // both.
    Set<Ref<MonsterTarget>> struck;
};

FormationCharacterAnimationThessopBase::FormationCharacterAnimationThessopBase(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      figureAndShots(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationThessopBase::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    choice = static_cast<AttackChoice>(engine::Utils::GetRandom(0, 3));
    // Both are reset before the sequence starts: hasShot would otherwise block this run's Shoot,
    // and callbacks left from a run that never fired would go off with this one's damage.
    hasShot = false;
    OnProjectileDamage = nullptr;
    // Only music reaches beyond the first target, so for the other choices the loop stops after
    // announcing one.
    for (const Ref<TargetInfo>& target : targets) {
        AnnounceDamage(*target);
        if (choice != AttackChoice::PLAY_MUSIC)
            break;
    }
    AttackFrameSequence& frames = *attackDef->AnimationInfo()->AttackFrameSequences.front(); // the hero's own
    frames.Sequence = choice == AttackChoice::PLAY_MUSIC ? sequencesDef->AttackC()
        : choice == AttackChoice::DRINK                  ? sequencesDef->AttackB()
                                                         : sequencesDef->Shoot();
    figureAndShots.Init(Bind(this, [this] { Complete(); }));
    // This wait stands for the figure and is released in AttackAnimationSequenceComplete. The
    // shots add their own waits later, in Shoot.
    figureAndShots.Wait();
    figureAndShots.Go();
    DoShootAnimationSequence(targets, frames);
}

// Shoot must come before WaitDone. If the frame key hasn't fired yet, the shots add their waits
// here while the figure's is still open; the other way round the count could run out and complete
// the run before a shot had left.
void FormationCharacterAnimationThessopBase::AttackAnimationSequenceComplete(AttackFrameSequence&)
{
    Shoot(targets); // if the sequence is too short for it
    Graphic().ClearFrameEvents();
    Idle();
    figureAndShots.WaitDone();
}

// --- Shots

void FormationCharacterAnimationThessopBase::Shoot(TargetList& list)
{
    constexpr std::size_t notes = 4;
    constexpr float afterFirstNote = 0.5f; // seconds
    // The flag makes the second call harmless, whether the frame key or the end of the sequence
    // came first. With an empty list no waits are added and the run ends with the figure alone.
    if (std::exchange(hasShot, true) || list.empty())
        return;
    const std::size_t count = choice == AttackChoice::PLAY_MUSIC ? notes : 1;
    figureAndShots.WaitMany(static_cast<std::int32_t>(count));
    const auto volley = New<Volley>();
    // Moved out rather than copied, so the callbacks belong to this volley and a later run can
    // fill the member anew.
    volley->damaged = std::exchange(OnProjectileDamage, {});
    for (std::size_t i = 0; i < count; ++i) {
        // Wraps around when there are fewer targets than notes: with two targets the four notes go
        // to 0, 1, 0, 1. The first two take the queued damage tokens, the last two get null.
        TargetInfo& at = *list[i % list.size()];
        const auto shot = New<Shot>();
        shot->attack = HeldAttack(attackInstance);
        shot->volley = volley;
        shot->target = at.Target;
        shot->queuedDamage = std::exchange(at.QueuedDamage, nullptr);
        shot->damage = dmg;
        shot->isSong = i > 0;
        shot->landed = WhileRunning([this] { figureAndShots.WaitDone(); });
        if (i == 0) {
            Fire(shot);
            continue;
        }
        // The delay is the same for each later note, so the three leave together half a second
        // after the first. The timer holds the Shot, and its play condition makes it follow the
        // game's timers.
        const auto timer = New<engine::SimpleTimer>(afterFirstNote, Bind(this, [this, shot] { Fire(shot); }));
        timer->PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character->GameController());
    }
}

void FormationCharacterAnimationThessopBase::Fire(const Ref<Shot>& shot)
{
    // The delay gives the attack, the target or the layer time to vanish. Even then landed must be
    // called, or the wait taken in Shoot would stay open and the run wouldn't complete.
    if (!shot->attack.Get() || !shot->target || !character->CharacterLayer())
        return shot->landed();
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    PlaySound(info.ShootSound);
    static const Json looks = *Json::Parse(R"({"projectile_graphic_id": 4863, "projectile_speed": 2400})");
    const Vector2 offset = {
        static_cast<float>(info.ShootOffsetX()) + (shot->isSong ? 35.f : 0.f), static_cast<float>(info.ShootOffsetY())};
    const auto strike
        = [this, shot](Target& struck, float share, Projectile& by, bool dequeue, ProjectileDamageType type) {
              auto* const monster = dynamic_cast<MonsterTarget*>(&struck);
              if (monster && type == ProjectileDamageType::Real && shot->attack.Get())
                  Strike(*shot, *monster, share, by, dequeue);
          };
    ProjectileManager::Instance().FireProjectile(character->GameController(),
        shot->isSong ? "song_of_pain"_sym : "generic"_sym, character->Position() + DefaultShootOffset + offset,
        *character->CharacterLayer(), *shot->target,
        {.Source = shot->attack->Source(),
            .Details = shot->isSong ? Json() : looks,
            .DamageToken = shot->queuedDamage,
            .Attack = shot->attack.Get(),
            .DamageCallback = Bind(this, strike),
            .OnComplete = Bind(this, [shot] { shot->landed(); })});
}

void FormationCharacterAnimationThessopBase::Strike(
    Shot& shot, MonsterTarget& monster, float share, Projectile& by, bool dequeue)
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    PlaySound(info.HitSound);
    // The order of the test matters: ShouldDoTargetUniqueHit is asked only if this is the note's
    // first hit on the monster or the attack allows several. Otherwise the multiplier passed on is
    // 0.
    const bool first = shot.struck.Add(&monster);
    const bool unique = (first || info.ProjectileMultiHits) && ShouldDoTargetUniqueHit(monster);
    shot.attack->DamageMonsterTarget(&monster, shot.damage * share, unique ? info.UniqueHitMultiplier : 0,
        {.DamageToken = dequeue ? shot.queuedDamage : nullptr, .Shot = &by});
    // A newer run may have replaced attackInstance while the note flew. The callbacks use the
    // member, so it points to the note's own attack until the scope ends.
    const base::Scoped ofAttack(attackInstance, Weak<HeroAttackInstance>(shot.attack.Get()));
    // The volley is emptied before the call, so whichever note hits first runs the callbacks and
    // the others find nothing, even if a callback leads to another strike.
    const auto damaged = std::exchange(shot.volley->damaged, {});
    damaged();
}

// --- Keys, the end

void FormationCharacterAnimationThessopBase::AddFrameEvent(const AttackFrameSequence* frames, std::int32_t sequence,
    Symbol frame, FrameKeyCallback callback, std::string_view prefix)
{
    // The callback is passed unmoved here because the base class still needs it when the key isn't
    // a projectile key.
    if (!AddProjectileEvent(OnProjectileDamage, frame, callback, prefix))
        FormationCharacterAnimationAttack::AddFrameEvent(frames, sequence, frame, std::move(callback), prefix);
}

void FormationCharacterAnimationThessopBase::Deactivate(bool finished)
{
    figureAndShots.Clear();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
