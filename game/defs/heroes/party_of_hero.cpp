/*
 * Finds the battle data for a hero, first through his own controller, otherwise through the game's
 * active instance.
 */
#include "game/defs/heroes/party_of_hero.h"

#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

ActiveCampaignData& PartyOf(const Hero* hero)
{
    if (hero && hero->Controller())
        return hero->Controller()->ActiveCampaign();
    // The instance is used unchecked, so one must be active here.
    return Game::Instance().ActiveValdrunsInstance()->GetActiveCampaignData();
}

}
