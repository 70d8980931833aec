/*
 * Fills a row of console menu entries from the account and the settings: features, running events
 * and sales, and notifications handed in by callers. An entry is identified by its type and key,
 * and items stays sorted by type. Init removes what has ended and then adds what is there, so it
 * can run again on a filled row. Add keeps a known entry, while AddOnly allows one entry per type
 * and hands the selection on to its successor. Both adding and removing end in OnItemsChanged, and
 * PlaceNotifications moves the texts above the entries out of each other's way.
 */
#include "game/console/menu/console_menu_display.h"

#include "base/text.h"
#include "engine/app/game_screen.h"
#include "engine/app/screen_controller.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_dynamic_dialog_handler.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_sale_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_stream_handler.h"
#include "game/user/features/user_time_gate_handler.h"

namespace game
{

using Type = ConsoleMenuType;

namespace
{

// The icon of the notification wins, then the picture of the first skin in the deal's loot; 0
// means that neither is known.
std::int32_t DealIcon(const PremiumItemDef& deal)
{
    if (deal.NotificationDef && deal.NotificationDef->IconGraphicID > 0)
        return deal.NotificationDef->IconGraphicID;
    const std::vector<ChestLootDetails*> skins = deal.GetTypeLoot(LootType::Skin);
    const HeroSkinDef* const skin
        = skins.empty() ? nullptr : OstvarsGameDataSet::Instance().GetHeroSkinDefByID(skins.front()->AddSkinID);
    return skin ? skin->BaseGraphicID() : 0;
}

}

// An entry that opens a part of the game, and when the account may use it.
struct ConsoleMenuDisplay::Feature {
    ConsoleMenuType type;
    std::string_view picture;
    Symbol text;
    std::string_view english;
    // Plain function pointers: the lambdas in the table capture nothing and get the party at the
    // call.
    bool (*isThere)();
    void (*open)(OstvarsGameController&);
};

std::span<const ConsoleMenuDisplay::Feature> ConsoleMenuDisplay::Features()
{
    // References to the Instance functions, not to the objects, so settings() fetches the instance
    // at each call. As they are static, the lambdas below can use them without a capture.
    static const auto& settings = GameSettings::Instance;
    static const auto& dialogs = GameDialogs::Instance;
    // Static, so the returned span stays valid. Seasons has no text here because AddFeature names
    // it after the current season.
    static const std::array features{
        Feature{Type::Inventory, "Icon_InventoryBag2", "INVENTORY_TEXT"_sym, "Inventory", [] { return true; },
            [](OstvarsGameController& party) {
                party.GetTutorialEvents().FireOpenInventory();
                dialogs().ShowInventoryDialog(&party);
            }},
        Feature{Type::Shop, "Icon_Store", "SHOP_TEXT"_sym, "Shop", [] { return true; },
            [](OstvarsGameController& party) {
                party.GetTutorialEvents().FireShopClicked();
                dialogs().ShowShopDialog(
                    "console_bar_shop_button", &party, {.category = "recommend"_sym, .itemView = true});
            }},
        Feature{Type::Familiars, "Icon_Familiar", "FAMILIARS_TEXT"_sym, "Familiars",
            [] { return UserData::Instance().FamiliarHandler().Discovered(); },
            [](OstvarsGameController& party) {
                party.GetTutorialEvents().FireOpenFamiliars();
                dialogs().ShowConsoleModalMenuDialog(&party, ConsoleMenuMode::Familiars);
            }},
        Feature{Type::Timegate, "UI_TimeGateIcon", "TIMEGATE_TEXT"_sym, "Timegate",
            [] { return UserData::Instance().TimeGateHandler().TimeGatesEnabled(); },
            [](OstvarsGameController& party) {
                dialogs().ShowCampaignMapDialog(&party, &party.GameInstance().ObjectiveHandler(), {}, true, true);
            }},
        Feature{Type::Patron, "Icon_Patron", "patrons"_sym, "Patrons", [] { return settings().PatronSystemEnabled; },
            [](OstvarsGameController& party) { dialogs().ShowPatronDialog(&party); }},
        Feature{Type::MultiParty, "Icon_BottomBar_MultiParty", "parties"_sym, "Parties",
            [] { return settings().MultiInstance; },
            [](OstvarsGameController&) { dialogs().ShowInstancesPreviewDialog(); }},
        Feature{Type::Trials, "Icon_TrialsofZhavarr", "trials"_sym, "Trials",
            [] { return settings().TrialsSystemEnabled && settings().TrialsSystemUnlocked; },
            [](OstvarsGameController&) { dialogs().ShowTrialsDialog(); }},
        Feature{Type::Forge, "Icon_LegendaryForge", "forge"_sym, "Forge",
            [] { return settings().LegendarySystemEnabled && settings().TrialsSystemUnlocked; },
            [](OstvarsGameController&) { dialogs().ShowLegendaryDialog(nullptr); }},
        Feature{Type::Jukebox, "Icon_MusicPlayer", "JUKEBOX_TEXT"_sym, "Jukebox", [] { return settings().ShowJukebox; },
            [](OstvarsGameController&) { dialogs().ShowConsoleJukeboxDialog(); }},
        Feature{Type::Seasons, "Icon_Achieve", {}, "",
            [] { return UserData::Instance().SeasonsHandler().IsSeasonsDialogAccessible(); },
            [](OstvarsGameController&) { dialogs().ShowSeasonsDialog(false); }},
    };
    return features;
}

ConsoleMenuDisplay::ConsoleMenuDisplay(OstvarsGameController* controller) : ConsoleRow(5), controller(controller)
{
    AddFeature(Type::Inventory); // selected first, whatever comes later
    AddFeature(Type::Shop);
}

void ConsoleMenuDisplay::Init()
{
    // exchange returns the old value, which is false just on the first call, so a repeated Init
    // adds no second set of listeners.
    if (!std::exchange(listens, true)) {
        controller->GameScreen().GetScreenController().OnScreenHidden.Add(
            Bind<&ConsoleMenuDisplay::ScreenHidden>(this));
        UserEventDispatcher& account = UserData::Instance().EventDispatcher();
        // The lesson about the first one points at its entry.
        account.FamiliarUnlocked.Add(Bind<&ConsoleMenuDisplay::ShowFamiliarButton>(this));
        account.EventEnded.Add(Bind<&ConsoleMenuDisplay::EventEnded>(this));
    }
    // Ended entries go before the row is filled. Entries that are still valid stay where they are,
    // with their selection, as adding them again finds them by type and key.
    RemoveEnded();
    for (const Feature& feature : Features())
        if (feature.isThere())
            AddFeature(feature.type);
    AddEvents();
    AddSales();
}

// The texts above the entries lie over all screens.
void ConsoleMenuDisplay::ScreenHidden(engine::GameScreen* screen)
{
    if (screen == &controller->GameScreen())
        for (const Ref<ConsoleMenuItem>& item : items)
            item->RemoveNotification();
}

void ConsoleMenuDisplay::Clear()
{
    // Only events go; the next Init adds the active ones again.
    RemoveItemType(Type::Event);
}

std::vector<ConsoleTile*> ConsoleMenuDisplay::Tiles() const
{
    return {items.begin(), items.end()};
}

bool ConsoleMenuDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const auto item = std::ranges::find_if(items, [this](const auto& one) { return one.Get() == SelectedTile(); });
    return item != items.end() && (*item)->OnGamepadButton(button, mode);
}

