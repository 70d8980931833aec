/*
 * Builds a strip of quads along a list of points, textured with the frames of a graphic that a
 * hidden child loads. SetPath stores the points and draws; if the graphic comes later,
 * PictureLoaded collects its frame rectangles and draws again. Draw rebuilds the whole mesh from
 * the stored state, so path, frame, sequence and inversions take effect there, and a looping timer
 * calls it for each further frame.
 */
#include "game/visuals/characters/drawable_path.h"

#include "engine/display/graphic_def.h"
#include "engine/display/sprite/simple_sprite.h"

namespace game
{

namespace
{

constexpr float secondsAFrame = 1 / 30.f;
constexpr float least = 0.00001f; // shorter pieces have no direction

Vector2 Unit(Vector2 v)
{
    const float length = v.Length();
    return length > least ? v / length : Vector2();
}

Vector2 Across(Vector2 from, Vector2 to)
{
    // The direction turned a quarter to the left, with y up: (0, 0) to (10, 0) gives (0, 1).
    // Points that coincide give zero.
    return Unit({from.y - to.y, to.x - from.x});
}

}

DrawablePath::DrawablePath(std::string_view graphic, bool stretchTexture, bool allowAnimations, bool defaultUVs)
    : mesh(New<engine::QuadBufferBuilder>()),
      picture(New<engine::Drawable>()),
      stretched(stretchTexture),
      plays(allowAnimations),
      wholeTexture(defaultUVs)
{
    // The picture then has no parent, which tells Draw that there is nothing to wait for.
    if (graphic.empty())
        return;
    picture->SetVisible(false);
    addChild(picture);
    picture->OnGraphicLoaded.Add(Bind<&DrawablePath::PictureLoaded>(this));
    picture->LoadFromGraphicName(graphic);
    // PictureLoaded starts from empty lists, so running it both here and from the event gives the
    // same result.
    if (picture->Loaded())
        PictureLoaded();
}

void DrawablePath::PictureLoaded()
{
    frames.clear();
    texture = -1;
    for (const Ref<engine::SpriteSequenceDef>& shown : picture->Graphic()->Sequences) {
        frames.emplace_back();
        for (const Rect& part : shown->Rects)
            frames.back().push_back(wholeTexture ? Rect{0, 1, 1, 1} : part);
        if (texture == -1 && !shown->TextureIDs.empty())
            texture = shown->TextureIDs.front();
    }
    if (!path.empty())
        Draw();
}

std::int32_t DrawablePath::NumFrames() const
{
    const auto shown = static_cast<std::size_t>(sequence);
    // As an unsigned number a negative sequence is out of range too and gives 0 frames, which
    // keeps Draw from indexing with it.
    return shown < frames.size() ? static_cast<std::int32_t>(frames[shown].size()) : 0;
}

void DrawablePath::InvertX()
{
    invertedX = !invertedX;
}

void DrawablePath::InvertY()
{
    invertedY = !invertedY;
}

void DrawablePath::Clear()
{
    path.clear();
    nextFrame.Stop();
    Draw();
}

void DrawablePath::SetPath(std::span<const Vector2> points, float newThickness)
{
    path.assign(points.begin(), points.end());
    thickness = newThickness;
    // A running timer is left alone, or a path set anew at each frame would keep putting off the
    // next picture.
    if (plays && NumFrames() > 1 && path.size() > 1 && !nextFrame.Active())
        nextFrame.Start(secondsAFrame, Bind<&DrawablePath::ShowNextFrame>(this), engine::Repeat::Loop);
    Draw();
}

void DrawablePath::ShowNextFrame()
{
    if (!HasParent()) // the path isn't shown any more
        return nextFrame.Stop();
    if (NumFrames() == 0)
        return;
    frame = (frame + 1) % NumFrames();
    Draw();
}

// At each point the strip is cut across the middle of its two directions.
void DrawablePath::Draw()
{
    const bool waits = picture->HasParent() && frames.empty(); // without its picture it would be white
    const std::int32_t count = waits ? 0 : static_cast<std::int32_t>(path.size());
    mesh->Clear(std::max(0, count - 1));
    Rect region{0, 1, 1, 1}; // of the texture
    if (frame < NumFrames())
        region = frames[static_cast<std::size_t>(sequence)][static_cast<std::size_t>(frame)];
    // Mirrored by starting at the far edge with a negative width: x 0.2 and width 0.3 become 0.5
    // and -0.3.
    if (invertedX)
        region = {region.x + region.width, region.y, -region.width, region.height};
    if (invertedY)
        region = {region.x, region.y - region.height, region.width, -region.height};
    std::vector<Vector2> points; // y up
    for (const Vector2 point : path)
        points.push_back({point.x, -point.y});
    const auto cut = [&](std::int32_t at) {
        const auto i = static_cast<std::size_t>(at);
        const Vector2 before = at > 0 ? Across(points[i - 1], points[i]) : Vector2();
        const Vector2 after = at + 1 < count ? Across(points[i], points[i + 1]) : Vector2();
        // An end point has one direction, so it is cut square. The cut isn't lengthened in bends:
        // a right angle narrows the strip to about 71 % of its thickness, and a path that turns
        // straight back narrows to nothing there.
        const Vector2 half = Unit(before + after) * (thickness / 2);
        return std::pair(points[i] + half, points[i] - half);
    };
    for (std::int32_t i = 1; i < count; ++i) {
        const auto [upperFrom, lowerFrom] = cut(i - 1);
        const auto [upperTo, lowerTo] = cut(i);
        // Shares go by the number of points, not by length: with 5 points the second piece shows
        // 0.25 to 0.5 of the picture.
        const auto part = [&](std::int32_t at) { return static_cast<float>(at) / static_cast<float>(count - 1); };
        const float from = region.x + region.width * (stretched ? part(i - 1) : 1);
        const float to = region.x + region.width * (stretched ? part(i) : 0);
        const float top = region.y, bottom = region.y - region.height;
        const auto flat = [](Vector2 at) { return base::Vector3{at.x, at.y, 0}; };
        mesh->AddSkewedQuad(flat(upperFrom), flat(upperTo), flat(lowerFrom), flat(lowerTo), {from, top}, {from, bottom},
            {to, top}, {to, bottom}, texture);
    }
    Sprite().SetFrom(*mesh);
}

}
