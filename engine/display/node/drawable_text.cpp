/*
 * Gives a node its text. The wanted text, font, alignment, spacing and highlight colours live in a
 * request made on first need, and SetText hands them through ShowText to a TMPText, also made on
 * first need, which lays them out. The fitting functions call SetText repeatedly and read back the
 * height, the line count or the split-word flag to choose a font, a spacing, a shorter text or a
 * scale. Highlight colours must be in the request before SetText runs, because it reads them from
 * there.
 */
#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/display/text/highlighted_text.h"
#include "engine/display/text/tmp_text.h"
#include "platform/text/markup.h"

namespace engine
{

// The last text set on the node.
struct Drawable::TextRequest : base::Object {
    std::string text;
    std::string font;
    std::string align = "left";
    float spacing = 1;
    std::vector<base::Color> highlights; // colours of marked parts without their own

    static const TextRequest& None()
    {
        static const TextRequest none;
        return none;
    }
};

Drawable::TextRequest& Drawable::Request()
{
    if (!request)
        request = base::New<TextRequest>();
    return *request;
}

// A new text object has no place yet, so creating it marks the transform dirty for the next
// MatchPosition.
TMPText& Drawable::tmpText()
{
    if (!text) {
        text = base::New<TMPText>(*this);
        dirtyTransform = true;
        OrderChanged();
    }
    return *text;
}

const std::string& Drawable::Text() const
{
    return request ? request->text : TextRequest::None().text;
}

const std::string& Drawable::Font() const
{
    return request ? request->font : TextRequest::None().font;
}

const std::string& Drawable::Alignment() const
{
    return request ? request->align : TextRequest::None().align;
}

float Drawable::LineSpacing() const
{
    return request ? request->spacing : 1;
}

bool Drawable::SetText(
    std::string_view wanted, std::string_view font, std::string_view align, float spacing, bool forceUpdate)
{
    TextRequest& asked = Request();
    if (asked.text != wanted)
        asked.text = std::string(wanted); // a copy, since `wanted` may be a part of the old text
    // The temporary string is complete before the old one is replaced, so a caller may pass a view
    // of the node's own current font; the same goes for the alignment.
    asked.font = std::string(font);
    asked.align = std::string(align);
    asked.spacing = spacing;
    return ShowText(HighlightedText(asked.text, asked.highlights), forceUpdate);
}

// Alignment, spacing and font come from the request, so it must be current before this call.
bool Drawable::ShowText(const HighlightedText& marked, bool)
{
    TMPText& shown = tmpText();
    shown.SetAlignment(Alignment());
    shown.SetLineSpacing(LineSpacing());
    shown.SetText(marked, Font(), IsCheckedText);
    LastSetTextHadToSplitWord = shown.LastSetTextHadToSplitWord();
    return true;
}

// Stores no font, since ScaleTextToFit sets one for each attempt. The text is shown only if there
// is a font and a width or a height.
void Drawable::SetText(std::string_view wanted, std::optional<float> width, std::optional<float> height,
    FontChoices fonts, std::string_view align, float spacing, bool allowWordSplits)
{
    TextRequest& asked = Request();
    asked.text = std::string(wanted);
    asked.align = std::string(align);
    asked.spacing = spacing;
    ScaleTextToFit(width, height, fonts, allowWordSplits);
}

void Drawable::RecenterText()
{
    // The strings are copied for the call below, because SetText overwrites the request they come
    // from.
    const base::Ref<TextRequest> asked = &Request();
    SetText(std::string(asked->text), std::string(asked->font), "center", asked->spacing);
}

// One colour is stored per opening brace, so "{a} or {b}" gets two. Braces behind a literal sign
// count as well, which only makes the list longer.
void Drawable::SetTextWithHighlightFormating(
    std::string_view wanted, const base::Color& highlight, std::string_view font, std::string_view align, float spacing)
{
    // The same colour for all marked parts.
    Request().highlights.assign(std::size_t(std::ranges::count(wanted, '{')), highlight);
    SetText(wanted, font, align, spacing);
}

void Drawable::SetTextWithHighlightFormating(std::string_view wanted, std::span<const base::Color> highlights,
    std::string_view font, std::string_view align, float spacing)
{
    // The colours stay in the request, so later plain SetText calls use them too.
    Request().highlights.assign(highlights.begin(), highlights.end());
    SetText(wanted, font, align, spacing);
}

std::string Drawable::WithColor(std::string_view code, std::string_view marked)
{
    // For example, code "ff0000" and text "hit" give "{hit}#ff0000". An empty code leaves the text
    // unmarked.
    return code.empty() ? std::string(marked) : base::Concat("{", marked, "}#", code);
}

std::string Drawable::WithColor(const base::Color& color, std::string_view marked)
{
    return WithColor(color.HexDigits(), marked);
}

// Makes typed text literal. Literal signs already in it are dropped, so they can't interfere with
// the ones put before the markup characters.
std::string Drawable::WithoutMarkup(std::string_view typed)
{
    std::string result;
    for (const char c : typed) {
        if (c == platform::LiteralSign)
            continue;
        if (c == '{' || c == '}' || c == '#' || c == '<')
            result += platform::LiteralSign;
        result += c;
    }
    return result;
}

// --- Fitting texts into boxes

void Drawable::ScaleTextToFit(
    std::optional<float> width, std::optional<float> height, FontChoices fonts, bool allowWordSplits)
{
    if (fonts.empty() || (!width && !height))
        return;
    // Each font is tried with falling spacing, and the last attempt is the first one below 0.85.
    // From a normal spacing of 1 that makes about 1, 0.925, 0.85 and 0.775.
    constexpr float spacingStep = 0.075f, leastSpacing = 0.85f;
    // TextHeight() includes the node's scale, so a scale left by an earlier fit would falsify the
    // comparisons below.
    SetScale(1);
    // Copies, because each SetText below replaces the strings in the request.
    const std::string wanted = Text(), align = Alignment();
    const float normalSpacing = LineSpacing();
    const base::Scoped kept(Request().spacing, normalSpacing); // the next text isn't as narrow as this one had to be
    if (width)
        SetTextAreaWidth(*width);
    for (const std::string& font : fonts)
        for (float spacing = normalSpacing;; spacing -= spacingStep) {
            SetText(wanted, font, align, spacing);
            if ((allowWordSplits || !LastSetTextHadToSplitWord) && (!height || TextHeight() <= *height))
                return;
            if (spacing < leastSpacing)
                break;
        }

    const std::string& last = fonts.back();
    // This is the spacing of the last attempt, which SetText left in the request.
    const float spacing = LineSpacing();
    if (height && text && text->ChopWords)
        while (TextHeight() > *height && NumTextLines() >= 2) {
            const float lines = float(NumTextLines());
            // Drops about one line, and 8 units more as room for the dots: 90 units on 3 lines
            // leave 60 - 8 = 52. Dots from the previous round are at the end and get cut off with
            // it.
            const auto length = std::ptrdiff_t((lines - 1) / lines * float(base::CountUnits(Text()))) - 8;
            if (length < 0)
                break;
            SetText(std::string(base::FirstUnits(Text(), std::size_t(length))) + "...", last, align, spacing);
        }
    if (!height || TextHeight() <= *height)
        return;
    // The last resort is to shrink the node by the smaller ratio. A text 100 high in a box of 50
    // gets 0.5, unless the width demands less.
    const float scale = std::min(*height / TextHeight(), width ? *width / TextWidth() : 1);
    SetScale(scale);
    // Dividing by the scale keeps the visible width: an area of 200 at scale 0.5 becomes 400.
    SetTextAreaWidth(TextAreaWidth() / scale);
    SetText(Text(), last, align, spacing);
    base::Log::Detail(base::Symbol("text"),
        base::Concat("Scaling text drawable! -> \"", Text(),
            "\". You should provide additional font options or adjust the target height!"));
}

void Drawable::FitTextOnLines(std::int32_t maxLines, FontChoices fonts)
{
    const std::string wanted = Text(), align = Alignment();
    // The first font that fits wins; if none does, the last one stays.
    for (const std::string& font : fonts) {
        SetText(wanted, font, align, LineSpacing());
        if (NumTextLines() <= maxLines)
            return;
    }
}

void Drawable::IncreaseTextAreaWidthToFitTextOnLines(std::int32_t maxLines, float widthIncrement)
{
    // A step of zero, below zero or NaN would keep the loop below from getting anywhere.
    if (maxLines < 1 || !(widthIncrement > 0))
        return;
    // Line breaks within the text can keep the count too high at any width, hence the upper limit.
    while (NumTextLines() > maxLines && TextAreaWidth() < 100'000)
        SetTextAreaWidth(TextAreaWidth() + widthIncrement);
}

// Creates the text object if there is none. The area is unscaled, unlike TextWidth().
float Drawable::TextAreaWidth() const
{
    return const_cast<Drawable*>(this)->tmpText().TextAreaWidth();
}

void Drawable::SetTextAreaWidth(float width)
{
    tmpText().SetTextAreaWidth(width);
}

float Drawable::TextAreaHeight() const
{
    return const_cast<Drawable*>(this)->tmpText().TextAreaHeight();
}

void Drawable::SetTextAreaHeight(float height)
{
    tmpText().SetTextAreaHeight(height);
}

float Drawable::TextWidth() const
{
    return text ? text->TextWidth() * ScaleX() : 0;
}

float Drawable::TextHeight() const
{
    return text ? text->TextHeight() * ScaleY() : 0;
}

float Drawable::TextLineHeight() const
{
    const std::int32_t lines = NumTextLines();
    return lines == 0 ? 0 : TextHeight() / float(lines);
}

std::int32_t Drawable::NumTextLines() const
{
    return text ? text->NumTextLines() : 0;
}

bool Drawable::IsTextOverflowing() const
{
    return text && text->IsTextOverflowing();
}

}
