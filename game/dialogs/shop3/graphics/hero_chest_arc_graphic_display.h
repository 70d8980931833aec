#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/shop3/lent.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// A hero behind a chest.
class HeroChestGraphic : public engine::Drawable
{
public:
    HeroChestGraphic();
    void Init(std::int32_t heroGraphic, std::int32_t chestGraphic, std::int32_t count); // 0: without
    void Layout(float scale);
    void Clear();

private:
    Ref<engine::Drawable> hero;
    Ref<engine::Drawable> chest;
    Ref<engine::ScalingText> count;
};

// A fan of heroes with their chests, the tallest in the middle.
class HeroChestArcGraphicDisplay : public engine::Drawable
{
public:
    HeroChestArcGraphicDisplay();
    // A chest for each hero or skin, or none. Those that have the same one share its amount.
    void Init(std::span<ChestLootDetails* const> heroes, std::span<ChestLootDetails* const> chests);
    void Layout(float scale);
    void Clear();
    std::int32_t Count() const { return std::int32_t(graphics.size()); }
    static std::int32_t ShareOf(
        std::size_t hero, std::span<ChestLootDetails* const> chests); // how many of its chest are its own

private:
    Ref<Arc> arc;
    std::vector<Ref<HeroChestGraphic>> graphics;
};

}
