#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class TwitchPlaysHandler : public base::Object
{
public:
    void Init();
    void Update(float elapsed);
    void Stop();
    void SetGameController(OstvarsGameController*);
    void RunFirstTimeStartCleanup();
    void StartCampaignVote();
};

}
