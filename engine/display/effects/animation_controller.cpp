/*
 * Applies the active animations to a node on top of its resting position, scale and rotation.
 * SetDrawable reads the resting values and registers Update, which starts from them in each frame,
 * so nothing accumulates. Changing the node or passing null first puts the old one back to rest.
 */
#include "engine/display/effects/animation_controller.h"

#include "engine/core/enter_frame_manager.h"

namespace engine
{

void AnimationController::SetDrawable(Drawable* node)
{
    if (Drawable* held = drawable; held && held != node) {
        held->SetXYUnrounded(X, Y);
        held->SetScaleX(ScaleX);
        held->SetScaleY(ScaleY);
        held->SetRotation(Rotation);
    }
    if (!node) {
        drawable = nullptr;
        EnterFrameManager::Instance().Remove(this);
        return;
    }
    // Reading the values again would take the animated state for the resting one.
    if (node == drawable)
        return;
    drawable = node;
    X = node->X();
    Y = node->Y();
    ScaleX = node->ScaleX();
    ScaleY = node->ScaleY();
    Rotation = node->Rotation();
    EnterFrameManager::Instance().Add(this, base::Bind<&AnimationController::Update>(this));
}

void AnimationController::RemoveAllAnimations()
{
    SetDrawable(nullptr);
    animations.clear();
}

void AnimationController::Update(float timeElapsed)
{
    float x = X, y = Y, scaleX = ScaleX, scaleY = ScaleY, rotation = Rotation;
    for (std::size_t i = 0; i < animations.size(); ++i) { // an animation that ends may add others
        // Its own reference keeps the animation alive if a callback clears the list.
        const base::Ref<Animation> animation = animations[i];
        if (!animation->Active)
            continue;
        animation->Update(timeElapsed);
        // Offsets of 3 and -1 on a resting X of 10 give 12; scales of 2 and 0.5 cancel out.
        x += animation->X();
        y += animation->Y();
        scaleX *= animation->ScaleX();
        scaleY *= animation->ScaleY();
        rotation += animation->Rotation();
    }
    std::erase_if(animations, [](const auto& animation) { return !animation->Active; });
    // Read after the loop, because a callback may have released the node.
    Drawable* node = drawable;
    if (!node)
        return;
    node->SetXYUnrounded(x, y);
    node->SetScaleX(scaleX);
    node->SetScaleY(scaleY);
    node->SetRotation(rotation);
}

}
