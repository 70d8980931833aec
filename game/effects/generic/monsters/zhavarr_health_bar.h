#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class ZhavarrHead;

// The armor of all of Zhavarr's heads as one bar with his name.
class ZhavarrHealthBar : public engine::Drawable
{
public:
    ZhavarrHealthBar();
    void AddHead(ZhavarrHead&);
    void Init(); // full, for the heads that were added
    void Clear();
    float Width() const override;
    float Height() const override; // down to the bar's lower edge

private:
    void UpdateHealth();

    const Ref<MonsterHealthBar> bar;
    std::vector<ZhavarrHead*> heads; // until Clear
    base::Subscriptions listen;
};

}
