#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// A box to tick, with a title beside it. Set its text with Init before it is placed.
class TitledCheckbox : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class TitleSide : bool { Left, Right };
    // `verb` stands beside the gamepad's button; "Toggle" is translated.
    explicit TitledCheckbox(TitleSide side = TitleSide::Left, std::string_view verb = "Toggle");
    base::Object& AsObject() override { return *this; }

    void Init(std::string_view text, std::string_view font);
    void SetFont(std::string_view font);

    bool Selected() const { return selected; }
    void SetSelected(bool to); // OnClick isn't called
    void SetEnabled(bool to); // false: dimmed, and clicks do nothing
    void Clicked();
    Callbacks<void()> OnClick;

    // The title begins, or ends, a row of this width; 0: as narrow as it can be. A height is that of the box.
    void Layout(std::int32_t width = 0, std::int32_t height = 0);
    // Long titles get more lines.
    void LayoutWithin(std::int32_t width, std::int32_t height, std::string_view align = {});
    void SwapButtonAndText();
    float Width() const override;
    float Height() const override;

    engine::DrawableButton& CheckBox() const { return *box; }
    engine::Drawable& TitleText() const { return *title; }
    void SetTextTint(const Color& tint);

    // --- Gamepad

    // Pressed instead of A. On consoles the row always shows this button, and the stick doesn't select the row.
    void SetGamepadButton(engine::GamepadButton to);
    void SetConsoleButtonFont(std::string_view font);
    void SetConsoleButtonScale(float scale);
    void ShowConsoleSelectedHighlight(bool show) { ringsBox = show; } // false: the focus ring goes round the whole row
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool CanBeSelected() const override;
    const engine::Drawable* RingedPart() const override;

private:
    void Place(std::int32_t width, std::int32_t height);
    void AddPrompt();
    void ShowPrompt(); // if it was added

    Ref<engine::Drawable> title;
    Ref<engine::DrawableButton> box;
    bool selected = false;
    TitleSide side;
    bool titleFillsArea = false;

    std::string verb;
    std::string promptFont = "Zhavarr20";
    float promptScale = 1;
    engine::GamepadButton gamepadButton;
    Ref<engine::ConsoleButton> prompt; // while it is selected, or can't be
    bool ringsBox = true;
};

}
