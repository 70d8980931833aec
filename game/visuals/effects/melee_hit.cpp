#include "game/visuals/effects/melee_hit.h"

namespace game
{

MeleeHit::MeleeHit() : holder(New<engine::Drawable>()), hit(New<engine::Drawable>("Effect_MeleeHit"))
{
    holder->SetMouseEnabled(false);
    holder->SetMouseChildren(false);
    hit->SetPosition({0, -80});
    hit->SetStopAtEnd(true);
    holder->addChild(hit);
}

void MeleeHit::Play(Vector2 place, Callback<void()> done, engine::Drawable& parent, std::optional<float> depth)
{
    onDone = std::move(done);
    holder->SetPosition(place);
    if (depth)
        holder->SetZ(*depth);
    hit->AnimationCompleted = Bind<&MeleeHit::Finish>(this);
    hit->gotoAndPlay(0);
    parent.addChild(holder);
}

void MeleeHit::Finish()
{
    hit->AnimationCompleted = {};
    holder->RemoveFromParent();
    onDone.CallOnce();
}

}
