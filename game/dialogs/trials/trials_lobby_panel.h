#pragma once

#include "game/dialogs/trials/trials_dialog_panel.h"
#include "game/names.h"

namespace game
{

class TrialsLobbyPanel : public TrialsDialogPanel
{
public:
    Callback<void()> OnBack;
    Callback<void()> OnStart;
    Callback<void()> OnNoCampaign;
};

}
