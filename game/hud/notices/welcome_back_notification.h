#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class WelcomeBackNotification : public engine::Drawable
{
public:
    bool Active() const;
    void Clicked(); // closes it
};

}
