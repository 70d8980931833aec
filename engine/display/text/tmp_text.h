#pragma once

#include "base/callback.h"
#include "engine/display/forward.h"
#include "engine/display/text/highlighted_text.h"
#include "platform/text/text_part.h"

namespace engine
{

// Draws the text of a display node, which creates it on first use. Measuring is immediate; letters are rendered when
// they are first drawn.
//
// Fonts are named by family and size: "Zhavarr22", "Verdana14". The area follows the text unless its width or height is
// set.
class TMPText : public base::Object
{
public:
    explicit TMPText(Drawable& parentDrawable);

    void SetText(const HighlightedText& text, std::string_view font, bool replaceMissing = false);
    void SetAlignment(std::string_view name); // "left", "center", "right", "left_middle", "right_middle"
    void SetLineSpacing(float factor); // 1 is normal

    float TextWidth();
    float TextHeight();
    std::int32_t NumTextLines();
    bool IsTextOverflowing();
    bool LastSetTextHadToSplitWord();
    base::Rect MeshBounds(); // y up
    float TextAreaWidth() const { return part->GetSettings().area.x; }
    void SetTextAreaWidth(float width);
    float TextAreaHeight() const { return part->GetSettings().area.y; }
    void SetTextAreaHeight(float height);

    // --- Looks

    void SetOutline(const base::Color& color, float thickness); // 0 … 1
    void SetDropShadow(const base::Color& color, base::Vector2 offset, float dilation = 0, float softness = 0.1f);
    void RemoveTextEffect();
    void SetFaceDilation(float dilation);
    const platform::TextLook& Look() const { return part->Look(); }
    // Clips the text to the rectangle (y down). The text may move within it.
    void SetClipRect(const base::Rect& rect, base::Vector2 softness = {});
    void RemoveClipRect();
    void SetOffset(base::Vector2 offset);

    // --- Layout

    bool ChopWords = false; // ends texts that don't fit with "..."
    void SetRichTextEnabled(bool enabled); // reads tags; texts with marked parts always do
    void SetWrapText(bool wrap) { part->Set(&platform::TextPart::Settings::wrap, wrap); }
    void SetAutoSizing(float leastSize, float mostSize); // uses the largest size that fits the area
    void SetSpacing(float lineAdjustment, float character, float paragraph); // in hundredths of the size

    // Called by the node when its colours, shades or masks change.
    void UpdateAppearance();

    static float ConvertToTMPOutlineThickness(float thickness) { return thickness * 0.25f; }
    static float ConvertToTMPDropShadowOffset(float offset) { return offset * 0.5f; }

private:
    void FitArea();
    void SetLook(const platform::TextLook& look);

    Drawable& parentDrawable;
    base::Ref<platform::TextPart> part;
    bool rich = false;
    bool hasMarks = false;
    bool customWidth = false;
    bool customHeight = false;
};

}
