/*
 * Reads familiars from JSON and tracks where the account's copy of each one sits. Assignment tells
 * the kind of place and AssignmentSlots the slot by party; SetAssignment, ReadAssignment and
 * FastReset change them, and GetAssignment writes them in the form that ReadAssignment takes.
 * Giving a familiar a place through SetAssignment drops its entries for other parties. The loot
 * card and its details are built at the first request and updated when the definition is read
 * again.
 */
#include "game/defs/items/familiar_def.h"

#include "base/text.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/field_reader.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr std::int32_t usualHat = 14450;

// In the order of AssignmentType.
constexpr std::string_view assignmentNames[]
    = {"None", "Ultimates", "Clicks", "Seat", "UltimateSpecific", "BuffType", "BuffSpecific", "AutoProgress"};

// The position in the table is the enum value: "Seat" is found at 3, which is
// AssignmentType::Seat. An unknown name gives None.
AssignmentType AssignmentFromName(std::string_view name)
{
    const auto found = std::ranges::find(assignmentNames, name);
    return found == std::end(assignmentNames) ? AssignmentType::None : AssignmentType(found - assignmentNames);
}

// Indexes without a check, so a value added to the enum needs its name in the table as well.
std::string_view NameOf(AssignmentType assignment)
{
    return assignmentNames[static_cast<std::size_t>(assignment)];
}

}

void FamiliarDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("description"_sym, Description);
    read("graphic_id"_sym, GraphicID);
    if (record.Has("cost"_sym))
        cost->ReadData(record["cost"_sym]);
    if (record.Has("properties"_sym)) {
        read("properties"_sym, Properties);
        ReadProperties();
    }
    read("is_available"_sym, IsAvailableNow);
    // Stays last, since the renewed card is built from the name, description and graphic read
    // above.
    RenewCards(*this, chestCard, chestLoot);
}

void FamiliarDef::ReadProperties()
{
    const FieldReader read(Properties);
    read("xl_graphic_id"_sym, graphicXL);
    read("target_offset_x"_sym, TargetOffset.x);
    read("target_offset_y"_sym, TargetOffset.y);
    read("show_only_if_owned"_sym, ShowOnlyIfOwned);
    read("shop_data"_sym, ShopData);
    InFlashSales = SafeRead::Bool(Properties, "in_flash_sale"_sym);
    // A familiar in flash sales counts as premium even when is_premium is not set, so InFlashSales
    // has to be read first.
    IsPremium = InFlashSales || SafeRead::Bool(Properties, "is_premium"_sym);
    if (Properties.Has("trigger"_sym)) {
        // Starts again from the defaults, among them 3 clicks and 30 seconds, so nothing from an
        // earlier read is left in it.
        AlternateGraphicInfo& other = AltGraphicInfo.emplace();
        read("trigger"_sym, other.Trigger);
        read("alternate_graphic_id"_sym, other.GraphicID);
        read("clicks"_sym, other.Clicks);
        read("required_valdrun_id"_sym, other.RequiredValdrun);
        read("time"_sym, other.Time);
    }
    const Json& hat = Properties["hat"_sym];
    HatGraphicID = SafeRead::Int(hat, "graphic_id"_sym, usualHat);
    HatScale = SafeRead::Float(hat, "scale"_sym, 0.6f);
    HatPosition = {float(SafeRead::Int(hat, "x"_sym)), float(SafeRead::Int(hat, "y"_sym))};
    HatRotation = SafeRead::Int(hat, "r"_sym);
    MoveHat = SafeRead::Bool(hat, "move"_sym, true);
}

Ref<FamiliarDef> FamiliarDef::Copy() const
{
    // This takes over the account's state too, which is why the lines below clear it. The cost
    // handle is copied as well, so both definitions share one Cost object.
    const auto copy = New<FamiliarDef>(*this);
    copy->Owned = copy->DidAssignmentChange = false;
    copy->SkinDef = nullptr;
    copy->Assignment = AssignmentType::None;
    copy->AssignmentSlots.Clear();
    return copy;
}

std::int32_t FamiliarDef::LooksID() const
{
    return SkinDef ? SkinDef->GraphicID : GraphicID;
}

std::int32_t FamiliarDef::GetIconFrame(AssignmentType assignment)
{
    switch (assignment) {
    case AssignmentType::Ultimates:
    case AssignmentType::UltimateSpecific:
        return 1;
    case AssignmentType::Seat:
        return 2;
    case AssignmentType::BuffType:
    case AssignmentType::BuffSpecific:
        return 3;
    case AssignmentType::AutoProgress:
        return 4;
    // None and Clicks end here.
    default:
        return 0;
    }
}

std::int32_t FamiliarDef::GemCost() const
{
    // A price of 0 gems gives 0 and not −1; IsGemPurchase turns down both.
    return cost->Type == CostType::Gems ? static_cast<std::int32_t>(cost->Amount) : -1;
}

std::int32_t FamiliarDef::PremiumItemID() const
{
    return cost->Type == CostType::Fiat ? cost->DefID : -1;
}

bool FamiliarDef::IsPatronShopItem() const
{
    // One matching effect in one shop item is enough. The result is not kept, so every call
    // searches the items again.
    const auto gives = [this](const Json& effect) {
        return SafeRead::GetString(effect, "type"_sym) == "familiar" && SafeRead::Int(effect, "familiar_id"_sym) == ID;
    };
    return std::ranges::any_of(OstvarsGameDataSet::Instance().PatronShopItemDefines(),
        [&gives](const Ref<PatronShopItemDef>& item) { return std::ranges::any_of(item->Effects, gives); });
}

