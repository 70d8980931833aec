#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/seasons/seasons_dialog_panel.h"
#include "game/names.h"

namespace game
{

class SeasonsRewardsPanel2 : public SeasonsDialogPanel
{
public:
    SeasonsRewardsPanel2(SeasonsDialog& dialog, bool bonusTracks);
    void SelectReward(std::int32_t rewardID);
};

}
