#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroEquipmentBox;

// A hero with what he wears. Epic and legendary items can be chosen, the others are grey.
class LegendaryHeroItem : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{190, 80};

    LegendaryHeroItem();
    void Init(Hero& hero, Symbol favor = {}); // with a favor only what it improves has colours
    void ShowAllInColour(); // also what can't be chosen
    void ShowSeat(bool to);
    void UpdateLegendaryLevels();
    void InitEmpty(); // a place without a hero
    Callback<void(LootDef&)> OnChoose;

private:
    Hero* hero = nullptr;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::Drawable> seatBand;
    Ref<engine::Drawable> seat;
    std::array<Ref<HeroEquipmentBox>, 6> boxes; // by slot
};

}
