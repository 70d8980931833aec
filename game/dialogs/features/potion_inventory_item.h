#pragma once

#include "engine/display/drop_shadow_text.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/widgets/forward.h"

namespace game
{

class InventoryItem;

// A potion, how many of it there are, and how long it still works in the party on the screen. A click uses it.
class PotionInventoryItem : public engine::Drawable
{
public:
    PotionInventoryItem();
    // The potion as the account holds it, or its definition.
    void Init(QuellaneGameInstance& party, BuffDef& potion);
    void Clear(); // the familiar's slot goes back to the party
    void Layout(float size);
    void PositionFamiliar();
    void UpdateTime();
    InventoryItem& Item() const { return *item; }
    Weak<engine::Drawable> TipBeside; // the first of its row: the tooltip covers none of them

private:
    void Use();
    void SetPointedAt(bool);
    void ShowToolTip(ToolTipData&);

    Ref<InventoryItem> item;
    Ref<engine::Drawable> bar; // background, with the time that is left in it
    Ref<engine::Drawable> barFill;
    Ref<engine::DropShadowText> timeText;
    Ref<BuffDef> potion;
    Ref<BuffDef> running; // the party's copy, or none
    Ref<FamiliarSlot> familiarSlot; // or none
    bool isPointedAt = false;
};

}
