#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A text whose font is a graphic, such as large painted digits. What other texts can do with their fonts, areas and
// marked parts works here too.
class BitmapText : public Drawable
{
public:
    // Colours a part of the text, in bytes of what is shown, until it is set again.
    void ChangeTextRangeColor(std::size_t first, std::size_t end, const base::Color& color);

    // The same for texts that look the same, for whoever keeps pictures of them.
    static std::string GetTextKey(std::string_view text, std::string_view font, std::string_view align,
        float lineSpacing, float areaWidth, float areaHeight);

    float TextAreaWidth() const override { return info.areaWidth; }
    void SetTextAreaWidth(float width) override;
    float TextAreaHeight() const override { return areaHeight; }
    void SetTextAreaHeight(float height) override { areaHeight = height; }
    float TextWidth() const override { return size.x * ScaleX(); }
    float TextHeight() const override { return size.y * ScaleY(); }
    std::int32_t NumTextLines() const override { return lines; }

protected:
    bool ShowText(const HighlightedText& marked, bool forceUpdate) override;

private:
    void FontLoaded(GraphicDef& font);
    void LayOut();
    SimpleSprite& PageSprite(std::size_t page) const;
    void ColorRange(std::size_t first, std::size_t end, const base::Color& color);

    struct TextInfo {
        std::string text; // without its marks
        std::string font;
        std::string align;
        float lineSpacing = 1;
        float areaWidth = 800;
        friend bool operator==(const TextInfo&, const TextInfo&) = default;
    };
    struct Letter {
        std::size_t at; // in the text
        std::size_t page;
        std::int32_t quad; // on its page
    };

    TextInfo info; // of what is shown
    std::vector<Letter> letters;
    std::vector<base::Ref<Drawable>> morePages; // for the font's further textures; the first one is on the node itself
    float areaHeight = 300;
    base::Vector2 size;
    std::int32_t lines = 0; // none while the font isn't there
};

}
