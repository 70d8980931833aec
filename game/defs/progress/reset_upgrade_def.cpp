/*
 * Reads a blessing, its cost and its effects, and words the bonus that its bought levels give.
 * Effects are created in ReadData but made usable only by Init, which has to run before their
 * definitions or descriptions are asked for. Bonus needs just the values read from the record and
 * Progress, so it works without Init.
 */
#include "game/defs/progress/reset_upgrade_def.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "game/defs/field_reader.h"
#include "game/defs/progress/reset_effect.h"

namespace game
{

void ResetUpgradeDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("reset_currency_id"_sym, ResetCurrencyID);
    read("name"_sym, Name);
    read("tier_id"_sym, Tier);
    // Only 2 means Global; another number gives ForCurrency. Without the key, Type keeps its
    // value.
    if (record.Has("type"_sym))
        Type = SafeRead::Int(record, "type"_sym) == 2 ? ResetUpgradeType::Global : ResetUpgradeType::ForCurrency;
    read("graphic_id"_sym, GraphicId);
    if (record.Has("cost"_sym))
        cost = ScalingCost(record["cost"_sym]);
    read("levels"_sym, Levels);
    if (record.Has("effects"_sym)) {
        Effects.clear();
        // Entries that are not dictionaries are skipped, because the ResetEffect constructor
        // follows the dictionary pointer unchecked.
        for (const Json* effect : SafeRead::ListDictStrObj(record, "effects"_sym))
            if (effect->AsDictionary())
                Effects.push_back(New<ResetEffect>(*effect, *this));
    }
    const FieldReader readProperty(record["properties"_sym]);
    readProperty("remove_global_text"_sym, RemoveGlobalText);
    readProperty("show_current_count"_sym, ShowCurrentCount);
    readProperty("current_count_new_line"_sym, CurrentCountNewline);
}

void ResetUpgradeDef::Init()
{
    for (ResetEffect* effect : Effects)
        effect->Init();
}

std::string ResetUpgradeDef::Bonus() const
{
    if (Effects.empty())
        return "";
    const ResetEffect& effect = *Effects.front();
    // Only the first effect is worded. With PerLevel 25 and Progress 3 the value is 75, shown as
    // "+ 75%" with the default prefix and suffix. A "$s" in the suffix becomes "s" unless the
    // value is exactly 1.
    const double value = effect.PerLevel * Progress;
    return base::Concat(
        effect.ValuePrefix, " ", value, engine::Utils::Replace(effect.ValueSuffix, "$s", value == 1 ? "" : "s"));
}

Ref<ResetUpgradeDef> ResetUpgradeDef::Copy() const
{
    // Copies the references in Effects, so both blessings share the same effect objects, and each
    // effect's ParentUpgrade still points to the blessing that read it.
    const auto copy = New<ResetUpgradeDef>(*this);
    copy->Progress = 0;
    return copy;
}

}
