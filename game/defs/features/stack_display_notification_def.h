#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class StackDisplayNotificationType {
    Golden,
    Event,
    Sale,
    Friend,
    DynamicDialog,
    FlashSale,
    Offer,
    EmergenceEvent,
    DailyDeal
};

// One in the stack at the top of the battle screen. Its feature's handler owns it.
class StackDisplayNotificationDef : public base::Object
{
public:
    StackDisplayNotificationDef() = default;
    StackDisplayNotificationDef(StackDisplayNotificationType type, std::int32_t background, std::int32_t icon,
        std::string_view description, std::int32_t count = 0, bool duringEvents = true, std::int32_t priority = 0,
        std::int32_t blankBackground = -1, SpecialEventHandler* = nullptr);
    // Also shows it again if it was dismissed. Its count, portrait and foreground stay.
    void SetData(StackDisplayNotificationType type, std::int32_t background, std::int32_t icon,
        std::string_view description, bool duringEvents, std::int32_t priority, std::int32_t blankBackground,
        SpecialEventHandler*);
    void ReadData(const Json&);
    StackDisplayNotificationType NotificationType{};
    std::int32_t BackgroundGraphicID = 0;
    std::int32_t BlankBackgroundGraphicID = 0;
    std::int32_t ForegroundGraphicID = 0;
    std::int32_t IconGraphicID = 0;
    std::int32_t Priority = 0;
    std::int32_t PortraitHeroID = 0;
    std::string Description;
    bool DuringEvents = true;
    bool AllowClose = true;
    bool Dismissed = false;
    SpecialEventHandler* SpecialEvent = nullptr;
    double TimeRemaining = -1;
    std::int32_t Count() const { return count; }
    void SetCount(std::int32_t);
    Event<void(StackDisplayNotificationDef&)> OnChange; // after each SetCount

private:
    std::int32_t count = 0;
};

}
