/*
 * Packs entries of mixed sizes into pages and slides between these up and down. Layout lets Divide
 * place the cells with FreeAreas, sizes the shared mask and jumps to the current page with GoTo.
 * ScrollTo slides instead: it swaps `shown` and `leaving`, fills the new page and keeps the old
 * one until SlideEnded clears it. Pages hold plain pointers to the cells, so a slide must end and
 * the current page be cleared before they are rebuilt. Wheel and drags are heard only between Init
 * and Clear.
 */
#include "engine/ui/lists/carousel_scroll_base.h"

#include "engine/display/drawable_button.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "platform/input/input.h"

namespace engine
{

namespace
{

constexpr float slideTime = 0.2f;
constexpr float dragDistance = 15;
constexpr float arrowSize = 26, beadSize = 16, beadGap = 12, columnGap = 6; // unscaled

// The free space of a page, as overlapping rectangles. Some reach over what is taken.
class FreeAreas
{
public:
    explicit FreeAreas(Vector2 room) : room(room), areas{{0, 0, room.x, room.y}} { }

    // Takes the first place from the top, then from the left. Cells must be smaller than the area for them.
    std::optional<Vector2> Take(Vector2 cell)
    {
        // Areas may cover taken places, so size alone is not enough and IsFree decides. Of areas
        // at (200, 0) and (0, 100) the first wins, as its y is smaller.
        const Rect* best = nullptr;
        for (const Rect& area : areas)
            if (area.width > cell.x && area.height > cell.y && IsFree({area.x, area.y, cell.x, cell.y})
                && (!best || std::pair(area.y, area.x) < std::pair(best->y, best->x)))
                best = &area;
        if (!best)
            return std::nullopt;
        // A copy, because Cut replaces the vector that `best` points into.
        const Rect place{best->x, best->y, cell.x, cell.y};
        taken.push_back(place);
        Cut(place);
        return place.Position();
    }
    Vector2 TakeAll()
    {
        // Without areas each later Take fails, so the cell stays the only one of its list on this
        // page.
        areas.clear();
        return {};
    }

private:
    bool IsFree(const Rect& place) const
    {
        constexpr float rounding = 0.5f; // scaled cells side by side may seem to overlap
        // If 0 to 100 is taken, a cell that scaling put at 99.8 is tested from 100.3 on and
        // passes.
        const Rect inner{
            place.x + rounding, place.y + rounding, place.width - 2 * rounding, place.height - 2 * rounding};
        return inner.Right() < room.x && inner.Bottom() < room.y
            && std::ranges::none_of(taken, [&](const Rect& other) { return other.Overlaps(inner); });
    }
    // Where cells of several sizes go depends on these very pieces, and the pages of shops are arranged for it.
    void Cut(const Rect& used)
    {
        // A cell of 100 x 100 in the corner of a page of 310 x 210 leaves (100, 0) with 210 x 210
        // and (0, 100) with 310 x 110, which overlap. The next such cell goes to (100, 0).
        for (const Rect& area : std::exchange(areas, {})) {
            if (!area.Overlaps(used)) {
                areas.push_back(area);
                continue;
            }
            // The width is used.x itself, not the distance from area.x. With an area from 100 and
            // a place from 150 the piece spans 100 to 250, over the taken cell; IsFree rejects
            // such places.
            if (area.x < used.x)
                areas.push_back({area.x, area.y, used.x, area.height});
            if (area.y < used.y)
                areas.push_back({area.x, area.y, area.width, used.y});
            if (area.Right() > used.Right())
                areas.push_back({used.Right(), area.y, area.Right() - used.Right(), area.height});
            // This piece starts at area.y plus the used height, so it can reach over the used
            // place or below the page if the two tops differ. IsFree tests against the room for
            // that reason, too.
            if (area.Bottom() > used.Bottom())
                areas.push_back({area.x, area.y + used.height, area.width, area.Bottom() - used.Bottom()});
        }
    }

