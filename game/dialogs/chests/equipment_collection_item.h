#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroLootDisplay;

// A hero's equipment in the list of the collections, and the way to his sheet while he walks with the party.
class EquipmentCollectionItem : public engine::Drawable
{
public:
    EquipmentCollectionItem();
    void Init(Hero& hero, Callback<void(Hero&)> viewSheet);
    void Layout(float width);
    float Height() const override;

private:
    Ref<HeroLootDisplay> equipment;
    Ref<engine::Drawable> viewText;
    Ref<engine::DrawableButton> viewButton;
};

}
