/*
 * Builds the picture of what a shop item brings, out of parts that wait hidden or transparent
 * until a call fills and reveals them. For packs and loot, Init notes the shown item, picks one
 * kind of picture for each loot entry and, offers aside, ends with the banners and corner parts.
 * Since calls add up, Clear must come between two items, or parts of the first stay in view. Chest
 * piles and cards are shared by several of these paths. A slow tween swells and shrinks the ground
 * until Clear stops it.
 */
#include "game/dialogs/shop3/view_display.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/cost.h"
#include "game/defs/features/promotion_def.h"
#include "game/defs/features/user_offer_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop/shop2_chest_drop_display.h"
#include "game/dialogs/shop3/currency_display.h"
#include "game/dialogs/shop3/decor/add_chests_display.h"
#include "game/dialogs/shop3/decor/available_packs_display.h"
#include "game/dialogs/shop3/decor/corner_display.h"
#include "game/dialogs/shop3/decor/event_display.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/decor/limited_time_display.h"
#include "game/dialogs/shop3/decor/more_chests_display.h"
#include "game/dialogs/shop3/decor/percent_off_display.h"
#include "game/dialogs/shop3/decor/shiny_display.h"
#include "game/dialogs/shop3/decor/spotlight_display.h"
#include "game/dialogs/shop3/graphics/familiar_arc_graphic_display.h"
#include "game/dialogs/shop3/graphics/hero_skin_view_display.h"
#include "game/dialogs/shop3/season_pass_display.h"
#include "game/dialogs/shop3/wild_offer_display.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/user_sale_handler.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Sizes both piles and added, which are used with the same index, and is also the divisor that
// spreads an offer's chests over the piles.
constexpr std::size_t mostPiles = 3;
// The two ends of the ground's scale. Breathe tells them apart by comparing with 1, so one must
// stay below 1 and the other above.
constexpr float leastBreath = 0.8f, mostBreath = 1.2f;

// Parts are drawn in the order in which they are added, so the order of these calls in the
// constructor is also the order from back to front.
template <class T>
Ref<T> AddHidden(engine::Drawable& to)
{
    const auto part = New<T>();
    part->SetVisible(false);
    to.addChild(part);
    return part;
}

OstvarsGameController* Controller()
{
    return Game::Instance().ActiveValdrunsInstance()->Controller();
}

// Picks the size of the pile from the number of gems: 4 below 21000, 12 up to 43999, 26 up to
// 119999 and 48 from 120000. The tests run from the top down, except that the lowest range is
// split off last.
std::int32_t CorruptedGemPile(std::int32_t gems)
{
    return gems > 119999 ? 48 : gems > 43999 ? 26 : gems < 21000 ? 4 : 12;
}

}

ViewDisplay::ViewDisplay() : ground(New<engine::Drawable>("Shop2BubbleBack"))
{
    addChild(ground);
    ground->SetAlpha(0.5f);
    ground->SetVisible(false);
    for (std::size_t i = 0; i < mostPiles; ++i)
        piles.push_back(AddHidden<Shop2ChestDropDisplay>(*this));
    cardRow = New<engine::Drawable>();
    addChild(cardRow);
    shinyCards = AddHidden<ShinyDisplay>(*cardRow);
    bigCard = AddHidden<ChestCard>(*this); // behind a hero of the same pack
    pedestal = AddHidden<engine::Drawable>(*this);
    familiar = AddHidden<engine::Drawable>(*this);
    // Called once before the hero is added and once after, which puts one system behind the hero
    // and one in front.
    AddSparks();
    hero = AddHidden<engine::Drawable>(*this);
    AddSparks();
    familiar->UseRealTime = hero->UseRealTime = true;
    // The graphic may arrive after ShowHero has returned. HeroLoaded is therefore called from both
    // places, and starts the sparks once the hero is both visible and loaded.
    hero->OnGraphicLoaded.Add(Bind<&ViewDisplay::HeroLoaded>(this));
    skin = AddHidden<HeroSkinViewDisplay>(*this);
    seasonPass = AddHidden<SeasonPassDisplay>(*this);
    wildOffer = AddHidden<WildOfferDisplay>(*this);
    limitedTime = AddHidden<LimitedTimeDisplay>(*this);
    // The countdown takes itself off the picture when it ends, without waiting for the next Clear.
    limitedTime->OnOver = Bind(limitedTime.Get(), [part = limitedTime.Get()] { part->SetVisible(false); });
    message = AddHidden<BannerDisplay>(*this);
    percentOff = AddHidden<BannerDisplay>(*this);
    moreChests = AddHidden<MoreChestsDisplay>(*this);
    nextEvent = AddHidden<EventDisplay>(*this);
    spotlight = AddHidden<SpotlightDisplay>(*this);
    cornerGraphic = AddHidden<CornerDisplay>(*this);
    corruptedGems = AddHidden<ShopCurrencyDisplay>(*this);
    morePacks = AddHidden<AvailablePacksDisplay>(*this);
    morePacks->OnPackSelected = Bind(this, [this](std::string_view key) { OnViewItem(key); });
    for (std::size_t i = 0; i < mostPiles; ++i) {
        added.push_back(New<AddChestsDisplay>());
        // These texts are kept transparent instead of invisible. Purchased starts them and Clear
        // stops them, with no change of visibility in either.
        added.back()->SetAlpha(0);
        addChild(added.back());
    }
}

