/*
 * Gives a bonus that grows evenly with the painted monsters, without layers or thresholds. The
 * base class keeps the count, and each addition is announced to the user's events. The static
 * questions answer 0 for a hero without the ability.
 */
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler_v2.h"

#include "engine/foundation/safe_read.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

void TovraWayOfTheBrushHandlerV2::AddPaintedMonsters(std::int32_t more)
{
    TovraBrush::AddPaintedMonsters(more);
    // The event carries the monsters just added, not the total.
    UserEvents().FireSimpleEvent(*gameInstance, "TovraWayOfTheBrushStacksGained"_sym, more);
}

Quad TovraWayOfTheBrushHandlerV2::Bonus() const
{
    // At 0.5 for each monster, 30 monsters give 15.
    return SafeRead::Double(Data(), "buff_per_monster"_sym) * PaintedMonsters();
}

Quad TovraWayOfTheBrushHandlerV2::GetCurrentDamageBonus(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandlerV2>(of);
    return handler ? handler->Bonus() : 0;
}

std::int64_t TovraWayOfTheBrushHandlerV2::GetNumOfLifetimePaintedMonsters(Hero* of)
{
    const auto* const handler = GetHandler<TovraWayOfTheBrushHandlerV2>(of);
    return handler ? handler->PaintedMonsters() : 0;
}

}
