#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class PatronShopChestItemDisplay;

// The first offers of a patron's shop, side by side.
class PatronShopChestDisplay : public engine::Drawable
{
public:
    PatronShopChestDisplay();
    void Init(
        std::span<PatronShopItemDef* const> items, PatronDef& patron, Callback<void(PatronShopItemDef&)> onButton);
    void Layout(std::int32_t width, std::int32_t height); // after Init
    Callback<void(bool isSliding)> SliderSliding; // set it before Init
    const std::vector<Ref<PatronShopChestItemDisplay>>& ItemDisplays() const { return itemDisplays; }

private:
    std::vector<Ref<PatronShopChestItemDisplay>> itemDisplays;
};

}
