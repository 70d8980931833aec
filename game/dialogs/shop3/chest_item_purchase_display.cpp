/*
 * Builds the rows through which a chest can be bought: for a soft cost, for corrupted gems, with a
 * premium pack or as part of an offer. ChestItemPurchaseDisplay borrows rows from a shared pool,
 * hands them its callbacks, fills them and clicks the first one, so its callbacks must be set
 * before Init. A row works out its text and price in Init and needs Layout after that, because its
 * height depends on whether the checkbox for more chests appeared. A purchase is answered later,
 * when the row may show something else, so the answer is compared with the chest it was for.
 */
#include "game/dialogs/shop3/chest_item_purchase_display.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/scaling_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/cost.h"
#include "game/defs/features/corrupted_gem_shop_item_def.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_sale_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float rowHeight = 100, rowHeightWithOption = 140;
constexpr float promptScale = 0.8f;
constexpr float offeredChestScale = 0.3f, pictureMiddle = 44; // from the left
constexpr Vector2 offeredChestPlaces[]{{-20, -15}, {20, -15}, {0, 12}}; // round that middle
constexpr std::int32_t mostUsually = 100, most = 250;

// The last pack is the best one.
Color TintOfPack(std::size_t index, std::size_t count)
{
    constexpr Rarity rarities[]{Rarity::Common, Rarity::Uncommon, Rarity::Rare, Rarity::Epic, Rarity::Legendary};
    // Counts back from the last pack: three packs get the tints of Rare, Epic and Legendary. With
    // seven, the first three share Common, as the index can't go below 0.
    const std::size_t fromLast = count - 1 - index;
    return ShopDisplayItemDef::RarityColors(rarities[fromLast > 4 ? 0 : 4 - fromLast]);
}

std::int32_t BonusOf(std::int32_t packID)
{
    const std::vector<Ref<Sale>>& sales = UserData::Instance().SaleHandler().Sales();
    const auto sale
        = std::ranges::find_if(sales, [packID](const Ref<Sale>& sale) { return sale->AppliesToPremiumItem(packID); });
    return sale == sales.end() ? 0 : (*sale)->GetBonusChests(packID);
}

PremiumItemDef* FindDeal(std::int32_t packID)
{
    return packID >= 1 ? UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(packID) : nullptr;
}

// At least 1, also without an item or loot, because callers multiply by it and show it as a count.
std::int32_t ChestsForPrice(const ShopItemDef* gemItem)
{
    return gemItem && !gemItem->LootDetails.empty() ? std::max(1, gemItem->LootDetails.front()->AddChestAmount) : 1;
}

}

// --- A row

ChestOptionRow::ChestOptionRow() : showMore(New<TitledCheckbox>())
{
    showMore->Init(game::Text("show_more_chests"_sym, "Show More Chests"), "Zhavarr12");
    showMore->OnClick = Bind<&ChestOptionRow::MoreChestsToggled>(this);
    if (!engine::IsConsole())
        return;
    const auto prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::X));
    prompt->Layout();
    prompt->SetScale(promptScale);
    prompt->SetPosition({-prompt->Width() - 3, (showMore->Height() - prompt->Height()) / 2});
    showMore->addChild(prompt);
}

bool ChestOptionRow::MoreChestsOptionShowing() const
{
    return showMore->HasParent();
}

// Rebuilds the row for a chest, paid by a pack if one is given, otherwise by the chest's own cost
// or the price of soldForCorruptedGems. It also runs after a purchase and when the checkbox is
// toggled, so an earlier slider and checkbox are taken away first.
void ChestOptionRow::Init(ChestTypeDef& type, PremiumItemDef* of, ShopItemDef* soldForCorruptedGems)
{
    // A pooled row starts at 1 as well, since Clear has set chest to null. An item for corrupted
    // gems goes back to 1 at each Init.
    if (chest != &type || gemItem) // after a purchase the chosen amount stays
        amount = 1;
    chest = &type;
    pack = of;
    gemItem = soldForCorruptedGems;
    HideSlider();
    showMore->RemoveFromParent();
    OnClick = Bind<&ChestOptionRow::ItemClicked>(this);
    SetClickable(true);
    ShowGraphic(type.GraphicID);
    if (pack)
        ShowPack();
    else
        ShowSoftCost();
    ShowAmount();
}

