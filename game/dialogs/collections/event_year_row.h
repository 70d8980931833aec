#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace game
{

class HeroRarityBox;
class LabelledProgressBar;
class SimpleSquare;
class TitledGroupLabel;
class VariantBox;
struct EventYear;

// A year of an event in a list: its hero, adventures and achievements, and how many of them are done.
class EventYearRow : public engine::Drawable, public engine::IGamepadElement
{
public:
    EventYearRow();
    base::Object& AsObject() override { return *this; }
    void Init(const EventYear& year);
    void Layout(float width, float height);

private:
    struct Group {
        std::vector<Ref<VariantBox>> boxes;
        Ref<TitledGroupLabel> label;
    };
    Group AddGroup(Symbol key, std::string_view english);
    VariantBox& AddBox(Group& group);
    float PlaceGroup(const Group& group, float right, float side, float top) const; // returns where it begins

    Ref<SimpleSquare> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<LabelledProgressBar> progress;
    Ref<engine::Drawable> highestArea;
    Ref<HeroRarityBox> hero;
    Group adventures;
    Group achievements;
};

}
