#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// Shows a graphic centred in a box, as large as fits without distortion. It is never enlarged unless `allowUpScale`
// permits it. The whole box reacts to the pointer.
class UniformScaledGraphic : public Drawable
{
public:
    UniformScaledGraphic() : UniformScaledGraphic(128, 128) { }
    UniformScaledGraphic(float width, float height, float allowUpScale = 1);
    UniformScaledGraphic(std::string_view graphic, float width, float height, float allowUpScale = 1);

    void SetGraphicByName(std::string_view graphic, std::int32_t frame = 1); // an empty name shows nothing
    void SetGraphicByID(std::int32_t id, std::int32_t frame = 1); // ids of 0 and less are ignored
    void Clear();

    enum class Placing : std::uint8_t { Rounded, Exact };
    virtual void SetSize(float width, float height, float allowUpScale = 1, Placing placing = Placing::Rounded);
    // The other side is set by the picture's proportions, at once or when it has loaded.
    void SetWidth(float width) override { SetWidth(width, 1); }
    void SetWidth(float width, float allowUpScale, Placing placing = Placing::Rounded);
    void SetHeight(float height) override { SetHeight(height, 1); }
    void SetHeight(float height, float allowUpScale, Placing placing = Placing::Rounded);
    float MaxWidth() const { return maxWidth; }
    void SetMaxWidth(float width) { SetSize(width, maxHeight); }
    float MaxHeight() const { return maxHeight; }
    void SetMaxHeight(float height) { SetSize(maxWidth, height); }

    Drawable& Contents();
    void ContentsUpdated(); // call it after changing the contents

    void AddDebugRegion(); // makes the box visible

private:
    void Show(GraphicDef* graphic, std::int32_t wantedFrame);
    void GraphicLoaded();
    void Measure();
    bool CanFit();

    base::Ref<Drawable> contents;
    base::Rect bounds; // unscaled bounds of the contents
    base::Callback<void()> fitLater; // runs when the contents can be measured
    float allowUpScale = 1;
    float maxWidth = 128;
    float maxHeight = 128;
    std::int32_t frame = 1;
    base::Ref<Drawable> debug;
};

}
