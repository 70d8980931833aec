#pragma once

#include "game/battle/forward.h"
#include "game/console/menu/console_damage_message.h"

namespace game
{

// By how much the damage of the player's own attack has changed. Nothing in the game makes one yet.
class ConsoleSpellDamageMessage : public ConsoleDamageMessage
{
public:
    ConsoleSpellDamageMessage();
    void Init(ActiveCampaignData& of);
    void SpellDamageChanged();

private:
    void Faded() override;

    ActiveCampaignData* campaign = nullptr;
    Quad before;
};

}
