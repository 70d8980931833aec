#pragma once

#include "engine/core/lerp_sets.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Parts of the scenery that fade in and out every 30 seconds, in the rain while they aren't fully there. Its layer owns
// it.
class PhasingLayerEffect : public base::Object
{
public:
    explicit PhasingLayerEffect(OstvarsGameController*);
    void Clear();
    void AddElement(engine::Drawable&);
    void Update(float elapsed);

private:
    void SetPhasePercent(float);

    OstvarsGameController* const controller; // none in previews
    engine::FloatLerpSet alpha; // over the cycle
    std::vector<Ref<engine::Drawable>> elements;
    float time = 0;
    float lastPercent = 1;
    bool rains = false;
};

}