// Without a pack the row shows just the pictures; a click then does nothing, because chest is null
// too.
void ChestOptionRow::Init(UserOfferDef& offer, PremiumItemDef* of)
{
    chest = nullptr;
    pack = of;
    gemItem = nullptr;
    amount = 1;
    OnClick = Bind<&ChestOptionRow::ItemClicked>(this);
    SetClickable(true);
    ShowChestsOf(offer);
    if (!pack)
        return;
    baseText = pack->Name;
    price->Init(nullptr, pack, false);
    ShowContents(pack->GetContentsText(offer));
    ShowTakeButton(*pack);
    ShowAmount();
}

void ChestOptionRow::ShowChestsOf(const UserOfferDef& offer)
{
    ShowGraphic(0); // they stand in its place
    for (std::size_t i = 0; i < std::min(std::size(offeredChestPlaces), offer.GraphicIDs.size()); ++i) {
        offeredChests.push_back(New<engine::Drawable>(offer.GraphicIDs[i]));
        Content().addChild(offeredChests.back());
    }
}

void ChestOptionRow::ShowPack()
{
    const ChestLootDetails* const chests = pack->GetChestLoot();
    const std::int32_t count = chests ? chests->AddChestAmount : 0;
    const std::int32_t bonus = BonusOf(pack->ID);
    baseText = base::Concat(count, " ", count == 1 ? chest->Name : chest->NamePlural);
    if (strike)
        strike->SetVisible(false);
    if (bonus > 0) {
        // Both numbers are in the text and the first is struck out: 5 chests with a bonus of 2
        // read 5 7.
        baseText = base::Concat(count, " ", count + bonus, " ", chest->NamePlural);
        StrikeOut(count);
    }
    price->Init(nullptr, pack, false);
    const std::string others = pack->GetContentsText(nullptr, chest, true);
    ShowContents(others.find('\n') == std::string::npos ? "" : others); // no heading above nothing
    ShowTakeButton(*pack);
}

// usualCount is never added to the row. It serves to measure how wide the number is, so that
// Layout can draw the line over the start of the name.
void ChestOptionRow::StrikeOut(std::int32_t count)
{
    if (!strike) {
        usualCount = New<engine::ScalingText>();
        strike = New<engine::Drawable>();
        Content().addChild(strike);
    }
    usualCount->SetText(std::to_string(count));
    strike->SetVisible(true);
}

void ChestOptionRow::ShowSoftCost()
{
    const std::int32_t count = ChestsForPrice(gemItem);
    baseText = count > 1 ? base::Concat(count, " ", chest->NamePlural) : chest->Name;
    const bool corrupted = gemItem && !gemItem->Prices.empty();
    cost = corrupted ? gemItem->Prices.front().Get() : &chest->GetCost();
    price->Init(cost, nullptr, false);
    ShowBuyButton(*cost);
    // A free chest gets no slider, and the division below needs an amount above 0.
    if (cost->Amount <= 0)
        return;
    // The whole purchases that the balance covers: 950 at a cost of 100 gives 9.
    auto affordable = static_cast<std::int32_t>(cost->UserAmount() / cost->Amount);
    if (corrupted)
        affordable = std::min(affordable, gemItem->UserRemainingStock >= 1 ? gemItem->UserRemainingStock : mostUsually);
    if (corrupted || cost->Type == CostType::Gems || cost->Type == CostType::EventCurrency)
        ChooseAmount(affordable);
}

