/*
 * Reads an adventure from its record and works out its areas, variants and rules. ReadData fills
 * the fields, but the areas are found only in AllDataLoaded, when the area definitions can be
 * searched; until then BaseNumAreas is 0. GetAreaByLevel makes levels on demand and keeps them in
 * the party's campaign data, while GetGameRules builds a new set on each call. A time gate also
 * holds a separate version for each party that was sent one, which callers get through
 * GetInstanceSpecificVersion.
 */
#include "game/defs/campaigns/adventure_def.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// Drops the single space that follows a line break: "a\r\n b" becomes "a\nb". A break without that
// space stays as it is.
std::string ReadLines(const Json& record, Symbol key)
{
    return base::Replace(SafeRead::GetString(record, key), "\r\n ", "\n");
}

// Entries that aren't dictionaries are skipped, so positions here can differ from those in the
// record. ReadData repeats the same test to keep the two in step.
std::vector<Ref<ObjectiveCondition>> ReadObjective(std::span<const Json> records)
{
    std::vector<Ref<ObjectiveCondition>> objective;
    for (const Json& record : records)
        if (record.AsDictionary())
            objective.push_back(New<ObjectiveCondition>(record));
    return objective;
}

std::vector<Ref<AdventureRewardData>> ReadRewards(std::span<const Json> records)
{
    std::vector<Ref<AdventureRewardData>> rewards;
    for (const Json& record : records)
        if (record.AsDictionary()) {
            rewards.push_back(New<AdventureRewardData>());
            rewards.back()->ReadData(record);
        }
    return rewards;
}

// All adventures look for their areas at once, so these are sorted for them until the definitions are ready.
class AreasBySet : public base::Object, public base::Singleton<AreasBySet>
{
public:
    std::vector<AreaDef*> Of(std::int32_t set)
    {
        OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
        // Empty means not yet sorted, or forgotten. The handler is added along with the sorting,
        // and Forget removes it again.
        if (areas.IsEmpty()) {
            definitions.OnDefsUpdated.Add(Bind<&AreasBySet::Forget>(this));
            for (AreaDef* area : definitions.AreaDefines())
                areas[area->AreaSetID].push_back(area);
        }
        return areas.Get(set);
    }
    // The lists hold plain pointers to area definitions, so they must not outlive an update of the
    // definitions.
    void Forget()
    {
        OstvarsGameDataSet::Instance().OnDefsUpdated.Remove(Bind<&AreasBySet::Forget>(this));
        areas.Clear();
    }

private:
    Dictionary<std::int32_t, std::vector<AreaDef*>> areas;
};

// {"2": {"1": […]}}: for patron 2 at tier 1.
template <class Read>
auto ReadByPatronTier(const Json& patrons, const Read& read)
{
    Dictionary<std::int32_t, Dictionary<std::int32_t, std::invoke_result_t<Read, std::span<const Json>>>> result;
    if (!patrons.AsDictionary())
        return result;
    for (const auto& [patron, tiers] : *patrons.AsDictionary()) {
        // Keys are text and must parse as integers; a patron or tier whose key doesn't is skipped,
        // and the rest are still read. A patron gets an entry only once one of his tiers has been
        // read.
        const auto patronID = base::ParseInteger(patron.Text());
        if (!patronID || !tiers.AsDictionary())
            continue;
        for (const auto& [tier, records] : *tiers.AsDictionary())
            if (const auto number = base::ParseInteger(tier.Text()))
                result[std::int32_t(*patronID)][std::int32_t(*number)] = read(records.Items());
    }
    return result;
}

}

