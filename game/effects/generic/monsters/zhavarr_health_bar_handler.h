#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class ZhavarrHead;
class ZhavarrHealthBar;
class ZhavarrHealthBarPortrait;

// Shows how Zhavarr's heads are: one bar for all, and a portrait for each below it.
class ZhavarrHealthBarHandler : public base::Object
{
public:
    ZhavarrHealthBarHandler();
    void AddHead(ZhavarrHead&);
    void Show(OstvarsGameController&); // call when all heads are there
    void Clear();

private:
    const Ref<engine::Drawable> container;
    const Ref<ZhavarrHealthBar> bar;
    std::vector<Ref<ZhavarrHealthBarPortrait>> portraits;
};

}
