/*
 * Sets the "dasku_ultimate" scale back to 1 when the key ends, if its target is a hero and the
 * controller is inited.
 */
#include "game/effects/heroes/dasku/dasku_ultimate_scale_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void DaskuUltimateScaleHandler::RemoveEffect()
{
    if (Hero* const grown = OstvarsObjects::GetThisAs<Hero>(effectKey->Target()); grown && controller->Inited())
        grown->SetScaleMod("dasku_ultimate"_sym, 1);
}

}
