/*
 * Checks in each frame whether a living monster with one of the listed IDs is active, and begins
 * or ends an attack speed effect on the key's targets accordingly. The list of running effects
 * also serves as the state: while it holds something, nothing more is begun.
 */
#include "game/effects/generic/attack_speed_increase_while_monster_active_handler.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void AttackSpeedIncreaseWhileMonsterActiveHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // Ending the running effects lets the next Update begin them again with the new amount and for
    // the targets of that moment.
    Stop();
    monsterIds = SafeRead::ListInt(Data(), "monster_ids"_sym);
    faster = EffectDef::GetEffectDefFromString(
        base::Concat("attack_speed_mult,", SafeRead::Double(Data(), "amount"_sym, 100)));
}

void AttackSpeedIncreaseWhileMonsterActiveHandler::AddEffect()
{
    listen(engine::EnterFrameManager::Instance(), Bind<&AttackSpeedIncreaseWhileMonsterActiveHandler::Update>(this));
}

void AttackSpeedIncreaseWhileMonsterActiveHandler::Update()
{
    const bool isThere = std::ranges::any_of(controller->GetArea().ActiveMonsters(), [this](const Ref<Monster>& one) {
        return one->IsAlive() && engine::Utils::Contains(monsterIds, one->Def().ID);
    });
    if (!isThere)
        Stop();
    else if (running.empty())
        for (IEffectOwner* const target : parentEffectKeyHandler->GetAllCachedTargets())
            running.push_back(Begin(faster, *target));
}

void AttackSpeedIncreaseWhileMonsterActiveHandler::Stop()
{
    // The list is emptied before the effects end, so a call of Stop during the loop finds nothing
    // to end twice.
    for (Ref<Effect>& one : std::exchange(running, {}))
        End(one);
}

}
