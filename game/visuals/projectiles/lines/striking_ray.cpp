/*
 * Keeps a line from the place of firing to a moving head, and a hit graphic that is only made at
 * the first strike. Reach moves the head, and Strike makes or moves the graphic. End removes both
 * at once, while Fade lets the line fade and the graphic play out.
 */
#include "game/visuals/projectiles/lines/striking_ray.h"

#include "engine/display/play_with_callback.h"
#include "game/visuals/effects/segmented_line.h"

namespace game
{

StrikingRay::StrikingRay(const RayLook& look, engine::Drawable& layer, Vector2 from)
    : layer(&layer),
      line(New<SegmentedLine>()),
      hitGraphic(look.HitGraphic),
      hitScale(look.HitScale)
{
    line->SegmentOriginRightSide = look.OriginRightSide;
    line->DistanceAdjustment = look.DistanceAdjustment;
    line->MinDistanceKludge = look.MinDistanceKludge;
    line->SegmentWidth = look.SegmentWidth;
    line->SegmentScaleY = look.ScaleY;
    line->SetTint(look.Tint);
    line->Init(look.Segments);
    line->SetPosition(from);
    layer.addChild(line);
}

void StrikingRay::Reach(Vector2 head, float depth)
{
    line->SetLine(head, line->Position());
    line->SetZ(depth);
}

void StrikingRay::Strike(Vector2 at, float depth)
{
    // The layer is only held weakly, so it may be gone by the time of the strike.
    if (hitGraphic.empty() || !layer)
        return;
    if (!hit) {
        hit = New<engine::Drawable>();
        hit->LoadFromGraphicName(hitGraphic);
        hit->SetScale(hitScale);
        layer->addChild(hit);
        hit->gotoAndPlay(0);
    }
    hit->SetXYUnrounded(at);
    hit->SetZ(depth);
}

void StrikingRay::StopStriking()
{
    if (hit)
        hit->RemoveFromParent();
    hit = nullptr;
}

void StrikingRay::End()
{
    line->RemoveFromParent();
    StopStriking();
}

void StrikingRay::Fade()
{
    line->Fade();
    // Goes on from the frame now shown, so the graphic doesn't start again, and takes it out of
    // its parent at the end.
    if (hit)
        engine::PlayWithCallback::Play(*hit, 0, Bind(hit, [played = hit.Get()] { played->RemoveFromParent(); }),
            engine::Drawable::PlayMode::Forwards, hit->CurrentFrame());
}

}
