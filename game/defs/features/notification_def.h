/*
 * Declares a notification that is filled in by whoever creates it, not read from a record. The
 * constructor takes the parts common to the kinds, and the creator then sets Type and the fields
 * that go with it.
 */
#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class NotificationType { Upgrade, WelcomeBack, Achievement, Regular };

// A notification of the battle screen, made in code; the fields from TimeAway on are for welcoming back.
struct NotificationDef : public base::Object {
    // Value-initialised, so it is Upgrade until the creator sets another.
    NotificationType Type{};
    std::string Name;
    std::string Description;
    std::string DebugString;
    std::int32_t Graphic = 0;
    bool DismissOnAreaChange = false;
    std::int32_t HideAfterSeconds = 6;
    // Null unless set, as is Achievement; both are plain pointers that do not keep the definition
    // alive.
    UpgradeDef* Upgrade = nullptr;
    AchievementDef* Achievement = nullptr;
    std::int32_t TimeAway = 0;
    std::int32_t SpedUpSeconds = 0;
    std::int32_t StartArea = 0;
    std::int32_t EndArea = 0;
    std::int32_t AreasCompleted = 0;
    std::int32_t ResetsDone = 0;
    std::int32_t TikkorResetArea = 0;
    Quad GoldReceived;
    std::string StoppedReason;
    Json::List BossLoot;
    Dictionary<std::int32_t, std::int32_t> EventTokens; // by event
    Json ResetLoot;
    ResetCurrencyDef* CurrentResetCurrency = nullptr;
    float TikkorPower = 0;
    // With its defaults this also serves as the constructor without arguments; explicit keeps a
    // string from turning into a notification.
    explicit NotificationDef(std::string_view name = {}, std::int32_t graphic = 0, std::string_view description = {});
};

}
