#pragma once

#include "game/console/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"
#include "game/user/features/offer_notices.h"

namespace game
{

// A notice that the server has put on the battle screen. It opens a dialog that the server describes.
class CustomNotificationInfo : public base::Object
{
public:
    explicit CustomNotificationInfo(const Json& record);
    std::string MenuKey() const; // another one when what the menu shows or opens has changed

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

    std::span<const Ref<CustomNotificationInfo>> Notifications() const { return notifications; }
    void LoadDynamicDialog(std::string_view name, Callback<void(LayoutDef&)> loaded); // not called after a failure
    // Shows a text beside the notice with this identifier.
    void ShowNotificationNotification(std::string_view identifier, std::string_view notification);
    void NotificationClicked(CustomNotificationInfo&); // from top bar and console menu alike

    void ReadData(const Json& details) override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    std::vector<Ref<CustomNotificationInfo>> notifications;
    OfferNotices notices;
    std::vector<std::pair<std::string, Weak<TopNotificationBase>>> shown; // by identifier
    std::vector<std::pair<std::string, Weak<ConsoleMenuItem>>> shownInMenu;
};

}
