#pragma once

#include "game/battle/forward.h"
#include "game/console/menu/console_damage_message.h"

namespace game
{

// By how much the player has just changed the party's damage per second. Nothing in the game makes one yet.
class ConsoleDPSMessage : public ConsoleDamageMessage
{
public:
    ConsoleDPSMessage();
    void Init(ActiveCampaignData& of);
    void UserActionEvent(); // the next change is the player's
    void DPSChanged();

private:
    void Faded() override;

    ActiveCampaignData* campaign = nullptr;
    Quad before; // what the message compares with
    Quad told;
    Quad others; // changes that aren't the player's, since then
    bool isUserAction = false;
};

}
