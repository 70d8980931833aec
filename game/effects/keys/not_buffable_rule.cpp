/*
 * Answers whether an effect key is listed in the game rule, by itself or through one of the listed
 * chains. The rule is read once, in the constructor; without it both lists stay empty and every
 * key gets false.
 */
#include "game/effects/keys/not_buffable_rule.h"

#include "engine/foundation/safe_read.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"

namespace game
{

NotBuffableRule::NotBuffableRule()
{
    if (const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("not_buffable"_sym)) {
        keys = SafeRead::SymbolSet(rule->Rule, "effect_keys"_sym);
        chains = SafeRead::ListSymbol(rule->Rule, "effect_chains"_sym);
    }
}

bool NotBuffableRule::IsNotBuffable(Symbol key)
{
    NotBuffableRule& rule = Instance();
    // A false answer is remembered as well, so the chains are searched once per key at most.
    if (const bool* const known = rule.answers.Find(key))
        return *known;
    const bool answer = rule.keys.Contains(key) || std::ranges::any_of(rule.chains, [key](Symbol chain) {
        return EffectKeyCollection::EffectInChain(key, chain);
    });
    return rule.answers[key] = answer;
}

}
