/*
 * Holds graphics and spreads them along the top of a circle whose highest point is the node's
 * origin; Init adds to those already there, and Layout has to follow.
 */
#include "game/dialogs/widgets/arc.h"

#include <numbers>

namespace game
{

void Arc::Init(std::span<const Ref<engine::Drawable>> added)
{
    for (engine::Drawable* const graphic : added) {
        graphics.emplace_back(graphic);
        addChild(graphic);
    }
}

void Arc::Layout(float radius, float degreesStep, bool centreOut, bool rotate)
{
    const std::int32_t last = GraphicsCount() - 1;
    for (std::int32_t i = 0; i <= last; ++i) {
        // Counts 0, 1, -1, 2, -2. Five graphics with centreOut thus get the places 2, 3, 1, 4, 0.
        const std::int32_t fromMiddle = i % 2 == 0 ? -i / 2 : (i + 1) / 2;
        const std::int32_t place = centreOut ? last / 2 + fromMiddle : i;
        const float degrees = (float(place) - float(last) / 2) * degreesStep; // clockwise from the top
        const float angle = degrees * std::numbers::pi_v<float> / 180;
        engine::Drawable& graphic = *graphics[std::size_t(i)];
        graphic.SetXYUnrounded(radius * std::sin(angle), radius * (1 - std::cos(angle)));
        graphic.SetRotation(rotate ? -degrees : 0);
    }
}

void Arc::Clear()
{
    // The graphics may be used elsewhere afterwards, so position and rotation are undone.
    for (engine::Drawable* const graphic : std::exchange(graphics, {})) {
        graphic->SetPosition({});
        graphic->SetRotation(0);
        graphic->RemoveFromParent();
    }
}

}
