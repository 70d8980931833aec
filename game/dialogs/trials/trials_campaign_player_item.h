#pragma once

#include "game/dialogs/trials/trials_seat_row.h"

namespace game
{

// A seat of a campaign that one may join.
class TrialsCampaignPlayerItem : public TrialsSeatRow
{
public:
    void Init(const TrialsPlayerDef* player); // none: the seat is free
};

}