bool FamiliarDef::IsOwned() const
{
    // Asks the account's copy and not the Owned field of this object. A familiar that the handler
    // does not find counts as not owned.
    const FamiliarDef* const own = UserData::Instance().FamiliarHandler().GetFamiliarByID(ID);
    return own && own->Owned;
}

std::int32_t FamiliarDef::GetAssignedInstance() const
{
    return IsAssigned() && !AssignmentSlots.IsEmpty() ? (*AssignmentSlots.begin()).key : -1;
}

bool FamiliarDef::SetAssignment(AssignmentType assignment, std::int32_t slot, std::int32_t party, bool fireChanged)
{
    const std::int32_t logged = UserData::Instance().DebugFamiliarsLevel;
    // True when the familiar has an entry for some party other than the one given.
    const bool elsewhere
        = std::ranges::any_of(AssignmentSlots, [party](const auto& entry) { return entry.key != party; });
    // Clearing one party must not take the familiar from another. With slots {1: 2, 3: 0}, None
    // for party 3 leaves {1: 2} and the assignment as it was. The false result tells the caller
    // that the familiar still has a place, and no event fires.
    if (assignment == AssignmentType::None && IsAssigned() && elsewhere) {
        if (logged > 0) {
            std::string slots;
            for (const auto& [id, place] : AssignmentSlots)
                slots += base::Concat(slots.empty() ? "" : ",", id, ":", place);
            FamiliarSlot::AddFamiliarMoveLog(base::Concat("FamiliarDef.SetAssignment(", NameOf(assignment), ", ", slot,
                ", ", party, ") Edge Case: Assignment:", NameOf(Assignment), " AssignmentSlots:", slots));
        }
        AssignmentSlots.Remove(party);
        return false;
    }
    // A party without an entry reads as slot −1, so moving from slot 2 of party 1 to slot 2 of
    // party 3 counts as a change.
    if (assignment != Assignment || slot != GetInstanceAssignmentSlot(party)) {
        DidAssignmentChange = true;
        if (logged > 1)
            FamiliarSlot::AddFamiliarMoveLog(base::Concat("Familiar ", ID, " set ", NameOf(assignment), " in ", party));
    }
    // Set before the test below, which has to see the new value: a real place first empties the
    // slots, so only this party's entry remains. With None the slot is still written, but
    // GetAssignedInstance and GetAssignment check IsAssigned before they look at it.
    Assignment = assignment;
    if (IsAssigned())
        AssignmentSlots.Clear();
    AssignmentSlots[party] = slot;
    // Comes after the fields are set, so listeners see the new place. It depends on fireChanged
    // alone and also fires when the place is the same as before.
    if (fireChanged)
        CallAssignmentChanged();
    return true;
}

// The first entry names the kind of place and its number: {"Seat": 2, "game_instance_id": 3}.
void FamiliarDef::ReadAssignment(const Json& data)
{
    // Without the key the present assignment stays; an empty value, or one that is not a
    // dictionary, sets it to None.
    if (!data.Has("assignment"_sym))
        return;
    Assignment = AssignmentType::None;
    const Json& record = data["assignment"_sym];
    const Json::Dictionary* const fields = record.AsDictionary();
    if (!fields || fields->IsEmpty())
        return;
    const auto& [name, slot] = *fields->begin();
    Assignment = AssignmentFromName(name.Text());
    const bool forBuffs = Assignment == AssignmentType::BuffType || Assignment == AssignmentType::BuffSpecific;
    // With the setting off, a saved buff place is read as None, and so gets no slot below.
    if (forBuffs && !GameSettings::Instance().NewBuffFamiliars)
        Assignment = AssignmentType::None;
    AssignmentSlots.Clear();
    // {"Seat": 2, "game_instance_id": 3} becomes Seat with slots {3: 2}. A party number below 1 is
    // raised to 1.
    if (IsAssigned())
        AssignmentSlots[std::max(1, SafeRead::Int(record, "game_instance_id"_sym))] = slot.To<std::int32_t>(0);
}

Json FamiliarDef::GetAssignment() const
{
    Json record = Json::Dictionary();
    if (IsAssigned() && !AssignmentSlots.IsEmpty()) {
        const auto& [party, slot] = *AssignmentSlots.begin();
        // The kind of place goes in before the party number, because ReadAssignment takes the
        // first entry as the place.
        record.Set(NameOf(Assignment), slot);
        record.Set("game_instance_id"_sym, party);
    }
    return record;
}

void FamiliarDef::FastReset()
{
    // Cleared before the displays are asked, so that they meet a familiar without a place. This
    // bypasses SetAssignment, so these two lines fire no event.
    Assignment = AssignmentType::None;
    AssignmentSlots.Clear();
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances()) {
        if (party->State() != InstanceState::Running)
            continue;
        FamiliarDisplay& display = party->Controller()->GetFamiliarDisplay();
        // The reason is set only around this one call and cleared right after, so that it does not
        // stick to later changes of the display.
        display.ShouldBeRemovingReason = "HandleOfflineResetFamiliars";
        display.PlaceInEmptySlot(*this, true);
        display.ShouldBeRemovingReason.clear();
    }
}

ChestCardDef* FamiliarDef::GetChestCardDef() const
{
    if (chestCard)
        return chestCard;
    chestCard = ChestCardDef::Of(CardType::Gear, Rarity::Epic, Name, Description, GraphicID);
    return chestCard;
}

ChestLootDetails* FamiliarDef::GetChestLootDetails() const
{
    // Needs the card and makes it if there is none yet, so kept loot comes with a kept card.
    if (!chestLoot)
        chestLoot = ChestLootDetails::Of(LootType::Familiar, ID, &ChestLootDetails::AddFamiliarID,
            &ChestLootDetails::AddFamiliarAmount, *GetChestCardDef());
    return chestLoot;
}

}
