#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

// The running campaign.
class TrialsCampaignDialog : public engine::Dialog
{
public:
    using engine::Dialog::Dialog;

    void Refreshed(); // the trials handler has read new data by itself
    Callback<void()> OnRefreshClose; // it closes because the campaign has ended; forgotten when it hides
};

}
