/*
 * Chooses and shows the pictures of one shop item: a single graphic, a chest, a three-part offer,
 * or the highlights of a pack in front of fans of its contents. Init clears the old state and
 * picks by item type; the Show methods put pooled graphics into one slot per style and mark one as
 * main. Children added later lie in front, so the order of calls is the drawing order. Once main
 * is loaded and a width is set, TryFindColors places the pictures and reports colours through
 * OnColorFound. Clear gives back what was borrowed.
 */
#include "game/dialogs/shop3/graphics/graphic_display.h"

#include "base/log.h"
#include "base/singleton.h"
#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/display/text/color_palette.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/features/promotion_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/graphics/familiar_arc_graphic_display.h"
#include "game/dialogs/shop3/graphics/hero_chest_arc_graphic_display.h"
#include "game/dialogs/shop3/graphics/item_arc_graphic_display.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

bool IsGolden(const ChestLootDetails& loot)
{
    return loot.CardShininess == Shininess::Gold;
}

// An offer that names no kind of chest means gold ones.
std::int32_t ChestIDOf(const ChestLootDetails& loot)
{
    return loot.AddChestID > 0 ? loot.AddChestID : ChestTypeDef::GOLD_CHEST_ID;
}

// Null for an empty list; callers pass it on and test it later.
ChestLootDetails* First(const std::vector<ChestLootDetails*>& loots)
{
    return loots.empty() ? nullptr : loots.front();
}

// Colours of a graphic are found once.
struct Palettes : base::Object, base::Singleton<Palettes> {
    // Shared by all graphic displays. A new id starts with an empty reference, which TryFindColors
    // fills.
    Dictionary<std::int32_t, Ref<engine::ColorPalette>> OfGraphics; // by id
};

// Null if either the card's loot or its hero is unknown, so callers must test the result.
HeroDef* HeroOfCard(const ChestLootDetails& card)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const LootDef* const loot = definitions.GetLootDefByID(card.AddLootID);
    return loot ? definitions.GetHeroDefByID(loot->HeroID) : nullptr;
}

}

