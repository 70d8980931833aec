/*
 * Fills one card of the shop from a ShopDisplayItemDef and keeps it up to date. Init stores the
 * definition in shown, and the Show methods read it to borrow parts and hang them on layers made
 * once in the constructor. ShowAnew repeats Init and the layout when stock expires, an offer ends
 * or a gift comes, so the Show methods must cope with parts that are already there. SetDetails
 * swaps the texts for those of one piece of loot. Clear returns the parts and removes the card's
 * callbacks before it is used again.
 */
#include "game/dialogs/shop3/item_display.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop/shop_colors.h"
#include "game/dialogs/shop3/abilities_attacks_display.h"
#include "game/dialogs/shop3/buff_item_purchase_display.h"
#include "game/dialogs/shop3/chest_item_purchase_display.h"
#include "game/dialogs/shop3/claim_display.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/decor/limited_time_display.h"
#include "game/dialogs/shop3/decor/percent_off_display.h"
#include "game/dialogs/shop3/decor/pity_timer_display.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/decor/remaining_stock_display.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/dialogs/shop3/gem_item_purchase_display.h"
#include "game/dialogs/shop3/graphics/graphic_display.h"
#include "game/dialogs/shop3/graphics/multi_hero_display.h"
#include "game/dialogs/shop3/hero_item_purchase_display.h"
#include "game/dialogs/shop3/multi_premium_item_purchase_display.h"
#include "game/dialogs/shop3/pack_item_purchase_display.h"
#include "game/dialogs/shop3/season_pass_purchase_display.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Pages of cards have a mask themselves. Masks inside another one differ only modulo 4, and 0 would mask nothing, so 6,
// 7 and 17 are all there is.
constexpr std::int32_t maskLayers[] = {6, 7, 17}; // the last one only beside a tall or wide card

std::string SeatText(std::int32_t seat)
{
    return game::Text("slot_x"_sym, "Seat $value", {{"$value", seat}});
}

std::string SwapCaption(std::int32_t seat)
{
    return base::Concat(game::Text("swaps_with_text"_sym, "Swaps with"), " (", SeatText(seat), "):");
}

Ref<engine::Drawable> AddLayer(engine::Drawable& to)
{
    const auto layer = New<engine::Drawable>();
    to.addChild(layer);
    return layer;
}

}

// Members are initialised in the order of their declaration, whatever this list says. That order
// decides how the layers are stacked, and texts must be declared before details, which is added to
// it.
ItemDisplay::ItemDisplay()
    : texts(AddLayer(Content())),
      details(AddLayer(*texts)),
      cover(AddLayer(Content())),
      line(AddLayer(Content())),
      fadeDown(AddLayer(Content())),
      titleLayer(AddLayer(Content())),
      mask(AddLayer(Content())),
      picture(AddLayer(Content())),
      fadeUp(AddLayer(Content())),
      corners(AddLayer(Content()))
{
    SetBackgroundTint(UIConstants::DarkGrey);
    fadeDown->SetAlpha(0.25f);
    fadeUp->SetAlpha(0.2f);
}

// Gives the first chest part among the purchases, or null if the card has none.
ChestItemPurchaseDisplay* ItemDisplay::GetChestItemPurchaseDisplay() const
{
    for (const Ref<PurchaseDisplay>& purchase : purchases)
        if (auto* const chests = dynamic_cast<ChestItemPurchaseDisplay*>(purchase.Get()))
            return chests;
    return nullptr;
}

// --- Display

