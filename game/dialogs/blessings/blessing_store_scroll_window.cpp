/*
 * Fills a scroll window with one item per tier and rebuilds them all on each Init, while the
 * scroll position survives. The items are owned here; the window gets them through Lend, which
 * hands back the very item it was given, so TakeBack has nothing to do.
 */
#include "game/dialogs/blessings/blessing_store_scroll_window.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"

namespace game
{

namespace
{

constexpr float padding = 8;

}

BlessingStoreScrollWindow::BlessingStoreScrollWindow(Vector2 size) : size(size), window(New<Window>())
{
    engine::AddPanel(*this, "ContainerBox4", {0, 0, size.x, size.y});
    window->SetPosition({padding, padding});
    window->DisplayItemSource = Bind<&BlessingStoreScrollWindow::Lend>(this);
    window->DisplayItemReturn = Bind<&BlessingStoreScrollWindow::TakeBack>(this);
    window->Layout(std::int32_t(size.x - 2 * padding), std::int32_t(size.y - 2 * padding));
    addChild(window);
}

void BlessingStoreScrollWindow::Init(std::span<ResetTierDef* const> tiers)
{
    // Read only while there are items, so an Init with no tiers stores the position and the next
    // one restores it. Values above 1 are capped.
    if (!items.empty())
        position = std::min(window->GetScrollPercent(), 1.f);
    // Two paddings are the window's inset, the third a gap beside the scroll bar: 935 wide with a
    // bar of 20 leaves 891.
    const float width = size.x - 3 * padding - float(window->ScrollBarWidth());
    window->Clear();
    items.clear();
    for (ResetTierDef* const tier : tiers) {
        items.push_back(New<BlessingsTierItem>(*tier, width, OnPurchase));
        window->AddItem(items.back(), std::int32_t(width), std::int32_t(items.back()->FullHeight()));
    }
    window->Refresh();
    window->SetScrollPercent(position, true);
}

void BlessingStoreScrollWindow::UpdateItems()
{
    for (const Ref<BlessingsTierItem>& item : items)
        item->Update();
}

void BlessingStoreScrollWindow::Animate(float elapsed)
{
    for (const Ref<BlessingsTierItem>& item : items)
        item->Animate(elapsed);
}

}
