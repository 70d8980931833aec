#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class EffectGlowBoxFlash;
}

namespace game
{

// The picture of a loot card on its way to its slot. Reused.
// Nothing in the game makes one yet.
class MultiChestSlotFlyCard : public engine::Drawable
{
public:
    MultiChestSlotFlyCard();
    void Init(std::string_view picture, Vector2 from, Vector2 to, float seconds, Vector2 cardSize);
    void UpdateBitmapData(std::string_view picture);
    void Stop();
    bool InUse = false;
    Callback<void(MultiChestSlotFlyCard&)> OnComplete;

private:
    void MoveTo(float part);
    void Arrived();
    void Flashed();

    Ref<engine::Drawable> card;
    Ref<engine::EffectGlowBoxFlash> flash;
    Vector2 start;
    Vector2 way;
    Vector2 size;
    engine::SimpleTween movement;
    engine::SimpleTween growth;
    engine::SimpleTween fadeIn;
};

}
