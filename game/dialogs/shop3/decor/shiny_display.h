#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class ChestCard;

// A fan of up to six cards that are sure to be shiny; the last one says so.
class ShinyDisplay : public engine::Drawable
{
public:
    void Init(std::int32_t count);
    void Layout(float scale);
    void Clear();
    float CardWidth() const;
    float Width() const override;
    float Height() const override;

private:
    std::vector<Ref<ChestCard>> cards; // reused
    std::size_t shown = 0;
};

}