void ItemDisplay::Init(ShopDisplayItemDef& display)
{
    // Set even if the display has no item, so a non-null shown does not prove that there is one.
    // The Show methods below read the item unchecked and rely on the early return.
    shown = &display;
    SetVisible(display.Item != nullptr);
    SetClickable(false);
    ClearConsoleButton(); // of the last item shown here
    if (!display.Item)
        return;
    ShopItemDef& item = *display.Item;
    SetName(item.Key());
    if (item.Expiry.HasExpiry && item.Expiry.DoShopExpiryTimer && item.Expiry.TimeRemaining.Active())
        item.OnStockExpiry = Bind<&ItemDisplay::ShowAnew>(this);
    if (display.Hoverable()) {
        SetClickable(true);
        OnEnter.Add(Bind<&ItemDisplay::PointedAt>(this));
        OnExit.Add(Bind<&ItemDisplay::PointedAway>(this));
        if (engine::IsConsole() && !item.IsPurchased)
            SetConsoleButton(engine::GamepadButton::A, 40);
    }
    SetBackgroundTint(display.BorderColor());
    ShowTexts();
    cover->SetVisible(display.ClosedBottomHeight > 0);
    line->SetVisible(!display.HideLineSplit);
    line->SetTint(display.BorderColor());
    if (display.ShowTitle) {
        TitleDisplay& strip = title.ShowOn(*titleLayer);
        strip.SetColor(display.BorderColor());
        strip.Init(display.IsPreview ? item.NamePlural() : item.Name);
    }
    fadeDown->SetVisible(display.ShowFadeDown);
    fadeUp->SetVisible(display.ShowFadeUp);
    for (engine::Drawable* const fade : {fadeDown.Get(), fadeUp.Get()})
        fade->SetTint(item.IsPurchased ? ShopColors::Grey(display.FadeColor()) : display.FadeColor());
    // Cards start out with the same layer. SeparateMask can choose a better one once they have
    // their places, since it compares positions.
    SetPictureMask(maskLayers[0]);
    picture->SetGreyscale(item.IsPurchased);
    ShowPicture();
    ShowPurchase();
    ShowCorners();
    ShowClaim();
    AwaitGift();
}

void ItemDisplay::ShowTexts()
{
    const ShopItemDef& item = *shown->Item;
    if (shown->ShowDescription) {
        DescriptionDisplay& text = description.ShowOn(*details);
        text.Init(*shown);
        text.OnTextSet = Bind(this, [this](engine::ScalingText& to) { OnTextSet(&to); });
    } else {
        OnTextSet(nullptr);
    }
    // A purchased item shows its mark in place of a price, whatever ShowPrice says.
    if (item.IsPurchased)
        purchased.ShowOn(*texts).Init(item.PurchasedKey);
    else if (shown->ShowPrice)
        ShowPrice();
    const HeroData& hero = item.HeroData;
    if (shown->ShowTags)
        tags.ShowOn(*details).Init(hero.Tags);
    if (shown->ShowHeroInfo)
        heroInfo.ShowOn(*details).Init(base::Concat(hero.Role, "   ", SeatText(hero.SlotID), "   ", hero.Align));
    if (shown->ShowAbilitiesAttacks)
        abilities.ShowOn(MouseContent()).Init(item.TypeID);
    // The three cases share one strip, so the first that applies wins: heroes of the offer, then
    // of the chest, then those to swap with. A card with ShowChestHeroes but two empty lists can
    // still show the swaps.
    if (shown->ShowChestHeroes && item.OfferDef && !item.OfferDef->HeroIDs.empty())
        ShowHeroes({}, item.OfferDef->HeroIDs, true);
    else if (shown->ShowChestHeroes && !item.ChestData.ChestHeroIDs.empty())
        ShowHeroes({}, item.ChestData.ChestHeroIDs);
    else if (shown->ShowSwap)
        ShowHeroes(SwapCaption(hero.SlotID), hero.SwapHeroIDs);
    const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(item.ChestData.ChestID);
    if (shown->ShowPityTimer && chest && chest->IsPremium && !item.ChestData.ChestHeroIDs.empty())
        ShowPityTimer(*chest);
    // Only zero hides the stock; a negative count is passed on to the display as well.
    if (shown->ShowRemainingStock && item.UserRemainingStock != 0)
        remainingStock.ShowOn(*texts).Init(*shown);
}