// Offers a slider from 1 up to what is affordable. Up to 100 it moves singly; with the checkbox
// ticked it goes on in steps of 50, to 250 at most. The checkbox appears above 100 if the settings
// allow it, and not for items sold for corrupted gems. The slider's value is taken over right
// after its Init, so that amount, price and text agree with it.
void ChestOptionRow::ChooseAmount(std::int32_t affordable)
{
    if (affordable < 2) {
        amount = 1;
        return;
    }
    const GameSettings& settings = GameSettings::Instance();
    if (affordable > mostUsually && settings.UseMoreChestPurchasing && !gemItem) {
        showMore->SetSelected(settings.ShowMoreChestPurchasing);
        addChild(showMore);
    }
    Slider& slider = ShowSlider();
    if (!MoreChestsOptionShowing() || !showMore->Selected()) {
        slider.SetInnerText("", -1, false, false);
        slider.Init(std::min(amount, mostUsually), 1, std::min(affordable, mostUsually));
        SliderChanged(slider.Value());
        return;
    }
    ChunkedSliderConfig steps;
    steps.Spacing = 50;
    steps.BaseAmount = mostUsually;
    steps.EndBaseWeight = 20;
    steps.ChunkedWeight = 10;
    const std::int32_t wanted = std::min({amount, affordable, most});
    // The slider starts at a position, not at an amount: 180 chests are 80 beyond 100, which
    // rounds up to two steps of 50, so it starts at 102. For an amount of 1 the division alone
    // would give -1; the max keeps it at 0.
    const std::int32_t large = std::max(0, wanted - mostUsually + steps.Spacing - 1) / steps.Spacing;
    slider.Init(std::min(wanted, mostUsually) + large, std::min(affordable, most), steps);
    slider.SetInnerText(base::Concat("x", mostUsually), mostUsually - 1, true, false);
    SliderChanged(slider.Value());
}

void ChestOptionRow::ShowAmount()
{
    ShowText(HasSlider() ? base::Concat(baseText, " x", amount) : baseText);
}

void ChestOptionRow::SliderChanged(std::int32_t to)
{
    amount = to;
    if (cost)
        price->Init(cost, nullptr, false, amount);
    ShowAmount();
}

// An unchanged tick needs no saving. The setting is stored before Init, because ChooseAmount sets
// the checkbox from it. The row keeps the taller height, as the conditions for showing the
// checkbox don't depend on its tick.
void ChestOptionRow::MoreChestsToggled()
{
    GameSettings& settings = GameSettings::Instance();
    if (showMore->Selected() == settings.ShowMoreChestPurchasing)
        return;
    settings.ShowMoreChestPurchasing = showMore->Selected();
    settings.SaveLocalSettings();
    Init(*chest, pack, gemItem);
    Layout(Width(), rowHeightWithOption * rowScale, rowScale);
}

void ChestOptionRow::Layout(float width, float height, float scale)
{
    // Goes first, since the struck number takes its font and place from the name.
    OptionRow::Layout(width, height, scale);
    if (strike && strike->Visible()) {
        constexpr float thickness = 3;
        usualCount->SetText(usualCount->Text(), name->Font()); // a smaller one if the name is long
        usualCount->Layout();
        strike->Sprite().SetAsBox(std::int32_t(usualCount->TextWidth()), std::int32_t(thickness), Color(1, 0, 0));
        strike->SetPosition({name->X(), name->Y() + (name->TextHeight() - thickness) / 2});
    }
    for (std::size_t i = 0; i < offeredChests.size(); ++i) {
        offeredChests[i]->SetScale(offeredChestScale * scale);
        offeredChests[i]->SetPosition(
            Vector2{pictureMiddle * scale, ContentHeight / 2} + offeredChestPlaces[i] * scale);
    }
    if (!MoreChestsOptionShowing())
        return;
    showMore->Layout();
    // Centred unless the purchase button is in the way: with a content width of 600, a checkbox of
    // 120 and the button at 330, the middle would be 240, but 205 is used.
    const float middle = (ContentWidth - showMore->Width()) / 2, beside = PurchaseButton().X() - showMore->Width() - 5;
    showMore->SetPosition({std::min(middle, beside), ContentHeight - showMore->Height() - 5});
}

