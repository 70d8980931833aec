/*
 * Splits a list of entries into pages of rows and turns them sideways by sliding two nodes, each
 * of which holds a page. Layout divides the entries and shows the current page; SetPage fills
 * `coming`, Slide moves both nodes, and SlideFinished gives back what is no longer shown and swaps
 * the two. Pointer, wheel and keys all end in SetPage, which refuses while `slides` is set. Pages
 * hold plain pointers to entries that `items` and `fillers` own, so whatever drops entries must
 * end a running turn first and clear those pointers too.
 */
#include "engine/ui/lists/carousel_pane_base.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "platform/input/input.h"

namespace engine
{

namespace
{

constexpr float slideTime = 0.25f;
constexpr float swipeDistance = 50;

// Cells are compared in whole pixels.
bool Fits(float end, float room)
{
    // 320.7 fits into 320.2, since both are cut to 320.
    return std::int32_t(end) <= std::int32_t(room);
}

// Places cells in rows.
struct Rows {
    Vector2 room;
    Vector2 padding;
    Vector2 at;

    // Whether the cell begins a row. A cell that is wider than the room has a row of its own.
    bool Wrap(Vector2 cell)
    {
        // Padding after the last cell does not count: with room 320, padding 10 and cells of 100,
        // places are 0, 110 and 220, and 220 + 100 still fits. The fourth would end at 430 and
        // wraps.
        if (at.x == 0 || Fits(at.x + cell.x, room.x))
            return false;
        // The step down is the height of the cell that wraps, so even rows rely on cells of equal
        // height.
        at = {0, at.y + cell.y + padding.y};
        return true;
    }
    void Put(Vector2 cell) { at.x += cell.x + padding.x; }
};

Vector2 CellOf(const ScrollEntry& entry)
{
    return {entry.Width(), entry.Height()};
}

}

// Only `shown` is a child at rest; `coming` joins for the time of a turn.
CarouselPaneBase::CarouselPaneBase()
    : mask(New<Drawable>()),
      shown(New<Drawable>()),
      coming(New<Drawable>()),
      keys(*mask, Bind<&CarouselPaneBase::KeyPressed>(this))
{
    mask->SetName("Mask");
    mask->SetMouseEnabled(false);
    mask->SetMouseWheel(true);
    mask->Events().MouseWheel.Add(Bind<&CarouselPaneBase::WheelTurned>(this));
    Events().Activated.Add(Bind<&CarouselPaneBase::Activated>(this));
    Events().Deactivated.Add(Bind<&CarouselPaneBase::Deactivated>(this));
    addChild(mask);
    addChild(shown);
    IsGamepadTraversible = shown->IsGamepadTraversible = coming->IsGamepadTraversible = true;
}

void CarouselPaneBase::ReturnNodes()
{
    // A running turn still needs the old pages, so it ends before they change. The pages keep
    // pointers to the fillers released below: callers must empty or rebuild them at once.
    SlideFinished();
    for (const std::vector<Ref<ScrollEntry>>* all : {&items, &fillers})
        for (const Ref<ScrollEntry>& entry : *all)
            entry->Remove();
    fillers.clear();
}

void CarouselPaneBase::Clear()
{
    ReturnNodes();
    // The pages are emptied but not removed, so PageCount() stays the same until the next layout.
    for (Page& page : pages)
        page.clear();
    items.clear();
    pageIndex = 0;
}

void CarouselPaneBase::Take(const std::function<bool(const ScrollEntry&)>& unwanted)
{
    // The test runs on the pages first, while `items` still keeps the entries alive; the other way
    // round it would read freed ones. It is asked more than once for an entry and must give the
    // same answer.
    SlideFinished();
    for (Page& page : pages)
        std::erase_if(page, [&](const ScrollEntry* entry) { return unwanted(*entry); });
    std::erase_if(items, [&](const Ref<ScrollEntry>& item) {
        if (!unwanted(*item))
            return false;
        item->Remove();
        return true;
    });
}

// --- Pages

void CarouselPaneBase::Layout(float width, float height, Vector2 itemPadding, bool fillLastPage, float fillItemWidth,
    float fillItemHeight, bool usePartialScroll)
{
    ReturnNodes();
    size = {width, height};
    padding = itemPadding;
    mask->Sprite().SetAsBox(std::int32_t(width), std::int32_t(height), Color::Clear);
    // Zero means that the last two pages share nothing and a turn takes the full width.
    lastPageStep = 0;

    Divide();
    const Vector2 filler{fillItemWidth, fillItemHeight};
    // Divide leaves at least one page, though it may be empty, so back() is valid. Filling up with
    // fillers goes before partial scrolling if both are asked for.
    if (Page& last = pages.back(); !last.empty() && fillItemWidth > 0 && fillItemHeight > 0) {
        if (fillLastPage)
            Fill(last, filler);
        else if (usePartialScroll && pages.size() > 1)
            FillFromPageBefore(last, filler);
    }
    // The reader stays on the same page where it still exists. The count is told before the page,
    // and both page events come although nothing slides.
    pageIndex = std::clamp(pageIndex, 0, PageCount() - 1);
    OnPageCountChanged(PageCount());
    Show(pages[std::size_t(pageIndex)], *shown);
    OnCurrentPageChangeStart(pageIndex);
    OnCurrentPageChangeEnd(pageIndex);
}

void CarouselPaneBase::Divide()
{
    pages.assign(1, {});
    Rows rows{size, padding};
    for (const Ref<ScrollEntry>& item : items) {
        const Vector2 cell = CellOf(*item);
        // Wrap has already moved to the next row here. Only a cell that wraps can open a page, so
        // the first cell of the list stays on the first page even if it is too high.
        if (rows.Wrap(cell) && !Fits(rows.at.y + cell.y, size.y)) {
            pages.emplace_back();
            rows.at = {};
        }
        pages.back().push_back(item);
        rows.Put(cell);
    }
}

void CarouselPaneBase::Fill(Page& last, Vector2 filler)
{
    // Walks over the entries again to find the place after the last one.
    Rows rows{size, padding};
    for (const ScrollEntry* entry : last) {
        rows.Wrap(CellOf(*entry));
        rows.Put(CellOf(*entry));
    }
    // Ends when a new row no longer fits. Layout passes positive sizes only: without size and
    // padding, a filler would never use up the room.
    for (;;) {
        rows.Wrap(filler);
        if (!Fits(rows.at.y + filler.y, size.y))
            return;
        last.push_back(fillers.emplace_back(MakeFiller(filler.x, filler.y)));
        rows.Put(filler);
    }
}

// Both pages then have those entries, and their nodes go along when the pages turn.
void CarouselPaneBase::FillFromPageBefore(Page& last, Vector2 filler)
{
    const Page& before = pages[pages.size() - 2];
    // At least 1, to keep the division below from zero.
    const float pitch = std::max(filler.x + padding.x, 1.f);
    const auto row = std::size_t(std::max(size.x + padding.x, 0.f) / pitch), own = last.size();
    if (own >= row || before.size() < row)
        return;
    // With width 430, padding 10 and fillers of 100, the pitch is 110 and a row has 4. If the page
    // before has entries 0 to 7 and the last page only L, the step is 110, the first row becomes
    // 1, 2, 3, L and the second 5, 6, 7.
    lastPageStep = pitch * float(own);
    Page full(before.begin() + std::ptrdiff_t(own), before.begin() + std::ptrdiff_t(row));
    full.insert(full.end(), last.begin(), last.end());
    if (before.size() > row + own)
        full.insert(full.end(), before.begin() + std::ptrdiff_t(row + own),
            before.begin() + std::ptrdiff_t(std::min(before.size(), 2 * row)));
    last = std::move(full);
}

void CarouselPaneBase::Show(const Page& page, Drawable& node)
{
    node.SetPosition({});
    // The same walk as in Divide, so rows break at the same places.
    Rows rows{size, padding};
    for (ScrollEntry* entry : page) {
        rows.Wrap(CellOf(*entry));
        entry->SetX(rows.at.x);
        entry->SetY(rows.at.y);
        entry->AddTo(node);
        rows.Put(CellOf(*entry));
    }
}

std::span<ScrollEntry* const> CarouselPaneBase::ShownEntries() const
{
    // From the start of a turn this is the new page, since SetPage changes pageIndex first.
    return pages.empty() ? std::span<ScrollEntry* const>() : pages[std::size_t(pageIndex)];
}

std::int32_t CarouselPaneBase::PageOf(const ScrollEntry& entry) const
{
    // An entry that two pages share counts for the earlier one.
    const auto found
        = std::ranges::find_if(pages, [&](const Page& page) { return std::ranges::find(page, &entry) != page.end(); });
    return found == pages.end() ? -1 : std::int32_t(found - pages.begin());
}

// --- Turning

bool CarouselPaneBase::SetPage(std::int32_t page, bool instant, bool selectNextGamepadItem)
{
    if (slides || pages.empty())
        return false;
    // A step beyond either end is clamped to the current page and so returns false. The clamp
    // needs at least one page, hence the test above.
    page = std::clamp(page, 0, PageCount() - 1);
    if (page == pageIndex)
        return false;
    leftPage = std::exchange(pageIndex, page);
    const bool right = pageIndex > leftPage;
    // Only a turn between the last two pages uses the short step; a jump from further away takes
    // the full width.
    const bool shareEntries = lastPageStep > 0 && std::min(leftPage, pageIndex) == PageCount() - 2;
    way = (shareEntries ? lastPageStep : size.x) * (right ? 1.f : -1.f);

    addChildAt(coming, getChildIndex(shown));
    Show(pages[std::size_t(pageIndex)], *coming);
    Slide(0); // beside the other, for the gamepad
    if (!instant) {
        mask->SetMask(maskLayer);
        shown->SetMaskedBy(mask);
        coming->SetMaskedBy(mask);
    }
    // Both pages are in the tree now, even for an instant turn, so the selection can step from one
    // to the other.
    if (selectNextGamepadItem && IsConsole())
        GamepadManager::Instance().Moved({right ? 1.f : -1.f, 0}, false);

    // Set before the listeners run, so that a SetPage from one of them is refused.
    slides = true;
    OnScrollChanged(true);
    OnCurrentPageChangeStart(pageIndex);
    if (instant)
        SlideFinished();
    if (!slides) // a listener may have called Layout
        return true;
    slideTween.Init(Bind<&CarouselPaneBase::Slide>(this), SimpleTween::EaseLinear, 0, 1, slideTime);
    slideTween.OnFinish = Bind<&CarouselPaneBase::SlideFinished>(this);
    return true;
}

void CarouselPaneBase::SetToLastPage(bool instant, bool selectNextGamepadItem)
{
    SetPage(PageCount() - 1, instant, selectNextGamepadItem);
}

bool CarouselPaneBase::ScrollDirection(bool right, bool selectNextGamepadItem)
{
    return SetPage(pageIndex + (right ? 1 : -1), false, selectNextGamepadItem);
}

void CarouselPaneBase::Slide(float part)
{
    // With a way of 800, a part of 0.25 puts the old page at -200 and the new one at 600.
    part = std::clamp(part, 0.f, 1.f);
    shown->SetXYUnrounded(-way * part, 0);
    coming->SetXYUnrounded(way * (1 - part), 0);
}

void CarouselPaneBase::SlideFinished()
{
    // Does nothing without a turn, so ReturnNodes and Take can call it at any time.
    if (!std::exchange(slides, false))
        return;
    slideTween.Stop();
    Slide(1);
    mask->ClearMask();
    shown->ClearMasked();
    coming->ClearMasked();
    const auto now = ShownEntries();
    // Shared entries already hang on the new page and must keep their nodes.
    for (ScrollEntry* entry : pages[std::size_t(leftPage)])
        if (std::ranges::find(now, entry) == now.end())
            entry->Remove();
    removeChild(shown);
    std::swap(shown, coming);
    OnScrollChanged(false);
    OnCurrentPageChangeEnd(pageIndex);
}

// --- Pointer, wheel and keys

void CarouselPaneBase::Activated()
{
    MouseUpdater::Instance().MouseDown.Add(Bind<&CarouselPaneBase::PointerPressed>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&CarouselPaneBase::PointerReleased>(this));
}

void CarouselPaneBase::Deactivated()
{
    MouseUpdater::Instance().MouseDown.Remove(Bind<&CarouselPaneBase::PointerPressed>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&CarouselPaneBase::PointerReleased>(this));
    // A press from before must not pair with a release after the next activation.
    pressedAt.reset();
}

void CarouselPaneBase::PointerPressed()
{
    const Vector2 place = MouseUpdater::Instance().MousePos;
    if (FlickEnabled && !slides && IsAt(*mask, place) && !IsCovered(*mask, place)
        && !DialogManager::Instance().GetActiveDialog("ConfirmPurchaseDialog"_sym))
        pressedAt = place;
}

void CarouselPaneBase::PointerReleased()
{
    const std::optional<Vector2> from = std::exchange(pressedAt, std::nullopt);
    if (!from || !FlickEnabled)
        return;
    const float swipe = MouseUpdater::Instance().MousePos.x - from->x;
    // A drag from 400 to 340 is -60 and shows the next page; exactly 50 does nothing.
    if (std::abs(swipe) > swipeDistance)
        ScrollDirection(swipe < 0, true);
}

void CarouselPaneBase::WheelTurned()
{
    if (const int notches = platform::Input::WheelNotches())
        ScrollDirection(notches < 0, true);
}

bool CarouselPaneBase::KeyPressed(platform::KeyCode key)
{
    using platform::KeyCode;
    // The result tells whether a page turned: false at the ends and during a turn.
    switch (key) {
    case KeyCode::Left:
    case KeyCode::PageUp:
        return ScrollDirection(false, true);
    case KeyCode::Right:
    case KeyCode::PageDown:
        return ScrollDirection(true, true);
    case KeyCode::Home:
        return SetPage(0, false, true);
    case KeyCode::End:
        return SetPage(PageCount() - 1, false, true);
    default:
        return false;
    }
}

}
