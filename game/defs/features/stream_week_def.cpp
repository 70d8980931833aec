/*
 * Keeps one week of a stream: its days, its shop items and the timer up to its stream. ReadData
 * updates known days and items in place by their IDs and connects the lock and reward events of
 * the days to the week's own handlers. Future, Active and Past aren't stored but worked out from
 * the first and the last day, so they rely on Days being walked in order of time.
 */
#include "game/defs/features/stream_week_def.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_shop_item_def.h"
#include "game/game_text.h"

namespace game
{

StreamWeekDef::StreamWeekDef()
{
    streamStartTimer.OnSecondsChanged
        = Bind(this, [this](std::int32_t seconds) { OnStreamStartTimerUpdated(seconds); });
}

void StreamWeekDef::ReadData(const Json& record)
{
    // With the fallback text, ID 2 gives "Week 2".
    Name = base::Concat(Text("week"_sym, "Week"), " ", ID);
    ReadStreamTimer(streamStartTimer, record, "stream_starts_in"_sym, Bind<&StreamWeekDef::StreamStarted>(this));
    ReadDays(record);
    ReadShopItems(record);
    PurchasedShopItems = SafeRead::ListInt(record, "purchased_shop_items"_sym);
}

// Events of days that are being read aren't passed on.
void StreamWeekDef::ReadDays(const Json& record)
{
    // Taking the handlers off before adding them again below also keeps each day at one
    // subscription, however often the week is read.
    for (const auto& [id, day] : Days) {
        day->OnLockedChanged.Remove(Bind<&StreamWeekDef::LockedChanged>(this));
        day->OnRewardChanged.Remove(Bind<&StreamWeekDef::RewardChanged>(this));
    }
    if (record.Has("days"_sym))
        for (const auto& [id, data] : SafeRead::DictIntObj(record, "days"_sym)) {
            Ref<StreamDayDef>& day = Days[id];
            if (!day)
                day = New<StreamDayDef>();
            day->ID = id;
            day->Week = this;
            day->ReadData(*data);
        }
    // Covers all days, not just those in the record, since the first loop took the handlers off
    // every known day.
    for (const auto& [id, day] : Days) {
        day->OnLockedChanged.Add(Bind<&StreamWeekDef::LockedChanged>(this));
        day->OnRewardChanged.Add(Bind<&StreamWeekDef::RewardChanged>(this));
    }
}

void StreamWeekDef::ReadShopItems(const Json& record)
{
    // This list follows the last record and its order, while knownShopItems keeps the objects, so
    // an item that drops out and returns later is still the same object.
    ShopItems.clear();
    for (const Json* data : SafeRead::ListDictStrObj(record, "shop_items"_sym)) {
        Ref<StreamShopItemDef>& item = knownShopItems[SafeRead::Int(data, "stream_shop_item_id"_sym)];
        if (!item)
            item = New<StreamShopItemDef>();
        item->Week = this;
        item->ReadData(*data);
        ShopItems.push_back(item);
    }
}

StreamDayDef* StreamWeekDef::FirstDay() const
{
    return Days.IsEmpty() ? nullptr : (*Days.begin()).value.Get();
}

StreamDayDef* StreamWeekDef::LastDay() const
{
    // Stays null if there are no days; otherwise the last one walked remains.
    StreamDayDef* last = nullptr;
    for (const auto& [id, day] : Days)
        last = day;
    return last;
}

StreamDayDef* StreamWeekDef::ActiveDay() const
{
    for (const auto& [id, day] : Days)
        if (day->Active())
            return day;
    return nullptr;
}

StreamDayDef* StreamWeekDef::DefaultDay() const
{
    StreamDayDef* const active = ActiveDay();
    // Null comes back only for a week without days.
    return active ? active : FirstDay();
}

bool StreamWeekDef::Future() const
{
    const StreamDayDef* const first = FirstDay();
    return first && first->Future();
}

bool StreamWeekDef::Past() const
{
    const StreamDayDef* const last = LastDay();
    // A week without days counts as past, and as neither future nor active.
    return !last || last->Past();
}

// From the start of its first day to the end of its last one, also between two days.
bool StreamWeekDef::Active() const
{
    const StreamDayDef* const first = FirstDay();
    const StreamDayDef* const last = LastDay();
    // Turns away a week whose first day is still ahead. The last day needs no null test below, as
    // a week with a first day also has a last one.
    if (!first || (!first->Past() && !first->Active()))
        return false;
    return last->Active() || last->Future();
}

bool StreamWeekDef::Locked() const
{
    // This is true for an empty set, so a week without days counts as locked although it isn't in
    // the future.
    return std::ranges::all_of(Days, [](const auto& entry) { return entry.value->Locked(); });
}

bool StreamWeekDef::HasDayClip() const
{
    return std::ranges::any_of(Days, [](const auto& entry) { return entry.value->HasClip(); });
}

bool StreamWeekDef::ShowNotification() const
{
    return std::ranges::any_of(Days, [](const auto& entry) { return entry.value->ShowNotification(); });
}

}
