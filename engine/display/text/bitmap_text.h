#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A text whose font is a graphic, such as large painted digits. What other texts can do with their fonts, areas and
// marked parts works here too.
class BitmapText : public Drawable
{
public:
    float TextAreaWidth() const override { return areaWidth; }
    void SetTextAreaWidth(float width) override;
    float TextAreaHeight() const override { return areaHeight; }
    void SetTextAreaHeight(float height) override { areaHeight = height; }
    float TextWidth() const override { return size.x * ScaleX(); }
    float TextHeight() const override { return size.y * ScaleY(); }
    std::int32_t NumTextLines() const override { return lines; }

protected:
    void ShowText(const HighlightedText& marked) override;

private:
    void FontLoaded(GraphicDef& font);

    float areaWidth = 800;
    float areaHeight = 300;
    base::Vector2 size;
    std::int32_t lines = 0;
    std::vector<base::Ref<Drawable>> pages; // one for each texture of the font
};

}
