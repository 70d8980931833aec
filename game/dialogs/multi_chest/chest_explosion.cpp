/*
 * Runs one tween twice, from 0 to 1 and back, and removes the light when the second run ends. Each
 * stage sets the next one as the tween's OnFinish.
 */
#include "game/dialogs/multi_chest/chest_explosion.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr float explosionTime = 0.3f; // to its full size, and back

}

ChestExplosion::ChestExplosion() : light(New<Drawable>("UI_ChestOpen_Explosion"))
{
    light->SetMouseEnabled(false);
}

void ChestExplosion::StartExplosion()
{
    addChild(light);
    Show(0);
    growth.Init(Bind<&ChestExplosion::Show>(this), SimpleTween::EaseLinear, 0, 1, explosionTime);
    growth.OnFinish = Bind<&ChestExplosion::Shrink>(this);
}

void ChestExplosion::Show(float part)
{
    // Halfway, at 0.5, the light is half opaque, turned by 22.5 degrees and at scale 1.
    light->SetAlpha(part);
    light->SetRotation(45 * part);
    light->SetScale(2 * part);
}

void ChestExplosion::Shrink()
{
    growth.Init(Bind<&ChestExplosion::Show>(this), SimpleTween::EaseLinear, 1, 0, explosionTime);
    growth.OnFinish = Bind<&ChestExplosion::Gone>(this);
}

void ChestExplosion::Gone()
{
    light->RemoveFromParent();
}

}