GraphicDisplay::GraphicDisplay()
{
    // The pictures are decoration and take no pointer input, neither themselves nor through their
    // children.
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void GraphicDisplay::Init(const ShopDisplayItemDef& display)
{
    Clear();
    if (!display.Item)
        return;
    // Kept as a pointer and read again when the colours are found, so the definition must live
    // until Clear or the next Init.
    shown = &display;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const ShopItemDef& item = *display.Item;
    const bool large = display.SizeStyle == "tall";
    if (item.Type == "chest") {
        if (const ChestTypeDef* const type = definitions.GetChestTypeDefByID(item.TypeID))
            ShowChest(*type, display.IsGemsOnly);
    } else if (item.Type == "premium" || item.Type == "flash_sale") {
        // A graphic set for the offer itself wins over one composed from the contents of the pack.
        if (item.GraphicID >= 1)
            ShowGraphic(item.GraphicID, "generic", Part::Main);
        else if (!item.UserItems.empty())
            ShowPack(*item.UserItems.front());
    } else if (item.Type == "user_offer") {
        ShowUserOffer(item.GraphicIDs);
    } else {
        // The portrait style wins over the tall size: a tall item with that style still shows its
        // portrait.
        const std::int32_t graphic = display.GraphicStyle == "portrait" ? item.PortraitGraphicID
            : large                                                     ? item.LargeGraphicID()
                                                                        : item.GraphicID;
        ShowGraphic(graphic, display.GraphicStyle, Part::Main);
    }
    // Without a main picture there is no load to wait for, so the lack of colours is reported at
    // once. This happens for a graphic id of 0, or for a user offer with two ids.
    if (!main) {
        colorsFound = true;
        OnColorFound(nullptr);
    }
}

void GraphicDisplay::ShowChest(const ChestTypeDef& type, bool gemsOnly)
{
    // The hero is added first as a companion, so the chest, which is the main picture, stands in
    // front of it.
    if (type.IsHeroChest())
        if (const HeroDef* const owner = OstvarsGameDataSet::Instance().GetHeroDefByID(type.Heroes.front()))
            ShowGraphic(owner->GraphicLarge(), "hero", Part::Companion);
    // A display for gems only ignores the promotion, and so shows no golden card.
    const PromotionDef* const promotion = gemsOnly ? nullptr : type.ActivePromotion();
    if (promotion && std::ranges::any_of(promotion->PromoLoot, [](const auto& loot) { return IsGolden(*loot); }))
        ShowCard(ChestCardDef::GoldenDef());
    ShowGraphic(type.StoreGraphicID, "chest", Part::Main);
}

// --- Single pictures

Ref<engine::Drawable>& GraphicDisplay::SlotOf(std::string_view style)
{
    // Styles not named here, such as "portrait" or "tikkor_core", share the generic slot. The
    // result is a reference, so that the caller can fill the slot itself.
    return style == "chest"                           ? chest
        : style == "hero" || style == "card_and_hero" ? hero
        : style == "familiar"                         ? familiar
        : style == "click_skin"                       ? clickSkin
                                                      : generic;
}

void GraphicDisplay::ShowGraphic(std::int32_t id, std::string_view style, Part part)
{
    if (id <= 0)
        return;
    Ref<engine::Drawable>& slot = SlotOf(style);
    // A filled slot keeps its picture: a second call with the same style ignores the new id and
    // just adds the old picture again.
    if (!slot) {
        slot = GetPoolDrawableByGraphicID(id);
        // Chest and generic pictures stay as the pool gives them; the others start their animation
        // from the first frame.
        if (&slot != &chest && &slot != &generic) {
            slot->UseRealTime = true;
            slot->gotoAndPlay(0);
        }
    }
    // The pedestal is added before the familiar, so that the familiar stands on top of it.
    if (&slot == &familiar) {
        if (!pedestal)
            pedestal = GetPoolDrawableByGraphicID(UIConstants::FamiliarPedestalGraphicID);
        addChild(pedestal);
    }
    // The card goes in before the picture in the slot, so the hero covers it and not the other way
    // round.
    if (style == "card_and_hero" && shown->Item->GetChestCardDef())
        ShowCard(*shown->Item->GetChestCardDef());
    addChild(slot);
    // Each path through Init marks at most one picture as main. Clear relies on that, as it
    // removes the handler from this one alone.
    if (part == Part::Main) {
        main = slot;
        mainStyle = style;
        main->OnGraphicReady.Add(Bind<&GraphicDisplay::TryFindColors>(this));
    }
}

void GraphicDisplay::ShowUserOffer(std::span<const std::int32_t> ids)
{
    // The drawing order below uses the indexes 0 to 2. With another count nothing is shown, main
    // stays null, and Init reports that there are no colours.
    if (ids.size() != 3) {
        base::Log::Error("GraphicDisplay: User offer does not specify exactly 3 graphic IDs!");
        return;
    }
    for (const std::int32_t id : ids)
        offer.push_back(GetPoolDrawableByGraphicID(id));
    // The first picture is added last: it lies in front of the other two, and its colours are the
    // ones that count.
    for (const std::size_t next : {1, 2, 0})
        addChild(offer[next]);
    main = offer.front();
    mainStyle = "user_offer";
    main->OnGraphicReady.Add(Bind<&GraphicDisplay::TryFindColors>(this));
}

void GraphicDisplay::ShowCard(ChestCardDef& shownCard)
{
    ChestCard& floating = card.ShowOn(*this);
    const bool hasFace = !shownCard.CardName.empty(); // one that stands for any golden card has none
    floating.Init(Game::Instance().ActiveValdrunsInstance()->Controller(), shownCard, hasFace);
    floating.StartFloat(1);
}

// --- Packs

void GraphicDisplay::ShowPack(const PremiumItemDef& pack)
{
    // Sorts the loot into a fan of small items, fans of heroes and familiars, and up to four
    // highlights. Golden cards and gold chests change which hero and which chest are highlighted,
    // so those are settled before anything but the item fan is shown.
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    Loots cards = pack.GetTypeLoot(LootType::Loot), golden;
    std::ranges::copy_if(cards, std::back_inserter(golden), [](const auto* loot) { return IsGolden(*loot); });
    // A single golden card floats on its own and leaves the item fan. Two or more stay in the fan
    // with the other cards.
    const bool oneGolden = golden.size() == 1;
    if (oneGolden)
        std::erase(cards, golden.front());

    Loots items;
    const auto append = [&items](const Loots& more) { items.insert(items.end(), more.begin(), more.end()); };
    const Loots chests = pack.GetTypeLoot(LootType::Chest);
    append(chests);
    for (const LootType type : {LootType::Buff, LootType::TimeGatePiece, LootType::TikkorCraftPiece, LootType::Gem})
        append(pack.GetTypeLoot(type));
    append(cards);
    append(pack.GetTypeLoot(LootType::Feat));
    // Counted without the single golden card: six cards of which one is golden leave five, which
    // is not above the limit.
    constexpr std::size_t mostSingleCards = 5;
    if (!items.empty())
        itemFan.ShowOn(*this).Init(items, cards.size() > mostSingleCards);

    Loots heroes = pack.GetTypeLoot(LootType::Hero);
    const Loots skins = pack.GetTypeLoot(LootType::Skin);
    const Loots familiars = pack.GetTypeLoot(LootType::Familiar);
    const Loots familiarSkins = pack.GetTypeLoot(LootType::FamiliarSkin);
    // A lone golden card takes the place of the pack's hero here; the hero of the card may be put
    // in below.
    ChestLootDetails* shownHero = oneGolden ? nullptr : First(heroes);
    ChestLootDetails* const skin = First(skins);
    const HeroDef* owner = shownHero ? definitions.GetHeroDefByID(shownHero->AddHeroID) : nullptr;
    // The hero who wears the skin becomes the owner, because the skin is highlighted in preference
    // to a hero.
    if (const HeroSkinDef* const def = skin ? definitions.GetHeroSkinDefByID(skin->AddSkinID) : nullptr)
        owner = definitions.GetHeroDefByID(def->HeroID);

    ChestLootDetails* shownChest = First(chests);
    // The size is tested first, so the chest is not null when its id is read. A chest without an
    // id counts as gold.
    const bool usualChest = chests.size() == 1 && ChestIDOf(*shownChest) == ChestTypeDef::GOLD_CHEST_ID;
    if (usualChest && oneGolden) {
        HeroDef* const ofCard = HeroOfCard(*golden.front());
        owner = ofCard; // or none: the chest stays
        if (ofCard)
            shownHero = ofCard->GetChestLootDetails();
    } else if (usualChest && golden.size() > 1) {
        // With several golden cards, their heroes replace the pack's own in the hero fan; cards
        // whose hero is unknown are left out.
        heroes.clear();
        for (const ChestLootDetails* const each : golden)
            if (HeroDef* const ofCard = HeroOfCard(*each))
                heroes.push_back(ofCard->GetChestLootDetails());
    }
    // An owner with a gold chest of their own is shown with that chest or with none. For a
    // GoldChestID of 50, a pack with the chests 12 and 50 highlights 50, and a pack with only 12
    // highlights no chest.
    if (shownChest && owner && owner->GoldChestID > 0) {
        const auto own
            = std::ranges::find(chests, owner->GoldChestID, [](const auto* loot) { return ChestIDOf(*loot); });
        shownChest = own == chests.end() ? nullptr : *own;
    }

    Loots highlights;
    // The featured hero is a fallback, used only if there is no skin or hero to highlight and the
    // display asks for one.
    if (!skin && !shownHero && shown->AlwaysShowHeroGraphic && pack.FeaturedHeroID > 0)
        if (HeroDef* const featured = definitions.GetHeroDefByID(pack.FeaturedHeroID))
            shownHero = featured->GetChestLootDetails();
    // Ordered by importance: the first one that exists becomes the main picture. A skin goes
    // before a hero, and a familiar's skin before a familiar.
    for (ChestLootDetails* const next :
        {skin ? skin : shownHero, familiarSkins.empty() ? First(familiars) : First(familiarSkins),
            First(pack.GetTypeLoot(LootType::TikkorCore)), shownChest})
        if (next)
            highlights.push_back(next);

    ShowHeroFan(heroes, skins, chests);
    ShowFamiliarFan(familiars, familiarSkins, First(familiars), First(familiarSkins));
    if (oneGolden)
        ShowCard(ChestCardDef::GoldenDef());
    // Runs backwards so that the main picture is added last and lies in front. A skin, a familiar
    // and a chest are added as chest, familiar, skin, all of them over the fans and the golden
    // card.
    for (std::size_t i = highlights.size(); i-- > 0;)
        ShowLoot(*highlights[i], i == 0 ? Part::Main : Part::Companion);
}

void GraphicDisplay::ShowLoot(ChestLootDetails& loot, Part part)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const bool large = shown->SizeStyle == "tall";
    switch (loot.Type) {
    case LootType::Hero:
        if (const HeroDef* const def = definitions.GetHeroDefByID(loot.AddHeroID))
            ShowGraphic(large ? def->GraphicXL() : def->GraphicLarge(), "hero", part);
        break;
    case LootType::Skin:
        if (const HeroSkinDef* const def = definitions.GetHeroSkinDefByID(loot.AddSkinID))
            ShowGraphic(large ? def->XLGraphicID() : def->LargeGraphicID(), "hero", part);
        break;
    case LootType::Familiar:
    case LootType::FamiliarSkin:
        ShowGraphic(FamiliarArcGraphicDisplay::GraphicOf(loot), "familiar", part);
        break;
    case LootType::TikkorCore:
        ShowGraphic(loot.CardGraphic, "tikkor_core", part);
        break;
    // An unknown chest shows neither picture nor count. The label is added after the chest so that
    // it stays readable on top of it; an amount of 3 reads "x3".
    case LootType::Chest: {
        const ChestTypeDef* const type = definitions.GetChestTypeDefByID(ChestIDOf(loot));
        if (!type)
            break;
        ShowGraphic(type->StoreGraphicID, "chest", part);
        if (!chestCount)
            chestCount = engine::ScalingText::Pool().GetNextObject();
        chestCount->SetOutline();
        chestCount->SetText(base::Concat("x", loot.AddChestAmount), ChestCountFont);
        addChild(chestCount);
        break;
    }
    default:
        break;
    }
}