    Vector2 room;
    std::vector<Rect> taken;
    std::vector<Rect> areas;
};

}

// Both page nodes stay children and stay masked, even at rest, so a cell that is too large is cut
// off at the mask's edge.
CarouselScrollBase::CarouselScrollBase(std::int32_t maskLayer)
    : mask(New<Drawable>()),
      shown(New<Drawable>()),
      leaving(New<Drawable>()),
      column(New<Drawable>()),
      beads(New<Beads>()),
      up(AddButton(*column, "Button_TinyBlue", "", {arrowSize, arrowSize})),
      down(AddButton(*column, "Button_TinyBlue", "", {arrowSize, arrowSize})),
      keys(*mask, Bind<&CarouselScrollBase::KeyPressed>(this))
{
    mask->SetName("Mask");
    mask->SetMouseEnabled(false);
    mask->SetMask(maskLayer);
    addChild(mask);
    for (Drawable* page : {shown.Get(), leaving.Get()}) {
        page->SetMaskedBy(mask);
        page->IsGamepadTraversible = true;
        addChild(page);
    }
    IsGamepadTraversible = true;
    addChild(column);
    column->addChild(beads);
    beads->OnDotClicked = Bind<&CarouselScrollBase::ScrollTo>(this);
    up->SetIcon("Icon_ScrollUp");
    up->OnClick = Bind<&CarouselScrollBase::UpClicked>(this);
    down->SetIcon("Icon_ScrollDown");
    down->OnClick = Bind<&CarouselScrollBase::DownClicked>(this);
}

void CarouselScrollBase::Clear()
{
    // Stopping the tween alone would leave the old page's nodes in place. SlideEnded clears them
    // without telling listeners, and both pages must be cleared while `pages` and the cells still
    // exist.
    slideTween.Stop();
    SlideEnded();
    ClearPage(pageIndex);
    pageIndex = 0;
    pages.clear();
    items.clear();
    fillers.clear();
    // Only what Init has added is removed. To follow the mouse again, Init must be called after
    // this.
    if (!std::exchange(follows, false))
        return;
    MouseUpdater& mouse = MouseUpdater::Instance();
    mouse.MouseScrollWheel.Remove(Bind<&CarouselScrollBase::WheelTurned>(this));
    mouse.MouseDown.Remove(Bind<&CarouselScrollBase::PointerPressed>(this));
    mouse.MouseUp.Remove(Bind<&CarouselScrollBase::PointerReleased>(this));
    pressedAt.reset();
}

// --- Layout

void CarouselScrollBase::Layout(float width, float height, Vector2 padding, float scale)
{
    slideTween.Stop();
    SlideEnded();
    ClearPage(pageIndex);
    Divide({width, height}, padding, scale);

    Vector2 size; // of the largest page, since all share the mask
    for (const Page& page : pages)
        for (const CarouselScrollCell* cell : page) {
            // Position lies half the padding inside its place, so the other half is added here: a
            // cell of 100 with padding 10 starts at 5 and ends at 110. Cells larger than the room
            // are limited to it.
            const Vector2 end = cell->Position + cell->BaseSize * scale + padding / 2;
            size = {std::max(size.x, std::min(end.x, width)), std::max(size.y, std::min(end.y, height))};
        }
    const Vector2 corner = (Vector2{width, height} - size) / 2;
    mask->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color::Black);
    mask->SetPosition(corner);
    shown->SetPosition(corner);
    // Slide counts the heights of both pages from here.
    restingY = shown->Y();
    LayoutBeads({corner.x, corner.y, size.x, size.y}, height, scale);
    // GoTo brings the index into range if there are fewer pages now. Without pages the index keeps
    // its old value, which is why other methods compare it with PageCount().
    if (!pages.empty())
        GoTo(pageIndex);
}

void CarouselScrollBase::Divide(Vector2 room, Vector2 padding, float scale)
{
    pages.clear();
    // Places as many as fit and returns the next one. One that fits on no page gets a page of its own, which cuts it
    // off.
    const auto pack = [&](const std::vector<Ref<CarouselScrollCell>>& all, std::size_t next, Page& page) {
        // Each list gets the whole page for itself, so fillers take no room from the items.
        FreeAreas free(room);
        for (const std::size_t first = next; next < all.size(); ++next) {
            CarouselScrollCell& item = *all[next];
            const Vector2 cell = padding + item.BaseSize * scale;
            // The mark is ignored for the first cell of a run, which starts on this page anyway;
            // otherwise it could never be placed.
            auto place = item.NewPage && next > first ? std::nullopt : free.Take(cell);
            if (!place && page.empty())
                place = free.TakeAll();
            // Stops at the first cell without a place, even if a smaller one behind it would fit.
            // This keeps the order of the list across pages.
            if (!place)
                break;
            item.Position = *place + padding / 2;
            // Counted in cells of this size: a place at (220, 110) with cells of 110 x 110 gives
            // (2, 1). With mixed sizes it can be a fraction.
            item.IndexPosition = {place->x / std::max(cell.x, 1.f), place->y / std::max(cell.y, 1.f)};
            page.push_back(&item);
        }
        return next;
    };
    // An empty page accepts its first cell at any size, so each round places at least one and the
    // loop ends. A filler that is too large waits for a page without items.
    for (std::size_t item = 0, filler = 0; item < items.size() || filler < fillers.size();) {
        Page page;
        item = pack(items, item, page);
        filler = pack(fillers, filler, page);
        pages.push_back(std::move(page));
    }
}

