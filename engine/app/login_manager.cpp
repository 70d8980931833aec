/*
 * Announces a user through LogginChanged, at once if he is already loaded.
 */
#include "engine/app/login_manager.h"

#include "engine/app/game_user.h"

namespace engine
{

void LoginManager::SetLoggedInUser(GameUser& to)
{
    // Set before loading, because StupidUser calls back from within LoadFromPlatform and
    // UserLoaded reads this.
    user = &to;
    if (to.Loaded)
        UserLoaded();
    else
        to.LoadFromPlatform(Bind<&LoginManager::UserLoaded>(this));
}

void LoginManager::UserLoaded()
{
    if (user)
        LogginChanged(*user);
}

}
