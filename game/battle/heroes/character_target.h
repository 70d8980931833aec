/*
 * Keeps nothing but a weak reference to the character and asks it for the rest.
 */
#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/heroes/target.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// A hero's figure as a target. Damage goes to the hero, through the slot's DamageHero.
class CharacterTarget : public Target
{
public:
    explicit CharacterTarget(FormationCharacter&);
    FormationCharacter* GetCharacter() const { return character; } // none after ClearTarget
    // Here it only tells that the character is still there; no monster is involved.
    bool HasRealMonster() const { return GetCharacter(); }
    // From then on the target answers like an empty slot, but keeps its last position.
    void ClearTarget() { character = nullptr; }

    void UpdatePosition() override;
    Vector2 EstimatePositionIn(float seconds) const override;
    bool IsAlive() const override;
    // Does nothing, since life is read from the hero and can't be set from here.
    void SetIsAlive(bool) override { }
    std::string Name() const override;
    Quad Health() const override;
    DamageResult Damage(Quad amount, std::int32_t numUniqueHits, IEffectSource*, Projectile* = nullptr,
        bool heroPopDamage = false) override;
    void AddDot(DamageOverTimeData&, IEffectSource*, Quad damage) override;

private:
    FormationSlot* Slot() const;
    Hero* SlotHero() const;

    Weak<FormationCharacter> character;
};

}
