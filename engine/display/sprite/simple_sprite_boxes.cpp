/*
 * Replaces what a sprite shows by a single box, a tiled box with holes, a list of quads or the
 * mesh of a buffer. The paths that write quads size the buffers with ChangeBufferSize, fill them
 * with WriteQuad and have RefreshMesh upload them, while SetFrom takes a finished mesh. Pixel
 * rectangles come in with y down, so their top edge is negated on the way into WriteQuad. Size and
 * centre are stored beside the mesh by those paths that work them out.
 */
#include "base/slab_vector.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/quad_buffer_builder.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "platform/graphics/graphics.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

void SimpleSprite::SetSimpleBox(const base::Rect& pixels, const base::Rect& uv, bool forceTopLeft)
{
    ClearSpriteInfo();
    FrameDirty = false;
    // With forceTopLeft the position in pixels is ignored and the box starts at the pivot.
    // Otherwise a position of (10, 5) puts the top left corner at (10, −5) with y up, and the
    // centre point at (−10, −5).
    const base::Vector2 corner = forceTopLeft ? base::Vector2{} : pixels.Position();
    ChangeBufferSize(1);
    WriteQuad(0, {corner.x, -corner.y, pixels.width, pixels.height}, uv);
    currentFrameCenter = {-corner.x, -corner.y};
    // The size follows the texture region, not the quad: half of a texture 256 logical pixels wide
    // gives 128, however wide the quad is. textureSize must already belong to the new texture, so
    // the other overloads set the texture first.
    customWidth = uv.width * textureSize.x;
    customHeight = uv.height * textureSize.y;
    RefreshMesh();
}

void SimpleSprite::SetSimpleBox(const base::Rect& pixels, std::int32_t textureID, const base::Rect& uv)
{
    UseTexture(textureID);
    SetSimpleBox(pixels, uv);
}

void SimpleSprite::SetSimpleBox(const base::Rect& pixels, platform::Texture* texture, const base::Rect& uv)
{
    SetTexture(texture);
    SetSimpleBox(pixels, uv);
}

void SimpleSprite::SetSimpleBox(platform::Texture* texture, bool forceTopLeft)
{
    // SetTexture only logs a warning for null, and no box is built, so the sprite keeps what it
    // shows.
    if (!texture)
        return SetTexture(nullptr);
    SetTexture(texture);
    SetSimpleBox({0, 0, float(texture->Width()), float(texture->Height())}, {0, 1, 1, 1}, forceTopLeft);
}

void SimpleSprite::SetCropBox(std::int32_t width, std::int32_t height)
{
    if (!currentSequence || currentSequence->Rects.empty())
        return;
    const base::Rect pixels = currentSequence->PixelRects[0], uv = currentSequence->Rects[0];
    // The same margin goes off both sides: a frame 100 wide cropped to 60 loses 20 left and right.
    // If the crop is larger than the frame, the margin is 0 and the frame stays whole.
    const float x = std::max(0.f, (pixels.width - float(width)) / 2);
    const float y = std::max(0.f, (pixels.height - float(height)) / 2);
    // The margin as a share of the texture: 20 of 400 logical pixels are 0.05. It is subtracted
    // from uv.y, because that is the top edge and v grows upwards.
    const base::Vector2 u{x / textureSize.x, y / textureSize.y};
    SetSimpleBox({0, 0, pixels.width - 2 * x, pixels.height - 2 * y},
        {uv.x + u.x, uv.y - u.y, uv.width - 2 * u.x, uv.height - 2 * u.y}, true);
}

namespace
{

// Cuts a hole out of the rectangles: each is replaced by what is left of it on either side, above and below. What is
// left isn't cut again, since rounding could make it touch the hole once more, without end.
void CutHole(base::SlabVector<base::Rect>& pieces, const base::Rect& hole)
{
    base::SlabVector<base::Rect> left;
    for (const base::Rect& piece : pieces) {
        if (!hole.Overlaps(piece)) {
            left.push_back(piece);
            continue;
        }
        const auto keep = [&left](float x, float y, float right, float bottom) {
            // Nothing is kept on a side where the hole reaches or passes the edge of the piece.
            if (x < right && y < bottom)
                left.push_back({x, y, right - x, bottom - y});
        };
        // The parts on either side take the full height, so those above and below are limited to
        // the overlap; otherwise the corners would be covered twice. A hole {3, 4, 2, 2} in {0, 0,
        // 10, 10} leaves {0, 0, 3, 10}, {5, 0, 5, 10}, {3, 0, 2, 4} and {3, 6, 2, 4}.
        const float from = std::max(piece.x, hole.x), to = std::min(piece.Right(), hole.Right());
        keep(piece.x, piece.y, hole.x, piece.Bottom());
        keep(hole.Right(), piece.y, piece.Right(), piece.Bottom());
        keep(from, piece.y, to, hole.y);
        keep(from, hole.Bottom(), to, piece.Bottom());
    }
    pieces = std::move(left);
}

}

