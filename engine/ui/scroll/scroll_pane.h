#pragma once

#include "engine/ui/scroll/scroll_pane_base.h"

namespace engine
{

// A list of items of equal size in rows. Only visible items are in the display tree.
//
// OneLine puts all items side by side, Upwards above each other; both show all items and don't scroll.
// Nothing in the game makes one yet.
class ScrollPane : public ScrollPaneBase
{
public:
    static constexpr std::int32_t OneLine = 0, Upwards = -1; // values for `cols`

    ScrollPane(std::int32_t itemWidth, std::int32_t itemHeight, std::int32_t cols, std::int32_t linesToShow);

    void AddItem(Drawable* item);
    void ClearPane();
    void SetLinesToShow(std::int32_t lines);
    void SetLinesToShowByHeight(std::int32_t height);

    void AddScrollVelocity(float velocity) override;
    void SetScrollVelocity(float velocity) override;
    void SetScrollPercent(float percent) override;
    void ScrollToPercent(float percent, bool instant = false) override;
    std::int32_t GetScrollHeight() override;
    void ScrollUp() override { AddScrollVelocity(-100); }
    void ScrollDown() override { AddScrollVelocity(100); }
    void EnsureScrollPositionValid() override;

private:
    void Update(float timeElapsed);
    void MoveTo(float amount);
    void UpdateVisible();

    std::int32_t itemWidth;
    std::int32_t itemHeight;
    std::int32_t cols;
    std::int32_t linesToShow;
    std::int32_t visibleHeight;
    base::Ref<Drawable> itemClip;
    std::vector<base::Ref<Drawable>> scrollItems;
    float currentScrollAmount = 0; // in pixels
    float destinationScrollAmount = 0;
    float vel = 0;
    float slowing = 100; // pixels a second, for each second
};

}
