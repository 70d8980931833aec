/*
 * Holds one week of a stream: its days by number, its shop items and the numbers of the items
 * already bought. Stream is a plain pointer that starts out null, while days and items are held by
 * Ref. Whether the stream is still to come is answered by the start timer alone, and the private
 * StreamStarted, LockedChanged and RewardChanged do no more than raise the public events.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Its StreamDef sets Stream and ID before it reads.
class StreamWeekDef : public engine::DataDef
{
public:
    StreamWeekDef();

    void ReadData(const Json& record) override;
    StreamDef* Stream = nullptr;
    std::string Name;
    Dictionary<std::int32_t, Ref<StreamDayDef>> Days;
    std::vector<Ref<StreamShopItemDef>> ShopItems;
    std::vector<std::int32_t> PurchasedShopItems;
    StreamDayDef* FirstDay() const;
    StreamDayDef* LastDay() const;
    StreamDayDef* ActiveDay() const;
    StreamDayDef* DefaultDay() const; // the active one, else the first
    // A week without days is past and locked.
    bool Future() const;
    bool Active() const;
    bool Past() const;
    bool Locked() const;
    bool HasDayClip() const;
    bool ShowNotification() const;
    bool StreamFuture() const { return streamStartTimer.Active(); }
    std::int32_t TimeToStream() const { return streamStartTimer.TimeSecondsLeft(); }
    Event<void()> OnStreamStart;
    Event<void()> OnLockedChanged;
    Event<void()> OnRewardChanged;
    Event<void(std::int32_t)> OnStreamStartTimerUpdated;

private:
    void ReadDays(const Json& record);
    void ReadShopItems(const Json& record);
    void StreamStarted() { OnStreamStart(); }
    void LockedChanged() { OnLockedChanged(); }
    void RewardChanged() { OnRewardChanged(); }

    engine::SimpleTimer streamStartTimer;
    // Holds its own references, so an item stays alive here when ShopItems no longer lists it.
    Dictionary<std::int32_t, Ref<StreamShopItemDef>> knownShopItems; // all that were ever read
};

}
