/*
 * Draws one row of the shop: the core's icon with its price below, name and description in the
 * middle, and two buttons on the right. The constructor builds the parts empty, and Init fills
 * them for a core and may be called again for another. A click on the purchase button first opens
 * a confirmation, and only a yes there runs OnPurchase, while OnPreview runs at once. Init must
 * come before any click, since both buttons use the core it stores.
 */
#include "game/dialogs/automation/tikkor_shop_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float width = TikkorShopItem::FixedWidth, height = TikkorShopItem::FixedHeight;
constexpr float iconSize = 72, edge = 12, left = 150;
constexpr Vector2 buttonSize{120, 38};
// ID of the chest type whose graphic stands for a price in silver.
constexpr std::int32_t silverChest = 1;

// Gives the word for the confirmation text. Patron, like any value without a case, gets the
// general word.
std::string CurrencyOf(const TikkorCoreDef& core)
{
    switch (core.CostType) {
    case TikkorCostType::Gems:
        return game::Text("gems"_sym, "Gems");
    case TikkorCostType::Silver:
        return game::Text("chests"_sym, "Chests");
    case TikkorCostType::Patron:
        break;
    }
    return game::Text("currency"_sym, "Currency");
}

}

TikkorShopItem::TikkorShopItem()
{
    IsGamepadTraversible = true;
    engine::AddPanel(*this, "ContainerBox1", {0, 0, width, height});
    const Vector2 middle{left / 2, 52};
    engine::AddGraphic(*this, "Shop2BubbleBack", middle)->SetScale(1.6f);
    icon = engine::AddIcon(*this, "", {iconSize, iconSize}, middle - Vector2{iconSize, iconSize} / 2);
    costIcon = engine::AddIcon(*this, "", {26, 26});
    cost = engine::AddLabel(*this, "", "Zhavarr16", {.color = Color::FromHex(0xffc845)});
    // The texts lie between the left part and the buttons: 620 - 150 - 120 - 2 * 12 = 326. They
    // end at 476, one edge before the buttons at 488.
    const float room = width - left - buttonSize.x - 2 * edge;
    name = engine::AddLabel(*this, "", "Zhavarr20", {.at = {left, 14}, .width = room});
    description = engine::AddLabel(
        *this, "", "Verdana14", {.at = {left, 48}, .width = room, .color = Color::FromHex(0xddd2ec)});
    const float x = width - edge - buttonSize.x;
    purchaseButton = engine::AddButton(*this, "Button_SimpleGreen",
        game::Text("CONFIRMPURCHASEDIALOG_PURCHASE_TEXT"_sym, "Purchase"), buttonSize, {x, 24});
    purchaseButton->OnClick = Bind<&TikkorShopItem::AskToPurchase>(this);
    previewButton = engine::AddButton(
        *this, "Button_SimpleBlue", game::Text("preview"_sym, "Preview"), buttonSize, {x, height - 24 - buttonSize.y});
    previewButton->OnClick = Bind(this, [this] { OnPreview(*core); });
}

void TikkorShopItem::Init(TikkorCoreDef& offered)
{
    core = &offered;
    icon->SetGraphicByName("Icon_TikkorCore");
    icon->SetGraphicByID(core->GraphicID);
    // A core without a name is called by its ID, such as "Tikkor Core 7".
    engine::ChangeText(*name,
        core->Name.empty()
            ? base::Concat(game::Text("OBJECTIVEREWARDITEM_TIKKOR_CORE_TEXT"_sym, "Tikkor Core"), " ", core->ID)
            : core->Name);
    purchaseButton->SetName(base::Concat("buy ", core->Name));
    previewButton->SetName(base::Concat("look at ", core->Name));
    description->SetText(core->Description, "Verdana14");
    // The text may use the height from its own top to the lower edge, 140 - 48 - 12 = 80, and is
    // made smaller if it needs more.
    description->ScaleTextToFit(
        description->TextAreaWidth(), height - description->Y() - edge, engine::Utils::GetFontList("Verdana14"));

    // Emptied first, because a price that is neither gems nor silver, or a missing chest def, sets
    // no new graphic and would leave the one of the core shown before.
    costIcon->Clear();
    const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(silverChest);
    if (core->CostType == TikkorCostType::Gems)
        costIcon->SetGraphicByName("Shop2GemIcon");
    else if (core->CostType == TikkorCostType::Silver && chest)
        costIcon->SetGraphicByID(chest->GraphicID);
    engine::ChangeText(*cost, base::Concat("x", engine::Utils::FormatBigNumber(core->CostAmount, false, 5)));
    // Centred again on each Init, as the width of the price text changes with the amount.
    engine::Row(4, {costIcon, cost}).PlaceInMiddleOf({0, height - 46, left, 36});
}

// The amount is formatted with the same arguments as on the row, so both show the same figure. The
// callback takes copies of the core pointer and of OnPurchase, so a yes buys the core that was
// asked about even if the row has been filled with another by then.
void TikkorShopItem::AskToPurchase()
{
    GameDialogs::Instance().ShowGenericConfirmationDialog(
        game::Text("really_spend_purchase_tikkor_core"_sym, "Really spend $amount $currency to purchase a Tikkor Core?",
            {{"$amount", engine::Utils::FormatBigNumber(core->CostAmount, false, 5)},
                {"$currency", CurrencyOf(*core)}}),
        {.yesText = game::Text("YES_TEXT"_sym, "Yes"),
            .noText = game::Text("NO_TEXT"_sym, "No"),
            // Not this row: the list is made anew when another core is bought.
            .confirm = Bind(core, [wanted = core, purchase = OnPurchase] { purchase(*wanted); })});
}

}
