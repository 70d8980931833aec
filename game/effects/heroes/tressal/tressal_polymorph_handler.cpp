/*
 * Transforms one random monster of the area into the form that belongs to the hero's favored foe.
 * The base class counts the attacks, and Cast does the rest: it draws a monster, looks up the
 * form, runs the action and shows smoke on the result. If the monster or the form is missing, the
 * cast passes without effect.
 */
#include "game/effects/heroes/tressal/tressal_polymorph_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/favored_foes_handler.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/actions/transform_monster_action.h"

namespace game
{

void TressalPolymorphHandler::Cast()
{
    const std::string tags = SafeRead::GetString(Data(), "filter_targets_by_tags"_sym);
    // A monster must be alive, not in transition, open to hero effects and match the tag
    // expression from the data.
    Monster* const chosen = engine::Utils::GetRandomElement(
        controller->GetArea().GetActiveMonstersWhere(Bind(this, [&tags](Monster& monster) {
            return monster.IsAlive() && !monster.Transitioning() && monster.AvailableForHeroEffect()
                && monster.Def().ParseTagExpression(tags);
        })));
    const std::int32_t form = FindForm();
    if (!chosen || form == 0)
        return;
    const auto action = New<TransformMonsterAction>(*chosen, form, true, "", false);
    action->Execute(*controller, false);
    // The smoke belongs to the new monster, not the chosen one. Without a display only the smoke
    // is left out; the transformation still happens.
    if (Monster* const transformed = action->GetTransformedMonster(); transformed && !gameInstance->IsHeadless())
        Show(*transformed);
}

std::int32_t TressalPolymorphHandler::FindForm() const
{
    const Symbol foe = hero ? FavoredFoesHandler::FindFavoredFoe(*hero) : Symbol();
    // The data maps each foe to a monster's id. No favored foe gives 0, like a foe without an
    // entry.
    return foe.IsEmpty() ? 0 : SafeRead::Int(Data()["polymorphed_monsters"_sym], foe);
}

void TressalPolymorphHandler::Show(Monster& monster) const
{
    const auto smoke = New<engine::DrawableAnimator>();
    smoke->AppendActionLoadGraphic(17129);
    // Half the monster's height up, in its own coordinates: a height of 120 gives -60.
    smoke->AppendActionSetPosition({0, -monster.Height() / 2});
    smoke->AppendActionSetParent(&monster);
    smoke->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    smoke->StartAnimation(Bind<&OstvarsGameController::ShouldGameTimersRun>(controller));
}

}
