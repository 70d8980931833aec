#include "game/effects/core/active_effect_key_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void ActiveEffectKeyHandler::Setup(OstvarsGameController& party)
{
    controller = &party;
    formation = &party.GetFormation();
    gameInstance = &party.GameInstance();
    activeCampaign = &party.ActiveCampaign();
    campaignEvents = &activeCampaign->EventDispatcher();
}

void ActiveEffectKeyHandler::Add()
{
    if (active)
        return;
    AddEffect();
    active = true;
}

void ActiveEffectKeyHandler::Remove()
{
    if (!active)
        return;
    RemoveEffect();
    active = false;
}

bool ActiveEffectKeyHandler::IsActiveCampaignDataFromThisGameInstance(const ActiveCampaignData& campaign) const
{
    return campaign.GameInstance().GameInstanceId() == activeCampaign->GameInstance().GameInstanceId();
}

const std::vector<Ref<ActiveEffectKeyHandler>>& ActiveEffectKeyHandler::HandlersOf(
    Hero* hero, Symbol key, ParentMode parents, const EffectKeyQueryParams* query)
{
    static const std::vector<Ref<ActiveEffectKeyHandler>> none;
    OstvarsGameController* const party = hero ? hero->Controller() : nullptr;
    if (!party)
        return none;
    const EffectKey* const found
        = hero->EffectKeys()
              .GetEffectsByKey(key, parents, query ? query : &party->ControllerQueryParamsIncludeDeadHeroes())
              .FirstOrDefault();
    return found ? found->ActiveEffectHandlers(Keeper::Handler) : none;
}

}
