/*
 * Logs a player in by an ID of the device instead of a name and password. LoadFromPlatform sends
 * the request and UserDataLoaded takes the answer: the servers are checked and stored first, then
 * the account, then the page links. The results go both into this object and into the shared
 * settings.
 */
#include "game/app/platform/device_user.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/network/server_address.h"
#include "game/app/game_settings.h"
#include "game/server/server_requests.h"
#include "platform/app/system.h"

namespace game
{

DeviceUser::DeviceUser()
{
    Platform = UserPlatform::Device;
}

void DeviceUser::LoadFromPlatform(Callback<void()> done)
{
    loadedCallback = std::move(done);
    // A reference, so a newly fetched device ID lands in the settings and is used again by the
    // next call.
    std::string& id = GameSettings::Instance().PlatformID;
    if (id.empty())
        id = platform::System::DeviceId();
    ExternalID = id;
    ServerRequests::Instance().GetUserDetailsFromPlatformIDCall(Bind<&DeviceUser::UserDataLoaded>(this));
}

void DeviceUser::UserDataLoaded(const Json& details)
{
    GameSettings& settings = GameSettings::Instance();
    const std::int32_t id = SafeRead::Int(details, "user_id"_sym);
    // ReadServers also stores the servers, so it runs only for a valid ID, and the account is
    // taken over only if it accepts them.
    if (id > 0 && ReadServers(details)) {
        ID = settings.UserID = id;
        UnlinkedID = settings.UnlinkedUserID = SafeRead::Int(details, "unlinked_user_id"_sym);
        Hash = settings.Hash = SafeRead::GetString(details, "hash"_sym);
        ReadPages(details);
        Loaded = true;
    } else if (!details.IsNothing()) // without any answer the player has seen the reason
        base::Log::Error("the server knows no account for this device");
    // Called after a failure as well, so whoever waits has to look at Loaded.
    loadedCallback();
}

// From now on every call carries the account's secret, so the answer may name only trusted servers.
bool DeviceUser::ReadServers(const Json& details)
{
    const std::string playServer = SafeRead::GetString(details, "play_server"_sym);
    std::string assetServer = SafeRead::GetString(details, "asset_server"_sym);
    if (assetServer.empty())
        assetServer = playServer;
    // Both addresses are checked before either is stored, so a refused answer leaves the old roots
    // in place.
    if (!engine::IsTrustedServer(playServer) || !engine::IsTrustedServer(assetServer))
        return false;
    engine::EngineSettings& settings = engine::EngineSettings::Instance();
    settings.WebRoot = playServer;
    // Joined without a separator, so the server's address has to end in a slash.
    settings.AssetRoot = assetServer + "mobile_assets/";
    return true;
}

void DeviceUser::ReadPages(const Json& details)
{
    GameSettings& settings = GameSettings::Instance();
    settings.SupportLinkURL = SupportLinkURL = SafeRead::GetString(details, "support_url"_sym);
    settings.SurveyLinkURL = SurveyLinkURL = SafeRead::GetString(details, "survey_url"_sym);
    settings.RateURLIOS = SafeRead::GetString(details, "rate_url_ios"_sym);
    settings.RateURLAndroid = SafeRead::GetString(details, "rate_url_android"_sym);
    settings.IosAppAdKey = SafeRead::GetString(details, "ios_app_ad_key"_sym, "5c1e7b20");
    settings.AndroidAppAdKey = SafeRead::GetString(details, "android_app_ad_key"_sym, "9d3f6e41");
}

std::string DeviceUser::GetSupportUrl() const
{
    const bool android = GameSettings::Instance().Platform == std::int32_t(GamePlatform::ANDROID_DEVICE);
    // The hash is the account's secret: if the check fails, the parameter stays in the address
    // with an empty value.
    const bool trusted = engine::IsTrustedServer(SupportLinkURL); // an answer has named it
    return base::Concat(GameUser::GetSupportUrl(), "&network=mobile&user_id=", ID, "&device_hash=", trusted ? Hash : "",
        android ? "&is_android=true" : "");
}

}
