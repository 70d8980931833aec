#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class CampaignMapDialog : public engine::Dialog
{
public:
    using engine::Dialog::Dialog;

    void ShowExtraDialogs(bool showTimeGates, bool showTrials); // and converts a currency if it must be
    UserInstanceObjectiveHandler* ObjectiveHandler() const;
    const Callback<void()>& OnClose() const; // as given to Show
};

}
