#pragma once

#include "engine/ui/scroll/scroll_entry.h"
#include "engine/ui/scroll/scroll_pane_base.h"

namespace engine
{

// A grid of entries that scrolls along one axis, without their data: ScrollPaneVHRecycling adds it. Only entries in
// view have nodes.
//
// Percentages are fractions of the scroll height: 0 is the start, 1 the end.
class RecyclingPane : public ScrollPaneBase
{
public:
    RecyclingPane();

    void Init(std::int32_t visibleLength, std::int32_t columns = 1, bool horizontal = false);
    void ClearPane(); // gives all nodes back
    // After the last AddItem or a change of sizes. Headers stand alone in their rows; only vertical panes have them.
    void UpdateItemPositions(std::int32_t horzPadding, std::int32_t vertPadding, const Set<std::int32_t>* headers = {});
    void UpdateVisible();
    std::int32_t ItemCount() const { return std::int32_t(scrollItems.size()); }
    std::int32_t VisibleHeight() const { return visibleHeight; } // a width if it is horizontal
    float CurrentScrollAmount() const { return currentScrollAmount; } // in pixels
    std::int32_t FullLength() const; // of all entries
    bool ShowsAll = false; // never scrolls: all entries have nodes
    Vector2 ItemOffset; // of the first entry

    std::int32_t GetScrollHeight() override;
    void AddScrollVelocity(float velocity) override;
    void SetScrollVelocity(float velocity) override;
    void ScrollToPercent(float percent, bool instant = false) override;
    void SetScrollPercent(float percent) override; // also beyond the ends
    void EnsureScrollPositionValid() override;
    // Each moves the pane by about a hundred pixels before it is still again.
    void ScrollUp() override { AddScrollVelocity(-400); }
    void ScrollDown() override { AddScrollVelocity(400); }
    void ScrollLeft() override { AddScrollVelocity(-500); }
    void ScrollRight() override { AddScrollVelocity(500); }
    void ScrollUpOneItem() { ScrollByItems(-1); }
    void ScrollDownOneItem() { ScrollByItems(1); }
    void ScrollUpOneColumn() { ScrollByLines(-1); }
    void ScrollDownOneColumn() { ScrollByLines(1); }
    void ScrollToItemIndex(std::int32_t index); // just until it shows
    void ScrollToIndex(std::int32_t index, bool instant); // to the start
    void ScrollToRangeVisible(float from, float to); // just until it shows
    void SetNeedsUpdate(bool to); // shows the position anew in the next frame
    Event<void()> OnScrollFinished; // a movement to a certain place has ended

protected:
    void Append(ScrollEntry& entry);
    void Take(ScrollEntry& entry); // the others move up, with new nodes
    float PercentOf(const ScrollEntry& entry, bool top);

    std::vector<Ref<ScrollEntry>> scrollItems;

private:
    void Place(ScrollEntry& entry, bool header);
    void NextLine(const ScrollEntry& last);
    void UpdateVisible(ScrollEntry& entry);
    float Start(const ScrollEntry& entry) const { return Horz ? entry.X() : entry.Y(); }
    float Length(const ScrollEntry& entry) const { return Horz ? entry.Width() : entry.Height(); }
    ScrollEntry* At(std::int32_t index) const; // the nearest one
    float PercentAt(float amount);
    float AmountAt(float percent);
    void ScrollByItems(std::int32_t direction);
    void ScrollByLines(std::int32_t direction);

    void Update(float timeElapsed);
    bool IsAtRest() const;
    void Wake();
    void Roll(float timeElapsed);
    void Approach(float timeElapsed);
    void Show();

    Ref<Drawable> itemClip;
    std::int32_t numColumns = 1;
    std::int32_t visibleHeight = 0;
    std::int32_t horzPadding = 0;
    std::int32_t vertPadding = 0;

    // The place of the last entry.
    struct Walk {
        std::int32_t along = 0;
        std::int32_t across = 0;
        std::int32_t inLine = 0;
        const ScrollEntry* last = nullptr;
        bool lineEnds = false;
    };
    Walk walk;

    float currentScrollAmount = 0;
    float destinationScrollAmount = 0;
    float approachSpeed = 0; // of a movement to a certain place; 0 without one
    float velocity = 0;
    float slowing = 0;
    bool scrolledPastEnd = false;
    bool needsUpdate = false;
    bool placedAnew = false; // the entries, since the last frame
};

}
