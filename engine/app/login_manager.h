#pragma once

#include "engine/app/forward.h"
#include "engine/names.h"

namespace engine
{

class LoginManager : public base::Object
{
public:
    void SetLoggedInUser(GameUser&);
    Event<void(GameUser&)> LogginChanged;
};

}
