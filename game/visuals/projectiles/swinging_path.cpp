/*
 * Bends a flight into a smooth curve through one random side point, which stays fixed while both
 * ends may move.
 */
#include "game/visuals/projectiles/swinging_path.h"

#include "base/random.h"
#include "engine/core/util/utils_geometry.h"

#include <numbers>

namespace game
{

// The length tells how long a flight takes, so these aren't random numbers of looks.
void SwingingPath::Begin(Vector2 start, Vector2 end, float swing, bool toEitherSide)
{
    const auto random = [] { return static_cast<float>(base::SharedRandom().NextDouble()); };
    const Vector2 back = start - end;
    // Between 45 and 90 degrees off the direction away from the end, so the point never lies ahead
    // of the start.
    const float aside = std::numbers::pi_v<float> / 4 * (1 + random());
    const float angle = std::atan2(back.y, back.x) + (toEitherSide && random() < 0.5f ? -aside : aside);
    drawnTo = start + Vector2{std::cos(angle), std::sin(angle)} * swing;
    Move(start, end);
    // Measured once; later calls of Move leave it alone.
    firstLength = engine::Utils::GetPathLength(points);
}

void SwingingPath::Move(Vector2 start, Vector2 end)
{
    engine::Utils::GetSmoothPath(points, std::array{start, drawnTo, end});
}

}
