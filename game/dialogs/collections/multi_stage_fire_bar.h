#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class SimpleSquare;

// The average quality of equipment: a bar in the colours of the rarities, and pointers that stand on it.
class MultiStageFireBar : public engine::Drawable
{
public:
    MultiStageFireBar();
    void SetRarity(float average); // 1 is common, 5 legendary
    void Layout(std::int32_t width, std::int32_t height);
    float Width() const override;
    float Height() const override;

private:
    void PlacePointers();

    Ref<SimpleSquare> frame;
    std::array<Ref<engine::Drawable>, 5> stages;
    Ref<engine::Drawable> light;
    Ref<engine::Drawable> upperPointer;
    Ref<engine::Drawable> lowerPointer;
    float value = 0; // 0 to 1
};

}
