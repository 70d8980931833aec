#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamWeekDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    StreamDef* Stream = nullptr;
    std::string Name;
    Dictionary<std::int32_t, Ref<StreamDayDef>> Days;
    std::vector<Ref<StreamShopItemDef>> ShopItems;
    std::vector<std::int32_t> PurchasedShopItems;
    StreamDayDef* ActiveDay() const;
    StreamDayDef* DefaultDay() const;
    bool Future() const;
    bool Active() const;
    bool Past() const;
    bool Locked() const;
    bool HasDayClip() const;
    bool ShowNotification() const;
    std::int32_t TimeToStream() const;
    Event<void()> OnStreamStart;
    Event<void()> OnLockedChanged;
    Event<void()> OnRewardChanged;
    Event<void(std::int32_t)> OnStreamStartTimerUpdated;
};

}
