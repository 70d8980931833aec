#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

class DropShadowText;
class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;

// A value: one prompt. In the text "$" or "[BUTTON_ICON]" is the icon of the next given button, "[A]", "[LB]",
// "[LeftStick]" that one's, "[SomeGraphic]" a picture, {…} highlighted. Texts and icons take turns; the first and the
// last are texts, perhaps empty.
struct ConsoleButtonData {
    explicit ConsoleButtonData(GamepadButton button, std::string_view content = "$",
        std::string_view font = "Zhavarr20", std::int32_t embedHeight = -1, std::optional<Color> highlight = {},
        float spacing = -1);
    explicit ConsoleButtonData(std::vector<GamepadButton> buttons, std::string_view content = "$",
        std::string_view font = "Zhavarr20", std::int32_t embedHeight = -1, std::optional<Color> highlight = {},
        float spacing = -1);
    explicit ConsoleButtonData(std::string_view content, std::string_view font = "Zhavarr20",
        std::int32_t embedHeight = -1, std::optional<Color> highlight = {}, float spacing = -1);
    ConsoleButtonData() = default;

    std::vector<GamepadButton> Buttons;
    std::vector<std::string> Texts;
    std::vector<Color> TextHighlights; // one for each text
    std::vector<std::string> EmbededGraphicNames;
    std::vector<std::int32_t> EmbededGraphicStates; // frame of each icon; -1: the picture's own
    std::string Font;
    float EmbedHeight = -1; // -1: as high as the text
    float Spacing = -1; // -1: fits the text

private:
    void Parse(std::string_view content, const Color& highlight);
    void AddIcon(std::string_view code, std::size_t& given);
};

// A line of text with icons, or several. Its nodes come from pools: clear one that isn't needed any more.
class ConsoleButton : public Drawable
{
public:
    ConsoleButton();

    void Init(const ConsoleButtonData& shown); // may be called again
    void Clear();
    void Layout(float wrapWidth = -1); // -1: one line

    float ActualHeight() const { return Height(); }
    float Width() const override { return size.x * ScaleX(); }
    float Height() const override { return size.y * ScaleY(); }

    void SetTint(const Color& to) override; // of the texts
    using Drawable::SetTint;
    bool Enabled() const { return enabled; } // otherwise greyed
    void SetEnabled(bool to);

    UniformScaledGraphic* GetEmbed(std::int32_t place) const; // the icon at that place; null beyond the last
    void StartPulseEmbed(std::int32_t place); // until it is cleared
    void StopPulseEmbed();

protected:
    ConsoleButtonData data;

private:
    void ReturnTexts();
    void MakeIcons();
    void Fill();
    void AddText(std::string_view text, const Color& highlight);
    void PlaceIcon(UniformScaledGraphic& icon);
    bool HasOnlyIcons() const { return std::ranges::all_of(data.Texts, &std::string::empty); }
    void Advance(float by);
    void NewLine();
    void ApplyLook();
    void PlacePulse();
    void Pulse(float phase);

    std::vector<Ref<DropShadowText>> texts; // a text that is wrapped has several
    std::vector<Ref<UniformScaledGraphic>> embeds;
    Color tint = Color::White;
    bool enabled = true;
    float wrapAt = -1;

    // The place of the next part
    Vector2 cursor;
    float lineHeight = 0;
    float spacing = 0;
    Vector2 size;

    SimpleTween pulse;
    Ref<UniformScaledGraphic> pulsing; // lies over the icon
    std::int32_t pulsingPlace = -1;
};

}
