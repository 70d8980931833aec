/*
 * Draws the tile of one skin and decides what a click on it does. Init takes the skin, and Refresh
 * clears what was shown before; for a locked skin, ShowAvailability then goes through the ways to
 * get it. Each way may replace the price, the countdown and openLocked, so the order of the checks
 * decides which one the player sees. Layout comes last, as the texts determine the size of the
 * name box. A click reports an unlocked skin through OnSkinSelected and otherwise runs openLocked.
 */
#include "game/dialogs/hero/hero_skin_selector_item.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_skin_offer.h"
#include "game/dialogs/hero/random_skin_game_rule.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

namespace
{

// The cuts lie close to the middle, so nearly the whole circle goes into the corners and a
// stretched panel gets round ones.
constexpr Rect roundCuts{0.46f, 0.46f, 0.54f, 0.54f};
constexpr std::string_view font = "Verdana14";
constexpr float edge = 5, textInset = 8, currencySize = 30, strikeHeight = 4;
constexpr float feetAboveEnd = 40; // of the figure
constexpr float lockedAlpha = 0.5f;
constexpr float fadeSeconds = 0.15f;
constexpr float plainGrey = 0.2f, litGrey = 0.25f;
const Color yellow{1, 0.92156863f, 0.015686275f, 1};

// Must differ from LitAlpha on each platform, because LightTo divides by the difference.
float DimAlpha()
{
    return engine::IsConsole() ? 0.075f : 0.025f;
}

float LitAlpha()
{
    return engine::IsConsole() ? 0.125f : 0.05f;
}

Ref<engine::Drawable> AddNode(engine::Drawable& to)
{
    const auto node = New<engine::Drawable>();
    to.addChild(node);
    return node;
}

Ref<engine::Drawable> AddRound(engine::Drawable& to, std::string_view graphic)
{
    const Ref<engine::Drawable> panel = engine::AddPanel(to, graphic);
    panel->SetNineRect(roundCuts);
    return panel;
}

// Null without an active party; callers pass it on as it is.
OstvarsGameController* ActiveController()
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party ? party->Controller() : nullptr;
}

// A sale without a premium item contains no skin, and a loot entry with the right id still needs
// an amount above 0.
bool Contains(const FlashSale& sale, const HeroSkinDef& skin)
{
    return sale.PremiumItem && std::ranges::any_of(sale.PremiumItem->Loot, [&](const ChestLootDetails* loot) {
        return loot->AddSkinID == skin.ID && loot->AddSkinAmount > 0;
    });
}

}

Vector2 HeroSkinSelectorItem::FixedSize()
{
    using Settings = GameSettings;
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // A screen of 1280 by 720 gives 155 by 200, the default screen 180 by 230, with sizes between
    // them in proportion. They are rounded down to whole numbers. No tile is needed to ask, so the
    // selector can work out its columns first.
    return {std::floor(engine::Utils::MapFromToRange(screen.x, 1280, Settings::DefaultScreenWidth, 155, 180)),
        std::floor(engine::Utils::MapFromToRange(screen.y, 720, Settings::DefaultScreenHeight, 200, 230))};
}