// An offer gets 3 large portraits in 7 places, room for 19 heroes; other cards get 2 in 5, room
// for 14. An empty list shows nothing, not even the caption.
void ItemDisplay::ShowHeroes(std::string_view caption, std::span<const std::int32_t> heroIDs, bool isOffer)
{
    if (heroIDs.empty())
        return;
    MultiHeroDisplay& strip = heroes.ShowOn(MouseContent());
    strip.OnItemEnter = Bind<&ItemDisplay::PointedAt>(this); // a small card stays open
    strip.OnItemExit = Bind<&ItemDisplay::PointedAway>(this);
    strip.Init(caption, heroIDs, isOffer ? 3 : 2, isOffer ? 7 : 5);
}

void ItemDisplay::ShowPityTimer(const ChestTypeDef& chest)
{
    // Zero counts as a valid timer; a chest with a negative one gets no display.
    if (chest.GetPityTimer() >= 0)
        pityTimer.ShowOn(MouseContent()).Init(chest);
}

void ItemDisplay::ShowPrice()
{
    // Gathers the costs and packs that the card may name and then chooses one text. An awaited
    // gift comes before everything else; otherwise the first cost and first pack are shown, with a
    // flag that says whether there are more. One cost and one pack make 2, so the flag is set.
    std::vector<const Cost*> costs;
    for (const Ref<Cost>& cost : shown->Item->Prices) {
        // Packs bring their own prices in real money.
        const bool isListed = cost->Type != CostType::Fiat || (cost->Amount == 0 && shown->Item->UserItems.empty());
        // On a card for gems alone, a cost of 50 in another currency is left out, while a cost of
        // 0 stays in any currency.
        if (isListed && (!shown->IsGemsOnly || cost->Type == CostType::Gems || cost->Amount == 0))
            costs.push_back(cost);
    }
    std::vector<PremiumItemDef*> packs = shown->IsGemsOnly ? std::vector<PremiumItemDef*>() : shown->Item->UserItems;
    // Remembers how many free packs were removed because the user has them. With no costs, one
    // such pack leaves both lists empty but taken at 1, which tells "taken" apart from an item
    // without listed prices.
    const std::size_t taken
        = std::erase_if(packs, [](const PremiumItemDef* pack) { return pack->IsFree() && pack->IsPurchased(); });
    PriceDisplay& display = price.ShowOn(*texts);
    if (IsAwaitedGift(*shown->Item))
        display.Init(AwaitedGiftText());
    else if (costs.empty() && packs.empty() && taken > 0)
        display.Init(TakenText());
    else if (costs.empty() && packs.empty())
        display.Init(game::Text("SHOP2PACKAGEDEALDISPLAY_VARIOUS_PRICES_TEXT"_sym));
    else
        display.Init(costs.empty() ? nullptr : costs.front(), packs.empty() ? nullptr : packs.front(),
            costs.size() + packs.size() > 1);
}

void ItemDisplay::ShowPicture()
{
    // The background comes before the graphic, because the graphic reports its colours through
    // ColorFound, which does nothing while there is no background.
    if (shown->ShowRarityBackground) {
        RarityBackground& light = background.ShowOn(*picture);
        light.OnColorSet = OnColorSet;
        light.Init(*shown);
    }
    if (shown->ShowGraphic || shown->ShowPackGraphic) {
        GraphicDisplay& shownGraphic = graphic.ShowOn(*picture);
        shownGraphic.OnColorFound = Bind<&ItemDisplay::ColorFound>(this);
        shownGraphic.Init(*shown);
    }
}

void ItemDisplay::ColorFound(const engine::ColorPalette* colors)
{
    if (background)
        background->TrySetColor(colors);
}

// Borrows a purchase part, hangs it on the card and fills it. The callbacks are set before Init
// because a part may use them there: HeroItemPurchaseDisplay copies them into its rows and clicks
// the first one. Items with an offer do not pass on OnChestsStartPurchase.
template <class T>
T& ItemDisplay::AddPurchase()
{
    const Ref<T> made = T::Pool().GetNextObject();
    purchases.push_back(made);
    MouseContent().addChild(made);
    made->OnItemClicked = OnChestLootClicked;
    made->OnPackClicked = OnPackClicked;
    made->OnPurchased = OnPurchased;
    if (!shown->Item->OfferDef)
        made->OnChestsStartPurchase = OnChestsStartPurchase;
    made->Init(*shown);
    return *made;
}

