/*
 * The count comes in through AddPaintedMonsters and goes out through Bonus, which the static
 * damage question shows for a given hero.
 */
#pragma once

#include "game/effects/heroes/tovra/tovra_brush.h"

namespace game
{

// Each painted monster strengthens him alike.
class TovraWayOfTheBrushHandlerV2 : public TovraBrush
{
public:
    TovraWayOfTheBrushHandlerV2() : TovraBrush(13714) { }
    void AddPaintedMonsters(std::int32_t) override;

    static Quad GetCurrentDamageBonus(Hero*);
    static std::int64_t GetNumOfLifetimePaintedMonsters(Hero*);

protected:
    Quad Bonus() const override;
};

}
