/*
 * Holds a campaign's definition together with one party's progress in it. ReadData fills the
 * definition, Copy makes a fresh one for a party, and ReadUserData replaces the progress with what
 * the server sends. The ID lists then answer whether an adventure is available, completed or
 * locked: patron 0 means the plain lists, other patrons have lists by tier. Adventures are copied
 * on first use from the shared definitions and linked back to this campaign, and the location and
 * map queries filter those copies by the progress.
 */
#include "game/defs/campaigns/campaign_def.h"

#include "base/number.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/location_def.h"
#include "game/defs/campaigns/map_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

namespace
{

bool Contains(std::span<const std::int32_t> ids, std::int32_t id)
{
    return std::ranges::find(ids, id) != ids.end();
}

// Adventures for free play may be played again and again, so they aren't part of the progress.
std::int32_t CountNonRepeatable(std::span<const std::int32_t> ids)
{
    // An id without a definition isn't counted either, so unknown adventures affect neither side
    // of the progress.
    return static_cast<std::int32_t>(std::ranges::count_if(ids, [](std::int32_t id) {
        const AdventureDef* const adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(id);
        return adventure && !adventure->IsRepeatable();
    }));
}

}

void CampaignDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    ShortName = SafeRead::GetString(record, "short_name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    ButtonGraphicID = SafeRead::Int(record, "icon_graphic_id"_sym);
    CollectionIconGraphicID = SafeRead::Int(record, "collection_icon_graphic_id"_sym);
    CollectionNameGraphicID = SafeRead::Int(record, "collection_name_graphic_id"_sym);
    ResetCurrencyID = SafeRead::Int(record, "reset_currency_id"_sym);
    GameChanges = SafeRead::ListObject(record, "game_changes"_sym);
    Requirements = SafeRead::ListObject(record, "requirements"_sym);
    Properties = record["properties"_sym];
    // Has to follow Properties and ButtonGraphicID: the map graphic is read from the one and falls
    // back to the other.
    GamepadMapGraphicID = SafeRead::Int(Properties, "gamepad_map_graphic_id"_sym, ButtonGraphicID);
}

ResetCurrencyDef* CampaignDef::GetResetCurrency() const
{
    // Found through the account's handler and not through the definitions, so the result belongs
    // to the account.
    return UserData::Instance().ResetCurrencyHandler().GetResetCurrencyByID(ResetCurrencyID);
}

bool CampaignDef::IsEvent() const
{
    return SafeRead::Bool(Properties, "is_event"_sym);
}

bool CampaignDef::IsTimeGate() const
{
    return SafeRead::Bool(Properties, "is_time_gate"_sym);
}

bool CampaignDef::IsTrials() const
{
    return SafeRead::Bool(Properties, "is_trials"_sym);
}

bool CampaignDef::IsSpecial() const
{
    return SafeRead::Bool(Properties, "is_special"_sym);
}

bool CampaignDef::ShowOnCampaignRibbon() const
{
    // Shown unless the properties say otherwise, so a campaign has to opt out. HasCampaignMap
    // works the same way.
    return SafeRead::Bool(Properties, "show_on_campaign_ribbon"_sym, true);
}

bool CampaignDef::HasCampaignMap() const
{
    return SafeRead::Bool(Properties, "has_map"_sym, true);
}

bool CampaignDef::IsForEvent() const
{
    // Unlike IsEvent, which reads a property, this looks for a requirement that an event is
    // active. The two may differ for the same campaign.
    return std::ranges::any_of(Requirements,
        [](const Json& record) { return SafeRead::GetString(record, "condition"_sym) == "event_active"; });
}

bool CampaignDef::IsPermanentCampaign() const
{
    // One reason is enough to exclude a campaign: tied to an event, hidden from the ribbon or
    // special.
    return !IsForEvent() && ShowOnCampaignRibbon() && !IsSpecial();
}

// Progress stays behind: the copy's party reads its own with ReadUserData.
Ref<CampaignDef> CampaignDef::Copy() const
{
    // A new definition member has to be added here too, or the copies lose it. The adventures
    // aren't copied: the copy builds its own in Adventures, linked to itself and not to the
    // original.
    const auto copy = New<CampaignDef>();
    copy->ID = ID;
    copy->Name = Name;
    copy->ShortName = ShortName;
    copy->Description = Description;
    copy->ButtonGraphicID = ButtonGraphicID;
    copy->GamepadMapGraphicID = GamepadMapGraphicID;
    copy->CollectionIconGraphicID = CollectionIconGraphicID;
    copy->CollectionNameGraphicID = CollectionNameGraphicID;
    copy->ResetCurrencyID = ResetCurrencyID;
    copy->GameChanges = GameChanges;
    copy->Requirements = Requirements;
    copy->Properties = Properties;
    return copy;
}

// --- A party's progress

