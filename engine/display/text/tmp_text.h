#pragma once

#include "base/callback.h"
#include "engine/display/forward.h"
#include "engine/display/text/highlighted_text.h"
#include "platform/text/text_part.h"

namespace engine
{

// Draws the text of a display node, which makes it when it first has one. Texts measure themselves at once; their
// letters are made when they are first drawn.
//
// A font is named by its family and size: "Zhavarr22", "Verdana14". Unless somebody sets the area's width or height, it
// follows the text.
class TMPText : public base::Object
{
public:
    explicit TMPText(Drawable& parentDrawable);

    void SetText(const HighlightedText& text, std::string_view font, bool replaceMissing = false);
    void SetAlignment(
        std::string_view name); // "left", "center", "right", "left_middle", "right_middle", "center_middle"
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
    // Only what is inside is drawn; y down. The text may move beneath it.
    void SetClipRect(const base::Rect& rect, base::Vector2 softness = {});
    void RemoveClipRect();
    void SetOffset(base::Vector2 offset);

    // --- Layout

    bool ChopWords = false; // what doesn't fit ends with "..."
    void SetRichTextEnabled(bool rich) { part->Set(&platform::TextPart::Settings::rich, rich); }
    void SetWrapText(bool wrap) { part->Set(&platform::TextPart::Settings::wrap, wrap); }
    void SetAutoSizing(float leastSize, float mostSize); // the largest that fits the area
    void SetSpacing(float lineAdjustment, float character, float paragraph); // hundredths of the size

    // For the node: its colours, shades or masks have changed.
    void UpdateAppearance();

    // Of the language that is set, from now on.
    static void ReloadFonts();
    static float ConvertToTMPOutlineThickness(float thickness) { return thickness * 0.25f; }
    static float ConvertToTMPDropShadowOffset(float offset) { return offset * 0.5f; }

private:
    void FitArea();
    void SetLook(const platform::TextLook& look);

    Drawable& parentDrawable;
    base::Ref<platform::TextPart> part;
    bool customWidth = false;
    bool customHeight = false;
};

}
