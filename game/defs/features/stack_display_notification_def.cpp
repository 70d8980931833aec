/*
 * Fills notifications either from arguments or from a JSON record. The constructor hands all but
 * the count to SetData, which can be called again to reuse the object, while ReadData overwrites
 * fields from a record. Both ways turn line break markers in the text into real breaks. Here only
 * SetCount raises OnChange; SetData and ReadData change the fields silently.
 */
#include "game/defs/features/stack_display_notification_def.h"

#include "base/text.h"
#include "game/defs/field_reader.h"

namespace game
{

namespace
{

StackDisplayNotificationType TypeFromName(std::string_view name)
{
    using enum StackDisplayNotificationType;
    constexpr std::pair<std::string_view, StackDisplayNotificationType> types[] = {{"event", Event}, {"sale", Sale},
        {"friend", Friend}, {"offer", Offer}, {"emergence", EmergenceEvent}, {"daily_deal", DailyDeal}};
    const auto* const found
        = std::ranges::find(types, name, &std::pair<std::string_view, StackDisplayNotificationType>::first);
    // A name that isn't in the table, an empty one included, gives Golden. DynamicDialog and
    // FlashSale have no name here, so ReadData can't produce them.
    return found == std::end(types) ? Golden : found->second;
}

std::string WithLineBreaks(std::string_view text)
{
    return base::Replace(text, "$(nl)", "\n");
}

}

StackDisplayNotificationDef::StackDisplayNotificationDef(StackDisplayNotificationType type, std::int32_t background,
    std::int32_t icon, std::string_view description, std::int32_t count, bool duringEvents, std::int32_t priority,
    std::int32_t blankBackground, SpecialEventHandler* event)
    : count(count)
{
    // Leaves the count alone, which is why the initializer above sets it.
    SetData(type, background, icon, description, duringEvents, priority, blankBackground, event);
}

void StackDisplayNotificationDef::SetData(StackDisplayNotificationType type, std::int32_t background, std::int32_t icon,
    std::string_view description, bool duringEvents, std::int32_t priority, std::int32_t blankBackground,
    SpecialEventHandler* event)
{
    NotificationType = type;
    BackgroundGraphicID = background;
    BlankBackgroundGraphicID = blankBackground;
    IconGraphicID = icon;
    Description = WithLineBreaks(description);
    SpecialEvent = event;
    DuringEvents = duringEvents;
    Priority = priority;
    Dismissed = false;
}

void StackDisplayNotificationDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("notification_background_id"_sym, BackgroundGraphicID);
    read("blank_notification_background_id"_sym, BlankBackgroundGraphicID);
    read("graphic"_sym, IconGraphicID);
    // Without the key the former text stays.
    if (record.Has("text"_sym))
        Description = WithLineBreaks(SafeRead::GetString(record, "text"_sym));
    read("during_events"_sym, DuringEvents);
    read("allow_close"_sym, AllowClose);
    read("priority"_sym, Priority);
    read("portrait_hero_id"_sym, PortraitHeroID);
    NotificationType = TypeFromName(SafeRead::GetString(record, "type"_sym));
}

void StackDisplayNotificationDef::SetCount(std::int32_t to)
{
    // Stored before the event, so handlers already see the new count. They are called even if the
    // number is the same as before.
    count = to;
    OnChange(*this);
}

}
