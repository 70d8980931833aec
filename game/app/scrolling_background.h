#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A picture that slides past for ever. The layers behind a battle are another class: ParalaxBackground.
// Nothing in the game makes one yet.
class ScrollingBackground : public engine::Drawable
{
public:
    explicit ScrollingBackground(OstvarsGameController&);
    void Init(std::int32_t graphicID);
    void PreCache(std::int32_t graphicID);
    std::int32_t GetPrecachedGraphicID() const; // 0 for none
    bool Paused() const { return paused; }
    void Pause();
    void Resume();
    void Update(float elapsed);
    Event<void()> OnPause;
    Event<void()> OnResume;

private:
    void Keep(engine::GraphicDef&);

    OstvarsGameController& controller;
    std::array<Ref<engine::Drawable>, 3> tiles;
    const Ref<engine::Drawable> precached; // isn't shown
    std::vector<engine::GraphicDef*> recent; // the oldest first
    float position = 0;
    bool paused = false;
};

}
