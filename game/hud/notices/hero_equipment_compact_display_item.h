#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A small box for an item: its colours tell the item's rarity and shine.
class HeroEquipmentCompactDisplayItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    HeroEquipmentCompactDisplayItem();
    virtual void Init(LootDef*); // none: empty
    virtual void Layout(float width, float height);
    void SetDisplayPigments(std::uint32_t bits); // marks an item that has one of them; until the next Init
    LootDef* GetLoot() const { return loot; }
    engine::Drawable& Box() const { return *box; }
    Callback<void(HeroEquipmentCompactDisplayItem&)> MouseEnter;
    Callback<void(HeroEquipmentCompactDisplayItem&)> MouseExit;
    bool OnGamepadSelectionChanged(bool selected) override;

private:
    void Entered() { MouseEnter(*this); }
    void Left() { MouseExit(*this); }
    void PlaceMarker();

    Ref<engine::Drawable> box;
    Ref<engine::UniformScaledGraphic> noItem;
    Ref<engine::Drawable> pigmentMarker; // across the box
    Ref<LootDef> loot;
    Vector2 size;
};

}
