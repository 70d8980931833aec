/*
 * Shows one blessing in either of two shapes, chosen by its type, and offers its next level for
 * sale. Update reads progress, cost and favor from the shared definitions, sets button, check mark
 * and texts, and finishes with Layout, which places things by their new sizes. A click only passes
 * the blessing and the button to the owner's callback; nothing is bought here, so the owner has to
 * call Update after a purchase.
 */
#include "game/dialogs/blessings/blessings_upgrade_item.h"

#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/dialogs/blessings/favor_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 8;
constexpr Vector2 iconSize{58, 58}, buttonSize{112, 46};
constexpr std::int32_t barHeight = 18;

}

BlessingsUpgradeItem::BlessingsUpgradeItem(ResetUpgradeDef& of, float width, PurchaseCallback onPurchase)
    : blessing(&of),
      width(width),
      onPurchase(std::move(onPurchase))
{
    engine::AddPanel(*this, "ContainerBox2", {0, 0, width, IsCard() ? CardHeight : RowHeight});
    icon = engine::AddIcon(*this, "", iconSize);
    icon->SetGraphicByID(of.GraphicId);
    // A row leaves room for icon, button and five paddings: a width of 539 gives 539 - 58 - 112 -
    // 40 = 329. A card only loses its two side paddings.
    const float textWidth = IsCard() ? width - 2 * padding : width - iconSize.x - buttonSize.x - 5 * padding;
    const std::string_view align = IsCard() ? "center" : "left";
    // Rows pass 0 instead of the text width, because Layout puts the total directly after the
    // title.
    title = engine::AddLabel(
        *this, of.Name, "Zhavarr16", {.width = IsCard() ? textWidth : 0, .align = align, .outlined = true});
    total = engine::AddLabel(*this, "", "Zhavarr14", {.color = UIConstants::LightGreen});
    effects = engine::AddLabel(*this, "", "Verdana11", {.width = textWidth, .align = align});
    // Cards have no bar, so levels stays null for them. Update and Animate test for that, and
    // Layout returns before it would use the bar.
    if (!IsCard()) {
        levels = New<engine::ProgressBar>("BlessingsDialog_ProgressBar", "QuestBar_QuestProgressBar");
        levels->Init(0.2f, 0.6f, 0.5f, false);
        levels->Layout(std::int32_t(textWidth), barHeight);
        levels->UpdateBar(of.Progress, of.Levels, false);
        addChild(levels);
    }
    buyButton = engine::AddButton(*this, "Button_SimpleGreen", "x", buttonSize);
    buyButton->SetName("buy " + of.Name);
    buyButton->TextOffsetX = 14; // beside the favor's icon
    buyButton->RepeatOnHold = true;
    buyButton->OnClick = Bind<&BlessingsUpgradeItem::Clicked>(this);
    completedCheck = engine::AddIcon(*this, "UI_Event_Icon_Checkmark", buttonSize);
}

bool BlessingsUpgradeItem::IsCard() const
{
    return blessing->Type == ResetUpgradeType::Global;
}

void BlessingsUpgradeItem::Update(bool isTierOpen)
{
    const ResetCurrencyDef* const favor
        = OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(blessing->ResetCurrencyID);
    // Progress counts the levels already bought, so it is also the index of the next level's cost.
    const double cost = blessing->GetCost().GetLevelCost(blessing->Progress);
    const bool isComplete = blessing->Progress >= blessing->Levels;
    buyButton->SetVisible(!isComplete);
    completedCheck->SetVisible(isComplete);
    buyButton->SetButtonText(base::Concat("x", engine::Utils::FormatBigNumber(cost)), "Zhavarr16");
    // An amount equal to the cost is enough. Without a favor the button stays disabled, and the
    // null test has to come before the amount is read.
    buyButton->SetEnabled(isTierOpen && !isComplete && favor && favor->CurrentAmount >= cost);
    if (favor) {
        buyButton->SetIcon(FavorIcon(*favor), 9);
        buyButton->SetIconOffset(-34, 0);
    }
    if (levels)
        levels->UpdateBar(blessing->Progress, blessing->Levels, true);
    // The description depends on the party, so without an active one the previous text stays.
    if (QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance())
        engine::ChangeText(
            *effects, UserData::Instance().ResetUpgradeHandler().GetResetUpgradeDescription(*blessing, *party));
    engine::ChangeText(*total, IsCard() ? "" : blessing->Bonus());
    // Must come last: the texts above have changed, and a finished blessing needs its check mark
    // placed instead of the button.
    Layout();
}

void BlessingsUpgradeItem::Animate(float elapsed)
{
    if (levels)
        levels->Update(elapsed);
}

void BlessingsUpgradeItem::Layout()
{
    // The same test as in Update, so the one that is placed is the one that is visible.
    const engine::Arrangement button(blessing->Progress >= blessing->Levels ? completedCheck.Get() : buyButton.Get());
    if (IsCard()) {
        engine::Column(padding, {icon, title, effects, button}, engine::Across::Middle)
            .PlaceInMiddleOf({0, 0, width, CardHeight});
        return;
    }
    // Centers the icon in the row: (78 - 58) / 2 = 10 from the top. The texts then start at 58 +
    // 16 = 74.
    icon->SetPosition({padding, (RowHeight - iconSize.y) / 2});
    const float left = iconSize.x + 2 * padding;
    engine::Row(padding, {title, total}).PlaceAt({left, padding - 1});
    effects->SetPosition({left, padding + 22});
    levels->SetPosition({left, RowHeight - padding - barHeight});
    button.PlaceInMiddleOf({width - buttonSize.x - padding, 0, buttonSize.x, RowHeight});
}

}