void GraphicDisplay::ShowHeroFan(Loots heroes, const Loots& skins, const Loots& chests)
{
    // One hero and one skin at most are left to the highlights. `heroes` is a copy, since the
    // skins are merged into it below.
    if (heroes.size() <= 1 && skins.size() <= 1)
        return;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // A skin replaces the hero who wears it: the heroes A and B with a skin of A become B and the
    // skin of A, so nobody appears twice.
    for (ChestLootDetails* const skin : skins) {
        if (const HeroSkinDef* const def = definitions.GetHeroSkinDefByID(skin->AddSkinID))
            std::erase_if(heroes, [def](const ChestLootDetails* loot) { return loot->AddHeroID == def->HeroID; });
        heroes.push_back(skin);
    }
    // Runs parallel to `heroes`: each entry gets its chest at the same index, or null if none
    // fits, so no entry may be skipped.
    Loots ownChests;
    for (const ChestLootDetails* const loot : heroes) {
        const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(loot->AddSkinID);
        const HeroDef* const def = definitions.GetHeroDefByID(loot->AddHeroID > 0 ? loot->AddHeroID
                : skin                                                            ? skin->HeroID
                                                                                  : 0);
        constexpr std::int32_t familyChest = 37;
        ChestLootDetails* own = nullptr;
        // In order of preference; the first chest found stays, because `!own` refuses later ones.
        // A hero whose GoldChestID of 50 isn't in the pack gets chest 37 if that is there, and
        // otherwise a gold one. An id of 0 is passed over.
        for (const std::int32_t wanted : {def ? def->GoldChestID : 0, familyChest, ChestTypeDef::GOLD_CHEST_ID})
            if (const auto found = std::ranges::find(chests, wanted, [](const auto* loot) { return ChestIDOf(*loot); });
                !own && wanted > 0 && found != chests.end())
                own = *found;
        ownChests.push_back(own);
    }
    heroFan.ShowOn(*this).Init(heroes, ownChests);
}

