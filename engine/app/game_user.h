#pragma once

#include "engine/names.h"

namespace engine
{

class GameUser : public base::Object
{
public:
    bool Loaded = false;
    std::int32_t ID = 0;
    std::int32_t UnlinkedID = 0;
    std::string Name;
    std::string Hash; // secret
    std::string ExternalID;
    virtual void UserAwake();
    virtual void LoadFromPlatform(Callback<void()> done);
    virtual void ResetUser();
    virtual void UserDataLoaded(const Json& details);
    virtual std::string GetSupportUrl() const;
    virtual std::string GetSurveyUrl() const;
    virtual std::string GetTwitchUrl() const;
};

}
