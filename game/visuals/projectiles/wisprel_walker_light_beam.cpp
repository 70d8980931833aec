/*
 * Shines a cone of light from the source to beyond its target and strikes once on the way. ConeAt
 * turns the elapsed part of the time into a shape, and Draw makes a mesh of it, anew at each move.
 * The blow hangs on the time and not on the light: UpdateMove strikes when the impact time has
 * come, and MoveComplete makes up for it if it has not.
 */
#include "game/visuals/projectiles/wisprel_walker_light_beam.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

namespace
{

// The cone widens evenly to its middle, and narrows in a curve behind it.
struct Cone {
    float Length;
    float Tip; // length behind the middle
    float Start; // heights
    float Middle;
    float End;
    float Rim; // fades at each side

    // Half the height at a distance x from the start. With length 300, tip 100 and heights 60, 230
    // and 40 the middle is at 200: x 100 gives 145 / 2 = 72.5, and x 300 gives 20. A tip of 0 is
    // never divided by, since each x up to the length then falls in the first branch.
    float HalfHeight(float x) const
    {
        const float middle = Length - Tip;
        if (x <= middle)
            return std::lerp(Start, Middle, middle > 0 ? x / middle : 0) / 2;
        const float part = (x - middle) / Tip;
        return std::lerp(Middle, End, 1 - std::cos(part * std::numbers::pi_v<float> / 2)) / 2;
    }
};

// The cone opens, holds and closes.
Cone ConeAt(float time, float reach)
{
    // Up to 0.2 the cone opens; then t stays at 1 and it holds until 0.6. The closing formulas
    // start from the values where the opening ones end, such as tip 100 and middle 230, so a
    // change to one side needs the same on the other or the light jumps.
    constexpr float open = 0.2f, close = 0.6f; // parts of the time
    Cone cone{};
    if (time <= close) {
        const float t = std::min(time / open, 1.f);
        cone = {.Length = reach * std::sin(t * std::numbers::pi_v<float> / 2),
            .Tip = 50 + 50 * t,
            .Start = 40 + 20 * t,
            .Middle = 50 + 180 * t,
            .End = 8 + 32 * t,
            .Rim = 25 - 21 * std::exp2(-10 * t)};
    } else {
        const float t = (time - close) / (1 - close);
        cone = {.Length = reach * (1 - t * t * t),
            .Tip = 100 + 10 * t,
            .Start = 60 - 40 * t,
            .Middle = 230 - 210 * t,
            .End = 40 - 32 * t,
            .Rim = 25 - 21 * std::exp2(10 * t - 10)};
    }
    // While the cone is still short its tip would be longer than the whole, and the middle would
    // lie behind the start. With a reach of 300 and t 0.1 the length is about 47, and the tip of
    // 55 is cut to that.
    cone.Tip = std::min(cone.Tip, cone.Length);
    cone.Start = std::min(cone.Start, cone.Middle);
    cone.End = std::min(cone.End, cone.Middle);
    return cone;
}

// To the right. Bright inside, with a rim that fades.
void Draw(engine::Drawable& node, const Cone& cone)
{
    constexpr std::int32_t steps = 4; // on each side of the middle
    constexpr std::int32_t corners = 4; // of a column
    constexpr Color near{0.6f, 0.6f, 1, 0.8f}, far{0.1f, 0.1f, 1, 0};
    // Nine columns of four corners make 36 vertices. The eight gaps between them have three bands
    // of two triangles each, which makes 48 triangles.
    node.StartCustomMesh(corners * (2 * steps + 1), 6 * 2 * steps);
    for (std::int32_t column = 0; column <= 2 * steps; ++column) {
        const float part = static_cast<float>(column % steps) / steps;
        const float middle = cone.Length - cone.Tip;
        // Columns 0 to 3 lie before the middle, 4 on it and 5 to 7 in the tip. The last needs its
        // own case, because its remainder is 0 again.
        const float x = column < steps ? middle * part : column < 2 * steps ? middle + cone.Tip * part : cone.Length;
        const float height = cone.HalfHeight(x);
        // The rim takes no more than the height, or the inner edges would cross over the axis.
        const float inner = height - std::min(cone.Rim, height);
        // Needs a length above zero, which UpdateMove checks. The cube keeps the light bright for
        // long: halfway along, the colour has gone only an eighth of the way to the far one.
        const float along = x / cone.Length;
        const Color color = Lerp(near, far, along * along * along);
        node.Vertex({x, height}, {}, Color::Clear);
        node.Vertex({x, inner}, {}, color);
        node.Vertex({x, -inner}, {}, color);
        node.Vertex({x, -height}, {}, Color::Clear);
        if (column == 0)
            continue;
        for (std::int32_t i = (column - 1) * corners; i < column * corners - 1; ++i) {
            node.Triangle(i, i + 1, i + corners);
            node.Triangle(i + 1, i + corners + 1, i + corners);
        }
    }
    node.DoneCustomMesh();
}

}

WisprelWalkerLightBeam::WisprelWalkerLightBeam()
{
    hasTrail = false;
}

void WisprelWalkerLightBeam::SetDetails(const Json& data)
{
    Projectile::SetDetails(data);
    beamTime = SafeRead::Float(data, "beam_time"_sym, 1);
    impactTime = SafeRead::Float(data, "impact_time"_sym);
    hasStruck = false;
}

void WisprelWalkerLightBeam::Show()
{
    light = New<engine::Drawable>();
    light->SetAdditive(true);
    addChild(light);
    SetZ(target->Y() + 5);
    SetFlip(targetPos.x < startPos.x); // whatever face_target says: light shines at the target
    SetRotation();
}

void WisprelWalkerLightBeam::Hide()
{
    if (light)
        light->RemoveFromParent();
    light = nullptr;
}

void WisprelWalkerLightBeam::UpdateMove(float val)
{
    constexpr float beyond = 200; // its target
    // The length is 0 at the very start, so nothing is drawn then. A target 500 away gives a reach
    // of 700.
    if (const Cone cone = ConeAt(val, Distance(startPos, targetPos) + beyond); light && cone.Length > 0)
        Draw(*light, cone);
    // Stands apart from the drawing, so the blow also lands when there is no light. With a beam
    // time of 2 and an impact time of 0.5 it comes at val 0.25.
    if (val * beamTime >= impactTime)
        Strike();
}

void WisprelWalkerLightBeam::Strike()
{
    // The flag is set before the impact, so even a call from within it could not strike again.
    if (!std::exchange(hasStruck, true))
        Impact();
}

void WisprelWalkerLightBeam::MoveComplete()
{
    // Strikes here if the impact time is longer than the beam lasts; otherwise this does nothing.
    Strike();
    Finished();
}

}