void ViewDisplay::AddSparks()
{
    const Ref<ParticleSystem> system = New<ParticleSystem>();
    sparks.push_back(system);
    addChild(&system->ParticleLayer());
    addChild(system);
    system->SetParticleGraphic("GlowCircle20");
    system->UseRealTime = true;
    system->RemoveDrawablesWhenDone = false;
    system->InitialVelocity = {-60, 0};
    system->VelocityJitter = {40, 40};
    system->SetBaseScale(0.6f);
    system->ScaleJitter = 0.2f;
    system->SpawnRate = 1;
    system->OverrideParticleChanceOfSpawning = 1; // there are few enough
    system->SetTimeToLive(4);
    // Pairs of alpha and position: the glow rises from 0 to 0.8 at 0.1, holds until 0.5 and fades
    // to 0 at 1, so that particles neither pop in nor vanish at once.
    for (const auto& [alpha, at] : {std::pair(0.f, 0.f), {0.8f, 0.1f}, {0.8f, 0.5f}, {0.f, 1.f}})
        system->AlphaLerp.Add(alpha, at);
}

// --- Display

void ViewDisplay::Init(ShopDisplayItemDef& display, PremiumItemDef& pack)
{
    // The entries share one picture, so a pack with a hero and chests shows both. A pack without
    // loot changes nothing, not even the ground.
    for (const Ref<ChestLootDetails>& loot : pack.Loot)
        Init(*loot, display, &pack);
}

