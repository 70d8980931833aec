#pragma once

#include "engine/names.h"

namespace engine
{

// The person who plays. Each platform has a class that finds out; the game owns it.
class GameUser : public base::Object
{
public:
    enum class UserPlatform { Facebook = 0, Kongregate, Device, XBox, PlayStation, Brw };

    UserPlatform Platform{};
    bool Loaded = false; // the login is known
    std::int32_t ID = 0;
    std::int32_t UnlinkedID = 0; // of the account before it was linked to one of the platform
    std::string Name;
    std::string Hash; // secret
    std::string ExternalID; // the platform's own id; secret
    std::string SupportLinkURL;
    std::string SurveyLinkURL;
    std::string TwitchLinkUrl;

    virtual void UserAwake() { } // once, before anything is loaded
    virtual void LoadFromPlatform(Callback<void()> done) { loadedCallback = std::move(done); }
    virtual void ResetUser();
    virtual void UserDataLoaded(const Json& details); // the answer to "who is this?"; nothing when it failed
    virtual std::string GetSupportUrl() const;
    virtual std::string GetSurveyUrl() const { return SurveyLinkURL; }
    virtual std::string GetTwitchUrl() const { return TwitchLinkUrl; }

protected:
    Callback<void()> loadedCallback;
};

}
