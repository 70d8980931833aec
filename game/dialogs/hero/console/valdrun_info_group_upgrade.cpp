/*
 * Folds a hero's upgrade path into groups with the same key, counting the total, unlocked and
 * owned upgrades and summing the amounts owned. GroupUpgrades() creates a group from its first
 * upgrade and then adds that upgrade like the others.
 */
#include "game/dialogs/hero/console/valdrun_info_group_upgrade.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/keys/effect_key_params.h"

namespace game
{

namespace
{

// Percentages that multiply: 50 and 100 more make 200 more.
double Compound(double a, double b)
{
    return (a / 100 + 1) * (b / 100 + 1) * 100 - 100;
}

}

ValdrunInfoGroupUpgrade::ValdrunInfoGroupUpgrade(UpgradeDef& first) : BaseUpgradeDef(&first)
{
    for (const Ref<EffectDef>& effect : first.EffectDefs)
        DescriptionData.push_back(effect->DescriptionData);
}

void ValdrunInfoGroupUpgrade::Add(const UpgradeDef& upgrade, bool unlocked)
{
    ++Total;
    Unlocked += unlocked ? 1 : 0;
    if (!upgrade.IsPurchased)
        return;
    const bool isFirst = ++Owned == 1;
    const std::size_t count = std::min(upgrade.EffectDefs.size(), DescriptionData.size());
    for (std::size_t i = 0; i < count; ++i) {
        const EffectDef& effect = *upgrade.EffectDefs[i];
        if (!effect.DescriptionData.Has("amount"_sym))
            continue;
        const double more = engine::SafeRead::Double(effect.DescriptionData, "amount"_sym, 0);
        // The first bought upgrade replaces the preview instead of adding to it. With a preview of
        // 10 and upgrades of 10 and 15 bought, the amount goes from 10 to 25, or to 26.5 if the
        // effect multiplies.
        const double sum = isFirst ? 0 : engine::SafeRead::Double(DescriptionData[i], "amount"_sym, 0);
        const EffectKeyParams* const params = effect.BaseEffectKeyParams;
        const bool multiplies = params && params->OriginalEffectKey.Text().find("mult") != std::string_view::npos;
        DescriptionData[i].Set("amount"_sym, multiplies ? Compound(more, sum) : more + sum);
    }
}

std::vector<Ref<ValdrunInfoGroupUpgrade>> GroupUpgrades(std::span<UpgradeDef* const> path, const UpgradeDef* choice)
{
    Dictionary<std::string, Ref<ValdrunInfoGroupUpgrade>> groups;
    for (UpgradeDef* const upgrade : path) {
        Ref<ValdrunInfoGroupUpgrade>& group = groups[upgrade->GetUpgradeGroupKey()];
        if (!group)
            group = New<ValdrunInfoGroupUpgrade>(*upgrade);
        // Without a choice everything is unlocked. Otherwise the choice's own level still counts:
        // with a choice at level 50, an upgrade at 50 is unlocked and one at 51 is not.
        group->Add(*upgrade, !choice || upgrade->RequiredLevel <= choice->RequiredLevel);
    }
    std::vector<Ref<ValdrunInfoGroupUpgrade>> inOrder;
    for (const auto& [key, group] : groups)
        inOrder.push_back(group);
    return inOrder;
}

}
