#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// One attack of a hero: name, what it does, damage and cooldown; a lock without one.
class ConsoleValdrunInfoAttackDisplay : public engine::Drawable
{
public:
    ConsoleValdrunInfoAttackDisplay();
    void Init(OstvarsGameController& controller, Hero& hero, AttackDef* attack, std::string_view title);
    void Layout(float width, float height);

private:
    void ShowDamageTypes(const Set<Symbol>&);

    const Ref<engine::Drawable> frame, title, name, description, damage, cooldown;
    const Ref<engine::UniformScaledGraphic> damageIcon, cooldownIcon, lock;
    std::vector<Ref<engine::UniformScaledGraphic>> damageTypes;
    Vector2 size; // of the last layout
};

}