// --- Entries

ConsoleMenuItem* ConsoleMenuDisplay::Find(ConsoleMenuType type, std::optional<std::string_view> key) const
{
    // No key means the first entry of the type. An empty key is something else: it matches just an
    // entry whose key is empty, as that of Inventory or Shop is.
    const auto found = std::ranges::find_if(
        items, [&](const auto& item) { return item->MenuType() == type && (!key || item->Key() == *key); });
    return found == items.end() ? nullptr : found->Get();
}

ConsoleMenuItem* ConsoleMenuDisplay::GetMenuItem(ConsoleMenuType type) const
{
    return Find(type, {});
}

ConsoleMenuItem& ConsoleMenuDisplay::Add(ConsoleMenuEntry entry)
{
    // The known entry stays as it is: the new name, picture and callback are dropped.
    if (ConsoleMenuItem* const known = Find(entry.Type, entry.Key))
        return *known;
    const auto item = New<ConsoleMenuItem>(std::move(entry));
    // Goes behind entries of the same type, so items stays sorted and older ones come first: among
    // types 1, 3, 3, 5 a new 3 gets index 3.
    const auto place = std::ranges::upper_bound(
        items, item->MenuType(), {}, [](const Ref<ConsoleMenuItem>& one) { return one->MenuType(); });
    item->OnNotificationChanged = Bind<&ConsoleMenuDisplay::PlaceNotifications>(this);
    items.insert(place, item);
    addChild(item);
    OnItemsChanged();
    return *item;
}

