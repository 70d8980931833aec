#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroEquipmentBox;

// An equipment slot of the hero sheet: the item in the frame of its rarity, its name, and what it does for the hero.
class HeroInfoEquipmentBox : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedHeight = 71;

    HeroInfoEquipmentBox();
    bool OffersCrafting = true; // set these two before Init
    bool ShowsEffect = true;
    void Init(LootDef*, Hero&); // none: the slot is empty
    void Layout(std::int32_t width, std::int32_t height = FixedHeight);
    LootDef* GetLoot() const { return loot; }

private:
    void ShowCraftingDialog();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> ground;
    Ref<HeroEquipmentBox> box;
    Ref<engine::Drawable> emptyBag;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::DrawableButton> craftingShortcut;
    Ref<LootDef> loot;
    std::int32_t width = 484, height = FixedHeight;
};

}