void SimpleSprite::SetAsBox(std::int32_t width, std::int32_t height, platform::Texture* texture, const BoxLook& look)
{
    ClearSpriteInfo();
    base::Rect uv = look.uv;
    if (look.pad) {
        // With both factors at 1, a region 0.5 wide starts 0.001 further in and becomes 0.498
        // wide.
        const float inset = 0.002f * look.scaleFactor * look.padFactor;
        uv = {
            uv.x + uv.width * inset, uv.y - uv.height * inset, uv.width * (1 - 2 * inset), uv.height * (1 - 2 * inset)};
    }

    const base::Vector2 size{float(width), float(height)};
    base::Vector2 tile = size;
    std::int32_t columns = 1, rows = 1;
    if (look.tile && texture) {
        // Rounding up makes good the pixel lost to padding: 0.25 of a texture 256 wide is padded
        // to 0.249, which gives 63.7 and so a tile of 64.
        tile = {std::ceil(uv.width * float(texture->Width()) * look.scaleFactor),
            std::ceil(uv.height * float(texture->Height()) * look.scaleFactor)};
        // A region without area would make the tile 0 and the divisions below meaningless, so one
        // tile fills the box.
        if (tile.x < 1 || tile.y < 1)
            tile = size;
        columns = std::int32_t(std::ceil(size.x / tile.x));
        rows = std::int32_t(std::ceil(size.y / tile.y));
    }
    customWidth = size.x;
    customHeight = size.y;

    base::SlabVector<base::Rect> pieces;
    for (std::int32_t row = 0; row < rows; ++row)
        for (std::int32_t column = 0; column < columns; ++column) {
            const float x = float(column) * tile.x, y = float(row) * tile.y;
            // The last column and row end with the box: a width of 150 with tiles of 64 gives
            // pieces of 64, 64 and 22.
            pieces.push_back({x, y, std::min(size.x, x + tile.x) - x, std::min(size.y, y + tile.y) - y});
        }
    for (const base::Rect& hole : look.holes)
        CutHole(pieces, hole);

    const auto count = std::int32_t(pieces.size());
    ChangeBufferSize(count);
    // Four colours per quad, kept apart from tint and alpha, so that UpdateVertexColors can
    // multiply them anew whenever those change.
    baseColors.resize(count * 4);
    const auto colorAt = [&](float y) {
        // The top has t = 0 and gets endColor, the bottom startColor. Since y counts from the top
        // of the whole box, a vertical gradient runs on across tiles and holes.
        const float t = y / size.y;
        return look.startColor * t + look.endColor * (1 - t);
    };
    for (std::int32_t i = 0; i < count; ++i) {
        const base::Rect& piece = pieces[i];
        // A hole can leave a piece that starts inside a tile. At x = 80 with tiles of 64 this is
        // 1.25, so the piece starts a quarter into the region, and a width of 16 shows a quarter
        // of it.
        const float columnsBefore = piece.x / tile.x, rowsBefore = piece.y / tile.y;
        WriteQuad(i, {piece.x, -piece.y, piece.width, piece.height},
            {uv.x + uv.width * (columnsBefore - std::floor(columnsBefore)),
                uv.y - uv.height * (rowsBefore - std::floor(rowsBefore)), uv.width * piece.width / tile.x,
                uv.height * piece.height / tile.y});
        const base::Color top = colorAt(piece.y), bottom = colorAt(piece.Bottom());
        base::Color* corner = &baseColors[i * 4];
        corner[0] = look.horizontal ? bottom : top;
        corner[1] = bottom;
        corner[2] = look.horizontal ? top : bottom;
        corner[3] = top;
    }

    if (texture)
        SetTexture(texture);
    else
        ClearTexture();
    RefreshMesh();
}

void SimpleSprite::SetAsBox(std::int32_t width, std::int32_t height, std::int32_t textureID, const BoxLook& look)
{
    SetAsBox(width, height, GraphicFactory::Instance().GetTextureByID(textureID), look);
    // SetTexture resets the id to −1, so it can only be stored after the box is built.
    lastFrameTextureID = textureID;
}

