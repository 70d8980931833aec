#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class ChestCard;

// A hero of a season's pass, as the pass dresses him, with the chests that it gives for him and a card behind.
class SeasonValdrunDisplayItem : public engine::Drawable
{
public:
    SeasonValdrunDisplayItem();
    void Init(std::int32_t heroID, std::int32_t skinGraphicID, std::int32_t chestGraphicID); // 0: none
    void Layout(float scale);
    void Clear();

private:
    Ref<engine::Drawable> cardHolder; // the card's glow joins it
    Ref<ChestCard> featCard;
    Ref<engine::Drawable> hero;
    Ref<engine::Drawable> chest;
    bool glows = false;
};

}
