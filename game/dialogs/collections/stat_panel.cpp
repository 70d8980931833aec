/*
 * Shows either the overview, as a grid of pooled boxes, or the page of one category; a null
 * `category` means the overview. Both forms of Init() clear the panel, extend the header's path,
 * fill and lay out the panel and then refresh the gamepad's owner. A category builds its page in
 * PopulateStatPanel(), InitStatPanel() and LayoutStatPanel(), called in this order, and the
 * header's switch repeats just the last two. Gamepad input goes to the page's own callbacks first
 * and is handled here if they decline it.
 */
#include "game/dialogs/collections/stat_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/dialogs/collections/campaign_adventure_entry.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/user/completion/data_summary_handler.h"
#include "game/user/completion/user_completion_handler.h"

namespace game
{

using BoxPool = engine::SharedPool<SummaryBoxItem>;

StatPanel::StatPanel(HeaderBar& header) : header(header)
{
    header.OnSwitched = Bind<&StatPanel::Switched>(this);
}

// The header holds the state of the switch. The panel asks for it each time and keeps no copy that
// could differ.
bool StatPanel::IsPremium() const
{
    return header.IsPremium();
}

// --- Pages

void StatPanel::Open(UserCompletionHandler& completion, DataSummaryHandler* openTo)
{
    // Set before the request, so that an answer finds it. The reference in `page` keeps the
    // category alive while the request runs.
    completion.OnDataReady = Bind(this, [this, &completion, page = Ref(openTo)] {
        completion.OnDataReady = nullptr; // others load the data, too
        // The overview comes first even if a category opens next: it starts the header's path
        // anew, and the category's step is then added behind it.
        Init(completion);
        if (page)
            Init(*page);
    });
    completion.RefreshData();
    Init(completion); // with the game's own figures, until the server answers
}

void StatPanel::Init(UserCompletionHandler& completion)
{
    Clear();
    all = &completion;
    header.ClearBreadcrumbs();
    header.AddBreadcrumb(completion.ShortName(), Bind(this, [this] { Init(*all); }));
    for (const Ref<DataSummaryHandler>& each : completion.SummaryHandlers())
        if (each->Visible())
            AddBoxItem(*each);
    ShowHead();
    Layout();
    engine::GamepadManager::Instance().RefreshOwner();
}

void StatPanel::Init(DataSummaryHandler& shown)
{
    // Taken before Clear(), which drops `category`: that may be the last reference to `shown`.
    const Ref<DataSummaryHandler> page = &shown;
    Clear();
    category = page;
    // The step holds a reference of its own, so the page can be opened again after `category` has
    // moved on.
    header.AddBreadcrumb(page->ShortName(), Bind(this, [this, page] { Init(*page); }));
    // Needs `category` to be set already, or the header would show the overview's name and
    // progress.
    ShowHead();
    page->PopulateStatPanel(*this);
    page->InitStatPanel(*this, IsPremium());
    Layout();
    engine::GamepadManager::Instance().RefreshOwner();
}

void StatPanel::Clear()
{
    // The boxes go back to the pool before the other children are removed, so that none is left
    // behind with its parent or its callback.
    ReturnBoxItems();
    RemoveAllChildren();
    category = nullptr;
    // These two belong to the page that is closing. Left in place, they would take the next page's
    // input.
    OnPageButton = nullptr;
    OnPageAxis = nullptr;
}

void StatPanel::ShowHead()
{
    header.SetTitle(base::ToUpper(category ? category->PanelName() : all->PanelName()));
    header.SetProgress(category ? category->GetProgress(IsPremium()) : all->GetProgress(IsPremium()));
}

// Updates what is shown without building it again. The boxes of the overview keep their places, so
// nothing more is done there; a page may show other contents after the switch and is filled and
// laid out once more.
void StatPanel::Switched(bool premium)
{
    ShowHead();
    for (const Ref<SummaryBoxItem>& box : boxes)
        box->SetPremiumState(premium);
    if (!category)
        return;
    category->InitStatPanel(*this, premium);
    Layout();
    engine::GamepadManager::Instance().RefreshOwner();
}

void StatPanel::Refresh()
{
    if (!category)
        return;
    // The answer goes through Switched() and not Init(), which would add the page's nodes and its
    // step in the path a second time. If another page or the overview is open by then, that one is
    // updated.
    all->OnDataReady = Bind(this, [this] {
        all->OnDataReady = nullptr;
        Switched(IsPremium());
    });
    all->RefreshData();
}

bool StatPanel::CloseFilter()
{
    // A filter may be nested deep in the page, so the search goes through the gamepad elements and
    // not the panel's own children. It ends at the first expanded one.
    for (engine::IGamepadElement* const element : GetAllGamepadElements())
        if (auto* const filter = dynamic_cast<engine::FilterPanel*>(element); filter && filter->Expanded())
            return filter->Collapse(), true;
    return false;
}

// --- Boxes

SummaryBoxItem& StatPanel::AddBoxItem(DataSummaryHandler& shown)
{
    const Ref<SummaryBoxItem> box = BoxPool::Instance().GetNextObject();
    FillBoxItem(*box, shown);
    boxes.push_back(box);
    addChild(box);
    return *box;
}

void StatPanel::FillBoxItem(SummaryBoxItem& box, DataSummaryHandler& shown)
{
    box.Init(shown, IsPremium());
    // The box holds its category weakly, and a click after the category is gone does nothing.
    box.OnClick = Bind(this, [this, clicked = Weak(&shown)] {
        if (clicked)
            BoxClicked(*clicked);
    });
}

void StatPanel::ReturnBoxItems()
{
    // The exchange empties `boxes` before the loop starts, so nothing called from here can meet a
    // box that was already given back, and a second call finds none.
    for (const Ref<SummaryBoxItem>& box : std::exchange(boxes, {})) {
        // Detached and unbound before it is returned, since the pool may hand it to another user
        // next.
        box->RemoveFromParent();
        box->OnClick = nullptr; // pages may have bound what they own
        BoxPool::Instance().ReturnObject(box);
    }
}

void StatPanel::BoxClicked(DataSummaryHandler& clicked)
{
    // Boxes are shown before the server has answered. Until the data is loaded, clicks on them are
    // ignored.
    if (all && !all->IsLoaded())
        return;
    // Must come before Init(), which changes `category`: the choice is stored under the page on
    // which the click was made.
    lastChosen[category.Get()] = &clicked;
    Init(clicked);
}

// --- Layout

void StatPanel::Layout(std::int32_t width, std::int32_t height)
{
    panelWidth = width > 0 ? width : panelWidth;
    panelHeight = height > 0 ? height : panelHeight;
    // Both forms of Init() call this without a size, perhaps before there was one. The first call
    // with a size then places what is shown.
    if (panelWidth == 0)
        return;
    if (category)
        category->LayoutStatPanel(*this, panelWidth, panelHeight);
    else
        LayoutOverview();
}

// Three columns and five rows. The first box fills four cells, and the last row has boxes of its own width.
void StatPanel::LayoutOverview()
{
    // Box 0 covers two columns and two rows, boxes 1 and 2 stand to its right, boxes 3 to 8 fill
    // the third and fourth rows, and from box 9 on they share the last row.
    constexpr std::int32_t columns = 3, rows = 5, lastRow = 9; // its first box
    const float scale = DataSummaryUtils::ElementScale(1);
    const auto gapX = std::int32_t(28 * scale), gapY = std::int32_t(19 * scale);
    // There is a gap on either side of each column: at scale 1, a panel of 1312 leaves 1312 - 4 *
    // 28 = 1200, or 400 for each column.
    const std::int32_t width = (panelWidth - (columns + 1) * gapX) / columns;
    const std::int32_t height = (panelHeight - (rows + 1) * gapY) / rows;
    const auto place = [&](std::size_t box, std::int32_t x, std::int32_t row, std::int32_t w, std::int32_t h) {
        boxes[box]->SetPosition({float(x), float(gapY + row * (height + gapY))});
        boxes[box]->Layout(w, h);
    };
    const auto columnX = [&](std::int32_t column) { return gapX + column * (width + gapX); };
    const auto count = std::int32_t(boxes.size()), inLastRow = std::max(count - lastRow, 0);
    // The last row is divided by at least four, so a few boxes don't grow too wide and an empty
    // row doesn't divide by zero. In a panel of 1312 at scale 1, four boxes get 1284 / 4 - 28 =
    // 293 each, and five get 228.
    const std::int32_t lastWidth = (panelWidth - gapX) / std::max(inLastRow, 4) - gapX;
    // In a last row of four, boxes 9, 10, 11 and 12 take the places 2, 3, 0 and 1. The remainder
    // is taken only for a box in that row, so its divisor is at least 1.
    for (std::int32_t i = 0; i < count; ++i) {
        const auto box = std::size_t(i);
        if (i == 0)
            place(box, gapX, 0, 2 * width + gapX, 2 * height + gapY);
        else if (i < columns)
            place(box, columnX(columns - 1), i - 1, width, height);
        else if (i < lastRow)
            place(box, columnX(i % columns), i / columns + 1, width, height);
        else // the last two come first
            place(box, gapX + (i - lastRow + 2) % inLastRow * (lastWidth + gapX), rows - 1, lastWidth, height);
    }
}

// --- Gamepad

engine::GamepadElements StatPanel::GetAllGamepadElements() const
{
    return engine::GamepadManager::Instance().GetAllChildrenElements(const_cast<StatPanel&>(*this));
}

// Tries in turn the element that leads to the category last chosen on this page, the first box,
// the first element of the page's contents, and at last the first element of all. Null only if
// there are none.
engine::IGamepadElement* StatPanel::GetDefaultGamepadElement() const
{
    const engine::GamepadElements elements = GetAllGamepadElements();
    // Null if nothing was chosen here yet or the category is gone; then no element matches and the
    // search goes on below.
    const DataSummaryHandler* const last = lastChosen.Get(category.Get()).Get();
    const auto leadsToLast = [last](engine::IGamepadElement* element) {
        const auto* const box = dynamic_cast<const SummaryBoxItem*>(element);
        const auto* const adventure = dynamic_cast<const CampaignAdventureEntry*>(element);
        return last && ((box && box->GetCategory() == last) || (adventure && adventure->LeadsTo(*last)));
    };
    if (const auto found = std::ranges::find_if(elements, leadsToLast); found != elements.end())
        return *found;
    if (!boxes.empty()) // the overview, and the page of patrons
        return boxes.front();
    // Filters and buttons stand above the contents, but a page begins with these. A list may be empty.
    const auto isPassedOver = [](const engine::IGamepadElement* element) {
        const auto* const list = dynamic_cast<const engine::ConsoleScrollFocus*>(element);
        return dynamic_cast<const engine::FilterDisplayItem*>(element)
            || dynamic_cast<const engine::DrawableButton*>(element)
            || (list && !list->SnaplessScroll && list->GetAllGamepadElements().empty());
    };
    if (const auto found = std::ranges::find_if_not(elements, isPassedOver); found != elements.end())
        return *found;
    return elements.empty() ? nullptr : elements.front();
}

bool StatPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (OnPageButton && OnPageButton(button, mode))
        return true;
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    // On the overview there is no step back, so B is reported as unused and stays free for the
    // caller.
    if (button == engine::GamepadButton::B && category) {
        header.GoBack();
        return true;
    }
    if (button == engine::GamepadButton::Y) {
        header.ToggleSwitch();
        return true;
    }
    return false;
}

