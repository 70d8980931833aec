#pragma once

#include "engine/display/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

// The party's drops: gold, gems, chests and whatever else lies on the battlefield. Owned by the controller. Places are
// those of the character layer. What a drop holds is credited when it reaches its counter.
class GooberManager : public base::Object
{
public:
    explicit GooberManager(OstvarsGameController&);

    Event<void(Goober&)> OnGooberActivated; // for each new drop, which may still be changed

    // Split among them, fewer when there is less gold.
    void AddGoldGoobers(Quad gold, Vector2, std::int32_t numberOfGoobers = 3, std::int32_t maxX = 25,
        std::int32_t maxFlipHeight = 70, float delayPerGoober = 0, bool specialGoober = false,
        bool pickUpImmediately = false, Callback<void(GooberData&)> onPreActivate = {});
    // Looks like gold and credits nothing by itself.
    void AddFakeGoldGoober(Vector2, Callback<Vector2()> flyTo, Callback<void(GooberPayload&)> pickedUp,
        std::int32_t xRange, std::int32_t maxFlipHeight, bool specialGoober, float delay, bool pickUpImmediately);
    void AddGenericGoober(std::int32_t graphicID, std::int32_t graphicIDLarge, Vector2, Callback<Vector2()> flyTo,
        Callback<void(GooberPayload&)> pickedUp, Callback<void(GooberData&)> customInit = {});
    void DropGenericGoober(std::int32_t graphicID, std::int32_t graphicIDLarge, Vector2, std::int32_t dropRangeX,
        Callback<Vector2()> flyTo, float delay, Callback<void(GooberPayload&)> pickedUp);
    void AddQuestGoober(std::int32_t graphicID, Vector2);
    void AddEventGoober(std::int32_t eventID, std::int32_t tokenGraphic, Vector2);
    void AddBuffGoober(BuffDef&, Vector2, std::int32_t xRange, std::int32_t maxFlipHeight, float delay);
    void AddSpecialGoober(Vector2, const SpecialGooberData&); // perhaps, by its odds
    void AddSoftCurrencyGoobers(double amount, Vector2, std::int32_t numberOfGoobers, std::int32_t maxX,
        std::int32_t maxFlipHeight, float delayPerGoober, bool pickUpImmediately);
    Goober& AddLootSackGoober(
        std::int32_t graphicID, Vector2, const ChestLootList&, Callback<void()> clicked, bool fromBoss);

    // The drops fall at random places right of the formation.
    void DropGoldGoobers(Quad gold, std::int32_t numberOfGoobers, std::int32_t dropRangeX, float delayPerGoober);
    void DropRubyGoobers(std::int32_t numberOfGoobers, std::int32_t dropRangeX, float delayPerGoober);
    void DropEventGoobers(std::int32_t numEventTokens, SpecialEventTokenInfo&, std::int32_t numberOfGoobers,
        std::int32_t dropRangeX, float delayPerGoober);
    void DropCorruptedGemGoobers(CorruptedGemInfo&, std::int32_t amount, Monster&);

    void PickupAllActiveGoobers();
    void PickupAllGoldGoobers();
    void PickupFamiliarGoobers(); // all but sacks
    void PickupBossSacks(); // opens the last one
    void ActivateAllActiveGoobers(); // clicks the sacks too
    void CreditFinds(); // gems, chests and pieces of time gates, also those in sacks: at once, because the run ends
    std::int32_t ActiveGooberCount() const { return std::int32_t(activeGoobers.size()); }
    Goober* GetActiveGooberOfType(PayloadType) const;

    std::int32_t OverrideMaxGoobers = 0; // 0: no cap
    std::int32_t GooberSpeedOverride = -1; // −1: the background's
    void Update(float elapsed);
    void Clear(); // credits nothing

    // For the drops
    OstvarsGameController& Controller() const { return controller; }
    engine::Drawable& GroundLayer() const;
    engine::Drawable& FlyLayer() const;
    void GooberPickedUp(Goober&); // plays the sound
    void GooberComplete(Goober&);
    FloatText* GetNearbyFloatText(Vector2) const; // one that still shows well, or none

private:
    enum class Pickup : std::uint8_t { Later, Now };

    Ref<GooberData> MakeData(
        std::int32_t graphicID, std::int32_t graphicIDLarge, std::int32_t size, Callback<Vector2()> flyTo) const;
    Ref<GooberData> GoldData(Quad amount, bool special) const;
    Ref<GooberData> GemData(double amount) const;
    Ref<GooberData> EventData(std::int32_t eventID, std::int32_t tokenGraphic, std::int32_t amount) const;
    std::vector<Ref<GooberData>> ContentOf(const ChestLootList&, bool fromBoss) const;
    Goober& Activate(Ref<GooberData>, Vector2, float delay = 0, Pickup = Pickup::Later);
    template <class F>
    void PickUpEach(const F& suits);
    bool IsHoveredOrReached(Goober&, Vector2 pointer, bool pointerMoved) const;
    void HideOldest();
    Vector2 RandomDropPlace() const;
    Callback<Vector2()> SpecialFlyLocation(Symbol location) const;
    void PickupSpecial(const Json& effect) const;
    void AddEffectStacks(const std::vector<std::int32_t>& effectIDs) const;

    OstvarsGameController& controller;
    std::vector<Ref<Goober>> activeGoobers; // the oldest first
    std::vector<Ref<Goober>> leaving; // still fly to their counter, but the area waits for them no more
    std::vector<Ref<Goober>> updated; // of this pass; kept for its memory
    std::int32_t hidden = 0; // those that lie beyond the most that are shown
    std::int32_t goldSound = -1; // in the rising scale of gold that is picked up quickly
    float goldSoundLeft = 0; // seconds until it begins anew
    bool goldHeard = false; // in this pass
    Vector2 lastPointer;
};

}
