/*
 * Draws the scene objects that a camera sees, in draw order. Render collects them as Seen entries
 * and leaves out what lies behind one that fills the screen, masks excepted; Picture2D then
 * appends the rest to the batches, whose calls are drawn at the end. Shapes are kept in each
 * object's DrawCache and updated when needed. Without a device the counts are still made, but no
 * vertices are gathered. The counts, the list and the batches are shared by all calls of Render,
 * so two mustn't run at once.
 */
#include "platform/graphics/renderer.h"

#include "platform/graphics/batch.h"
#include "platform/graphics/camera_2d.h"
#include "platform/graphics/device.h"
#include "platform/graphics/draw_cache.h"
#include "platform/graphics/field_texture.h"
#include "platform/graphics/glyph_mesh.h"
#include "platform/graphics/paint.h"
#include "platform/graphics/render_texture.h"
#include "platform/graphics/scene.h"
#include "platform/graphics/scene_object.h"
#include "platform/graphics/shader.h"

namespace platform
{

namespace
{

Renderer::Counts counts;

// The visible rectangle and its scale.
struct View {
    float scale[2];
    float offset[2];
    float left, right, bottom, top;
    float pixelsPerUnit; // squared

    View(const Camera2D& camera)
    {
        const auto& p = camera.projection.m;
        const base::Vector2 size = camera.PixelSize();
        scale[0] = p[0][0];
        scale[1] = p[1][1];
        offset[0] = p[0][3] - p[0][0] * camera.position.x;
        offset[1] = p[1][3] - p[1][1] * camera.position.y;
        const auto ends = [](float s, float o, float& least, float& most) {
            // Solves for the places that land on -1 and 1: scale 0.1 and offset -0.5 give -5 and
            // 15. A negative scale swaps the ends, hence min and max. Neither scale may be 0.
            least = std::min((-1 - o) / s, (1 - o) / s);
            most = std::max((-1 - o) / s, (1 - o) / s);
        };
        ends(scale[0], offset[0], left, right);
        ends(scale[1], offset[1], bottom, top);
        // Clip space is 2 wide and 2 high, hence the 4. A view of 20 x 10 units on 800 x 400
        // pixels has scales 0.1 and 0.2, so 0.02 * 320000 / 4 = 1600, the square of 40.
        pixelsPerUnit = std::abs(scale[0] * scale[1]) * size.x * size.y / 4;
    }
    bool Shows(const DrawnShape& shape) const
    {
        return shape.left <= right && shape.right >= left && shape.bottom <= top && shape.top >= bottom;
    }
    // Whether it is one upright box over the middle of every pixel.
    bool IsFilledBy(const DrawnShape& shape) const
    {
        // Half a pixel in units, 0.0125 at 40 pixels per unit. The outermost pixel centres lie
        // that far inside the view, so the box may fall short by as much.
        const float half = 0.5f / std::sqrt(pixelsPerUnit);
        if (shape.vertices.size() != 4 || shape.left > left + half || shape.right < right - half
            || shape.bottom > bottom + half || shape.top < top - half)
            return false;
        const std::vector<Vertex>& v = shape.vertices;
        // The corners go round the box, so neighbours share x and y by turns; a tilted box fails
        // here.
        return v[0].x == v[1].x && v[2].x == v[3].x && v[0].y == v[3].y && v[1].y == v[2].y;
    }
    // Area of the shape's bounding box within the view. Callers have to check Shows first, as two
    // negative sides would give a positive area.
    float Pixels(const DrawnShape& shape) const
    {
        return (std::min(shape.right, right) - std::max(shape.left, left))
            * (std::min(shape.top, top) - std::max(shape.bottom, bottom)) * pixelsPerUnit;
    }
};

// One mesh or text that the camera may see.
struct Seen {
    SceneObject* object;
    bool isText;
    bool depth;
};

// Sort keys have 18 bits, so each gets its own value in a 24-bit depth buffer.
float DepthOf(std::int32_t sortKey)
{
    // Key 0 becomes -1, 131072 becomes 0 and the highest, 262143, stays just below 1. Keys outside
    // are clamped, so they share the depth of the nearest end.
    return float(std::clamp(sortKey, 0, (1 << 18) - 1)) / float(1 << 17) - 1;
}

// Brings the object's kept mesh up to date and returns it. The reference points into the object's
// cache, and the object must have a material.
DrawnMesh& ShapeOf(SceneObject& object)
{
    const Material::State& state = object.GetMaterial()->GetState();
    const std::uint32_t mode = (state.greyscale ? Vertex::Greyscale : 0) | (state.highlight ? Vertex::Highlight : 0);
    DrawnMesh& shape = Renderer::CacheOf(object).mesh;
    shape.Update(object, mode, state.additive);
    return shape;
}

bool IsMask(const Seen& seen)
{
    return !seen.isText && seen.object->GetMaterial()->GetShader()->GetKind() == Shader::Kind::Mask;
}

// Whether it leaves nothing to be seen of what is behind it, like the black sheet behind the map.
bool CoversAll(SceneObject& object, const View& view)
{
    const Material& material = *object.GetMaterial();
    const Shader::Kind kind = material.GetShader()->GetKind();
    const Material::State& state = material.GetState();
    // A texture may have clear texels, and noOverwrite or a mask may leave gaps, so only plain
    // untextured sprites count. This comes before ShapeOf, which has more to do.
    if (material.MainTexture() || state.noOverwrite
        || !(kind == Shader::Kind::Sprite
            || (kind == Shader::Kind::MaskedSprite && state.stencil.compare == Compare::Always)))
        return false;
    const DrawnMesh& shape = ShapeOf(object);
    return shape.opaque && view.IsFilledBy(shape);
}

// Turns Seen entries into batches, with one call of Add for each in draw order. It keeps
// references to the batches and the view, which must outlive it.
class Picture2D
{
public:
    Picture2D(Batches& batches, const View& view) : batches(batches), view(view) { }

