/*
 * Shows six equipment slots as cards in two rows of three, with three framed sections beside them
 * that lead to chests and packages, blacksmith contracts and the collection. Show() reads the
 * sheet's hero and the player's inventory and then listens to the account, whose changes run
 * Refresh() until Hide() drops the listeners. Refresh() rebuilds the contents first and arranges
 * them afterwards, using the size that Layout() kept. Cards and buttons are the gamepad's
 * elements, and a selected card grows over its neighbours but is held within the page. The buttons
 * hide the sheet and open another dialog.
 */
#include "game/dialogs/hero/console/valdrun_info_equipment_panel.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/buff_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_sheet_dialog.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/hover_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

// goldChest is the ID by which the chest type is looked up, not a count.
constexpr std::int32_t columns = 3, mostContracts = 3, goldChest = 2;
constexpr float gap = 12, cardEdge = 6, usualScale = 1.12f, readScale = 1.5f, contractScale = 1.3f;
constexpr float sectionEdge = 14, sectionTitleHeight = 44;
constexpr Vector2 chestSize{110, 110}, buttonSize{200, 50};

}

// The selected one is large enough to be read, and stays on the page.
class ValdrunInfoEquipmentPanel::Card : public ChestCard
{
public:
    Card() { SetCardScale(usualScale); }
    void Show(OstvarsGameController& controller, const LootDef& worn)
    {
        Init(&controller, *worn.GetChestCardDef(), true);
        Place();
    }
    // Takes the middle of the slot, not its corner, so that the card grows evenly when it is
    // selected. A card that isn't visible only remembers its place, and Show() uses it once
    // something is worn.
    void PlaceAt(Vector2 place, Vector2 pageSize)
    {
        middle = place;
        page = pageSize;
        if (Visible())
            Place();
    }
    bool OnGamepadSelectionChanged(bool selected) override
    {
        // Brought to the front, as an enlarged card covers its neighbours.
        Parent()->setChildIndex(this, -1);
        // The scale has to be set before Place(), which measures the card to keep it on the page.
        SetCardScale(selected ? readScale : usualScale);
        Place();
        return ChestCard::OnGamepadSelectionChanged(selected);
    }

private:
    void Place()
    {
        // Has to come first, since the card's width and height are read right after it.
        Layout();
        const Vector2 half{float(CardWidth()) / 2, float(CardHeight()) / 2};
        // Keeps half a card between the middle and each edge of the page. A card 300 wide whose
        // slot has its middle at 118 is moved to 150. The inner max keeps the upper limit from
        // falling below the lower one on a page smaller than the card, which std::clamp doesn't
        // allow.
        SetPosition({std::clamp(middle.x, half.x, std::max(half.x, page.x - half.x)),
            std::clamp(middle.y, half.y, std::max(half.y, page.y - half.y))});
    }

    Vector2 middle, page;
};

// One contract in the list, with the tip that explains it. The picture and the label are added as
// children by ShowContracts().
class ValdrunInfoEquipmentPanel::Contract : public engine::Drawable
{
public:
    explicit Contract(BuffDef& shown) : buff(&shown), tip(*this) { tip.OnShow = Bind<&Contract::Describe>(this); }

private:
    void Describe(ToolTipData& data) { data.BuildFrom(*buff, false, false, false); }

    // Held by reference count because the tip asks for it later, whenever it is shown.
    const Ref<BuffDef> buff;
    HoverTip tip;
};

