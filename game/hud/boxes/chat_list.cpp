/*
 * Keeps chat rows as data and shows them through a scroll window, which gets its items from
 * MakeRow. The window is told the height of a row when it is added, so AddToWindow builds an item
 * just to measure it. Heights depend on the row width, which is why Layout computes that width and
 * then fills the window anew.
 */
#include "game/hud/boxes/chat_list.h"

#include "engine/display/mouse_updater.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/hud/boxes/chat_message_item.h"
#include "game/server/chat_message_def.h"

namespace game
{

namespace
{

constexpr std::size_t mostRows = 199;
constexpr float rowGap = 5;

}

ChatList::ChatList(std::int32_t maskLayer)
    : background(engine::AddPanel(*this, "BGThin")),
      window(New<Window>(maskLayer))
{
    window->DisplayItemSource = Bind<&ChatList::MakeRow>(this);
    addChild(window);
}

void ChatList::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    window->SetPosition({7, 4});
    window->Layout(width - 15, height - 6);
    rowWidth = size.x - 15 - float(window->ScrollBarWidth());
    Fill();
}

void ChatList::SetRows(std::vector<Ref<ChatMessageDef>> to)
{
    rows = std::move(to);
    Fill();
}

void ChatList::Add(Ref<ChatMessageDef> row)
{
    // Read before the row is added, since a longer list changes the percentage.
    const float scrolled = window->GetScrollPercent();
    rows.push_back(std::move(row));
    // With 199 rows held, the new one makes 200 and the first is erased.
    if (rows.size() > mostRows)
        rows.erase(rows.begin());
    AddToWindow(rows.back());
    window->Refresh();
    // A reader at the very end, or within the first 5 percent, is taken to the new row; at 0.5 the
    // view is left alone.
    if (scrolled >= 1 || scrolled < 0.05f)
        ScrollToEnd();
}

void ChatList::ScrollToStart()
{
    window->SetScrollPercent(0, true);
}

void ChatList::ScrollToEnd()
{
    window->SetScrollPercent(1, true);
}

void ChatList::Fill()
{
    // Before the first Layout there is no width to measure with. The rows wait in the vector until
    // Layout fills the window.
    if (rowWidth <= 0)
        return;
    const float scrolled = window->GetScrollPercent();
    window->Clear();
    for (const Ref<ChatMessageDef>& row : rows)
        AddToWindow(row);
    window->Refresh();
    window->SetScrollPercent(scrolled, true);
}

void ChatList::AddToWindow(const Ref<ChatMessageDef>& row)
{
    const auto measured = New<ChatMessageItem>(*row, rowWidth);
    window->AddItem(row, std::int32_t(rowWidth), std::int32_t(measured->Height() + rowGap));
}

Ref<ChatMessageItem> ChatList::MakeRow(const Ref<ChatMessageDef>& row)
{
    const auto item = New<ChatMessageItem>(*row, rowWidth);
    item->OnClick = Bind<&ChatList::RowClicked>(this);
    return item;
}

// Rows reach beyond the list's edges.
void ChatList::RowClicked(ChatMessageDef& row)
{
    if (background->ScreenBounds().Contains(engine::MouseUpdater::Instance().MousePos))
        OnClicked(row);
}

}
