/*
 * Copies the settings of the random skin rule out of the game's definitions once, when the object
 * is made, so later changes there don't reach it.
 */
#include "game/dialogs/hero/random_skin_game_rule.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

RandomSkinGameRule::RandomSkinGameRule()
{
    const GameRuleDef* const def = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("random_skin"_sym);
    // Without the definition the defaults of the header stay: the rule is off and the scale is 1,
    // 1.
    if (!def)
        return;
    IsRandomSkinEnabled = SafeRead::Bool(def->Rule, "random_skin_enabled"_sym);
    RandomSkinOverlayGraphicId = SafeRead::Int(def->Rule, "random_skin_overlay_graphic_id"_sym);
    RandomSkinOverlayOffset = SafeRead::Vector2(def->Rule, "random_skin_overlay_offset"_sym);
    RandomSkinOverlayScale = SafeRead::Vector2(def->Rule, "random_skin_overlay_scale"_sym, {1, 1});
}

}