void SimpleSprite::SetAsBox(
    std::int32_t width, std::int32_t height, const base::Color& start, const base::Color& end, bool horizontal)
{
    SetAsBox(width, height, nullptr, {.startColor = start, .endColor = end, .horizontal = horizontal});
}

void SimpleSprite::SetAsScreenCapture()
{
    if (!screenTexture) {
        platform::Graphics::SetActive(nullptr);
        screenTexture = base::New<platform::Texture2D>(platform::Graphics::ReadPicture());
    }
    const EngineSettings& settings = EngineSettings::Instance();
    // The picture is in screen pixels, the box in those of the node: at a scale of 2, a picture
    // 1920 wide needs a box of 960.
    const float scale = settings.Default2DCamera ? settings.Default2DCamera->Scale() : 1;
    SetAsBox(std::int32_t(float(screenTexture->Width()) / scale), std::int32_t(float(screenTexture->Height()) / scale),
        screenTexture, {.uv = {0, 1, 1, 1}});
}

void SimpleSprite::WriteQuads(
    std::span<const base::Rect> pixels, std::span<const base::Rect> uvRects, std::int32_t textureID)
{
    ClearSpriteInfo();
    FrameDirty = false;
    UseTexture(textureID);
    // Surplus entries of the longer list are ignored. The upload is left to the callers, so that
    // vertices can still be moved before it.
    const std::size_t count = std::min(pixels.size(), uvRects.size());
    ChangeBufferSize(std::int32_t(count));
    for (std::size_t i = 0; i < count; ++i)
        WriteQuad(std::int32_t(i), {pixels[i].x, -pixels[i].y, pixels[i].width, pixels[i].height}, uvRects[i]);
}

void SimpleSprite::SetQuads(
    std::span<const base::Rect> pixels, std::span<const base::Rect> uvRects, std::int32_t textureID)
{
    WriteQuads(pixels, uvRects, textureID);
    RefreshMesh();
}

void SimpleSprite::SetQuadsWithTransforms(std::span<const base::Rect> pixels, std::span<const base::Rect> uvRects,
    std::span<const base::Matrix> transforms, std::int32_t textureID)
{
    // Each quad needs its own transform, so quads beyond the last one are dropped. Corners 4 to 7
    // use transforms[1].
    WriteQuads(pixels.first(std::min(pixels.size(), transforms.size())), uvRects, textureID);
    for (std::size_t corner = 0; corner < vertices.size(); ++corner)
        vertices[corner] = transforms[corner / 4].Apply(vertices[corner]);
    const base::Rect around = CalculateVerticesRect();
    currentFrameCenter = around.Center();
    customWidth = around.width;
    customHeight = around.height;
    RefreshMesh();
}

void SimpleSprite::SetFrom(QuadBufferBuilder& buffer)
{
    ClearSpriteInfo();
    FrameDirty = false;
    // An id of 0 leaves the current texture in place.
    if (buffer.TextureID > 0)
        UseTexture(buffer.TextureID);
    else if (buffer.TextureID < 0)
        ClearTexture();
    // UpdateVertexColors does nothing unless colors has as many entries as the mesh has vertices.
    colors.resize(buffer.QuadCount() * 4);
    // White sprites share the buffer's mesh, coloured ones use a copy.
    if (GetFinalColor() == base::Color::White)
        sceneObj->SetMesh(buffer.GetMesh());
    else {
        sceneObj->OwnMesh().CopyFrom(*buffer.GetMesh());
        UpdateVertexColors();
    }
    customWidth = buffer.Dimentions().x;
    customHeight = buffer.Dimentions().y;
    currentFrameCenter = buffer.Center();
    SetRendererEnabled(true);
    MeasureMesh();
}

void SimpleSprite::CopyBuffersFrom(const SimpleSprite& source)
{
    // Tint, alpha and colour overrides aren't copied, so the copy shows the same shapes in its own
    // colours.
    vertices = source.vertices;
    uvs = source.uvs;
    triIndices = source.triIndices;
    baseColors = source.baseColors;
    RefreshMesh();
}

void SimpleSprite::CopyTextureFrom(const SimpleSprite& source)
{
    if (!source.parameters.Texture)
        return;
    SetTexture(source.parameters.Texture);
    // Comes after SetTexture, which has just set the id to −1.
    lastFrameTextureID = source.lastFrameTextureID;
}

void SimpleSprite::CopyForText(const SimpleSprite& source)
{
    CopyBuffersFrom(source);
    CopyTextureFrom(source);
    SetRendererEnabled(source.IsRendererEnabled());
}

}
