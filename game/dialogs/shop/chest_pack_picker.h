#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChestPackButton;

// Packs of chests side by side, with what a sale adds to them. It sells none itself: it tells its owner.
// Nothing in the game makes one yet.
class ChestPackPicker : public engine::Drawable
{
public:
    // Silver and gold chests for gems; while an event runs its own chest for its tokens.
    static std::vector<Ref<ChestPackData>> PacksOf(const SpecialEventHandler* running);

    ChestPackPicker();
    void Init(std::span<const Ref<ChestPackData>> packs, const Sale* sale); // or none
    Callback<void(const ChestPackData&)> OnChosen;
    void Layout(float width); // what doesn't fit begins a new row
    float Height() const override { return height; }

private:
    std::vector<Ref<ChestPackButton>> buttons; // made when they are needed; the first `shown` are children
    std::size_t shown = 0;
    float height = 0;
};

}
