/*
 * Keeps in one class both the definition of a campaign and the progress made in it. ReadData takes
 * the definition's record and ReadUserData the progress, so the two can be read at different
 * times. The adventure ids and difficulties are held in two forms, one flat for play without a
 * patron and one sorted by patron, and the public queries take the patron and, for most questions,
 * the tier as arguments. The campaign's own adventure copies are built on demand.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A party's progress is in its copies: UserInstanceObjectiveHandler::LoadedCampaignDefs().
class CampaignDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string ShortName;
    std::string Description;
    std::int32_t ButtonGraphicID = 0;
    std::int32_t GamepadMapGraphicID = 0;
    std::int32_t CollectionIconGraphicID = 0;
    std::int32_t CollectionNameGraphicID = 0;
    std::int32_t ResetCurrencyID = 0;
    Json::List GameChanges;
    Json::List Requirements;
    Json Properties;
    ResetCurrencyDef* GetResetCurrency() const;
    bool IsEvent() const;
    bool IsTimeGate() const;
    bool IsTrials() const;
    bool IsSpecial() const;
    bool IsForEvent() const;
    bool IsPermanentCampaign() const;
    bool ShowOnCampaignRibbon() const;
    bool HasCampaignMap() const;
    void ReadUserData(const Json&);
    // A campaign whose progress hasn't been read yet counts as unlocked.
    bool IsLocked = false;
    std::vector<bool> CampaignConditions; // for Requirements
    Set<Symbol> VisiblePathIDs;
    std::vector<std::int32_t> VisibleLocationIDs;
    // Plain pointers, so this list doesn't own the maps.
    std::vector<const MapDef*> AvailableMaps;
    Dictionary<std::int32_t, std::vector<bool>> AdventureConditionsMet;
    const std::vector<std::int32_t>& GetAvailableAdventureIDs(std::int32_t patron, std::int32_t tier) const;
    const std::vector<std::int32_t>& GetCompletedAdventureIDs(std::int32_t patron, std::int32_t tier) const;
    bool IsAdventureAvailable(std::int32_t adventure, std::int32_t patron, std::int32_t tier) const;
    bool IsAdventureCompleted(std::int32_t adventure, std::int32_t patron, std::int32_t tier) const;
    bool IsAdventureLocked(std::int32_t adventure, std::int32_t patron, std::int32_t tier) const;
    AdventureDifficulty GetAdventureDifficulty(std::int32_t adventure, std::int32_t patron) const;
    float GetCampaignProgress(std::int32_t patron) const;
    const std::vector<Ref<AdventureDef>>& Adventures() const; // own copies, which ask this campaign for the progress
    // Whether the map shows it. The server leaves out closed time gates and the trials of other players.
    bool ShowsAdventure(const AdventureDef&, QuellaneGameInstance&) const;
    // Plain pointers, unlike the Refs of Adventures(): a caller that keeps one must see to it that
    // the adventure stays alive.
    std::vector<AdventureDef*> GetAdventuresAtLocation(std::int32_t location, QuellaneGameInstance&) const;
    std::vector<AdventureDef*> GetAdventuresAtMap(std::int32_t map, QuellaneGameInstance&) const;
    bool MapHasUncompletedAdventure(std::int32_t map, QuellaneGameInstance&) const;
    Ref<CampaignDef> Copy() const; // without progress

private:
    using AdventureIDs = std::vector<std::int32_t>;
    using ByPatronTier = Dictionary<std::int32_t, Dictionary<std::int32_t, AdventureIDs>>; // patron, tier

    using Difficulties = Dictionary<std::int32_t, AdventureDifficulty>; // by adventure

    static ByPatronTier ReadByPatronTier(const Json& adventures);
    // The key names the field to take from the record, so one reader can serve several fields of
    // the same shape.
    static Difficulties ReadDifficulties(const Json& record, Symbol key);
    void FindMaps();

    // Without a patron.
    AdventureIDs availableAdventures;
    AdventureIDs completedAdventures;
    AdventureIDs lockedAdventures;
    Difficulties difficulties;

    // The outer key is the patron and the inner one the tier: the ids for patron 2 at tier 3 lie
    // under 2 and then 3.
    ByPatronTier availableByPatron;
    ByPatronTier completedByPatron;
    // Difficulty depends on the patron but not on the tier, which is why GetAdventureDifficulty
    // takes no tier.
    Dictionary<std::int32_t, Difficulties> difficultiesByPatron;
    // Mutable because the const Adventures() has to fill it, so a const call on a campaign may
    // still write to it.
    mutable std::vector<Ref<AdventureDef>> adventures; // made when they are asked for
};

}