void AdventureDef::ReadData(const Json& record)
{
    // Kept whole because Copy reads it again.
    data = record;
    ID = SafeRead::Int(record, "id"_sym);
    CampaignID = SafeRead::Int(record, "campaign_id"_sym);
    LocationID = SafeRead::Int(record, "location_id"_sym);
    AreaSetID = SafeRead::Int(record, "area_set_id"_sym);
    VariantAdventureID = SafeRead::Int(record, "variant_adventure_id"_sym);
    Repeatable = SafeRead::Int(record, "repeatable"_sym);
    AllowEmergence = SafeRead::Bool(record, "allow_emergence"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    AllowOfflineProgress = SafeRead::Int(record, "allow_offline_progress"_sym) == 1;
    RequirementsText = ReadLines(record, "requirements_text"_sym);
    BaseObjectivesText = ReadLines(record, "objectives_text"_sym);
    restrictionsText = SafeRead::GetString(record, "restrictions_text"_sym);
    // The standard text for no restrictions is stored as empty, so both ways of saying so look
    // alike afterwards.
    if (restrictionsText == NoRestrictionsString())
        restrictionsText.clear();
    Requirements = SafeRead::ListObject(record, "requirements"_sym);
    GameChanges = SafeRead::ListObject(record, "game_changes"_sym);

    const Json::List& conditions = SafeRead::ListObject(record, "objectives"_sym);
    objective = ReadObjective(conditions);
    // Counts only the dictionaries: in a list of a record, a number and a record, the third entry
    // belongs to objective[1].
    std::size_t place = 0;
    for (const Json& condition : conditions) {
        if (!condition.AsDictionary())
            continue;
        ObjectiveCondition& read = *objective[place++];
        const std::int32_t shown = SafeRead::Int(condition, "display_area"_sym, -1);
        // SetArea changes the area itself, so ConditionMet goes by the shown area as well as the
        // text does. Patron objectives, read further down, don't go through this step.
        if (read.Condition == ConditionType::CompleteArea && shown != -1)
            read.SetArea(shown);
    }
    rewards = ReadRewards(SafeRead::ListObject(record, "rewards"_sym));
    repeatRewards = ReadRewards(SafeRead::ListObject(record, "repeat_rewards"_sym));
    patronObjectives = ReadByPatronTier(record["patron_objectives"_sym], ReadObjective);
    patronRewards = ReadByPatronTier(record["patron_rewards"_sym], ReadRewards);

    // Cleared first so that a second reading without a token cost doesn't keep the old event.
    // IsEvent, and through it IsPatronEligible, depends on this ID; of several token costs the
    // last counts.
    EventID = EventTokenCost = 0;
    for (const Json* cost : SafeRead::ListDictStrObj(record, "costs"_sym))
        if (SafeRead::GetString(cost, "cost"_sym) == "event_tokens") {
            EventID = SafeRead::Int(cost, "event_id"_sym);
            EventTokenCost = SafeRead::Int(cost, "amount"_sym);
        }
    // ReadForInstance does nothing unless this is set, so the adventure's own record has to be
    // read before that of a party.
    IsTimeGate = std::ranges::any_of(Requirements,
        [](const Json& requirement) { return SafeRead::GetString(requirement, "condition"_sym) == "time_gate_open"; });
}

void AdventureDef::AllDataLoaded()
{
    // Tells ReadForInstance that a version arriving from now on must look for its areas at once,
    // as this call won't come again for it.
    allDataLoaded = true;
    FindAreas();
    for (const auto& [party, version] : versions)
        version->FindAreas();
}

// Reads the record anew instead of copying members, so the copy starts without areas, campaign or
// party versions. It needs its own AllDataLoaded before its areas can be used.
Ref<AdventureDef> AdventureDef::Copy() const
{
    const auto copy = New<AdventureDef>();
    copy->ReadData(data);
    return copy;
}

// --- The version of a time gate that a party plays

void AdventureDef::ReadForInstance(const Json& record, std::int32_t party)
{
    if (!IsTimeGate)
        return;
    // A reference into the dictionary, so a new version is stored by the assignment below. An
    // existing one is read over in place, and pointers to it stay good.
    Ref<AdventureDef>& version = versions[party];
    if (!version)
        version = New<AdventureDef>();
    version->ReadData(record);
    if (allDataLoaded)
        version->FindAreas();
    // FindAreas may just have sorted the areas again; they are dropped here and not held until the
    // next update.
    AreasBySet::Instance().Forget();
}

// A party without a version of its own gets this adventure itself.
AdventureDef& AdventureDef::GetInstanceSpecificVersion(std::int32_t party) const
{
    AdventureDef* const version = versions.Get(party);
    return version ? *version : const_cast<AdventureDef&>(*this);
}

// --- Its place among the others

bool AdventureDef::IsTrials() const
{
    return CampaignID == UserTrialsHandler::CampaignID;
}

bool AdventureDef::IsTrialsUnlock() const
{
    return ID == UserTrialsHandler::UnlockAdventureID;
}

bool AdventureDef::IsPatronEligible() const
{
    return !IsEvent() && !IsTrials() && !IsTrialsUnlock();
}

CampaignDef* AdventureDef::GetCampaignDef() const
{
    // The link is weak and may have gone, or may no longer fit after another reading changed
    // CampaignID. Either way the shared definition is used.
    if (campaign && campaign->ID == CampaignID)
        return campaign;
    return OstvarsGameDataSet::Instance().GetCampaignDefByID(CampaignID);
}

void AdventureDef::SetCampaignDef(CampaignDef& to)
{
    campaign = &to;
}

std::vector<AdventureDef*> AdventureDef::Variants() const
{
    std::vector<AdventureDef*> variants;
    const CampaignDef* const owner = GetCampaignDef();
    // A variant has no variants of its own, so the tree is one level deep here.
    if (IsVariant() || !owner)
        return variants;
    // The test of the IDs keeps out an adventure that names itself as its base.
    for (const Ref<AdventureDef>& other : owner->Adventures())
        if (other->VariantAdventureID == ID && other->ID != ID && !other->IsRepeatable())
            variants.push_back(other);
    return variants;
}

// Climbs to the base and returns its variants with the base last: for 12, a variant of 10, that is
// the variants of 10, then 10. If 10 isn't defined, the climb ends at 12 and the list holds 12
// alone.
std::vector<AdventureDef*> AdventureDef::Series() const
{
    const AdventureDef* base = this;
    Set<std::int32_t> seen; // variants of one another would never end
    while (base->IsVariant() && seen.Add(base->ID)) {
        const AdventureDef* const next = OstvarsGameDataSet::Instance().GetAdventureDefByID(base->VariantAdventureID);
        if (!next)
            break;
        base = next;
    }
    std::vector<AdventureDef*> series = base->Variants();
    series.push_back(const_cast<AdventureDef*>(base));
    return series;
}

// --- Areas

void AdventureDef::FindAreas()
{
    areas = AreasBySet::Instance().Of(AreaSetID);
    // The order by ID decides which area a level gets in GetAreaByLevel.
    std::ranges::stable_sort(areas, {}, &AreaDef::ID);
}

BackgroundDef* AdventureDef::FirstScenery() const
{
    return areas.empty() ? nullptr : areas.front()->GetBackgroundDef();
}

Ref<AreaLevel> AdventureDef::GetAreaByLevel(ActiveCampaignData& party, std::int32_t level) const
{
    if (level < 1 || areas.empty())
        return nullptr;
    // A level once made is returned as it is, even if the rules have changed since; ResetAreas
    // makes room for new ones.
    if (Ref<AreaLevel> known = party.AreaLevels().Get(level))
        return known;
    // Levels past the last area start over: with 50 areas, level 50 has index 49 and level 51
    // index 0. The check for empty areas above also prevents a division by zero here.
    const std::int32_t index = (level - 1) % BaseNumAreas();
    AreaDef* area = areas[static_cast<std::size_t>(index)];
    // The rules may put another area in its place. They are given the place counted from 1, while
    // AreaLevel gets the index from 0.
    if (const GameRules* const rules = party.CurrentRules())
        area = &rules->GetRulesArea(level, index + 1, *area);
    const auto made = New<AreaLevel>(party, *area, index, level);
    party.AreaLevels()[level] = made;
    return made;
}

void AdventureDef::ResetAreas(ActiveCampaignData& party)
{
    party.AreaLevels().Clear();
}

// --- Rules

Ref<GameRules> AdventureDef::GetGameRules(QuellaneGameInstance* party) const
{
    // Without a party there is no patron, so the result has just the rules of campaign, adventure
    // and event.
    if (!party)
        return GetGameRules(nullptr, 0);
    const UserInstancePatronHandler& patrons = party->PatronHandler();
    return GetGameRules(patrons.ActivePatron(), patrons.ActiveTier());
}

// Later changes win. The patron knows his tier.
Ref<GameRules> AdventureDef::GetGameRules(PatronDef* patron, std::int32_t) const
{
    const auto rules = New<GameRules>();
    // The order sets the priority: campaign, then patron, then adventure, then emergence event.
    if (const CampaignDef* const owner = GetCampaignDef())
        rules->ReadGameChanges(owner->GameChanges, owner->Name);
    if (patron && IsPatronEligible())
        rules->ReadGameChanges(patron->ActiveTierGameChange(), patron->Name);
    rules->ReadGameChanges(GameChanges, Name);
    if (!AllowEmergence)
        return rules;
    const UserData& user = UserData::Instance();
    const SpecialEventHandler* const event = user.SpecialEvents().GetActiveEmergenceEvent();
    // Players who have never reset don't see it, but UserSpecialEvents drops it only after the first rules are made.
    if (event && (event->IsMiniEvent || user.StatHandler().Resets > 0)) {
        rules->ReadGameChanges(event->EmergenceEventGameChanges, event->Name);
        // Read after the event's general changes so that those of the current day win over them.
        rules->ReadGameChanges(event->GetEmergenceEventGameChangesForDay(event->CurrentDay()), event->Name);
    }
    return rules;
}

bool AdventureDef::IsQAOnly(QuellaneGameInstance& party) const
{
    // Builds a full set of rules for one flag, so it is costly to call in a loop.
    return GetGameRules(&party)->DontShowObjective;
}

// Looks only at the adventure's own changes, not those of campaign, patron or event. Without such
// a change it is the adventure's campaign; of several the last counts.
std::int32_t AdventureDef::GetFormationSavesCampaignId() const
{
    std::int32_t id = CampaignID;
    for (const Json& change : GameChanges)
        if (SafeRead::GetString(change, "type"_sym) == "formation_saves_campaign_id")
            id = SafeRead::Int(change, "id"_sym);
    return id;
}

}
