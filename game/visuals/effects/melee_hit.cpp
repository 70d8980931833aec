/*
 * Shows the hit animation once under a given parent, then takes itself out of the tree and calls
 * back.
 */
#include "game/visuals/effects/melee_hit.h"

namespace game
{

MeleeHit::MeleeHit() : hit(New<engine::Drawable>("Effect_MeleeHit"))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    hit->SetPosition({0, -80});
    hit->SetStopAtEnd(true);
    addChild(hit);
}

void MeleeHit::Play(Vector2 place, Callback<void()> done, engine::Drawable& parent, std::optional<float> depth)
{
    onDone = std::move(done);
    SetPosition(place);
    if (depth)
        SetZ(*depth);
    // Set for each play, because Finish clears it when the animation has ended.
    hit->AnimationCompleted = Bind<&MeleeHit::Finish>(this);
    hit->gotoAndPlay(0);
    parent.addChild(this);
}

void MeleeHit::Finish()
{
    hit->AnimationCompleted = {};
    RemoveFromParent();
    onDone.CallOnce();
}

}
