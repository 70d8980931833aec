#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class HeroEquipmentBox;

// A small card of something that was won, in the frame of its rarity. The pointer, or the gamepad, tells more.
class LootBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr float FixedSize = 50;

    explicit LootBox(OstvarsGameController* controller);
    base::Object& AsObject() override { return *this; }
    void Init(const Ref<ChestLootDetails>& shown);
    bool OnGamepadSelectionChanged(bool selected) override;

private:
    void Describe(ToolTipData& toolTip);

    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> further; // stands for loot that isn't told
    Ref<HeroEquipmentBox> card;
    Ref<engine::Drawable> count;
    Ref<ChestLootDetails> loot;
    OstvarsGameController* controller;
    HoverTip tip;
};

}
