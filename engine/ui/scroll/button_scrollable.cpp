/*
 * Shows one value at a time between two arrow buttons and walks through a range of indices by
 * click or by the Left and Right keys. Both go through Step, which wraps around if looping is on,
 * and then SetCurrentIndex, which drops an index out of range or else stores it, redraws by Show
 * and calls onChange. Show fetches the text from the derived class and lays the parts out again in
 * the last known size, so Start has to run before there is anything to show.
 */
#include "engine/ui/scroll/button_scrollable.h"

#include "base/log.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "platform/input/key_code.h"

namespace engine
{

ButtonScrollableBase::ButtonScrollableBase()
    : background(AddPanel(*this, "circle_16")),
      next(AddButton(*this, "Button_SimpleYellow", "", {25, 30})),
      prev(AddButton(*this, "Button_SimpleYellow", "", {25, 30})),
      nextIcon(AddGraphic(*this, "Icon_ScrollArrow")),
      prevIcon(AddGraphic(*this, "Icon_ScrollArrow")),
      text(New<Drawable>()),
      keys(*background, Bind<&ButtonScrollableBase::KeyPressed>(this))
{
    IsGamepadTraversible = true;
    addChild(text);
    background->SetNineRect(CenterNineRect);
    background->SetTint(Color::Black);
    background->SetAlpha(0.25f);
    next->OnClick = Bind<&ButtonScrollableBase::NextClicked>(this);
    prev->OnClick = Bind<&ButtonScrollableBase::PrevClicked>(this);
    for (Drawable* icon : {nextIcon.Get(), prevIcon.Get()}) {
        icon->SetScale(0.75f);
        icon->SetMouseEnabled(false);
    }
    nextIcon->SetScaleX(-0.75f); // points to the right
}

void ButtonScrollableBase::Start(std::int32_t size, std::int32_t first, bool loop, std::string_view textFont)
{
    if (size == 0)
        return base::Log::Error("Empty lis into button scrollable");
    count = size;
    // With a size of 0 the upper bound would be -1, below the lower one, which clamp doesn't
    // allow; hence the return above.
    current = std::clamp(first, 0, count - 1);
    loops = loop;
    font = textFont;
    // Not by SetCurrentIndex, so the first value is shown without a call of onChange.
    Show();
}

void ButtonScrollableBase::Show()
{
    const auto enable = [this](DrawableButton& button, Drawable& icon, bool to) {
        // When looping, both buttons stay enabled even at the ends.
        button.SetEnabled(to || loops);
        icon.SetGreyscale(!button.Enabled());
    };
    enable(*next, *nextIcon, current + 1 < count);
    enable(*prev, *prevIcon, current > 0);
    text->SetText(TakeValue(current), font);
    Layout(lastWidth, lastHeight);
}

void ButtonScrollableBase::SetCurrentIndex(std::int32_t to)
{
    if (to < 0 || to >= count)
        return;
    current = to;
    Show();
    onChange();
}

void ButtonScrollableBase::Step(std::int32_t by)
{
    // Adding count keeps the left side of % from being negative: of 5 entries, a step back from 0
    // gives (0 - 1 + 5) % 5 = 4. Without looping, -1 is passed on and dropped.
    SetCurrentIndex(loops && count > 0 ? (current + by + count) % count : current + by);
}

bool ButtonScrollableBase::KeyPressed(platform::KeyCode key)
{
    if (key != platform::KeyCode::Left && key != platform::KeyCode::Right)
        return false;
    Step(key == platform::KeyCode::Left ? -1 : 1);
    // The key counts as handled even if the step led nowhere.
    return true;
}

void ButtonScrollableBase::Layout(std::int32_t width, std::int32_t height)
{
    lastWidth = width;
    lastHeight = height;
    const auto space = float(SpaceBetweenButtonsAndBackground);
    // With a width of 300, buttons of 40 and a space of 10, room is 300 - 2 * 50 = 200. The
    // background starts at 50 and the next button at 260, so it ends at 300.
    const float button = prev->Width(), room = float(width) - 2 * (space + button);
    const auto middle = [&](float size) { return (float(height) - size) / 2; };
    background->SetWidth(room);
    background->SetHeight(float(height));
    background->SetX(space + button);
    text->SetPosition({(float(width) - std::max(text->Width(), text->TextWidth())) / 2, middle(text->TextHeight())});
    prev->SetPosition({0, middle(prev->Height())});
    next->SetPosition({button + 2 * space + room, middle(next->Height())});
    const float icon = std::abs(nextIcon->Width());
    prevIcon->SetPosition(
        prev->Position() + Vector2{(button - icon) / 2, (prev->Height() - prevIcon->Height()) / 2 - 1});
    // Flipped, it begins at its right edge.
    nextIcon->SetPosition(
        next->Position() + Vector2{(button + icon) / 2, (next->Height() - nextIcon->Height()) / 2 - 1});
}

}
