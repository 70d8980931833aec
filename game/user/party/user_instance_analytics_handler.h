#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// Turns what happens in a party into events for statistics about play: boss fights, lost areas, resets, purchases. They
// never leave the program: the server has no call for them.
class UserInstanceAnalyticsHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    void InitActive() override;
    void ResetActive() override;

    void SendNormalJeweledChestBought(
        std::int32_t rubyChange, std::int32_t chestChange, std::string_view context, bool premium);
    void SendResetEvent(const Json& answer);

    Event<void(std::string_view type, const Json& event)> OnReport; // type: UserAnalyticsHandler::GetTypeFromAction

private:
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void AreaFailed(ActiveCampaignData&, AreaLevel&);
    void ShopOpened();
    void BossFightStarted();
    void BossFightEnded(std::string_view action, std::string_view end, AreaLevel&);
    std::string_view Mode() const;
    bool CanSave() const;
    void Report(std::string_view action, const Json& event);

    std::int32_t regularAreaAttempts = 0; // failures since the area last changed or was completed
    std::int32_t bossAttempts = 0; // fights in a row in that area
    std::int32_t lastBossArea = 0;
    bool inBossFight = false;
};

}
