#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// X() and Y() are its resting place, its centre; floating doesn't change them.
class ChestItem : public engine::Drawable
{
public:
    void Appear(Vector2 to, Vector2 from, Callback<void(ChestItem&)>, float seconds);
    virtual void MoveTo(float x, float y, Callback<void()>, float seconds);
    virtual void StartFloat(float intensity);
    virtual void EndFloat();
    virtual void ScaleTo(float start, float end, float seconds, Callback<void()>);
    virtual void RotateTo(float degrees, Callback<void()>, float seconds);
    virtual void Dismiss();
    virtual void ItemAppeared();
    virtual engine::Drawable* ClickDrawable() const;
    virtual std::int32_t GetWidth() const;
    virtual std::int32_t GetHeight() const;
    Callback<void(ChestItem&)> OnDismiss;
    Callback<void()> ReturnToPool;
    bool CanShow = false; // it may be turned over
};

}
