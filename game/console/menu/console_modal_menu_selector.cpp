/*
 * Lays a ring of tab names out in one row, with the selected name in the middle and the others
 * repeated to both sides until the width is full. SetTabs and Layout both end in Place, so either
 * may come first; nothing is placed until there are names and a width. Bumpers and clicks meet in
 * Shift, which changes `selected`, places the tabs anew, slides the strip back to 0 and reports
 * through OnSelected.
 */
#include "game/console/menu/console_modal_menu_selector.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_hover_button.h"
#include "game/console/menu/console_look.h"
#include "game/game_text.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr float edge = 10, bumpHeight = 48, overlap = 20, leastStep = 40, slideTime = 0.2f, fade = 110;
constexpr std::int32_t maskLayer = 3;

engine::ConsoleButtonData PromptOf(GamepadButton button)
{
    return engine::ConsoleButtonData(button, "$", "Zhavarr20", std::int32_t(bumpHeight));
}

}

ConsoleModalMenuSelector::ConsoleModalMenuSelector()
    : window(engine::AddBox(*this, {}, Color::Black)),
      strip(New<engine::Drawable>()),
      leftFade(engine::AddBox(*this, {}, Color::Clear)),
      rightFade(engine::AddBox(*this, {}, Color::Clear)),
      leftBump(ConsoleLook::AddPrompt(*this, PromptOf(GamepadButton::LeftBump))),
      rightBump(ConsoleLook::AddPrompt(*this, PromptOf(GamepadButton::RightBump))),
      back(ConsoleLook::AddPrompt(*this,
          engine::ConsoleButtonData(
              GamepadButton::B, base::Concat("$ ", game::Text("BACK_TEXT"_sym, "Back")), "Zhavarr22", 34))),
      browse(ConsoleLook::AddPrompt(*this,
          engine::ConsoleButtonData(base::Concat("[LeftStick] ", game::Text("browse"_sym, "Browse"), "  [B] ",
                                        game::Text("back_to_list"_sym, "To the List")),
              "Zhavarr22", 34)))
{
    // The window came first, so the strip goes directly above it and stays below the fades, which
    // have to cover its ends.
    addChildAt(strip, 1);
    window->SetMouseEnabled(false);
    window->SetMask(maskLayer);
    strip->SetMaskedBy(window);
    ShowBack(true);
    // They lie over the outer tabs and would otherwise catch the clicks meant for these.
    for (const Ref<engine::Drawable>& side : {leftFade, rightFade})
        side->SetMouseEnabled(false);
}

void ConsoleModalMenuSelector::SetTabs(std::vector<std::string> newTabs, std::int32_t newSelected)
{
    // A slide that still ran would go on moving the strip under the new names. OnSelected isn't
    // called here, as the caller has chosen the tab itself.
    sliding.Stop();
    strip->SetX(0);
    names = std::move(newTabs);
    selected = newSelected;
    Place(0);
}

// OnGamepadButton doesn't ask for this state, so the caller decides whether the bumpers still
// switch.
void ConsoleModalMenuSelector::SetEnabled(bool to)
{
    leftBump->SetEnabled(to);
    rightBump->SetEnabled(to);
    back->SetEnabled(to);
    strip->SetMouseChildren(to);
}

void ConsoleModalMenuSelector::ShowBack(bool to)
{
    back->SetVisible(to);
    browse->SetVisible(!to);
}

void ConsoleModalMenuSelector::Layout(float newWidth)
{
    width = newWidth;
    leftBump->SetPosition({edge, (StripHeight - leftBump->Height()) / 2});
    for (const Ref<engine::ConsoleButton>& prompt : {back, browse})
        prompt->SetPosition({width - prompt->Width(), (StripHeight - prompt->Height()) / 2});
    // Measured from the wider of the two prompts, though one of them is hidden, so ShowBack can
    // swap them without moving the bumper or the window.
    rightBump->SetPosition({std::min(back->X(), browse->X()) - 2 * edge - rightBump->Width(), leftBump->Y()});
    const float left = leftBump->X() + leftBump->Width() + edge, right = rightBump->X() - edge;
    window->Sprite().SetAsBox(std::int32_t(right - left), std::int32_t(StripHeight), Color::Black);
    window->SetPosition({left, 0});
    // Both have the same red, green and blue and differ in alpha, so the fade doesn't change its
    // hue on the way.
    const Color ground = Color::FromHex(0x1d1430), clear = Color::FromHex(0x1d1430, 0);
    leftFade->Sprite().SetAsBox(std::int32_t(fade), std::int32_t(StripHeight), ground, clear, true);
    leftFade->SetPosition({left, 0});
    rightFade->Sprite().SetAsBox(std::int32_t(fade), std::int32_t(StripHeight), clear, ground, true);
    rightFade->SetPosition({right - fade, 0});
    Place(0);
}