    void Add(const Seen& seen)
    {
        if (seen.isText)
            AddText(seen);
        else if (IsMask(seen))
            masks.push_back(seen);
        else
            AddMesh(seen);
    }

private:
    // Masks are only added in front of something that they may mask, since they cost more than what they hide.
    void AddMasksFor(const StencilState& masked)
    {
        if (masked.compare == Compare::Always)
            return;
        // The list is emptied first, so each mask goes in once, and masks that no masked drawable
        // follows are never added. AddMesh doesn't come back here for a mask, so there is no
        // recursion.
        for (const Seen& mask : std::exchange(masks, {}))
            AddMesh(mask);
    }

    void AddMesh(const Seen& seen)
    {
        SceneObject& object = *seen.object;
        Material& material = *object.GetMaterial();
        const Material::State& state = material.GetState();
        const Shader::Kind kind = material.GetShader()->GetKind();
        const std::uint32_t mode
            = (state.greyscale ? Vertex::Greyscale : 0) | (state.highlight ? Vertex::Highlight : 0);
        const DrawnMesh& shape = ShapeOf(object);
        if (!view.Shows(shape))
            return;
        DrawState drawn;
        if (seen.depth)
            drawn.depth = state.noOverwrite ? DrawState::Depth::LeaveCovered : DrawState::Depth::Cover;
        if (kind != Shader::Kind::Sprite && kind != Shader::Kind::Effect) {
            drawn.stencil = state.stencil;
            drawn.isMask = kind == Shader::Kind::Mask;
            if (drawn.isMask || drawn.stencil.compare != Compare::Always)
                drawn.maskScope = object.MaskScope();
        }
        if (!drawn.isMask) {
            // Effects go on even if the shape counts as transparent. Masks skip this check because
            // their program uses the texture's alpha, not the vertex colour.
            if (shape.transparent && kind != Shader::Kind::Effect)
                return;
            AddMasksFor(drawn.stencil);
        }
        Texture* texture = material.MainTexture();
        std::uint32_t features = 0;
        if (drawn.isMask)
            features = Programs::Mask;
        else if (kind != Shader::Kind::Effect)
            features = Programs::Sprites | (mode ? std::uint32_t(Programs::Shades) : 0u)
                | (shape.white ? 0u : std::uint32_t(Programs::Colors));
        Material* effect = kind == Shader::Kind::Effect ? &material : nullptr;
        const std::uint32_t level = effect ? 0 : LevelOf(texture, shape);
        if (level > 0)
            features |= Programs::Small;
        Append(batches.Continue(texture, features, drawn, effect), shape, 0, shape.vertices.size(), seen,
            level << Vertex::LookShift);
        ++counts.objects;
    }

    // Sprites drawn below half size use a smaller texture level, to avoid flicker and jagged edges.
    std::uint32_t LevelOf(const Texture* texture, const DrawnShape& shape) const
    {
        if (!texture || texture->GetFilter() != Texture::Filter::Trilinear
            || texture->GetWrap() != Texture::Wrap::Clamp)
            return 0;
        // Texels per pixel as an area: 4 mean 2 each way, or half size, where the level starts
        // from 0. With 8 the level is 3 / 2 - 1 = 0.5, half of LevelSteps, and from 16 on it stays
        // at 1.
        const float texels = shape.shownPart * float(texture->Width()) * float(texture->Height()) / view.pixelsPerUnit;
        return texels <= 4 ? 0 : std::uint32_t(std::min(std::log2(texels) / 2 - 1, 1.f) * Vertex::LevelSteps);
    }

