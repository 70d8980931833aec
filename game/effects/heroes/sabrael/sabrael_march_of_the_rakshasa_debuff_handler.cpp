/*
 * Puts the tags from its data on a monster while the effect lasts. Init reads them once, so adding
 * and removing use the same list; the monster is held weakly and checked, as it may be gone before
 * the effect ends.
 */
#include "game/effects/heroes/sabrael/sabrael_march_of_the_rakshasa_debuff_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void SabraelMarchOfTheRakshasaDebuffHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    monster = OstvarsObjects::GetThisAs<Monster>(effect->DefaultTarget());
    tags = SafeRead::ListSymbol(Data(), "tags"_sym);
}

void SabraelMarchOfTheRakshasaDebuffHandler::AddEffect()
{
    if (monster)
        for (const Symbol tag : tags)
            monster->AddDynamicTag(tag, *this);
}

void SabraelMarchOfTheRakshasaDebuffHandler::RemoveEffect()
{
    if (monster)
        for (const Symbol tag : tags)
            monster->RemoveDynamicTag(tag, *this);
}

}
