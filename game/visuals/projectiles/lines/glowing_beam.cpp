/*
 * Draws three glowing lines that flash once over a flight while their height pulses. The
 * constructor puts them into the layer and starts the pulse at once. Aim gives them their far ends
 * and their depth, and End stops the pulse before it takes them out.
 */
#include "game/visuals/projectiles/lines/glowing_beam.h"

#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/trail_look.h"

namespace game
{

namespace
{

constexpr Color gold{1, 0.9f, 0.3f, 1};
constexpr float length = 2000;
constexpr float gap = 15; // between the lines
constexpr std::int32_t height = 25; // of each

}

GlowingBeam::GlowingBeam(engine::Drawable& layer, Vector2 from, const GlowTimes& times) : start(from)
{
    for (Ref<BlurLine>& line : lines) {
        line = New<BlurLine>();
        const bool isMiddle = &line == &lines[1];
        line->SetAlpha(isMiddle ? 1 : 0.6f);
        line->SetTint(isMiddle ? Color::White : gold);
        line->SetNineRect(engine::Drawable::DefaultNineRect);
        line->Init("GlowCircle20", 0.6f, height, true);
        // The first and last parts share Travel and the middle is Hold: a Travel of 1 and a Hold
        // of 0.5 give 0.2, 0.5 and 0.8.
        line->Flash(0.2f * times.Travel, times.Hold, 0.8f * times.Travel);
        line->SetPosition(from - Vector2{0, 1});
        line->SetAdditive(true);
        layer.addChild(line);
    }
    pulse.Init(Bind<&GlowingBeam::Pulse>(this), engine::SimpleTween::EaseLinear, 0, 60, times.Pulse);
}

void GlowingBeam::Pulse(float phase)
{
    // phase runs from 0 to 60 radians, about 9.5 swings, and the height stays between 23 and 27.
    for (const Ref<BlurLine>& line : lines)
        line->SetHeight(static_cast<std::int32_t>(height + 2 * std::sin(phase)));
}

float GlowingBeam::Aim(Vector2 line, float targetY, bool horizontal)
{
    const Vector2 far = line.Normalized() * length;
    // The larger wins: with start.y 300 the depth is 320 until targetY passes 315.
    const float depth = std::max(targetY + 5, start.y + 20);
    float y = horizontal ? 0 : far.y - gap;
    for (const Ref<BlurLine>& one : lines) {
        one->SetLine({far.x, y});
        one->SetZ(depth);
        y += gap;
    }
    return depth;
}

void GlowingBeam::End()
{
    pulse.Stop();
    for (const Ref<BlurLine>& line : lines)
        line->RemoveFromParent();
}

Ref<ParticleSystem> GlowingBeam::MakeTrail()
{
    return MakeSparks({.Tint = gold, .Spread = 600, .Scales = {1, 1, 2}});
}

}
