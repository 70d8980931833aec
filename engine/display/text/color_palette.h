#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

// A group of similar colours of a picture, with their average.
struct ColorPaletteColor {
    base::Color AverageColor;
    std::int32_t Count = 1; // of pixels

    float GetDistance(const base::Color& color) const;
    // -1 ignores a component.
    float GetHSVDistance(float hue, float saturation, float value) const;
    void AddColor(const base::Color& color, std::int32_t count);
};

// The main colours of a picture, most frequent first, for matching backgrounds.
class ColorPalette : public base::Object
{
public:
    // Uses opaque pixels only. Colours closer than the threshold are merged; groups that move closer by averaging are
    // merged in `reductionPasses`. Further calls add to the result.
    void FindColors(Drawable& node, float newDistanceThreshold, std::int32_t reductionPasses);
    void FindColors(platform::Texture2D& texture, float newDistanceThreshold, std::int32_t reductionPasses);
    void ReduceColors();

    std::span<const ColorPaletteColor> Colors() const { return colors; }
    base::Color MostCommonColor() const { return colors.empty() ? base::Color::White : colors[0].AverageColor; }
    // The brightest of the first `number` colours; white if there are none.
    base::Color GetBrightest(std::int32_t number) const;
    base::Color GetColorful(std::int32_t number) const;

    static base::Color GetComplimentry(const base::Color& color);
    static base::Color GetRotatedColor(const base::Color& color, float amount); // 1 is a full turn

    Drawable& GetDebugView(); // created on first use

private:
    template <class Distance>
    base::Color Nearest(std::int32_t number, const Distance& distance) const;
    static void AddTo(std::vector<ColorPaletteColor>& colors, const ColorPaletteColor& color, float threshold);

    float distanceThreshold = 0.12f;
    std::vector<ColorPaletteColor> colors;
    base::Weak<platform::Texture2D> lastTexture; // for the debug view, which keeps it
    base::Ref<Drawable> debug;
};

}
