/*
 * Keeps a score for each of three damage types, shifts it with each qualifying kill and mirrors it
 * in the stacks of paired effects. Init loads the scores from the adventure's data, and AddEffect
 * begins an increase and a decrease effect for each type. MonsterKilled then moves the scores,
 * sets the stacks, refreshes the description and saves, in that order.
 */
#include "game/effects/generic/damage_type_killed_monster_damage_mod_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr std::pair<std::string_view, std::string_view> damageTypes[]
    = {{"melee", "Melee"}, {"ranged", "Ranged"}, {"magic", "Magic"}};

void SetStacks(const Ref<Effect>& effect, std::int32_t count)
{
    // An effect that is none, or that has no stacks, is passed over.
    if (EffectStacks* const stacks = effect ? effect->BaseEffectKey().Stacks() : nullptr)
        stacks->SetStackCount(count);
}

}

void DamageTypeKilledMonsterDamageModHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    const Json& saved = gameInstance->ObjectiveHandler().AdventureSpecificData()["dict_str_int"_sym];
    for (const auto& [type, name] : damageTypes)
        balance[Symbol(type)] = SafeRead::Int(saved, Symbol(type));
}

void DamageTypeKilledMonsterDamageModHandler::AddEffect()
{
    listen(campaignEvents->MonsterKilledPreDeactivate,
        Bind<&DamageTypeKilledMonsterDamageModHandler::MonsterKilled>(this));
    const auto begin = [this](Symbol list, Symbol type) {
        return Begin(
            EffectDef::GetEffectDefFromJSONObject(Data()[list][type]), *activeCampaign, {.Source = activeCampaign});
    };
    // Goes through the types in `balance`, so Init must have filled it before.
    for (const auto& [type, points] : balance)
        effects[type] = {begin("increase_effects"_sym, type), begin("decrease_effects"_sym, type)};
}

void DamageTypeKilledMonsterDamageModHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    // Kills without a chained attack, by an ultimate or by an attack without damage types leave
    // the scores alone.
    const AttackDef* const attack = blow.ActiveChainedAttack;
    if (!attack || attack->IsUltimate() || attack->DamageTypes.IsEmpty())
        return;
    // Of an attack with several types, only the first one in the set counts.
    const Symbol used = *attack->DamageTypes.begin();
    // From 0, 0, 0 a melee kill gives melee -2 and the others 1 each, so the sum stays the same. A
    // type outside the three raises all of them by 1.
    for (auto& [type, points] : balance)
        points += type == used ? -2 : 1;
    SetEffectStacks();
    // The description is built from `balance`, so this must follow the change of the scores.
    effect->FireDescriptionUpdated();
    Save();
}

void DamageTypeKilledMonsterDamageModHandler::SetEffectStacks()
{
    // One effect of a pair has no stacks at any time: a score of 3 gives increase 3 and decrease
    // 0, while -2 gives 0 and 2.
    for (const auto& [type, pair] : effects) {
        SetStacks(pair.increase, std::max(0, balance[type]));
        SetStacks(pair.decrease, std::max(0, -balance[type]));
    }
}

void DamageTypeKilledMonsterDamageModHandler::Save() const
{
    Json& adventure = gameInstance->ObjectiveHandler().AdventureSpecificData();
    Json saved = adventure["dict_str_int"_sym]; // escorts keep their places there, too
    for (const auto& [type, points] : balance)
        saved.Set(type, points);
    adventure.Set("dict_str_int"_sym, std::move(saved));
    gameInstance->IsDirty = true;
}

std::string DamageTypeKilledMonsterDamageModHandler::GetEffectDescription() const
{
    std::string lines;
    for (const auto& [type, name] : damageTypes) {
        const std::int32_t points = balance.Get(Symbol(type));
        // The text carries the sign and the number is absolute: -2 reads "Decreased by 2%", and 0
        // reads "Increased by 0%".
        const std::initializer_list<engine::TextMark> marks{{"$amount", std::abs(points)}};
        lines += base::Concat(lines.empty() ? "" : "\n", Text(Symbol(type), name), ": ",
            points < 0 ? Text("decreased_by_amount"_sym, "Decreased by $amount%", marks)
                       : Text("increased_by_amount"_sym, "Increased by $amount%", marks));
    }
    return lines;
}

}