void GraphicDisplay::ShowFamiliarFan(
    Loots familiars, const Loots& skins, const ChestLootDetails* shownFamiliar, const ChestLootDetails* shownSkin)
{
    if (familiars.size() <= 1 && skins.size() <= 1)
        return;
    // As with the heroes, a skin takes the place of the familiar who wears it.
    for (ChestLootDetails* const skin : skins) {
        const std::int32_t wearer = FamiliarArcGraphicDisplay::FamiliarOf(*skin);
        std::erase_if(familiars, [wearer](const ChestLootDetails* loot) { return loot->AddFamiliarID == wearer; });
        familiars.push_back(skin);
    }
    // A small fan leaves out what may already stand in front as a highlight: of three familiars
    // without skins, the first is highlighted and two remain here. Five stay complete. A null
    // pointer removes nothing.
    if (familiars.size() <= FamiliarArcGraphicDisplay::MostBesideMainGraphic) {
        std::erase(familiars, shownFamiliar);
        std::erase(familiars, shownSkin);
    }
    familiarFan.ShowOn(*this).Init(familiars);
}

// --- Colours, end

void GraphicDisplay::TryFindColors()
{
    // The picture may load before or after the width is set. A call that comes too early changes
    // nothing, so a later one can still do the work.
    if (colorsFound || !main || !main->Loaded() || width <= 0)
        return;
    // Set before the callback runs, so that a call back into this method returns at once and
    // colours are reported only once.
    colorsFound = true;
    Place(scale * zoom); // the graphic's size is known now
    // An item with a background colour of its own needs no search, and null tells the listener so.
    if (shown->BackgroundColor()) {
        OnColorFound(nullptr);
        return;
    }
    // A reference into the shared cache: a palette made here is stored for the next display with
    // the same graphic.
    Ref<engine::ColorPalette>& palette = Palettes::Instance().OfGraphics[main->GraphicID()];
    if (!palette) {
        palette = New<engine::ColorPalette>();
        palette->FindColors(*main, 0.1f, 2);
    }
    OnColorFound(palette);
}

