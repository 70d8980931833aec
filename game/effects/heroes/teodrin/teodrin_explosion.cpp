/*
 * Plays a clip once on the character layer, and does nothing when the game runs headless.
 */
#include "game/effects/heroes/teodrin/teodrin_explosion.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

void ShowTeodrinExplosion(OstvarsGameController& party, std::int32_t graphicID, Vector2 place)
{
    // The depth follows the place: at y 200 it is 250.
    if (!party.GameInstance().IsHeadless())
        PlayOneTimeClip(graphicID, place, party.GameScreen().CharacterLayer(), {.Depth = place.y + 50});
}

}
