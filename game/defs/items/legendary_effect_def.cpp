/*
 * Reads a legendary effect from JSON and describes it for the player through the first of its
 * effect definitions.
 */
#include "game/defs/items/legendary_effect_def.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/game_text.h"

namespace game
{

void LegendaryEffectDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, ID);
    EffectDefs = EffectDef::GetEffectDefsFromJSONObjectList(SafeRead::ListObject(record, "effects"_sym));
    // Entries that gave no effect are dropped, so the description below can use the first one
    // without a null check.
    std::erase(EffectDefs, nullptr);
}

std::string LegendaryEffectDef::GetEffectDescription(
    OstvarsGameController* controller, LegendaryLootDef* item, Hero* hero) const
{
    std::string text
        = EffectDefs.empty() ? "" : EffectDefs.front()->GetEffectDescription(controller, item, {.targetHero = hero});
    // The item is optional: at level 3 it adds " (Level 3)" in the default text, and without one
    // no level is shown.
    if (item) {
        const auto level = Text("legendary_level"_sym, "(Level $amount)");
        text += base::Concat(" ", engine::Utils::Replace(level, "$amount", item->Level));
    }
    return text;
}

}
