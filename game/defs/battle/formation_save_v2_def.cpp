/*
 * Reads a saved formation with its familiars, specializations and feats, and counts the familiars
 * or lists them in a fixed order of places.
 */
#include "game/defs/battle/formation_save_v2_def.h"

#include "game/defs/battle/familiar_set.h"
#include "game/defs/field_reader.h"

namespace game
{

void FormationSaveV2Def::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("formation"_sym, Formation);
    read("formation_save_id"_sym, SaveID);
    read("campaign_id"_sym, CampaignID);
    read("favorite"_sym, Favorite);
    read("name"_sym, Name);
    // Each of the three dictionaries is touched only if its key is present, so rereading a partial
    // record keeps the others.
    if (record.Has("specializations"_sym))
        Specializations = SafeRead::DictIntListInt(record, "specializations"_sym);
    if (record.Has("feats"_sym))
        Feats = SafeRead::DictIntListInt(record, "feats"_sym);
    if (record.Has("familiars"_sym)) {
        // The places are written one by one, so without this the ones absent from the new record
        // would linger.
        Familiars.Clear();
        for (const auto& [place, familiars] : SafeRead::DictStrListInt(record, "familiars"_sym))
            Familiars[place.AsSymbol()] = familiars;
    }
}

std::int32_t FormationSaveV2Def::GetFamiliarCount() const
{
    std::int32_t count = 0;
    // Only positive ids count: 12, −3, 0, 7 gives 2.
    for (const auto& [place, familiars] : Familiars)
        count += static_cast<std::int32_t>(std::ranges::count_if(familiars, [](std::int32_t id) { return id > 0; }));
    return count;
}

std::vector<FamiliarSet> FormationSaveV2Def::GetFamiliarsInOrder() const
{
    std::vector<FamiliarSet> sets;
    // This list sets the order. Places without an entry are skipped, and an entry under another
    // name is left out, though GetFamiliarCount counts it.
    for (const Symbol place : {"Seat"_sym, "Clicks"_sym, "Ultimates"_sym, "UltimateSpecific"_sym, "AutoProgress"_sym})
        if (const auto* familiars = Familiars.Find(place))
            sets.push_back({place, *familiars});
    return sets;
}

}
