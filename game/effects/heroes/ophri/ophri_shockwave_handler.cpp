/*
 * Stuns every active monster within the radius of the surge, then shows a wave and shakes the
 * screen. The stun is part of the game and happens in headless parties too, which leave before
 * anything is drawn.
 */
#include "game/effects/heroes/ophri/ophri_shockwave_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

using engine::Drawable;

void OphriShockwaveHandler::Begins(Vector2 place, float)
{
    // The stun lasts for the key's computed amount, so buffs of that amount lengthen it. The
    // duration that came with the surge is ignored.
    const auto seconds = static_cast<float>(effectKey->GetDefaultComputedAmount());
    const std::int32_t graphic = SafeRead::Int(Data(), "stun_graphic"_sym, -1);
    for (Monster* const monster :
        controller->GetArea().GetActiveMonstersInArea(place, SafeRead::Float(Data(), "radius"_sym, 150), {1, 1})) {
        // A missing stun_graphic reads as -1 and is passed as no graphic at all.
        monster->Stun(seconds, graphic < 0 ? std::nullopt : std::optional(graphic), true, EffectSource(), true);
        monster->DoFakeHitEffect(true, true);
    }
    if (gameInstance->IsHeadless())
        return;
    ShowWave(place);
    controller->GameScreen().ShakeScreen(25, 0.1f);
}

void OphriShockwaveHandler::ShowWave(Vector2 place)
{
    const auto wave = New<engine::DrawableAnimator>();
    wave->AppendActionLoadGraphic(4700);
    wave->AppendActionSetPosition(place, true);
    wave->AppendActionSetRotation(360 * engine::LooksPart());
    wave->AppendActionSetParent(&controller->GameScreen().CharacterLayer());
    // The wave grows while it fades: at part 0.5 it has scale 1 and half its opacity, at 1 it has
    // scale 2 and is invisible. It is over in a quarter of a second.
    wave->AppendActionTween(
        [](Drawable& node, float part) {
            node.SetScale(2 * part);
            node.SetAlpha(1 - part);
            node.SetFrameByPercentOfSequence(part);
        },
        0.25f);
    wave->StartAnimation();
    // Mobile devices get the wave without the flying pieces.
    if (GameSettings::Instance().IsMobileDevice())
        return;
    const std::int32_t pieces = engine::LooksRandom().Next(3, 10);
    for (std::int32_t i = 0; i < pieces; ++i)
        PlayOneTimeClip(
            19050, place, controller->GameScreen().CharacterLayer(), {.Rotation = 360 * engine::LooksPart()});
}

}
