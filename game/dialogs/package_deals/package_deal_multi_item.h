#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class PackageDealLootBox;

// A row of up to six items, or a number of golden chests. Nothing in the game makes one yet.
class PackageDealMultiItem : public engine::Drawable
{
public:
    PackageDealMultiItem();
    void Init(std::span<const LootDef* const> items);
    void Init(std::int32_t chests);
    void Layout(float width, float height);

private:
    std::array<Ref<PackageDealLootBox>, 6> lootIcons;
    Ref<engine::UniformScaledGraphic> goldChestIcon;
    Ref<engine::Drawable> goldChestAmount;
};

}