void ConsoleMenuDisplay::RemoveItem(ConsoleMenuItem* item)
{
    // place is used again at the end, so nothing in between may add to items or erase from it.
    const auto place = std::ranges::find_if(items, [item](const auto& one) { return one.Get() == item; });
    if (place == items.end())
        return;
    item->HideNotification();
    // The selection has to move off the entry while it is still in the row: first a step back is
    // tried, then entering the row anew. If the entry is selected even after that, Leave gives up
    // the selection.
    if (SelectedTile() == item && !ShiftItem(-1))
        Enter(1);
    if (SelectedTile() == item)
        Leave();
    // item is a plain pointer and may die with the erased Ref, so it is detached first.
    item->RemoveFromParent();
    items.erase(place);
    OnItemsChanged();
}

void ConsoleMenuDisplay::RemoveItemType(ConsoleMenuType type)
{
    while (ConsoleMenuItem* const item = GetMenuItem(type))
        RemoveItem(item);
}

void ConsoleMenuDisplay::AddFeature(ConsoleMenuType type)
{
    // Features() must have a row for the type, as the result is dereferenced at once. It refers to
    // the static array and not to the temporary span, so it stays valid.
    const Feature& feature = *std::ranges::find(Features(), type, &Feature::type);
    ConsoleMenuEntry entry{.Type = type, .Picture = std::string(feature.picture)};
    if (type != Type::Seasons)
        entry.Name = game::Text(feature.text, feature.english);
    else {
        // The season's number is the key, so AddOnly replaces the entry when another season
        // begins. A season 7 without a definition is called "Season 7" and has picture ID 0.
        const std::int32_t id = UserData::Instance().SeasonsHandler().GetCurrentSeasonID();
        const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(id);
        entry.Key = base::Concat(id);
        entry.Name = season ? season->Name : base::Concat("Season ", id);
        entry.PictureID = season ? season->ConsoleGraphicID : 0;
    }
    entry.Open = Bind(controller, [party = controller, open = feature.open] { open(*party); });
    AddOnly(std::move(entry));
}

// The menu outlives a reading of the account: another season, stream or deal may have begun. If the old one was
// selected, the new one is.
ConsoleMenuItem& ConsoleMenuDisplay::AddOnly(ConsoleMenuEntry entry)
{
    const ConsoleMenuItem* const old = GetMenuItem(entry.Type);
    // Has to be known before the removal, which moves the selection on and can destroy old.
    const bool wasSelected = old && SelectedTile() == old;
    // If season 4 follows season 3, the keys differ and the entry of 3 goes. With the same key
    // nothing is removed, and Add returns the known entry.
    if (!Find(entry.Type, entry.Key))
        RemoveItemType(entry.Type);
    ConsoleMenuItem& item = Add(std::move(entry));
    // The removal gave the selection to another entry or gave it up, so the new entry takes it
    // back.
    if (wasSelected && SelectedTile() != &item) {
        Select(item);
        OnItemsChanged();
    }
    return item;
}

void ConsoleMenuDisplay::ShowFamiliarButton()
{
    AddFeature(Type::Familiars);
}

