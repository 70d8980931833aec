#include "game/effects/heroes/tressal/tressal_polymorph_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/actions/transform_monster_action.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void TressalPolymorphHandler::Cast()
{
    const std::string tags = SafeRead::GetString(Data(), "filter_targets_by_tags"_sym);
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
    if (Monster* const transformed = action->GetTransformedMonster(); transformed && !gameInstance->IsHeadless())
        Show(*transformed);
}

std::int32_t TressalPolymorphHandler::FindForm() const
{
    if (hero)
        for (const Effect* const ability : hero->ActiveFormationAbilities())
            if (const EffectKeyHandler* const foe = ability->GetEffectKeyByKey("favored_foe"_sym))
                return SafeRead::Int(
                    Data()["polymorphed_monsters"_sym], SafeRead::GetSymbol(foe->EffectData(), "tag"_sym));
    return 0;
}

void TressalPolymorphHandler::Show(Monster& monster) const
{
    const auto smoke = New<engine::DrawableAnimator>();
    smoke->AppendActionLoadGraphic(17129);
    smoke->AppendActionSetPosition({0, -monster.Height() / 2});
    smoke->AppendActionSetParent(&monster);
    smoke->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    smoke->StartAnimation(Bind<&OstvarsGameController::ShouldGameTimersRun>(controller));
}

}
