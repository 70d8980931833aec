/*
 * Declares a plain record of one hero's results and the box that shows it. The box keeps no record
 * of its own, so changed figures need another Init.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroRarityBox;
class SimpleSquare;

// The results of a hero's time gates.
struct TimegateData {
    // Must be set before the record goes to Init, which dereferences it.
    HeroDef* Hero = nullptr;
    std::int32_t TimegatesOpened = 0;
    std::int32_t HighestArea = 0;
    std::int32_t GoldChests = 0;
    std::int32_t SilverChests = 0;

    // Heroes are compared by pointer, the figures by value.
    bool operator==(const TimegateData&) const = default;
};

class ValdrunTimegateBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    ValdrunTimegateBox();
    base::Object& AsObject() override { return *this; }
    void Init(const TimegateData& data);
    void Layout(float width, float height);
    bool CanBeSelected() const override { return false; } // the stick scrolls its list

private:
    Ref<SimpleSquare> background;
    Ref<HeroRarityBox> hero;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> figures;
};

}
