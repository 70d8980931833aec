#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// Tells that the game is being saved. Its owner adds, places and removes it.
class SaveIndicator : public Drawable
{
public:
    SaveIndicator();
};

}
