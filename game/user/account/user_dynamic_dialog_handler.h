#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

class CustomNotificationInfo : public base::Object
{
public:
    std::string Identifier;
    std::string Name;
    std::string ClickAction;
    std::string Dialog;
    std::int32_t GraphicID = 0;
    std::int32_t ConsoleGraphicID = 0;
    std::int32_t Priority = -100;
    bool CanClose = false;
};

class UserDynamicDialogHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    void LoadDynamicDialog(std::string_view name, Callback<void(LayoutDef&)> loaded);
    void ShowNotificationNotification(std::string_view identifier, std::string_view notification);
    void NotificationClicked(CustomNotificationInfo&); // from top bar and console menu alike
};

}
