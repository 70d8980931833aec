/*
 * Lays out texts with icons between them, wraps them at a given width and can let one icon pulse.
 * Init takes the content and gets the icon nodes; Fill then moves a cursor along the line, places
 * text and icon in turn and grows the size. Fill makes the text nodes anew but keeps the icons, so
 * it can run again when the wrap width changes or an icon has loaded. The nodes come from shared
 * pools and go back there before new content is built.
 */
#include "engine/ui/gamepad/console_button.h"

#include "engine/display/drop_shadow_text.h"
#include "engine/display/text/tmp_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/instrumentation_handler.h"
#include "engine/foundation/object_pool.h"

#include <numbers>

namespace engine
{

namespace
{

using TextPool = SharedPool<DropShadowText, ConsoleButton>;
using IconPool = SharedPool<UniformScaledGraphic, ConsoleButton>;

constexpr float mostUpscale = 10;
constexpr Color Ink = Color::FromHex(0x35203F);

// The next place where a text may be cut so that marked parts stay whole: a space, or its end.
std::size_t NextBreak(std::string_view text, std::size_t from)
{
    // Scans from the start, since only that tells whether `from` lies inside braces. In "a {b c}
    // d" a search from 2 skips the space at 4 and gives 7.
    bool marked = false;
    for (std::size_t at = 0; at < text.size(); ++at) {
        marked = text[at] == '{' || (marked && text[at] != '}');
        if (at >= from && text[at] == ' ' && !marked)
            return at;
    }
    return text.size();
}

}

ConsoleButton::ConsoleButton()
{
    pulse.Loop = true;
    if (InstrumentationHandler::IsInstrumented)
        InstrumentationHandler::Instance().ObjectCreated("ConsoleButton"_sym);
}

// --- Content

void ConsoleButton::Init(const ConsoleButtonData& shown)
{
    const ConsoleButtonData copy = shown; // `shown` may be this button's own data, which ReturnTexts clears
    // The icons are replaced below. The pulse goes on afterwards if the new content has an icon at
    // that place.
    const std::int32_t pulses = pulse.Active() ? pulsingPlace : -1;
    ReturnTexts();
    for (const Ref<UniformScaledGraphic>& icon : embeds) {
        // The node goes back to a shared pool, so a load that ends later must no longer call this
        // button's Fill.
        icon->Contents().OnGraphicLoaded.Remove(Bind<&ConsoleButton::Fill>(this));
        removeChild(icon);
        IconPool::Instance().ReturnObject(icon);
    }
    embeds.clear();
    data = copy;
    MakeIcons();
    Fill();
    if (pulses >= 0)
        StartPulseEmbed(pulses);
}

void ConsoleButton::Clear()
{
    StopPulseEmbed();
    Init({});
}

void ConsoleButton::Layout(float wrapWidth)
{
    if (std::exchange(wrapAt, wrapWidth) != wrapWidth)
        Fill();
}

void ConsoleButton::ReturnTexts()
{
    for (const Ref<DropShadowText>& text : texts) {
        removeChild(text);
        TextPool::Instance().ReturnObject(text);
    }
    texts.clear();
}

void ConsoleButton::MakeIcons()
{
    for (std::size_t i = 0; i < data.EmbededGraphicNames.size(); ++i) {
        const Ref<UniformScaledGraphic> icon = IconPool::Instance().GetNextObject();
        const std::int32_t frame = data.EmbededGraphicStates[i];
        icon->SetGraphicByName(data.EmbededGraphicNames[i], frame < 0 ? 1 : frame);
        if (!icon->Contents().Loaded()) // its width is unknown
            icon->Contents().OnGraphicLoaded.Add(Bind<&ConsoleButton::Fill>(this));
        addChild(icon);
        embeds.push_back(icon);
    }
}

// --- Places

void ConsoleButton::Fill()
{
    ReturnTexts();
    cursor = size = {};
    if (data.Texts.empty())
        return;
    // The height of the font, not that of the text
    const Ref<DropShadowText> measure = TextPool::Instance().GetNextObject();
    measure->SetText("/", data.Font);
    const float textHeight = measure->TextLineHeight();
    TextPool::Instance().ReturnObject(measure);
    // A negative EmbedHeight or Spacing means one taken from the font: with a text height of 20,
    // icons are 20 high and the spacing is 6.
    const float iconHeight = embeds.empty() ? 0 : data.EmbedHeight >= 0 ? data.EmbedHeight : textHeight;
    lineHeight = HasOnlyIcons() ? iconHeight : std::max(textHeight, iconHeight);
    spacing = data.Spacing >= 0 ? data.Spacing : embeds.empty() ? 0 : 0.3f * textHeight;
    size.y = lineHeight;

    // Icon i follows text i, so a row that begins with an icon needs an empty text first.
    // TextHighlights must be as long as Texts.
    for (std::size_t i = 0; i < data.Texts.size(); ++i) {
        AddText(data.Texts[i], data.TextHighlights[i]);
        if (i < embeds.size())
            PlaceIcon(*embeds[i]);
    }
    ApplyLook();
    PlacePulse();
}

void ConsoleButton::Advance(float by)
{
    cursor.x += by;
    // Leaves out the spacing behind the last piece: pieces of 30 and 20 with a spacing of 6 give
    // 56, not 62.
    size.x = std::max(size.x, cursor.x);
    cursor.x += spacing;
}

void ConsoleButton::NewLine()
{
    cursor = {0, cursor.y + lineHeight};
    size.y = cursor.y + lineHeight;
}

void ConsoleButton::AddText(std::string_view text, const Color& highlight)
{
    if (const std::size_t end = text.find('\n'); wrapAt >= 0 && end != text.npos) {
        AddText(text.substr(0, end), highlight);
        NewLine();
        return AddText(text.substr(end + 1), highlight);
    }
    while (!text.empty()) {
        const Ref<DropShadowText> node = TextPool::Instance().GetNextObject();
        node->tmpText().SetOutline(Ink, 0.35f); // many stand right on the battlefield or the map
        // Measures by putting the part into the node, so the node keeps whatever was tried last.
        const auto show = [&](std::size_t end) {
            node->SetTextWithHighlightFormating(text.substr(0, end), highlight, data.Font, "left", 1);
            return wrapAt < 0 || cursor.x + node->TextWidth() + spacing <= wrapAt;
        };
        std::size_t end = text.size();
        if (!show(end)) {
            std::size_t fits = 0;
            // Tries longer parts until one is too wide. `fits` stays at the last good cut, or at 0
            // if even the first word is too wide.
            for (std::size_t at = NextBreak(text, 1); at < text.size() && show(at); at = NextBreak(text, at + 1))
                fits = at;
            // Nothing fits behind what is already on this line, so the text is tried again on a
            // new one. There cursor.x is 0, so this can't repeat endlessly.
            if (fits == 0 && cursor.x > 0) {
                TextPool::Instance().ReturnObject(node);
                NewLine();
                // A line doesn't start with spaces. If nothing else is left, the search gives npos
                // and the minimum removes the whole text.
                text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
                continue;
            }
            end = fits > 0 ? fits : NextBreak(text, 1); // a word that is wider than the line
            // The search may have left a different part in the node.
            show(end);
        }
        node->SetPosition({cursor.x, cursor.y + (lineHeight - node->TextHeight()) / 2});
        addChild(node);
        texts.push_back(node);
        Advance(node->TextWidth());
        text.remove_prefix(end);
        if (!text.empty()) {
            NewLine();
            text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
        }
    }
}

void ConsoleButton::PlaceIcon(UniformScaledGraphic& icon)
{
    const float height = std::trunc(lineHeight);
    if (!icon.Contents().Loaded())
        icon.SetSize(height, height, mostUpscale); // most icons are square
    else
        icon.SetHeight(height, mostUpscale);
    // At the start of a line an icon stays even if it is too wide, as a new line wouldn't help.
    if (wrapAt >= 0 && cursor.x > 0 && cursor.x + icon.MaxWidth() + spacing > wrapAt)
        NewLine();
    const float letters = HasOnlyIcons() ? 0 : 0.08f * lineHeight; // stand below the middle of their line
    icon.SetPosition({cursor.x, cursor.y + (lineHeight - height) / 2 + letters});
    Advance(icon.MaxWidth());
}

UniformScaledGraphic* ConsoleButton::GetEmbed(std::int32_t place) const
{
    return place >= 0 && std::size_t(place) < embeds.size() ? embeds[std::size_t(place)].Get() : nullptr;
}

// --- Look

void ConsoleButton::SetTint(const Color& to)
{
    tint = to;
    ApplyLook();
}

void ConsoleButton::SetEnabled(bool to)
{
    if (std::exchange(enabled, to) != to)
        ApplyLook();
}

void ConsoleButton::ApplyLook()
{
    // When disabled, an alpha of 1 becomes 0.75 and the tint moves a fifth of the way to black.
    const float alpha = enabled ? tint.a : std::clamp(tint.a - 0.25f, 0.f, 1.f);
    Color color = enabled ? tint : Lerp(tint, Color::Black, 0.2f);
    color.a = 1;
    for (const Ref<DropShadowText>& text : texts) {
        text->SetTint(color);
        text->SetAlpha(alpha);
    }
    for (const Ref<UniformScaledGraphic>& icon : embeds) {
        icon->SetGreyscale(!enabled);
        icon->SetAlpha(alpha);
    }
}

// --- Pulse

void ConsoleButton::StartPulseEmbed(std::int32_t place)
{
    if (!GetEmbed(place))
        return StopPulseEmbed();
    if (!pulsing) {
        pulsing = New<UniformScaledGraphic>();
        pulsing->SetAdditive(true);
        pulsing->SetAlpha(0);
    }
    pulsingPlace = place;
    const std::int32_t frame = data.EmbededGraphicStates[std::size_t(place)];
    pulsing->SetGraphicByName(data.EmbededGraphicNames[std::size_t(place)], frame < 0 ? 1 : frame);
    addChild(pulsing);
    PlacePulse();
    // A pulse that already runs keeps its phase when it moves to another icon.
    if (!pulse.Active())
        pulse.Init(Bind<&ConsoleButton::Pulse>(this), SimpleTween::EaseLinear, 0, std::numbers::pi_v<float>, 2);
}

void ConsoleButton::PlacePulse()
{
    const UniformScaledGraphic* const icon = GetEmbed(pulsingPlace);
    if (!icon || !pulsing)
        return;
    pulsing->SetSize(icon->MaxWidth(), icon->MaxHeight(), mostUpscale);
    pulsing->SetPosition(icon->Position());
}

void ConsoleButton::Pulse(float phase)
{
    // From 0 to pi the sine rises and falls once, so the glow goes from 0 to 0.5 and back and
    // loops without a jump.
    pulsing->SetAlpha(std::sin(phase) * 0.5f);
}

void ConsoleButton::StopPulseEmbed()
{
    pulse.Stop();
    pulsingPlace = -1;
    if (pulsing)
        removeChild(pulsing);
}

}
