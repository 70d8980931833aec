/*
 * Shows favors as a horizontal strip of buttons, with exactly one or none chosen. Init rebuilds
 * the strip and centers it, and clicks and arrows both go through Choose, which updates the look
 * before it calls OnChosen. The favors and buttons lists run in parallel, and chosen indexes both,
 * so they may only be replaced together.
 */
#include "game/dialogs/blessings/divine_favor_scroll.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/dialogs/blessings/favor_text.h"

namespace game
{

namespace
{

constexpr std::int32_t buttonWidth = 56, buttonHeight = 54, gap = 5;
constexpr float arrowWidth = 30;
constexpr std::int32_t maskLayer = 3; // the blessings below scroll behind another

}

DivineFavorScroll::DivineFavorScroll(float width, Arrows shown)
    : width(width),
      shownArrows(shown),
      window(New<Window>(maskLayer)),
      arrows(New<engine::LeftRightButtons>())
{
    window->SetHorz(true);
    window->RemoveScrollBar();
    // The window borrows buttons by raw pointer. The buttons list holds the references, which is
    // why TakeBack has nothing to do.
    window->DisplayItemSource = Bind<&DivineFavorScroll::Lend>(this);
    window->DisplayItemReturn = Bind<&DivineFavorScroll::TakeBack>(this);
    addChild(window);
    arrows->SetSize(arrowWidth, buttonHeight);
    arrows->Layout(width);
    arrows->OnButtonClicked = Bind<&DivineFavorScroll::Step>(this);
    addChild(arrows);
}

void DivineFavorScroll::Init(std::vector<ResetCurrencyDef*> all, const ResetCurrencyDef* selected)
{
    favors = std::move(all);
    // If selected isn't in the list, this gives favors.size(), which means that none is chosen.
    chosen = std::size_t(std::ranges::find(favors, selected) - favors.begin());
    buttons.clear();
    std::vector<engine::DrawableButton*> shown;
    for (std::size_t i = 0; i < favors.size(); ++i)
        shown.push_back(buttons.emplace_back(MakeButton(i)));

    // Eight favors need 8 * 61 - 5 = 483. In a width of 400 that brings up the arrows, which take
    // 35 on each side and leave room for 330.
    const float needed = float(favors.size()) * (buttonWidth + gap) - gap;
    const bool hasArrows = shownArrows == Arrows::Always || needed > width;
    const float room = hasArrows ? std::min(needed, width - 2 * (arrowWidth + gap)) : needed;
    arrows->SetVisible(hasArrows);
    // Rounded down so that the strip starts on a whole pixel.
    window->SetPosition({std::floor((width - room) / 2), 0});
    window->Layout(std::int32_t(room), std::int32_t(FixedHeight), 1, {gap, 0}, false);
    window->SetItems(shown, buttonWidth, buttonHeight);
    ShowChosen();
}

Ref<engine::DrawableButton> DivineFavorScroll::MakeButton(std::size_t index)
{
    const ResetCurrencyDef& favor = *favors[index];
    const auto button = New<engine::DrawableButton>("Button_SimpleBlue");
    button->SetDimensions(buttonWidth, buttonHeight);
    button->SetIcon(favor.BoxGraphicID > 0 ? favor.BoxGraphicID : FavorIcon(favor), 6);
    button->SetName("favor " + favor.Name);
    // Capturing the index is enough, since Init replaces the buttons whenever it replaces the
    // favors.
    button->OnClick = Bind(this, [this, index] { Choose(index); });
    return button;
}

void DivineFavorScroll::Choose(std::size_t index)
{
    // The range test also stops a step to the right from the last favor. Choosing the current
    // favor again doesn't call OnChosen.
    if (!enabled || index == chosen || index >= favors.size())
        return;
    chosen = index;
    ShowChosen();
    OnChosen(*favors[index]);
}

void DivineFavorScroll::Step(bool right)
{
    // chosen is unsigned, so 0 - 1 would wrap round to a huge index. With none chosen, a step to
    // the left lands on the last favor.
    if (!right && chosen == 0)
        return;
    Choose(right ? chosen + 1 : chosen - 1);
    // Scrolls to chosen and not to the index asked for, because Choose may have refused it.
    window->ScrollPane().ScrollToItemIndex(std::int32_t(chosen));
}

void DivineFavorScroll::SetEnabled(bool to)
{
    enabled = to;
    ShowChosen();
}

void DivineFavorScroll::ShowChosen()
{
    for (std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->SetBackgroundGraphic(i == chosen ? "Button_SimpleYellow"
                : favors[i]->IsPermanent             ? "Button_SimpleBlue"
                                                     : "Button_SimpleGreen"); // can only be converted
        // The chosen button stays enabled even when the strip is disabled, so that it still stands
        // out; Choose ignores its clicks then.
        buttons[i]->SetEnabled(enabled || i == chosen);
    }
    arrows->SetLeftButtonEnabled(enabled && chosen > 0);
    arrows->SetRightButtonEnabled(enabled && chosen + 1 < favors.size());
}

}
