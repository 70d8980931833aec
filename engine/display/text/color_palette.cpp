/*
 * Sorts the opaque pixels of a picture into groups of similar colours, each with a running average
 * and a count. FindColors adds pixel after pixel, lets ReduceColors merge groups whose averages
 * have drifted together, and finally orders them by count. The queries rely on this order, since
 * they look at the first groups only, and give white before any colours are found. The debug view
 * draws the picture beside its groups.
 */
#include "engine/display/text/color_palette.h"

#include "base/text.h"
#include "engine/display/effects/filter_colorize.h"
#include "engine/display/render_to_texture_utils.h"
#include "engine/display/sprite/simple_sprite.h"
#include "platform/graphics/graphics.h"

namespace engine
{

using base::Color;
using base::New;

float ColorPaletteColor::GetDistance(const Color& color) const
{
    // Alpha counts like the other components, so equal colours of different opacity are apart.
    const Color& c = AverageColor;
    const float r = c.r - color.r, g = c.g - color.g, b = c.b - color.b, a = c.a - color.a;
    return std::sqrt(r * r + g * g + b * b + a * a);
}

float ColorPaletteColor::GetHSVDistance(float hue, float saturation, float value) const
{
    const Color::Hsv own = AverageColor.ToHsv();
    // An ignored component adds 0, whatever the colour has there.
    const auto square = [](float is, float wanted) { return wanted == -1 ? 0 : (is - wanted) * (is - wanted); };
    return std::sqrt(square(own.h, hue) + square(own.s, saturation) + square(own.v, value));
}

void ColorPaletteColor::AddColor(const Color& color, std::int32_t count)
{
    // The total must grow before the share is taken. A group of 3 at 0.2 that gets one pixel of
    // 0.6 has share 1/4 and moves to 0.3.
    Count += count;
    const float share = float(count) / float(Count);
    AverageColor = color * share + AverageColor * (1 - share);
}

void ColorPalette::FindColors(Drawable& node, float newDistanceThreshold, std::int32_t reductionPasses)
{
    // At a quarter of the size there are far fewer pixels to compare; the counts refer to this
    // smaller picture.
    FindColors(*RenderToTextureUtils::RenderToTextureScaled(node, 0.25f), newDistanceThreshold, reductionPasses);
}

void ColorPalette::FindColors(platform::Texture2D& texture, float newDistanceThreshold, std::int32_t reductionPasses)
{
    // A weak reference, so the debug view can show the picture only if the texture still exists by
    // then.
    lastTexture = &texture;
    distanceThreshold = newDistanceThreshold;
    for (const base::Color32& pixel : texture.GetPicture().pixels)
        if (pixel.a == 255)
            AddTo(colors, {pixel.ToColor()}, distanceThreshold);
    for (std::int32_t i = 0; i < reductionPasses; ++i)
        ReduceColors();
    // Must follow the passes, which change the counts. Groups with equal counts keep the order in
    // which they were found.
    std::stable_sort(colors.begin(), colors.end(), [](const auto& a, const auto& b) { return a.Count > b.Count; });
}

void ColorPalette::ReduceColors()
{
    // Puts whole groups through the same merging, weighted by their counts. This can upset the
    // order by count, which FindColors restores by sorting.
    std::vector<ColorPaletteColor> fewer;
    for (const ColorPaletteColor& color : colors)
        AddTo(fewer, color, distanceThreshold);
    colors = std::move(fewer);
}

// To the last one that is near enough.
void ColorPalette::AddTo(std::vector<ColorPaletteColor>& colors, const ColorPaletteColor& color, float threshold)
{
    // Takes the first match from the back, not the nearest group, so the result depends on the
    // order of the pixels. A distance equal to the threshold starts a new group; with threshold 0
    // even identical pixels stay apart.
    const auto near = std::find_if(colors.rbegin(), colors.rend(),
        [&](const ColorPaletteColor& known) { return known.GetDistance(color.AverageColor) < threshold; });
    if (near == colors.rend())
        colors.push_back(color);
    else
        near->AddColor(color.AverageColor, color.Count);
}

// A negative number looks at no colours and a large one at all. Of equally near colours the more
// frequent wins, as it comes first.
template <class Distance>
Color ColorPalette::Nearest(std::int32_t number, const Distance& distance) const
{
    const auto end = colors.begin() + std::clamp<std::ptrdiff_t>(number, 0, std::ssize(colors));
    const auto nearest = std::min_element(
        colors.begin(), end, [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
    return nearest == end ? Color::White : nearest->AverageColor;
}

Color ColorPalette::GetBrightest(std::int32_t number) const
{
    return Nearest(number, [](const ColorPaletteColor& color) { return color.GetDistance(Color::White); });
}

Color ColorPalette::GetColorful(std::int32_t number) const
{
    // Wants full saturation and value, whatever the hue.
    return Nearest(number, [](const ColorPaletteColor& color) { return color.GetHSVDistance(-1, 1, 1); });
}

Color ColorPalette::GetComplimentry(const Color& color)
{
    const float hue = color.ToHsv().h;
    // Half a turn in the direction that keeps the hue between 0 and 1: 0.3 becomes 0.8, and 0.7
    // becomes 0.2.
    return GetRotatedColor(color, hue < 0.5f ? 0.5f : -0.5f);
}

Color ColorPalette::GetRotatedColor(const Color& color, float amount)
{
    const Color::Hsv hsv = color.ToHsv();
    return Color::FromHsv({hsv.h + amount, hsv.s, hsv.v});
}

Drawable& ColorPalette::GetDebugView()
{
    // Built once: colours found later don't change an existing view.
    if (debug)
        return *debug;
    debug = New<Drawable>();
    const auto add = [&](float x, float y) -> Drawable& {
        const auto node = New<Drawable>();
        node->SetPosition({x, y});
        debug->addChild(node);
        return *node;
    };
    float x = 0, y = 0;
    if (lastTexture) {
        // The top edge has v 1, as v counts upwards.
        const base::Rect whole{0, 1, 1, 1};
        const base::Rect size{0, 0, float(lastTexture->Width()), float(lastTexture->Height())};
        if (!colors.empty()) {
            const Color ground = GetComplimentry(colors[0].AverageColor);
            add(0, 0).Sprite().SetAsBox(
                lastTexture->Width(), lastTexture->Height(), ground, GetRotatedColor(ground, 0.1f));
            // A copy, so the filter and the blur leave the shown texture as it is.
            platform::Picture glow = lastTexture->GetPicture();
            New<FilterColorize>()->ApplyFilter(glow);
            platform::Graphics::Blur(glow, 25);
            Drawable& light = add(0, 0);
            light.Sprite().SetSimpleBox(size, New<platform::Texture2D>(std::move(glow)), whole);
            light.SetAdditive(true);
            light.SetAlpha(0.7f);
        }
        add(0, 0).Sprite().SetSimpleBox(size, lastTexture.Get(), whole);
        x = size.width + 3;
    }
    for (std::size_t i = 0; i < std::min<std::size_t>(colors.size(), 12); ++i) {
        const Color& color = colors[i].AverageColor;
        add(x, y).Sprite().SetAsBox(48, 48, color, GetRotatedColor(color, 0.05f));
        add(x + 3, y + 3).SetText(base::Concat(colors[i].Count, " "), "Verdana12");
        // Rows are 50 apart, and the one at 250 is the last, so a column holds six groups and the
        // twelve fill two.
        const bool full = y > 238;
        x += full ? 50 : 0;
        y = full ? 0 : y + 50;
    }
    return *debug;
}

}
