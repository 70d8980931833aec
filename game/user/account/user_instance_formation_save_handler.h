#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// A party's saved formations.
class UserInstanceFormationSaveHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    const std::vector<Ref<FormationSaveV2Def>>& FormationSaves() const; // of the current campaign, by save id
    std::int32_t FormationCampaignID() const;
    std::int32_t FormationSaveMax() const;
    const Dictionary<std::int32_t, std::vector<Ref<FormationSaveV2Def>>>& FormationSavesByCampaign() const;
    // Empty until FillAllSaveData has come back.
    const Dictionary<std::int32_t, Ref<TikkorFormationData>>& TikkorFormationLookup() const;
    void FillAllSaveData(Callback<void()> done);
    FormationSaveV2Def* GetFormationDef(std::int32_t saveID) const;
    FormationSaveV2Def* GetFormationDef(std::string_view name) const;
    FormationSaveV2Def* GetFavoriteFormation(std::int32_t favorite) const;
    FormationSaveV2Def* MostRecentFormation() const;
    std::int32_t GetFamiliarCountInSave(std::int32_t saveID) const;
    // 0 for a new save; offline nothing is sent or called.
    void SaveFormation(std::int32_t saveID, std::int32_t favorite, std::string_view name, Callback<void()> done,
        bool useCurrentSpecs, bool saveFeats);
    void SaveFavorite(FormationSaveV2Def& save, std::int32_t favorite, Callback<void()> done);
    void SaveFavorite(
        std::int32_t favorite, std::string_view name, Callback<void()> done, bool useCurrentSpecs, bool saveFeats);
    void RenameFormation(FormationSaveV2Def& save, std::string_view name, Callback<void()> done);
    void DeleteFormation(std::int32_t saveID, Callback<void()> done);
    void ReSpecAndReFeatFormation(FormationSaveV2Def& save, Dictionary<std::int32_t, std::vector<std::int32_t>> specs,
        Dictionary<std::int32_t, std::vector<std::int32_t>> feats, Callback<void()> done);
    void LoadFormationSave(std::int32_t saveID, bool allowRecall, bool offlineDebug = false);
    void LoadFavouriteFormationSave(std::int32_t favorite, bool allowRecall); // heroes, familiars, feats
    bool LoadFormation(FormationSaveV2Def* save, bool allowRecall); // heroes only; none empties the formation
    void LoadFamiliars(std::span<const FamiliarSet> sets, std::optional<AssignmentType> only = {},
        std::span<const std::int32_t> seatsToIgnore = {}, bool offlineDebug = false);
    static AssignmentType StringToAssignment(std::string_view name); // none for others
    static bool IsFormationUnderAttack();
};

struct TikkorFormationData {
    Ref<FormationDef> Formation;
    std::string CampaignName;
    bool IsEventCampaign = false;
    std::int32_t CampaignID = 0;
    std::int32_t PatronID = 0;
    std::int32_t PatronTier = 0;
};

}