// Prepares the row for the pool. The callbacks are dropped too, so AddRow has to set them again
// for the next use.
void ChestOptionRow::Clear()
{
    OptionRow::Clear();
    if (strike)
        strike->SetVisible(false);
    for (const Ref<engine::Drawable>& picture : std::exchange(offeredChests, {}))
        picture->RemoveFromParent();
    showMore->RemoveFromParent();
    chest = nullptr;
    pack = nullptr;
    gemItem = nullptr;
    cost = nullptr;
    OnItemClicked = nullptr;
    OnPackClicked = nullptr;
    OnChestsStartPurchase = nullptr;
    OnPurchased = nullptr;
}

// A chest's details are for the number that one purchase brings, not for the amount on the slider.
void ChestOptionRow::ItemClicked()
{
    if (pack)
        OnPackClicked(*pack);
    else if (chest)
        OnItemClicked(chest->GetChestLootDetails(ChestsForPrice(gemItem)));
}

// --- Buying

void ChestOptionRow::PurchaseClicked()
{
    if (pack)
        return TakePack(PurchaseButton(), *pack, OnPurchased);
    if (!chest || !cost)
        return;
    // Disabled until the answer, so that a second click can't start another purchase meanwhile. A
    // no enables it again if the row still shows that chest; after a yes, Purchased does.
    PurchaseButton().SetEnabled(false);
    // The action holds its own reference to the item, which therefore lives until the answer even
    // if the row has been cleared.
    GameDialogs::Instance().ShowConfirmPurchaseDialog(chest->InventoryGraphicID, baseText, cost,
        Bind(this,
            [this, wanted = chest, from = Ref<ShopItemDef>(gemItem)](bool yes, std::int32_t count) {
                if (yes)
                    Buy(*wanted, from, count);
                else if (chest == wanted)
                    PurchaseButton().SetEnabled(true);
            }),
        amount);
    OstvarsGameController& controller = *Game::Instance().ActiveValdrunsInstance()->Controller();
    if (controller.TutorialActive())
        controller.GetTutorialEvents().FireSelectChestButton();
}

// The row may show something else by the time of an answer, since the shop lends its rows again.
void ChestOptionRow::Buy(ChestTypeDef& wanted, ShopItemDef* from, std::int32_t count)
{
    // The owner hears the number of chests, while the handlers below get the number of purchases:
    // 3 purchases of 5 chests are reported as 15.
    OnChestsStartPurchase(wanted, count * ChestsForPrice(from));
    const auto purchased = Bind(
        this, [this, bought = &wanted](bool success, const ChestLootList& loot) { Purchased(*bought, success, loot); });
    UserData& user = UserData::Instance();
    if (from)
        user.ShopHandler().PurchaseCorruptedGemShopItem(from->TypeID, count, purchased);
    else
        user.ChestHandler().BuyChests(wanted, count, purchased);
}

void ChestOptionRow::Purchased(const ChestTypeDef& bought, bool success, const ChestLootList& loot)
{
    if (chest != &bought) // the player has left it, and sees no cards
        return UserData::Instance().LootHandler().CreditUnshown(loot);
    PurchaseButton().SetEnabled(true);
    if (!success)
        return;
    const Callback<void(const ChestLootList&)> purchased = OnPurchased; // a copy: the callback may clear this row
    // Works out cost and slider again from the balance now. This comes before the callback, since
    // a row cleared by it would have no chest left to show.
    Init(*chest, pack, gemItem);
    Layout(Width(), Height(), rowScale);
    purchased(loot);
}

bool ChestOptionRow::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::X || mode != engine::GamepadButtonMode::Down || !MoreChestsOptionShowing())
        return OptionRow::OnGamepadButton(button, mode);
    showMore->Clicked();
    return true;
}