// A titled frame. Its contents are children of the section, but the panel arranges them and passes
// the arrangement to Layout().
class ValdrunInfoEquipmentPanel::Section : public engine::Drawable
{
public:
    explicit Section(std::string_view words)
        : frame(engine::AddPanel(*this, "ContainerBox1")),
          title(engine::AddLabel(*this, words, "Zhavarr22", {.align = "center", .color = ConsoleLook::Title}))
    {
    }
    void Layout(Vector2 size, const engine::Arrangement& contents)
    {
        frame->SetWidth(size.x);
        frame->SetHeight(size.y);
        title->SetTextAreaWidth(size.x);
        title->SetY(std::floor((sectionTitleHeight - title->TextHeight()) / 2) + 4);
        // Contents are centered in what the title and a narrow lower edge leave over: of a height
        // of 220 that is 220 - 44 - 7 = 169.
        contents.PlaceInMiddleOf({0, sectionTitleHeight, size.x, size.y - sectionTitleHeight - sectionEdge / 2});
    }
    Ref<engine::Drawable> AddText(std::string_view words)
    {
        return engine::AddLabel(*this, words, "Verdana16", {.align = "center"});
    }

private:
    const Ref<engine::Drawable> frame, title;
};

// The buttons and texts are created inside the sections, so the sections must be declared before
// them in the class: members are initialized in that order.
ValdrunInfoEquipmentPanel::ValdrunInfoEquipmentPanel(HeroSheetDialog& sheet)
    : sheet(sheet),
      buying(New<Section>(game::Text("get_better_equipment"_sym, "Get Better Equipment"))),
      levelling(New<Section>(game::Text("level_up_equipment"_sym, "Level-Up Equipment"))),
      collection(New<Section>(game::Text("equipment_collection"_sym, "Equipment Collection"))),
      chest(engine::AddButton(*buying, "UI_Inventory_ItemBox", "", chestSize)),
      packages(
          engine::AddButton(*buying, "Button_SimpleGreen", game::Text("see_packages"_sym, "See Packages"), buttonSize)),
      progress(engine::AddButton(
          *collection, "Button_SimpleGreen", game::Text("see_progress"_sym, "See Progress"), buttonSize)),
      chestName(buying->AddText(game::Text("normal_gold_chests"_sym, "Normal Gold Chests"))),
      contractsText(levelling->AddText("")),
      collectionText(collection->AddText(game::Text("equipment_collection_description"_sym,
          "Collect all the different rarities of each loot item in order to complete your collection.")))
{
    // Children are added from back to front: empty places, then sections, then cards. An enlarged
    // card in the third column reaches past the slots and so must lie above the sections.
    for (Slot& slot : slots)
        slot.place = engine::AddPanel(*this, "ContainerBox1");
    for (engine::Drawable* const section : std::initializer_list<engine::Drawable*>{buying, levelling, collection})
        addChild(section);
    for (Slot& slot : slots) {
        slot.card = New<Card>();
        addChild(slot.card);
    }
    chest->OnClick = Bind<&ValdrunInfoEquipmentPanel::ChestClicked>(this);
    packages->OnClick = Bind<&ValdrunInfoEquipmentPanel::PackagesClicked>(this);
    progress->OnClick = Bind<&ValdrunInfoEquipmentPanel::CollectionClicked>(this);
}

// --- Showing

void ValdrunInfoEquipmentPanel::Show()
{
    // Without a definition for this chest its button and name are hidden, and the way to the
    // packages remains.
    const ChestTypeDef* const gold = OstvarsGameDataSet::Instance().GetChestTypeDefByID(goldChest);
    chest->SetVisible(gold);
    chestName->SetVisible(gold);
    if (gold)
        chest->SetIcon(gold->InventoryGraphicID, 8);
    ShowCards();
    ShowContracts();
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    listen(account.LootChanged, Bind<&ValdrunInfoEquipmentPanel::Refresh>(this));
    listen(account.BuffInventoryChanged, Bind<&ValdrunInfoEquipmentPanel::HeldBuffChanged>(this));
}

void ValdrunInfoEquipmentPanel::Hide()
{
    listen.Clear();
}

