/*
 * Does its work once, when the effect is added: it works out a count, draws active monsters from
 * the area and begins the effect on each. No listener stays behind, so monsters that spawn later
 * get nothing from it.
 */
#include "game/effects/generic/apply_effect_to_random_monsters.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void ApplyEffectToRandomMonsters::AddEffect()
{
    const Quad count
        = effectKey->Target()->EffectKeys().GetEffectKeyValue("effect_to_random_monsters_add_count"_sym, "amount"_sym,
            SafeRead::Count(Data(), "count"_sym), EffectKeyCombineMode::Additive, controller->ControllerQueryParams());
    // Rounds by the current mode, by default with halves to the even number: 2.5 gives 2, 3.5
    // gives 4.
    const auto rounded = static_cast<std::int32_t>(std::nearbyint(static_cast<double>(count)));
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(Data()["apply_effect"_sym]);
    for (Monster* const monster : controller->GetArea().GetRandomActiveMonsters(rounded))
        Begin(def, *monster, {.IsUserAction = parentEffectKeyHandler->IsUserActionEffect});
}

}
