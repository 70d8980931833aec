#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class DropChestAnimation;

// A pile of chests, or of other things, that falls into place one after another. What was bought flashes away.
class Shop2ChestDropDisplay : public engine::Drawable
{
public:
    // An unknown type: no pile. The bonus chests come on top of the count and fall last, with the banner on them, if
    // any.
    void InitWithChestType(
        std::int32_t chestTypeID, std::int32_t amount, std::int32_t bonus = 0, std::int32_t bannerGraphicID = 0);
    void InitWithGenericGraphic(std::int32_t graphicID, std::int32_t amount, float size = 1); // they lie anyhow
    std::int32_t ChestTypeID() const { return chestTypeID; } // 0: none
    std::int32_t Count() const { return count; }
    void Layout(float width, float height, float scale); // the chests fall anew
    void DropChests();
    void FlashChests(Callback<void()> done);
    void Clear();

    static std::vector<std::int32_t> GetRowAmounts(std::int32_t count); // the lowest row first

private:
    void Prepare(std::int32_t graphicID, std::int32_t amount, float size);
    void PlaceChests();
    void Fall(float seconds);
    void Flashed(DropChestAnimation& chest);

    std::int32_t chestTypeID = 0;
    std::vector<Ref<DropChestAnimation>> chests; // reused: the first `count` are in use
    std::int32_t count = 0;
    std::int32_t fallen = 0;
    std::int32_t flashing = 0;
    Vector2 area;
    float scale = 0; // 0: not laid out
    engine::SimpleTween fall;
    Callback<void()> whenFlashed;
};

}
