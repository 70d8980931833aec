/*
 * Fills a scroll window with one row per patron and marks one of them at a time. Init makes the
 * rows anew; clicks and Select both end in Clicked, which moves the mark and tells the owner
 * through OnSelected. Init itself selects nothing, so a mark appears only with the next Select or
 * click.
 */
#include "game/dialogs/patrons/patron_list_panel.h"

#include "engine/ui/kit.h"
#include "game/dialogs/patrons/patron_list_item.h"

namespace game
{

namespace
{

constexpr float border = 8;
constexpr std::int32_t itemHeight = 84, gap = 4;

}

PatronListPanel::PatronListPanel(Vector2 size)
    : inside(size - 2 * Vector2{border, border}),
      window(New<engine::ScrollWindow<PatronListItem*, PatronListItem>>())
{
    engine::AddPanel(*this, "FancyInnerContainerBox", {0, 0, size.x, size.y});
    window->DisplayItemSource = Bind<&PatronListPanel::Lend>(this);
    window->DisplayItemReturn = Bind<&PatronListPanel::TakeBack>(this);
    window->SetPosition({border, border});
    addChild(window);
}

void PatronListPanel::Init(std::span<const Ref<PatronDef>> patrons)
{
    // The window is emptied first, as it works on plain pointers to the rows that are owned by
    // items.
    window->Clear();
    items.clear();
    // The bar takes its room only where it is needed.
    const bool hasBar = float(patrons.size()) * (itemHeight + gap) > inside.y;
    // Each row counts as 84 + 4 = 88: an inside height of 500 holds five (440), and a sixth (528)
    // brings the bar.
    hasBar ? window->AddScrollBar() : window->RemoveScrollBar();
    window->Layout(std::int32_t(inside.x), std::int32_t(inside.y), 1, {0, gap});
    const std::int32_t itemWidth = std::int32_t(inside.x) - (hasBar ? window->ScrollBarWidth() + gap : 0);
    std::vector<PatronListItem*> shown;
    for (PatronDef* const patron : patrons) {
        const Ref<PatronListItem> item = items.emplace_back(
            New<PatronListItem>(*patron, Vector2{float(itemWidth), itemHeight}, Bind<&PatronListPanel::Clicked>(this)));
        shown.push_back(item);
    }
    window->SetItems(shown, itemWidth, itemHeight);
    window->Refresh();
}

void PatronListPanel::Select(const PatronDef* patron)
{
    // With no rows at all, nothing is selected and OnSelected isn't called.
    const auto found = std::ranges::find_if(items, [&](PatronListItem* item) { return &item->Patron() == patron; });
    if (!items.empty())
        Clicked(found == items.end() ? *items.front() : **found);
}

void PatronListPanel::Clicked(PatronListItem& clicked)
{
    for (PatronListItem* const item : items)
        item->SetSelected(item == &clicked);
    OnSelected(clicked.Patron());
}

// The panel keeps its items, in view or not.
Ref<PatronListItem> PatronListPanel::Lend(PatronListItem* const& item)
{
    return item;
}

}
