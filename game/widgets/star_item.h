#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A star that marks something new and wiggles until it is clicked or hidden. It isn't shown to players who have
// switched such stars off. Nothing in the game makes one yet.
class StarItem : public engine::Drawable
{
public:
    explicit StarItem(bool enableMouseEvents); // false: it can't be clicked away
    void Show(engine::Drawable& parent, Callback<void()> whenHidden = {});
    void Hide();
    void Stop();
    void StartAnimation();

private:
    void Wiggle(float angle);
    void Rest();

    Ref<engine::Drawable> icon;
    engine::SimpleTween scaleTween;
    engine::SimpleTween shakeTween;
    engine::SimpleTimer pause;
    Callback<void()> whenHidden;
    bool active = false;
};

}
