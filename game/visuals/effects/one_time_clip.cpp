/*
 * Queues the look, the place, the parent and one run of sequence 0 on a new animator, then starts
 * it.
 */
#include "game/visuals/effects/one_time_clip.h"

#include "engine/display/drawable_animator.h"

namespace game
{

engine::DrawableAnimator& PlayOneTimeClip(
    std::int32_t graphicID, Vector2 place, engine::Drawable& layer, const ClipLook& look)
{
    const auto clip = New<engine::DrawableAnimator>();
    clip->AppendActionLoadGraphic(graphicID);
    clip->AppendActionSetPosition(place);
    clip->AppendActionSetZ(look.Depth.value_or(place.y));
    // Only x is negated: a mirrored clip of scale 2 gets {-2, 2}.
    clip->AppendActionSetScale(Vector2{look.Mirrored ? -look.Scale : look.Scale, look.Scale});
    clip->AppendActionSetRotation(look.Rotation);
    clip->AppendActionSetParent(&layer);
    clip->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    clip->StartAnimation();
    return *clip;
}

}
