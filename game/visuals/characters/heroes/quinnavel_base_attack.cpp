/*
 * Runs a chain of charges in which each step starts the next: to a random target, to the nearest
 * monster, then home. Charge records whom the present step is aimed at, and the frame events of
 * the two blow sequences read that record when they fire, so damage falls on the frame of the blow
 * and not on arrival. Sequence numbers, frames and amounts come from the attack's data, with
 * defaults in the code. Only the arrival at home completes the attack.
 */
#include "game/visuals/characters/heroes/quinnavel_base_attack.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using QuinnavelBaseAttack = FormationCharacterAnimationQuinnavelBaseAttack;

void QuinnavelBaseAttack::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const auto chosen = engine::Utils::GetRandom(targets);
    // Without targets this is null. She then charges to her own place and still plays the first
    // blow, which hits nobody, before she looks for the nearest monster.
    first = chosen ? (*chosen)->Target : nullptr;
    Graphic().ClearFrameEvents();
    // Both events are set once for the whole attack. They tell the blows apart by sequence: by
    // default frame 6 of sequence 4 pushes and strikes, frame 17 of sequence 3 only strikes.
    Graphic().SetFrameEvent(
        Number("seq_knockback"_sym, 4), Number("dmg_frame_knockback"_sym, 6), WhileRunning([this] { KnockBack(); }));
    Graphic().SetFrameEvent(
        Number("seq_meleestab"_sym, 3), Number("dmg_frame_meleestab"_sym, 17), WhileRunning([this] { Strike(); }));
    Charge(first, &QuinnavelBaseAttack::AtFirst);
}

void QuinnavelBaseAttack::AtFirst()
{
    PlayWithManagedCallback(Graphic(), Number("seq_knockback"_sym, 4), Bind<&QuinnavelBaseAttack::GoOn>(this));
}

void QuinnavelBaseAttack::GoOn()
{
    if (MonsterTarget* const nearest = FindNearest())
        Charge(nearest, &QuinnavelBaseAttack::AtNearest);
    else
        GoHome();
}

void QuinnavelBaseAttack::AtNearest()
{
    PlayWithManagedCallback(Graphic(), Number("seq_meleestab"_sym, 3), Bind<&QuinnavelBaseAttack::GoHome>(this));
}

void QuinnavelBaseAttack::GoHome()
{
    Charge(nullptr, &QuinnavelBaseAttack::AtHome);
}

std::int32_t QuinnavelBaseAttack::Number(Symbol name, std::int32_t usual) const
{
    return SafeRead::Int(attackDef->AnimationInfo()->AllData, name, usual);
}

void QuinnavelBaseAttack::Charge(MonsterTarget* at, Step arrived)
{
    static constexpr float hurried = 45, usual = 30, seconds = 0.15f;
    // Set before she moves, since the frame events after her arrival depend on it. On the way home
    // it is null, so nothing can be struck.
    struck = at;
    // Fixed now; she does not follow a monster that moves during the wind-up.
    const Vector2 end = at
        ? at->Position() + SafeRead::Vector2(attackDef->AnimationInfo()->AllData, "target_offset"_sym)
        : character->DefaultPosition;
    character->SetBaseScale(end.x < character->X() ? -1.f : 1.f, {});
    Graphic().SetFramerate(hurried);
    PlayWithManagedCallback(Graphic(), Number("seq_chargestart"_sym, 5), Bind(this, [this, end, arrived](bool) {
        Graphic().SetFramerate(usual);
        Graphic().SetStopAtEnd(false);
        Graphic().SetSequence(Number("seq_chargeloop"_sym, 6));
        Graphic().gotoAndPlay(0);
        AddDustPuff(end.x < character->X());
        // Speed is 0 because the time is given: each dash takes 0.15 s, whatever the distance.
        JumpTo(end, 0, 0,
            {.ShowBlur = true,
                .OnArrived = WhileRunning([this, arrived] { (this->*arrived)(); }),
                .MatchDirection = true,
                .ShowDust = false,
                .Seconds = seconds,
                .PlaySound = false});
    }));
}

// The monster nearest to her, but the first target only if there is no other.
MonsterTarget* QuinnavelBaseAttack::FindNearest() const
{
    // Measured from where she stands after the first blow. At equal distance the earlier monster
    // in the list stays chosen, and null comes back only if the first target is gone or dead as
    // well.
    Monster* const known = first ? first->GetMonster() : nullptr;
    Monster* nearest = nullptr;
    const auto distance
        = [this](const Monster& monster) { return (monster.Position() - character->Position()).Length(); };
    for (const Ref<Monster>& monster : character->GetArea()->ActiveMonsters())
        if (monster != known && monster->AvailableForDamage(MonsterDamageCategory::DPS)
            && (!nearest || distance(*monster) < distance(*nearest)))
            nearest = monster;
    if (!nearest && known && known->IsAlive())
        nearest = known;
    return nearest ? &nearest->TargetReference() : nullptr;
}

void QuinnavelBaseAttack::KnockBack()
{
    // The push comes before the damage, so it does not depend on whether the monster survives the
    // blow.
    if (Monster* const monster = struck ? struck->GetMonster() : nullptr)
        monster->PushBack(static_cast<float>(Number("pushback_amount"_sym, 50)), true, {}, "hit"_sym);
    Strike();
}

void QuinnavelBaseAttack::Strike()
{
    const Monster* const monster = struck ? struck->GetMonster() : nullptr;
    // The target may have died or vanished between the start of the charge and this frame.
    if (!monster || !monster->IsAlive() || !attackInstance)
        return;
    if (const Json& sounds = attackDef->AnimationInfo()->AllData["attack_sounds"_sym]; sounds.AsDictionary())
        PlaySound(SafeRead::Int(sounds, "melee"_sym));
    DealDamage(*New<TargetInfo>(struck));
}

void QuinnavelBaseAttack::Deactivate(bool finished)
{
    Graphic().ClearFrameEvents();
    // An end during the wind-up would otherwise leave the graphic at the hurried rate of 45.
    Graphic().SetFramerate(30);
    EndBlur();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