void ValdrunInfoEquipmentPanel::ShowCards()
{
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // Slot IDs start at 1, so index 0 is slot 1 and index 5 is slot 6. Null means that nothing
        // is worn there, and the empty place is shown instead of the card.
        LootDef* const worn = sheet.GetHero()->GetLootBySlotID(std::int32_t(i) + 1);
        Card& card = *slots[i].card;
        card.SetVisible(worn);
        slots[i].place->SetVisible(!worn);
        if (worn)
            card.Show(sheet.Controller(), *worn);
    }
}

// The best that the player holds.
void ValdrunInfoEquipmentPanel::ShowContracts()
{
    // The member is emptied in the same step, so only the new contracts are in it afterwards. The
    // old ones must also leave the section, which would go on showing them.
    for (const Ref<engine::Drawable>& old : std::exchange(contracts, {}))
        old->RemoveFromParent();
    // A list of its own, which can be filtered and sorted without disturbing the inventory.
    std::vector<Ref<BuffDef>> held = UserData::Instance().BuffHandler().InventoryBuffs();
    std::erase_if(
        held, [](const Ref<BuffDef>& buff) { return !buff->IsBlacksmithingContract() || buff->InventoryAmount() < 1; });
    std::ranges::sort(held, {}, [](const Ref<BuffDef>& buff) { return buff->ID; });
    // After sorting by ID the last ones are taken, so a higher ID counts as better. Of 5 held, 5 -
    // 3 = 2 is the first index shown; of 2 held it is 0. Taking the smaller number first keeps the
    // unsigned subtraction from going below zero.
    const std::size_t first = held.size() - std::min(held.size(), std::size_t(mostContracts));
    // Contracts are still listed when they can't be used, but greyed, and the text below then
    // tells why.
    const bool canBeUsed = sheet.GetHero()->IsFullyEquipped();
    for (std::size_t i = first; i < held.size(); ++i) {
        const auto contract = New<Contract>(*held[i]);
        contract->SetScale(contractScale);
        const auto item = New<BuffItem>(*held[i]);
        item->SetCount(held[i]->InventoryAmount());
        item->SetGreyscale(!canBeUsed);
        contract->addChild(item);
        const Ref<engine::Drawable> levels = engine::AddLabel(*contract,
            TextIf(held[i]->BaseEffectAmount() == 1, {"plus_1_level"_sym, "+1 Level"},
                {"plus_levels"_sym, "+$levels Levels"},
                {{"$levels", engine::Utils::FormatBigNumber(held[i]->BaseEffectAmount())}}),
            "Verdana12");
        // Arranged at the contract's own origin now, because Layout() later sets the finished
        // contracts in a row by their size.
        engine::Column(0, {item, levels}, engine::Across::Middle).PlaceAt({});
        levelling->addChild(contract);
        contracts.push_back(contract);
    }
    engine::ChangeText(*contractsText,
        base::Concat(game::Text("use_blacksmith_contracts"_sym, "Use Blacksmith Contracts to Level-Up Equipment"), "\n",
            canBeUsed ? game::Text("blacksmith_contracts_level_up"_sym,
                            "A random piece of this Valdrun's equipment will have its level increased by the specified "
                            "amount.")
                      : game::Text("blacksmith_contracts_need_equipment"_sym,
                            "This hero needs 6 pieces of equipment to increase equipment levels.")));
}

void ValdrunInfoEquipmentPanel::HeldBuffChanged(BuffDef& changed)
{
    // Other buffs aren't shown here, so their changes don't rebuild the page.
    if (changed.IsBlacksmithingContract())
        Refresh();
}

