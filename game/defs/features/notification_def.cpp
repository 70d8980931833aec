/*
 * Sets a notification's name, description and graphic; the remaining fields keep the defaults of
 * the class.
 */
#include "game/defs/features/notification_def.h"

namespace game
{

NotificationDef::NotificationDef(std::string_view name, std::int32_t graphic, std::string_view description)
    : Name(name),
      Description(description),
      Graphic(graphic)
{
}

}
