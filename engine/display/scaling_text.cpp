/*
 * Keeps a text with its font family, alignment and layout limits, and hands them to an inner node
 * that does the drawing. The setters store values and end in TrySetText, which waits for a font
 * list and a layout and then fits a box, fits a number of lines, or shows the text at its own
 * size. Text and layout may therefore arrive in either order. Switching to another effect lays the
 * text out again as well.
 */
#include "engine/display/scaling_text.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/text/tmp_text.h"

namespace engine
{

ScalingText::ScalingText(Effect effect, const base::Color& effectColor) : inner(base::New<Drawable>())
{
    addChild(inner);
    if (effect == Effect::Outline)
        SetOutline(effectColor);
    else if (effect == Effect::DropShadow)
        SetShadow(effectColor);
}

void ScalingText::SetNormal()
{
    inner->tmpText().RemoveTextEffect();
    Use(Effect::None, chopsPlainText);
}

void ScalingText::SetShadow(const base::Color& tint)
{
    inner->tmpText().SetDropShadow(tint, {0.5f, 0.5f});
    Use(Effect::DropShadow, true);
}

void ScalingText::SetOutline(const base::Color& tint)
{
    inner->tmpText().SetOutline(tint, TMPText::ConvertToTMPOutlineThickness(1));
    Use(Effect::Outline, true);
}

// The chop setting goes in first, because TrySetText lays out with it. A new tint for the same
// effect causes no new layout.
void ScalingText::Use(Effect wanted, bool chops)
{
    inner->tmpText().ChopWords = chops;
    if (std::exchange(effect, wanted) != wanted)
        TrySetText();
}

void ScalingText::RemoveShadow()
{
    if (effect == Effect::DropShadow)
        SetNormal();
}

void ScalingText::RemoveOutline()
{
    if (effect == Effect::Outline)
        SetNormal();
}

// While an effect is on, the choice reaches only the inner node and isn't kept for plain text.
void ScalingText::SetChopWords(bool chop)
{
    inner->tmpText().ChopWords = chop;
    if (effect == Effect::None)
        chopsPlainText = chop;
}

bool ScalingText::SetText(
    std::string_view text, std::string_view newFont, std::string_view newAlign, float spacing, bool forceUpdate)
{
    const bool sameFont = newFont.empty() || newFont == font, sameAlign = newAlign.empty() || newAlign == align;
    if (!forceUpdate && text == str && sameFont && sameAlign && spacing == lineSpacing)
        return false;
    str = std::string(text);
    if (!sameFont) {
        font = std::string(newFont);
        fontList = Utils::GetFontList(font);
    }
    if (!sameAlign)
        align = std::string(newAlign);
    lineSpacing = spacing;
    TrySetText();
    return true;
}

void ScalingText::SetFont(std::string_view newFont, bool resetText)
{
    fontList = Utils::GetFontList(newFont);
    if (resetText)
        SetText(std::string(str), newFont, {}, lineSpacing, true);
}

void ScalingText::LayoutSize(float newWidth, float newHeight, std::string_view newAlign)
{
    const bool sameAlign = newAlign.empty() || newAlign == align;
    if (newWidth == width && newHeight == height && sameAlign)
        return;
    width = newWidth;
    height = newHeight;
    if (!sameAlign)
        align = std::string(newAlign);
    TrySetText();
}

void ScalingText::LayoutLine(float newWidth, float newScale, std::int32_t newLines, std::string_view newAlign)
{
    const bool sameAlign = newAlign.empty() || newAlign == align;
    if (newWidth == width && newScale == scale && newLines == lines && sameAlign)
        return;
    width = newWidth;
    scale = newScale;
    lines = newLines;
    if (!sameAlign)
        align = std::string(newAlign);
    TrySetText();
}

void ScalingText::TrySetText(bool force)
{
    // Only a forced call goes on without a size, and it then reaches the last branch.
    if (fontList.empty() || (width == 0 && height == 0 && scale == 0 && !force))
        return;
    inner->SetTextAreaWidth(width > 0 ? width : 300);
    // A box height wins over a line scale when both are set.
    if (height > 0)
        inner->SetText(str, std::nullopt, height, fontList, align, lineSpacing);
    else if (scale > 0)
        FitLines();
    else {
        inner->SetScale(1); // the text before may have been too large for its box
        inner->SetText(str, font, align, lineSpacing);
    }
    LastSetTextHadToSplitWord = inner->LastSetTextHadToSplitWord;
    OnTextSet(*this);
}

void ScalingText::FitLines()
{
    const float lineHeight = float(Utils::GetFontLineHeight(font)), wanted = scale * lineHeight;
    if (lines == 1) {
        // The slash finds the font for a single line of the wanted height. The text then gets that
        // font, and is fitted from the whole list only if it wraps.
        inner->SetText("/", std::nullopt, wanted, fontList, align, lineSpacing);
        // The name is copied, since Font() refers to a string of the node that is being changed.
        inner->SetText(str, std::string(inner->Font()), align, lineSpacing);
        if (inner->NumTextLines() > 1)
            inner->SetText(str, std::nullopt, wanted, fontList, align, lineSpacing);
    } else if (lines > 1) {
        // Lay it out unscaled first, to find the number of lines.
        inner->SetTextAreaWidth(width / scale);
        // With line height 40, width 200, scale 0.5 and 3 lines, the trial area is 400 by 120. If
        // the text takes 2 lines, the final height is 20 * 2 = 40, with the list for the font
        // found here.
        inner->SetText(str, std::nullopt, lineHeight * float(lines), fontList, align, lineSpacing);
        inner->SetTextAreaWidth(width);
        const std::vector<std::string> smaller = Utils::GetFontList(inner->Font());
        inner->SetText(
            str, std::nullopt, wanted * float(std::min(lines, inner->NumTextLines())), smaller, align, lineSpacing);
    }
}

void ScalingText::ClearLayout()
{
    width = height = scale = 0;
    lines = 0;
    align = "left";
    lineSpacing = 1;
}

void ScalingText::Clear()
{
    SetTint(base::Color::White);
    SetPosition({0, 0});
    SetScale(1);
    OnTextSet = {};
    str.clear();
    font.clear();
    fontList.clear();
    ClearLayout();
    chopsPlainText = false;
    // Comes after the list is emptied, so that the change of effect doesn't lay out, and after
    // chopsPlainText, which it applies.
    SetNormal();
    inner->SetText("", "");
}

}