// Shows one loot entry. The tests below run in order and the first that fits decides, so an entry
// that has both chests and a hero is drawn as chests.
void ViewDisplay::Init(ChestLootDetails& loot, ShopDisplayItemDef& display, PremiumItemDef* pack)
{
    // The helpers called from here read the item through this pointer, so it has to be set before
    // them.
    shown = &display;
    ground->SetVisible(true);
    const ShopItemDef& item = *display.Item;
    // An offer's pack leaves early and reaches neither the breath nor ShowCorners. Its buff
    // entries become cards; the first other entry draws the whole offer.
    if (pack && item.OfferDef) {
        if (loot.AddBuffAmount >= 1)
            AddCard(loot);
        else
            ShowOffer(*item.OfferDef, *pack);
        return;
    }
    // A pack calls this once for each loot entry. Without the test, every further entry would
    // restart the tween and make the ground jump.
    if (!breath.Active())
        Breathe(mostBreath);
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (loot.AddActiveBuffAmount > 0) {
        AddCard(loot);
    } else if (loot.AddChestAmount > 0) {
        ShowChests(loot, pack);
    } else if (loot.AddFamiliarSkinAmount >= 1 && loot.AddFamiliarSkinID < 1 && item.Type == "familiar_skin") {
        const FamiliarSkinDef* const def = definitions.GetFamiliarSkinDefByID(item.TypeID);
        ShowFamiliar(def ? def->XLGraphicID() : 0);
    } else if (loot.AddFamiliarAmount >= 1 || loot.AddFamiliarSkinAmount >= 1) {
        ShowFamiliar(FamiliarArcGraphicDisplay::GraphicOf(loot));
    } else if (loot.AddHeroAmount >= 1) {
        ShowHero(loot);
    } else if (loot.AddSkinAmount >= 1) {
        // The loot's own ID goes first. With AddSkinID 0, an item of type "skin" and TypeID 57
        // gives skin 57, while a "premium" item looks up 0, as its TypeID is the ID of a pack.
        HeroSkinDef* const def
            = definitions.GetHeroSkinDefByID(loot.AddSkinID >= 1 || item.Type != "skin" ? loot.AddSkinID : item.TypeID);
        if (def)
            skin->Init(*def);
        skin->SetVisible(def != nullptr);
    } else if (loot.AddCorruptedGems >= 1) {
        // Gems borrow the first chest pile, with a gem graphic in place of a chest type.
        piles.front()->InitWithGenericGraphic(
            UIConstants::CorruptedGemIconGraphicID, CorruptedGemPile(loot.AddCorruptedGems));
        piles.front()->SetVisible(true);
    } else if (loot.UnlockSeasonPass || loot.UnlockSeasonPassPlus) {
        seasonPass->Init(UserData::Instance().SeasonsHandler().ActiveSeasonID);
        seasonPass->SetVisible(true);
    } else {
        // Whatever none of the tests above recognised is left to a single large card.
        bigCard->Init(Controller(), loot, true);
        if (loot.AddLootAmount > 0)
            bigCard->ShowEquippedHero();
        bigCard->SetVisible(true);
    }
    ShowCorners(pack);
}

void ViewDisplay::ShowOffer(UserOfferDef& offer, const PremiumItemDef& pack)
{
    // Init comes here for each entry of the pack that is no buff, but the offer is drawn as a
    // whole from its def. The flag lets the first call through and stays set until Clear.
    if (std::exchange(showsOffer, true))
        return; // another part of the same pack is shown
    const std::vector<ChestTypeDef*> chests = offer.Chests();
    for (std::size_t i = 0; i < std::min(mostPiles, chests.size()); ++i) {
        // The count is split by three in whole numbers, however many chest types there are: 16
        // chests give 5 to a pile.
        piles[i]->InitWithChestType(chests[i]->ID, pack.GetOfferChestCount() / std::int32_t(mostPiles));
        piles[i]->SetVisible(true);
    }
    shinyCards->Init(pack.GetOfferShinyCount());
    shinyCards->SetVisible(pack.GetOfferShinyCount() > 0);
    if (offer.Loot && (offer.Loot->AddLootAmount > 0 || offer.Loot->AddBuffID > 0))
        AddCard(*offer.Loot);
    // The offer's buff comes as a def and not as loot, so a card is made up for it. It is left out
    // when IsPreviouslyPurchased is set.
    if (offer.Buff && !offer.IsPreviouslyPurchased) {
        const auto card = New<ChestCardDef>();
        card->CardName = offer.Buff->Name;
        card->CardDescription = offer.Buff->Description;
        card->CardGraphic = offer.Buff->Graphic;
        card->CardRarity = Rarity::Epic;
        AddCard(*card);
    }
}