void CampaignDef::ReadUserData(const Json& record)
{
    // Each read replaces the former progress as a whole, so the record must be complete; what it
    // leaves out isn't kept from before.
    VisiblePathIDs = SafeRead::SymbolSet(record, "visible_path_ids"_sym);
    VisibleLocationIDs = SafeRead::ListInt(record, "visible_location_ids"_sym);
    availableAdventures = SafeRead::ListInt(record, "available_adventure_ids"_sym);
    completedAdventures = SafeRead::ListInt(record, "completed_adventure_ids"_sym);
    lockedAdventures = SafeRead::ListInt(record, "locked_adventure_ids"_sym);
    difficulties = ReadDifficulties(record, "adventure_difficulties"_sym);
    // Cleared because the loop below adds patron by patron; a patron missing from the new record
    // would otherwise keep its old difficulties.
    difficultiesByPatron.Clear();
    const Json& byPatron = record["patron_adventure_difficulties"_sym];
    if (byPatron.AsDictionary())
        for (const auto& [patron, adventures] : *byPatron.AsDictionary())
            if (const auto id = base::ParseInteger(patron.Text()))
                difficultiesByPatron[std::int32_t(*id)] = ReadDifficulties(byPatron, patron.AsSymbol());
    // Cleared first since the assignment depends on the field being there; otherwise old flags
    // would survive a record without it.
    AdventureConditionsMet.Clear();
    if (record.Has("adventure_conditions"_sym))
        AdventureConditionsMet = SafeRead::DictIntListBool(record, "adventure_conditions"_sym);
    IsLocked = SafeRead::Bool(record, "locked"_sym);
    CampaignConditions = SafeRead::ListBool(record, "campaign_conditions"_sym);
    availableByPatron = ReadByPatronTier(record["available_patron_adventure_ids"_sym]);
    completedByPatron = ReadByPatronTier(record["completed_patron_adventure_ids"_sym]);
    // Needs the available and locked lists read above, so it has to come after them.
    FindMaps();
}

// The server lists them by adventure: {"10": {"2": [1, 3]}} is adventure 10 with patron 2 at the tiers 1 and 3.
CampaignDef::ByPatronTier CampaignDef::ReadByPatronTier(const Json& adventures)
{
    // Turns the nesting round, so that a lookup by patron and tier gives the whole list of
    // adventures. The example above becomes result[2][1] = {10} and result[2][3] = {10}.
    ByPatronTier result;
    if (!adventures.AsDictionary())
        return result;
    for (const auto& [adventure, patrons] : *adventures.AsDictionary()) {
        const auto adventureID = base::ParseInteger(adventure.Text());
        // A broken entry is skipped by itself and the others are still read.
        if (!adventureID || !patrons.AsDictionary())
            continue;
        for (const auto& [patron, tiers] : *patrons.AsDictionary())
            if (const auto patronID = base::ParseInteger(patron.Text()))
                for (const Json& tier : tiers.Items())
                    result[std::int32_t(*patronID)][tier.To<std::int32_t>(0)].push_back(std::int32_t(*adventureID));
    }
    return result;
}

CampaignDef::Difficulties CampaignDef::ReadDifficulties(const Json& record, Symbol key)
{
    Difficulties result;
    if (record.Has(key))
        for (const auto& [adventure, difficulty] : SafeRead::DictIntInt(record, key))
            result[adventure] = static_cast<AdventureDifficulty>(std::clamp(difficulty, 0, 3));
    return result;
}

void CampaignDef::FindMaps()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Built anew from the lists, so a map whose adventures are gone disappears.
    AvailableMaps.clear();
    // Maps of available adventures come first, then those of locked ones. Lists without a patron
    // are used, so the result is the same for all patrons.
    for (const AdventureIDs* ids : {&availableAdventures, &lockedAdventures})
        for (const std::int32_t id : *ids) {
            const AdventureDef* const adventure = definitions.GetAdventureDefByID(id);
            const LocationDef* const location
                = adventure ? definitions.GetLocationDefByID(adventure->LocationID) : nullptr;
            // An adventure or location without a definition, or a location without a map, simply
            // adds nothing.
            MapDef* const map = location ? location->GetMapDef() : nullptr;
            // Several adventures often share a map, which must be listed once.
            if (map && std::ranges::find(AvailableMaps, map) == AvailableMaps.end())
                AvailableMaps.push_back(map);
        }
}

// Patron 0 means no patron and ignores the tier. An unknown patron or tier gives an empty list, a
// static one because a reference is returned.
const std::vector<std::int32_t>& CampaignDef::GetAvailableAdventureIDs(std::int32_t patron, std::int32_t tier) const
{
    static const AdventureIDs none;
    if (patron == 0)
        return availableAdventures;
    const auto* const tiers = availableByPatron.Find(patron);
    const AdventureIDs* const found = tiers ? tiers->Find(tier) : nullptr;
    return found ? *found : none;
}

// Follows the same rules for patron and tier as GetAvailableAdventureIDs, so the two results can
// be compared.
const std::vector<std::int32_t>& CampaignDef::GetCompletedAdventureIDs(std::int32_t patron, std::int32_t tier) const
{
    static const AdventureIDs none;
    if (patron == 0)
        return completedAdventures;
    const auto* const tiers = completedByPatron.Find(patron);
    const AdventureIDs* const found = tiers ? tiers->Find(tier) : nullptr;
    return found ? *found : none;
}