// Members are built in the order of their declaration, whatever the order here, and the helpers
// add their part to the tile at once. Moving a declaration can therefore change what lies over
// what. countdown takes timeLeft, which must be declared before it.
HeroSkinSelectorItem::HeroSkinSelectorItem()
    : currentBorder(AddRound(*this, "FormationCircle")),
      currentLight(AddRound(*this, "circle_16")),
      light(AddRound(*this, "circle_16")),
      preview(AddNode(*this)),
      randomMark(AddNode(*this)),
      nameBox(AddRound(*this, "circle_16")),
      name(engine::AddLabel(*this, "", font, {.align = "center", .color = Color::White})),
      currency(engine::AddIcon(*this, "", {currencySize, currencySize})),
      price(engine::AddLabel(*this, "", font, {.color = Color::White})),
      strike(engine::AddBox(*this, {}, Color::FromHex(0xff0000))),
      salePrice(engine::AddLabel(*this, "", font, {.color = Color::White})),
      timeLeft(engine::AddLabel(*this, "", font, {.align = "center", .color = yellow})),
      countdown(*timeLeft),
      clickRegion(engine::AddBox(*this, {}, Color::Clear))
{
    currentBorder->SetTint(Color{0, 1, 0, 1});
    currentLight->SetAlpha(0.05f);
    light->SetAlpha(DimAlpha());
    preview->UseRealTime = true;
    preview->SetFlattenedAlpha(true);
    preview->OnGraphicReady.Add(Bind<&HeroSkinSelectorItem::GraphicReady>(this));
    nameBox->SetAlpha(0.8f);
    countdown.OnOver = Bind<&HeroSkinSelectorItem::OfferEnded>(this);
    timeLeft->SetAlpha(0.8f);
    // Only clickRegion answers the mouse, so the tile lights and dims as a whole and not at the
    // edge of each picture or text. A part that is added after this loop needs the same settings.
    for (Drawable* const part : GetAllChildren()) {
        part->SetMouseEnabled(part == clickRegion);
        part->SetMouseChildren(false);
    }
    engine::DrawableEventDispatcher& events = clickRegion->Events();
    events.MouseEnter.Add(Bind<&HeroSkinSelectorItem::Light>(this));
    events.MouseExit.Add(Bind<&HeroSkinSelectorItem::Dim>(this));
    events.MouseClick.Add(Bind<&HeroSkinSelectorItem::Clicked>(this));
}

// --- Display

void HeroSkinSelectorItem::Init(HeroSkinDef& shown, bool isWorn)
{
    skin = &shown;
    isCurrent = isWorn;
    SetName("skin " + skin->Name);
    // The tile may still be fading for its last skin; without the stop, that fade would overwrite
    // the alpha set next.
    fade.Stop();
    light->SetAlpha(DimAlpha());
    nameBox->SetTint(Color{plainGrey, plainGrey, plainGrey, 1});
    Refresh();
}

void HeroSkinSelectorItem::Refresh()
{
    currentBorder->SetVisible(isCurrent);
    currentLight->SetVisible(isCurrent);
    ShowSkin();
    engine::ChangeText(*name, skin->Name);
    // The ways below only show what they need, so anything left from the last state has to be
    // hidden first.
    for (Drawable* const part : std::initializer_list<Drawable*>{currency, price, strike, salePrice, timeLeft})
        part->SetVisible(false);
    // A countdown left running could still call OfferEnded for an offer that this tile no longer
    // shows.
    countdown.Stop();
    openLocked = nullptr;
    const bool isUnlocked = skin->IsSkinUnlocked();
    preview->SetAlpha(isUnlocked ? 1 : lockedAlpha);
    if (!isUnlocked)
        ShowAvailability();
    Layout();
}

void HeroSkinSelectorItem::ShowSkin()
{
    preview->LoadFromGraphicID(skin->BaseGraphicID());
    preview->SetGreyscale(skin->IsAnyRandomSkin());
    randomMark->SetVisible(skin->IsAnyRandomSkin());
    if (skin->IsAnyRandomSkin())
        randomMark->LoadFromGraphicID(RandomSkinGameRule::Instance().RandomSkinOverlayGraphicId);
}

// Starts at a random frame, so that the skins don't move in step.
void HeroSkinSelectorItem::GraphicReady()
{
    preview->gotoAndPlayByPercentOfSequence(engine::Utils::RandomFloat());
}

