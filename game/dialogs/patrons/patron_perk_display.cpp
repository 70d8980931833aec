/*
 * Draws a card with a perk's icon, name, effect and level bar and, at the right, either a price
 * button or a check mark. Init reads everything from the perk and can be called again to refresh
 * the card or to show another perk; Layout places the parts from the card's outer size. A click
 * doesn't buy by itself: it passes the perk and the button to the callback given to Init.
 */
#include "game/dialogs/patrons/patron_perk_display.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 8;
constexpr Vector2 buttonSize{92, 46};
constexpr std::int32_t barHeight = 18, descriptionLines = 3;

}

PatronPerkDisplay::PatronPerkDisplay()
    : panel(engine::AddPanel(*this, "ContainerBox2")),
      icon(engine::AddIcon(*this, "", {64, 64})),
      name(engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true})),
      description(engine::AddLabel(*this, "", "Verdana11", {.color = UIConstants::LightYellow})),
      level(New<engine::ProgressBar>("BlessingsDialog_ProgressBar", "QuestBar_QuestProgressBar")),
      purchaseButton(engine::AddButton(*this, "Button_SimpleGreen", " ", buttonSize)),
      completeMark(engine::AddIcon(*this, "CheckIcon", {32, 32}))
{
    addChild(level);
    // Holding the button repeats the click, so that several levels can be bought in one go.
    purchaseButton->RepeatOnHold = true;
    purchaseButton->OnClick = Bind<&PatronPerkDisplay::PurchaseClicked>(this);
    purchaseButton->TextOffsetX = 11; // beside the influence's icon
}

void PatronPerkDisplay::Init(
    QuellaneGameInstance& party, PatronPerkDef& shown, PatronDef& patron, PurchaseCallback purchase)
{
    // Kept for PurchaseClicked, so the perk has to live as long as this card shows it.
    perk = &shown;
    onPurchase = std::move(purchase);
    icon->SetGraphicByID(perk->GraphicID);
    engine::ChangeText(*name, perk->Name);
    engine::ChangeText(*description, perk->EffectDescription(party));
    level->UpdateBar(perk->Level, perk->Levels, false);
    purchaseButton->SetName("buy " + perk->Name);
    // A gamepad stays at a perk that is complete: else the next press would buy another one.
    purchaseButton->SetVisible(!perk->IsMaxLevel() || engine::IsConsole());
    // On consoles the button of a complete perk stays visible to the gamepad but is fully
    // transparent, and the mark is seen in its place. The 1 brings it back when the card is used
    // again.
    purchaseButton->SetAlpha(perk->IsMaxLevel() ? 0 : 1);
    completeMark->SetVisible(perk->IsMaxLevel());
    purchaseButton->SetButtonText("x" + perk->PurchaseCostString(), "Zhavarr14");
    purchaseButton->SetIcon(patron.InfluenceGraphicID, 12);
    purchaseButton->SetIconOffset(-28, 0);
    purchaseButton->SetEnabled(patron.CanPurchasePerk(*perk));
}

void PatronPerkDisplay::Layout(std::int32_t width, std::int32_t height)
{
    panel->SetWidth(float(width));
    panel->SetHeight(float(height));
    // For a card of 300 by 102, the button's column starts at 300 - 92 - 8 = 200, the icon is 102
    // - 32 = 70 square, and the texts start at 70 + 16 = 86 with a width of 200 - 8 - 86 = 106.
    const Rect buttonArea{float(width) - buttonSize.x - padding, 0, buttonSize.x, float(height)};
    engine::Arrangement(purchaseButton).PlaceInMiddleOf(buttonArea);
    engine::Arrangement(completeMark).PlaceInMiddleOf(buttonArea);
    const float iconSize = float(height) - 4 * padding;
    icon->SetSize(iconSize, iconSize);
    icon->SetPosition({padding, 2 * padding});

    const float left = iconSize + 2 * padding, inside = buttonArea.x - padding - left;
    name->SetPosition({left, 5});
    description->SetTextAreaWidth(inside);
    description->FitTextOnLines(descriptionLines, {"Verdana11", "Verdana10", "Verdana9"});
    description->SetPosition({left, 5 + std::ceil(name->TextHeight())});
    level->Layout(std::int32_t(inside), barHeight);
    level->SetPosition({left, float(height - barHeight) - padding});
}

}
