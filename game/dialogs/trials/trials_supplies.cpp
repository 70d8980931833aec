/*
 * Shows the potions the player owns for the trials, with buttons for chests and the shop, and
 * below them the bonuses that are active in the campaign. The node's origin is the upper right
 * corner, so everything is placed at negative x and grows to the left. Init reads the campaign and
 * the inventory, while Layout only sets the room and places the potions again. Using a potion is
 * reported through OnPotionUsed; the amounts and bonuses are read again here with the next Init.
 */
#include "game/dialogs/trials/trials_supplies.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t chestID = 323, packIDs[]{123, 124, 125, 126};
// One potion takes a step of 72, its size of 64 and the gap of 8 after it.
constexpr float padding = 10, itemSize = 64, gap = 8, step = itemSize + gap, arrowWidth = 30;
constexpr std::int32_t maskLayer = 14; // none of the places on the map
constexpr Vector2 buttonSize{96, 46};

OstvarsGameController* Controller()
{
    // Asked for at each use instead of being kept, so it follows a change of the active instance.
    return Game::Instance().ActiveValdrunsInstance()->Controller();
}

}

TrialsSupplies::TrialsSupplies()
    : frame(engine::AddPanel(*this, "Trials_Shade")),
      list(New<engine::ScrollWindow<BuffDef*, InventoryItem>>(maskLayer)),
      arrows(New<engine::LeftRightButtons>()),
      chestButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("chests"_sym, "Chests"), buttonSize)),
      shopButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("SHOP_TEXT"_sym, "Shop"), buttonSize))
{
    IsGamepadTraversible = true;
    list->SetHorz(true);
    list->RemoveScrollBar();
    // The list takes its items from the potions dictionary and gives them back to KeepItem, which
    // does nothing. The items therefore stay in the dictionary and are used again.
    list->DisplayItemSource = Bind<&TrialsSupplies::ItemOf>(this);
    list->DisplayItemReturn = Bind<&TrialsSupplies::KeepItem>(this);
    addChild(list);
    arrows->SetSize(arrowWidth, itemSize);
    arrows->OnButtonClicked = Bind<&TrialsSupplies::TurnPotions>(this);
    addChild(arrows);
    chestButton->OnClick = Bind<&TrialsSupplies::OpenChests>(this);
    shopButton->OnClick = Bind<&TrialsSupplies::GoShopping>(this);
}

void TrialsSupplies::Init(TrialsCampaignDef& of)
{
    // Set before the two steps below, as both read the campaign through this pointer. It is a bare
    // pointer and doesn't keep the campaign alive.
    campaign = &of;
    ShowPotions();
    ShowBonuses();
}

void TrialsSupplies::Layout(float toRoom)
{
    room = toRoom;
    PlacePotions();
}

void TrialsSupplies::ShowPotions()
{
    const UserBuffHandler& inventory = UserData::Instance().BuffHandler();
    kinds = campaign->Handler->UserBuffDefs();
    for (BuffDef* const kind : kinds) {
        // An item is made once for each potion id and kept. Later calls find it here and only
        // renew its amount and size, so its callback and tooltip settings are made a single time.
        Ref<InventoryItem>& item = potions[kind->ID];
        if (!item) {
            item = New<InventoryItem>();
            item->OnUse = Bind<&TrialsSupplies::PotionUsed>(this);
            item->TooltipPosition = ToolTipPosition::Left;
            item->TooltipAlignment = ToolTipAlignment::Top;
            item->ConsolePromptInside = true; // the list would cut it off below
        }
        item->Init(Controller(), {InventoryItemType::Buff, kind, double(inventory.GetInventoryAmount(kind->ID))});
        item->Layout(std::int32_t(itemSize), std::int32_t(itemSize));
    }
    const bool canBuy = ConsoleModalMenuDialog::CanOpenShop();
    // Chests that are already owned can be opened even when the shop can't, so this button has one
    // more reason to be enabled than the shop's.
    chestButton->SetEnabled(canBuy || UserData::Instance().ChestHandler().GetChestCount(chestID) > 0);
    shopButton->SetEnabled(canBuy);
    PlacePotions();
}

void TrialsSupplies::PlacePotions()
{
    // The buttons take 2 * 96 + 8 = 200 and the arrows with their gaps 2 * (30 + 8) = 76.
    const float buttons = 2 * buttonSize.x + gap, forArrows = 2 * (arrowWidth + gap);
    const float forPotions = room - 2 * padding - buttons;
    // With a room of 1000 there are 1000 - 20 - 200 = 780 left for potions. Ten kinds need 720 and
    // fit; eleven need 792 and don't.
    const bool allFit = float(kinds.size()) * step <= forPotions;
    // The arrows take their part before the whole potions are counted: floor((780 - 76) / 72) = 9.
    // At least one is shown, even if the panel then reaches further than the room allows.
    const float shown = allFit ? float(kinds.size()) : std::max(std::floor((forPotions - forArrows) / step), 1.f);
    const float width = 2 * padding + shown * step + (allFit ? 0 : forArrows) + buttons;
    // From here x runs from left to right. For the nine potions the width is 20 + 648 + 76 + 200 =
    // 944, so x starts at -934, the list stands at -896 and the buttons begin at -210. The last
    // button ends at -10, one padding from the corner.
    float x = padding - width;
    arrows->SetVisible(!allFit);
    arrows->SetPosition({x, padding});
    arrows->Layout(shown * step - gap + forArrows);
    x += allFit ? 0 : arrowWidth + gap;
    list->SetPosition({x, padding});
    list->Layout(std::int32_t(shown * step - gap), std::int32_t(itemSize));
    list->SetItems(kinds, std::int32_t(step), std::int32_t(itemSize));
    x += shown * step + (allFit ? 0 : arrowWidth + gap);
    // Centres the lower buttons beside the potions: 10 + floor((64 - 46) / 2) = 19.
    const float buttonTop = padding + std::floor((itemSize - buttonSize.y) / 2);
    chestButton->SetPosition({x, buttonTop});
    shopButton->SetPosition({x + buttonSize.x + gap, buttonTop});
    frame->SetPosition({-width, 0});
    frame->SetWidth(width);
    frame->SetHeight(itemSize + 2 * padding);
}

