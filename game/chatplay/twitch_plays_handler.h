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
    OstvarsGameController* GameController() const; // none before the first start
    void SetGameController(OstvarsGameController*);
    void RunFirstTimeStartCleanup();
    void StartCampaignVote();
};

}
