/*
 * Runs the dragon's attacks from a per-frame update. When its cooldown is over and no attack is
 * playing, Update prefers fire if the boss is ready for it, then a bite if a monster is in range,
 * and otherwise waits. Attack starts the animation and a timer, whose callback does the actual hit
 * at the right frame. Fire ends in a call to the boss's RemoveInvincibility; the boss in turn
 * calls Sleep, which ends the attacks. Init must come first, since it sets the controller and boss
 * that Update uses, and Outit takes the update away again.
 */
#include "game/rules/active/dragon_ally.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/rules/active/invincible_boss.h"
#include "game/visuals/projectiles/particle_breaths.h"

namespace game
{

namespace
{

constexpr float fireTime = 0.2f; // until it reaches the boss
constexpr float slideOffTime = 5;

AttackDef* FindAttack(const Json& details, Symbol key)
{
    return OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(details, key));
}

float WholeNumber(const Json& data, Symbol key)
{
    return static_cast<float>(SafeRead::Int(data, key));
}

Json DataOf(const AttackDef* attack)
{
    // An attack that is absent or has no animation info gives empty data, so the reads from it
    // need no checks of their own.
    return attack && attack->AnimationInfo() ? attack->AnimationInfo()->AllData : Json();
}

}

DragonAlly::DragonAlly(const Json& details)
    : chompAttack(FindAttack(details, "chomp_attack"_sym)),
      fireAttack(FindAttack(details, "fire_attack"_sym)),
      chompData(DataOf(chompAttack)),
      fireData(DataOf(fireAttack)),
      fireBreath(New<FireBreathSimple>())
{
    sequences.ReadData(details["sequences"_sym]);
    LoadFromGraphicID(SafeRead::Int(details, "graphic_id"_sym));
    SetPosition({SafeRead::Float(details, "x_position"_sym), SafeRead::Float(details, "y_position"_sym)});
    SetZ(Y());
    addChild(fireBreath);
    fireBreath->SetPosition({WholeNumber(fireData, "shoot_offset_x"_sym), WholeNumber(fireData, "shoot_offset_y"_sym)});
    fireBreath->SetDetails(fireData);
}

void DragonAlly::Init(OstvarsGameController& inParty, InvincibleBoss& of)
{
    controller = &inParty;
    boss = &of;
    // This also wakes a dragon that was put to sleep in an earlier run. The cooldown is not reset.
    sleeping = attacking = false;
    controller->GetArea().MonsterLayer().addChild(this);
    Idle();
    engine::EnterFrameManager::Instance().Add(this, Bind<&DragonAlly::Update>(this));
}

void DragonAlly::Outit()
{
    RemoveFromParent();
    attackTimer.Stop();
    slideOffTween.Stop();
    engine::EnterFrameManager::Instance().Remove(this);
}

void DragonAlly::Idle()
{
    attacking = false;
    // Idle is also the callback at the end of an attack, and must not replace the sleeping
    // sequence if that attack ends after Sleep.
    if (sleeping)
        return;
    SetStopAtEnd(false);
    SetSequence(sequences.Idle());
    gotoAndPlay(0);
}

void DragonAlly::Update(float elapsed)
{
    if (sleeping)
        return;
    // The cooldown runs on during an attack, so the next one waits for whichever is longer, the
    // cooldown or the animation.
    attackCooldown -= elapsed;
    if (attackCooldown > 0 || attacking)
        return;
    if (boss->IsReadyForFire()) {
        Attack(sequences.AttackB(), SafeRead::Int(fireData, "shoot_frame"_sym), Bind<&DragonAlly::BreatheFire>(this));
    } else if (HasPrey()) {
        Attack(sequences.Attack(), SafeRead::Int(chompData, "damage_frame"_sym), Bind<&DragonAlly::Bite>(this));
    } else {
        // Nothing to attack: this pause spaces out the searches for prey.
        attackCooldown = WholeNumber(chompData, "check_cooldown"_sym);
        return;
    }
    // The bite's cooldown also follows a fire attack. Without a bite attack it is 0, and only the
    // running animation holds back the next attack.
    attackCooldown = chompAttack ? chompAttack->CooldownTime() : 0;
}

void DragonAlly::Attack(std::int32_t sequence, std::int32_t frame, Callback<void()> atFrame)
{
    attacking = true;
    engine::PlayWithCallback::Play(*this, sequence, Bind<&DragonAlly::Idle>(this));
    // The frame becomes seconds: frame 12 at 24 frames per second hits after 0.5 s.
    attackTimer.Start(static_cast<float>(frame) / Framerate(), std::move(atFrame));
}

// --- Biting

bool DragonAlly::IsPrey(const Monster& monster) const
{
    // The lower bound belongs to the range and the upper does not: with 100 and 400, a monster at
    // 100 is prey and one at 400 is not.
    return monster.X() >= WholeNumber(chompData, "damage_x_min"_sym)
        && monster.X() < WholeNumber(chompData, "damage_x_max"_sym);
}

bool DragonAlly::HasPrey() const
{
    return std::ranges::any_of(
        controller->GetArea().ActiveMonsters(), [this](const Ref<Monster>& monster) { return IsPrey(*monster); });
}

void DragonAlly::Bite()
{
    const auto& monsters = controller->GetArea().ActiveMonsters();
    // Searched anew, because the monsters may have moved or died between the start of the attack
    // and this frame. Only the first living one in range is bitten.
    const auto prey = std::ranges::find_if(
        monsters, [this](const Ref<Monster>& monster) { return monster->IsAlive() && IsPrey(*monster); });
    if (prey == monsters.end() || !chompAttack)
        return;
    // Holds the monster through the damage, which may take it out of the list that the iterator
    // points into.
    const Ref<Monster> bitten = *prey;
    bitten->SetBlockGold(true);
    // The damage is a share of full health, not of what is left: a modifier of 0.5 takes 100 from
    // a monster with a maximum of 200.
    bitten->DamageMonster(
        bitten->MaxHealth() * chompAttack->DamageModifier, MonsterDamageCategory::Other, nullptr, {.PopDamage = true});
}

// --- Fire

void DragonAlly::BreatheFire()
{
    // The boss may have gone since the attack began.
    Monster* const target = boss->BossMonster();
    if (!target)
        return;
    fireBreath->Go(*controller, target->TargetReference(), *this);
    // The timer has just run out for the frame of the hit, so it can serve again for the flight of
    // the fire. Outit stops it in either use.
    attackTimer.Start(fireTime, Bind<&InvincibleBoss::RemoveInvincibility>(boss));
}

void DragonAlly::Sleep()
{
    sleeping = true;
    SetStopAtEnd(false);
    SetSequence(sequences.KOed(), 0, true);
    gotoAndPlay(0);
    // Moves at a steady speed from the present x to minus the dragon's own width.
    slideOffTween.Init(Bind<&DragonAlly::SetX>(this), engine::SimpleTween::EaseLinear, X(), -Width(), slideOffTime);
}

}
