#pragma once

#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class SeasonsDialogPanel : public DialogPanel
{
public:
    explicit SeasonsDialogPanel(SeasonsDialog& dialog);
    void Init(std::int32_t seasonID, bool isOpenOnCampaignMap); // before each Show

protected:
    SeasonsDialog* dialog = nullptr;
    std::int32_t seasonID = 0;
    bool isOpenOnCampaignMap = false;
};

}
