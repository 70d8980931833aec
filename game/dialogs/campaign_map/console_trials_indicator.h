/*
 * Declares the trials entrance, which adds a warning with its backdrop and a waiting notification
 * to the common map box, all set by Init from the campaign list.
 */
#pragma once

#include "game/dialogs/campaign_map/console_time_gate_indicator.h"
#include "game/dialogs/campaign_map/forward.h"
#include "game/names.h"

namespace game
{

// Grey until the trials are open.
class ConsoleTrialsIndicator : public ConsoleMapEntrance
{
public:
    ConsoleTrialsIndicator();
    void Init(const std::vector<Ref<CampaignDef>>&);

private:
    Ref<engine::Drawable> warning;
    Ref<engine::Drawable> warningBackdrop;
    Ref<TrialsWaitingNotification> waiting;
};

}
