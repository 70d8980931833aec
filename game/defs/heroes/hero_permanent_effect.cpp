/*
 * Ties an effect to a hero by his id alone: AsHero looks him up in the account at each call, and
 * EffectKeys passes him to PartyOf to reach the keys, so neither is stored here.
 */
#include "game/defs/heroes/hero_permanent_effect.h"

#include "game/battle/active_campaign_data.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/party_of_hero.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

HeroPermanentEffect::HeroPermanentEffect(std::int32_t heroID, std::string name, Ref<EffectDef> effect)
    : Name(std::move(name)),
      heroID(heroID),
      effect(std::move(effect))
{
}

EffectKeyCollection& HeroPermanentEffect::EffectKeys()
{
    return PartyOf(AsHero()).KeysOf(*this);
}

Hero* HeroPermanentEffect::AsHero()
{
    return UserData::Instance().HeroHandler().GetHeroByID(heroID);
}

}
