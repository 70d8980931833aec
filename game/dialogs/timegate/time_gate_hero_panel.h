#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroEquipmentBox;
class SwapHeroDisplayScroll;

// Above a time gate: what its hero wears, or whom he swaps with if he isn't hired.
class TimeGateHeroPanel : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 64;

    TimeGateHeroPanel();
    void Layout(float width); // before Init
    void Init(const Hero& hero);

private:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> emptySlots; // the parent of the boxes that a gamepad skips
    std::array<Ref<HeroEquipmentBox>, 6> equipment; // of slot 1 and on
    Ref<SwapHeroDisplayScroll> swapHeroes;
};

}
