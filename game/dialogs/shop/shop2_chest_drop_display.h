#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A pile of chests, or of other things, that falls into place one after another. What was bought flashes away.
class Shop2ChestDropDisplay : public engine::Drawable
{
public:
    // An unknown type: no pile. The bonus chests come on top of the count and fall last, with the banner on them, if
    // any.
    void InitWithChestType(
        std::int32_t chestTypeID, std::int32_t count, std::int32_t bonus = 0, std::int32_t bannerGraphicID = 0);
    void InitWithGenericGraphic(std::int32_t graphicID, std::int32_t count, float size = 1);
    std::int32_t ChestTypeID() const { return chestTypeID; } // 0: none
    std::int32_t Count() const { return std::int32_t(chests.size()); }
    void Layout(float width, float height, float scale); // the chests fall anew
    void DropChests();
    void FlashChests(Callback<void()> done);
    void Clear();

    static std::vector<std::int32_t> GetRowAmounts(std::int32_t count); // the lowest row first

private:
    void Fall(float seconds);

    std::int32_t chestTypeID = 0;
    std::vector<Ref<engine::Drawable>> chests;
    std::vector<Ref<engine::Drawable>> banners; // on the last chests
    std::vector<Vector2> places;
    float graphicSize = 1;
    Vector2 area;
    float scale = 0; // 0: not laid out
    engine::SimpleTween fall;
    engine::SimpleTween flash;
};

}
