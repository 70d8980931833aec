/*
 * Turns marked text, font names and look settings into the state of one platform text part.
 * SetText picks the font first, then writes the tagged text and fits the area, because measuring
 * depends on all of these. The look has two sources that share one structure: the effect setters
 * write outline, shadow and dilation, while UpdateAppearance writes the greyscale and highlight
 * inherited from the node. Each side keeps the other's values. Positions given with y down are
 * negated for the part, where y goes up.
 */
#include "engine/display/text/tmp_text.h"

#include "base/number.h"
#include "base/singleton.h"
#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "platform/text/fonts.h"

namespace engine
{

using platform::TextPart;

namespace
{

constexpr base::Vector2 defaultArea{800, 300};

// The two families in the language that is set, and every name that was ever asked for.
class FontBook : public base::Object, public base::Singleton<FontBook>
{
public:
    struct Family {
        base::Ref<platform::FontFace> face;
        float topMargin;
    };
    struct Font {
        // Points to a member of the book, so a Font is valid only as long as the book is.
        const Family* family;
        float size;
    };

    FontBook()
    {
        // The language is read once, here; fonts handed out later all come from these two
        // families.
        const auto face = [](std::string_view name) { return platform::Fonts::Instance().Get(name); };
        switch (EngineSettings::Instance().LanguageID) {
        case 3:
            display = {face("ArialBold"), 2};
            body = {face("Arial"), 2};
            break;
        case 7:
            display = {face("NotoSansBold"), 0};
            body = {face("NotoSans"), 0};
            break;
        default:
            display = {face("ZhavarrBold"), 2.5f};
            body = {face("Verdana"), 1.5f};
        }
    }

