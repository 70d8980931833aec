#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class FancyIconDisplay : public engine::Drawable
{
public:
    void Init(std::int32_t iconID, std::string_view title, std::string_view subDescription,
        std::string_view description, Callback<void()> onClick);
    void SetTexts(std::string_view title, std::string_view subDescription, std::string_view description);
    void SetDescription(std::string_view);
    void SetFonts(std::string_view title, std::string_view sub, std::string_view description);
    void SetColors(const Color& title, const Color& sub, const Color& description);
    void SetButtons(std::span<const std::string> labels, std::vector<Callback<void()>> actions);
    void SetConsoleButtons(
        std::span<const std::string> labels, std::vector<Callback<void()>> actions, std::vector<engine::GamepadButton>);
    void DisableButtons();
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
    void AddTextField();
    void RemoveTextField();
    std::string TextFieldText;
    Ref<engine::UniformScaledGraphic> Content; // the owner adds it as a child
    void Layout(std::int32_t width = -1, std::int32_t textPadding = 10);
    std::int32_t GetWidth() const;
    std::int32_t GetHeight() const;
};

}
