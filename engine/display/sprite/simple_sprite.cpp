/*
 * Shows a picture as a mesh in a scene object, from the frames of a sequence, from nine slices or
 * from vertices that a caller supplies. A frame request wraps the number, sets the texture and
 * fills the vertex arrays, and RefreshMesh then copies the arrays to the mesh and measures it. A
 * temporary frame can take the place of this: it saves the mesh, material and visibility, shows a
 * picture instead and puts them back when it ends. Calls that build or clear contents end it
 * first.
 */
#include "engine/display/sprite/simple_sprite.h"

#include "engine/display/graphic_factory.h"
#include "engine/display/material_cache.h"
#include "engine/display/sprite/temporary_frame.h"

namespace engine
{

SimpleSprite::SimpleSprite(Drawable& owner) : owner(owner), sceneObj(base::New<platform::SceneObject>("SimpleSprite"))
{
    sceneObj->SetMeshVisible(false);
    sceneObj->SetMaterial(&MaterialCache::Instance().GetCachedMaterial(parameters));
}

// Appends, so the numbers of earlier sequences stay valid.
void SimpleSprite::SetSequences(std::span<const base::Ref<SpriteSequenceDef>> more)
{
    sequences.insert(sequences.end(), more.begin(), more.end());
}

void SimpleSprite::SetKeySequences(const base::Dictionary<std::string, base::Ref<SpriteSequenceDef>>& more)
{
    for (const auto& [key, sequence] : more)
        keySequences[key] = sequence;
}

std::int32_t SimpleSprite::GetSequenceLength(std::int32_t sequence) const
{
    return sequence >= 0 && sequence < NumSequences() ? sequences[sequence]->Length : 0;
}

std::int32_t SimpleSprite::GetSequenceLength(std::string_view key) const
{
    const auto* sequence = keySequences.Find(key);
    return sequence ? (*sequence)->Length : 0;
}

void SimpleSprite::SetSequence(std::int32_t sequence, std::int32_t frame)
{
    if (sequences.empty())
        return;
    currentSequence = sequences[std::clamp(sequence, 0, NumSequences() - 1)];
    // No wrapped frame number is -1, so the frame is built even if its number is the same as
    // before.
    lastFrameSet = -1;
    SetFrame(frame);
}

void SimpleSprite::SetKeySequence(std::string_view key, std::int32_t frame)
{
    const auto* sequence = keySequences.Find(key);
    if (!sequence)
        return;
    currentSequence = *sequence;
    lastFrameSet = -1;
    SetFrame(frame);
}

void SimpleSprite::SetFrame(std::int32_t frame)
{
    if (!RequestFrame(frame))
        return;
    if (useNine)
        BuildNineSlicedFrame(frame);
    else
        BuildFrame(frame);
}

// Returns whether the frame must be built, and sets its texture.
bool SimpleSprite::RequestFrame(std::int32_t& frame)
{
    // Ended before the early returns, so asking for the frame already set also brings the normal
    // mesh back.
    RemoveTemporaryFrame();
    if (!currentSequence || currentSequence->Length <= 0)
        return false;
    // With 8 frames, 10 becomes 2, and -1 stays -1 in the division and then becomes 7. The
    // caller's variable changes too, so it builds the wrapped frame.
    frame %= currentSequence->Length;
    if (frame < 0)
        frame += currentSequence->Length;
    if (frame == lastFrameSet && !FrameDirty)
        return false;
    currentFrame = lastFrameSet = frame;
    FrameDirty = false;
    UseTexture(currentSequence->TextureIDs[frame]);
    return true;
}

void SimpleSprite::UseTexture(std::int32_t textureID)
{
    if (textureID == lastFrameTextureID)
        return;
    SetTexture(GraphicFactory::Instance().GetTextureByID(textureID));
    lastFrameTextureID = textureID;
}

void SimpleSprite::BuildFrame(std::int32_t frame)
{
    const base::Rect& uv = currentSequence->Rects[frame];
    currentFrameCenter = currentSequence->CenterPoints[frame];
    customWidth = uv.width * textureSize.x;
    customHeight = uv.height * textureSize.y;
    // A plain frame has its natural size, so a size that was set before is dropped.
    widthIsSet = heightIsSet = false;
    ChangeBufferSize(1);
    WriteQuad(0, {-currentFrameCenter.x, currentFrameCenter.y, customWidth, customHeight}, uv);
    RefreshMesh();
}

void SimpleSprite::BuildNineSlicedFrame(std::int32_t frame)
{
    const base::Rect& uv = currentSequence->Rects[frame];
    const base::Vector2 pivot = currentFrameCenter = currentSequence->CenterPoints[frame];
    const float width = uv.width * textureSize.x, height = uv.height * textureSize.y;
    if (!widthIsSet)
        customWidth = width;
    if (!heightIsSet)
        customHeight = height;
    // Shrinks borders that don't fit, both by the same factor.
    const auto fit = [](float& first, float& second, float size) {
        // Borders of 20 and 30 in a size of 25 become 10 and 15. The sum must be positive, as it's
        // the divisor.
        if (const float both = first + second; both > size && both > 0) {
            first *= std::max(size, 0.f) / both;
            second *= std::max(size, 0.f) / both;
        }
    };
    // In nineRect, width and height are the positions of the far cuts. With a frame 100 wide and
    // cuts at 0.2 and 0.7, the borders are 20 and 30; stretched to 300, the columns are at 0, 20,
    // 270 and 300.
    float left = nineRect.x * width, right = (1 - nineRect.width) * width;
    float top = nineRect.y * height, bottom = (1 - nineRect.height) * height;
    fit(left, right, customWidth);
    fit(top, bottom, customHeight);

    const std::array columns{0.f, left, customWidth - right, customWidth};
    const std::array rows{0.f, top, customHeight - bottom, customHeight};
    const std::array uvColumns{0.f, nineRect.x, nineRect.width, 1.f};
    const std::array uvRows{0.f, nineRect.y, nineRect.height, 1.f};

    vertices.resize(16);
    uvs.resize(16);
    colors.resize(16);
    triIndices.clear();
    for (std::int32_t row = 0; row < 4; ++row)
        for (std::int32_t column = 0; column < 4; ++column) {
            const std::int32_t corner = row * 4 + column;
            vertices[corner] = {columns[column] - pivot.x, -pivot.y - rows[row], 0};
            uvs[corner] = {uv.x + uv.width * uvColumns[column], uv.y - uv.height * uvRows[row]};
            // The last row and column only close the cells before them, so 16 vertices give 9
            // cells with 54 indices. The first cell uses corners 0, 1, 4 and 1, 5, 4.
            if (row < 3 && column < 3)
                triIndices.insert(
                    triIndices.end(), {corner, corner + 1, corner + 4, corner + 1, corner + 5, corner + 4});
        }
    RefreshMesh();
}

// Forgets the contents but doesn't touch the normal mesh; ClearSequences disables the renderer
// too.
void SimpleSprite::ClearSpriteInfo()
{
    RemoveTemporaryFrame();
    sequences.clear();
    keySequences.Clear();
    currentSequence = nullptr;
    currentFrameCenter = {};
    baseColors.clear(); // the colours of a box don't apply to other contents
}

void SimpleSprite::ClearSequences()
{
    ClearSpriteInfo();
    SetRendererEnabled(false);
}

base::Rect SimpleSprite::InternalCoordsSize() const
{
    return IsRendererEnabled() ? meshBounds : base::Rect{0, 0, customWidth, -customHeight};
}

float SimpleSprite::OriginalWidth() const
{
    // A negative frame number becomes huge in the cast and so fails the test as well.
    const bool known = currentSequence && std::size_t(currentFrame) < currentSequence->Rects.size();
    return known ? textureSize.x * currentSequence->Rects[currentFrame].width : 0;
}

float SimpleSprite::OriginalHeight() const
{
    const bool known = currentSequence && std::size_t(currentFrame) < currentSequence->Rects.size();
    return known ? textureSize.y * currentSequence->Rects[currentFrame].height : 0;
}

void SimpleSprite::SetNineRect(const base::Rect& cuts)
{
    nineRect = cuts;
    useNine = true;
}

void SimpleSprite::ResetNineSlice()
{
    nineRect = {};
    useNine = false;
}

void SimpleSprite::ChangeBufferSize(std::int32_t quads)
{
    vertices.resize(quads * 4);
    uvs.resize(quads * 4);
    colors.resize(quads * 4);
    triIndices.resize(quads * 6);
}

void SimpleSprite::WriteQuad(std::int32_t quad, const base::Rect& box, const base::Rect& uv)
{
    // Here y points up, so the bottom is below box.y: a box at -10, 5 that is 20 by 10 ends at 10,
    // -5.
    const float right = box.x + box.width, bottom = box.y - box.height;
    const std::int32_t first = quad * 4;
    vertices[first] = {box.x, box.y, 0};
    vertices[first + 1] = {box.x, bottom, 0};
    vertices[first + 2] = {right, bottom, 0};
    vertices[first + 3] = {right, box.y, 0};
    uvs[first] = {uv.x, uv.y};
    uvs[first + 1] = {uv.x, uv.y - uv.height};
    uvs[first + 2] = {uv.x + uv.width, uv.y - uv.height};
    uvs[first + 3] = {uv.x + uv.width, uv.y};
    std::int32_t* index = &triIndices[quad * 6];
    // Corners run from the top left down, right and up. The second quad starts at vertex 4 and
    // gets 4, 7, 5 and 7, 6, 5.
    for (const std::int32_t corner : {0, 3, 1, 3, 2, 1})
        *index++ = first + corner;
}

void SimpleSprite::RefreshMesh()
{
    // Ending it later would put the saved mesh and visibility over what is set here.
    RemoveTemporaryFrame();
    platform::Mesh& mesh = sceneObj->OwnMesh();
    mesh.Clear();
    mesh.SetVertices(vertices);
    mesh.SetUVs(uvs);
    mesh.SetIndices(triIndices);
    colors.resize(vertices.size());
    UpdateVertexColors();
    sceneObj->SetMeshVisible(true);
    MeasureMesh();
}

void SimpleSprite::MeasureMesh()
{
    const platform::Mesh::Bounds bounds = sceneObj->GetMesh()->GetBounds();
    meshBounds = {bounds.center.x - bounds.extents.x, bounds.center.y - bounds.extents.y, 2 * bounds.extents.x,
        2 * bounds.extents.y};
}

SimpleSprite::CustomMesh SimpleSprite::SizeForCustomMesh(std::int32_t vertexCount, std::int32_t triangleCount)
{
    // Comes before the arrays are filled, as it empties baseColors.
    ClearSpriteInfo();
    vertices.assign(vertexCount, {});
    uvs.assign(vertexCount, {});
    colors.resize(vertexCount);
    baseColors.assign(vertexCount, base::Color::White);
    triIndices.assign(triangleCount * 3, 0);
    return {vertices, uvs, baseColors, triIndices};
}

void SimpleSprite::SetVertices(std::vector<base::Vector3> to)
{
    // The UVs and indices stay, so the new vertices must match them in number and order.
    vertices = std::move(to);
    RefreshMesh();
}

base::Rect SimpleSprite::CalculateVerticesRect() const
{
    if (vertices.empty())
        return {};
    // Starts from a vertex rather than from 0, which would stretch the rectangle to the origin.
    base::Vector3 least = vertices[0], most = vertices[0];
    for (const base::Vector3& v : vertices) {
        least = {std::min(least.x, v.x), std::min(least.y, v.y), 0};
        most = {std::max(most.x, v.x), std::max(most.y, v.y), 0};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

void SimpleSprite::SetTemporaryFrame(const base::Rect& bounds, const base::Matrix& transform,
    platform::Texture* texture, const base::Rect& uv, PictureOf content)
{
    // Replacing one picture by another tells listeners nothing; they hear only the first start and
    // the final end.
    const bool isFirst = !temporary;
    // Restores the normal mesh before it's saved below; otherwise the old picture would be saved
    // as the normal state.
    EndTemporaryFrame(false);
    FrameDirty = false;

    MaterialParameters wanted = parameters;
    wanted.Texture = texture;
    // A picture of the node itself already contains these effects and would get them twice.
    if (content == PictureOf::Itself)
        wanted.Grayscale = wanted.Highlight = false;
    temporary = base::New<TemporaryFrame>();
    temporary->Mesh = sceneObj->GetMesh();
    temporary->Material = sceneObj->GetMaterial();
    temporary->WasVisible = sceneObj->MeshVisible();
    temporary->Contained = content == PictureOf::Itself ? GetFinalColor() : base::Color::White;
    temporary->ShownWith = MaterialCache::Instance().GetCachedTempMaterial(wanted);

    base::Vector3 corners[]{{bounds.x, bounds.Bottom(), 0}, {bounds.x, bounds.y, 0}, {bounds.Right(), bounds.y, 0},
        {bounds.Right(), bounds.Bottom(), 0}};
    for (base::Vector3& corner : corners) {
        corner = transform.Apply(corner);
        corner.z = 0;
    }
    auto mesh = base::New<platform::Mesh>();
    mesh->SetVertices(corners);
    mesh->SetUVs(std::array<base::Vector2, 4>{
        {{uv.x, uv.Bottom()}, {uv.x, uv.y}, {uv.Right(), uv.y}, {uv.Right(), uv.Bottom()}}});
    mesh->SetColors(TemporaryColors());
    mesh->SetIndices(std::array{0, 3, 1, 3, 2, 1});
    sceneObj->SetMesh(mesh);
    sceneObj->SetMaterial(temporary->ShownWith);
    sceneObj->SetMeshVisible(true);
    if (isFirst)
        OnTemporaryFrameChanged(true);
}

// The colours that the picture already contains are divided out.
std::array<base::Color, 4> SimpleSprite::TemporaryColors() const
{
    const base::Color now = GetFinalColor(), then = temporary->Contained;
    // If the picture was taken at alpha 0.5 and the node now has 0.25, the factor is 0.5. A
    // channel that was 0 can't be divided out and takes the new value.
    const auto change = [](float to, float from) { return from > 0 ? to / from : to; };
    const base::Color color{change(now.r, then.r), change(now.g, then.g), change(now.b, then.b), change(now.a, then.a)};
    return {color, color, color, color};
}

void SimpleSprite::RemoveTemporaryFrame()
{
    if (temporary)
        EndTemporaryFrame(true);
}

void SimpleSprite::EndTemporaryFrame(bool tell)
{
    if (!temporary)
        return;
    // Taken out of the member first, so that calls made while restoring no longer find a temporary
    // frame.
    const base::Ref<TemporaryFrame> ended = std::move(temporary);
    MaterialCache::Instance().ReturnTempMaterial(ended->ShownWith);
    sceneObj->SetMesh(ended->Mesh);
    sceneObj->SetMaterial(ended->Material);
    sceneObj->SetMeshVisible(ended->WasVisible);
    UpdateVertexColors(); // colours may have changed meanwhile
    if (tell)
        OnTemporaryFrameChanged(false);
}

}
