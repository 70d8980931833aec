/*
 * Lays entries out in a grid and scrolls them by moving one common clip, with nodes just for the
 * entries in view. Append and UpdateItemPositions place entries one after another by means of
 * `walk`, and UpdateVisible compares them with the visible stretch to add or remove their nodes.
 * Movement happens in Update, called each frame while the pane is awake: Roll handles a velocity,
 * Approach a destination, and both end in Show, which moves the clip, renews the nodes and raises
 * OnScroll. Whatever starts a movement has to call Wake, since Update signs off at rest.
 */
#include "engine/ui/scroll/recycling_pane.h"

#include "engine/core/enter_frame_manager.h"

namespace engine
{

namespace
{

constexpr float fastest = 2000, baseSlowing = 800; // pixels a second, and for each second
constexpr float pastEndSlowing = baseSlowing * baseSlowing; // stops it within a frame or two
constexpr float settlingSpeed = 200;
constexpr float moveTime = 0.2f; // of an animated movement, however far

}

RecyclingPane::RecyclingPane() : itemClip(New<Drawable>())
{
    itemClip->IsGamepadTraversible = true;
    itemClip->SetName("Scroll Pane Item Clip");
    addChild(itemClip);
}

void RecyclingPane::Init(std::int32_t visibleLength, std::int32_t columns, bool horizontal)
{
    numColumns = std::max(columns, 1);
    visibleHeight = visibleLength;
    Horz = horizontal;
    ScrollAreaHeight = float(visibleLength);
    UpdateVisible();
}

// --- Entries

void RecyclingPane::Append(ScrollEntry& entry)
{
    // Headers are known to UpdateItemPositions alone, so a pane that has them needs that call
    // again after Append or Take.
    Place(entry, false);
    scrollItems.emplace_back(&entry);
    UpdateVisible(entry);
}

void RecyclingPane::Take(ScrollEntry& entry)
{
    // This copy keeps the entries alive and in order while ClearPane empties the list.
    std::vector<Ref<ScrollEntry>> others = scrollItems;
    if (const auto found = std::ranges::find(others, &entry, &Ref<ScrollEntry>::Get); found != others.end())
        others.erase(found);
    ClearPane();
    for (ScrollEntry* other : others)
        Append(*other);
}

void RecyclingPane::ClearPane()
{
    // Emptied before the nodes go back, so an owner that looks at the pane during Remove finds no
    // entries that are half gone.
    const std::vector<Ref<ScrollEntry>> gone = std::exchange(scrollItems, {});
    walk = {};
    for (std::size_t i = gone.size(); i-- > 0;)
        gone[i]->Remove();
}

// Along the axis, lines follow each other; a line is as thick as its last entry.
void RecyclingPane::NextLine(const ScrollEntry& last)
{
    // In a vertical pane with padding 10, a line whose last entry is 50 high moves `along` from 0
    // to 60.
    walk.along += Horz ? horzPadding + std::int32_t(last.Width()) : vertPadding + std::int32_t(last.Height());
    walk.across = walk.inLine = 0;
    walk.lineEnds = false;
}

// Behind the last one, whose size may have changed since.
void RecyclingPane::Place(ScrollEntry& entry, bool header)
{
    // With 3 columns, entries of 100 by 50 and paddings of 10, the first three stand at x 0, 110
    // and 220. The third sets lineEnds, so the fourth goes to x 0, y 60.
    if (const ScrollEntry* last = walk.last) {
        if (walk.lineEnds || header)
            NextLine(*last);
        else
            walk.across
                += Horz ? vertPadding + std::int32_t(last->Height()) : horzPadding + std::int32_t(last->Width());
    }
    entry.SetX(ItemOffset.x + float(Horz ? walk.along : walk.across));
    entry.SetY(ItemOffset.y + float(Horz ? walk.across : walk.along));
    // A header closes its line at once, just as it opened a new one above, so it stands alone.
    walk.lineEnds = ++walk.inLine >= numColumns || header;
    walk.last = &entry;
}

void RecyclingPane::UpdateItemPositions(
    std::int32_t horizontal, std::int32_t vertical, const Set<std::int32_t>* headers)
{
    horzPadding = horizontal;
    vertPadding = vertical;
    walk = {};
    for (std::size_t i = 0; i < scrollItems.size(); ++i)
        Place(*scrollItems[i], !Horz && headers && headers->Contains(std::int32_t(i)));
    UpdateVisible();
    // The new length may be less than the current scroll position; the next Update checks that.
    placedAnew = true;
    SetNeedsUpdate(true);
}

// By index, since owners may change the list when they are asked for a node.
void RecyclingPane::UpdateVisible()
{
    for (std::size_t i = 0; i < scrollItems.size(); ++i)
        UpdateVisible(*scrollItems[i]);
}

void RecyclingPane::UpdateVisible(ScrollEntry& entry)
{
    const auto top = std::int32_t(currentScrollAmount);
    const auto bottom = std::int32_t(currentScrollAmount + float(visibleHeight));
    // Edges that merely touch don't count as in view: with a view from 100 to 400, an entry from
    // 50 to 100 is out and one that starts at 399 is in.
    const auto start = std::int32_t(Start(entry)), end = start + std::int32_t(Length(entry));
    if (!ShowsAll && (start >= bottom || end <= top)) {
        if (entry.HasClip())
            entry.Remove();
    } else if (!entry.IsIn(*itemClip))
        entry.AddTo(*itemClip);
}

std::int32_t RecyclingPane::FullLength() const
{
    return scrollItems.empty() ? 0 : std::int32_t(Start(*scrollItems.back()) + Length(*scrollItems.back()));
}

std::int32_t RecyclingPane::GetScrollHeight()
{
    // A length of 1000 in a view of 300 leaves 700 to scroll; a list that fits gives 0, which
    // PercentAt must not divide by.
    return ShowsAll ? 0 : std::max(0, FullLength() - visibleHeight);
}

// --- To a certain place

float RecyclingPane::PercentAt(float amount)
{
    const std::int32_t height = GetScrollHeight();
    return height > 0 ? amount / float(height) : 0;
}

// In whole pixels. Fractions of a long list are off by some hundredths of one.
float RecyclingPane::AmountAt(float percent)
{
    const float amount = float(GetScrollHeight()) * percent;
    // The nudge goes away from zero before the cut: 139.98 becomes 140 instead of 139, while 139.5
    // still becomes 139.
    return std::trunc(amount + std::copysign(0.05f, amount));
}

void RecyclingPane::ScrollToPercent(float percent, bool instant)
{
    // Otherwise Roll would go on and overwrite the destination with its own position.
    velocity = 0;
    destinationScrollAmount = std::clamp(AmountAt(percent), 0.f, float(GetScrollHeight()));
    if (instant) {
        currentScrollAmount = destinationScrollAmount;
        needsUpdate = false;
        Show();
        OnScrollFinished();
        return;
    }
    // A way of 300 pixels gives 1500 a second. The minimum of 1 marks a movement as under way even
    // if there is no way to go, so that OnScrollFinished is still raised.
    approachSpeed = std::max(std::abs(destinationScrollAmount - currentScrollAmount) / moveTime, 1.f);
    ScrollPercent = percent; // several steps at once add up
    SetNeedsUpdate(true);
}

void RecyclingPane::SetScrollPercent(float percent)
{
    // With both equal there is nothing left to approach; the next frame just moves the clip here.
    currentScrollAmount = destinationScrollAmount = AmountAt(percent);
    ScrollPercent = percent;
    SetNeedsUpdate(true);
    OnScroll(*this);
}

void RecyclingPane::EnsureScrollPositionValid()
{
    // A flick goes on undisturbed; if it passes an end, Update brings it back later.
    if (velocity != 0)
        return;
    currentScrollAmount = std::trunc(std::clamp(currentScrollAmount, 0.f, float(GetScrollHeight())));
    destinationScrollAmount = currentScrollAmount;
    ScrollPercent = PercentAt(currentScrollAmount);
    SetNeedsUpdate(true);
    OnScroll(*this);
}

void RecyclingPane::SetNeedsUpdate(bool to)
{
    needsUpdate = to;
    if (to)
        Wake();
}

ScrollEntry* RecyclingPane::At(std::int32_t index) const
{
    const auto count = std::int32_t(scrollItems.size());
    return count > 0 ? scrollItems[std::size_t(std::clamp(index, 0, count - 1))].Get() : nullptr;
}

float RecyclingPane::PercentOf(const ScrollEntry& entry, bool top)
{
    // For the end of an entry longer than the view: with 500 in a view of 300, it scrolls 200 past
    // its start. Shorter ones give their start either way.
    const float hidden = top ? 0 : std::max(0.f, Length(entry) - float(visibleHeight));
    return PercentAt(Start(entry) + hidden);
}

void RecyclingPane::ScrollToIndex(std::int32_t index, bool instant)
{
    if (const ScrollEntry* entry = At(index))
        ScrollToPercent(PercentOf(*entry, true), instant);
}

void RecyclingPane::ScrollToItemIndex(std::int32_t index)
{
    if (const ScrollEntry* entry = At(index))
        ScrollToRangeVisible(Start(*entry), Start(*entry) + Length(*entry));
}

void RecyclingPane::ScrollToRangeVisible(float from, float to)
{
    // Between `last` and `first` the range is in full view and nothing moves. With a view of 300,
    // 700 to scroll and a range from 450 to 550, that is from 250 / 700 to 450 / 700.
    const float first = PercentAt(std::min(float(GetScrollHeight()), from));
    const float last = PercentAt(std::max(0.f, to - float(visibleHeight)));
    if (ScrollPercent > first)
        ScrollToPercent(first, true);
    else if (ScrollPercent < last)
        ScrollToPercent(last, true);
}

// Scrolls by one entry: from end to end it takes as many steps as entries are out of view.
void RecyclingPane::ScrollByItems(std::int32_t direction)
{
    const ScrollEntry* first = At(0);
    if (!first || Length(*first) <= 0)
        return;
    // In a view of 300, entries of 100 in 2 columns make 6 in view; of 20 entries 14 are hidden,
    // so a step is 1 / 14. Padding isn't counted.
    const auto inView = std::int32_t(std::ceil(float(visibleHeight) / Length(*first))) * numColumns;
    const std::int32_t hidden = std::int32_t(scrollItems.size()) - inView;
    if (hidden > 0)
        ScrollToPercent(ScrollPercent + float(direction) / float(hidden));
    else
        ScrollToPercent(direction > 0 ? 1 : 0);
}

void RecyclingPane::ScrollByLines(std::int32_t direction)
{
    if (const ScrollEntry* first = At(0))
        ScrollToPercent(
            ScrollPercent + PercentAt(float(direction) * (Length(*first) + float(Horz ? horzPadding : vertPadding))));
}

// --- Movement

void RecyclingPane::AddScrollVelocity(float more)
{
    // Repeated calls add up, to 2000 at most. From rest, 400 slowed by 800 a second lasts half a
    // second and covers about 100 pixels.
    velocity = std::clamp(velocity + more, -fastest, fastest);
    // Roll may have left the much stronger slowing from beyond an end.
    slowing = baseSlowing;
    Wake();
}

void RecyclingPane::SetScrollVelocity(float to)
{
    velocity = to;
    Wake();
}

// Panes at rest cost nothing, and nobody keeps them.
void RecyclingPane::Wake()
{
    EnterFrameManager::Instance().Add(this, Bind<&RecyclingPane::Update>(this), FrameTime::Real);
}

bool RecyclingPane::IsAtRest() const
{
    return velocity == 0 && currentScrollAmount == destinationScrollAmount && !needsUpdate;
}

// Only the first pass of a frame has real time.
void RecyclingPane::Update(float timeElapsed)
{
    if (timeElapsed <= 0 && !needsUpdate)
        return;
    // They may end further up now. An empty list is about to be filled.
    if (std::exchange(placedAnew, false) && !scrollItems.empty() && currentScrollAmount > float(GetScrollHeight()))
        EnsureScrollPositionValid();
    // A pending update goes to Approach first, which clears the flag; rolling resumes in the next
    // pass.
    if (velocity != 0 && !needsUpdate)
        Roll(timeElapsed);
    else if (!IsAtRest())
        Approach(timeElapsed);
    else if (std::exchange(scrolledPastEnd, false)
        && (currentScrollAmount < 0 || currentScrollAmount > float(GetScrollHeight())))
        ScrollToPercent(currentScrollAmount < 0 ? 0 : 1); // springs back
    // After a roll past an end the pane stays registered for one more pass, in which the branch
    // above can send it back.
    if (IsAtRest() && !scrolledPastEnd)
        EnterFrameManager::Instance().Remove(this);
}

void RecyclingPane::Roll(float timeElapsed)
{
    // Stops at 0 instead of turning round: 100 a second, slowed by 800 for 0.2 seconds, would
    // otherwise become -60.
    velocity = std::copysign(std::max(0.f, std::abs(velocity) - slowing * timeElapsed), velocity);
    currentScrollAmount += velocity * timeElapsed;
    if (currentScrollAmount < 0 || currentScrollAmount > float(GetScrollHeight())) {
        slowing = pastEndSlowing;
        scrolledPastEnd = true;
    }
    if (velocity == 0)
        currentScrollAmount = std::trunc(currentScrollAmount);
    // Follows along, so that no way is left when the roll stops and the pane counts as at rest.
    destinationScrollAmount = std::trunc(currentScrollAmount);
    Show();
}

void RecyclingPane::Approach(float timeElapsed)
{
    // The list may have become shorter on the way.
    destinationScrollAmount
        = std::min(destinationScrollAmount, std::max(currentScrollAmount, float(GetScrollHeight())));
    const float way = destinationScrollAmount - currentScrollAmount;
    const float step = (approachSpeed > 0 ? approachSpeed : settlingSpeed) * timeElapsed;
    // Noted before approachSpeed is cleared. A mere refresh by SetNeedsUpdate has neither way nor
    // speed and raises no OnScrollFinished.
    const bool moved = way != 0 || approachSpeed > 0;
    needsUpdate = false;
    if (std::abs(way) > step) {
        currentScrollAmount += std::copysign(step, way);
        return Show();
    }
    currentScrollAmount = destinationScrollAmount;
    approachSpeed = 0;
    Show();
    if (moved)
        OnScrollFinished();
}

void RecyclingPane::Show()
{
    ScrollPercent = PercentAt(currentScrollAmount);
    // The clip moves in whole pixels, while currentScrollAmount keeps the fraction so that slow
    // movements add up.
    const float offset = -std::trunc(currentScrollAmount);
    itemClip->SetPosition({Horz ? offset : itemClip->X(), Horz ? itemClip->Y() : offset});
    UpdateVisible();
    OnScroll(*this);
}

}
