#pragma once

#include "engine/display/flash_curve.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Flashes another node. Put it above that node at the same position.
class EffectGenericFlash : public Drawable
{
public:
    EffectGenericFlash();

    void Init(Drawable& drawable, float flashTime, const base::Color& color);
    void Go() { curve.Go(); }

    base::Callback<void()> OnFinish;

private:
    void ShowAlpha(float alpha);
    void Finished() { OnFinish(); }

    FlashCurve curve;
    base::Ref<Drawable> flashGraphic = base::New<Drawable>(); // white copy of the graphic
    base::Ref<Drawable> flashColorGraphic = base::New<Drawable>();
};

}
