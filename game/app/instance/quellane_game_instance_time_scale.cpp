/*
 * Holds a party's speed as a list of layers, each with multipliers by source, and makes the
 * playing speed from the last layer alone. Adding, removing, starting and cancelling change the
 * layers, then recalculate if the last one is affected; lower layers keep their multipliers and
 * count again once those above are gone. The first layer can't be cancelled, so cancelling never
 * empties a list that has a layer.
 */
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/instance/time_scale_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/game_rules.h"

// How fast a party plays.
namespace game
{

namespace
{

// True for upgrades and speed potions: their speed counts apart from that of heroes' abilities.
bool IsSpeedBuff(IEffectSource& source)
{
    const BuffDef* const buff = source.AsBuffDef();
    return source.AsUpgradeDef() || (buff && buff->BaseEffectKey() == "time_scale"_sym);
}

// Takes the lowest of the general rule's cap and those of active area changes: a rule of 10 and an
// area's 5 give 5.
float Cap(OstvarsGameController* controller)
{
    float cap = 9999;
    if (const GameRuleDef* rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("time_scale_cap"_sym))
        cap = float(SafeRead::Double(rule->Rule, "cap"_sym, cap));
    const GameRules* const rules = controller ? controller->CurrentRules() : nullptr;
    if (rules)
        for (const CapTimeScaleByArea* capping : rules->GetActiveGameChanges<CapTimeScaleByArea>())
            if (const CapTimeScaleInfo* const here = capping->CurrentChange(); here && here->ShouldCapTimeScale)
                cap = std::min(cap, here->TimeScaleCap);
    return cap;
}

}

bool QuellaneGameInstance::AddTimeScaleMultiplier(IEffectSource& source, float mult, TimeScale* layer)
{
    // Without a layer the first one is meant, not the last, so such a multiplier waits while
    // another layer lies on top.
    const auto chosen = layer ? std::ranges::find(timeScales, layer, &Ref<TimeScaleData>::Get) : timeScales.begin();
    const auto has = [&source](const Ref<TimeScaleData>& data) { return data->Multipliers.Contains(&source); };
    // A source counts in one layer at most: to change its multiplier, remove it first.
    if (chosen == timeScales.end() || std::ranges::any_of(timeScales, has))
        return false;
    (*chosen)->Multipliers[&source] = mult;
    if (*chosen == timeScales.back())
        RecalculateTimeScale();
    return true;
}

bool QuellaneGameInstance::RemoveTimeScaleMultiplier(IEffectSource& source)
{
    for (const Ref<TimeScaleData>& layer : timeScales)
        if (layer->Multipliers.Remove(&source)) {
            if (layer == timeScales.back())
                RecalculateTimeScale();
            return true;
        }
    return false;
}

TimeScale& QuellaneGameInstance::StartNewTimeScale()
{
    // The new layer is empty, so the speed starts again from 1.
    timeScales.push_back(New<TimeScaleData>());
    TimeScale& layer = *timeScales.back();
    RecalculateTimeScale();
    return layer;
}

bool QuellaneGameInstance::CancelTimeScale(TimeScale* layer)
{
    const auto found = std::ranges::find(timeScales, layer, &Ref<TimeScaleData>::Get);
    if (found == timeScales.end() || found == timeScales.begin())
        return false;
    // Must be known before erase, which makes the iterator invalid.
    const bool wasOnTop = *found == timeScales.back();
    timeScales.erase(found);
    if (wasOnTop)
        RecalculateTimeScale();
    return true;
}

Set<IEffectSource*> QuellaneGameInstance::GetTimeScaleSources() const
{
    Set<IEffectSource*> sources;
    for (const Ref<TimeScaleData>& layer : timeScales)
        for (const auto& [source, multiplier] : layer->Multipliers)
            if (source)
                sources.Add(source);
    return sources;
}

void QuellaneGameInstance::RecalculateTimeScale()
{
    float speed = 1, buffs = 1;
    for (const auto& [source, multiplier] : timeScales.back()->Multipliers)
        if (source && multiplier > 0) // with 0 the game would stand still, and the potion never run out
            (IsSpeedBuff(*source) ? buffs : speed) *= multiplier;
    const float cap = Cap(controller);
    // Buffs are capped before abilities multiply them, and the product again: with cap 5, buffs of
    // 2 and 3 give 5, not 6, and an ability of 1.5 leaves the total at 5.
    buffOnlyTimeScaleMultiplier = std::min(cap, buffs);
    currentTimeScaleMultiplier = std::min(cap, buffOnlyTimeScaleMultiplier * speed);
    OnTimeScaleChanged(currentTimeScaleMultiplier);
}

}
