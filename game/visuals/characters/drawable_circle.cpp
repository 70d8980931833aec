/*
 * Bakes a picture node into a texture and builds a ring mesh from it. The picture plays on a stage
 * of alpha 0, and its events just mark the bake as stale. SetCircle bakes again where needed and
 * rebuilds the mesh, so the ring on show changes when SetCircle or Clear is called, not with each
 * frame of the picture.
 */
#include "game/visuals/characters/drawable_circle.h"

#include "engine/display/bake_info.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/sprite/simple_sprite.h"

#include <numbers>

namespace game
{

using engine::Drawable;

DrawableCircle::DrawableCircle(std::int32_t graphic) : DrawableCircle(New<Drawable>(graphic)) { }

DrawableCircle::DrawableCircle(std::string_view graphic) : DrawableCircle(New<Drawable>(graphic)) { }

DrawableCircle::DrawableCircle(Ref<Drawable> graphic)
    : picture(std::move(graphic)),
      stage(New<Drawable>()),
      mesh(New<engine::QuadBufferBuilder>())
{
    picture->SetMouseEnabled(false);
    picture->OnSequenceChanged.Add(Bind<&DrawableCircle::PictureChanged>(this));
    picture->OnFrameChanged.Add(Bind<&DrawableCircle::PictureChanged>(this));
    picture->OnGraphicReady.Add(Bind<&DrawableCircle::PictureChanged>(this));
    picture->gotoAndPlay(0);
    stage->SetAlpha(0);
    stage->addChild(picture);
    addChild(stage);
}

void DrawableCircle::BakePicture()
{
    // A failed bake and Clear both leave baked null, so the next SetCircle tries again even if the
    // picture hasn't changed.
    if (!pictureStale && baked)
        return;
    baked = nullptr;
    region = {0, 0, 1, 1};
    // Nothing is baked in this mode, and SetCircle then leaves the ring empty.
    if (Settings().FastRenderMode)
        return;
    picture->RemoveFromParent(); // or it would be as transparent as the stage
    const engine::BakeInfo info = picture->GetBakedTexture(false);
    stage->addChild(picture);
    if (!info.OutputTexture)
        return;
    baked = info.OutputTexture;
    region = info.RealUVs;
    pictureStale = false;
}

void DrawableCircle::SetCircle(std::int32_t segments, float outerRadius, float innerRadius)
{
    BakePicture();
    // An inner radius beyond the outer one gives width 0 and so no ring. The clamp needs an outer
    // radius of at least 0.
    const float inner = std::clamp(innerRadius, 0.f, outerRadius), width = outerRadius - inner;
    mesh->Clear(0);
    if (segments < 1 || width <= 0 || !baked) { // without its picture, which may still load, it would be white
        Sprite().SetFrom(*mesh);
        return;
    }
    // The direction of a segment's border, starting at (0, 1). The modulo makes the last border
    // exactly the first, so the ring closes: with 8 segments way(8) is way(0).
    const auto way = [&](std::int32_t segment) {
        const float angle
            = 2 * std::numbers::pi_v<float> * static_cast<float>(segment % segments) / static_cast<float>(segments);
        return Vector2{std::sin(angle), std::cos(angle)};
    };
    // The more a segment narrows towards the middle, the more cells keep its picture straight.
    const float outerChord = ((way(1) - way(0)) * outerRadius).Length();
    const float innerChord = ((way(1) - way(0)) * inner).Length();
    // Six segments with radii 90 and 40 have chords of about 90 and 40: 2.25 rounds up to 3 rows,
    // and 90 / 50 * 3 = 5.4 to 6 columns. An inner radius of 0 has no chord to divide by and takes
    // one row.
    const float wantedRows = innerChord > 0 ? std::ceil(std::max(outerChord, 1.f) / innerChord) : 1;
    const auto rows = static_cast<std::int32_t>(std::clamp(wantedRows, 1.f, 5.f));
    const auto columns
        = std::max(3, static_cast<std::int32_t>(std::ceil(outerChord / width * static_cast<float>(rows))));
    mesh->Clear(segments * rows * columns);
    for (std::int32_t segment = 0; segment < segments; ++segment) {
        const Vector2 from = way(segment + 1), to = way(segment);
        const auto corner = [&](std::int32_t column, std::int32_t row) {
            const float along = static_cast<float>(column) / static_cast<float>(columns);
            const float across = static_cast<float>(row) / static_cast<float>(rows);
            // Points are blended along the chord, not the arc, so segments have straight edges.
            // Row 0 lies on the inner edge.
            const Vector2 at = (from + (to - from) * along) * (inner + width * across);
            return std::pair(base::Vector3{at.x, at.y, 0},
                Vector2{region.x + along * region.width, region.y + (1 - across) * region.height});
        };
        for (std::int32_t column = 0; column < columns; ++column)
            for (std::int32_t row = 0; row < rows; ++row) {
                const auto [a, uvA] = corner(column, row);
                const auto [b, uvB] = corner(column + 1, row);
                const auto [c, uvC] = corner(column, row + 1);
                const auto [d, uvD] = corner(column + 1, row + 1);
                mesh->AddSkewedQuad(a, c, b, d, uvA, uvB, uvC, uvD, 0);
            }
    }
    Sprite().SetFrom(*mesh);
    Sprite().SetTexture(baked);
}

void DrawableCircle::Clear()
{
    baked = nullptr;
    mesh->Clear(0);
    Sprite().SetFrom(*mesh);
}

}
