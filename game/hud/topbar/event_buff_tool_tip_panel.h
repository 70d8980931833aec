/*
 * Declares a tooltip panel that Init fills for one event and can fill again for another, and a
 * static helper that describes the effects on a single hero.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The boosts of a special event, hero by hero, and for how long.
class EventBuffToolTipPanel : public engine::Drawable
{
public:
    EventBuffToolTipPanel();
    void Init(SpecialEventHandler&, OstvarsGameController&);
    static std::string DescribeEffects(const SpecialEventHandler&, const HeroDef&, OstvarsGameController&);
    float Width() const override;
    float Height() const override { return height; }

private:
    void MakeItems(const SpecialEventHandler&, OstvarsGameController&);
    void Layout();

    Ref<engine::Drawable> title;
    Ref<engine::Drawable> hint;
    Ref<engine::Drawable> duration;
    std::vector<Ref<SeasonBuffItem>> items;
    // Layout sets it at the end of Init; it is 0 until then.
    float height = 0;
};

}