void ItemDisplay::ShowPurchase()
{
    // ShowAnew calls Init without Clear, so the parts of the last round are returned here. The
    // exchange empties the member first, so nothing can reach a returned part through it.
    for (const Ref<PurchaseDisplay>& last : std::exchange(purchases, {}))
        last->ReturnToPool();
    // The conditions do not exclude one another, and a card may get several parts. Their order
    // here is the order in which the gamepad methods below ask them.
    if (shown->ShowGemItem)
        AddPurchase<GemItemPurchaseDisplay>();
    if (shown->ShowChestPacks)
        AddPurchase<ChestItemPurchaseDisplay>();
    if (shown->ShowMultiPremiumDisplay)
        AddPurchase<MultiPremiumItemPurchaseDisplay>();
    if (shown->ShowBuffDisplay)
        AddPurchase<BuffItemPurchaseDisplay>();
    if (shown->ShowPackItems)
        AddPurchase<PackItemPurchaseDisplay>();
    if (shown->ShowHeroPacks)
        AddPurchase<HeroItemPurchaseDisplay>();
    if (shown->ShowSeasonPassPurchaseDisplay)
        AddPurchase<SeasonPassPurchaseDisplay>();
    // Applies where there is something to choose. Otherwise the buy buttons are not elements of
    // their own, and they keep their prompts because OnGamepadOwnerButton presses them directly.
    if (!GetAllGamepadElements().empty())
        for (const Ref<PurchaseDisplay>& purchase : purchases)
            if (engine::IGamepadElement* const button = purchase->BuyButton();
                button && button != engine::GamepadManager::Instance().SelectedElement()) // so after ShowAnew
                button->OnGamepadSelectionChanged(false); // without a prompt until it is selected
}

void ItemDisplay::ShowCorners()
{
    const ShopItemDef& item = *shown->Item;
    if (shown->ShowMessage && !item.Message.empty() && shown->IsPreview)
        banner.ShowOn(*corners).Init(item.Message, {}, {}, "Zhavarr18");
    if (shown->ShowLimitedTime) {
        const engine::SimpleTimeRemaining &usual = item.TimeRemaining, &soft = item.SoftCostTimeRemaining;
        // Picks the timer that runs out sooner: with two hours on the usual one and one hour on
        // the soft one, the soft one is shown. If just one is active, that one is used, and the
        // expiry of the item counts when neither is.
        const bool softEndsFirst = soft.Active() && (!usual.Active() || soft.TimeRemaining() < usual.TimeRemaining());
        if (usual.Active() || soft.Active())
            limitedTime.ShowOn(*corners).Init(softEndsFirst ? soft : usual, item.TimeRemainingKey);
        else if (item.Expiry.HasExpiry && item.Expiry.TimeRemaining.Active())
            limitedTime.ShowOn(*corners).Init(item.Expiry.TimeRemaining);
        // Bound for whichever timer was chosen, so the end of any of them leads to OfferEnded.
        if (limitedTime)
            limitedTime->OnOver = Bind<&ItemDisplay::OfferEnded>(this);
    }
    // Init and WasClaimed can come here again with the graphic still in place; without the last
    // test a second one would be borrowed and the first lost.
    if (shown->ShowCornerGraphic && item.CornerGraphicID > 0 && !cornerGraphic) {
        cornerGraphic = GetPoolDrawableByGraphicID(item.CornerGraphicID);
        // The graphic may load after the card was laid out, so the corners are arranged again
        // then.
        cornerGraphic->OnGraphicLoaded.Add(Bind<&ItemDisplay::LayoutCorners>(this));
        corners->addChild(cornerGraphic);
    }
    // Hangs on the picture and not on the corners, so it shares the picture's mask and greyscale.
    if (shown->ShowPercentOff && item.PercentOff > 0 && shown->IsPreview)
        percentOff.ShowOn(*picture).Init(item.PercentOff);
}

