#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ChestCard;

// A hero's cards and pictures, three in a row.
class HeroLootClip : public engine::Drawable
{
public:
    HeroLootClip(OstvarsGameController&, std::int32_t heroID, float width);
    float Bottom() const { return bottom; }

private:
    ChestCard& AddCard();
    void Fill(ChestCard&, ChestCardDef&);

    OstvarsGameController& controller;
    const float left; // of the middle of the first card
    std::vector<Ref<ChestCard>> equipments; // six slots, the same in gold, feats
    std::vector<Ref<LootDef>> golden;
    std::vector<Ref<engine::Drawable>> heroGraphics;
    float bottom = 0;
};

}