    void AddText(const Seen& seen)
    {
        SceneObject& object = *seen.object;
        GlyphMesh& text = *object.Text();
        if (Device::Current())
            text.Prepare();
        DrawnText& shape = Renderer::CacheOf(object).text;
        shape.Update(object);
        if (shape.runs.empty() || shape.transparent || !view.Shows(shape))
            return;
        AddMasksFor(text.Stencil());
        const TextLook& look = text.Look();
        DrawState drawn;
        drawn.depth = seen.depth ? DrawState::Depth::Cover : DrawState::Depth::Off;
        drawn.stencil = text.Stencil();
        if (drawn.stencil.compare != Compare::Always)
            drawn.maskScope = object.MaskScope();
        // An outline needs both alpha and width to show. All runs of this part are added before
        // the first face.
        if (look.underlay.a > 0 || (look.outline.a > 0 && look.outlineWidth > 0))
            AddLetters(seen, shape, drawn, LetterPart::Below);
        AddLetters(seen, shape, drawn, LetterPart::Face);
        ++counts.objects;
    }

    enum class LetterPart : std::uint8_t { Face, Below }; // see Letter in the shader
    void AddLetters(const Seen& seen, const DrawnText& shape, const DrawState& drawn, LetterPart part)
    {
        const GlyphMesh& text = *seen.object->Text();
        const TextLook& look = text.Look();
        for (const DrawnText::Run& run : shape.runs) {
            FieldTexture& page = *text.Pages()[run.page];
            const float width = float(page.Width()), height = float(page.Height());
            // The shader multiplies this by half a pixel's step in texture coordinates to get its
            // ramp. A page of 1024 x 1024 with spread 8 gives 1024 / 16 = 64, so at one texel per
            // pixel the ramp is 0.5 / 1024 * 64 = 1/32.
            const float texels = std::sqrt(width * height) / (2 * page.Spread());
            const base::Vector2 shift = look.underlayOffset * (page.Spread() * TextLook::FarthestUnderlay);
            // The last letter value is 0 for faces, on which the shader returns early and ignores
            // outline and underlay.
            LookValues values{{}, {look.dilation + run.weight, look.outlineWidth, texels, 0}, {}, {}};
            if (part == LetterPart::Below)
                values = {{look.outline.r, look.outline.g, look.outline.b, look.outlineWidth > 0 ? look.outline.a : 0},
                    {look.dilation + run.weight, look.outlineWidth, texels, 1},
                    {look.underlay.r, look.underlay.g, look.underlay.b, look.underlay.a},
                    {shift.x / width, shift.y / height, look.underlayDilation + run.weight, look.underlaySoftness}};
            const std::uint32_t index = batches.AddLook(values);
            const std::uint32_t features
                = Programs::Letters | (look.underlay.a > 0 ? std::uint32_t(Programs::Underlay) : 0u);
            Append(batches.Continue(&page, features, drawn), shape, run.firstQuad * 4, run.quads * 4, seen,
                index << Vertex::LookShift);
        }
    }

    // Adds vertices, from the given first one on, to the run and the shared stream. A shape with
    // indices has to be passed whole, since they are all copied.
    void Append(Batches::Run& run, const DrawnShape& shape, std::size_t first, std::size_t count, const Seen& seen,
        std::uint32_t mode)
    {
        const std::size_t indexCount = shape.indices.empty() ? count / 4 * 6 : shape.indices.size();
        run.indexCount += std::uint32_t(indexCount);
        run.pixels += view.Pixels(shape);
        counts.triangles += int(indexCount / 3);
        if (!Device::Current())
            return;
        std::vector<Vertex>& vertices = batches.stream.vertices;
        std::vector<std::uint32_t>& indices = batches.stream.indices;
        const std::uint32_t start(vertices.size());
        vertices.insert(vertices.end(), shape.vertices.begin() + std::ptrdiff_t(first),
            shape.vertices.begin() + std::ptrdiff_t(first + count));
        const float depth = DepthOf(seen.object->SortKey());
        for (std::size_t i = start; i < vertices.size(); ++i) {
            vertices[i].depth = depth;
            vertices[i].mode |= mode;
        }
        // The two triangles of a quad share the diagonal from corner 1 to corner 3. A shape's own
        // indices count from its first vertex, so start moves them: 2 becomes 102 if 100 vertices
        // came before.
        if (shape.indices.empty())
            for (std::uint32_t q = start; q < vertices.size(); q += 4)
                indices.insert(indices.end(), {q, q + 3, q + 1, q + 3, q + 2, q + 1});
        else
            for (const std::uint32_t index : shape.indices)
                indices.push_back(start + index);
    }

