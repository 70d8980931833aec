/*
 * Works out which pixels of a drawing its masks let through, and renders that coverage into
 * textures when needed. A frame's masks are collected with their bounds; each search picks those
 * of the drawing's layer, then answers with no mask, a plain rectangle, a cached cover or a new
 * one. New covers are drawn through Paint, with a recursive search for masks that are masked
 * themselves. The surfaces and the cache are shared by all instances, so entries carry the number
 * of the instance that drew them.
 */
#include "platform/graphics/masks.h"

#include "base/small_list.h"
#include "platform/app/window.h"
#include "platform/graphics/device.h"
#include "platform/graphics/paint.h"
#include "platform/graphics/render_texture.h"

#include <epoxy/gl.h>

namespace platform
{

namespace
{

constexpr int samples = 4;

// A framebuffer with a red channel only. It grows, but never shrinks.
struct Surface {
    // 0 until Grow creates it, and again after Drop.
    GLuint framebuffer = 0;
    GLuint pixels = 0; // texture or renderbuffer
    int width = 0;
    int height = 0;
};

struct Cover {
    Surface surface;
    std::uint64_t picture = 0;
    std::vector<std::uint32_t> shapes; // the masks drawn into it, by their places in Masks::masks
    std::uint8_t layer = 0;
    std::uint8_t bits = 0;
    // The value of `uses` at the last search that chose this cover; the lowest one is replaced
    // first.
    std::uint64_t lastUse = 0;
    MaskCover result;
};

// Masks inside masks need several at a time; the rest are cached.
std::array<Cover, 8> covers;
// One multisampled surface serves all covers in turn. Its contents only matter until they are
// copied into a cover's texture.
Surface sampled;
std::uint64_t pictures = 0, uses = 0;

void Grow(Surface& surface, int width, int height, bool isTexture)
{
    if (surface.framebuffer && surface.width >= width && surface.height >= height)
        return;
    // Each side keeps its largest size: 100 x 20 followed by 50 x 60 gives 100 x 60. Growing
    // discards the old contents, so it must happen before drawing.
    surface.width = std::max(surface.width, width);
    surface.height = std::max(surface.height, height);
    if (!surface.framebuffer) {
        glGenFramebuffers(1, &surface.framebuffer);
        isTexture ? glGenTextures(1, &surface.pixels) : glGenRenderbuffers(1, &surface.pixels);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, surface.framebuffer);
    if (isTexture) {
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, surface.pixels);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, surface.width, surface.height, 0, GL_RED, GL_UNSIGNED_BYTE, nullptr);
        // OpenGL's default filter expects smaller levels and treats a texture without them as
        // incomplete, so both settings restrict it to the one level there is.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, surface.pixels, 0);
    } else {
        glBindRenderbuffer(GL_RENDERBUFFER, surface.pixels);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_R8, surface.width, surface.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, surface.pixels);
    }
}

}

Masks::Masks(const Batches& batches, const std::array<float, 4>& view, RenderTexture* target, std::uint8_t everywhere)
    : batches(batches),
      view(view),
      target(target),
      everywhere(everywhere),
      picture(++pictures)
{
}

// Keeps a pointer to the call, which must stay where it is as long as this object is used. A mask
// has to be added before the drawings that it masks are looked up.
void Masks::Add(const Batches::Call& mask)
{
    masks.push_back({&mask, BoundsOf(mask)});
}