// Finds the chest type, then adds shiny cards, the promotion's extra loot and a sale's bonus
// before it fills the first pile.
void ViewDisplay::ShowChests(const ChestLootDetails& loot, const PremiumItemDef* pack)
{
    const ShopItemDef& item = *shown->Item;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // A chest ID in the loot wins. If it is 0, the item decides: a chest item names its own type,
    // a pack means the gold chest, and a hero item means that hero's gold chest. For an unknown
    // hero the ID stays 0.
    std::int32_t id = loot.AddChestID;
    if (id == 0 && item.Type == "chest")
        id = item.TypeID;
    else if (id == 0 && item.Type == "premium")
        id = ChestTypeDef::GOLD_CHEST_ID;
    else if (const HeroDef* const owner
        = id == 0 && item.Type == "hero" ? definitions.GetHeroDefByID(item.TypeID) : nullptr)
        id = owner->GoldChestID;
    if (loot.AddChestShinyAmount > 0) { // or other chests of the pack may have brought some
        shinyCards->Init(loot.AddChestShinyAmount);
        shinyCards->SetVisible(true);
    }
    const ChestTypeDef* const type = definitions.GetChestTypeDefByID(id);
    // The promotion's loot is added where the item itself, and not the loot, determined the chest.
    // Packs are left out, as are entries that name their chest.
    const bool bringsPromotion = loot.AddChestID == 0 && (item.Type == "chest" || item.Type == "hero");
    if (const PromotionDef* const promotion = type && bringsPromotion ? type->ActivePromotion() : nullptr)
        for (const Ref<ChestLootDetails>& extra : promotion->PromoLoot)
            AddCard(*extra);
    std::int32_t bonus = 0, bonusBanner = 0;
    const std::vector<Ref<Sale>>& sales = UserData::Instance().SaleHandler().Sales();
    // The first sale that fits is taken. With an unknown chest type the test fails for all sales,
    // so the search ends without one.
    const auto sale = std::ranges::find_if(
        sales, [type](const Ref<Sale>& one) { return type && one->AppliesToChestTypeDef(*type); });
    if (item.Type == "chest" && sale != sales.end()) {
        // Outside a pack, 0 stands for the pack's ID.
        bonus = (*sale)->GetBonusChests(pack ? pack->ID : 0);
        bonusBanner = (*sale)->BannerGraphic;
        moreChests->Init(**sale);
        moreChests->SetVisible(true);
    }
    piles.front()->InitWithChestType(id, loot.AddChestAmount, bonus, bonusBanner);
    piles.front()->SetVisible(true);
}

void ViewDisplay::ShowFamiliar(std::int32_t graphicID)
{
    if (graphicID <= 0)
        return;
    pedestal->LoadFromGraphicID(UIConstants::FamiliarPedestalGraphicID);
    familiar->LoadFromGraphicID(graphicID);
    familiar->gotoAndPlay(0);
    pedestal->SetVisible(true);
    familiar->SetVisible(true);
}

void ViewDisplay::ShowHero(const ChestLootDetails& loot)
{
    // As with skins, the loot's ID goes first, and the item's TypeID counts only if the item is a
    // hero.
    const std::int32_t id = loot.AddHeroID > 0 ? loot.AddHeroID : shown->Item->Type == "hero" ? shown->Item->TypeID : 0;
    const HeroDef* const def = OstvarsGameDataSet::Instance().GetHeroDefByID(id);
    if (!def)
        return;
    // Clear hides the hero but keeps the graphic, so the same hero in the next pack continues the
    // walk instead of starting over from frame 0.
    if (hero->GraphicID() != def->GraphicXL()) { // walks on from pack to pack
        hero->LoadFromGraphicID(def->GraphicXL());
        hero->SetSequence(def->AnimationFrames.Walk());
        hero->gotoAndPlay(0);
    }
    hero->SetVisible(true);
    // When the graphic was kept, no new load is started here that could report back, so the sparks
    // are started directly. If it is still loading, this does nothing and the callback does it
    // later.
    HeroLoaded();
    const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(def->GoldChestID);
    if (chest && chest->EventLogoGraphicID > 0 && def->AvailableInNextEvent) {
        nextEvent->Init(chest->EventLogoGraphicID, def->TimeToEvent);
        nextEvent->SetVisible(true);
    }
    if (!def->SpotlightURL.empty() && !engine::IsConsole()) {
        spotlight->Init(*def);
        spotlight->SetVisible(true);
    }
    if (shown->ShowMoreAvailableHeroPacks)
        ShowPacksWith(*def);
}

void ViewDisplay::HeroLoaded()
{
    if (hero->Visible() && hero->Loaded())
        for (const Ref<ParticleSystem>& system : sparks)
            system->Activate(nullptr);
}

