#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class CollectionBoxBackground;
class CollectionsBuyableOriginIndicator;
class LabelledProgressBar;
class LockedChains;

// An automation core, and the best that it ever did.
struct CoreRecord {
    TikkorCoreDef* Core;
    TikkorCoreData* Owned = nullptr; // or none
    std::int32_t Outputs = 0; // in its grid
    std::int32_t MaxedOutputs = 0;
    std::int32_t SuperchargedOutputs = 0;
    Quad TotalOutput;

    void Measure(); // as it runs now
    void ReadData(const Json& record);
    Json SaveData() const;
    bool operator==(const CoreRecord& other) const { return Core == other.Core; }
};

class TikkorCoreBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    TikkorCoreBox();
    base::Object& AsObject() override { return *this; }
    void Init(const CoreRecord& record);
    void Layout(float width, float height);
    bool CanBeSelected() const override { return false; } // the stick scrolls its list

private:
    Ref<CollectionBoxBackground> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    std::array<Ref<LabelledProgressBar>, 3> bars; // maxed, supercharged, level
    Ref<LockedChains> chains;
    Ref<CollectionsBuyableOriginIndicator> originIndicator;
};

}
