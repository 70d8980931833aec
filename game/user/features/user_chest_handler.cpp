/*
 * Keeps the player's chest counts by type and the chest packs by id, and announces changes through
 * the event dispatcher. ReadData takes in what the server tells: counts go through SetChestCount,
 * packs through ReadPack. A fall in the counts of the same account is also queued in
 * openedUnheard, and Update reports it later as opened chests. Queries for packed or single chests
 * combine counts and packs, so both have to be current.
 */
#include "game/user/features/user_chest_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

// --- Counts

std::int32_t UserChestHandler::GetChestCount(std::int32_t typeID, std::optional<PackMode> mode) const
{
    if (!mode)
        return counts.Get(typeID);
    std::int32_t inPacks = 0;
    for (const ChestPack* const pack : GetChestPacksByChestTypeID(typeID))
        inPacks += pack->ChestsRemaining();
    // With 12 chests in counts and 5 remaining in packs, 5 are packed and 7 single.
    return mode == PackMode::PackChests ? inPacks : counts.Get(typeID) - inPacks;
}

std::vector<std::pair<std::int32_t, std::int32_t>> UserChestHandler::CountsOf(PackMode mode) const
{
    std::vector<std::pair<std::int32_t, std::int32_t>> found;
    for (const auto& [type, total] : counts)
        if (const std::int32_t count = GetChestCount(type, mode); count > 0)
            found.emplace_back(type, count);
    return found;
}

std::vector<std::pair<std::int32_t, std::int32_t>> UserChestHandler::NonPackChestCounts() const
{
    return CountsOf(PackMode::SingleChests);
}

std::vector<std::pair<std::int32_t, std::int32_t>> UserChestHandler::PackChestCounts() const
{
    return CountsOf(PackMode::PackChests);
}

namespace
{

template <class Count>
std::int32_t SumOverChestTypes(bool (*wanted)(const ChestTypeDef&), const Count& count)
{
    // Runs over the defined types, not over counts, so chests of a type without a definition are
    // left out.
    std::int32_t sum = 0;
    for (const Ref<ChestTypeDef>& type : OstvarsGameDataSet::Instance().ChestTypeDefines())
        if (wanted(*type))
            sum += count(type->ID);
    return sum;
}

bool IsNormal(const ChestTypeDef& type)
{
    return !SafeRead::Bool(type.Details, "premium"_sym);
}

bool IsGenericRare(const ChestTypeDef& type)
{
    return !IsNormal(type) && !type.IsBaseChest();
}

}

std::int32_t UserChestHandler::TotalNormalChestCount() const
{
    return SumOverChestTypes(IsNormal, [this](std::int32_t type) { return GetChestCount(type); });
}

std::int32_t UserChestHandler::GenericRareChestsCount() const
{
    return SumOverChestTypes(IsGenericRare, [this](std::int32_t type) { return GetChestCount(type); });
}

std::int32_t UserChestHandler::GenericRareChestsOpenedCount() const
{
    return SumOverChestTypes(
        IsGenericRare, [this](std::int32_t type) { return ParentUser().StatHandler().GetChestsOpenedByType(type); });
}

void UserChestHandler::SetChestCount(std::int32_t typeID, std::int32_t count, bool opened)
{
    const std::int32_t before = counts.Get(typeID);
    // A type without chests has no entry, and Get gives 0 for it.
    if (count > 0)
        counts[typeID] = count;
    else
        counts.Remove(typeID);
    // Clamped like the stored value: from 2 to -3 the change is -2. The events come after counts
    // is written, so listeners read the new count.
    const std::int32_t change = std::max(count, 0) - before;
    if (change == 0)
        return;
    UserEventDispatcher& events = ParentUser().EventDispatcher();
    // Going from 5 to 2 with opened set reports 3 opened chests first, then the change of -3.
    if (change < 0 && opened)
        events.FireGenericChestOpened(typeID, -change);
    events.FireChestsChanged(typeID, change);
    events.FireChestsUpdated(typeID);
}

void UserChestHandler::AddChests(std::int32_t typeID, std::int32_t amount, bool opened)
{
    SetChestCount(typeID, GetChestCount(typeID) + amount, opened);
}

// --- Packs. The counts include their chests.

std::vector<ChestPack*> UserChestHandler::ChestPacks() const
{
    std::vector<ChestPack*> all;
    // The packs stay owned by the handler; ReadAllPacks can drop some, so don't keep these
    // pointers across it.
    for (const auto& [id, pack] : packs)
        all.push_back(pack);
    return all;
}

