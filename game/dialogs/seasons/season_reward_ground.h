#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/names.h"

namespace game
{

// The box of a reward: its rim and the light behind it have the colour of its rarity.
class SeasonRewardGround : public SimpleSquare
{
public:
    SeasonRewardGround();
    void SetRarity(Rarity rarity);
    void SetSize(std::int32_t width, std::int32_t height) override;
    bool HidesRimWhenPressed = false;

private:
    void Pressed() { border->SetVisible(!HidesRimWhenPressed); }
    void Released() { border->SetVisible(true); }

    Ref<engine::Drawable> glow;
};

}
