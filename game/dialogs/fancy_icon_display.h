#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class TextField;
class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// A card of small notices: an icon on its upper edge, a title, two texts, and up to three buttons. Its owner places it.
//
//     card->Init(icon, "Awarded", "+3 Gold Chests", "");
//     card->SetButtons({{"Open", Bind<&Notice::Open>(this)}}); calls Layout
class FancyIconDisplay : public engine::Drawable
{
public:
    FancyIconDisplay();
    void Init(std::int32_t iconID, std::string_view title, std::string_view subDescription,
        std::string_view description, Callback<void()> onClick = {});
    void SetTexts(std::string_view title, std::string_view subDescription, std::string_view description);
    void SetDescription(std::string_view to);
    void SetFonts(std::string_view title, std::string_view sub, std::string_view description);
    void SetColors(const Color& title, const Color& sub, const Color& description);
    // A picture between the texts, until the next Init.
    void SetContent(std::string_view graphic, Vector2 box);
    void SetContent(std::int32_t graphicID, Vector2 box);

    struct Choice {
        std::string label;
        Callback<void()> action;
        engine::GamepadButton gamepadButton{}; // the button that does the same
    };
    void SetButtons(std::vector<Choice> to);
    void DisableButtons(); // the buttons stay visible
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

    void AddTextField(); // Return clicks the first button
    void EditTextField(); // the player can type at once
    void RemoveTextField();
    std::string TextFieldText() const;
    void SetTextFieldText(std::string_view to);

    void Layout(std::int32_t width = -1, std::int32_t textPadding = 10); // -1: its usual width
    float Width() const override { return size.x; } // without the icon, which stands out
    float Height() const override { return size.y; }

private:
    void Clicked() { onClick(); }

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> iconHolder;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> titleText;
    Ref<engine::Drawable> subDescriptionText;
    Ref<engine::Drawable> descriptionText;
    Ref<engine::UniformScaledGraphic> content; // null without one
    Ref<engine::TextField> textField; // null without one
    std::vector<Ref<engine::DrawableButton>> buttons;
    std::vector<Choice> choices;
    Callback<void()> onClick;
    Vector2 size;
};

}