// Later ways stand over earlier ones.
void HeroSkinSelectorItem::ShowAvailability()
{
    const Json& offers = skin->Availabilities;
    UserData& user = UserData::Instance();
    const bool inFlashSales = offers.Has("in_flash_sales"_sym);
    // Gathers the reasons for a click to open the description instead of a shop: Wild Offers here,
    // and further down a locked patron, or a gem price while the hero isn't owned.
    bool isDescribed = inFlashSales;
    // If there is no such deal, ShowPack gets null and changes nothing.
    if (offers.Has("premium_item_id"_sym))
        ShowPack(user.PackageDealsHandler().GetDealByPremiumItem(SafeRead::Int(offers, "premium_item_id"_sym)));

    // A running sale that doesn't contain this skin is treated as none, so the tile then has the
    // general words instead of a price.
    FlashSale* const running = inFlashSales ? user.FlashSaleHandler().GetActiveFlashSale() : nullptr;
    FlashSale* const sale = running && Contains(*running, *skin) ? running : nullptr;
    if (inFlashSales)
        ShowPrice(sale ? sale->PremiumItem->DisplayCost() : game::Text("from_wild_offers"_sym, "From Wild Offers"));
    if (sale)
        ShowTime(sale->TimeLeft, game::Text("time_remaining"_sym, "Time Remaining") + ": $time",
            [](std::int32_t seconds) { return engine::Utils::FormatCountdown(float(seconds)); });

    PatronDef* lockedPatron = nullptr;
    if (PatronDef* const patron = user.PatronHandler().GetPatronByID(SafeRead::Int(offers, "patron_id"_sym))) {
        // An unlocked patron's item can be opened directly. A locked patron is only remembered,
        // for the description to name.
        if (patron->Unlocked())
            ShowPatronItem(*patron);
        else
            lockedPatron = patron;
    }
    const std::int32_t gems = skin->GemCost() > 0 ? skin->GemCost() : -1;
    const Hero* const hero = user.HeroHandler().GetHeroByID(skin->HeroID);
    const bool isOwned = hero && hero->Owned;
    // The gem price replaces any earlier price and time, whether or not the hero is owned; the
    // direct purchase is only for an owned hero.
    if (gems > 0) {
        countdown.Stop();
        timeLeft->SetVisible(false);
        ShowPrice(engine::Utils::FormatBigNumber(gems, false, 5), "Shop2GemIcon");
        // Refresh serves as done, so the tile is drawn anew after the answer, bought or not.
        if (isOwned)
            openLocked = Bind(this, [this] { OfferSkinForGems(*skin, Bind<&HeroSkinSelectorItem::Refresh>(this)); });
    }
    isDescribed |= lockedPatron || (gems > 0 && !isOwned);

    const auto adventures = SafeRead::ListDictStrObj(offers, "adventures"_sym);
    // Stands last and replaces a direct way set above. A skin with a gem price and an owned hero
    // goes straight to the purchase, but if it has an adventure too, the click opens the
    // description, which has its own gem button. Only the first adventure is passed on. The
    // captures are copies, and a Ref for the sale, because the click comes long after this method
    // has returned.
    if (!adventures.empty() || isDescribed)
        openLocked = Bind(this,
            [this, adventure = adventures.empty() ? Json() : *adventures.front(), gems, lockedPatron, inFlashSales,
                offer = Ref(sale)] {
                GameDialogs::Instance().ShowHeroSkinDescriptionDialog(
                    *skin, adventure, gems, lockedPatron, inFlashSales, offer);
            });
}

// Hides the crossed-out price and the currency as well, so whoever wants these must show them
// after this call.
void HeroSkinSelectorItem::ShowPrice(std::string_view text, std::string_view currencyIcon)
{
    price->SetVisible(true);
    engine::ChangeText(*price, text);
    strike->SetVisible(false);
    salePrice->SetVisible(false);
    currency->SetVisible(!currencyIcon.empty());
    if (!currencyIcon.empty())
        currency->SetGraphicByName(currencyIcon);
}

void HeroSkinSelectorItem::ShowTime(
    const engine::SimpleTimeRemaining& left, std::string_view pattern, Callback<std::string(std::int32_t)> format)
{
    timeLeft->SetVisible(true);
    // Set before Init, so that the countdown has its format from the start.
    countdown.Format = std::move(format);
    countdown.Init(left, pattern);
}

