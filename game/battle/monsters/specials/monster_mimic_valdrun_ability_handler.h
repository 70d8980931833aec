#pragma once

#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Looks like a hero of the party, and attacks like him.
class MonsterMimicValdrunAbilityHandler : public MonsterSpecialAbilityHandler
{
public:
    HeroDef* Mimic() const { return mimic; } // the imitated hero; none before Activate
    void Activate(const Json& details) override;
    void Deactivate() override;
    void FiredProjectile(Projectile&) override;

private:
    void ReadTables(const Json& details);
    HeroDef* BenchedHero() const;
    std::int32_t ChooseMimic(std::int32_t wantedID, bool deadToo); // the graphic that he wears
    void Wear(std::int32_t graphicID, const AnimationSequencesDef&) const;
    Ref<AttackDef> MakeAttack(const AttackDef& heroAttack) const;

    HeroDef* mimic = nullptr;
    Set<Symbol> copiedProperties; // of his attack
    Dictionary<std::string, std::string> replacementProjectiles;
    Dictionary<std::int32_t, std::int32_t> replacementAttacks; // by hero; −1: he is never mimicked
};

}