void ConsoleMenuDisplay::ShowSeasonButton()
{
    AddFeature(Type::Seasons);
}

// Without a type the whole row is checked. Events, sales and custom entries have ended when
// nothing current in the account has their key, a stream when its handler says so; types without a
// case here are kept.
void ConsoleMenuDisplay::RemoveEnded(std::optional<ConsoleMenuType> type)
{
    const auto hasEnded = [](const ConsoleMenuItem& item) {
        const UserData& user = UserData::Instance();
        const auto isOf = [&item](std::int32_t id) { return base::Concat(id) == item.Key(); };
        switch (item.MenuType()) {
        case Type::Event:
            return std::ranges::none_of(user.SpecialEvents().Events(),
                [&](const auto& event) { return event->Active && isOf(event->EventID); });
        case Type::Sale:
            // The same limit as in AddSales, so Init doesn't add back what was just removed.
            return std::ranges::none_of(user.SaleHandler().Sales(),
                [&](const auto& sale) { return sale->TimeLeft() >= 1 && isOf(sale->SaleID); });
        case Type::FlashSale: // may have ended while another party was on the screen
            return std::ranges::none_of(user.FlashSaleHandler().Sales(),
                [&](const auto& sale) { return sale->TimeLeft.Active() && isOf(sale->SaleID); });
        case Type::Custom:
            return std::ranges::none_of(user.DynamicDialogHandler().Notifications(),
                [&item](const auto& info) { return info->MenuKey() == item.Key(); });
        case Type::Stream:
            return user.StreamHandler().IsOver();
        default:
            return false;
        }
    };
    // Walks over a copy, because RemoveItem erases from items. The copied Refs also keep an entry
    // alive during its removal.
    for (const Ref<ConsoleMenuItem>& item : std::vector(items))
        if ((!type || item->MenuType() == *type) && hasEnded(*item))
            RemoveItem(item);
}

void ConsoleMenuDisplay::AddEvents()
{
    for (const Ref<SpecialEventHandler>& event : UserData::Instance().SpecialEvents().Events()) {
        if (!event->Active)
            continue;
        // Includes the test for a chest, on which front() below relies. An event that isn't such
        // an offer shows its tab graphic.
        const bool isOffer = event->IsUserOffer && event->OfferDetails.AsDictionary() && !event->Chests().empty();
        Add({.Type = Type::Event,
            .Key = base::Concat(event->EventID),
            .Name = event->Name,
            .Picture = "Icon_Achieve",
            .PictureID = isOffer ? event->Chests().front()->StoreGraphicID : event->ConsoleTabGraphic,
            .Open = Bind<&SpecialEventHandler::OpenDialog>(event.Get()),
            .Token = event->IsUserOffer ? nullptr : event->EventToken});
    }
}

void ConsoleMenuDisplay::AddSales()
{
    for (const Ref<Sale>& sale : UserData::Instance().SaleHandler().Sales())
        if (sale->TimeLeft() >= 1)
            Add({.Type = Type::Sale,
                .Key = base::Concat(sale->SaleID),
                .Name = sale->Name,
                .Picture = "Icon_Store",
                .PictureID = sale->ConsoleTabGraphic,
                .Open = Bind(controller, [party = controller] {
                    party->GetTutorialEvents().FireShopClicked();
                    GameDialogs::Instance().ShowShopDialog(
                        "console_bar_sale_button", party, {.category = "chest"_sym, .itemView = true});
                })});
}

ConsoleMenuItem& ConsoleMenuDisplay::AddCustomNotification(
    CustomNotificationInfo& info, Callback<void(CustomNotificationInfo&)> clicked)
{
    // The Ref in the callback keeps info alive as long as the entry can be clicked.
    return Add({.Type = Type::Custom,
        .Key = info.MenuKey(),
        .Name = info.Name,
        .PictureID = info.ConsoleGraphicID,
        .Open = Bind(this, [info = Ref(&info), clicked] { clicked(*info); })});
}

