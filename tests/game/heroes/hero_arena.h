#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "tests/game/battle/battle_party.h"

// A hero with what his record defines, beside two others, and monsters that come only when they are called.
//
//     struct Thosk : HeroArena { Thosk() : HeroArena("thosk") { } };
class HeroArena : public BattleParty
{
protected:
    explicit HeroArena(std::string_view record, std::string_view account = "{}", std::string_view party = "{}");

    game::Area& GetArea() const;
    game::FormationSlot& Place() const { return place; }
    base::Ref<game::Effect> Grant(std::int32_t effect); // of his record
    // One that stands still. Its life is of the first range.
    game::Monster& Come(base::Vector2 place, double health = 1e9, bool isBoss = false);
    // Begins the attack as his ultimate, and lets it run for so long.
    void Strike(std::int32_t attack, double seconds);
    game::Quad Damage(std::int32_t attack) const; // of one use
    // An attack that his figure doesn't play. Call FinishedUse.
    game::HeroAttackInstance& BeginAttack(std::int32_t attack = 3001);
    void Hit(game::Monster&, game::Quad damage = 1); // by such a one

    game::Hero& hero;

private:
    game::Hero& Enter(std::string_view record, std::string_view account, std::string_view party);

    game::FormationSlot& place;
};