bool CampaignDef::IsAdventureAvailable(std::int32_t adventure, std::int32_t patron, std::int32_t tier) const
{
    return Contains(GetAvailableAdventureIDs(patron, tier), adventure);
}

bool CampaignDef::IsAdventureCompleted(std::int32_t adventure, std::int32_t patron, std::int32_t tier) const
{
    return Contains(GetCompletedAdventureIDs(patron, tier), adventure);
}

bool CampaignDef::IsAdventureLocked(std::int32_t adventure, std::int32_t patron, std::int32_t tier) const
{
    // The locked list exists just for play without a patron. With one, an adventure counts as
    // locked when it isn't available at that tier, and so does an id that belongs to another
    // campaign.
    return patron == 0 ? Contains(lockedAdventures, adventure) : !IsAdventureAvailable(adventure, patron, tier);
}

AdventureDifficulty CampaignDef::GetAdventureDifficulty(std::int32_t adventure, std::int32_t patron) const
{
    const Difficulties* const own = difficultiesByPatron.Find(patron); // patrons want more areas
    const AdventureDifficulty usual = difficulties.Get(adventure, AdventureDifficulty::Easy);
    // A patron's list may cover a part of the adventures; the others keep their usual difficulty,
    // and that is Easy if none was sent.
    return own ? own->Get(adventure, usual) : usual;
}

// A share from the adventures that count: with 8 available, 2 locked and 4 completed it is 4 / 10
// = 0.4. For a patron the available and completed ones are those of tier 1, while the locked ones
// come from the list without a patron.
float CampaignDef::GetCampaignProgress(std::int32_t patron) const
{
    const std::int32_t all
        = CountNonRepeatable(GetAvailableAdventureIDs(patron, 1)) + CountNonRepeatable(lockedAdventures);
    // The test keeps a campaign without countable adventures from dividing by zero.
    return all < 1 ? 0 : float(CountNonRepeatable(GetCompletedAdventureIDs(patron, 1))) / float(all);
}

// --- Its adventures

const std::vector<Ref<AdventureDef>>& CampaignDef::Adventures() const
{
    // Filled on first use and kept, so later calls return the same objects and pointers to them
    // stay usable. If no definition has this campaign's ID, the search runs again on the next
    // call.
    if (adventures.empty())
        for (const Ref<AdventureDef>& adventure : OstvarsGameDataSet::Instance().AdventureDefines())
            if (adventure->CampaignID == ID) {
                // Copies are needed because the link set below differs by party; setting it on the
                // shared definition would make the parties overwrite each other's campaign.
                adventures.push_back(adventure->Copy());
                adventures.back()->SetCampaignDef(const_cast<CampaignDef&>(*this));
            }
    return adventures;
}

bool CampaignDef::ShowsAdventure(const AdventureDef& adventure, QuellaneGameInstance& party) const
{
    const UserInstancePatronHandler& patrons = party.PatronHandler();
    // An event campaign, or the one that unlocks the next party, is shown as without a patron even
    // if one is active.
    if (!IsEvent() && patrons.HasPatronActive() && ID != UserData::Instance().NextInstanceUnlockCampaign)
        return IsAdventureAvailable(adventure.ID, patrons.ActivePatronID(), patrons.ActiveTier());
    // Locked adventures are shown too, so that players see what is still to come. With a patron,
    // above, just the available ones are.
    return IsAdventureAvailable(adventure.ID, 0, 0) || Contains(lockedAdventures, adventure.ID);
}

std::vector<AdventureDef*> CampaignDef::GetAdventuresAtLocation(
    std::int32_t location, QuellaneGameInstance& party) const
{
    // The pointers belong to the list in Adventures and mustn't outlive this campaign.
    std::vector<AdventureDef*> found;
    for (const Ref<AdventureDef>& adventure : Adventures())
        if (adventure->LocationID == location && ShowsAdventure(*adventure, party))
            found.push_back(adventure);
    return found;
}

std::vector<AdventureDef*> CampaignDef::GetAdventuresAtMap(std::int32_t map, QuellaneGameInstance& party) const
{
    std::vector<AdventureDef*> found;
    // Goes through the visible locations, so adventures at a hidden one are left out even if they
    // are available. The result follows the order of these ids.
    for (const std::int32_t id : VisibleLocationIDs) {
        const LocationDef* const location = OstvarsGameDataSet::Instance().GetLocationDefByID(id);
        if (!location || !location->GetMapDef() || location->GetMapDef()->ID != map)
            continue;
        const std::vector<AdventureDef*> here = GetAdventuresAtLocation(id, party);
        found.insert(found.end(), here.begin(), here.end());
    }
    return found;
}

bool CampaignDef::MapHasUncompletedAdventure(std::int32_t map, QuellaneGameInstance& party) const
{
    // Completed takes the party's patron and tier into account, so a map may be done without a
    // patron and still have something left with one. Free play adventures are passed over, as they
    // would keep the map unfinished for good.
    return std::ranges::any_of(GetAdventuresAtMap(map, party),
        [&party](const AdventureDef* adventure) { return !adventure->Completed(party) && !adventure->IsRepeatable(); });
}

}
