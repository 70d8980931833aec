/*
 * Adds to the stance ability a choice of the key it switches, made by the id of the effect's
 * definition: 1824 switches one key, other ids another, and 1824 alone also clears the stacks of
 * its key at each change of area.
 */
#include "game/effects/heroes/kivessa/kivessa_vow_of_vengeance_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void KivessaVowOfVengeanceHandler::AddEffect()
{
    KivessaStanceAbility::AddEffect();
    if (IsSecondVersion())
        listen(campaignEvents->AreaChanged, Bind<&KivessaVowOfVengeanceHandler::AreaChanged>(this));
}

bool KivessaVowOfVengeanceHandler::IsSecondVersion() const
{
    return effect->Def().ID == 1824;
}

Symbol KivessaVowOfVengeanceHandler::SwitchedKey() const
{
    return IsSecondVersion() ? "buff_upgrade"_sym : "buff_upgrade_per_attacking_monster"_sym;
}

void KivessaVowOfVengeanceHandler::AreaChanged()
{
    // The switched key may be none, and it may have no stacks.
    if (EffectStacks* const stacks = Switched() ? Switched()->Stacks() : nullptr)
        stacks->SetStackCount(0);
}

}
