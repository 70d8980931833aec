/*
 * Gives the pages of the season's dialog a shared base, which keeps the dialog they call back and
 * what Init last told them.
 */
#pragma once

#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// A page of the season's dialog.
class SeasonsDialogPanel : public DialogPanel
{
public:
    explicit SeasonsDialogPanel(SeasonsDialog& dialog) : dialog(dialog) { }
    void Init(std::int32_t season, bool onCampaignMap) // before each Show
    {
        seasonID = season;
        isOpenOnCampaignMap = onCampaignMap;
    }

protected:
    // Held by reference, so the dialog must outlive its pages.
    SeasonsDialog& dialog;
    std::int32_t seasonID = 0;
    bool isOpenOnCampaignMap = false;
};

}