void ValdrunInfoEquipmentPanel::Refresh()
{
    ShowCards();
    ShowContracts();
    // New contracts have no place yet and the text may have changed its height, so the last size
    // is laid out again.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ValdrunInfoEquipmentPanel::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    // Room for a 200 by 280 card at the usual scale, with an edge around it: 236 by 325.6.
    const Vector2 place{200 * usualScale + 2 * cardEdge, 280 * usualScale + 2 * cardEdge};
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // Index 4 is column 1 of row 1, at 248 and 337.6.
        const Vector2 at{float(i % columns) * (place.x + gap), float(i / columns) * (place.y + gap)};
        slots[i].place->SetPosition(at);
        slots[i].place->SetWidth(place.x);
        slots[i].place->SetHeight(place.y);
        slots[i].card->PlaceAt(at + place / 2, size);
    }
    const float left = columns * (place.x + gap);
    // The sections take the width that the cards leave. On a page of 1144 by 684 the cards and
    // their gaps use 744, so each section is 400 wide and (684 - 24) / 3 = 220 high.
    const Vector2 section{size.x - left, std::floor((size.y - 2 * gap) / 3)};
    // The widths must be set before the columns below are built, because wrapping decides how high
    // the texts are.
    for (engine::Drawable* const text : {contractsText.Get(), collectionText.Get()})
        text->SetTextAreaWidth(section.x - 2 * sectionEdge);
    const auto put = [&](Section& shown, float row, const engine::Arrangement& contents) {
        shown.SetPosition({left, row * (section.y + gap)});
        shown.Layout(section, contents);
    };
    using engine::Across;
    put(*buying, 0, engine::Row(2 * gap, {chest, engine::Column(gap, {chestName, packages}, Across::Middle)}));
    put(*levelling, 1,
        engine::Column(8, {engine::Row(2 * gap, {contracts.begin(), contracts.end()}), contractsText}, Across::Middle));
    put(*collection, 2, engine::Column(gap, {collectionText, progress}, Across::Middle));
}

engine::GamepadElements ValdrunInfoEquipmentPanel::GetAllGamepadElements() const
{
    // Cards come in slot order and before the buttons, and the dialog selects the first element by
    // default. Hidden cards are left out.
    engine::GamepadElements elements;
    for (const Slot& slot : slots)
        if (slot.card->Visible())
            elements.push_back(slot.card.Get());
    for (engine::DrawableButton* const button : {chest.Get(), packages.Get(), progress.Get()})
        elements.push_back(button);
    return elements;
}

// Up and down stay among the buttons at the right: the cards beside them are closer.
bool ValdrunInfoEquipmentPanel::OnGamepadOwnerAxis(
    engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    const engine::GamepadElements buttons{chest.Get(), packages.Get(), progress.Get()};
    // Handles only a push that is more up or down than sideways, and only from one of the buttons.
    // A stick at {0.3, -0.9} qualifies, one at {0.6, 0.6} doesn't. False in the other cases leaves
    // the move to the caller.
    return axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse
        && std::abs(stick.y) > std::abs(stick.x)
        && std::ranges::find(buttons, gamepads.SelectedElement()) != buttons.end()
        && gamepads.SelectInNextRow(buttons, stick.y < 0);
}

// --- Ways to better things

void ValdrunInfoEquipmentPanel::ChestClicked()
{
    // As in the other two click handlers, the sheet is hidden before its successor opens. Its
    // controller is asked for afterwards, so hiding must not destroy the sheet.
    sheet.Hide();
    GameDialogs::Instance().ShowOpenChestDialog(&sheet.Controller());
    GameDialogs::Instance().ShowShopDialog(
        "hero_dialog_chest_button", &sheet.Controller(), {.category = "recommend"_sym, .itemView = true});
}

void ValdrunInfoEquipmentPanel::PackagesClicked()
{
    // Only the deals are passed on, without their IDs. The list may be empty.
    std::vector<PremiumItemDef*> deals;
    for (const auto& [id, deal] : UserData::Instance().PackageDealsHandler().PackageDealsByID())
        deals.push_back(deal);
    sheet.Hide();
    GameDialogs::Instance().ShowPacksInShopDialog("hero_dialog_shop_button", &sheet.Controller(), deals);
}

void ValdrunInfoEquipmentPanel::CollectionClicked()
{
    sheet.Hide();
    GameDialogs::Instance().ShowHeroEquipment(&sheet.Controller());
}

}