std::optional<MaskCover> Masks::Find(const Batches::Call& drawn)
{
    const StencilState& masked = drawn.state.stencil;
    if (masked.compare == Compare::Always)
        return MaskCover();
    const bool cutout = masked.compare == Compare::NotEqual;
    const std::uint8_t bits = masked.readMask, layer = masked.reference & bits;
    // Answers for drawings that are covered entirely or not at all. Covered and not a cutout, or
    // uncovered and a cutout, is drawn without a mask; the other two cases are hidden.
    const auto whole = [&](bool covered) { return covered != cutout ? std::optional(MaskCover()) : std::nullopt; };
    if ((everywhere & bits) == layer)
        return whole(true);
    const auto isOfLayer = [&](const Mask& mask) {
        const DrawState& state = mask.call->state;
        return state.maskScope == drawn.state.maskScope && (state.stencil.writeMask & bits)
            && (state.stencil.reference & bits) == layer;
    };
    // An effect may move the corners of what is drawn.
    const bool mayLeaveOut = !drawn.effect && std::ranges::count_if(masks, isOfLayer) > 1;
    // With several masks in a layer, only those that meet the drawing are used, which keeps the
    // texture small. A lone mask is taken whole, so that one cover can serve everything it masks.
    const Bounds reach = mayLeaveOut ? BoundsOf(drawn) : WholeTarget();
    base::SmallList<std::uint32_t, 16> shapes; // places in `masks`
    Bounds bounds = reach;
    for (std::uint32_t i = 0; i < masks.size(); ++i)
        if (const Bounds& place = masks[i].place; isOfLayer(masks[i]) && place.Meets(reach)) {
            // The first mask replaces the starting bounds, and later ones extend them. Places are
            // added in rising order, which the search for a subset below relies on.
            bounds = shapes.IsEmpty() ? place : bounds.With(place);
            shapes.Add(i);
        }
    if (shapes.IsEmpty())
        return whole(false);

    ++uses;
    Cover* cover = &covers[0];
    for (Cover& known : covers) {
        // A cover with more masks than needed will do: the extra ones belong to the same layer but
        // don't reach this drawing. A cover with {2, 5, 7} serves a drawing that needs {2, 7}.
        // Unused covers have picture 0, which no instance has, as counting starts at 1.
        if (known.picture == picture && known.layer == layer && known.bits == bits
            && std::ranges::includes(known.shapes, shapes, std::less())) {
            known.lastUse = uses;
            MaskCover result = known.result;
            result.cutout = cutout;
            return result;
        }
        if (known.lastUse < cover->lastUse)
            cover = &known;
    }
    if (shapes.Count() == 1 && IsBox(*masks[shapes[0]].call)) // the common case needs no texture of its own
        return MaskCover{Device::White(), bounds.left, bounds.bottom, bounds.right - bounds.left,
            bounds.top - bounds.bottom, cutout};
    const Area area{int(std::floor(bounds.left)), int(std::floor(bounds.bottom)), int(std::ceil(bounds.right)),
        int(std::ceil(bounds.top))};
    const int width = area.right - area.left, height = area.top - area.bottom;
    // The cover is claimed before the nested searches below. As the most recently used one, it is
    // the last that they would replace.
    cover->picture = picture;
    cover->layer = layer;
    cover->bits = bits;
    cover->shapes.assign(shapes.begin(), shapes.end());
    cover->lastUse = uses;

    std::vector<std::optional<MaskCover>> around; // the masks that this mask is masked by
    // These searches may render covers of their own into `sampled`, so all of them must finish
    // before this mask starts to draw there.
    for (const std::uint32_t shape : shapes)
        around.push_back(Find(*masks[shape].call));
    Grow(sampled, width, height, false);
    Grow(cover->surface, width, height, true);
    Device::Bind(target); // ends what is being drawn
    glBindFramebuffer(GL_FRAMEBUFFER, sampled.framebuffer);
    // Moves the area's bottom left corner to pixel 0, 0 while keeping the scale of the target. If
    // the area starts at x = 100, what would be at pixel 130 of the target lands at 30.
    glViewport(-area.left, -area.bottom, target ? target->Width() : Window::Width(),
        target ? target->Height() : Window::Height());
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    // Overlapping masks keep the strongest coverage instead of adding up: 0.25 over 0.5 stays 0.5.
    glBlendEquation(GL_MAX);
    for (std::size_t i = 0; i < shapes.Count(); ++i)
        if (std::optional<MaskCover>& outer = around[i]) {
            // The outer mask's area has to move by the same distance as the viewport. Masks that
            // are hidden themselves have no value here and add nothing.
            outer->x -= float(area.left);
            outer->y -= float(area.bottom);
            Paint::Draw(batches, *masks[shapes[i]].call, view, *outer);
        }
    // Paint doesn't set the blend equation, so ordinary drawings would go on with the maximum if
    // this were left out.
    glBlendEquation(GL_FUNC_ADD);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, cover->surface.framebuffer);
    // Averages the samples of each pixel into the texture. `sampled` is still bound for reading,
    // because only the drawing side was changed.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    Device::Bind(target);
    // Stored without the cutout flag, since normal and cutout drawings share a cover; each search
    // sets the flag in its own copy.
    cover->result = {cover->surface.pixels, float(area.left), float(area.bottom), float(width), float(height), false};
    MaskCover result = cover->result;
    result.cutout = cutout;
    return result;
}