void HeroSkinSelectorItem::OfferEnded()
{
    // The sales end before Refresh, because Refresh asks for the deals and their prices again.
    UserData::Instance().PackageDealsHandler().EndSales(1);
    Refresh();
}

void HeroSkinSelectorItem::ShowPack(PremiumItemDef* pack)
{
    if (!pack)
        return;
    // In a sale the old cost stands here, to be struck through, and the present one goes to
    // salePrice; otherwise the present cost stands here alone.
    ShowPrice(pack->Sale() ? pack->DisplayBaseCost() : pack->DisplayCost());
    if (pack->Sale()) {
        strike->SetVisible(true);
        salePrice->SetVisible(true);
        engine::ChangeText(*salePrice, pack->DisplayCost());
        ShowTime(engine::SimpleTimeRemaining(pack->GetSaleTimeRemaining()), "$time", [](std::int32_t seconds) {
            // The middle argument turns true below one minute: for 59 seconds, but not for 60.
            return engine::Utils::FormatTime(seconds, seconds < engine::Utils::OneMinuteInSeconds, true);
        });
    }
    openLocked = Bind(this, [this, pack] {
        GoTo("go_to_the_shop"_sym, "Go to the shop", Bind(pack, [pack] {
            GameDialogs::Instance().ShowPackInShopDialog("hero_skin_dialog_premium_item", ActiveController(), pack);
        }));
    });
}

void HeroSkinSelectorItem::ShowPatronItem(PatronDef& patron)
{
    const auto found
        = std::ranges::find(patron.ShopItems, SafeRead::Int(skin->Availabilities, "patron_shop_item_id"_sym),
            [](const PatronShopItemDef* item) { return item->ID; });
    // An item that the patron doesn't have leaves the tile as the earlier ways made it.
    if (found == patron.ShopItems.end())
        return;
    const Ref<PatronShopItemDef> item = *found;
    const ShopCost& cost = item->GetCost();
    PremiumItemDef* const pack = cost.IsPremium()
        ? UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(cost.PremiumItemID)
        : nullptr;
    if (cost.IsPremium() && !pack)
        return; // an earlier way stays as it is
    // Ends the time of an earlier way, and must come before ShowPack, which may start one of its
    // own.
    countdown.Stop();
    timeLeft->SetVisible(false);
    if (pack) {
        ShowPack(pack);
    } else {
        ShowPrice(cost.PatronCurrencyString());
        // ShowPrice got no icon name and has hidden the currency. The patron's icon is known by
        // its ID, so it is set and shown here.
        currency->SetVisible(true);
        currency->SetGraphicByID(patron.CurrencyGraphicID);
    }
    // Must come after ShowPack, which points openLocked at the pack's own page; the patron's item
    // has to win.
    openLocked = Bind(this, [this, item] {
        GoTo("go_to_the_patron_shop"_sym, "Go to the Patron Shop", Bind(this, [this, item] { OpenPatronItem(*item); }));
    });
}

void HeroSkinSelectorItem::Layout()
{
    const Vector2 size = FixedSize();
    const float inside = size.x - 2 * edge;
    for (Drawable* const panel : {light.Get(), currentLight.Get(), currentBorder.Get()}) {
        panel->SetWidth(size.x);
        panel->SetHeight(size.y);
    }
    clickRegion->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color::Clear);
    const Vector2 feet{std::floor(size.x / 2), size.y - feetAboveEnd};
    const RandomSkinGameRule& random = RandomSkinGameRule::Instance();
    preview->SetPosition(feet);
    randomMark->SetPosition(feet + random.RandomSkinOverlayOffset);
    randomMark->SetScaleX(random.RandomSkinOverlayScale.x);
    randomMark->SetScaleY(random.RandomSkinOverlayScale.y);

    // The widths are set before the column is measured, since they can change how a text wraps and
    // so its height. A tile 155 wide has 145 inside, and the name gets 129 of it.
    name->SetTextAreaWidth(inside - 2 * textInset);
    timeLeft->SetTextAreaWidth(inside);
    // The strike isn't part of the column, as it lies over the price and must take no room of its
    // own.
    const engine::Arrangement texts
        = engine::Column(0, {name, engine::Row(4, {currency, price, salePrice}), timeLeft}, engine::Across::Middle);
    // The box is fixed at its lower end and grows upwards. Texts 40 high in a tile of 200 give a
    // height of 56 and a top at 200 - 5 - 56 = 139.
    const float height = texts.Size().y + 2 * textInset, top = size.y - edge - height;
    nameBox->SetPosition({edge, top});
    nameBox->SetWidth(inside);
    nameBox->SetHeight(height);
    texts.PlaceAt({std::floor((size.x - texts.Size().x) / 2), top + textInset});
    // Needs the price in its final place, so it follows PlaceAt. For a price 18 high, the line
    // lies floor((18 - 4) / 2) = 7 below its top.
    strike->Sprite().SetAsBox(std::int32_t(price->TextWidth()), strikeHeight, Color{1, 0, 0, 1});
    strike->SetPosition(price->Position() + Vector2{0, std::floor((price->TextHeight() - strikeHeight) / 2)});
}

