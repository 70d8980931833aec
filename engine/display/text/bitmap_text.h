#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A text drawn with a graphical font, such as large painted digits. Supports the same layout and marked parts as other
// texts.
class BitmapText : public Drawable
{
public:
    // Colours a range of bytes of the shown text, until the text is set again.
    void ChangeTextRangeColor(std::size_t first, std::size_t end, const base::Color& color);

    // A key that is equal for texts that look the same, for caches.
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
        std::string text; // without marks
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

    TextInfo info; // of the shown text
    std::vector<Letter> letters;
    std::vector<base::Ref<Drawable>> morePages; // for further textures of the font; the node itself shows the first
    float areaHeight = 300;
    base::Vector2 size;
    std::int32_t lines = 0; // 0 while the font isn't loaded
};

}
