#include "game/defs/heroes/hero_permanent_effect.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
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
    return AsHero()->Controller()->ActiveCampaign().KeysOf(*this);
}

Hero* HeroPermanentEffect::AsHero()
{
    return UserData::Instance().HeroHandler().GetHeroByID(heroID);
}

}
