#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Tells that today's adventure of the trials is still to be played. Looks anew whenever a dialog opens or closes, as a
// campaign may begin or end while the map is open.
class TrialsWaitingNotification : public engine::Drawable
{
public:
    TrialsWaitingNotification();
    static bool IsDue();
    void Init(bool areTrialsOnMap);

private:
    void Refresh();

    bool hasTrials = false;
};

}
