#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Texts for players about a hero's attack.
namespace AttackTexts
{

std::string DamageWord(); // "Damage"
// "48.2K+1.2K Damage", with those attacks that follow it; empty if it does none.
std::string Damage(const Hero& hero, AttackDef& attack, const std::string& word = DamageWord());
std::string Cooldown(const AttackDef& attack); // "4s Cooldown", empty if it isn't told
std::string Description(OstvarsGameController& controller, Hero& hero, AttackDef& attack);

}

}
