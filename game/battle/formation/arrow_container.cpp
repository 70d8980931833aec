/*
 * Draws arrows from sources to targets and one flat ring around each source. SetArrows replaces
 * the whole set with shapes from two pools, and Clear gives them back. Update only places the
 * shapes anew from where the endpoints are now, so it has to run again when they move. The
 * endpoints are kept as plain pointers and must outlive their arrows and rings, or be cleared
 * first.
 */
#include "game/battle/formation/arrow_container.h"

#include "game/battle/formation/i_arrow_endpoint.h"

#include <numbers>

namespace game
{

namespace
{

// The rings are ellipses, since the ground is seen from the side.
constexpr float radius = 48;
// Height over width: a ring 48 wide from its centre is about 30.5 high.
constexpr float flatness = 0.635f;
constexpr float degrees = 180 / std::numbers::pi_v<float>;

// A vector of almost no length gives zero instead of a division by zero, as when source and target
// coincide.
Vector2 Normalized(Vector2 v)
{
    const float length = v.Length();
    return length > 0.00001f ? v * (1 / length) : Vector2();
}

// The rotation in degrees that turns a shape from pointing up to this direction.
float RotationTo(Vector2 direction)
{
    // The y axis points down, hence the minus: up (0, -1) gives 0 and right (1, 0) gives -90.
    return std::atan2(-direction.y, direction.x) * degrees - 90;
}

}

void ArrowContainer::SetArrows(
    std::vector<ArrowData> data, const Color& color, const std::vector<IArrowEndpoint*>& additionalSources)
{
    Clear();
    // Short arrows lie above long ones.
    std::ranges::stable_sort(data, std::greater(), [](const ArrowData& arrow) {
        // Squared lengths sort like real ones and spare the root.
        return (arrow.Target->GetTargetLocationGlobal() - arrow.Source->GetSourceLocationGlobal()).SquareLength();
    });
    std::vector<IArrowEndpoint*> sources;
    for (const ArrowData& ends : data) {
        const Ref<ArrowDrawable> shape = arrowPool.GetNextObject();
        // A shape back from the pool may still have its mesh, which is then used again.
        if (!shape->HasMesh())
            shape->Init(radius, 7, 24);
        AddShape(*shape, color);
        arrows.push_back({ends, shape});
        sources.push_back(ends.Source);
    }
    sources.insert(sources.end(), additionalSources.begin(), additionalSources.end());
    for (IArrowEndpoint* source : sources) {
        // A source with several arrows gets one ring. Additional sources get a ring without an
        // arrow.
        if (std::ranges::find(rings, source, &Ring::place) != rings.end())
            continue;
        const Ref<CircleDrawable> shape = ringPool.GetNextObject();
        if (!shape->HasMesh()) {
            shape->Init(radius, radius * flatness, 8, 20);
            shape->Create();
        }
        AddShape(*shape, color);
        rings.push_back({source, shape});
    }
    Update();
}

void ArrowContainer::AddShape(engine::OutlinedShapeDrawable& shape, const Color& color)
{
    constexpr float darker = 0.65f;
    shape.ColorLayer().SetTint(color);
    shape.BorderLayer().SetTint({color.r * darker, color.g * darker, color.b * darker, color.a * darker});
    AddComponent(&shape);
}

void ArrowContainer::Clear()
{
    // Shapes are taken off the display before the pools may hand them out again.
    RemoveAllComponents();
    for (const Arrow& arrow : std::exchange(arrows, {}))
        arrowPool.ReturnObject(arrow.shape);
    for (const Ring& ring : std::exchange(rings, {}))
        ringPool.ReturnObject(ring.shape);
}

void ArrowContainer::Update()
{
    constexpr float inner = radius - 5;
    for (const Arrow& arrow : arrows) {
        const Vector2 from = GlobalToLocal(arrow.ends.Source->GetSourceLocationGlobal());
        const Vector2 way = GlobalToLocal(arrow.ends.Target->GetTargetLocationGlobal()) - from;
        const Vector2 direction = Normalized(way);
        // Stretches y to allow for the flat ring: (0.6, 0.8) becomes about (0.36, 0.93), so the
        // arrow starts at a steeper angle than it points.
        const Vector2 onRing = Normalized({direction.x, direction.y / (0.8f * flatness)});
        const float rotation = RotationTo(way), ringRotation = RotationTo(onRing);
        const float angle = (ringRotation - 90) / degrees;
        // Leaves out 78 of the way for the ring and a gap. A distance of 120 gives an arrow of 42;
        // at 113 or less it is hidden and not placed.
        const float length = way.Length() - radius - 30;
        arrow.shape->SetVisible(length > 35);
        if (length <= 35)
            continue;
        arrow.shape->SetPosition(from);
        // The second value is the distance from the centre to the inner ellipse at that angle: 43
        // sideways, about 27.3 straight up.
        arrow.shape->SetArrow(
            length, std::hypot(inner * std::cos(angle), flatness * inner * std::sin(angle)), ringRotation - rotation);
        arrow.shape->SetRotation(rotation);
    }
    for (const Ring& ring : rings)
        ring.shape->SetPosition(GlobalToLocal(ring.place->GetSourceLocationGlobal()));
}

// Taken from the rings, so each source comes once, additional ones included.
std::vector<IArrowEndpoint*> ArrowContainer::AllSources() const
{
    std::vector<IArrowEndpoint*> sources;
    for (const Ring& ring : rings)
        sources.push_back(ring.place);
    return sources;
}

// One entry for each arrow, longest first as sorted by SetArrows; a target of several arrows is
// repeated.
std::vector<IArrowEndpoint*> ArrowContainer::AllTargets() const
{
    std::vector<IArrowEndpoint*> targets;
    for (const Arrow& arrow : arrows)
        targets.push_back(arrow.ends.Target);
    return targets;
}

}