bool StatPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (OnPageAxis && OnPageAxis(axis, mode, stick))
        return true;
    if (axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Sustain)
        return ScrolledList(stick);
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return false;
    if (category)
        return MovedBelowFilter(stick);
    // The boxes differ in size: the next one in the row may be farther away than a large one above it.
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    gamepad.Moved(engine::GamepadUtils::SnapVector(stick), true);
    // Read after the move, so it is the box just reached. A null key is the overview, the same key
    // that GetDefaultGamepadElement() uses there.
    if (const auto* const box = dynamic_cast<const SummaryBoxItem*>(gamepad.SelectedElement()))
        lastChosen[nullptr] = box->GetCategory(); // the boxes are made anew when the data arrives
    return true;
}

// The list that the selected element is in. The selection stays in view.
bool StatPanel::ScrolledList(Vector2 stick)
{
    auto* node = dynamic_cast<engine::Drawable*>(engine::GamepadManager::Instance().SelectedElement());
    // Climbs from the selected element to this panel. The innermost vertical list takes the stick,
    // and horizontal ones on the way are passed over.
    for (; node && node != this; node = node->Parent())
        if (auto* const list = dynamic_cast<engine::ScrollWindowBase*>(node); list && !list->Horz())
            return list->ScrollByGamepad(stick);
    return false;
}

