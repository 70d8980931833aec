/*
 * Holds the player's familiars by id, each a copy of its definition with its own assignment and
 * worn skin, and the unlocked skins as pointers to the shared definitions. ReadData fills both
 * from the server, and the Buy methods add to them when the answer comes. Assignments change on
 * the copies themselves, so AddSaveData finds the moves by a flag on each familiar. It gathers
 * their ids in unconfirmed and sends them with each save until SaveFinished clears them.
 */
#include "game/user/features/user_familiar_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/gem_purchase.h"

namespace game
{

// --- Familiars and their slots

FamiliarDef* UserFamiliarHandler::GetFamiliarByID(std::int32_t id) const
{
    return familiars.Get(id);
}

bool UserFamiliarHandler::Discovered() const
{
    // The tutorial state keeps this true for a player who owns none.
    return !familiars.IsEmpty() || ParentUser().CompletedProtipTutorialStates.Contains("familiars"_sym);
}

std::vector<FamiliarDef*> UserFamiliarHandler::FamiliarsAvailable(const QuellaneGameInstance& party) const
{
    std::vector<FamiliarDef*> found;
    for (const auto& [id, familiar] : familiars)
        if (!familiar->IsAssigned() || familiar->AssignmentSlots.Contains(party.GameInstanceId()))
            found.push_back(familiar);
    return found;
}

std::vector<FamiliarDef*> UserFamiliarHandler::FamiliarsInInstance(const QuellaneGameInstance& party) const
{
    std::vector<FamiliarDef*> found;
    for (const auto& [id, familiar] : familiars)
        if (familiar->AssignmentSlots.Contains(party.GameInstanceId()))
            found.push_back(familiar);
    return found;
}

bool UserFamiliarHandler::HasFamiliarInSlot(
    const QuellaneGameInstance& party, AssignmentType assignment, std::int32_t slot) const
{
    // A familiar with the same slot number under another assignment type doesn't count.
    return std::ranges::any_of(familiars, [&](const auto& entry) {
        return entry.value->Assignment == assignment
            && entry.value->GetInstanceAssignmentSlot(party.GameInstanceId()) == slot;
    });
}

std::int32_t UserFamiliarHandler::UnaassignedCount() const
{
    return static_cast<std::int32_t>(
        std::ranges::count_if(familiars, [](const auto& entry) { return !entry.value->IsAssigned(); }));
}

FamiliarDef* UserFamiliarHandler::GetUnassignedFamiliar() const
{
    // Takes the first free one in the dictionary's order.
    for (const auto& [id, familiar] : familiars)
        if (!familiar->IsAssigned())
            return familiar;
    return nullptr;
}

void UserFamiliarHandler::HandleOfflineResetFamiliars(std::span<const std::int32_t> familiarIDs)
{
    // Ids of familiars that aren't owned are skipped.
    for (const std::int32_t id : familiarIDs)
        if (FamiliarDef* const familiar = GetFamiliarByID(id))
            familiar->FastReset();
}

// --- New ones

void UserFamiliarHandler::AddFamiliar(std::int32_t familiarID)
{
    const FamiliarDef* const def = OstvarsGameDataSet::Instance().GetFamiliarDefByID(familiarID);
    if (!def)
        return;
    // Adds an empty entry if there is none. A familiar that is already owned keeps its copy, and
    // with it its assignment, but the unlock event is fired again.
    Ref<FamiliarDef>& familiar = familiars[familiarID];
    if (!familiar) {
        familiar = def->Copy();
        familiar->Owned = true;
    }
    ParentUser().EventDispatcher().FireFamiliarUnlocked(*familiar);
}

void UserFamiliarHandler::AddFamiliarSkin(std::int32_t skinID)
{
    FamiliarSkinDef* const skin = OstvarsGameDataSet::Instance().GetFamiliarSkinDefByID(skinID);
    if (!skin)
        return;
    // Definitions are shared, so comparing pointers finds a duplicate. The event is fired for a
    // duplicate too.
    if (std::ranges::find(unlockedSkins, skin) == unlockedSkins.end())
        unlockedSkins.push_back(skin);
    ParentUser().EventDispatcher().FireFamiliarSkinUnlocked(*skin);
}

std::vector<FamiliarSkinDef*> UserFamiliarHandler::GetAvailableSkins(std::int32_t familiarID) const
{
    std::vector<FamiliarSkinDef*> skins;
    std::ranges::copy_if(unlockedSkins, std::back_inserter(skins),
        [=](const FamiliarSkinDef* skin) { return skin->FamiliarID == familiarID; });
    return skins;
}

void UserFamiliarHandler::BuyFamiliar(std::int32_t familiarID, LootCallback done)
{
    ServerRequests::Instance().BuyFamiliar(familiarID, Bind(this, [this, done](const Json& answer) {
        const ChestLootList loot = BookGemPurchase(
            ParentUser(), answer, "familiar_id"_sym, "familiar", Bind<&UserFamiliarHandler::AddFamiliar>(this));
        FamiliarDef* const bought
            = OstvarsGameDataSet::Instance().GetFamiliarDefByID(SafeRead::Int(answer, "familiar_id"_sym));
        // The purchase event needs loot from the booking and a known id; it carries the shared
        // definition, not the owned copy. `done` is called in either case, with empty loot if the
        // booking gave none.
        if (!loot.empty() && bought)
            ParentUser().EventDispatcher().FireFamiliarPurchased(*bought);
        done(loot);
    }));
}

void UserFamiliarHandler::BuyFamiliarSkin(std::int32_t skinID, LootCallback done)
{
    ServerRequests::Instance().BuyGemItem("familiar_skin", skinID, Bind(this, [this, done](const Json& answer) {
        done(BookGemPurchase(ParentUser(), answer, "familiar_skin_id"_sym, "famiiliar_skin", // the statistics' name
            Bind<&UserFamiliarHandler::AddFamiliarSkin>(this)));
    }));
}

// --- Reading and saving

void UserFamiliarHandler::ReadData(const Json& details)
{
    // Details without familiars change nothing here, not even the skins.
    if (!details.Has("familiars"_sym))
        return;
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    familiars.Clear();
    unconfirmed.Clear(); // what the server has counts now
    for (const Json& record : details["familiars"_sym].Items())
        if (const FamiliarDef* const def = defs.GetFamiliarDefByID(SafeRead::Int(record, "familiar_id"_sym))) {
            const Ref<FamiliarDef> familiar = def->Copy();
            familiar->ReadAssignment(record);
            familiar->Owned = true;
            familiars[def->ID] = familiar;
        }
    // Without this key the skins unlocked so far stay.
    if (details.Has("unlocked_familiar_skins"_sym)) {
        unlockedSkins.clear();
        for (const std::int32_t id : SafeRead::ListInt(details, "unlocked_familiar_skins"_sym))
            if (FamiliarSkinDef* const skin = defs.GetFamiliarSkinDefByID(id))
                unlockedSkins.push_back(skin);
    }
    unknownWornSkins.clear();
    // Needs the familiars read above, since a worn skin is set on the owned copy. If the skin has
    // no definition or its familiar isn't owned, the id is kept so that the next save doesn't lose
    // it.
    for (const Json& record : details["assigned_familiar_skins"_sym].Items()) {
        if (SafeRead::Int(record, "active"_sym) < 1)
            continue;
        const std::int32_t id = SafeRead::Int(record, "familiar_skin_id"_sym);
        FamiliarSkinDef* const skin = defs.GetFamiliarSkinDefByID(id);
        if (FamiliarDef* const familiar = skin ? GetFamiliarByID(skin->FamiliarID) : nullptr)
            familiar->SkinDef = skin;
        else
            unknownWornSkins.push_back(id);
    }
}

void UserFamiliarHandler::AddSaveData(Json& save, bool)
{
    Json moved = Json::Dictionary();
    Json::List skins(unknownWornSkins.begin(), unknownWornSkins.end()); // of a familiar's skins the last one counts
    for (const auto& [id, familiar] : familiars) {
        // Takes the flag back and remembers the id instead. If familiar 5 moves and that save
        // fails, the flag is already false at the next one, but 5 is still in unconfirmed and is
        // sent again with its current assignment.
        if (std::exchange(familiar->DidAssignmentChange, false))
            unconfirmed.Add(id);
        if (unconfirmed.Contains(id))
            moved.Set(std::string_view(base::Concat(id)), familiar->GetAssignment());
        if (familiar->SkinDef)
            skins.emplace_back(familiar->SkinDef->ID);
    }
    save.Set("familiar_assignments"_sym, std::move(moved));
    save.Set("familiar_skin_assignments"_sym, std::move(skins));
}

void UserFamiliarHandler::SaveFinished(const Json&)
{
    // A move made after the save was put together isn't lost: its flag is still set on the
    // familiar, and the next AddSaveData picks it up.
    unconfirmed.Clear();
}

}
