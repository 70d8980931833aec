#pragma once

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/descriptions/description_keywords.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

// How keywords find the handler of a hero's ability: none when there is none.
namespace game::DescriptionKeywords
{

using Text = const EffectDescription&;

// The handler of an upgrade in the party.
template <class T>
T* HandlerOfUpgrade(Text text, std::int32_t upgradeId)
{
    return text.Controller() ? text.Controller()->GameInstance().HeroHandler().GetUpgradeHandler<T>(upgradeId)
                             : nullptr;
}

// The handler that a key on this hero of the account has brought up.
template <class T>
T* HandlerOfHero(Text text, std::int32_t heroId, Symbol key)
{
    Hero* const hero = text.Controller() ? text.Controller()->GetUserData().HeroHandler().GetHeroByID(heroId) : nullptr;
    const EffectKey* const found
        = hero ? hero->EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault() : nullptr;
    return found ? found->GetActiveEffectKeyHandler<T>() : nullptr;
}

// The first handler that a key on the source hero has brought up.
template <class T>
T* HandlerOfSource(Text text, Symbol key)
{
    Hero* const hero = SourceHero(text);
    if (hero && text.Controller())
        for (const EffectKey* const found : hero->EffectKeys().GetEffectsByKey(
                 key, ParentMode::DontIncludeParents, &text.Controller()->ControllerQueryParams()))
            if (T* const handler = found->GetActiveEffectKeyHandler<T>())
                return handler;
    return nullptr;
}

// The handler that a key of the whole party has brought up.
template <class T>
T* HandlerOfCampaign(Text text, Symbol key, const EffectKeyQueryParams* query = nullptr)
{
    const EffectKey* const found = text.Controller() ? text.Controller()
                                                           ->ActiveCampaign()
                                                           .EffectKeys()
                                                           .GetEffectsByKey(key, ParentMode::DontIncludeParents, query)
                                                           .FirstOrDefault()
                                                     : nullptr;
    return found ? found->GetActiveEffectKeyHandler<T>() : nullptr;
}

}
