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

// One in the stack at the top. Its feature's handler owns it.
class StackDisplayNotificationDef : public base::Object
{
public:
    StackDisplayNotificationDef(StackDisplayNotificationType type, std::int32_t background, std::int32_t icon,
        std::string_view description, std::int32_t count = 0, bool duringEvents = true, std::int32_t priority = 0,
        std::int32_t blankBackground = -1, SpecialEventHandler* = nullptr);
    void SetData(StackDisplayNotificationType type, std::int32_t background, std::int32_t icon,
        std::string_view description, std::int32_t count = 0, bool duringEvents = true, std::int32_t priority = 0,
        std::int32_t blankBackground = -1, SpecialEventHandler* = nullptr);
    void ReadData(const Json&);
    StackDisplayNotificationType NotificationType{};
    std::int32_t BackgroundGraphicID = 0;
    std::int32_t BlankBackgroundGraphicID = 0;
    std::int32_t ForegroundGraphicID = 0;
    std::int32_t IconGraphicID = 0;
    std::int32_t Priority = 0;
    std::int32_t PortraitHeroID = 0;
    std::string Description;
    bool DuringEvents = false;
    bool AllowClose = false;
    bool Dismissed = false;
    SpecialEventHandler* SpecialEvent = nullptr;
    double TimeRemaining = -1;
    std::int32_t Count() const;
    void SetCount(std::int32_t);
    Event<void(StackDisplayNotificationDef&)> OnChange;
};

}