std::vector<ChestPack*> UserChestHandler::GetChestPacksByChestTypeID(std::int32_t typeID) const
{
    std::vector<ChestPack*> found;
    for (const auto& [id, pack] : packs)
        if (pack->ChestType->ID == typeID)
            found.push_back(pack);
    return found;
}

ChestPack* UserChestHandler::ReadPack(const Json& record)
{
    const std::int32_t id = SafeRead::Int(record, "pack_id"_sym);
    const std::int32_t typeID = SafeRead::Int(record, "chest_type_id"_sym);
    // Looked up before packs[id], which would otherwise leave an empty entry for the pack queries
    // to dereference.
    ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(typeID);
    if (!type) {
        base::Log::Warning(base::Concat("Pack ", id, " has chests of the unknown type ", typeID));
        return nullptr;
    }
    Ref<ChestPack>& pack = packs[id];
    // Has to be read before the fields are overwritten. A pack going from 7 remaining chests to 6
    // reports -1, a new one its whole remainder. A known pack is updated in place, so pointers to
    // it stay valid.
    const std::int32_t before = pack ? pack->ChestsRemaining() : 0;
    if (!pack)
        pack = New<ChestPack>();
    pack->PackID = id;
    pack->ChestType = type;
    pack->TotalChests = SafeRead::Int(record, "total_chests"_sym);
    pack->OpenedChests = SafeRead::Int(record, "opened_chests"_sym);
    pack->GuaranteedLoot = record["guaranteed_loot"_sym];
    ParentUser().EventDispatcher().FireChestPackUpdated(id);
    ParentUser().EventDispatcher().FireChestsChanged(typeID, pack->ChestsRemaining() - before);
    return pack;
}

void UserChestHandler::ReadAllPacks(const Json& records)
{
    // The records are taken as the complete list, so packs not noted here are dropped below. One
    // with an unknown chest type isn't noted either.
    Set<std::int32_t> there;
    for (const Json& record : records.Items())
        if (const ChestPack* const pack = ReadPack(record))
            there.Add(pack->PackID);
    std::erase_if(packs, [&there](const auto& entry) { return !there.Contains(entry.first); });
}

void UserChestHandler::ReadPackDetails(const Json& answer)
{
    if (answer.Has("available_in_shop"_sym))
        availableInShop[SafeRead::Int(answer, "chest_id"_sym)] = SafeRead::Bool(answer, "available_in_shop"_sym);
    // A single pack comes as a dictionary, several as a list. An empty dictionary holds no pack
    // and isn't read as one.
    const Json& details = answer["pack_details"_sym];
    if (const Json::Dictionary* const record = details.AsDictionary(); record && !record->IsEmpty())
        ReadPack(details);
    for (const Json& record : details.Items())
        ReadPack(record);
}

void UserChestHandler::ReadData(const Json& details)
{
    if (details.Has("chests"_sym)) {
        const Dictionary<std::int32_t, std::int32_t> told = SafeRead::DictIntInt(details, "chests"_sym);
        // After a change of account, a lower count is a difference between two players, not an
        // opening, and isn't queued.
        const bool isOtherAccount = countedUser != ParentUser().UserID;
        countedUser = ParentUser().UserID;
        // Loops over a copy, since SetChestCount can remove entries. With 8 held and 5 told, 3 are
        // queued as opened; a type that isn't told falls to 0.
        for (const auto& [type, count] : Dictionary(counts)) {
            if (const std::int32_t gone = count - told.Get(type); gone > 0 && !isOtherAccount)
                openedUnheard.emplace_back(type, gone);
            if (!told.Contains(type))
                SetChestCount(type, 0, true);
        }
        for (const auto& [type, count] : told)
            SetChestCount(type, count, true);
    }
    if (details.Has("chest_packs"_sym))
        ReadAllPacks(details["chest_packs"_sym]);
}

// Quests count nothing while the account is read.
void UserChestHandler::Update(float, bool)
{
    if (openedUnheard.empty())
        return;
    // The list is taken out first, so that anything queued during the events waits for the next
    // Update and doesn't disturb this loop. Types without a definition are dropped.
    for (const auto& [type, count] : std::exchange(openedUnheard, {}))
        if (ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(type))
            ParentUser().EventDispatcher().FireOpenedChests(*chest, count, {});
}

}
