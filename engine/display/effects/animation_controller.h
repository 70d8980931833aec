#pragma once

#include "engine/display/effects/animation.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Adds animations to one node. What the node had when it was given is its base; when it is let go it gets that back.
class AnimationController : public base::Object
{
public:
    void SetDrawable(Drawable* node); // none: lets it go

    void AddAnimation(Animation* animation) { animations.emplace_back(animation); }
    void RemoveAnimation(Animation* animation) { std::erase(animations, animation); }
    void RemoveAllAnimations(); // and lets the node go

    // The base, which may be moved while animations run.
    float X = 0;
    float Y = 0;
    float ScaleX = 1;
    float ScaleY = 1;
    float Rotation = 0;

private:
    void Update(float timeElapsed);

    base::Weak<Drawable> drawable;
    std::vector<base::Ref<Animation>> animations;
};

}
