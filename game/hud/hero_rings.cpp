#include "game/hud/hero_rings.h"

#include "engine/ui/kit.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float firstAngle = -134, wholeArc = 180; // degrees, clockwise from the right
constexpr float segment = 9; // degrees
constexpr float edge = 1.1f, softness = 0.7f; // pixels
const Color ink = Color::FromHex(0x35203f), health = Color::FromHex(0xf0525a), temporary = Color::FromHex(0xffb52e),
            attack = Color::FromHex(0x8fdcff);

}

HeroRings::Arc::Arc(Vector2 radius, float thickness, const Color& color)
    : radius(radius),
      thickness(thickness),
      color(color)
{
    SetMouseEnabled(false);
}

// A strip whose colours change across it, so that its edges are smooth.
void HeroRings::Arc::Set(float from, float to)
{
    to = std::clamp(to, 0.f, 1.f);
    SetVisible(to > from);
    if (drawn == Vector2{from, to} || to <= from)
        return;
    drawn = {from, to};
    const auto fade = [](Color faded) {
        faded.a = 0;
        return faded;
    };
    const float half = thickness / 2;
    const std::array<std::pair<float, Color>, 8> across{
        {{-half - edge - softness, fade(ink)}, {-half - edge, ink}, {-half, ink}, {-half + softness, color},
            {half - softness, color}, {half, ink}, {half + edge, ink}, {half + edge + softness, fade(ink)}}};
    constexpr auto width = static_cast<std::int32_t>(across.size());
    const auto count = static_cast<std::int32_t>(std::ceil((to - from) * wholeArc / segment));
    StartCustomMesh((count + 1) * width, count * (width - 1) * 2);
    for (std::int32_t i = 0; i <= count; ++i) {
        const float part = std::min(to, from + static_cast<float>(i) * segment / wholeArc);
        const float angle = (firstAngle + part * wholeArc) * std::numbers::pi_v<float> / 180;
        const Vector2 way{std::cos(angle), -std::sin(angle)};
        for (const auto& [aside, shade] : across)
            Vertex({way.x * (radius.x + aside), way.y * (radius.y + aside)}, {}, shade);
    }
    for (std::int32_t i = 0; i < count; ++i)
        for (std::int32_t j = i * width; j < (i + 1) * width - 1; ++j) {
            Triangle(j, j + 1, j + width);
            Triangle(j + 1, j + width + 1, j + width);
        }
    DoneCustomMesh();
}

HeroRings::HeroRings()
    : healthArc(New<Arc>(Vector2{51, 20.5f}, 3.f, health)),
      temporaryArc(New<Arc>(Vector2{51, 20.5f}, 3.f, temporary)),
      attackArc(New<Arc>(Vector2{44, 15}, 2.4f, attack))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    engine::AddGraphic(*this, "HeroCircle");
    for (const Ref<Arc>& arc : {attackArc, healthArc, temporaryArc})
        addChild(arc);
}

void HeroRings::SetHealth(double now, double most, double extra)
{
    const double whole = most + extra;
    const auto part = [&](double amount) { return whole > 0 ? static_cast<float>(amount / whole) : 0.f; };
    const float end = std::clamp(part(now), 0.f, 1.f);
    healthArc->Set(0, end);
    temporaryArc->Set(end, extra > 0 ? end + part(extra) : end);
}

void HeroRings::SetAttack(float part)
{
    attackArc->Set(0, part);
}

}
