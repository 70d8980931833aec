/*
 * Lists graphics in a scrolling pane, each row coloured by its load state. SetGraphics adds a
 * light entry for each graphic; the pane gets the row for an entry from MakeItem and gives it back
 * through ReturnItem, so rows come from a pool and show different graphics over time. A row
 * listens to the graphic it shows, and a press and release close together reach the list through
 * OnClick.
 */
#include "engine/ui/dialogs/graphic_file_list.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_def.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_pane_vh_recycling.h"
#include "engine/ui/ui_colors.h"

namespace engine
{

namespace
{

using ItemPool = SharedPool<GraphicFileListItem>;
constexpr std::int32_t lineHeight = 20;
constexpr float margin = 50; // above and below the list

// A graphic that has neither loaded nor failed gets the dark blue of the default case.
Color ColorOf(const GraphicDef& graphic)
{
    switch (graphic.LoadStatus) {
    case GraphicDef::LoadState::Loaded:
        return UIConstants::Rgb(53, 127, 201);
    case GraphicDef::LoadState::Failed:
        return UIConstants::Rgb(230, 60, 60);
    default:
        return UIConstants::Rgb(30, 60, 100);
    }
}

}

GraphicFileListItem::GraphicFileListItem()
    : background(AddBox(*this, {}, Color::Clear)),
      nameText(AddLabel(*this, "", "Verdana12"))
{
    background->Events().MouseDown.Add(Bind<&GraphicFileListItem::Pressed>(this));
    background->Events().MouseUp.Add(Bind<&GraphicFileListItem::Released>(this));
}

std::string GraphicFileListItem::Describe(const GraphicDef& graphic)
{
    return base::Concat(graphic.ID, ": ", graphic.Name(), " v", graphic.Version);
}

void GraphicFileListItem::Init(GraphicDef& graphic)
{
    // A reused row must leave its former graphic first, or changes of that one would still reach
    // it.
    if (def)
        def->OnChange.Remove(Bind<&GraphicFileListItem::DefChanged>(this));
    def = &graphic;
    def->OnChange.Add(Bind<&GraphicFileListItem::DefChanged>(this));
    // Set before SetWidth, which paints the background with it.
    color = ColorOf(graphic);
    ChangeText(*nameText, Describe(graphic));
    // The width stays the same; the call repaints the background and centres the new text.
    SetWidth(width);
}

void GraphicFileListItem::SetWidth(float to)
{
    width = to;
    background->Sprite().SetAsBox(std::int32_t(width), lineHeight, color);
    // Centred in the line: a text 14 high is placed at (20 - 14) / 2 = 3.
    nameText->SetPosition({5, (lineHeight - nameText->TextHeight()) / 2});
}

// A press that moves scrolls the list.
void GraphicFileListItem::Pressed()
{
    pressedAt = MouseUpdater::Instance().MousePos;
}

void GraphicFileListItem::Released()
{
    constexpr float farthest = 15;
    const Vector2 way = MouseUpdater::Instance().MousePos - pressedAt;
    // Compares squares, which saves the root. A way of 10 and 10 gives 200, less than 225, and is
    // a click; 9 and 12 give exactly 225 and are not.
    if (way.x * way.x + way.y * way.y < farthest * farthest)
        OnClick(*def);
}

GraphicFileList::GraphicFileList()
    : pane(New<ScrollPaneVHRecycling<GraphicDef*, GraphicFileListItem>>()),
      scrollBar(New<ScrollBar>())
{
    scrollBar->SetScrollPane(pane);
    scrollBar->Init();
    addChild(pane);
    addChild(scrollBar);
    SetSize(width, 400);
}

void GraphicFileList::SetSize(float newWidth, float newHeight)
{
    width = newWidth;
    // The margin is taken off twice, so a list 400 high has a pane and a scroll bar of 300, both
    // starting at 50.
    const float height = newHeight - 2 * margin;
    scrollBar->SetHeight(height);
    pane->Init(std::int32_t(height));
    pane->UpdateItemPositions(0, 0);
    pane->SetPosition({0, margin});
    scrollBar->SetPosition({width - scrollBar->Width(), margin});
}

void GraphicFileList::SetGraphics(std::span<GraphicDef* const> graphics)
{
    pane->ClearPane();
    // No row is made here, only an entry that knows how to get one and give it back. Entries are
    // 21 high and rows 20, which leaves a gap of 1 between them.
    for (GraphicDef* graphic : graphics)
        pane->AddItem(New<RecycledScrollItem<GraphicDef*, GraphicFileListItem>>(graphic, 120, lineHeight + 1,
            Callback<Ref<GraphicFileListItem>(GraphicDef* const&)>(Bind<&GraphicFileList::MakeItem>(this)),
            Callback<void(GraphicFileListItem*)>(Bind<&GraphicFileList::ReturnItem>(this))));
    pane->UpdateItemPositions(0, 0);
}

Ref<GraphicFileListItem> GraphicFileList::MakeItem(GraphicDef* const& graphic)
{
    const Ref<GraphicFileListItem> item = ItemPool::Instance().GetNextObject();
    // Set at every use, since the pool is shared and the row may have served another list.
    item->OnClick = Bind<&GraphicFileList::Selected>(this);
    DrawableEventDispatcher& events = item->Background().Events();
    // Init sets the graphic, so this has to be asked before it. A row that has been used keeps
    // these handlers; adding them again at each use would pile them up.
    if (!item->Def()) { // a new item of the pool
        events.MouseFlick.Add(Bind<&ScrollBar::Flicked>(scrollBar));
        events.MouseDown.Add(Bind<&ScrollBar::BeginTouchScroll>(scrollBar));
    }
    item->Init(*graphic);
    // Init has painted the row with the width of its last use; this gives it the width of the
    // list.
    item->SetWidth(width);
    return item;
}

void GraphicFileList::ReturnItem(GraphicFileListItem* item)
{
    ItemPool::Instance().ReturnObject(item);
}

}