// Collects the other packs that bring this hero. A pack counts if a loot entry names the hero by
// ID, it is not the one on view, it is not yet in the list and the shop has an item for its key.
void ViewDisplay::ShowPacksWith(const HeroDef& def)
{
    const ShopItemDef& item = *shown->Item;
    const auto brings
        = [&def](const Ref<ChestLootDetails>& loot) { return loot->AddHeroAmount >= 1 && loot->AddHeroID == def.ID; };
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    std::vector<std::int32_t> others;
    for (const ShopItemDef* const sold : shop.GetItems("premium"))
        for (const PremiumItemDef* const pack : sold->UserItems) {
            const bool isShown = item.Type == "premium" && item.TypeID == pack->ID;
            const bool isListed = std::ranges::find(others, pack->ID) != others.end(); // several items may sell it
            if (!isShown && !isListed && std::ranges::any_of(pack->Loot, brings)
                && shop.GetItem(pack->GetShopItemKey()))
                others.push_back(pack->ID);
        }
    // The test for emptiness has to come before the list is moved away in the next line.
    morePacks->SetVisible(!others.empty());
    morePacks->Init(std::move(others));
}

void ViewDisplay::AddCard(ChestCardDef& def)
{
    // Cards are reused. Clear sets cardCount to 0 but keeps the widgets, so after an item with
    // three cards, one with a single card fills cards[0] again and the other two stay hidden. A
    // new widget is made only when all are in use.
    if (cardCount == cards.size())
        cards.push_back(AddHidden<ChestCard>(*cardRow));
    ChestCard& card = *cards[cardCount++];
    card.Init(Controller(), def, true);
    card.ShowEquippedHero();
    card.SetVisible(true);
}

void ViewDisplay::InitWildOfferDisplay(ShopDisplayItemDef& display)
{
    // Without a user item there is nothing to draw, and the view stays as it was. Otherwise the
    // first one is shown, with the time left as its only extra.
    if (!display.Item || display.Item->UserItems.empty())
        return;
    shown = &display;
    ground->SetVisible(true);
    wildOffer->Init(*display.Item->UserItems.front());
    wildOffer->SetVisible(true);
    if (shown->ShowViewLimitedTime)
        ShowLimitedTime(display.Item->TimeRemaining);
}

void ViewDisplay::ShowLimitedTime(const engine::SimpleTimeRemaining& left)
{
    // A time that has run out leaves the part alone instead of hiding it, so hiding is up to Clear
    // and OnOver.
    if (!left.Active())
        return;
    limitedTime->Init(left);
    limitedTime->SetVisible(true);
}

// Adds the extras that depend on the item and on the flags of its display. It runs again for each
// loot entry of a pack and then sets the same parts once more.
void ViewDisplay::ShowCorners(const PremiumItemDef* pack)
{
    const ShopItemDef& item = *shown->Item;
    if (shown->ShowViewLimitedTime) {
        // Chooses among up to three times. If both the item's time and that of the soft cost run,
        // a pack shows the item's and anything else shows the soft cost's. If one runs, that one
        // is shown, and the expiry is used when neither does.
        const bool usual = item.TimeRemaining.Active() && (pack || !item.SoftCostTimeRemaining.Active());
        if (usual || item.SoftCostTimeRemaining.Active())
            ShowLimitedTime(usual ? item.TimeRemaining : item.SoftCostTimeRemaining);
        else if (item.Expiry.HasExpiry)
            ShowLimitedTime(item.Expiry.TimeRemaining);
    }
    if (shown->ShowViewCornerGraphic && item.CornerGraphicID > 0) {
        cornerGraphic->Init(item.CornerGraphicID);
        cornerGraphic->SetVisible(true);
    }
    // One price in corrupted gems among several is enough.
    if (std::ranges::any_of(item.Prices, [](const auto& cost) { return cost->Type == CostType::CorruptedGems; })) {
        corruptedGems->Init(CorruptedGemInfo::EventIndependent());
        corruptedGems->SetVisible(true);
    }
    if (shown->ShowMessage && !item.Message.empty()) {
        message->Init(item.Message, {}, {}, "Zhavarr20");
        message->SetVisible(true);
    }
    if (shown->ShowPercentOff && item.PercentOff > 0) {
        percentOff->Init(PercentOffDisplay::Text(item.PercentOff), UIConstants::Rgb(64, 160, 64),
            UIConstants::Rgb(255, 235, 4), "Zhavarr20");
        percentOff->SetVisible(true);
    }
}

