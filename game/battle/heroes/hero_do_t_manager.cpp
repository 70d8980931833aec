/*
 * Routes damage over time into the hero's ordinary damage call, and keeps the overlay graphic in
 * step with the life of each entry.
 */
#include "game/battle/heroes/hero_do_t_manager.h"

#include "game/battle/heroes/hero.h"

namespace game
{

bool HeroDoTManager::IsAlive() const
{
    return hero.Alive();
}

void HeroDoTManager::DoDamage(DamageOverTimeData&, Quad amount, IEffectSource* source)
{
    hero.TakeDamage(static_cast<double>(amount), source, HeroDamageType::Other);
}

void HeroDoTManager::Added(Entry& entry)
{
    bool shown = false;
    if (!entry.DoTData->Graphic.IsNothing())
        entry.UserData = hero.ShowGraphicOverlayFromData(entry.DoTData->Graphic, true, shown);
}

void HeroDoTManager::Removed(Entry& entry)
{
    // Empty if the entry's data had no graphic.
    if (entry.UserData)
        hero.RemoveOverlayGraphic(*entry.UserData);
}

}
