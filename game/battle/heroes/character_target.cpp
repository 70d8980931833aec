/*
 * Lets attacks treat a formation character as something to hit. Each question goes from the
 * character to its slot and on to the slot's hero, looked up anew each time, so the answers follow
 * whoever stands there now. If a link is missing, the target counts as dead, with no name and 0
 * health, and damage misses.
 */
#include "game/battle/heroes/character_target.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

CharacterTarget::CharacterTarget(FormationCharacter& character) : character(&character)
{
    CharacterTarget::UpdatePosition();
}

FormationSlot* CharacterTarget::Slot() const
{
    const FormationCharacter* aimedAt = character;
    return aimedAt ? aimedAt->ParentSlot() : nullptr;
}

Hero* CharacterTarget::SlotHero() const
{
    const FormationSlot* slot = Slot();
    return slot ? slot->GetHero() : nullptr;
}

void CharacterTarget::UpdatePosition()
{
    // Without a slot the last known position stays.
    if (const FormationSlot* slot = Slot())
        SetPosition(slot->SlotBasePosition());
}

// The time ahead is ignored: the target is taken to stay where it is.
Vector2 CharacterTarget::EstimatePositionIn(float) const
{
    return Position();
}

bool CharacterTarget::IsAlive() const
{
    const Hero* hero = SlotHero();
    return hero && hero->Alive();
}

std::string CharacterTarget::Name() const
{
    const Hero* hero = SlotHero();
    return hero ? hero->Def().Name() : std::string();
}

Quad CharacterTarget::Health() const
{
    const Hero* hero = SlotHero();
    return hero ? hero->Health() : 0;
}

DamageResult CharacterTarget::Damage(
    Quad amount, std::int32_t numUniqueHits, IEffectSource* source, Projectile* projectile, bool heroPopDamage)
{
    const Hero* hero = SlotHero();
    if (!hero)
        return {.NumUniqueHits = numUniqueHits};
    // Read before the hit, so that hitting a hero who is already down doesn't report another kill.
    const bool wasAlive = hero->Alive();
    HeroDamageType type = HeroDamageType::Other;
    // Only a monster's hit is melee or ranged. A monster with no current attack or no animation
    // info counts as melee.
    if (Monster* monster = OstvarsObjects::GetThisAs<Monster>(source)) {
        const AttackDef* attack = monster->CurrentAttack();
        const AttackAnimationInfo* info = attack ? attack->AnimationInfo() : nullptr;
        type = info && info->Type == AttackType::RANGED ? HeroDamageType::Ranged : HeroDamageType::Melee;
    }
    // The slot can't be null here, as the hero was found through it.
    const Quad dealt = Slot()->DamageHero(static_cast<double>(amount), source, type,
        {.PopDamage = false, .Shot = projectile, .HeroPopDamage = heroPopDamage});
    // IsAlive() looks the hero up again, so a slot that the damage left empty counts as a kill
    // too.
    return {.Hit = true,
        .Killed = wasAlive && !IsAlive(),
        .NumUniqueHits = numUniqueHits,
        .FinalAmount = dealt,
        .InstrumentAmount = dealt};
}

void CharacterTarget::AddDot(DamageOverTimeData& data, IEffectSource* source, Quad damage)
{
    if (Hero* hero = SlotHero())
        hero->AddDot(data, OstvarsObjects::GetThisAs<Monster>(source), static_cast<double>(damage));
}

}
