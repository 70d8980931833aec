#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// A picture with how many of it there are, or a small fan of it.
class ItemGraphic : public engine::Drawable
{
public:
    enum class Look : std::uint8_t { Item, Card, CardsInFan };
    ItemGraphic();
    void Init(std::int32_t graphicID, std::int32_t count, Look look); // 0: says nothing of the count
    void Layout(float scale, bool besideOthers);
    void Clear();

private:
    void CentreGraphic();

    Ref<engine::Drawable> graphic;
    Ref<Arc> fan;
    std::vector<Ref<ItemGraphic>> copies;
    Ref<engine::ScalingText> countText;
    bool isCard = false;
};

// One place of the fan: a picture, or a group of cards sorted by how they shine.
class ArcItemDisplay : public engine::Drawable
{
public:
    void Init(std::int32_t graphicID, std::int32_t count, ItemGraphic::Look look);
    void Init(std::span<ChestLootDetails* const> cards);
    void Layout(float scale);
    void Clear();
    static std::int32_t GetLootCardGraphicID(const ChestLootDetails& loot); // the back of its card; 0: none

private:
    std::vector<Ref<ItemGraphic>> graphics;
};

// The contents of a pack besides its chests, as a fan.
class ItemArcGraphicDisplay : public engine::Drawable
{
public:
    ItemArcGraphicDisplay();
    void Init(std::span<ChestLootDetails* const> items, bool groupEquipmentByHero);
    void Layout(float scale, std::int32_t degreesStep = 0, float radius = 0); // 0: as fits the count
    void Clear();
    std::int32_t Count() const { return std::int32_t(places.size()); }

private:
    ArcItemDisplay& AddPlace();

    Ref<Arc> arc;
    std::vector<Ref<ArcItemDisplay>> places;
};

}
