#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class FormationSaveV2Def : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t SaveID = 0;
    std::int32_t CampaignID = 0;
    std::int32_t Favorite = 0; // 0 none
    std::string Name;
    std::vector<std::int32_t> Formation; // hero ids by slot, −1 empty
    Dictionary<Symbol, std::vector<std::int32_t>> Familiars; // by AssignmentType's name; −k skips k
    Dictionary<std::int32_t, std::vector<std::int32_t>> Specializations;
    Dictionary<std::int32_t, std::vector<std::int32_t>> Feats; // by hero
    std::int32_t GetFamiliarCount() const;
    std::vector<FamiliarSet> GetFamiliarsInOrder() const;
};

}