void GraphicDisplay::Clear()
{
    // Must happen while main is still known. Otherwise the graphic would go back to the pool with
    // a handler that leads to this display.
    if (main)
        main->OnGraphicReady.Remove(Bind<&GraphicDisplay::TryFindColors>(this));
    // Only dropped, not returned: main is a second reference to a picture in a slot or in the
    // offer, which is given back below.
    main = nullptr;
    mainStyle.clear();
    itemFan.Return();
    heroFan.Return();
    familiarFan.Return();
    card.Return();
    // Empties the slot before the picture goes back, and skips slots that are already empty, so
    // Clear can be called repeatedly.
    const auto giveBack = [](Ref<engine::Drawable>& picture) {
        if (const Ref<engine::Drawable> returned = std::exchange(picture, nullptr)) {
            returned->RemoveFromParent();
            ReturnPoolDrawableByGraphicID(returned);
        }
    };
    for (Ref<engine::Drawable>* const picture : {&chest, &hero, &familiar, &clickSkin, &generic, &pedestal})
        giveBack(*picture);
    std::ranges::for_each(offer, giveBack);
    offer.clear();
    if (const Ref<engine::ScalingText> returned = std::exchange(chestCount, nullptr)) {
        returned->RemoveFromParent();
        returned->Clear();
        engine::ScalingText::Pool().ReturnObject(returned);
    }
    shown = nullptr;
    colorsFound = false;
    // A width of 0 makes TryFindColors wait until the next item has been given its size.
    width = height = 0;
    scale = zoom = 1;
}

}
