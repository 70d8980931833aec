#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

// The party's drops. Places are those of the character layer.
class GooberManager : public base::Object
{
public:
    explicit GooberManager(OstvarsGameController&);

    Event<void(Goober&)> OnGooberActivated; // for each new drop, which may still be changed
    // Split among them, fewer when there is less gold.
    void AddGoldGoobers(Quad gold, Vector2, std::int32_t numberOfGoobers = 3, std::int32_t maxX = 25,
        std::int32_t maxFlipHeight = 70, float delayPerGoober = 0, bool specialGoober = false,
        bool pickUpImmediately = false, Callback<void(GooberData&)> onPreActivate = {});
    void AddFakeGoldGoober(Vector2, Callback<Vector2()> flyTo, Callback<void(GooberPayload&)> pickedUp,
        std::int32_t xRange, std::int32_t maxFlipHeight, bool specialGoober, float delay, bool pickUpImmediately);
    void AddGenericGoober(std::int32_t graphicID, std::int32_t graphicIDLarge, Vector2, Callback<Vector2()> flyTo,
        Callback<void(GooberPayload&)> pickedUp, Callback<void(GooberData&)> customInit = {});
    void DropGenericGoober(std::int32_t graphicID, std::int32_t graphicIDLarge, Vector2, std::int32_t dropRangeX,
        Callback<Vector2()> flyTo, float delay, Callback<void(GooberPayload&)> pickedUp);
    void AddQuestGoober(std::int32_t graphicID, Vector2);
    void AddEventGoober(std::int32_t eventID, std::int32_t tokenGraphic, Vector2);
    void AddBuffGoober(BuffDef&, Vector2, std::int32_t xRange, std::int32_t maxFlipHeight, float delay);
    void AddSpecialGoober(Vector2, const SpecialGooberData&);
    Goober& AddLootSackGoober(
        std::int32_t graphicID, Vector2, const ChestLootList&, Callback<void()> clicked, bool fromBoss);
    void DropGoldGoobers(Quad gold, std::int32_t numberOfGoobers, std::int32_t dropRangeX, float delayPerGoober);
    void DropEventGoobers(std::int32_t numEventTokens, SpecialEventTokenInfo&, std::int32_t numberOfGoobers,
        std::int32_t dropRangeX, float delayPerGoober);
    void DropCorruptedGemGoobers(CorruptedGemInfo&, std::int32_t amount, Monster&);
    void PickupAllActiveGoobers();
    void PickupAllGoldGoobers();
    void PickupFamiliarGoobers();
    void PickupBossSacks();
    void ActivateAllActiveGoobers(); // clicks the sacks too
    std::int32_t ActiveGooberCount() const;
    Goober* GetActiveGooberOfType(PayloadType) const;
    std::int32_t OverrideMaxGoobers = 0; // 0: no cap
    std::int32_t GooberSpeedOverride = -1; // −1: the background's
    void Update(float elapsed);
    void Clear();
};

}
