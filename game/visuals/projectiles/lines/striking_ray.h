#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// See SegmentedLine for those that aren't explained.
struct RayLook {
    std::vector<std::string> Segments; // names of the graphics
    std::string HitGraphic; // empty: none
    bool OriginRightSide = false;
    float DistanceAdjustment = -5;
    float MinDistanceKludge = 50;
    float SegmentWidth = -1;
    float ScaleY = 1;
    float HitScale = 1;
    Color Tint = Color::White;
};

constexpr float MaxRayLength = 2202.9072f; // of those that go on beyond their target: the diagonal of the screen

// A ray from the place where a projectile was fired to its head, and a graphic that plays where it strikes. Made for
// one flight.
class StrikingRay : public base::Object
{
public:
    StrikingRay(const RayLook&, engine::Drawable& layer, Vector2 from);
    SegmentedLine& Line() const { return *line; }
    void Reach(Vector2 head, float depth);
    void Strike(Vector2 at, float depth); // further calls only move the graphic
    void StopStriking();
    void End(); // at once
    void Fade(); // the graphic plays to its end

private:
    const Weak<engine::Drawable> layer;
    const Ref<SegmentedLine> line;
    Ref<engine::Drawable> hit; // none until it strikes
    const std::string hitGraphic;
    const float hitScale;
};

}