    const Font& Get(std::string_view name)
    {
        if (const Font* known = fonts.Find(name))
            return *known;
        // All digits of the name are joined to the size, and a name without "Verdana" gets the
        // display family. "Verdana14" is body at 14, "Zhavarr22" is display at 22. No digits, 0,
        // or 1000 and more give size 12.
        std::string digits;
        for (const char c : name)
            if (c >= '0' && c <= '9')
                digits += c;
        const auto size = base::ParseInteger(digits);
        const bool isBody = name.find("Verdana") != name.npos;
        fonts.Add(
            std::string(name), {isBody ? &body : &display, size && *size > 0 && *size < 1000 ? float(*size) : 12});
        return *fonts.Find(name);
    }

private:
    Family display;
    Family body;
    base::Dictionary<std::string, Font> fonts;
};

// Marked parts become tags, since both may stand in a text.
std::string WithTags(const HighlightedText& text)
{
    std::string tagged;
    std::size_t at = 0;
    // Copies plain text up to `end` and moves on. This relies on ranges that are in ascending
    // order and don't overlap, as HighlightedText builds them.
    const auto addUntil = [&](std::size_t end) {
        tagged.append(text.plain, at, end - at);
        at = end;
    };
    for (const HighlightedText::Range& range : text.ranges) {
        // Without a colour there is no tag; the text is copied with the next piece.
        if (!range.color)
            continue;
        addUntil(range.first);
        tagged += base::Concat("<color=#", range.color->HexDigits(), ">");
        addUntil(range.end);
        tagged += "</color>";
    }
    addUntil(text.plain.size());
    return tagged;
}

}

TMPText::TMPText(Drawable& parentDrawable) : parentDrawable(parentDrawable), part(base::New<TextPart>())
{
    // The part needs an area and the node's colours and masks before the first text is set.
    part->Set(&TextPart::Settings::area, defaultArea);
    parentDrawable.SceneObj().SetText(part);
    UpdateAppearance();
}

void TMPText::SetText(const HighlightedText& text, std::string_view fontName, bool replaceMissing)
{
    const FontBook::Font& font = FontBook::Instance().Get(fontName);
    part->SetFont(font.family->face);
    part->Set(&TextPart::Settings::size, font.size);
    part->Set(&TextPart::Settings::margins, platform::TextMargins{0, font.family->topMargin, 0, 0});

    hasMarks = !text.ranges.empty();
    // Applies the new hasMarks while keeping the caller's own choice in `rich`.
    SetRichTextEnabled(rich);
    std::string shown = WithTags(text);
    if (replaceMissing && font.family->face) {
        std::string checked;
        // NextCharacter moves `at` forward by a whole character, which may be several bytes.
        for (std::size_t at = 0; at < shown.size();) {
            const char32_t character = base::NextCharacter(shown, at);
            // Spaces and control characters such as line breaks are kept without asking the font.
            base::AppendCharacter(
                checked, character <= ' ' || font.family->face->HasCharacter(character) ? character : U'?');
        }
        shown = std::move(checked);
    }
    part->SetText(shown);
    FitArea();
}

// Sides set by the caller are left alone; the others get the measured size, rounded up, plus 10. A
// text 120.3 wide gets an area 131 wide.
void TMPText::FitArea()
{
    base::Vector2 area = part->GetSettings().area;
    const auto use = [&] { part->Set(&TextPart::Settings::area, area); };
    // Start from the default again, or the new text would be measured within the area fitted to
    // the previous one.
    if (!customWidth)
        area.x = defaultArea.x;
    if (!customHeight)
        area.y = defaultArea.y;
    use();
    if (!customWidth)
        area.x = std::ceil(TextWidth()) + 10;
    use();
    // The height comes after the final width is in use, since the width decides where lines wrap.
    if (!customHeight)
        area.y = std::ceil(TextHeight()) + 10;
    use();
}

void TMPText::SetAlignment(std::string_view name)
{
    using platform::TextAlign;
    static constexpr std::pair<std::string_view, TextAlign> names[]{{"left", TextAlign::TopLeft},
        {"center", TextAlign::TopCenter}, {"right", TextAlign::TopRight}, {"left_middle", TextAlign::MiddleLeft},
        {"right_middle", TextAlign::MiddleRight}};
    // Unknown names align to the top left.
    TextAlign align = TextAlign::TopLeft;
    for (const auto& [known, value] : names)
        if (known == name)
            align = value;
    part->Set(&TextPart::Settings::align, align);
}

void TMPText::SetLineSpacing(float factor)
{
    // Maps the factor linearly to the part's spacing: 1 gives 0, 0.65 gives -36 and 1.35 gives 36.
    part->Set(&TextPart::Settings::lineSpacing, (factor - 0.65f) / (1 - 0.65f) * 36 - 36);
}

float TMPText::TextWidth()
{
    return part->Bounds().width;
}

float TMPText::TextHeight()
{
    const float height = part->Bounds().height;
    // The top margin is added to the height of the letters, but a text without height stays at 0
    // rather than counting the margin alone.
    return height > 0 ? height + part->GetSettings().margins.top : 0;
}

std::int32_t TMPText::NumTextLines()
{
    return std::int32_t(part->Lines().size());
}

bool TMPText::IsTextOverflowing()
{
    return part->IsOverflowing();
}

bool TMPText::LastSetTextHadToSplitWord()
{
    return part->HadToSplitWord();
}

base::Rect TMPText::MeshBounds()
{
    return part->Bounds();
}

void TMPText::SetTextAreaWidth(float width)
{
    // From now on FitArea keeps this width, while the height still follows the text unless it is
    // set as well.
    customWidth = true;
    part->Set(&TextPart::Settings::area, {width, TextAreaHeight()});
}

void TMPText::SetTextAreaHeight(float height)
{
    customHeight = true;
    part->Set(&TextPart::Settings::area, {TextAreaWidth(), height});
}

// --- Looks

void TMPText::SetLook(const platform::TextLook& look)
{
    // The given look replaces the current one, so an outline and a shadow don't add up. Greyscale
    // and highlight are carried over because they come from the node, not from the caller.
    platform::TextLook now = look;
    now.greyscale = part->Look().greyscale;
    now.highlight = part->Look().highlight;
    part->SetLook(now);
}

// Bolder by the same amount, so that the letters keep their weight and the outline goes outwards.
void TMPText::SetOutline(const base::Color& color, float thickness)
{
    thickness = std::clamp(thickness, 0.f, 1.f);
    SetLook({.dilation = thickness, .outlineWidth = thickness, .outline = color});
}

void TMPText::SetDropShadow(const base::Color& color, base::Vector2 offset, float dilation, float softness)
{
    const auto limit = [](float value) { return std::clamp(value, -1.f, 1.f); };
    // Limited first, then flipped: an offset of (0.5, 2) becomes (0.5, -1).
    SetLook({.underlay = color,
        .underlayOffset = {limit(offset.x), -limit(offset.y)},
        .underlayDilation = limit(dilation),
        .underlaySoftness = std::clamp(softness, 0.f, 1.f)});
}

void TMPText::RemoveTextEffect()
{
    // An empty look drops outline, shadow and dilation; SetLook still keeps the node's shades.
    SetLook({});
}

void TMPText::SetFaceDilation(float dilation)
{
    // Starts from the current look, so that an outline or shadow stays.
    platform::TextLook look = part->Look();
    look.dilation = dilation;
    SetLook(look);
}

void TMPText::SetClipRect(const base::Rect& rect, base::Vector2 softness)
{
    // With y up, the lower edge is the origin: y 10 and height 20 become y -30 with the same
    // height.
    part->SetClip({{rect.x, -rect.Bottom(), rect.width, rect.height}, softness, true});
}

void TMPText::RemoveClipRect()
{
    part->SetClip({});
}

void TMPText::SetOffset(base::Vector2 offset)
{
    part->SetOffset({offset.x, -offset.y});
}

void TMPText::SetRichTextEnabled(bool enabled)
{
    rich = enabled;
    // Marked parts are shown through tags, so they need rich text even if the caller has turned it
    // off.
    part->Set(&TextPart::Settings::rich, rich || hasMarks);
}

void TMPText::SetAutoSizing(float leastSize, float mostSize)
{
    TextPart::Settings settings = part->GetSettings();
    // A largest size of 0 or less turns automatic sizing off.
    settings.autoSize = mostSize > 0;
    settings.leastSize = leastSize;
    settings.mostSize = mostSize;
    part->SetSettings(settings);
}

void TMPText::SetSpacing(float lineAdjustment, float character, float paragraph)
{
    TextPart::Settings settings = part->GetSettings();
    settings.lineSpacingAdjustment = lineAdjustment;
    settings.characterSpacing = character;
    settings.paragraphSpacing = paragraph;
    part->SetSettings(settings);
}

void TMPText::UpdateAppearance()
{
    InheritedProperties& inherited = parentDrawable.Inherited();
    part->SetColor(inherited.Tint.RealValue().WithAlpha(inherited.Alpha.RealValue()));
    // Only the two inherited shades change; effects set earlier remain.
    platform::TextLook look = part->Look();
    look.greyscale = inherited.Greyscale.RealValue();
    look.highlight = inherited.Highlight.RealValue();
    part->SetLook(look);
    const MaterialParameters& masks = parentDrawable.Sprite().MaterialParams();
    // The text takes the mask settings of the node's sprite, so both are masked alike.
    part->SetStencil({masks.MaskLayer, masks.MaskCompOp, masks.ReadMask, masks.WriteMask});
}

}
