/*
 * Makes button hints and shows a list of them in two columns. Show fills a pool of buttons and
 * Layout stores the size; both end in Place, so they may come in either order.
 */
#include "game/hud/bottombar/console_hints.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/utils_number.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::string_view font = "Zhavarr26";
constexpr std::int32_t embedHeight = 52;
constexpr float designWidth = 740;

}

engine::ConsoleButtonData ConsoleHints::Make(engine::GamepadButton button, Symbol text, std::string_view english)
{
    return engine::ConsoleButtonData(button, "$" + game::Text(text, english), font, embedHeight);
}

engine::ConsoleButtonData ConsoleHints::MakeCost(
    engine::GamepadButton button, std::string text, std::int32_t levels, Quad cost, bool affordable)
{
    text = engine::Utils::Replace(text, "$numLevels", levels);
    text = engine::Utils::Replace(
        text, "$cost", base::Concat("[DPSBar_Coin] {", engine::Utils::FormatBigNumber(cost), "}"));
    // Yellow if the cost can be paid, red if not.
    const Color color = affordable ? Color(1, 0.92156863f, 0.015686275f) : Color(1, 0, 0);
    return engine::ConsoleButtonData(button, text, font, embedHeight, color);
}

void ConsoleHints::Show(std::span<const engine::ConsoleButtonData> hints, bool enabled)
{
    for (const Ref<engine::ConsoleButton>& button : buttons) {
        button->StopPulseEmbed();
        button->RemoveFromParent();
    }
    // The pool grows but never shrinks. After four hints and then two, the last two buttons stay
    // in it without a parent, and Place skips them because it counts up to this number.
    shown = hints.size();
    while (buttons.size() < shown)
        buttons.push_back(New<engine::ConsoleButton>());
    for (std::size_t i = 0; i < shown; ++i) {
        buttons[i]->Init(hints[i]);
        buttons[i]->Layout();
        buttons[i]->SetEnabled(enabled);
        addChild(buttons[i]);
    }
    Place();
}

void ConsoleHints::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    Place();
}

void ConsoleHints::Place()
{
    // At 740 by 100 the scale is 1 and a row is 50 high. The fourth hint, index 3, goes to x = 10
    // + 370 = 380 and is centred in the second row, from 50 to 100. A fifth would start below the
    // given height.
    const float scale = size.x / designWidth, rowHeight = std::trunc(size.y / 2);
    for (std::size_t i = 0; i < shown; ++i) {
        engine::ConsoleButton& button = *buttons[i];
        button.SetScale(scale);
        button.SetPosition({i % 2 == 0 ? 0 : scale * 10 + std::trunc(size.x / 2),
            float(i / 2) * rowHeight + (rowHeight - button.Height()) / 2});
    }
}

}
