#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class DropChestAnimation;

// Chests that fall on top of a pile, a little later.
struct BonusChests {
    std::int32_t count = 0;
    std::optional<std::int32_t> banner;
};

// A pile of chests of one type that falls into a box, or lies there. Very many are not all shown.
class ChestDropDisplay : public engine::Drawable
{
public:
    // The owner shakes itself when a pile lands; before the next one it comes to rest.
    explicit ChestDropDisplay(Callback<void()> resetShake = {}, Callback<void(float strength)> shake = {});
    void Layout(std::int32_t width, std::int32_t height, bool showBackground = true);
    void UpdateText(std::string_view text, std::string_view font);

    // Chests in the lowest row, by the least number of chests for which it is so long.
    std::vector<std::pair<std::int32_t, std::int32_t>> StartDropSizeForNumChests{{0, 8}, {40, 12}};

    void DropChests(std::int32_t chestTypeID, std::int32_t count, const BonusChests& bonus = {});
    void DisplayChests(std::int32_t chestTypeID, std::int32_t count, const BonusChests& bonus = {});
    void ClearChests();
    const std::vector<Ref<DropChestAnimation>>& Chests() const { return chests; } // reused: not all are in use

private:
    enum class Arrival : bool { Lying, Falling };
    void Show(std::int32_t chestTypeID, std::int32_t count, const BonusChests& bonus, Arrival arrival);
    void ShowRow(std::int32_t count, float y, std::optional<std::int32_t> banner);
    void ShowBonus();
    void PlaceText();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> chestLayer;
    float width = 0;
    float height = 0;
    std::vector<Ref<DropChestAnimation>> chests;
    std::size_t used = 0;
    std::int32_t graphicID = 0;
    BonusChests bonus;
    float bonusY = 0;
    Arrival arrival{};
    Callback<void()> resetShake;
    Callback<void(float)> shake;
    engine::SimpleTimer bonusTimer;
    engine::SimpleTimer shakeTimer;
};

}
