#include "game/dialogs/journal/loot_box.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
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
      picture(engine::AddIcon(*this, "", {FixedSize - 2 * inset, FixedSize - 2 * inset}, {inset, inset})),
      count(engine::AddLabel(*this, "", "Verdana12", {.outlined = true})),
      controller(controller),
      tip(*frame)
{
    picture->SetMouseEnabled(false);
    picture->SetMouseChildren(false);
    tip.OnShow = Bind<&LootBox::Describe>(this);
}

void LootBox::Init(const Ref<ChestLootDetails>& shown)
{
    loot = shown;
    const bool standsForMore = loot->ShowMoreLoot > 0;
    frame->gotoAndStop(standsForMore ? 0 : std::int32_t(loot->CardRarity));
    picture->Clear();
    if (standsForMore)
        picture->SetGraphicByName("PlusWhite");
    else
        picture->SetGraphicByID(loot->CardGraphic);
    count->SetVisible(loot->Count > 1);
    engine::ChangeText(*count, base::Concat("x", loot->Count));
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

void LootBox::Describe(ToolTipData& toolTip)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    toolTip.SetController(controller);
    if (loot->ShowMoreLoot > 0)
        toolTip.BuildFromDescription(
            base::Concat("Plus ", loot->ShowMoreLoot, " More Loot Item", loot->ShowMoreLoot == 1 ? "" : "s"));
    else if (LootDef* const item
        = definitions.GetLootDefByID(loot->AddLootID > 0 ? loot->AddLootID : loot->DisenchantLootID))
        toolTip.BuildFrom(*item);
    else if (BuffDef* const buff
        = definitions.GetBuffDefByID(loot->AddActiveBuffID > 0 ? loot->AddActiveBuffID : loot->AddBuffID))
        toolTip.BuildFrom(*buff, loot->AddActiveBuffID > 0, false, false); // one that began at once is a card
    else
        toolTip.BuildFrom(loot->CardName, loot->CardDescription);

    // A card is high: above the upper rows there isn't room enough, and it would cover the box.
    const bool isLow = ScreenBounds().y > float(engine::EngineSettings::Instance().ScreenHeight) / 2;
    tip.Position = toolTip.CardDef && !isLow ? ToolTipPosition::Below : ToolTipPosition::Above;
}

}
