/*
 * Replaces a monster by one of another kind at the same place. Execute checks the target, builds
 * the new definition, takes the old monster out of the area and only then activates the new one.
 * Health is matched and events are fired at the end, so a refused change fires none.
 */
#include "game/effects/actions/transform_monster_action.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

TransformMonsterAction::TransformMonsterAction(Monster& target, std::int32_t newMonsterID, bool fireThingTransformed,
    std::string_view fireSimpleEventName, bool persistHealth)
    : target(&target),
      newMonsterID(newMonsterID),
      fireThingTransformed(fireThingTransformed),
      simpleEvent(fireSimpleEventName),
      persistHealth(persistHealth)
{
}

bool TransformMonsterAction::IsAllowed(const MonsterDef& def) const
{
    constexpr std::int32_t hasSpecialHealth = 1006;
    // Kind 1006 is exempt from the health test but not from the others. A definition without
    // health ranges passes it.
    return !target->IsStaticMonster() && !def.Boss && def.ID != newMonsterID && !def.IsQuestCollectMonster
        && (def.ID == hasSpecialHealth || std::ranges::all_of(def.HealthRanges, [](const HealthRange& range) {
               return range.HealthType == MonsterHealthType::Normal;
           }));
}

bool TransformMonsterAction::Execute(OstvarsGameController& controller, bool)
{
    if (!target || !IsAllowed(target->Def()))
        return false;
    Area& area = controller.GetArea();
    const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(newMonsterID);
    if (!def)
        return false;
    // Health and place are read before the old monster is deactivated.
    const Quad health = target->Health();
    const Vector2 place = target->Position();
    area.DeactivateMonster(*target, {.CheckNewSpawns = false});
    transformed = area.ActivateMonster(def, nullptr, {std::trunc(place.x), std::trunc(place.y)}, true);
    if (!transformed)
        return false;
    transformed->DoneTransitioning();
    // Only ever lowers health: an old 40 against a new 100 deals 60 damage, while a new monster
    // with 30 keeps its 30.
    if (persistHealth && transformed->Health() > health)
        transformed->DamageMonster(transformed->Health() - health, MonsterDamageCategory::Other, nullptr);
    if (fireThingTransformed)
        controller.ActiveCampaign().EventDispatcher().FireThingsTransformed(1);
    if (!simpleEvent.IsEmpty())
        controller.GetUserData().EventDispatcher().FireSimpleEvent(controller.GameInstance(), simpleEvent);
    return true;
}

}
