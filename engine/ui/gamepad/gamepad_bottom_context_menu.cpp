/*
 * Shows a row of prompts, aligned to the right, on an optional background. Init borrows a
 * ConsoleButton from a shared pool for each prompt, and Clear empties them and gives them back.
 * Layout comes after Init, since it measures the prompts to find the width of the bar and then
 * places them from the last to the first.
 */
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"

#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/console_button.h"

namespace engine
{

using Pool = SharedPool<ConsoleButton, GamepadBottomContextMenu>;

GamepadBottomContextMenu::GamepadBottomContextMenu(std::string_view backgroundGraphic, bool hasOverhang)
    : HasOverHang(hasOverhang)
{
    if (backgroundGraphic.empty())
        return;
    background = New<Drawable>();
    background->LoadFromGraphicName(backgroundGraphic);
    background->SetNineRect({0.6f, 0.1f, 0.92f, 0.92f});
    addChild(background);
}

void GamepadBottomContextMenu::Init(std::span<const ConsoleButtonData> prompts)
{
    // Returns the displays of an earlier call, so Init may be repeated.
    Clear();
    for (const ConsoleButtonData& prompt : prompts) {
        const Ref<ConsoleButton> display = Pool::Instance().GetNextObject();
        display->SetEnabled(true);
        display->SetTint(Color::White); // its last owner may have changed that
        display->Init(prompt);
        addChild(display);
        displays.push_back(display);
    }
}

void GamepadBottomContextMenu::Clear()
{
    for (const Ref<ConsoleButton>& display : displays) {
        display->Clear();
        removeChild(display);
        Pool::Instance().ReturnObject(display);
    }
    displays.clear();
}

void GamepadBottomContextMenu::Layout(std::int32_t width, std::int32_t padding)
{
    constexpr std::int32_t overhang = 57, textHeight = 46; // of the background
    const auto gap = float(padding);
    const float margin = background ? gap : 0;
    // Every prompt below adds a gap after itself, so one is taken off here. Widths of 100 and 60
    // with a padding of 12 and a background make 24 - 12 + 112 + 72 = 196.
    float used = displays.empty() ? 0 : 2 * margin - gap;
    for (const Ref<ConsoleButton>& display : displays)
        used += display->Width() + gap;
    // A negative width widens the fitted bar: -20 turns 196 into 216.
    BarWidth = width > 0 ? width : std::int32_t(used) + (HasOverHang ? overhang : 0) - width;
    if (background) {
        background->SetWidth(float(BarWidth));
        background->SetHeight(float(BarHeight));
    }
    float right = float(BarWidth) - margin;
    // With a bar of 196 and a margin of 12, the prompt of 60 starts at 124 and the one of 100
    // before it at 12.
    for (std::size_t i = displays.size(); i-- > 0;) {
        ConsoleButton& display = *displays[i];
        const auto band = float(HasOverHang ? textHeight : BarHeight);
        display.SetPosition({right - display.Width(), background ? (band - display.Height()) / 2 : 0});
        right -= display.Width() + gap;
    }
}

}
