#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class EventContentDisplay;
class EventUpgradeDisplay;

// The novelties of a year's hero, in three rows: items with the chest that has them, specializations and upgrades.
class EventHeroFeatures : public engine::Drawable
{
public:
    EventHeroFeatures();
    void Init(const SpecialEventYearData& year);
    void Layout(float width, float rowHeight);

private:
    Ref<EventContentDisplay> equipment;
    Ref<engine::UniformScaledGraphic> chest;
    HoverTip chestTip;
    Ref<EventUpgradeDisplay> specializations;
    Ref<EventUpgradeDisplay> upgrades;
};

}
