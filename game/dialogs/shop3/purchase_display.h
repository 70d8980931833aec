#pragma once

#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The part of an item's large card that sells the item or lists its contents.
class PurchaseDisplay : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    base::Object& AsObject() override { return *this; }

    // Set these before Init.
    Callback<void(ChestLootDetails&)> OnItemClicked; // what the view beside it shall show
    Callback<void(PremiumItemDef&)> OnPackClicked;
    Callback<void(ChestTypeDef&, std::int32_t amount)> OnChestsStartPurchase; // a purchase is sent
    Callback<void(const ChestLootList&)> OnPurchased;

    virtual void Init(ShopDisplayItemDef& shown) = 0; // chooses the first of its options
    virtual void Layout(float width, float scale) = 0;
    virtual void Clear() = 0;
    virtual void ReturnToPool() = 0;
    float Height() const override { return height; }

    // Takes A without being selected, unless the card also has something to choose from.
    virtual engine::IGamepadElement* BuyButton() const { return nullptr; }
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override
    {
        const engine::GamepadElements all = GetAllGamepadElements();
        return all.empty() ? nullptr : all.front();
    }

protected:
    void ResetCallbacks()
    {
        OnItemClicked = nullptr;
        OnPackClicked = nullptr;
        OnChestsStartPurchase = nullptr;
        OnPurchased = nullptr;
    }

    float height = 0; // set by Layout
};

// Base of one kind, with a pool of its own.
template <class T>
class PooledPurchaseDisplay : public PurchaseDisplay
{
public:
    static engine::ObjectPool<T>& Pool() { return engine::SharedPool<T>::Instance(); }
    void ReturnToPool() override
    {
        Clear();
        ResetCallbacks();
        RemoveFromParent();
        Pool().ReturnObject(static_cast<T*>(this));
    }
};

}
