#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class ScrollingBackground : public engine::Drawable
{
public:
    explicit ScrollingBackground(OstvarsGameController&);
    void Init(std::int32_t graphicID);
    void PreCache(std::int32_t graphicID);
    std::int32_t GetPrecachedGraphicID() const;
    bool Paused() const;
    void Pause();
    void Resume();
    void Update(float elapsed);
    Event<void()> OnPause;
    Event<void()> OnResume;
};

}
