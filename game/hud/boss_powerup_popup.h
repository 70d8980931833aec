#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace engine
{
class DropShadowText;
}

namespace game
{

// Tells that monsters grow stronger: by how much the strongest has, and a bar until it grows again. UIController owns,
// adds and removes it.
class BossPowerupPopup : public engine::Drawable
{
public:
    BossPowerupPopup();
    // The monster has this multiplier now. `show` shows it even if another one has more.
    void Init(Monster&, double multiplier, bool show);
    bool Deinit(Monster&); // false: it wasn't there
    bool Empty() const; // of monsters that are still in play
    void Layout(std::int32_t width);
    void FadeIn();
    void FadeOut(Callback<void()> done);

private:
    void ShowMonster(Monster&, double multiplier);
    void ShowNextHighest();
    void PlaceBar();
    void Pulse(float angle);
    void FillBar(float part);
    void Fade(float alpha);

    Ref<engine::DropShadowText> message;
    Ref<engine::Drawable> emptyBar, bar, barMask;
    Dictionary<Weak<Monster>, double> powerups;
    double highest = 0; // the highest value shown
    std::int32_t width = 0;
    engine::SimpleTween pulseTween, barTween, fadeTween;
};

}
