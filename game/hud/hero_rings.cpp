/*
 * Lays three arcs over a circle graphic: health, temporary hit points and attack cooldown. Each
 * arc is a strip of triangles that takes its colours from one shared texture with a column per
 * kind. SetHealth and SetAttack turn amounts into parts from 0 to 1 of the whole arc, and Arc::Set
 * makes a new mesh only when those ends change.
 */
#include "game/hud/hero_rings.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "platform/graphics/texture_2d.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float firstAngle = -134, wholeArc = 180; // degrees, clockwise from the right
constexpr float segment = 9; // degrees
constexpr float edge = 1.1f, softness = 0.7f; // pixels
constexpr float thick = 3, thin = 2.4f; // pixels, without the edges
constexpr int texelsPerPixel = 10; // each change of colour falls on a texel
const Color ink = Color::FromHex(0x35203f), health = Color::FromHex(0xf0525a), temporary = Color::FromHex(0xffb52e),
            attack = Color::FromHex(0x8fdcff);

// 3 pixels become 6.6 and 2.4 become 6, which is 66 and 60 texels.
constexpr float Across(float thickness) // with both edges
{
    return thickness + 2 * (edge + softness);
}

int Texels(float pixels)
{
    return static_cast<int>(std::lround(pixels * texelsPerPixel));
}

}

// A column for each kind. Drawn without a texture, the smooth edges would take seven times as many triangles.
Ref<platform::Texture2D> HeroRings::Arc::Strips()
{
    // Held weakly: the texture lives as long as some arc uses it, and the first arc after that
    // makes it anew.
    static Weak<platform::Texture2D> shared;
    if (shared)
        return Ref<platform::Texture2D>(shared);
    const std::array<std::pair<float, Color>, 3> kinds{{{thick, health}, {thick, temporary}, {thin, attack}}};
    // One row more than the 66 texels, since both the first and the last row are painted. The thin
    // kind fills only the upper 61 of the 67 rows, so Set has to work out its outer row from its
    // own thickness.
    platform::Picture picture{.width = int(kinds.size()), .height = Texels(Across(thick)) + 1};
    picture.pixels.resize(std::size_t(picture.width) * std::size_t(picture.height));
    for (int kind = 0; kind < picture.width; ++kind) {
        const auto& [thickness, color] = kinds[std::size_t(kind)];
        const int last = Texels(Across(thickness));
        for (int y = 0; y <= last; ++y) {
            const float depth = float(std::min(y, last - y)) / texelsPerPixel; // from the nearer edge
            // Ink fades in over the first 0.7 pixels. The mix with the colour is at 0 at a depth
            // of 1.8 and at 1 at 2.5.
            picture.At(kind, y) = (depth < softness ? ink.WithAlpha(depth / softness)
                                                    : Lerp(ink, color, (depth - softness - edge) / softness))
                                      .ToBytes();
        }
    }
    const auto made = New<platform::Texture2D>(std::move(picture), platform::Texture2D::Copy::Keep);
    shared = made;
    return made;
}

HeroRings::Arc::Arc(Kind kind, Vector2 radius, float thickness)
    : kind(kind),
      radius(radius),
      thickness(thickness),
      strips(Strips())
{
    SetMouseEnabled(false);
    Sprite().SetTexture(strips);
}

void HeroRings::Arc::Set(float from, float to)
{
    to = std::clamp(to, 0.f, 1.f);
    // An empty arc is only hidden. Its old mesh and ends stay, so the same part can show again
    // without a new mesh.
    SetVisible(to > from);
    if (drawn == Vector2{from, to} || to <= from)
        return;
    drawn = {from, to};
    const float half = Across(thickness) / 2;
    const auto texel = [this](int y) { // its middle, so that strips don't mix
        return Vector2{(float(kind) + 0.5f) / float(strips->Width()), (float(y) + 0.5f) / float(strips->Height())};
    };
    const Vector2 inner = texel(0), outer = texel(Texels(2 * half));
    // The whole arc takes 20 segments. A part of 0.52 is 93.6 degrees, so 11 segments, the last of
    // them cut short by the min below to end exactly at the part.
    const auto count = static_cast<std::int32_t>(std::ceil((to - from) * wholeArc / segment));
    StartCustomMesh((count + 1) * 2, count * 2);
    for (std::int32_t i = 0; i <= count; ++i) {
        const float part = std::min(to, from + static_cast<float>(i) * segment / wholeArc);
        const float angle = (firstAngle + part * wholeArc) * std::numbers::pi_v<float> / 180;
        const Vector2 way{std::cos(angle), -std::sin(angle)};
        Vertex({way.x * (radius.x - half), way.y * (radius.y - half)}, inner);
        Vertex({way.x * (radius.x + half), way.y * (radius.y + half)}, outer);
    }
    // Vertices come in pairs, the inner one even and the outer one odd. Two triangles join each
    // pair to the next, so the order of the Vertex calls above matters.
    for (std::int32_t i = 0; i < count * 2; i += 2) {
        Triangle(i, i + 1, i + 2);
        Triangle(i + 1, i + 3, i + 2);
    }
    DoneCustomMesh();
}

HeroRings::HeroRings()
    : healthArc(New<Arc>(Arc::Kind::Health, Vector2{51, 20.5f}, thick)),
      temporaryArc(New<Arc>(Arc::Kind::Temporary, Vector2{51, 20.5f}, thick)),
      attackArc(New<Arc>(Arc::Kind::Attack, Vector2{44, 15}, thin))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    engine::AddGraphic(*this, "HeroCircle");
    for (const Ref<Arc>& arc : {attackArc, healthArc, temporaryArc})
        addChild(arc);
}

void HeroRings::SetHealth(double now, double most, double extra)
{
    // With 80 of 100 health and 25 temporary the whole is 125: health runs to 0.64, temporary from
    // there to 0.84, and the rest stays open as lost health. If the whole is 0, both arcs are
    // empty.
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
