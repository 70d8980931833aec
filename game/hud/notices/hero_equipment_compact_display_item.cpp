/*
 * Draws one equipment box: a frame whose look follows the item, a faint icon when there is none,
 * and a slanted marker for pigments. Init sets the item and hides the marker, so
 * SetDisplayPigments has to come after it. Pointer and gamepad both end in the MouseEnter and
 * MouseExit callbacks.
 */
#include "game/hud/notices/hero_equipment_compact_display_item.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/pigment_effect_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

constexpr float inset = 3;

}

HeroEquipmentCompactDisplayItem::HeroEquipmentCompactDisplayItem()
    : box(engine::AddPanel(*this, "BottomBar_TinyEquipBox")),
      noItem(engine::AddIcon(*this, "MiniHeroEquipmentBoxNoItemIcon", {1, 1}, {inset, inset})),
      pigmentMarker(engine::AddGraphic(*this, "Loot_UIPigmentMarker"))
{
    noItem->SetMouseEnabled(false);
    noItem->SetAlpha(0.3f);
    pigmentMarker->SetRotation(45);
    pigmentMarker->SetMouseEnabled(false);
    // The marker's scale needs the width of its graphic, which may be known only after Layout has
    // run; PlaceMarker then repeats the work with the stored size.
    pigmentMarker->OnGraphicLoaded.Add(Bind<&HeroEquipmentCompactDisplayItem::PlaceMarker>(this));
    box->Events().MouseEnter.Add(Bind<&HeroEquipmentCompactDisplayItem::Entered>(this));
    box->Events().MouseExit.Add(Bind<&HeroEquipmentCompactDisplayItem::Left>(this));
    // Starts out empty. Within a constructor this virtual call runs the Init of this class, not
    // that of a derived one.
    Init(nullptr);
}

void HeroEquipmentCompactDisplayItem::Init(LootDef* def)
{
    loot = def;
    pigmentMarker->SetVisible(false);
    noItem->SetVisible(!loot);
    SetMouseEnabled(loot);
    SetMouseChildren(loot);
    if (loot)
        box->SetSequence(std::int32_t(loot->Gild), std::int32_t(loot->RarityValue()), true);
    else
        box->SetSequence(0, 0, true);
}

void HeroEquipmentCompactDisplayItem::Layout(float width, float height)
{
    size = {width, height};
    box->SetWidth(width);
    box->SetHeight(height);
    noItem->SetSize(std::max(1.f, width - 2 * inset), std::max(1.f, height - 2 * inset), 4);
    PlaceMarker();
}

void HeroEquipmentCompactDisplayItem::PlaceMarker()
{
    // Makes the marker as long as the box's diagonal: a box of 30 by 40 has a diagonal of 50, so a
    // graphic 100 wide is scaled by 0.5. A width of 0 would mean a division by zero.
    if (pigmentMarker->OriginalWidth() > 0)
        pigmentMarker->SetScale(size.Length() / pigmentMarker->OriginalWidth());
    pigmentMarker->SetPosition(size / 2);
}

void HeroEquipmentCompactDisplayItem::SetDisplayPigments(std::uint32_t bits)
{
    pigmentMarker->SetVisible(loot && loot->HasPigmentsApplied(bits));
    if (!pigmentMarker->Visible())
        return;
    // The lowest set bit names the pigment, with IDs counted from 1: bits 0b100 give ID 3. If more
    // bits are set, the higher ones don't affect the tint.
    if (const PigmentEffectDef* const pigment
        = OstvarsGameDataSet::Instance().GetPigmentEffectByID(std::countr_zero(bits) + 1))
        pigmentMarker->SetTint(pigment->Tint());
}

bool HeroEquipmentCompactDisplayItem::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        Entered();
    else
        Left();
    return true;
}

}
