#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/familiar_set.h"
#include "game/defs/forward.h"
#include "game/defs/items/familiar_def.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// The formation of another campaign, and whose it is.
struct TikkorFormationData : public base::Object {
    Ref<FormationDef> Formation;
    std::string CampaignName;
    bool IsEventCampaign = false;
    std::int32_t CampaignID = 0;
    std::int32_t PatronID = 0;
    std::int32_t PatronTier = 0;
};

// A party's saved formations. They are made anew whenever the party is read: a dialog that shows one keeps a Ref.
//
// Its sources are split: user_instance_formation_save_handler.cpp (the saves and the server) and formation_loading.cpp
// (a save becomes the party's formation).
class UserInstanceFormationSaveHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;
    using Choices = Dictionary<std::int32_t, std::vector<std::int32_t>>; // by hero id
    using Saved = Callback<void(bool success)>;

    const std::vector<Ref<FormationSaveV2Def>>& FormationSaves() const { return saves; } // of the current campaign
    std::int32_t FormationCampaignID() const { return campaignID; }
    std::int32_t FormationSaveMax() const { return mostSaves; }
    FormationSaveV2Def* GetFormationDef(std::int32_t saveID) const;
    FormationSaveV2Def* GetFormationDef(std::string_view name) const;
    FormationSaveV2Def* GetFavoriteFormation(std::int32_t favorite) const;
    FormationSaveV2Def* MostRecentFormation() const { return mostRecent; } // the last one loaded, or none
    std::int32_t GetFamiliarCountInSave(std::int32_t saveID) const;

    // The saves of all campaigns, by campaign id. Empty until FillAllSaveData has come back.
    const Dictionary<std::int32_t, std::vector<Ref<FormationSaveV2Def>>>& FormationSavesByCampaign() const
    {
        return savesByCampaign;
    }
    const Dictionary<std::int32_t, Ref<TikkorFormationData>>& TikkorFormationLookup() const { return formationLookup; }
    void FillAllSaveData(Callback<void(bool success)> done, bool byPlayer = true);

    // Saves the party's formation; `saveID` is 0 for a new save. `done` is called when the server has answered, also
    // when it refused. Offline nothing is sent or called.
    void SaveFormation(std::int32_t saveID, std::int32_t favorite, std::string_view name, Saved done,
        bool useCurrentSpecs, bool saveFeats);
    // A favourite's number belongs to one save: another one that has it loses it.
    void SaveFavorite(FormationSaveV2Def& save, std::int32_t favorite, Saved done);
    void SaveFavorite(std::int32_t favorite, std::string_view name, Saved done, bool useCurrentSpecs, bool saveFeats);
    void RenameFormation(FormationSaveV2Def& save, std::string_view name, Saved done);
    void ReSpecAndReFeatFormation(FormationSaveV2Def& save, Choices specs, Choices feats, Saved done);
    void DeleteFormation(std::int32_t saveID, Callback<void()> done); // at once, without waiting for the server

    // Loads heroes, familiars and feats. May ask whether to recall heroes from other parties; nothing moves until the
    // answer.
    void LoadFormationSave(std::int32_t saveID, bool allowRecall, bool offlineDebug = false);
    void LoadFavouriteFormationSave(std::int32_t favorite, bool allowRecall);
    bool LoadFormation(FormationSaveV2Def* save, bool allowRecall); // heroes only; none empties the formation
    void LoadFamiliars(std::span<const FamiliarSet> sets, std::optional<AssignmentType> only = {},
        std::span<const std::int32_t> seatsToIgnore = {}, bool offlineDebug = false);
    static AssignmentType StringToAssignment(std::string_view name); // None for others
    // Whether monsters have reached it, so that no save can be loaded. If so, a message box tells the player.
    bool RefuseUnderAttack() const;
    // The same for buttons and keys that are pressed in the middle of a fight: a word pops over the attacked place.
    bool RefuseUnderAttackBriefly() const;

    void ReadData(const Json& details) override;

private:
    FormationSlot* FindSlotUnderAttack() const; // monsters have reached it, or null
    Ref<FormationSaveV2Def> MakeSave(
        std::int32_t favorite, std::string_view name, bool useCurrentSpecs, bool saveFeats) const;
    Choices CurrentSpecializations() const;
    Dictionary<Symbol, std::vector<std::int32_t>> CurrentFamiliars() const;
    // `refused` takes the change back, before `done`, if the server didn't save it.
    void Send(Ref<FormationSaveV2Def> save, bool overwrite, Saved done, Callback<void()> refused = nullptr);
    void SendFavorite(Ref<FormationSaveV2Def> save, bool overwrite, Saved done, Callback<void()> refused = nullptr);
    void SaveAnswered(const Json& answer, FormationSaveV2Def& save);
    void Keep(FormationSaveV2Def& save); // replaces the save with the same id
    void Forget(std::int32_t saveID);
    void ReadAllSaves(const Json& answer);
    static Ref<TikkorFormationData> ReadCampaign(const Json& campaign);

    // Loading
    void Load(FormationSaveV2Def*, bool allowRecall, bool offlineDebug, std::string_view failure);
    std::vector<Hero*> HeroesElsewhere(const FormationSaveV2Def&) const;
    bool AskForRecall(FormationSaveV2Def&, std::span<Hero* const> elsewhere);
    void Rearrange(std::span<const std::int32_t> heroIDs, std::span<Hero* const> elsewhere, bool allowRecall);
    std::vector<Hero*> ChooseHeroes(std::span<const std::int32_t> heroIDs, std::span<Hero* const> elsewhere,
        const std::vector<bool>& removable) const;
    void SeatHeroes(std::span<const std::int32_t> heroIDs, std::span<Hero* const> chosen, bool allowRecall);
    bool PlaceFamiliar(std::int32_t familiarID, std::int32_t slot, AssignmentType, bool onlyFree, bool offlineDebug);
    void LoadFeats(const FormationSaveV2Def&);
    void LogOffline(std::string_view) const;

    std::vector<Ref<FormationSaveV2Def>> saves;
    Ref<FormationSaveV2Def> mostRecent;
    std::int32_t campaignID = 0;
    std::int32_t mostSaves = 1;
    Dictionary<std::int32_t, std::vector<Ref<FormationSaveV2Def>>> savesByCampaign;
    Dictionary<std::int32_t, Ref<TikkorFormationData>> formationLookup;
    std::vector<std::int32_t> familiarsLeft; // while familiars are loaded: ids not placed yet
};

}
