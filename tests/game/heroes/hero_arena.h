#pragma once

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "tests/game/battle/battle_party.h"

// Benches whoever stands on the slot when an event comes.
struct Bencher : base::Object {
    game::FormationSlot* from;
    void Bench() const { from->Init(nullptr); }
};

// A hero with what his record defines, beside two others. Nobody attacks, and monsters come, only when a test says so.
//
//     struct Thosk : HeroArena { Thosk() : HeroArena("thosk") { } };
class HeroArena : public BattleParty
{
protected:
    explicit HeroArena(std::string_view record, const Start& = {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = true},
        std::int32_t hero = 1001);

    game::Area& GetArea() const;
    game::FormationSlot& Place() const { return place; }
    base::Ref<game::Effect> Grant(std::int32_t effect) { return Grant(hero, effect); } // of the record
    base::Ref<game::Effect> Grant(game::Hero&, std::int32_t effect);
    base::Ref<game::Effect> GrantBy(std::int32_t upgrade); // the first effect, strengthened by what buffs the upgrade
    void LetAttack(std::int32_t hero); // with base attacks, again and again
    // One that stands still and attacks nobody. Its life is of the first range.
    game::Monster& Come(base::Vector2 place, double health = 1e9, bool isBoss = false);
    // Begins the attack as his ultimate, and lets it run for so long.
    void Strike(std::int32_t attack, double seconds);
    game::Quad Damage(std::int32_t attack) const; // of one use
    // An attack that his figure doesn't play. Call FinishedUse.
    game::HeroAttackInstance& BeginAttack(std::int32_t attack = 3001);
    void Hit(game::Monster&, game::Quad damage = 1); // by such a one

    game::Hero& hero;

private:
    game::Hero& Enter(std::string_view record, const Start&, std::int32_t hero);

    game::FormationSlot& place;
    base::Dictionary<std::int32_t, std::uint32_t> pauses; // of base attacks, by hero
};
