/*
 * Shows cards in a grid that scrolls sideways, with arrows when the columns don't all fit.
 * SetCards and Layout may come in either order, as both end in FillList, which works out the card
 * size and rebuilds the list once a size is known. The list gets its cards from MakeCard, which
 * puts the caller's contents into a panel. Each scroll updates the arrows.
 */
#include "game/dialogs/hero/console/valdrun_info_cards.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"

#include <numeric>

namespace game
{

namespace
{

constexpr float gap = 10, padding = 12;
constexpr Vector2 arrowSize{36, 80};
// Some tolerance, so that an arrow is also disabled when the list stops just short of an end.
constexpr float atStart = 0.03f, atEnd = 0.97f;
constexpr std::int32_t maskLayer = 3; // the list of swaps beside it has the usual one

}

ValdrunInfoCards::ValdrunInfoCards(std::int32_t columns, std::int32_t rows, float contentsScale)
    : columns(columns),
      rows(rows),
      contentsScale(contentsScale),
      list(New<engine::ScrollWindow<std::int32_t>>(maskLayer)),
      arrows(New<engine::LeftRightButtons>())
{
    list->SetHorz(true);
    list->RemoveScrollBar();
    list->DisplayItemSource = Bind<&ValdrunInfoCards::MakeCard>(this);
    // Nothing to take back, since MakeCard makes a new card for each request.
    list->DisplayItemReturn = Bind(this, [](engine::Drawable*) { });
    list->ScrollPane().OnScroll.Add(Bind<&ValdrunInfoCards::Scrolled>(this));
    addChild(list);
    arrows->SetSize(arrowSize.x, arrowSize.y);
    arrows->OnButtonClicked = Bind<&ValdrunInfoCards::Step>(this);
    addChild(arrows);
}

void ValdrunInfoCards::SetCards(
    std::int32_t newCount, Callback<Ref<engine::Drawable>(std::int32_t, float width)> newMake)
{
    count = newCount;
    // Kept, because each later layout builds the cards anew.
    makeContents = std::move(newMake);
    FillList();
}

void ValdrunInfoCards::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    arrows->SetY(std::floor((size.y - arrowSize.y) / 2));
    arrows->Layout(size.x);
    FillList();
}

void ValdrunInfoCards::FillList()
{
    if (size.x <= 0)
        return;
    // Columns needed, rounded up: 7 cards in 2 rows take 4.
    const std::int32_t filled = (count + rows - 1) / rows;
    arrows->SetVisible(filled > columns);
    // The arrows take room on both sides, and only if they are shown.
    const float left = arrows->Visible() ? arrowSize.x + gap : 0, room = size.x - 2 * left;
    // There is one gap fewer than there are columns, hence the gap added first. A room of 620 with
    // 3 columns gives 630 / 3 - 10 = 200 for each card.
    card = {std::floor((room + gap) / float(columns) - gap), std::floor((size.y + gap) / float(rows) - gap)};
    list->SetX(left);
    list->Clear(); // its cards may have had another size
    list->Layout(std::int32_t(room), std::int32_t(size.y), rows, {gap, gap}, false);
    // Whole columns, and at least one full view of them. With 3 columns and 2 rows, 2 cards get 6
    // places, and the other 4 show empty panels.
    std::vector<std::int32_t> places(std::size_t(std::max(filled, columns) * rows));
    std::iota(places.begin(), places.end(), 0);
    list->SetItems(places, std::int32_t(card.x), std::int32_t(card.y));
    list->Refresh();
    // Sets the arrows for the new contents even if the list reports no scroll.
    Scrolled();
}

Ref<engine::Drawable> ValdrunInfoCards::MakeCard(const std::int32_t& index) const
{
    const auto made = New<engine::Drawable>();
    engine::AddPanel(*made, "ContainerBox1", {0, 0, card.x, card.y});
    if (index >= count)
        return made;
    const Vector2 room = card - Vector2{2 * padding, 2 * padding};
    // The contents are made narrower by the scale, so that they fill the card's inner width once
    // enlarged.
    const Ref<engine::Drawable> contents = makeContents(index, room.x / contentsScale);
    // Contents that are too high shrink to fit: with 150 of room, a height of 200 gets a scale of
    // at most 0.75. The least height of 1 avoids a division by zero.
    const float height = contents->Height(), scale = std::min(contentsScale, room.y / std::max(height, 1.f));
    contents->SetScale(scale);
    contents->SetPosition({padding, padding + std::floor((room.y - height * scale) / 2)});
    made->addChild(contents);
    return made;
}

// --- Scrolling

void ValdrunInfoCards::ScrollToStart()
{
    list->SetScrollPercent(0, true);
}

void ValdrunInfoCards::Step(bool right)
{
    // The pane speaks of down and up, which are right and left in this horizontal list.
    if (right)
        list->ScrollPane().ScrollDownOneColumn();
    else
        list->ScrollPane().ScrollUpOneColumn();
}

void ValdrunInfoCards::Scrolled()
{
    const float percent = list->GetScrollPercent();
    arrows->SetLeftButtonEnabled(percent > atStart);
    arrows->SetRightButtonEnabled(percent < atEnd);
}

bool ValdrunInfoCards::OnAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // True only if the list took the stick's movement, so the caller can tell whether it was used.
    return mode == engine::GamepadAxisMode::Sustain && axis != engine::GamepadAxis::None
        && list->ScrollByGamepad(stick);
}

}
