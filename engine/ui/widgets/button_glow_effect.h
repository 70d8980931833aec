#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class ButtonGlowEffect : public Drawable
{
public:
    void Init(DrawableButton&);
    void StartGlow(float seconds, float minAlpha, float maxAlpha);
    void StopGlow();
    void Resize();
    void Clear();
    bool IsActive() const;
};

}
