/*
 * Scrolls a grid by shifting one container node and keeping the rows near the view attached to it.
 * Movement comes in two kinds, a velocity that slows down and a glide to a destination, and Update
 * advances one of them per frame, velocity first. MoveTo is the common end of both: it sets
 * position, percentage and container, then refreshes the attached items and tells listeners.
 * Update is registered when movement starts and removes itself once both are at rest.
 */
#include "engine/ui/scroll/scroll_pane.h"

#include "engine/core/enter_frame_manager.h"

namespace engine
{

namespace
{

constexpr float fastest = 1600, approach = 200; // pixels a second

}

// The member itemHeight is at least 1 because rows are found by dividing by it.
ScrollPane::ScrollPane(std::int32_t itemWidth, std::int32_t itemHeight, std::int32_t cols, std::int32_t linesToShow)
    : itemWidth(itemWidth),
      itemHeight(std::max(itemHeight, 1)),
      cols(std::max(cols, Upwards)),
      linesToShow(linesToShow),
      visibleHeight(itemHeight * linesToShow),
      itemClip(base::New<Drawable>())
{
    addChild(itemClip);
    ScrollAreaHeight = float(visibleHeight);
    ScrollAreaWidth = float(itemWidth * std::max(cols, 1));
}

std::int32_t ScrollPane::GetScrollHeight()
{
    if (cols < 1)
        return 0;
    // Rounds up, so a partly filled last row counts: 10 items in 3 columns make 4 lines, and with
    // 2 shown and a height of 50 the hidden part is 100.
    const std::int32_t lines = (std::int32_t(scrollItems.size()) + cols - 1) / cols;
    return std::max(0, lines - linesToShow) * itemHeight;
}

void ScrollPane::AddItem(Drawable* item)
{
    const auto place = std::int32_t(scrollItems.size());
    if (cols == OneLine)
        item->SetPosition({float(place * itemWidth), 0});
    else if (cols == Upwards)
        item->SetPosition({0, float(-place * itemHeight)});
    else
        item->SetPosition({float(place % cols * itemWidth), float(place / cols * itemHeight)});
    scrollItems.emplace_back(item);
    UpdateVisible();
}

void ScrollPane::ClearPane()
{
    itemClip->RemoveAllChildren();
    // Must precede MoveTo, whose UpdateVisible would attach the old items again.
    scrollItems.clear();
    MoveTo(0);
}

void ScrollPane::SetLinesToShow(std::int32_t lines)
{
    linesToShow = lines;
    visibleHeight = lines * itemHeight;
    ScrollAreaHeight = float(visibleHeight);
    UpdateVisible();
}

void ScrollPane::SetLinesToShowByHeight(std::int32_t height)
{
    SetLinesToShow(height / itemHeight);
    visibleHeight = height;
    ScrollAreaHeight = float(height);
    UpdateVisible();
}

// With the line that just begins.
void ScrollPane::UpdateVisible()
{
    // With rows of 50, a view of 100, 3 columns and an amount of 75, first is 3 and lastLine is 4,
    // so items 3 to 14 are attached.
    const auto first = std::int32_t(std::floor(currentScrollAmount / float(itemHeight))) * cols;
    const auto lastLine = std::int32_t(std::ceil((currentScrollAmount + float(visibleHeight)) / float(itemHeight)));
    for (std::int32_t i = 0; i < std::int32_t(scrollItems.size()); ++i)
        if (cols < 1 || (i >= first && i < (lastLine + 1) * cols))
            itemClip->addChild(scrollItems[std::size_t(i)]);
        else
            itemClip->removeChild(scrollItems[std::size_t(i)]);
}

void ScrollPane::AddScrollVelocity(float velocity)
{
    slowing = 600;
    SetScrollVelocity(std::clamp(vel + velocity, -fastest, fastest));
}

void ScrollPane::SetScrollVelocity(float velocity)
{
    vel = velocity;
    if (vel != 0)
        EnterFrameManager::Instance().Add(this, base::Bind<&ScrollPane::Update>(this));
}

void ScrollPane::SetScrollPercent(float percent)
{
    MoveTo(std::trunc(float(GetScrollHeight()) * percent));
}

void ScrollPane::ScrollToPercent(float percent, bool instant)
{
    // Update prefers velocity, so a remaining one would hold up the glide.
    vel = 0;
    if (instant)
        return SetScrollPercent(percent);
    destinationScrollAmount = std::trunc(float(GetScrollHeight()) * percent);
    EnterFrameManager::Instance().Add(this, base::Bind<&ScrollPane::Update>(this));
}

void ScrollPane::EnsureScrollPositionValid()
{
    MoveTo(std::clamp(currentScrollAmount, 0.f, float(GetScrollHeight())));
}

void ScrollPane::MoveTo(float amount)
{
    // Setting both ends a glide that is under way.
    currentScrollAmount = destinationScrollAmount = amount;
    ScrollPercent = GetScrollHeight() > 0 ? amount / float(GetScrollHeight()) : 0;
    itemClip->SetY(-amount);
    UpdateVisible();
    OnScroll(*this);
}

void ScrollPane::Update(float timeElapsed)
{
    if (vel != 0) {
        vel = std::copysign(std::max(0.f, std::abs(vel) - slowing * timeElapsed), vel);
        const float to = currentScrollAmount + vel * timeElapsed, last = float(GetScrollHeight());
        // Reaching an end stops the movement.
        if (to <= 0 || to >= last)
            vel = 0;
        MoveTo(std::clamp(to, 0.f, last));
    } else if (currentScrollAmount != destinationScrollAmount) {
        // Kept in a local because MoveTo overwrites the destination. The step never exceeds the
        // distance left, so the glide lands exactly: 30 pixels take steps of 20 and 10 at 0.1
        // seconds a frame.
        const float to = destinationScrollAmount, left = to - currentScrollAmount;
        const float step = std::min(std::abs(left), approach * timeElapsed);
        MoveTo(currentScrollAmount + std::copysign(step, left));
        destinationScrollAmount = to;
    }
    if (vel == 0 && currentScrollAmount == destinationScrollAmount)
        EnterFrameManager::Instance().Remove(this);
}

}
