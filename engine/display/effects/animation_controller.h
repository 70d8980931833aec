#pragma once

#include "engine/display/effects/animation.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Adds animations to a node. The node's values are stored when it is set, and restored when it is released.
// Nothing in the game makes one yet.
class AnimationController : public base::Object
{
public:
    void SetDrawable(Drawable* node); // null releases the node

    void AddAnimation(Animation* animation) { animations.emplace_back(animation); }
    void RemoveAnimation(Animation* animation) { std::erase(animations, animation); }
    void RemoveAllAnimations(); // also releases the node

    // Base values without animations; may be changed while animations run.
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
