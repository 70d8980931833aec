/*
 * Joins a recycling pane, the mask that bounds its view and a scroll bar into one list, and turns
 * input into scrolling. Wheel, stick, presses and flicks go through the scroll bar, while keys and
 * jumps to an entry give the pane a fraction of its hidden length. That length changes with the
 * entries and the layout, so the bar's visibility is checked again after such changes. Headers are
 * remembered as entry indexes and handed to the pane in Refresh, so they have to be renumbered
 * when an entry leaves.
 */
#include "engine/ui/scroll/scroll_window_base.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/scroll/recycling_pane.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "platform/input/key_code.h"

namespace engine
{

ScrollWindowBase::ScrollWindowBase(RecyclingPane& pane, const ScrollWindowLook& look)
    : pane(&pane),
      scrollBar(New<ScrollBar>()),
      mask(New<Drawable>()),
      consoleHideBar(look.consoleHideBar),
      keys(*mask, Bind<&ScrollWindowBase::KeyPressed>(this))
{
    scrollBar->SetScrollPane(&pane);
    if (!IsConsole())
        scrollBar->Init(
            {.arrow = "Chat_ScrollButton", .scroller = "Button_TinyDarkGray", .iconOnScroller = "Icon_ScrollBar"});
    else if (consoleHideBar)
        scrollBar->Init(
            {.scroller = "ConsoleScroller", .scrollerOnly = true, .showWhenStill = look.consoleShowWhenStill});
    else
        scrollBar->Init({.arrow = "ConsoleScrollerArrow",
            .track = "ConsoleScrollerBackground",
            .scroller = "ConsoleScrollerButton"});
    scrollBar->SetScrollerMouseFlickEnabled(false); // the window tells it of flicks

    mask->SetName("Mask");
    mask->SetMouseEnabled(false);
    // The wheel is heard on the mask itself; presses and flicks arrive through MouseUpdater once
    // SetEnabled has subscribed to it.
    mask->SetMouseWheel(true);
    mask->Events().MouseWheel.Add(Bind<&ScrollWindowBase::WheelTurned>(this));
    Events().Activated.Add(Bind<&ScrollWindowBase::Activated>(this));
    Events().Deactivated.Add(Bind<&ScrollWindowBase::Deactivated>(this));
    addChild(mask);
    addChild(&pane);
    addChild(scrollBar);
    PlaceScrollBar();
    SetMaskLayer(look.maskLayer);
    IsGamepadTraversible = pane.IsGamepadTraversible = true;
}

// --- Entries

std::int32_t ScrollWindowBase::ItemCount() const
{
    return pane->ItemCount();
}

void ScrollWindowBase::Clear()
{
    // The indexes refer to the entries that go now; kept, they would turn new entries into
    // headers.
    headerIndices.Clear();
    pane->ClearPane();
    ShowBarIfNeeded();
}

void ScrollWindowBase::Refresh()
{
    pane->UpdateItemPositions(std::int32_t(itemSpacing.x), std::int32_t(itemSpacing.y), &headerIndices);
    ShowBarIfNeeded();
}

// Takes the index the entry had before its removal. With headers 0, 4 and 9, removing entry 4
// leaves 0 and 8, while removing entry 2 leaves 0, 3 and 8.
void ScrollWindowBase::HeaderRemoved(std::int32_t index)
{
    Set<std::int32_t> left;
    for (const std::int32_t header : headerIndices)
        if (header != index)
            left.Add(header > index ? header - 1 : header);
    headerIndices = std::move(left);
}

void ScrollWindowBase::ShowBarIfNeeded()
{
    // Hiding doesn't detach the bar, so HasScrollBar stays true and Layout still reserves its
    // width.
    scrollBar->SetVisible(pane->GetScrollHeight() > 0);
}

// As a fraction of the new length it is another one, which the next wheel or drag begins with.
void ScrollWindowBase::KeepPlace()
{
    // The position is corrected when it lies past the new end, such as 500 with 300 hidden pixels
    // left. Otherwise the pixel amount stays and the pane is just marked for an update.
    if (pane->CurrentScrollAmount() > float(pane->GetScrollHeight()))
        pane->EnsureScrollPositionValid();
    else
        pane->SetNeedsUpdate(true);
}

// Describes the selection by row and part numbers instead of pointers, because SetItems replaces
// the entries before it calls Select. Without a selection the owner is null, and Select then does
// nothing.
ScrollWindowBase::SelectedPart ScrollWindowBase::FindSelectedPart(std::span<Drawable* const> rows)
{
    if (!IsConsole())
        return {};
    const GamepadManager& gamepads = GamepadManager::Instance();
    for (std::size_t row = 0; row < rows.size(); ++row) {
        const GamepadElements parts = gamepads.GetAllChildrenElements(*rows[row]);
        for (std::size_t part = 0; part < parts.size(); ++part)
            if (IGamepadElementOwner* const owner = gamepads.OwnerThatSelects(*parts[part]))
                return {owner, row, part};
    }
    return {};
}

void ScrollWindowBase::Select(const SelectedPart& selected, std::span<Drawable* const> rows)
{
    if (!selected.owner || rows.empty())
        return;
    GamepadManager& gamepads = GamepadManager::Instance();
    // Both numbers are limited to what exists now: if the fifth row was selected and three are
    // left, the third is taken.
    const GamepadElements parts = gamepads.GetAllChildrenElements(*rows[std::min(selected.row, rows.size() - 1)]);
    if (parts.empty())
        return;
    IGamepadElement* const now = parts[std::min(selected.part, parts.size() - 1)];
    // An owner that isn't active gets its new element too, so it doesn't keep one from the
    // replaced rows.
    gamepads.SetOwnerSelectedElement(*selected.owner, now);
    if (selected.owner != gamepads.ActiveOwner())
        return; // it waits for the server, say
    gamepads.AddElement(now);
    gamepads.SelectElement(now); // it is the selected one already, so the list doesn't scroll there
}

// --- Layout

void ScrollWindowBase::Layout(std::int32_t newWidth, std::int32_t newHeight, std::int32_t numColumns, Vector2 spacing,
    bool includeScrollBarInWidth)
{
    // Starts again from the given width, so a bar width added by an earlier call doesn't
    // accumulate.
    width = newWidth;
    height = newHeight;
    itemSpacing = spacing;
    // Comes before the widths are worked out, since it sizes the bar.
    PlaceScrollBar();
    std::int32_t listWidth = width;
    if (HasScrollBar()) {
        // For a width of 300 and a bar of 20, including the bar gives a list of 280 in a window of
        // 300; otherwise the list keeps 300 and the window grows to 320.
        if (includeScrollBarInWidth)
            listWidth -= ScrollBarWidth();
        else
            width += ScrollBarWidth();
        scrollBar->SetX(float(width) - scrollBar->Width());
    }
    // ExpandMask moves the mask relative to its present place, so position and size are reset
    // before it.
    mask->SetPosition({});
    DrawMask(listWidth, height);
    ExpandMask(MaskExpand);
    pane->Init(Horz() ? newWidth : height, numColumns, Horz());
    Refresh();
    pane->SetY(0);
}

void ScrollWindowBase::DrawMask(std::int32_t maskWidth, std::int32_t maskHeight)
{
    mask->Sprite().SetAsBox(maskWidth, maskHeight, Color::Black);
}

// Adds x and y as margins on both sides, and width and height on the right and bottom on top of
// that. By x 5, y 3 and width 10, a mask of 280 by 400 moves to -5, -3 and becomes 300 by 406. A
// second call expands it further.
void ScrollWindowBase::ExpandMask(const Rect& by)
{
    if (by == Rect())
        return;
    mask->SetPosition(mask->Position() - Vector2{by.x, by.y});
    DrawMask(std::int32_t(mask->Width() + 2 * by.x + by.width), std::int32_t(mask->Height() + 2 * by.y + by.height));
}

void ScrollWindowBase::SetMaskLayer(std::int32_t layer)
{
    mask->SetMask(layer);
    pane->SetMaskedBy(mask);
}

void ScrollWindowBase::ShowWhole()
{
    // Detached and not just hidden, so a later Layout reserves no width for it.
    RemoveScrollBar();
    pane->ShowsAll = true;
    pane->ClearMasked();
    mask->ClearMask();
    mask->SetVisible(false);
}

void ScrollWindowBase::PlacePaneOnTop()
{
    setChildIndex(pane, -1);
}

bool ScrollWindowBase::Horz() const
{
    return pane->Horz;
}

void ScrollWindowBase::SetHorz(bool to)
{
    pane->Horz = to;
}

// --- The bar

void ScrollWindowBase::AddScrollBar()
{
    addChild(scrollBar);
}

void ScrollWindowBase::RemoveScrollBar()
{
    removeChild(scrollBar);
}

bool ScrollWindowBase::HasScrollBar() const
{
    return scrollBar->HasParent();
}

std::int32_t ScrollWindowBase::ScrollBarWidth() const
{
    return HasScrollBar() ? std::int32_t(scrollBar->Width()) : 0;
}

void ScrollWindowBase::SetScrollBarRect(const ScrollBarRect& rect)
{
    // Absent values leave the remembered ones, except the button spacing, which is replaced either
    // way. Presence is what counts, so a given 0 is kept as a value.
    barRect = {.x = rect.x ? rect.x : barRect.x,
        .y = rect.y ? rect.y : barRect.y,
        .width = rect.width ? rect.width : barRect.width,
        .height = rect.height ? rect.height : barRect.height,
        .buttonSpacing = rect.buttonSpacing};
    scrollBar->SetHeight(float(barRect.height.value_or(height)), float(rect.width.value_or(0)),
        float(rect.buttonSpacing.value_or(0)), float(rect.scrollerHeight.value_or(0)));
    // Follows SetHeight because the default x needs the bar's new width: a window of 320 and a bar
    // of 20 give 300, which aligns their right edges.
    scrollBar->SetPosition(
        {float(barRect.x.value_or(width - std::int32_t(scrollBar->Width()))), float(barRect.y.value_or(0))});
}

// Console bars have fixed measures that replace remembered ones; place and height can still be
// chosen through SetScrollBarRect.
void ScrollWindowBase::PlaceScrollBar()
{
    ScrollBarRect rect = barRect;
    if (IsConsole() && consoleHideBar)
        rect.width = 10;
    else if (IsConsole())
        rect
            = {.x = rect.x, .y = rect.y, .width = 28, .height = rect.height, .buttonSpacing = 10, .scrollerHeight = 28};
    SetScrollBarRect(rect);
}

// --- Pointer, wheel and stick

void ScrollWindowBase::SetEnabled(bool to)
{
    // Returns when nothing changes, so repeated calls don't subscribe the handlers twice.
    if (std::exchange(enabled, to) == to)
        return;
    MouseUpdater& mouse = MouseUpdater::Instance();
    if (enabled) {
        mouse.MouseDown.Add(Bind<&ScrollWindowBase::GlobalMouseDown>(this));
        mouse.MouseFlick.Add(Bind<&ScrollWindowBase::GlobalMouseFlick>(this));
    } else {
        mouse.MouseDown.Remove(Bind<&ScrollWindowBase::GlobalMouseDown>(this));
        mouse.MouseFlick.Remove(Bind<&ScrollWindowBase::GlobalMouseFlick>(this));
        scrollBar->StopDragging = true; // the press may have begun a drag already
        // Otherwise a flick after enabling again could still count for the old press.
        isPressed = false;
    }
}

// Hears presses anywhere, so it checks that this one is inside the mask and not covered. The
// result is kept for the flick that may follow; a press elsewhere resets it.
void ScrollWindowBase::GlobalMouseDown()
{
    const Vector2 place = MouseUpdater::Instance().MousePos;
    isPressed = !IgnoreDragsAndFlicks && IsAt(*mask, place) && !IsCovered(*mask, place);
    if (isPressed)
        scrollBar->BeginTouchScroll();
}

void ScrollWindowBase::GlobalMouseFlick(Vector2 velocity)
{
    if (isPressed) // wherever it ends
        scrollBar->Flicked(*mask, velocity);
}

void ScrollWindowBase::WheelTurned(Drawable&, float velocity)
{
    if (enabled)
        scrollBar->MouseWheel(velocity);
}

bool ScrollWindowBase::ScrollByGamepad(Vector2 stick)
{
    constexpr float wheelPart = 0.015f; // 10 pixels, while a turned wheel moves the pane by 660
    // A stick that leans across the list's direction returns false and moves nothing; equal
    // leaning counts as vertical. In a vertical list, a stick of 0.2, 0.9 gives a wheel velocity
    // of 0.9 * 0.015 = 0.0135.
    const bool isSideways = std::abs(stick.x) > std::abs(stick.y);
    return enabled && isSideways == Horz() && scrollBar->MouseWheel((isSideways ? -stick.x : stick.y) * wheelPart);
}

// Returns true for a key it uses, even if the list is already at that end, and false for others or
// when there is nothing to scroll.
bool ScrollWindowBase::KeyPressed(platform::KeyCode key)
{
    using platform::KeyCode;
    constexpr std::int32_t step = 66;
    const std::int32_t view = pane->VisibleHeight();
    if (!enabled || !scrollBar->AllowScroll || pane->GetScrollHeight() == 0)
        return false;
    if (key == KeyCode::Home || key == KeyCode::End)
        SetScrollPercent(key == KeyCode::Home ? 0 : 1, false);
    else if (key == (Horz() ? KeyCode::Left : KeyCode::Up))
        ScrollPixelAmount(-step, false);
    else if (key == (Horz() ? KeyCode::Right : KeyCode::Down))
        ScrollPixelAmount(step, false);
    else if (key == KeyCode::PageUp)
        ScrollPixelAmount(-view, false);
    else if (key == KeyCode::PageDown)
        ScrollPixelAmount(view, false);
    else
        return false;
    return true;
}

// --- To a certain place

float ScrollWindowBase::GetScrollPercent() const
{
    return pane->ScrollPercent;
}

void ScrollWindowBase::SetScrollPercent(float percent, bool instant)
{
    pane->ScrollToPercent(percent, instant);
}

void ScrollWindowBase::ScrollPixelAmount(std::int32_t pixels, bool instant)
{
    const std::int32_t range = pane->GetScrollHeight();
    // Converts pixels to a share of the hidden length: 66 of 660 add 0.1. With nothing hidden, 0
    // avoids the division.
    pane->ScrollToPercent(range > 0 ? pane->ScrollPercent + float(pixels) / float(range) : 0, instant);
}

// Counts from the place that is shown, since the last movement may still be under way.
void ScrollWindowBase::BringToMiddle(float distance)
{
    const auto scroll = [this](float pixels, bool instant) {
        const auto range = float(pane->GetScrollHeight());
        const float place = std::trunc(pane->CurrentScrollAmount()) + std::trunc(pixels);
        pane->ScrollToPercent(range > 0 ? std::clamp(place / range, 0.f, 1.f) : 0, instant);
    };
    const auto view = float(pane->VisibleHeight());
    // Far targets are reached by a jump and a short glide. With a view of 300 and a distance of
    // 1000, it jumps 900 and glides the last 100. The second call counts from where the jump
    // ended, so the jump has to be instant.
    if (GlidesToSelection && std::abs(distance) > view / 2) { // a held stick is faster than the list
        const float ahead = std::copysign(view / 3, distance); // still in view, with rows behind it
        scroll(distance - ahead, true);
        distance = ahead;
    }
    scroll(distance, !GlidesToSelection);
}

void ScrollWindowBase::Center(const ScrollEntry& entry, bool instant)
{
    const auto range = float(pane->GetScrollHeight()), view = float(pane->VisibleHeight());
    // Both serve as measures below, and a range of 0 would be a divisor.
    if (range == 0 || view == 0)
        return pane->ScrollToPercent(0, true);
    const float start = Horz() ? entry.X() : entry.Y(), length = Horz() ? entry.Width() : entry.Height();
    // Leaves equal space before and after the entry: start 500, length 40, view 300 and range 1000
    // give (500 - 130) / 1000 = 0.37. Entries near an end can't be centred, so the fraction is
    // limited to 0 and 1. For an entry longer than the view, the space is negative and its middle
    // is shown.
    pane->ScrollToPercent(std::clamp((start - (view - length) / 2) / range, 0.f, 1.f), instant);
}

}
