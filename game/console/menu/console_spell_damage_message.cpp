/*
 * Tells how far click damage has moved from the figure kept in before. Init must come first, as it
 * sets the campaign that is read.
 */
#include "game/console/menu/console_spell_damage_message.h"

#include "game/battle/active_campaign_data.h"
#include "game/game_text.h"

namespace game
{

ConsoleSpellDamageMessage::ConsoleSpellDamageMessage()
    : ConsoleDamageMessage({game::Text("spell_damage_increased_by"_sym, "Spell Damage Increased by"),
          game::Text("spell_damage_decreased_by"_sym, "Spell Damage Decreased by")})
{
}

void ConsoleSpellDamageMessage::Init(ActiveCampaignData& of)
{
    campaign = &of;
    Faded();
}

// While Enabled, before stays put: 100, 110, 120 tells 100 against 120 the second time.
void ConsoleSpellDamageMessage::SpellDamageChanged()
{
    if (Enabled)
        Tell(before, campaign->ClickDamage());
    else
        Faded();
}

void ConsoleSpellDamageMessage::Faded()
{
    before = campaign->ClickDamage();
}

}
