/*
 * Turns three campaign events into new checks of who may be used. Each ApplyEffects subscribes one
 * handler, and the handler finds the party's hero handler through the campaign that comes with the
 * event, so no controller has to be stored.
 */
#include "game/rules/active/allowed_heroes_updates.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

void TagUpdate::ApplyEffects(OstvarsGameController& controller)
{
    listen(controller.ActiveCampaign().EventDispatcher().HeroTagsChanged, Bind<&TagUpdate::HeroTagsChanged>(this));
}

void TagUpdate::HeroTagsChanged(ActiveCampaignData& campaign, Hero& hero)
{
    UserInstanceHeroHandler& heroes = campaign.GameInstance().HeroHandler();
    // The event names the hero whose tags changed, so the update is given just that one;
    // ILevelRestriction passes null instead.
    heroes.UpdateFromGameRules(&hero);
    heroes.UpdateHeroBlocked(hero);
}

void PortraitUpdate::ApplyEffects(OstvarsGameController& controller)
{
    listen(controller.ActiveCampaign().EventDispatcher().HeroSlotChanged, Bind<&PortraitUpdate::HeroSlotChanged>(this));
}

void PortraitUpdate::HeroSlotChanged(ActiveCampaignData& campaign)
{
    // This event brings no hero, so there is none to narrow the update to.
    campaign.GameInstance().HeroHandler().UpdateBlockedPortraits();
}

void ILevelRestriction::ApplyEffects(OstvarsGameController& controller)
{
    listen(controller.ActiveCampaign().EventDispatcher().HeroEnchanted, Bind<&ILevelRestriction::HeroEnchanted>(this));
}

void ILevelRestriction::HeroEnchanted(ActiveCampaignData& campaign, Hero& hero)
{
    UserInstanceHeroHandler& heroes = campaign.GameInstance().HeroHandler();
    heroes.UpdateFromGameRules(nullptr); // others of its seat may have changed places
    heroes.UpdateHeroBlocked(hero);
}

}