// --- Tabs

ConsoleHoverButton& ConsoleModalMenuSelector::TabAt(std::int32_t offset)
{
    if (used == tabs.size()) {
        tabs.push_back(New<ConsoleHoverButton>());
        strip->addChild(tabs.back());
    }
    // Buttons are handed out in the order of the calls, and Place asks for offset 0 first, so
    // tabs.front() is the selected tab; Shift relies on that.
    ConsoleHoverButton& tab = *tabs[used++];
    const auto count = std::int32_t(names.size());
    // C++ keeps the sign of a remainder, so count is added before the second one: of 5 names with
    // 1 selected, offset -3 gives -2, then 3.
    tab.SetText(names[std::size_t(((selected + offset) % count + count) % count)], "Zhavarr22", "Zhavarr26");
    tab.OnGamepadSelectionChanged(offset == 0);
    // Set on each use, because the same button may stand at another offset after the next Place.
    tab.OnClick = Bind(this, [this, offset] { Shift(offset); });
    tab.SetVisible(true);
    return tab;
}

// Enough of them to fill the width, also when they stand further left or right by as much.
void ConsoleModalMenuSelector::Place(float beyond)
{
    used = 0;
    if (!names.empty() && width > 0) {
        ConsoleHoverButton& middle = TabAt(0);
        const auto put = [](ConsoleHoverButton& tab, float x) {
            tab.SetPosition({x, std::floor((StripHeight - tab.ActualHeight()) / 2)});
        };
        const float start = std::floor((width - middle.ActualWidth()) / 2);
        put(middle, start);
        // Neighbours overlap by 20. The lower limit keeps the step positive, or the loops below
        // would never end with tabs 20 wide or less.
        const auto step
            = [](const ConsoleHoverButton& tab) { return std::max(tab.ActualWidth() - overlap, leastStep); };
        float x = start;
        for (std::int32_t i = -1; x > -beyond; --i) {
            ConsoleHoverButton& tab = TabAt(i);
            x -= step(tab);
            put(tab, x);
        }
        x = start + step(middle);
        for (std::int32_t i = 1; x < width + beyond; ++i) {
            ConsoleHoverButton& tab = TabAt(i);
            put(tab, x);
            x += step(tab);
        }
    }
    for (std::size_t i = used; i < tabs.size(); ++i)
        tabs[i]->SetVisible(false);
}

void ConsoleModalMenuSelector::Shift(std::int32_t by)
{
    // The middle tab has offset 0, so a click on it ends here.
    if (by == 0 || names.empty())
        return;
    const auto count = std::int32_t(names.size());
    const float before = tabs.front()->ActualWidth();
    selected = ((selected + by) % count + count) % count;
    // Half a width more on both sides, which is the furthest the clamp below lets the strip start;
    // otherwise a gap would show at the edge during the slide.
    Place(width / 2);
    // The distance between the centres of the old and the new middle tab if they are neighbours:
    // widths of 120 and 160 give 140 - 20 = 120. The strip starts that far off, so the old tab
    // first stands where it was. A click further out slides by one such step, too.
    const float way = (before + tabs.front()->ActualWidth()) / 2 - overlap;
    const float from = strip->X() + (by > 0 ? way : -way); // a slide that still runs goes on
    sliding.Init(Bind<&engine::Drawable::SetX>(strip.Get()), engine::SimpleTween::EaseLinear,
        std::clamp(from, -width / 2, width / 2), 0, slideTime);
    // Moves the strip to its starting point at once, so the newly placed tabs don't show in their
    // final place first.
    sliding.ForceUpdateCall();
    OnSelected(selected);
}

bool ConsoleModalMenuSelector::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down
        || (button != GamepadButton::LeftBump && button != GamepadButton::RightBump))
        return false;
    Shift(button == GamepadButton::RightBump ? 1 : -1);
    return true;
}

}