// --- What a click does

void HeroSkinSelectorItem::Clicked()
{
    // Asked at the click and not remembered from the last Refresh. The temporary Ref lives until
    // the callback returns, so the skin stays alive even if the callback makes this tile let go of
    // it.
    if (skin->IsSkinUnlocked())
        OnSkinSelected(*Ref(skin));
    else
        openLocked();
}

// On consoles the selector closes for it, so the player is asked.
void HeroSkinSelectorItem::GoTo(Symbol key, std::string_view english, Callback<void()> open)
{
    if (!engine::IsConsole())
        return open();
    GameDialogs::Instance().ShowPrettyMessageBox(game::Text(key, english), game::Text("OK_TEXT"_sym, "Ok"),
        game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, [this, open](bool yes) {
            if (!yes)
                return;
            // The selector gives way before the shop opens, and true makes it go at once. After a
            // refusal it stays open.
            HideDialog(true);
            open();
        }));
}

void HeroSkinSelectorItem::OpenPatronItem(PatronShopItemDef& item)
{
    OstvarsGameController* const controller = ActiveController();
    if (item.GetCost().IsPremium()) {
        // Looked up again because the deal may have ended since the tile was drawn; the click then
        // does nothing.
        PremiumItemDef* const pack
            = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(item.GetCost().PremiumItemID);
        if (!pack)
            return;
        // Prepares the pack for this patron's item before the shop shows it. The purchase goes
        // through the item's own Purchase, which is passed along.
        pack->InitPatronShopPackage(item);
        GameDialogs::Instance().ShowPackInShopDialog(
            "hero_skin_dialog_patron_item", controller, pack, Bind<&PatronShopItemDef::Purchase>(&item));
    } else {
        GameDialogs::Instance().ShowPatronShopItem(controller, item);
    }
}

// --- Light

void HeroSkinSelectorItem::LightTo(bool lit)
{
    const float from = light->Alpha(), to = lit ? LitAlpha() : DimAlpha(), grey = lit ? litGrey : plainGrey;
    nameBox->SetTint(Color{grey, grey, grey, 1});
    // The time shrinks with the distance, so turning back halfway keeps the same pace. Off
    // consoles, going from 0.0375 to 0.05 is half of the full 0.025 and takes 0.075 instead of
    // 0.15 seconds.
    fade.Init(Bind<&Drawable::SetAlpha>(light.Get()), engine::SimpleTween::QuadEaseOut, from, to,
        fadeSeconds * std::abs(to - from) / (LitAlpha() - DimAlpha()));
}

bool HeroSkinSelectorItem::OnGamepadSelectionChanged(bool selected)
{
    LightTo(selected);
    return true; // the usual highlight would make it as pale as a locked skin
}

bool HeroSkinSelectorItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Only pressing A down counts, so letting it go doesn't click a second time.
    if (button == engine::GamepadButton::A && mode == engine::GamepadButtonMode::Down)
        Clicked();
    return false;
}

}
