/*
 * Dashes to a random target, strikes around the place where it stood, and dashes home. If the data
 * names a magic sequence and a monster is on screen, a cast comes in between, with one missile for
 * each listed frame. Frame events trigger blow and missiles, while the ends of the animations and
 * dashes lead from step to step. The waiter holds a share for the figure and one for each missile
 * in flight, so the attack completes when the figure is home and the last missile has landed.
 */
#include "game/visuals/characters/heroes/zhessil_war_magic_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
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

FormationCharacterAnimationZhessilWarMagicAttack::FormationCharacterAnimationZhessilWarMagicAttack(
    FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

const Json& FormationCharacterAnimationZhessilWarMagicAttack::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

// Swing takes a negative result to mean that there is no such sequence.
std::int32_t FormationCharacterAnimationZhessilWarMagicAttack::SequenceOf(Symbol name) const
{
    return sequencesDef->GetAnimation(SafeRead::GetSymbol(Data(), name));
}

void FormationCharacterAnimationZhessilWarMagicAttack::Start(const AttackRun& run)
{
    using H = FormationCharacterAnimationZhessilWarMagicAttack;
    FormationCharacterAnimationAttack::Start(run);
    Graphic().ClearFrameEvents();
    target = targets.empty() ? nullptr : (*engine::Utils::GetRandom(targets))->Target;
    // Ends at once, before the waiter is set up; the figure hasn't moved and needs no way home.
    if (!target)
        return Complete();
    // Kept from here on, so dash and blow go to this spot even if the target walks on.
    place = target->Position();
    running.Init(WhileRunning([this] { Complete(); }));
    running.Wait();
    Graphic().SetFrameEvent(SequenceOf("melee_sequence"_sym), SafeRead::Int(Data(), "melee_hit_frame"_sym, 1),
        WhileRunning([this] { Strike(); }));
    // Frames 5, 9 and 13, for example, would give three missiles.
    for (const std::int32_t frame : SafeRead::ListInt(Data(), "magic_shoot_frames"_sym))
        Graphic().SetFrameEvent(SequenceOf("magic_sequence"_sym), frame, WhileRunning([this] { ShootMissile(); }));
    Dash(place + SafeRead::Vector2(Data(), "melee_leap_offset"_sym), &H::Swing);
    running.Go();
}

// The next step is bound to this run, so a dash that was cut short doesn't lead on to it.
void FormationCharacterAnimationZhessilWarMagicAttack::Dash(
    Vector2 to, void (FormationCharacterAnimationZhessilWarMagicAttack::*then)())
{
    JumpTo(to, 0, 0,
        {.ShowBlur = true,
            .OnArrived = WhileRunning([this, then] { (this->*then)(); }),
            .Seconds = 0.1f,
            .PlaySound = false});
}

// The blow is quick, if magic follows it.
void FormationCharacterAnimationZhessilWarMagicAttack::Swing()
{
    constexpr std::int32_t slowFrames = 6;
    const std::int32_t sequence = SequenceOf("melee_sequence"_sym);
    if (SequenceOf("magic_sequence"_sym) < 0)
        return void(PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { GoHome(); })));
    // Frames 0 to 6 run at 30 a second and the rest from 7 at 90, so the figure winds up for about
    // 0.23 seconds and then hits fast. The hit's frame event belongs to the sequence and works in
    // either piece.
    Graphic().SetFramerate(30);
    const auto goOn = [this, sequence](bool) {
        Graphic().SetFramerate(90);
        PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { Cast(); }),
            engine::Drawable::PlayMode::Forwards, slowFrames + 1);
    };
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, goOn), engine::Drawable::PlayMode::Forwards, 0, slowFrames);
}

void FormationCharacterAnimationZhessilWarMagicAttack::Strike()
{
    // Everyone in the circle takes the full dmg; just the kind of hit differs. The attack is
    // checked for each monster, since a hit may end it.
    for (Monster* const monster :
        character->GetArea()->GetActiveMonstersInArea(place, SafeRead::Float(Data(), "melee_aoe_radius"_sym), {1, 1}))
        if (attackInstance && monster->IsAlive()) {
            const bool isTarget = target->GetMonster() == monster;
            attackInstance->DamageMonsterTarget(
                &monster->TargetReference(), dmg, 1, {.Hit = isTarget ? HitType::Direct : HitType::AOE});
        }
    PlaySound(SafeRead::Int(Data()["attack_sounds"_sym], "melee"_sym));
}

void FormationCharacterAnimationZhessilWarMagicAttack::Cast()
{
    Graphic().SetFramerate(45);
    // False for an empty list as well, so the figure goes straight home when nobody is left to
    // shoot at.
    if (std::ranges::any_of(character->GetArea()->ActiveMonsters(), &Monster::IsOnScreen))
        PlayWithManagedCallback(Graphic(), SequenceOf("magic_sequence"_sym), Bind(this, [this](bool) { GoHome(); }));
    else
        GoHome();
}

void FormationCharacterAnimationZhessilWarMagicAttack::ShootMissile()
{
    PlaySound(SafeRead::Int(Data()["attack_sounds"_sym], "magic"_sym));
    // The most negative float; min() would be a tiny positive number.
    constexpr float anywhere = std::numeric_limits<float>::lowest();
    const MonsterList found
        = character->GetArea()->GetMonstersForTarget(AttackTarget::RANDOM, MonsterDamageCategory::DPS, anywhere, 1);
    if (found.empty() || !attackInstance)
        return;
    // Taken after the early return, so that a shot without a target leaves no share that nobody
    // gives back.
    running.Wait();
    // Chosen anew for each missile and held until it lands.
    const Ref<MonsterTarget> aim = &found.front()->TargetReference();
    const Callback<void()> arrived = WhileRunning([this] { running.WaitDone(); });
    // Attack and damage are copied, because a missile may land after this run is over. It then
    // still hurts, but arrived no longer touches the waiter.
    const auto landed
        = [attack = HeldAttack(attackInstance), damage = dmg, aim, arrived](Target*, Projectile& missile) {
              if (attack.Get())
                  attack->DamageMonsterTarget(aim, damage, 1, {.Shot = &missile});
              arrived();
          };
    ProjectileManager::Instance().FireProjectile(character->GameController(), "magic_missile"_sym,
        character->Position() + SafeRead::Vector2(Data(), "magic_shoot_offset"_sym), *character->CharacterLayer(), *aim,
        {.Details = Data()["magic_projectile_details"_sym], .OnComplete = Bind(this, landed)});
}

void FormationCharacterAnimationZhessilWarMagicAttack::GoHome()
{
    // Undoes the rates of 90 and 45 set on the way here.
    Graphic().SetFramerate(30);
    Dash(character->DefaultPosition, &FormationCharacterAnimationZhessilWarMagicAttack::Arrived);
}

void FormationCharacterAnimationZhessilWarMagicAttack::Arrived()
{
    EndBlur();
    ReturnToNormalGraphicState();
    // Last, as it may complete the attack; missiles still in the air put that off.
    running.WaitDone();
}

void FormationCharacterAnimationZhessilWarMagicAttack::Deactivate(bool finished)
{
    running.Clear();
    // An interruption can come while the graphic runs at 90 or 45, and that rate would stay with
    // the figure's other animations.
    Graphic().SetFramerate(30);
    Graphic().ClearFrameEvents();
    EndBlur();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
