#pragma once

#include "base/singleton.h"
#include "engine/app/forward.h"
#include "engine/names.h"

namespace engine
{

// Knows who has logged in.
class LoginManager : public base::Object, public base::Singleton<LoginManager>
{
public:
    GameUser* LoggedInUser() const { return user; }
    void SetLoggedInUser(GameUser& to); // loads him if he isn't
    Event<void(GameUser&)> LogginChanged; // once he is loaded

private:
    void UserLoaded();

    Weak<GameUser> user;
};

}
