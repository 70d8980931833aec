/*
 * Declares a drawable that Init fills and Layout places, after which Height tells the owner where
 * the next part can begin.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class CroppedConsolePortrait;
class ScalingText;
}

namespace game
{

// The hero whom a pack is for, and what of it is his.
class PackFeaturedValdrunDisplay : public engine::Drawable
{
public:
    PackFeaturedValdrunDisplay();
    void Init(const ShopDisplayItemDef& shown, const ChestLootList& sortedLoot);
    void Layout(float width, float scale);
    float Height() const override { return height; }

private:
    Ref<engine::ScalingText> title;
    Ref<engine::Drawable> border;
    Ref<engine::CroppedConsolePortrait> portrait;
    Ref<engine::ScalingText> contents;
    // Set by Layout, so it is 0 or out of date before that.
    float height = 0;
};

}