void ItemDisplay::ShowClaim()
{
    const ShopItemDef& item = *shown->Item;
    const PackData& pack = item.PackData;
    // A free claim goes before a bonus. The bonus needs at least one pack, because the claim
    // display is filled from the first.
    if (shown->ShowClaim && item.Type == "free_claim" && UserData::Instance().ShopHandler().FreeClaimAvailable())
        claim.ShowOn(MouseContent()).Init(item.TypeID);
    else if (shown->ShowClaimBonus && (pack.BonusAvailable || pack.BonusClaimed) && !item.UserItems.empty())
        claim.ShowOn(MouseContent()).Init(*item.UserItems.front());
    if (!claim)
        return;
    // The rest runs for both kinds of claim. The button set below replaces the one from Init, so
    // ShowClaim has to come after that.
    claim->OnClaimed = Bind<&ItemDisplay::WasClaimed>(this);
    if (engine::IsConsole() && !item.IsPurchased)
        SetConsoleButton(engine::GamepadButton::A, 0); // "Claim" names it
}

// The next gift may come while the card is shown.
void ItemDisplay::AwaitGift()
{
    UserShopHandler& shop = UserData::Instance().ShopHandler();
    // Removing first keeps repeated calls from registering the card twice, and takes it off the
    // list when its item no longer waits for a gift.
    shop.RemoveFreeClaimActions(Bind<&ItemDisplay::ShowAnew>(this), {});
    if (IsAwaitedGift(*shown->Item))
        shop.AddFreeClaimActions(Bind<&ItemDisplay::ShowAnew>(this), {});
}

void ItemDisplay::WasClaimed()
{
    SetConsoleButton(engine::GamepadButton::A, 0); // nothing is left to do here
    ShowCorners(); // when there is a gift again
    LayoutCorners();
    // Claiming can change what the price says, for example to the text of an awaited gift, so it
    // is chosen anew and the texts are arranged again.
    if (shown->ShowPrice && !shown->Item->IsPurchased) {
        ShowPrice();
        LayoutTexts();
    }
    PlaceTitle(); // the claim display has another width now
    AwaitGift();
    // Comes last, so the owner finds the card already brought up to date.
    OnClaimed();
}

void ItemDisplay::OfferEnded()
{
    UserData::Instance().PackageDealsHandler().EndSales(1);
    // The timer that ended may have been the soft one. While the usual time still runs the
    // discount stays; otherwise it is set to 0 before ShowAnew, or Init would show it again.
    if (!shown->Item->TimeRemaining.Active())
        shown->Item->PercentOff = 0;
    ShowAnew();
}

void ItemDisplay::ShowAnew()
{
    // The manager keeps this card as its selection throughout. The two calls only tell the parts:
    // the old ones before they are replaced, the new ones after they are laid out.
    const bool selected = engine::GamepadManager::Instance().SelectedElement() == this;
    if (selected)
        OnGamepadSelectionChanged(false);
    remainingStock.Return(); // Init shows them again if there still is something to tell
    limitedTime.Return();
    percentOff.Return();
    const std::int32_t layer = maskLayer;
    Init(*shown);
    SetPictureMask(layer); // Init gives all cards the same
    Layout(width, height, scale);
    if (selected)
        OnGamepadSelectionChanged(true); // the new parts show their prompts
}

// --- Details of a part

