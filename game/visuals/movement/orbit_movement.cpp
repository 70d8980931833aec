/*
 * Sums two movements, a circling on a flat ellipse and a wavering.
 */
#include "game/visuals/movement/orbit_movement.h"

#include "engine/core/util/looks_random.h"

namespace game
{

void OrbitMovement::Start(const Way& way)
{
    speed = engine::LooksRandom().NextFloat(way.MinSpeed, way.MaxSpeed);
    // Before Start, which reckons the time of the circling from the new radii: 60 gives 60 by 30.
    circling.ChangeRadius(way.Radius, way.Radius / 2, 100);
    circling.Start(0, speed, {});
    wavering.Start(way.FloatRadius, way.FloatSpeed, {});
}

void OrbitMovement::StopCircling()
{
    circling.Stop();
}

void OrbitMovement::Stop()
{
    circling.Stop();
    wavering.Stop();
}

}
