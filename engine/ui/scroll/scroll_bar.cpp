/*
 * Turns arrows, wheel, flicks and drags into movement of a scroll pane, and shows the pane's
 * ScrollPercent by the place of the thumb. Arrows call the pane's own scroll methods, flicks add
 * velocity, and wheel and drags set the percentage. A drag runs from BeginDragScroll to EndDrag;
 * meanwhile Update calls FollowPointer, which places both thumb and pane, and ScrollPaneScrolled
 * holds still. dragFactor is 1 when the thumb is pulled and -1 when the list itself is, as its
 * content goes the opposite way. Without a pane, input has no effect.
 */
#include "engine/ui/scroll/scroll_bar.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"

namespace engine
{

// Pixels a second. A slower release is no flick: the list stays where it was put.
static constexpr float slowestFlick = 200;

enum ThumbState { Still = 1, Hovered, Held }; // the frames of a button's graphic
static constexpr float lip = 3, sunkBy = 2; // of that picture

ScrollBar::ScrollBar()
    : upArrow(base::New<DrawableButton>()),
      downArrow(base::New<DrawableButton>()),
      track(base::New<Drawable>()),
      scroller(base::New<Drawable>()),
      scrollerIcon(base::New<Drawable>())
{
    upArrow->OnClick = base::Bind<&ScrollBar::ScrollUp>(this);
    downArrow->OnClick = base::Bind<&ScrollBar::ScrollDown>(this);
    track->SetNineRect(DefaultNineRect);
    scroller->SetNineRect(DefaultNineRect);
    scroller->Events().MouseDown.Add(base::Bind<&ScrollBar::BeginDragScroll>(this));
    scroller->Events().MouseFlick.Add(base::Bind<&ScrollBar::Flicked>(this));
    scroller->Events().MouseEnter.Add(base::Bind<&ScrollBar::PointerCame>(this));
    scroller->Events().MouseExit.Add(base::Bind<&ScrollBar::PointerLeft>(this));
    scroller->OnGraphicLoaded.Add(base::Bind<&ScrollBar::ShowThumbState>(this));
    // Otherwise the icon would take presses meant for the thumb beneath it.
    scrollerIcon->SetMouseEnabled(false);
}

void ScrollBar::SetScrollPane(ScrollPaneBase* to)
{
    if (pane)
        pane->OnScroll.Remove(base::Bind<&ScrollBar::ScrollPaneScrolled>(this));
    pane = to;
    if (pane)
        pane->OnScroll.Add(base::Bind<&ScrollBar::ScrollPaneScrolled>(this));
}

void ScrollBar::ScrollUp()
{
    if (pane)
        pane->ScrollUp();
}

void ScrollBar::ScrollDown()
{
    if (pane)
        pane->ScrollDown();
}

void ScrollBar::ScrollLeft()
{
    if (pane)
        pane->ScrollLeft();
}

void ScrollBar::ScrollRight()
{
    if (pane)
        pane->ScrollRight();
}

void ScrollBar::Init(const Look& look)
{
    for (DrawableButton* arrow : {upArrow.Get(), downArrow.Get()}) {
        arrow->Init(look.arrow, "");
        arrow->SetMinimumClickRegionSize(0);
    }
    // A graphic without a size yet leaves the earlier measures as they are.
    if (const float width = upArrow->Width(), height = upArrow->Height(); width > 0 && height > 0) {
        arrowWidth = std::trunc(width);
        measuredArrowHeight = std::trunc(height);
    }
    downArrow->SetScaleY(-1);
    track->LoadFromGraphicName(look.track);
    scroller->LoadFromGraphicName(look.scroller);
    ShowThumbState();
    SetScrollerIcon(look.iconOnScroller);
    // Has to precede SetHeight, which reads the arrowHeight set here and whether the arrows have a
    // parent.
    SetScrollerOnly(look.scrollerOnly);
    addChild(scroller);
    SetHeight(look.height);
    showWhenStill = look.showWhenStill;
    if (!showWhenStill) {
        showingScroller = false;
        scroller->SetAlpha(0);
    }
}

void ScrollBar::SetScrollerOnly(bool scrollerOnly)
{
    for (Drawable* part : {track.Get(), static_cast<Drawable*>(downArrow), static_cast<Drawable*>(upArrow)})
        if (scrollerOnly)
            part->RemoveFromParent();
        else
            addChild(part);
    arrowHeight = scrollerOnly ? 0 : measuredArrowHeight;
    // Track and arrows were just added on top, so the thumb is moved to the front again.
    if (scroller->Parent())
        addChildAt(scroller, NumChildren());
}

void ScrollBar::SetScrollerIcon(std::string_view name)
{
    if (name.empty()) {
        scrollerIcon->RemoveFromParent();
        return;
    }
    scroller->addChild(scrollerIcon);
    scrollerIcon->LoadFromGraphicName(name);
    PlaceScroller(scroller->Y());
}

void ScrollBar::SetHeight(float height, float scrollBarWidth, float buttonYSpacing, float scrollerHeight)
{
    const float middle = upArrow->Parent() ? arrowWidth / 2 : 0;
    const auto place = [&](Drawable& part, float width) {
        part.SetWidth(width);
        part.SetX(upArrow->Parent() ? middle - width / 2 : 0);
    };
    const float width = scrollBarWidth != 0 ? scrollBarWidth : scrollWidthScale * arrowWidth;
    downArrow->SetY(height); // flipped, so it hangs upward
    // With a height of 300, arrows of 20 and a spacing of 5, the track is 250 long and starts at
    // 25. The thumb is 25 high, so it travels from 25 to 250.
    const float trackHeight = height - 2 * (buttonYSpacing + arrowHeight);
    track->SetY(buttonYSpacing + arrowHeight);
    track->SetHeight(trackHeight);
    place(*track, width);
    const float thumb = scrollerHeight != 0 ? scrollerHeight : std::max(0.1f * trackHeight, 22.f);
    scroller->SetHeight(thumb);
    place(*scroller, width);
    minScrollPos = track->Y();
    maxScrollPos = minScrollPos + trackHeight - thumb;
    PlaceScroller(ScrollerPosition());
}

float ScrollBar::ScrollerPosition() const
{
    // The pane may be past an end, but the thumb stays on its track.
    return minScrollPos + (maxScrollPos - minScrollPos) * (pane ? std::clamp(pane->ScrollPercent, 0.f, 1.f) : 0);
}

void ScrollBar::PlaceScroller(float y)
{
    scroller->SetY(y);
    if (scrollerIcon->Parent())
        scrollerIcon->SetPosition({(scroller->Width() - scrollerIcon->Width()) / 2,
            (scroller->Height() - lip - scrollerIcon->Height()) / 2 + (scroller->CurrentFrame() == Held ? sunkBy : 0)});
}

void ScrollBar::PointerCame()
{
    pointerIsOver = true;
    ShowThumbState();
}

void ScrollBar::PointerLeft()
{
    pointerIsOver = false;
    ShowThumbState();
}

void ScrollBar::ShowThumbState()
{
    // Dragging the list itself doesn't press the thumb down.
    const std::int32_t state = dragging && dragFactor > 0 ? Held : pointerIsOver ? Hovered : Still;
    // State 2 needs a graphic with at least 3 frames; one with fewer shows frame 0.
    scroller->gotoAndStop(scroller->TotalFrames() > state ? state : 0);
    // The icon sinks with a held thumb, so it depends on the frame just chosen.
    PlaceScroller(scroller->Y());
}

void ScrollBar::ScrollPaneScrolled()
{
    // FollowPointer has already placed the thumb, and its own SetScrollPercent leads back here.
    if (dragging)
        return;
    PlaceScroller(ScrollerPosition());
    if (!showWhenStill)
        ShowScroller();
}

void ScrollBar::Fade(float to, float seconds)
{
    fadeTween.Init(base::Bind(this, [this](float alpha) { scroller->SetAlpha(alpha); }), SimpleTween::EaseLinear,
        scroller->Alpha(), to, seconds);
}

void ScrollBar::ShowScroller()
{
    // The fade starts once, when the thumb was hidden; further scrolling just starts the timer
    // anew.
    if (!std::exchange(showingScroller, true))
        Fade(1, 0.15f);
    fadeTimer.Start(1, base::Bind<&ScrollBar::HideScroller>(this));
}

void ScrollBar::HideScroller()
{
    Fade(0, 0.5f);
    showingScroller = false;
}

// --- Wheel and flicks

void ScrollBar::SetScrollerMouseFlickEnabled(bool enabled)
{
    // Nothing is done without a change, so the handler isn't added twice.
    if (std::exchange(scrollerMouseFlickEnabled, enabled) == enabled)
        return;
    if (enabled)
        scroller->Events().MouseFlick.Add(base::Bind<&ScrollBar::Flicked>(this));
    else
        scroller->Events().MouseFlick.Remove(base::Bind<&ScrollBar::Flicked>(this));
}

void ScrollBar::Flicked(Drawable&, base::Vector2 velocity)
{
    if (!AllowScroll || scrolledPassedEnds || !pane)
        return;
    const float speed = (pane->Horz ? velocity.x : -velocity.y) * dragFactor;
    const base::Vector2 own = ToDragged(velocity);
    // The threshold applies to the speed on the screen, but the pane gets it in the dragged
    // thing's own pixels: in a dialog at half scale, 200 becomes 400.
    if (std::abs(speed) >= slowestFlick)
        pane->AddScrollVelocity((pane->Horz ? own.x : -own.y) * dragFactor);
}

bool ScrollBar::MouseWheel(float velocity)
{
    if (!AllowScroll || !pane)
        return false;
    const auto range = float(pane->GetScrollHeight());
    // A velocity of 0.1 moves the list by 66 pixels, however long it is: with 660 to scroll, that
    // is 0.1 of the range.
    const float step = range > 0 ? 66 / range : 0;
    const float to = std::clamp(pane->ScrollPercent - step * velocity * 10, 0.f, 1.f);
    // At an end nothing moves, and false tells the caller that the wheel wasn't used.
    if (to == pane->ScrollPercent)
        return false;
    pane->SetScrollPercent(to);
    return true;
}

// --- Dragging

void ScrollBar::BeginDragScroll()
{
    if (!AllowScroll || !pane)
        return;
    // The pane may still be springing back from beyond an end; the drag then starts from that end.
    dragStart = std::clamp(pane->ScrollPercent, 0.f, 1.f);
    dragStartMouse = MouseUpdater::Instance().MousePos;
    dragging = true;
    StopDragging = false; // was meant for an earlier drag
    touchDragging = false;
    dragFactor = 1;
    EnterFrameManager::Instance().Add(this, base::Bind<&ScrollBar::Update>(this));
    pane->SetScrollVelocity(0);
    ShowThumbState();
}

void ScrollBar::BeginTouchScroll()
{
    BeginDragScrollReverse();
    // Set afterwards, since the call above clears it, and false if that call refused to begin.
    touchDragging = dragging;
}

void ScrollBar::BeginDragScrollReverse()
{
    BeginDragScroll();
    // BeginDragScroll has set 1 and shown the thumb as held, so both are corrected here.
    dragFactor = -1;
    ShowThumbState();
}

void ScrollBar::EndDrag()
{
    dragging = StopDragging = false;
    ShowThumbState();
    EnterFrameManager::Instance().Remove(this);
}

namespace
{

// The further one pulls past an end, the less follows.
float Resisted(float overshoot, bool horizontal)
{
    // Starts at 0 without a jump, as log10(5 / 50) is -1. An overshoot of 45 gives 3 vertically
    // and 20 horizontally, one of 495 just twice that.
    return (std::log10((overshoot + 5) / 50) + 1) * (horizontal ? 20.f : 3.f);
}

}

void ScrollBar::Update()
{
    if (!pane)
        return EndDrag();
    if (!AllowScroll || !dragging)
        return;
    const bool released = !MouseUpdater::Instance().IsMouseDown();
    if (released && !StopDragging)
        FollowPointer(); // to where it was let go
    if (released || StopDragging) {
        EndDrag();
        // From beyond an end the pane glides back; otherwise it just settles on a whole pixel,
        // which leaves a flick that has begun alone.
        if (scrolledPassedEnds && (pane->ScrollPercent < 0 || pane->ScrollPercent > 1))
            pane->ScrollToPercent(pane->ScrollPercent < 0 ? 0 : 1);
        else
            pane->EnsureScrollPositionValid();
        return;
    }
    // A thumb as long as its track has nowhere to go. Touch drags don't end here, as their range
    // is at least 100.
    if (DragRange() <= 0) {
        EndDrag();
        pane->EnsureScrollPositionValid();
        return;
    }
    FollowPointer();
    if (!showWhenStill)
        ShowScroller();
}

// A way on the screen, in the pixels of what is dragged: the list or the thumb may stand in a scaled dialog.
base::Vector2 ScrollBar::ToDragged(base::Vector2 way) const
{
    const Drawable& dragged = dragFactor < 0 ? *static_cast<const Drawable*>(pane.Get()) : *this;
    // Subtracting the converted origin removes the position of what is dragged and leaves its
    // scale.
    return dragged.GlobalToLocal(way) - dragged.GlobalToLocal({});
}

// The way of the thumb from end to end. A list can also be dragged by itself when its bar is too low for a thumb.
float ScrollBar::DragRange() const
{
    constexpr float leastForLists = 100; // with less, short lists are pulled far past their ends
    const float range = maxScrollPos - minScrollPos;
    return touchDragging ? std::max(range, leastForLists) : range;
}

void ScrollBar::FollowPointer()
{
    const float range = DragRange();
    if (range <= 0)
        return;
    const base::Vector2 moved = ToDragged(MouseUpdater::Instance().MousePos - dragStartMouse);
    float way = (pane->Horz ? moved.x : moved.y) * dragFactor;
    // Makes the list keep pace with the finger: with 700 to scroll and a range of 100, 70 pixels
    // become 10, and 10 / 100 of the list is 70 pixels again.
    if (touchDragging)
        way = pane->GetScrollHeight() > 0 ? way * range / float(pane->GetScrollHeight()) : 0;
    // Reckoned from the start of the drag and not from the last frame, so rounding doesn't add up.
    float offset = dragStart * range + way;
    PlaceScroller(minScrollPos + (maxScrollPos - minScrollPos) * std::clamp(offset / range, 0.f, 1.f));

    scrolledPassedEnds = offset < 0 || offset > range;
    if (offset < 0)
        offset = -Resisted(-offset, pane->Horz);
    else if (offset > range)
        offset = range + Resisted(offset - range, pane->Horz);
    // A press without movement leaves the list where it is. Unlike the thumb, the pane also gets
    // values below 0 and above 1.
    if (way != 0)
        pane->SetScrollPercent(offset / range);
}

}