// Above the list stands the filter, on the right, with buttons beside it. Up leads there from any column, and sideways
// never does.
bool StatPanel::MovedBelowFilter(Vector2 stick) const
{
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    const engine::GamepadElements elements = GetAllGamepadElements();
    const auto filter = std::ranges::find_if(
        elements, [](engine::IGamepadElement* element) { return dynamic_cast<engine::FilterDisplayItem*>(element); });
    engine::IGamepadElement* const selected = gamepad.SelectedElement();
    // False leaves the stick to the caller, here for a page without a filter or with nothing
    // selected.
    if (!selected || filter == elements.end())
        return false;
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    if (direction == engine::AxisDirection::Down && selected == *filter)
        return false;
    if (direction != engine::AxisDirection::Up) { // by their edges, since categories are wider than what stands below
        gamepad.Moved(engine::GamepadUtils::SnapVector(stick), true);
        return true;
    }
    // Measured before the move, which changes the selection. With a filter that ends at y = 50, an
    // element starting at 60 is below it, but a button beside it starting at 10 isn't.
    const bool isBelow
        = engine::GamepadUtils::GetElementRect(*selected).y >= engine::GamepadUtils::GetElementRect(**filter).Bottom();
    // The usual move comes first, so Up goes from row to row. The filter is selected only when
    // that finds nothing, and only from below; otherwise Up on a button beside it would jump
    // sideways.
    return gamepad.Moved(engine::GamepadUtils::SnapVector(stick), true) || (isBelow && gamepad.SelectElement(*filter));
}

}