std::string ItemDisplay::DescriptionOf(const ChestLootDetails& loot) const
{
    // The order of the tests decides for loot with several amounts set. A hero has no description,
    // as SetDetails shows the swaps and abilities for it.
    if (loot.AddHeroAmount > 0)
        return "";
    if (loot.AddChestAmount >= 1)
        return loot.CardDescription;
    if (loot.AddExternalAmount > 0)
        return shown->Item->Description;
    using engine::Utils::Replace;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // The text is looked up by kind, so a type string of "x" asks for "x_item_description", with
    // the card's own description as the default. The placeholder in it is filled in below.
    std::string text = game::Text(Symbol(loot.TypeString() + "_item_description"), loot.CardDescription);
    if (loot.AddClickSkinAmount >= 1)
        return Replace(text, "$click_name",
            engine::IsConsole() ? game::Text("spell_damage"_sym, "Spell Damage")
                                : game::Text("click_damage"_sym, "Click Damage"));
    if (loot.AddFamiliarSkinAmount >= 1) {
        const FamiliarSkinDef* const skin = definitions.GetFamiliarSkinDefByID(loot.AddFamiliarSkinID);
        // A skin or familiar without a definition leaves the name empty, so the placeholder itself
        // does not reach the screen.
        const FamiliarDef* const familiar = skin ? definitions.GetFamiliarDefByID(skin->FamiliarID) : nullptr;
        return Replace(text, "$familiar_name", familiar ? familiar->Name : "");
    }
    const auto heroOf = [](const auto* def) { return def ? def->HeroID : 0; };
    // The first kind with an amount names the hero who owns the item. Loot of another kind, or
    // without a definition, gives 0, and if no hero is found the name is replaced by nothing.
    const std::int32_t owner = loot.AddSkinAmount >= 1 ? heroOf(definitions.GetHeroSkinDefByID(loot.AddSkinID))
        : loot.AddFeatAmount >= 1                      ? heroOf(definitions.GetHeroFeatDefByID(loot.AddFeatID))
        : loot.AddLootAmount >= 1                      ? heroOf(definitions.GetLootDefByID(loot.AddLootID))
                                                       : 0;
    const HeroDef* const hero = definitions.GetHeroDefByID(owner);
    return Replace(text, "$hero_name", hero ? hero->Name() : "");
}

void ItemDisplay::SetDetails(const ChestLootDetails& loot)
{
    // The texts of the item, or of the loot shown before, go first, so parts that this loot does
    // not need do not linger. The title is not among them and is simply filled again.
    ClearTexts();
    title.ShowOn(*titleLayer).Init(loot.CardName);
    if (const std::string text = DescriptionOf(loot); !text.empty())
        description.ShowOn(*details).Init(text);
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Null for loot that is not a chest and for an unknown chest; both then show no heroes and no
    // pity timer.
    const ChestTypeDef* const chest
        = loot.AddChestAmount > 0 ? definitions.GetChestTypeDefByID(loot.AddChestID) : nullptr;
    if (chest) {
        ShowHeroes({}, chest->GetChestHeroIDs());
        ShowPityTimer(*chest);
    }
    if (const HeroDef* const hero = loot.AddHeroAmount > 0 ? definitions.GetHeroDefByID(loot.AddHeroID) : nullptr) {
        ShowHeroes(SwapCaption(hero->SeatID), hero->SwapHeroIDs());
        abilities.ShowOn(MouseContent()).Init(hero->ID);
    }
}

// --- Pointer

void ItemDisplay::PointedAt()
{
    titleTween.UseRealTime = zoomTween.UseRealTime = true;
    if (!shown->IsPreview)
        return;
    // The tweens start from the present values, so a pointer that comes back halfway causes no
    // jump: a title at 0.4 goes on from 0.4 to 1.
    titleTween.Init(Bind<&ItemDisplay::LiftTitle>(this), engine::SimpleTween::EaseLinear, lifted, 1, 0.1f);
    zoomTween.Init(Bind<&ItemDisplay::ZoomPicture>(this), engine::SimpleTween::EaseLinear, zoomed, 1, 0.2f);
}

void ItemDisplay::PointedAway()
{
    titleTween.UseRealTime = zoomTween.UseRealTime = true;
    // Unlike PointedAt this does not ask for a preview, so a card always finds its way back to
    // rest. The title returns more slowly than it rose, the picture faster than it grew.
    titleTween.Init(Bind<&ItemDisplay::LiftTitle>(this), engine::SimpleTween::EaseLinear, lifted, 0, 0.2f);
    zoomTween.Init(Bind<&ItemDisplay::ZoomPicture>(this), engine::SimpleTween::EaseLinear, zoomed, 0, 0.1f);
}

