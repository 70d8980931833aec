#pragma once

#include "tests/game/heroes/hero_arena.h"

// The old names of HeroArena, for tests that are being written. New ones use HeroArena.
class HeroStage : public HeroArena
{
protected:
    using HeroArena::HeroArena;

    game::Area& Field() const { return GetArea(); }
    void UseUltimate(game::Hero&, std::int32_t attack, double seconds) { Strike(attack, seconds); }
};
