#pragma once

#include "base/singleton.h"
#include "game/effects/keys/effect_key_application_group.h"

#include <deque>

namespace game
{

// One value, and the keys that change it.
struct EffectKeyChain {
    std::vector<const EffectKeyApplicationGroup*> Groups;
    EffectKeyNames Names; // of all its keys
    EffectKeyNames::Part NamesPart;
    std::uint32_t Number = 0; // stands for "any of its keys" in the names that a collection sees
    bool HasValue = true; // false if the chain only groups keys and has no value
};

// The value chains: which keys change a value, and how. A chain runs the value through its groups, one after the other.
// Those without modes only name keys that belong together.
class EffectKeyChains : public base::Object, public base::Singleton<EffectKeyChains>
{
public:
    EffectKeyChains();

    const EffectKeyChain* Find(Symbol chain) const
    {
        const std::uint8_t number = chain.Index() < chainNumbers.size() ? chainNumbers[chain.Index()] : 0;
        return number > 0 ? &chains[number - 1] : nullptr;
    }
    std::span<const Symbol> ChainsOf(Symbol key) const; // in the order of the table
    bool Contains(const EffectKeyChain&, Symbol key) const;
    void AddWithChains(Symbol key, EffectKeyNames&) const; // the key's name and the numbers of its chains

    // The amounts of such keys have changed, or there are more or fewer of them.
    void KeysChanged(Symbol key);
    void AllChanged() { ++changes; }
    void LivesChanged() { ++changes, ++lives; }
    std::uint64_t ChangesOf(const EffectKeyApplicationGroup& group) const { return changes + group.Changes; }
    std::uint64_t ChangesOfLives() const { return lives; } // deaths and revivals, which every group counts as changes
    // Keys that change the amounts of other keys.
    const EffectKeyNames& Multipliers() const { return multipliers; }
    EffectKeyNames::Part MultipliersPart() const { return multipliersPart; }
    const EffectKeyNames& Bonuses() const { return bonuses; }
    EffectKeyNames::Part BonusesPart() const { return bonusesPart; }
    // Whether such a key changes the amount, time, stacks, cap or targets of its owner's effects.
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
    std::vector<EffectKeyChain> chains;
    std::vector<std::uint8_t> chainNumbers; // by the symbol's index: place in `chains` + 1, or 0
    Dictionary<Symbol, std::vector<Symbol>> chainsByKey;
    Dictionary<Symbol, std::vector<const EffectKeyApplicationGroup*>> groupsByKey;
    EffectKeyNames multipliers;
    EffectKeyNames::Part multipliersPart;
    EffectKeyNames bonuses;
    EffectKeyNames::Part bonusesPart;
    EffectKeyNames strengthening;
    std::uint64_t changes = 0;
    std::uint64_t lives = 0;
};

}
