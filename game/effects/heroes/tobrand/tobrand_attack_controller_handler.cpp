/*
 * Looks twice a second whether the front monster has come into the near half of the play area, and
 * begins or ends an effect that changes the base attack accordingly.
 */
#include "game/effects/heroes/tobrand/tobrand_attack_controller_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void TobrandAttackControllerHandler::AddEffect()
{
    // Without an attack to change to, the timer never starts.
    if (!Data().Has("attack_id"_sym))
        return;
    otherAttack = EffectDef::GetEffectDefFromString(
        base::Concat("change_base_attack,", SafeRead::Int(Data(), "attack_id"_sym)));
    StartTimer(timer, 0.5f, Bind<&TobrandAttackControllerHandler::Look>(this), engine::Repeat::Loop);
}

void TobrandAttackControllerHandler::Look()
{
    // On the bench the last state is kept, swapped or not.
    if (!hero || hero->Benched())
        return;
    if (!IsMonsterClose())
        End(swapped);
    else if (!swapped)
        swapped = Begin(otherAttack, *effectKey->Target());
}

bool TobrandAttackControllerHandler::IsMonsterClose() const
{
    const Monster* const front = controller->GetArea().GetFrontMonster({.DestructibleOnly = true,
        .IncludePushBackMonsters = true,
        .CheckQueuedDamage = true,
        .IncludeAttacklessMonsters = true,
        .IncludeStaticMonsters = true,
        .ForDamage = true});
    const Rect field = controller->PlayAreaRect().PlayArea();
    // In a field that starts at 100 and is 800 wide, a monster is close below 500.
    return front && front->X() < field.x + field.width / 2;
}

}
