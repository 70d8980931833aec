#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class Checkmark;
class SimpleSquare;

// A hero's portrait in a small frame.
class HeroRarityBox : public engine::Drawable
{
public:
    HeroRarityBox();
    void Init(HeroDef& hero);
    void Init(Hero& hero); // in the colour of his least item
    void SetSize(std::int32_t size);
    void MarkComplete(); // until the next Init
    float Width() const override;
    float Height() const override { return Width(); }

private:
    void Show(const HeroDef& hero, Rarity rarity);

    Ref<SimpleSquare> frame;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<Checkmark> checkmark;
};

}