Ref<InventoryItem> TrialsSupplies::ItemOf(BuffDef* const& kind)
{
    // ShowPotions has made an item for each entry of kinds before the list gets them, so the
    // lookup finds one.
    return potions[kind->ID];
}

void TrialsSupplies::TurnPotions(bool right)
{
    // One click moves the list by one potion, 72 pixels.
    list->ScrollPixelAmount(std::int32_t(right ? step : -step), false);
}

void TrialsSupplies::ShowBonuses()
{
    // The new state is collected in full first, so that it can be compared with what is on display
    // before any box is touched.
    BonusRows<ActiveBuffBoxInfo> now;
    for (const Ref<TrialsPlayerDef>& player : campaign->Players)
        if (const EffectDef* const effect = player->GetEffectDef()) {
            ActiveBuffBoxInfo info;
            info.GraphicID = player->GetHeroDef()->PortraitGraphic;
            info.Name = player->GetHeroDef()->Name();
            info.Description = effect->GetEffectDescription(nullptr, player);
            now[0].push_back(info);
        }
    for (const auto& [id, count] : campaign->ActivePotions) {
        // Ids without a potion or without an effect are left out.
        BuffDef* const potion = campaign->Handler->GetUserBuffByID(id);
        if (!potion || !potion->GetEffectDef())
            continue;
        // Each of the potions counts for itself.
        const EffectDef& effect = *potion->GetEffectDef();
        // Works on a copy, because the definition is shared and must keep the amount of a single
        // potion. The copy reaches the description as overrideData.
        Json data = effect.DescriptionData;
        data.Set("amount"_sym, EffectKeyCollection::MultAmount(SafeRead::Quad(data, "amount"_sym), count).ToString());
        ActiveBuffBoxInfo info;
        info.GraphicID = potion->InventoryGraphic;
        info.Name = potion->Name;
        info.Description = effect.GetEffectDescription(nullptr, potion, {.overrideData = &data});
        info.Count = count;
        now[1].push_back(info);
    }
    if (now == shownBonuses) // the pointer or the gamepad may be on one of them
        return;
    shownBonuses = std::move(now);
    MakeBonuses();
    PlaceBonuses();
}

void TrialsSupplies::MakeBonuses()
{
    for (std::size_t row = 0; row < bonuses.size(); ++row) {
        // The row is emptied by the exchange while the loop goes through the old boxes, so the new
        // ones are added to an empty vector.
        for (const Ref<ActiveBuffBox>& old : std::exchange(bonuses[row], {})) {
            old->Clear();
            removeChild(old);
        }
        for (const ActiveBuffBoxInfo& info : shownBonuses[row]) {
            const auto box = New<ActiveBuffBox>(*Controller());
            box->TooltipLayer = engine::DialogManager::Instance().GetDialogLayer();
            box->Init(info);
            bonuses[row].push_back(box);
            addChild(box);
        }
    }
}

// In rows that end at the right.
void TrialsSupplies::PlaceBonuses()
{
    constexpr float boxStep = ActiveBuffBox::FixedSize + gap;
    // Starts at 64 + 20 + 8 = 92, one gap below the frame, which is 84 high.
    float y = itemSize + 2 * padding + gap;
    for (const std::vector<Ref<ActiveBuffBox>>& row : bonuses) {
        // There is no gap after the last box, so one is added back and the row ends exactly at x
        // 0. An empty row still moves y on, which keeps the potions in the second row when no hero
        // has a bonus.
        float x = gap - boxStep * float(row.size());
        for (const Ref<ActiveBuffBox>& box : row) {
            box->SetPosition({x, y});
            x += boxStep;
        }
        y += boxStep;
    }
}

// --- More of them

void TrialsSupplies::OpenChests()
{
    ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(chestID);
    const std::int32_t count = UserData::Instance().ChestHandler().GetChestCount(chestID);
    // Without a chest to open the button leads to the shop. The type may be null on this way.
    if (!type || count <= 0) {
        GameDialogs::Instance().ShowChestInShopDialog("trials_dialog_chest_button", Controller(), type);
        return;
    }
    const Vector2 middle = chestButton->ScreenBounds().Center();
    // The loot is opened only when the selection calls back with the chosen number. The dialog
    // gets the middle of the button as its place.
    GameDialogs::Instance().ShowInventoryItemSelectDialog(Controller(), {InventoryItemType::Chest, type, double(count)},
        std::int32_t(middle.x), std::int32_t(middle.y),
        Bind(this,
            [type](std::int32_t chosen) {
                GameDialogs::Instance().ShowOpenChestDialog(Controller()).OpenLoot(*type, nullptr, {}, chosen);
            }),
        {}, 10, 1);
}

void TrialsSupplies::GoShopping()
{
    std::vector<PremiumItemDef*> packs;
    // Packs without a deal at the moment are skipped, the others keep the order of packIDs. The
    // list may end up empty.
    for (const std::int32_t id : packIDs)
        if (PremiumItemDef* const pack = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(id))
            packs.push_back(pack);
    GameDialogs::Instance().ShowPacksInShopDialog("trials_dialog_shop_button", Controller(), packs);
}

}