void CarouselScrollBase::LayoutBeads(const Rect& page, float height, float scale)
{
    column->SetVisible(PageCount() > 1);
    beads->SetPageCount(PageCount());
    if (PageCount() < 2)
        return;
    const float arrow = std::round(arrowSize * scale), gap = std::round(columnGap * scale);
    // With height 600 and scale 1, the arrows and gaps take 64. For 10 pages each bead has 53.6,
    // more than the 28 wanted, and keeps its size. For 40 pages it has 13.4, so beads shrink to
    // about 7.7 and their gaps to 5.7.
    const float room = (height - 2 * (arrow + gap)) / float(PageCount()), wanted = (beadSize + beadGap) * scale;
    const float shrunk = std::min(1.f, room / wanted) * scale;
    beads->Layout(beadSize * shrunk, beadGap * shrunk);

    // The height of the beads is right only after their count and layout are set above.
    const float x = page.x - arrow - 2 * gap, y = page.y + (page.height - beads->Height()) / 2;
    beads->SetPosition({x + (arrow - beads->Width()) / 2, y});
    for (const Ref<DrawableButton>& button : {up, down})
        button->SetDimensions(std::int32_t(arrow), std::int32_t(arrow));
    up->SetPosition({x, y - gap - arrow});
    down->SetPosition({x, y + beads->Height() + gap});
}

// --- Pages

std::int32_t CarouselScrollBase::PageOf(const CarouselScrollCell& cell) const
{
    const auto page = std::ranges::find_if(
        pages, [&cell](const Page& each) { return std::ranges::find(each, &cell) != each.end(); });
    return page == pages.end() ? -1 : std::int32_t(page - pages.begin());
}

void CarouselScrollBase::ShowPage()
{
    beads->SetCurrentPage(pageIndex);
    if (pageIndex >= PageCount())
        return;
    for (CarouselScrollCell* cell : pages[std::size_t(pageIndex)]) {
        cell->SetX(cell->Position.x);
        cell->SetY(cell->Position.y);
        cell->AddTo(*shown);
        // TellIndexPosition and the gamepad need a node, and a cell may have got none.
        if (!cell->HasClip())
            continue;
        // Each cell goes below those before it. Fillers come last in a page, so they end up behind
        // the items.
        shown->setChildIndex(cell->Clip(), 0); // the first lies in front
        cell->TellIndexPosition();
        if (cell->HasData() && IsConsole())
            GamepadManager::Instance().AddElement(dynamic_cast<IGamepadElement*>(cell->Clip()));
    }
}

void CarouselScrollBase::ClearPage(std::int32_t page)
{
    if (page >= PageCount())
        return;
    for (CarouselScrollCell* cell : pages[std::size_t(page)]) {
        // The gamepad must let go of the element before Remove gives its node back.
        if (cell->HasClip() && IsConsole())
            GamepadManager::Instance().RemoveElement(dynamic_cast<IGamepadElement*>(cell->Clip()));
        cell->Remove();
    }
}

void CarouselScrollBase::GoTo(std::int32_t page)
{
    // There is no test for the same page, since Layout uses this to show the current page afresh.
    // Listeners are told in that case as well.
    slideTween.Stop();
    SlideEnded();
    ClearPage(pageIndex);
    pageIndex = std::max(page, 0);
    if (!pages.empty())
        pageIndex = std::min(pageIndex, PageCount() - 1);
    ShowPage();
    OnPageChanged(pageIndex);
}

void CarouselScrollBase::ScrollTo(std::int32_t page)
{
    // Pages out of range are refused here, not clamped as in GoTo.
    if (slides || page == pageIndex || page < 0 || page >= PageCount())
        return;
    // Swapped first, so that ShowPage fills the free node while the old page stays in the other.
    std::swap(shown, leaving);
    leftPage = std::exchange(pageIndex, page);
    way = mask->Height() * (leftPage < pageIndex ? 1.f : -1.f);
    // Layout positions only the node that is shown at that time, so the other one takes over its X
    // here; Slide sets the height.
    shown->SetX(leaving->X());
    ShowPage();
    // The old cells are paused but keep their nodes until the slide ends.
    for (CarouselScrollCell* cell : pages[std::size_t(leftPage)])
        if (cell->HasClip())
            cell->Pause();
    slides = true;
    Slide(0);
    slideTween.UseRealTime = true;
    slideTween.Init(Bind<&CarouselScrollBase::Slide>(this), SimpleTween::QuadEaseInOut, 0, 1, slideTime);
    slideTween.OnFinish = Bind<&CarouselScrollBase::SlideFinished>(this);
}

void CarouselScrollBase::Slide(float part)
{
    // With a mask height of 400, a resting height of 50 and a turn to the next page, a part of
    // 0.25 puts the old page at -50 and the new one at 350.
    part = std::clamp(part, 0.f, 1.f);
    leaving->SetXYUnrounded(leaving->X(), restingY - way * part);
    shown->SetXYUnrounded(shown->X(), restingY + way * (1 - part));
}

