/*
 * Shows one piece of loot as a card with a count, or a plus sign that stands for loot there was no
 * room for. Init can be called again and again to put other loot into the same box. The tooltip's
 * content isn't prepared there: Describe builds it from the current loot when the tip is shown, by
 * mouse or by gamepad selection.
 */
#include "game/dialogs/journal/loot_box.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float inset = 5;

}

LootBox::LootBox(OstvarsGameController* controller)
    : frame(engine::AddPanel(*this, "UI_EquipmentBox", {0, 0, FixedSize, FixedSize})),
      further(engine::AddIcon(*this, "PlusWhite", {FixedSize - 2 * inset, FixedSize - 2 * inset}, {inset, inset})),
      card(New<HeroEquipmentBox>()),
      count(engine::AddLabel(*this, "", "Verdana12", {.outlined = true})),
      controller(controller),
      tip(*frame)
{
    card->Layout(std::int32_t(FixedSize), std::int32_t(FixedSize));
    // Goes in at the place of the count, which moves up and so stays visible on top of the card.
    addChildAt(card, getChildIndex(count));
    for (engine::Drawable* const shown : std::initializer_list<engine::Drawable*>{further, card}) {
        // The mouse has to reach the frame below, as the tip is attached to that.
        shown->SetMouseEnabled(false);
        shown->SetMouseChildren(false);
    }
    tip.OnShow = Bind<&LootBox::Describe>(this);
}

void LootBox::Init(const Ref<ChestLootDetails>& shown)
{
    loot = shown;
    const bool standsForMore = loot->ShowMoreLoot > 0;
    further->SetVisible(standsForMore);
    card->SetVisible(!standsForMore);
    if (!standsForMore)
        card->InitAsCard(*loot);
    // A single item needs no number.
    count->SetVisible(loot->Count > 1);
    engine::ChangeText(*count, base::Concat("x", loot->Count));
    // Right-aligned by the measured text, so this has to follow the change of text.
    count->SetPosition({FixedSize - count->TextWidth() - 6, FixedSize - count->TextHeight() - 4});
    if (tip.IsShown())
        tip.Show(); // the gamepad shifts the loot below the selection
}

bool LootBox::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        tip.Show();
    else
        tip.Hide();
    return true; // the usual ring shows it
}

// Needs loot from an earlier Init. The plus sign is checked first, then an active buff, and
// anything else is described as a card.
void LootBox::Describe(ToolTipData& toolTip)
{
    toolTip.SetController(controller);
    if (loot->ShowMoreLoot > 0)
        toolTip.BuildFromDescription(
            base::Concat("Plus ", loot->ShowMoreLoot, " More Loot Item", loot->ShowMoreLoot == 1 ? "" : "s"));
    else if (BuffDef* const buff = OstvarsGameDataSet::Instance().GetBuffDefByID(loot->AddActiveBuffID))
        toolTip.BuildFrom(*buff, true, false, false);
    else
        toolTip.InitCard(*loot);

    // A card is high: above the upper rows there isn't room enough, and it would cover the box.
    const bool isLow = ScreenBounds().y > float(engine::EngineSettings::Instance().ScreenHeight) / 2;
    // On a screen 1080 high, a card for a box at 300 goes below it and for one at 700 above it.
    // Tips without a card go above in both cases. The content must be built first, since CardDef
    // is read from it.
    tip.Position = toolTip.CardDef && !isLow ? ToolTipPosition::Below : ToolTipPosition::Above;
}

}
