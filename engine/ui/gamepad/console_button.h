#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;

// A value: one prompt. In the text "$" is the icon of the next given button, "[A]", "[LB]" that button's,
// "[SomeGraphic]" a picture, {…} highlighted.
struct ConsoleButtonData {
    explicit ConsoleButtonData(GamepadButton, std::string_view content = "$", std::string_view font = "Zhavarr20",
        std::int32_t embedHeight = -1, std::optional<Color> highlight = {}, float spacing = -1);
    explicit ConsoleButtonData(std::vector<GamepadButton>, std::string_view content = "$",
        std::string_view font = "Zhavarr20", std::int32_t embedHeight = -1, std::optional<Color> highlight = {},
        float spacing = -1);
    explicit ConsoleButtonData(std::string_view content, std::string_view font = "Zhavarr20",
        std::int32_t embedHeight = -1, std::optional<Color> highlight = {}, float spacing = -1);
    ConsoleButtonData();
    std::vector<GamepadButton> Buttons;
    std::vector<std::string> Texts;
    std::vector<Color> TextHighlights;
    std::vector<std::string> EmbededGraphicNames;
    std::vector<std::int32_t> EmbededGraphicStates;
    std::string Font;
    float EmbedHeight = -1;
    float Spacing = -1;
};

class ConsoleButton : public Drawable
{
public:
    void Init(const ConsoleButtonData&); // shows it; again at any time
    void Clear();
    void Layout(float wrapWidth = -1);
    float ActualHeight() const;
    // Otherwise greyed.
    bool Enabled() const;
    void SetEnabled(bool to);
    UniformScaledGraphic* GetEmbed(std::int32_t) const; // its n-th icon
    void StartPulseEmbed(std::int32_t);
    void StopPulseEmbed();
};

}