void ItemDisplay::LiftTitle(float part)
{
    lifted = part;
    PlaceTitle();
}

void ItemDisplay::ZoomPicture(float part)
{
    zoomed = part;
    PlaceTitle();
}

// --- Reuse

void ItemDisplay::SeparateMask()
{
    // Neighbouring cards must not share a mask layer. A free layer is taken at once; if the
    // neighbours hold all three, one of them is asked to move to another. The cards must have
    // their positions and sizes by now, because the neighbours are found by place.
    const std::vector<ItemDisplay*> neighbours = Neighbours();
    const std::int32_t layer = FreeMask();
    if (layer != 0)
        return SetPictureMask(layer);
    for (ItemDisplay* const neighbour : neighbours) { // cards of different widths may touch all three masks
        const std::int32_t taken = neighbour->maskLayer;
        // A layer that two neighbours hold would still be taken after one of them had moved, so it
        // is passed over.
        if (std::ranges::count(neighbours, taken, &ItemDisplay::maskLayer) != 1)
            continue;
        // Claims the layer before asking, because the neighbour's FreeMask counts this card too.
        // If this card takes 6 and the neighbour otherwise touches only 17, the neighbour gets 7.
        // If it finds none, the next neighbour is tried.
        maskLayer = taken;
        if (const std::int32_t other = neighbour->FreeMask(); other != 0) {
            neighbour->SetPictureMask(other);
            return SetPictureMask(taken);
        }
    }
    // No single move helps, so the card accepts a layer that a neighbour has as well.
    SetPictureMask(maskLayers[0]);
}

std::vector<ItemDisplay*> ItemDisplay::Neighbours() const
{
    const float reach = 16 * scale; // more than lies between two cards
    // One area is widened sideways and the other upwards and downwards. At scale 1, a card 200
    // wide at x 0 reaches from -16 to 216, so one beside it at 210 counts, while one that lies
    // only diagonally across the gap overlaps neither area.
    const Rect row{X() - reach, Y(), Width() + 2 * reach, Height()};
    const Rect column{X(), Y() - reach, Width(), Height() + 2 * reach};
    std::vector<ItemDisplay*> neighbours;
    for (engine::Drawable* const node : Parent()->GetAllChildren()) {
        auto* const other = dynamic_cast<ItemDisplay*>(node);
        if (!other || other == this)
            continue;
        const Rect area{other->X(), other->Y(), other->Width(), other->Height()};
        if (row.Overlaps(area) || column.Overlaps(area))
            neighbours.push_back(other);
    }
    return neighbours;
}

std::int32_t ItemDisplay::FreeMask() const
{
    const std::vector<ItemDisplay*> neighbours = Neighbours();
    // Tried in order, so 17 is chosen only when neighbours hold both 6 and 7. The result 0 means
    // that all are taken, as 0 is no layer of its own.
    for (const std::int32_t layer : maskLayers)
        if (std::ranges::find(neighbours, layer, &ItemDisplay::maskLayer) == neighbours.end())
            return layer;
    return 0;
}

void ItemDisplay::SetPictureMask(std::int32_t layer)
{
    // A card that has not been through Init has nothing to mask.
    if (!shown)
        return;
    maskLayer = layer;
    // The picture is detached while the layer of the mask changes and attached again afterwards.
    picture->ClearMasked();
    mask->SetMask(layer);
    picture->SetMaskedBy(mask);
}

// Returns the texts that belong to one item or piece of loot. Clear and SetDetails share it; the
// title stays, since SetDetails fills it again.
void ItemDisplay::ClearTexts()
{
    description.Return();
    price.Return();
    purchased.Return();
    tags.Return();
    heroInfo.Return();
    heroes.Return();
    pityTimer.Return();
    abilities.Return();
    remainingStock.Return();
}