ConsoleMenuItem& ConsoleMenuDisplay::AddNotification(FlashSale& sale, Callback<void()> clicked)
{
    // The badge is the portrait of the notification's hero, or the sale's own icon if there is no
    // notification or no such hero.
    const HeroDef* const hero = sale.NotificationDef
        ? OstvarsGameDataSet::Instance().GetHeroDefByID(sale.NotificationDef->PortraitHeroID)
        : nullptr;
    return Add({.Type = Type::FlashSale,
        .Key = base::Concat(sale.SaleID),
        .Name = sale.PremiumItem ? sale.PremiumItem->Name : "",
        .PictureID = sale.ConsoleNotificationBackground,
        .BadgeID = hero ? hero->PortraitGraphic : sale.IconGraphicID,
        .Open = std::move(clicked)});
}

ConsoleMenuItem& ConsoleMenuDisplay::AddNotification(UserStreamHandler& handler, Callback<void()> clicked)
{
    // Without a definition the key is empty and the picture ID 0. A definition that arrives later
    // has another key, so its entry replaces this one.
    const StreamDef* const stream = handler.Def();
    return AddOnly({.Type = Type::Stream,
        .Key = stream ? base::Concat(stream->ID) : "",
        .Name = stream ? stream->ConsoleTitle : "",
        .Picture = "Icon_Social_News",
        .PictureID = stream ? stream->ConsoleNotificationGraphicID : 0,
        .Open = std::move(clicked)});
}

ConsoleMenuItem& ConsoleMenuDisplay::AddNotification(
    PremiumItemDef& deal, Callback<void()> clicked, ConsoleMenuType type)
{
    const bool isDaily = type == Type::DailyDeal;
    // A text of blanks alone counts as none, and the deal's name is used.
    const std::string_view text = base::Trim(deal.ConsoleNotificationText);
    return AddOnly({.Type = type,
        .Key = base::Concat(deal.ID),
        .Name = std::string(text.empty() ? deal.Name : text),
        .Picture = "Icon_Chests",
        .PictureID = deal.ConsoleNotificationGraphicID,
        .BadgeID = isDaily ? DealIcon(deal) : 0,
        .Open = std::move(clicked)});
}

void ConsoleMenuDisplay::PlaceNotifications()
{
    constexpr float gap = 4;
    // The kept area counts like a text that was placed before the others, so they give way to it
    // too.
    std::vector<Rect> taken{keptFree};
    for (const Ref<ConsoleMenuItem>& item : items) {
        item->SetNotificationVisible(notificationsShown);
        // Back to the natural place first, since lowest is read there and the shifts below are
        // measured from it.
        item->PlaceNotification(0);
        const float lowest = item->NotificationPlace().Bottom();
        // The shift is the whole distance from the natural place, not a further step: with lowest
        // at 500 and the other's top at 470 it is 34, which puts the bottom at 466, 4 above the
        // other.
        for (const Rect& other : taken)
            if (item->NotificationPlace().Overlaps(other))
                item->PlaceNotification(lowest - other.y + gap);
        taken.push_back(item->NotificationPlace());
    }
}

void ConsoleMenuDisplay::KeepFree(const Rect& onScreen)
{
    keptFree = onScreen;
    PlaceNotifications();
}

void ConsoleMenuDisplay::ShowNotifications(bool to)
{
    if (std::exchange(notificationsShown, to) != to)
        PlaceNotifications();
}

// --- Targets of flying drops

Vector2 ConsoleMenuDisplay::PositionOf(ConsoleMenuType type, std::optional<std::string_view> key) const
{
    // Remembered per type, not per key. Finding the entry refreshes it, and once the entry is gone
    // its last known place is still returned, so a drop on its way keeps a target.
    Vector2& last = positions[type];
    if (const ConsoleMenuItem* const item = Find(type, key))
        last = item->PicturePosition();
    return last;
}

Vector2 ConsoleMenuDisplay::GetEventTokenPosition(std::int32_t eventID) const
{
    return PositionOf(Type::Event, base::Concat(eventID));
}

}
