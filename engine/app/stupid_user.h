#pragma once

#include "engine/app/game_user.h"

namespace engine
{

// A user of whom nothing needs to be asked.
class StupidUser : public GameUser
{
public:
    void LoadFromPlatform(Callback<void()> done) override
    {
        Loaded = true;
        done();
    }
};

}