void ItemDisplay::Clear()
{
    Box::Clear();
    // The tweens stop before their values are reset, or a running one would write to lifted or
    // zoomed again on a card that is no longer in use.
    titleTween.Stop();
    zoomTween.Stop();
    lifted = zoomed = 0;
    SetBackgroundTint(UIConstants::DarkGrey);
    // The item has a single slot for this callback, and another card may have taken it since. Only
    // a binding of this card is removed.
    if (shown && shown->Item && shown->Item->OnStockExpiry == Bind<&ItemDisplay::ShowAnew>(this))
        shown->Item->OnStockExpiry = nullptr;
    UserData::Instance().ShopHandler().RemoveFreeClaimActions(Bind<&ItemDisplay::ShowAnew>(this), {});
    ClearTexts();
    title.Return();
    background.Return();
    graphic.Return();
    for (const Ref<PurchaseDisplay>& last : std::exchange(purchases, {}))
        last->ReturnToPool();
    banner.Return();
    limitedTime.Return();
    percentOff.Return();
    claim.Return();
    // The graphic goes back to a pool, so the listener must be removed, or loading it for another
    // user would lay out this card. Emptying the member lets ShowCorners borrow a new one later.
    if (const Ref<engine::Drawable> returned = std::exchange(cornerGraphic, nullptr)) {
        returned->OnGraphicLoaded.Remove(Bind<&ItemDisplay::LayoutCorners>(this));
        returned->RemoveFromParent();
        ReturnPoolDrawableByGraphicID(returned);
    }
    picture->ClearMasked();
    mask->ClearMask();
    picture->SetGreyscale(false);
}

// --- Gamepad

bool ItemDisplay::OnGamepadSelectionChanged(bool selected)
{
    // The claim display is told as well, but the answer is that of the box.
    if (claim)
        claim->OnGamepadSelectionChanged(selected);
    return Box::OnGamepadSelectionChanged(selected);
}

bool ItemDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The claim display has the first say; the box gets the button if there is no claim or it did
    // not handle it.
    return (claim && claim->OnGamepadButton(button, mode)) || Box::OnGamepadButton(button, mode);
}

engine::GamepadElements ItemDisplay::GetAllGamepadElements() const
{
    engine::GamepadElements all, buttons;
    for (const Ref<PurchaseDisplay>& purchase : purchases) {
        std::ranges::copy(purchase->GetAllGamepadElements(), std::back_inserter(all));
        if (engine::IGamepadElement* const button = purchase->BuyButton())
            buttons.push_back(button);
    }
    // Buy buttons join the list only when there is something else to choose. Two rows and a button
    // give three elements; a button alone gives an empty list and is served by
    // OnGamepadOwnerButton.
    if (!all.empty())
        std::ranges::copy(buttons, std::back_inserter(all));
    return all;
}

// The parts are asked in the order of ShowPurchase, and the first that names an element decides;
// null if none does.
engine::IGamepadElement* ItemDisplay::GetDefaultGamepadElement() const
{
    for (const Ref<PurchaseDisplay>& purchase : purchases)
        if (engine::IGamepadElement* const first = purchase->GetDefaultGamepadElement())
            return first;
    return nullptr;
}

bool ItemDisplay::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool chooses = !GetAllGamepadElements().empty();
    const auto handles = [&](const auto& purchase) {
        // Where elements can be selected, a part's buy button is one of them and gets its presses
        // that way, so the part is skipped here. Otherwise a press on the card would buy without
        // the button being selected.
        return !(chooses && purchase->BuyButton()) && purchase->OnGamepadOwnerButton(button, mode);
    };
    return std::ranges::any_of(purchases, handles) || Box::OnGamepadButton(button, mode);
}

bool ItemDisplay::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Stops at the first part that handles the stick, so two parts do not react to the same
    // movement.
    return std::ranges::any_of(
        purchases, [&](const auto& purchase) { return purchase->OnGamepadOwnerAxis(axis, mode, stick); });
}

}