    Batches& batches;
    const View& view;
    std::vector<Seen> masks; // not added yet
};

// Only sprites that must not cover others of their sort key need the depth buffer, together with these others.
void FindDepth(std::vector<Seen>& all)
{
    // Expects equal sort keys side by side. Keys 5, 5, 7 with noOverwrite on the second give depth
    // to the first two only.
    for (std::size_t i = 0; i < all.size();) {
        std::size_t end = i;
        bool any = false;
        for (; end < all.size() && all[end].object->SortKey() == all[i].object->SortKey(); ++end)
            any |= !all[end].isText && all[end].object->GetMaterial()->GetState().noOverwrite;
        for (; i < end; ++i)
            all[i].depth = any;
    }
}

}

DrawCache& Renderer::CacheOf(SceneObject& object)
{
    if (!object.cache)
        object.cache = std::make_unique<DrawCache>();
    return *object.cache;
}

const Renderer::Counts& Renderer::GetCounts()
{
    return counts;
}

Renderer::Counts Renderer::TakeCounts()
{
    return std::exchange(counts, {});
}

void Renderer::Blitted()
{
    ++counts.blits;
}

void Renderer::Render(Camera2D& camera)
{
    ++counts.cameras;
    static std::vector<Seen> seen;
    seen.clear();
    bool anyDepth = false;
    const View view(camera);
    std::size_t covered = 0; // how many drawables are hidden behind one that covers the whole screen
    for (SceneObject* object : Scene::InDrawOrder(camera.subject)) {
        if (!(camera.layers >> object->Layer() & 1)
            || !(std::abs(object->World().m[2][3] - camera.position.z) <= Camera2D::Reach))
            continue;
        const Material* material = object->GetMaterial();
        if (object->GetMesh() && object->MeshVisible() && material && !material->HasLostTexture()) {
            seen.push_back({object, false, false});
            anyDepth |= material->GetState().noOverwrite;
            // Index of the covering drawable itself, which must still be drawn; a later one takes
            // over from an earlier one.
            if (CoversAll(*object, view))
                covered = seen.size() - 1;
        }
        // Comes after the object's mesh, so that its text lies on top.
        if (object->Text())
            seen.push_back({object, true, false});
    }
    if (anyDepth)
        FindDepth(seen);

    static Batches batches;
    batches.Clear();
    Picture2D picture(batches, view);
    for (std::size_t i = 0; i < seen.size(); ++i)
        if (i >= covered || IsMask(seen[i])) // what is in front may be masked, too
            picture.Add(seen[i]);

    // Software rendering reads all bound textures for every pixel, so there calls with several textures don't pay.
    const std::vector<Batches::Call>& calls = batches.Plan(Device::IsSoftware() ? 300 : 2'000'000);
    counts.drawCalls += int(calls.size());
    if (!Device::Current())
        return;

    // EnsureDepth may bind another framebuffer, so it comes before Begin.
    if (anyDepth && camera.target)
        camera.target->EnsureDepth();
    Paint::Begin(camera.target, camera.clear, camera.background);
    // Returns only after Begin, so that Begin also runs for an empty view.
    if (calls.empty())
        return;
    const auto forTextures = [&calls](void (*act)(Texture&)) {
        for (const Batches::Call& call : calls)
            for (Texture* texture : std::span(call.textures).first(std::size_t(call.textureCount)))
                if (texture)
                    act(*texture);
    };
    forTextures([](Texture& texture) { texture.ReadAhead(); });
    forTextures([](Texture& texture) { texture.Handle(); }); // upload changes before anything is bound
    batches.stream.Send();
    const std::array<float, 4> place{view.scale[0], view.scale[1], view.offset[0], view.offset[1]};
    Masks masks(batches, place, camera.target, camera.stencil);
    // Mask calls aren't drawn here but collected for the calls after them, so the order counts. A
    // call for which Find gives nothing is left out.
    for (const Batches::Call& call : calls)
        if (call.state.isMask)
            masks.Add(call);
        else if (const std::optional<MaskCover> mask = masks.Find(call))
            Paint::Draw(batches, call, place, *mask);
}

}
