/*
 * Gives spawned monsters effects whose amounts start at 0 and grow by a fixed step after each
 * interval, up to an optional maximum. The constructor reads the power-ups, MonsterSpawned creates
 * the effects that suit a monster, and Update advances their timers every frame while game timers
 * run. All running effects are held by monster in one map, from which they are taken and destroyed
 * when the monster is deactivated or the rule ends.
 */
#include "game/rules/active/monster_power_up.h"

#include "base/small_list.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/simple_effect_source.h"

namespace game
{

MonsterPowerUp::MonsterPowerUp(const Json& details)
{
    for (const Json& effect : details["effects"_sym].Items()) {
        PowerUp powerUp{.EffectDef = EffectDef::GetEffectDefFromJSONObject(effect),
            .Interval = SafeRead::Float(effect, "seconds"_sym, 1),
            .Amount = SafeRead::Double(effect, "amount"_sym),
            .Tags = SafeRead::FindString(effect, "monster_tags"_sym)};
        if (effect.Has("max"_sym))
            powerUp.Max = SafeRead::Double(effect, "max"_sym);
        if (effect.Has("monster_ids"_sym))
            powerUp.MonsterIds = SafeRead::ListInt(effect, "monster_ids"_sym);
        // A power-up without an effect definition is left out, so MonsterSpawned can use the
        // definition unchecked.
        if (powerUp.EffectDef)
            powerUps.push_back(std::move(powerUp));
    }
}

bool MonsterPowerUp::PowerUp::SuitsTo(const MonsterDef& monster) const
{
    // Without a list of ids each monster passes this test; an empty list lets none pass.
    if (MonsterIds && std::ranges::find(*MonsterIds, monster.ID) == MonsterIds->end())
        return false;
    return !Tags || monster.ParseTagExpression(*Tags);
}

void MonsterPowerUp::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignEventDispatcher& events = to.ActiveCampaign().EventDispatcher();
    listen(events.MonsterSpawned, Bind<&MonsterPowerUp::MonsterSpawned>(this));
    listen(events.MonsterDeactivated, Bind<&MonsterPowerUp::MonsterDeactivated>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&MonsterPowerUp::Update>(this));
}

void MonsterPowerUp::RemoveEffects()
{
    listen.Clear();
    // The map is emptied before the effects are destroyed, so a deactivation during the loop finds
    // no entry and cannot disturb it.
    for (const auto& [monster, effects] : std::exchange(growing, {}))
        for (const Growing& one : effects)
            one.Effect->UnApplyDestroy();
    if (controller)
        controller->ActiveCampaign().DisplayValuesUpdated();
}

void MonsterPowerUp::MonsterSpawned(ActiveCampaignData& campaign, Monster& monster)
{
    // A second spawn event for the same monster must not add another set of effects.
    if (growing.Contains(Weak<Monster>(&monster)))
        return;
    std::vector<Growing> effects;
    for (const PowerUp& powerUp : powerUps) {
        if (!powerUp.SuitsTo(monster.Def()))
            continue;
        const AdventureDef* const adventure = campaign.CurrentObjective();
        const auto effect = New<Effect>(
            controller, New<SimpleEffectSource>(adventure ? adventure->Name : ""), powerUp.EffectDef, &monster);
        effect->BaseEffectKey().SetEffectAmount(0);
        effect->CheckRequirementsAndApply();
        // Keeps a pointer into powerUps. That holds only because the list is filled in the
        // constructor and not changed afterwards. The timer starts with a full interval, so the
        // first step comes after it.
        effects.push_back({&powerUp, effect, 0, powerUp.Interval});
    }
    if (!effects.empty())
        growing.Add(Weak<Monster>(&monster), std::move(effects));
    campaign.DisplayValuesUpdated();
}

void MonsterPowerUp::MonsterDeactivated(ActiveCampaignData& campaign, Monster& monster)
{
    const Weak<Monster> key = &monster;
    // Copied before the removal, as the effects are still needed below. Monsters that no power-up
    // suited have no entry and end at the next test.
    const std::vector<Growing> effects = growing.Get(key);
    if (!growing.Remove(key))
        return;
    for (const Growing& one : effects)
        one.Effect->UnApplyDestroy();
    campaign.DisplayValuesUpdated();
}

// At most one step in a pass, however long it is.
void MonsterPowerUp::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    // New amounts are collected and set after the loop, because a monster lost through one would
    // be removed from the map while it is being walked. The references keep the effects alive
    // until then.
    base::SmallList<std::pair<Ref<Effect>, double>, 8> grown; // a new amount may cost monsters their lives
    for (auto& [monster, effects] : growing)
        for (Growing& one : effects) {
            one.TimeLeft -= elapsed;
            if (one.TimeLeft > 0)
                continue;
            // Adding the interval instead of resetting it carries the remainder over. With an
            // interval of 2 and 0.5 left, a pass of 0.6 leads to 1.9. After a pass of 5 the timer
            // stands at -2.5, so the following passes make one step each until it has caught up.
            one.TimeLeft += one.From->Interval;
            one.Amount += one.From->Amount;
            // The last step is cut to fit: steps of 30 with a maximum of 100 give 30, 60, 90 and
            // then 100.
            if (one.From->Max)
                one.Amount = std::min(one.Amount, *one.From->Max);
            grown.Add({one.Effect, one.Amount});
        }
    for (const auto& [effect, amount] : grown)
        effect->BaseEffectKey().SetEffectAmount(amount);
    if (!grown.IsEmpty())
        controller->ActiveCampaign().DisplayValuesUpdated();
}

}
