/*
 * Fills a scrolling list with posts and fits the height of its entries to them. The list holds
 * places in stream->News and borrows items to show them, so Init and then Layout must run before
 * an item can be filled at the right width. A picture that loads later makes its item taller, and
 * a timer then copies the new heights to the entries.
 */
#include "game/dialogs/stream/stream_news_panel.h"

#include "engine/ui/kit.h"
#include "game/defs/features/stream_def.h"
#include "game/dialogs/stream/stream_news_display_item.h"

namespace game
{

namespace
{

constexpr std::int32_t edge = 4, spacing = 4;

}

StreamNewsPanel::StreamNewsPanel() : background(engine::AddPanel(*this, "ContainerBox1")), posts(New<Posts>())
{
    IsGamepadTraversible = true;
    posts->LendFromPool(Bind<&StreamNewsPanel::FillItem>(this), &StreamNewsPanel::ClearItem);
    posts->SetPosition({edge, edge});
    addChild(posts);
}

void StreamNewsPanel::Init(StreamDef& shown)
{
    posts->Clear();
    stream = &shown;
    for (std::size_t i = 0; i < stream->News.size(); ++i)
        posts->AddItem(std::int32_t(i));
}

void StreamNewsPanel::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    // FillItem uses this width too, so it is set before the list is laid out. 300 wide with a
    // scroll bar of 20 leaves 300 - 8 - 20 = 272.
    itemWidth = width - 2 * edge - posts->ScrollBarWidth();
    // Pictures add their height when they come.
    const Ref<StreamNewsDisplayItem> measure = New<StreamNewsDisplayItem>();
    for (auto* const entry : posts->ScrollPane().Items()) {
        measure->Init(*stream->News[std::size_t(entry->Data())]);
        measure->Layout(itemWidth);
        entry->SetWidth(float(itemWidth));
        entry->SetHeight(measure->Height());
    }
    posts->Layout(width - 2 * edge, height - 2 * edge, 1, {spacing, spacing});
}

void StreamNewsPanel::Clear()
{
    placing.Stop();
    // The entries are places in the stream's posts, so they go before the stream is let go.
    posts->Clear();
    stream = nullptr;
}

void StreamNewsPanel::FillItem(StreamNewsDisplayItem& item, const std::int32_t& index)
{
    // Set before Init, which may already bring a known picture.
    item.OnNewsGraphicLoaded = Bind<&StreamNewsPanel::ItemGraphicLoaded>(this);
    item.Init(*stream->News[std::size_t(index)]);
    item.Layout(itemWidth);
}

void StreamNewsPanel::ClearItem(StreamNewsDisplayItem& item)
{
    item.OnNewsGraphicLoaded = nullptr;
}

// Pictures that are known come while the list still asks for their item.
void StreamNewsPanel::ItemGraphicLoaded()
{
    placing.Start(0, Bind<&StreamNewsPanel::PlaceItems>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void StreamNewsPanel::PlaceItems()
{
    // Entries without a lent item keep the height they have.
    for (auto* const entry : posts->ScrollPane().Items())
        if (const StreamNewsDisplayItem* const item = entry->Clip())
            entry->SetHeight(item->Height());
    posts->Refresh();
}

}