bool Masks::Bounds::Meets(const Bounds& other) const
{
    return left < other.right && right > other.left && bottom < other.top && top > other.bottom;
}

Masks::Bounds Masks::Bounds::With(const Bounds& other) const
{
    return {std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
        std::max(top, other.top)};
}

Masks::Bounds Masks::WholeTarget() const
{
    return {
        0, 0, float(target ? target->Width() : Window::Width()), float(target ? target->Height() : Window::Height())};
}

Masks::Bounds Masks::BoundsOf(const Batches::Call& shape) const
{
    const Bounds whole = WholeTarget();
    // Starts inside out, so that the first corner sets the bounds. Shapes without indices or
    // wholly off the target end up with no width or height, and Meets rejects them.
    Bounds all{whole.right, whole.top, 0, 0};
    for (std::uint32_t i = shape.firstIndex; i < shape.firstIndex + shape.indexCount; ++i) {
        const Vertex& corner = batches.stream.vertices[batches.stream.indices[i]];
        // The view scales and shifts a corner to the range -1 to 1, which is then stretched over
        // the target: 0.5 on a target 800 wide is pixel (0.5 + 1) / 2 * 800 = 600.
        const float x = (corner.x * view[0] + view[2] + 1) / 2 * whole.right;
        const float y = (corner.y * view[1] + view[3] + 1) / 2 * whole.top;
        all = all.With({x, y, x, y});
    }
    return {std::max(all.left, 0.f), std::max(all.bottom, 0.f), std::min(all.right, whole.right),
        std::min(all.top, whole.top)};
}

bool Masks::IsBox(const Batches::Call& mask) const
{
    // A textured mask may have holes, and one that is masked itself may be partly hidden; bounds
    // alone can't describe either.
    if (mask.indexCount != 6 || mask.textures[0] || mask.state.stencil.compare != Compare::Always)
        return false;
    const auto corner = [&](std::uint32_t i) -> const Vertex& {
        return batches.stream.vertices[batches.stream.indices[mask.firstIndex + i]];
    };
    float left = corner(0).x, right = left, bottom = corner(0).y, top = bottom;
    for (std::uint32_t i = 1; i < 6; ++i) {
        left = std::min(left, corner(i).x);
        right = std::max(right, corner(i).x);
        bottom = std::min(bottom, corner(i).y);
        top = std::max(top, corner(i).y);
    }
    // In an upright box, every corner lies on an outer edge in both directions. The comparison is
    // exact because the edges were taken from these same corners.
    for (std::uint32_t i = 0; i < 6; ++i)
        if ((corner(i).x != left && corner(i).x != right) || (corner(i).y != bottom && corner(i).y != top))
            return false; // turned
    return true;
}

// Resetting the entries also clears their picture numbers and handles, so no later search finds a
// deleted texture and Grow creates the surfaces anew.
void Masks::Drop()
{
    for (Cover& cover : covers) {
        glDeleteFramebuffers(1, &cover.surface.framebuffer);
        glDeleteTextures(1, &cover.surface.pixels);
        cover = {};
    }
    glDeleteFramebuffers(1, &sampled.framebuffer);
    glDeleteRenderbuffers(1, &sampled.pixels);
    sampled = {};
}

}
