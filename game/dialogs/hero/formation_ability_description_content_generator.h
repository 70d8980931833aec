#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Collects what a hero gives to the formation and what it receives. Ask AreItemsDirty from time to time: it becomes
// true whenever one of his formation abilities comes or goes.
class FormationAbilityDescriptionContentGenerator : public base::Object
{
public:
    enum class CategoryType { Outgoing, Incoming };
    // Effects that are told together: one, or all of a source such as an upgrade.
    using EffectGroup = std::vector<Weak<Effect>>;

    void Init(OstvarsGameController&, Hero&);
    void Clear(); // forgets the hero
    bool AreItemsDirty() const { return areItemsDirty; }
    void GenerateItems(); // if they are dirty
    // Buffs before debuffs, each by hero and level of the upgrade that brings them.
    const std::vector<EffectGroup>& GetSortedItems(CategoryType) const;

private:
    void AddOutgoing();
    void AddIncoming();
    void AddGroups(std::vector<EffectGroup>& to, std::span<Effect* const> effects);
    void Sort(std::vector<EffectGroup>&) const;
    void Changed() { areItemsDirty = true; }

    std::vector<EffectGroup> outgoing;
    std::vector<EffectGroup> incoming;
    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
    bool areItemsDirty = false;
    base::Subscriptions listen;
};

}
