#pragma once

#include "game/dialogs/shop3/forward.h"
#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/lent.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// Portraits in a strip: the first ones large, then four in the place of a large one. Those without a place are counted
// in a last box, whose tooltip names them.
class MultiHeroDisplay : public engine::Drawable
{
public:
    static constexpr float BaseItemSize = 64;

    MultiHeroDisplay();
    void Init(std::string_view caption, std::span<const std::int32_t> heroIDs, std::int32_t large, std::int32_t places);
    Callback<void()> OnItemEnter;
    Callback<void()> OnItemExit;
    void Layout(float itemSize, float scale, float width);
    void Clear();
    float Width() const override { return width; }
    float Height() const override { return strip->Y() + strip->Height(); }

private:
    void ListenTo(Box& box);
    void ItemEntered() { OnItemEnter(); }
    void ItemExited() { OnItemExit(); }

    Ref<engine::ScalingText> caption;
    Ref<MultiItemDisplay<engine::Drawable>> strip;
    LentList<Box> largeBoxes;
    LentList<Box> smallBoxes;
    LentList<MultiItemDisplay<Box>> clusters;
    Ref<Box> overflow;
    LentList<HeroNameDisplay> names; // of those without a place
    Ref<MultiItemDisplay<HeroNameDisplay>> nameList;
    float width = 0;
};

}