void CarouselScrollBase::SlideEnded()
{
    // Does nothing without a slide, so it can precede any change. It must run before `pages` is
    // rebuilt, because leftPage is an index into the old ones.
    if (!std::exchange(slides, false))
        return;
    Slide(1);
    ClearPage(leftPage);
}

void CarouselScrollBase::SlideFinished()
{
    // A slide that runs to its end is told to listeners only now, not when it starts.
    SlideEnded();
    OnPageChanged(pageIndex);
}

// --- Pointer, wheel and keys

void CarouselScrollBase::Init()
{
    // A second call must not add the listeners twice.
    if (std::exchange(follows, true))
        return;
    MouseUpdater& mouse = MouseUpdater::Instance();
    mouse.MouseScrollWheel.Add(Bind<&CarouselScrollBase::WheelTurned>(this));
    mouse.MouseDown.Add(Bind<&CarouselScrollBase::PointerPressed>(this));
    mouse.MouseUp.Add(Bind<&CarouselScrollBase::PointerReleased>(this));
}

void CarouselScrollBase::WheelTurned()
{
    if (const int notches = platform::Input::WheelNotches())
        Turn(notches < 0 ? 1 : -1);
}

void CarouselScrollBase::Turn(std::int32_t change)
{
    // Holds back wheel and drags only; keys and stick call Scroll directly.
    if (!DialogManager::Instance().GetActiveDialog("HeroFilterDialog"_sym))
        Scroll(change);
}

void CarouselScrollBase::PointerPressed()
{
    // A press counts wherever the pointer is, not just over the page.
    if (FlickEnabled)
        pressedAt = MouseUpdater::Instance().MousePos.y;
}

void CarouselScrollBase::PointerReleased()
{
    const std::optional<float> from = std::exchange(pressedAt, std::nullopt);
    if (!from || !FlickEnabled)
        return;
    const float drag = MouseUpdater::Instance().MousePos.y - *from;
    // A drag up from 300 to 280 is -20 and leads to the next page; exactly 15 does nothing.
    if (std::abs(drag) > dragDistance)
        Turn(drag < 0 ? 1 : -1);
}

bool CarouselScrollBase::KeyPressed(platform::KeyCode key)
{
    using platform::KeyCode;
    const bool back = key == KeyCode::Up || key == KeyCode::PageUp;
    if (!back && key != KeyCode::Down && key != KeyCode::PageDown)
        return false;
    // The key counts as used even if no page turns.
    Scroll(back ? -1 : 1);
    return true;
}

// --- Gamepad

GamepadElements CarouselScrollBase::GetAllGamepadElements() const
{
    // During a slide these belong to the new page already. Items come before fillers, so the
    // default element is an item if one qualifies.
    GamepadElements all;
    if (pageIndex < PageCount())
        for (const CarouselScrollCell* cell : pages[std::size_t(pageIndex)])
            if (cell->HasData())
                if (auto* element = dynamic_cast<IGamepadElement*>(cell->Clip()))
                    all.push_back(element);
    return all;
}

IGamepadElement* CarouselScrollBase::GetDefaultGamepadElement() const
{
    const GamepadElements all = GetAllGamepadElements();
    return all.empty() ? nullptr : all.front();
}

bool CarouselScrollBase::OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick)
{
    if (axis != GamepadAxis::LeftStick || mode != GamepadAxisMode::Impulse)
        return false;
    GamepadManager& gamepad = GamepadManager::Instance();
    const AxisDirection direction = GamepadUtils::GetDirectionFromVector(stick);
    const bool isHeld = gamepad.IsCadenceEvent(axis);
    // Repeats of a held stick are swallowed until the page has been seen; a fresh push goes
    // through at once.
    if (isHeld && untilSeen.TimeLeft() > 0)
        return true;
    // The order matters: first a normal move, then a place in the next row, and only if both fail
    // does the page turn. A sideways push never turns it.
    if (gamepad.Moved(GamepadUtils::SnapVector(stick), false)
        || (direction != AxisDirection::Up && direction != AxisDirection::Down)
        || gamepad.SelectInNextRow(GetAllGamepadElements(), direction == AxisDirection::Down)) // it may be shorter
        return true;
    Scroll(direction == AxisDirection::Up ? -1 : 1);
    gamepad.Moved(GamepadUtils::SnapVector(stick), false); // on to the new page
    // The slide is cut to its end and listeners are told. Then the wait starts, as long as a slide
    // would have been, so a held stick pauses on each page.
    if (isHeld && slides) { // sliding pages would hide the selection most of the time
        slideTween.Stop();
        SlideFinished();
        untilSeen.Start(slideTime, nullptr, Repeat::Once, FrameTime::Real);
    }
    return true;
}

}
