#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroRarityBox;
class LockedChains;
class LootHolder;
class SimpleSquare;

// A hero, and which of his items the player has found. One who isn't hired is grey and chained.
class HeroLootDisplay : public engine::Drawable, public engine::IGamepadElement
{
public:
    HeroLootDisplay();
    base::Object& AsObject() override { return *this; }
    void Init(Hero& hero);
    void NameSlots(); // with their numbers above them
    void SetItemLevelText(std::string_view to); // after Init, which tells it as the collections do
    void OutlineByGild(const Hero& hero); // the slots, after Init: how much the worn items shine
    void Layout(float width);
    float Height() const override;
    bool CanBeSelected() const override { return false; } // the stick scrolls its list

private:
    Ref<SimpleSquare> background;
    Ref<LockedChains> chains;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> itemLevel;
    Ref<HeroRarityBox> portrait;
    std::array<Ref<LootHolder>, 6> holders;
    std::array<Ref<engine::Drawable>, 6> slotNames; // or none
};

}
