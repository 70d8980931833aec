#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/seasons/seasons_dialog_panel.h"
#include "game/names.h"

namespace game
{

class SeasonBonusRewardsPanel : public SeasonsDialogPanel
{
public:
    explicit SeasonBonusRewardsPanel(SeasonsDialog& dialog);
};

}
