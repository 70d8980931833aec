#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ChestFlyAnimation;

// Many chests that fly one after the other. Its owner updates it.
// Nothing in the game makes one yet.
class MultiChestSpinAnimation : public engine::Drawable
{
public:
    MultiChestSpinAnimation();
    void Init(const ChestTypeDef&, std::int32_t amount, Callback<void()> ready); // once the chest can be shown
    void Start();
    void Stop();
    void Update(float elapsed);
    Callback<void()> OnGlow;
    Callback<void()> OnNewCards; // for each chest, as it opens
    Callback<void()> OnComplete; // the last one has finished

private:
    void GraphicReady();
    void Launch();
    void ChestComplete(ChestFlyAnimation& chest);

    std::int32_t graphicID = 0;
    std::int32_t toLaunch = 0;
    std::int32_t toFinish = 0;
    std::vector<Ref<ChestFlyAnimation>> chests; // reused
    Ref<engine::Drawable> loader; // asks for the graphic; never shown
    Callback<void()> whenReady;
    engine::SimpleTimer graphicTimer;
    engine::SimpleTimer chestTimer;
};

}
