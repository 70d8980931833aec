/*
 * Begins adds one monster at the surge's place, provided the area has a level, rules are set and
 * fewer monsters are on screen than their limit. The id is drawn at random from the data's list,
 * leaving out the last one drawn if others remain.
 */
#include "game/effects/heroes/ophri/ophri_eldritch_entourage_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/rules/game_rules.h"

namespace game
{

void OphriEldritchEntourageHandler::Begins(Vector2 place, float)
{
    Area& area = controller->GetArea();
    const GameRules* const rules = controller->CurrentRules();
    if (!area.GetAreaLevel() || !rules || area.NumMonstersOnScreen() >= rules->ActiveMonsterLimit)
        return;
    Set<std::int32_t> ids = SafeRead::IntSet(Data(), "monster_ids"_sym);
    // With 4 and 7 listed and 4 drawn last, 7 is left. A lone id stays in the set, or nothing
    // could be drawn after the first time.
    if (ids.Count() > 1)
        ids.Remove(lastID);
    const auto id = engine::Utils::GetRandom(ids);
    if (!id)
        return;
    lastID = *id; // also one without a definition: else it would be chosen again and again
    const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(lastID);
    if (!def)
        return;
    Monster* const summoned = area.ActivateMonster(def, nullptr, {std::trunc(place.x), std::trunc(place.y)}, true);
    if (!summoned)
        return;
    summoned->DoneTransitioning();
    ShowSmoke(place - Vector2{0, 50}, place.y + 5);
}

}
