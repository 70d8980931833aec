#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Tells that today's adventure of the trials is still to be played.
class TrialsWaitingNotification : public engine::Drawable
{
public:
    TrialsWaitingNotification();
    static bool IsDue();
};

}
