#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/tool_tip_look.h"

namespace engine
{
class ConsoleButton;
class ScalingText;
class UniformScaledGraphic;
}

namespace game
{

// A bordered tile of the shop that can be pointed at and chosen. One at a time is the chosen one: it takes no further
// clicks until another is clicked or it is cleared.
class Box : public engine::Drawable, public engine::IGamepadElement
{
public:
    Box();
    base::Object& AsObject() override { return *this; }

    engine::Drawable& Content() const { return *content; } // what only shows
    engine::Drawable& MouseContent() const { return *mouseContent; } // what reacts to the pointer itself
    float ContentX = 0;
    float ContentY = 0;
    float ContentWidth = 0;
    float ContentHeight = 0;
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    void SetHoverable(bool to);
    void SetClickable(bool to); // changes the hover effect too
    Event<void(Box&)> OnEnter;
    Event<void(Box&)> OnExit;
    Event<void(Box&)> OnDown;
    Event<void(Box&)> OnUp;
    Callback<void()> OnClick;
    bool ClickOnHover = false;
    bool DefaultClickActions = true; // darkens when pressed; outlined when pointed at or chosen
    bool DefaultHoverActions = false; // shows the tooltip
    ToolTipData TooltipData;
    ToolTipPosition TooltipPosition = ToolTipPosition::Above;
    std::int32_t MinDistanceForDrag = 0; // a release so far from the press isn't a click; 0: none is
    bool Selected() const;
    void Clicked(); // acts like a click of the player

    void SetBackgroundGraphicByName(std::string_view name); // one that has a border size
    void SetBackgroundTint(const Color& to);
    void SetUniformGraphicByID(std::int32_t id); // as large as the content
    void SetText(std::string_view text, std::string_view font, std::string_view horizontal, std::string_view vertical);
    using Drawable::SetText;
    void SetConsoleButton(engine::GamepadButton button, float iconSize); // 0: the button isn't shown
    void ClearConsoleButton() { gamepadButton.reset(); }

    virtual void Layout(float width, float height, float scale);
    virtual void Clear();

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override { return hitArea; } // pictures reach further, cut off

private:
    float BorderThickness(std::string_view graphic, float scale) const;
    void LayoutText(float scale);
    void LayoutOutline();
    void ShowOutline(const Color& tint);

    void Entered();
    void Exited();
    void PointerDown();
    void PointerUp(Vector2 at);
    void Pressed();
    void Released();

    Ref<engine::Drawable> fill;
    Ref<engine::Drawable> border;
    Ref<engine::Drawable> content;
    Ref<engine::Drawable> hitArea;
    Ref<engine::Drawable> mouseContent;
    Ref<engine::Drawable> outline; // once it is hoverable
    Ref<engine::UniformScaledGraphic> uniformGraphic;
    Ref<engine::ScalingText> text;
    std::string horizontal;
    std::string vertical;
    Ref<engine::ConsoleButton> prompt;
    std::optional<engine::GamepadButton> gamepadButton;
    float promptSize = 0;

    Color tint = Color::White;
    Vector2 size;
    float scale = 1;
    bool hoverable = false;
    bool clickable = false;
    bool entered = false;
    bool down = false;
    bool listensToRelease = false;
    Vector2 pressedAt;
};

}