// --- A purchase

void ViewDisplay::Purchased(ChestTypeDef* chest, std::int32_t amount)
{
    // With a chest given, the whole amount is written at the first pile. Without one, it is shared
    // among the visible piles by their own types: 15 chests on three piles put 5 at each. The
    // flash goes to all visible piles in both cases.
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const std::int32_t shownPiles = std::int32_t(std::ranges::count_if(piles, &Shop2ChestDropDisplay::Visible));
    for (std::size_t i = 0; i < piles.size(); ++i) {
        if (piles[i]->Visible())
            piles[i]->FlashChests(Bind<&Shop2ChestDropDisplay::DropChests>(piles[i]));
        const ChestTypeDef* const type
            = chest ? (i == 0 ? chest : nullptr) : definitions.GetChestTypeDefByID(piles[i]->ChestTypeID());
        if (!type || amount <= 0)
            continue;
        added[i]->Init(*type, chest ? amount : amount / shownPiles);
        // Uses the size and scale of the view and leaves 64 unscaled units of the width free: 736
        // of 800 at scale 1.
        added[i]->LayoutLine(size.x - 64 * scale, scale, 1, "center");
    }
}

// Returns the view to its empty state but keeps the widgets for reuse. A new part that an Init can
// reveal must be hidden here too, or it stays for the next item.
void ViewDisplay::Clear()
{
    breath.Stop();
    for (const Ref<Shop2ChestDropDisplay>& pile : piles) {
        pile->Clear();
        pile->SetVisible(false);
    }
    // Takes the parts that have a Clear of their own; the list after it holds those that are just
    // hidden.
    const auto clear = [](const auto&... parts) {
        (parts->Clear(), ...);
        (parts->SetVisible(false), ...);
    };
    clear(skin, seasonPass, wildOffer, shinyCards, limitedTime, message, percentOff, moreChests, nextEvent,
        cornerGraphic, corruptedGems);
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{ground, pedestal, familiar, hero, bigCard, spotlight, morePacks})
        part->SetVisible(false);
    bigCard->EndFloat();
    // Goes over all cards and not just the first cardCount, so none is left floating.
    for (const Ref<ChestCard>& card : cards) {
        card->EndFloat();
        card->SetVisible(false);
    }
    cardCount = 0;
    // Without this, ShowOffer would return at once for the next offer.
    showsOffer = false;
    for (const Ref<ParticleSystem>& system : sparks) {
        system->Deactivate();
        // Deactivating is followed by removal so that glows already in the air do not hang over
        // the next item.
        system->RemoveAllParticles();
    }
    for (const Ref<AddChestsDisplay>& text : added)
        text->Stop();
}

bool ViewDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Hidden parts are not asked. The list of packs goes first, and the skin gets the button only
    // if the list did not take it.
    return (morePacks->Visible() && morePacks->OnGamepadButton(button, mode))
        || (skin->Visible() && skin->OnGamepadButton(button, mode));
}

// --- The ground breathes

void ViewDisplay::Breathe(float to)
{
    // Each run starts at the opposite end from its target: towards 1.2 it begins at 0.8, and when
    // done it calls Breathe(0.8), which begins at 1.2. The scale thus never jumps, and this goes
    // on until Clear stops the tween.
    breath.UseRealTime = true;
    breath.Init(Bind(this,
                    [this](float now) {
                        groundScale = now;
                        ScaleGround();
                    }),
        engine::SimpleTween::QuadEaseInOut, to > 1 ? leastBreath : mostBreath, to,
        engine::Utils::GetRandom(16.f, 20.f));
    breath.OnFinish = Bind(this, [this, to] { Breathe(to > 1 ? leastBreath : mostBreath); });
}

void ViewDisplay::ScaleGround()
{
    // The factors 8 and 2 stretch the graphic into a flat ground. At a breath of 1.2 and scale 1
    // they give 9.6 across and 2.4 down.
    ground->SetScaleX(groundScale * scale * 8);
    ground->SetScaleY(groundScale * scale * 2);
}

}
