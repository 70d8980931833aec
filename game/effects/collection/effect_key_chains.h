#pragma once

#include "base/singleton.h"
#include "game/effects/keys/effect_key_application_group.h"

#include <deque>

namespace game
{

// The value chains: which keys change a value, and how. A chain runs the value through its groups, one after the other.
// Those without modes only name keys that belong together.
class EffectKeyChains : public base::Object, public base::Singleton<EffectKeyChains>
{
public:
    struct Chain {
        std::vector<const EffectKeyApplicationGroup*> Groups;
        EffectKeyNames Names; // of all its keys
        EffectKeyNames::Part NamesPart;
        bool HasValue = true; // false: it only names keys
    };

    EffectKeyChains();

    const Chain* Find(Symbol chain) const
    {
        const std::uint8_t number = chain.Index() < chainNumbers.size() ? chainNumbers[chain.Index()] : 0;
        return number > 0 ? &chains[number - 1] : nullptr;
    }
    std::span<const Symbol> ChainsOf(Symbol key) const; // in the order of the table
    bool Contains(const Chain&, Symbol key) const;

    // The amounts of such keys have changed, or there are more or fewer of them.
    void KeysChanged(Symbol key);
    void AllChanged() { ++changes; }
    std::uint64_t ChangesOf(const EffectKeyApplicationGroup& group) const { return changes + group.Changes; }
    // Keys that change the amounts of other keys.
    const EffectKeyNames& Multipliers() const { return multipliers; }
    EffectKeyNames::Part MultipliersPart() const { return multipliersPart; }
    const EffectKeyNames& Bonuses() const { return bonuses; }
    EffectKeyNames::Part BonusesPart() const { return bonusesPart; }
    // Whether such a key changes the amount, time, stacks or cap of its owner's effects.
    bool StrengthensEffects(Symbol key) const { return strengthening.Contains(EffectKeyNames::NumberOf(key)); }

    EffectKeyApplicationGroup GlobalDpsMult;
    EffectKeyApplicationGroup HeroDpsMult;
    EffectKeyApplicationGroup HeroDpsMultAdd;
    EffectKeyApplicationGroup GlobalDpsMultAdd;
    EffectKeyApplicationGroup HeroDpsAdd;
    EffectKeyApplicationGroup GoldMultAdd;
    EffectKeyApplicationGroup GoldMultMult;

private:
    void SetUp(Symbol name, std::initializer_list<const EffectKeyApplicationGroup*> groups);
    void FindMultipliers();
    void FindStrengthening();
    const EffectKeyApplicationGroup* Group(EffectKeyCombineMode internal, EffectKeyCombineMode output,
        std::initializer_list<std::string> keys, Callback<Quad(ActiveCampaignData*, Quad)> processing = {});

    std::deque<EffectKeyApplicationGroup> groups;
    std::vector<Chain> chains;
    std::vector<std::uint8_t> chainNumbers; // by the symbol's index: place in `chains` + 1, or 0
    Dictionary<Symbol, std::vector<Symbol>> chainsByKey;
    Dictionary<Symbol, std::vector<const EffectKeyApplicationGroup*>> groupsByKey;
    EffectKeyNames multipliers;
    EffectKeyNames::Part multipliersPart;
    EffectKeyNames bonuses;
    EffectKeyNames::Part bonusesPart;
    EffectKeyNames strengthening;
    std::uint64_t changes = 0;
};

}