// --- All rows

ChestItemPurchaseDisplay::ChestItemPurchaseDisplay()
    : title(New<engine::ScalingText>()),
      list(New<MultiItemDisplay<ChestOptionRow>>())
{
    title->SetText(game::Text("chest_packs"_sym, "Ways to get it") + ":", "Verdana16");
    title->SetTint(UIConstants::LighterGrey);
    addChild(title);
    addChild(list);
}

ChestOptionRow& ChestItemPurchaseDisplay::AddRow(const Color& tint)
{
    rows.push_back(engine::SharedPool<ChestOptionRow>::Instance().GetNextObject());
    ChestOptionRow& row = *rows.back();
    row.OnItemClicked = OnItemClicked;
    row.OnPackClicked = OnPackClicked;
    row.OnChestsStartPurchase = OnChestsStartPurchase;
    row.OnPurchased = OnPurchased;
    row.SetRowTint(tint);
    row.ClickOnHover = engine::IsConsole();
    return row;
}

// Chooses the rows by the kind of item: an offer gives one per pack, an item for corrupted gems
// one for its chest, and anything else is looked up as a chest, with rows for soft costs first and
// packs after them. An unknown chest leaves the list empty.
void ChestItemPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    Clear();
    ShopItemDef& item = *shown.Item;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (item.OfferDef) {
        const std::vector<PremiumItemDef*>& packs = item.UserItems;
        for (std::size_t i = 0; i < packs.size(); ++i)
            AddRow(TintOfPack(i, packs.size())).Init(*item.OfferDef, FindDeal(packs[i]->ID));
    } else if (item.Type == "corrupted_gem") {
        ChestTypeDef* const chest = item.LootDetails.empty()
            ? nullptr
            : definitions.GetChestTypeDefByID(item.LootDetails.front()->AddChestID);
        if (chest)
            AddRow(ShopDisplayItemDef::RarityColors(item.GetRarity())).Init(*chest, nullptr, &item);
    } else if (ChestTypeDef* const chest = definitions.GetChestTypeDefByID(item.TypeID)) {
        for (const Cost& cost : chest->SoftCosts())
            if (!shown.IsGemsOnly || cost.Type == CostType::Gems)
                AddRow(ShopDisplayItemDef::RarityColors(Rarity::Common)).Init(*chest, nullptr, nullptr);
        const std::vector<std::int32_t>& packs = chest->PremiumItemIDs;
        // Packs without a deal are skipped but still count for the tint, so the others keep
        // theirs: if the first of three is missing, the second is still Epic.
        for (std::size_t i = 0; i < packs.size() && !shown.IsGemsOnly; ++i)
            if (PremiumItemDef* const deal = FindDeal(packs[i]))
                AddRow(TintOfPack(i, packs.size())).Init(*chest, deal, nullptr);
    }
    list->Init(rows);
    if (!rows.empty())
        rows.front()->Clicked();
}

// The rows get their sizes before the list arranges them, and the height is taken from the list,
// so this order has to stay.
void ChestItemPurchaseDisplay::Layout(float width, float scale)
{
    const float gap = 8 * scale;
    title->LayoutLine(0, scale, 1);
    for (const Ref<ChestOptionRow>& row : rows)
        row->Layout(width, (row->MoreChestsOptionShowing() ? rowHeightWithOption : rowHeight) * scale, scale);
    list->LayoutSize(gap, width);
    list->SetPosition({0, title->TextHeight() + gap});
    height = list->Y() + list->Height();
}

void ChestItemPurchaseDisplay::Clear()
{
    list->Clear();
    for (const Ref<ChestOptionRow>& row : std::exchange(rows, {})) {
        row->Clear();
        engine::SharedPool<ChestOptionRow>::Instance().ReturnObject(row);
    }
}

engine::GamepadElements ChestItemPurchaseDisplay::GetAllGamepadElements() const
{
    return {rows.begin(), rows.end()};
}

}
