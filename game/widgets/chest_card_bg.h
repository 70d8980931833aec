#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The front of a loot card: its face, and a frame with a jewel and chevrons that tell its rarity.
class ChestCardBG : public engine::Drawable
{
public:
    ChestCardBG();
    void Init(Rarity rarity, Shininess shininess, bool isFeat);
    Vector2 FrameSize() const { return border->Size(); } // larger than the card

    static const Color& GetRarityColor(Rarity rarity); // of glows and particles
    static const Color& GetRarityBorderColor(Rarity rarity);
    static const Color& GetShininessColor(Shininess shininess);

private:
    void FrameLoaded();

    Ref<Drawable> front;
    Ref<Drawable> border;
    Ref<Drawable> jewel;
    std::array<Ref<Drawable>, 5> chevrons;
};

}
