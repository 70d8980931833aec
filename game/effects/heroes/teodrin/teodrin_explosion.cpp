#include "game/effects/heroes/teodrin/teodrin_explosion.h"

#include "engine/display/drawable_animator.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

void ShowTeodrinExplosion(OstvarsGameController& party, std::int32_t graphicID, Vector2 place)
{
    if (party.GameInstance().IsHeadless())
        return;
    const auto explosion = New<engine::DrawableAnimator>();
    explosion->AppendActionLoadGraphic(graphicID);
    explosion->AppendActionSetPosition(place);
    explosion->AppendActionSetZ(place.y + 50);
    explosion->AppendActionSetParent(&party.GameScreen().CharacterLayer());
    explosion->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    explosion->StartAnimation();
}

}
