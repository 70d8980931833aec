#pragma once

#include "engine/display/node/drawable.h"
#include "platform/graphics/texture_2d.h"

namespace engine
{

// Similar colours of a picture, with their average.
struct ColorPaletteColor {
    base::Color AverageColor;
    std::int32_t Count = 1; // of pixels

    float GetDistance(const base::Color& color) const;
    // -1 leaves a component out.
    float GetHSVDistance(float hue, float saturation, float value) const;
    void AddColor(const base::Color& color, std::int32_t count);
};

// The main colours of a picture, the most frequent first, for backgrounds that go with it.
class ColorPalette : public base::Object
{
public:
    // Only opaque pixels count. Colours nearer than the threshold become one; what else comes near only by averaging is
    // joined in `reductionPasses`. Searching again adds to what is there.
    void FindColors(Drawable& node, float newDistanceThreshold, std::int32_t reductionPasses);
    void FindColors(platform::Texture2D& texture, float newDistanceThreshold, std::int32_t reductionPasses);
    void ReduceColors();

    std::span<const ColorPaletteColor> Colors() const { return colors; }
    base::Color MostCommonColor() const { return colors.empty() ? base::Color::White : colors[0].AverageColor; }
    // Of the first so many; white when there are none.
    base::Color GetBrightest(std::int32_t number) const;
    base::Color GetColorful(std::int32_t number) const;

    static base::Color GetComplimentry(const base::Color& color);
    static base::Color GetRotatedColor(const base::Color& color, float amount); // 1 is the whole circle

    Drawable& GetDebugView(); // made once

private:
    template <class Distance>
    base::Color Nearest(std::int32_t number, const Distance& distance) const;
    static void AddTo(std::vector<ColorPaletteColor>& colors, const ColorPaletteColor& color, float threshold);

    float distanceThreshold = 0.12f;
    std::vector<ColorPaletteColor> colors;
    base::Ref<platform::Texture2D> lastTexture;
    base::Ref<Drawable> debug;
};

}
