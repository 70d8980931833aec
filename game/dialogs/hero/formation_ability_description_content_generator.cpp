/*
 * Sorts a hero's effects into those he gives and those he receives, in groups that are described
 * together. Init subscribes to his formation abilities, and each change only marks the lists as
 * dirty. GenerateItems later rebuilds both lists in one go: it collects the effects, filters them
 * by their definitions, groups them by source and sorts the groups.
 */
#include "game/dialogs/hero/formation_ability_description_content_generator.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

bool IsBuff(const Effect& effect)
{
    return !effect.Def().Properties.Has("not_a_buff"_sym);
}

// Only effects from upgrades count here. A benched hero's ability is left out unless its
// definition asks to be shown even then.
bool IsActiveAbility(const Effect& effect, const Hero& hero)
{
    const EffectDef& def = effect.Def();
    return effect.IsEffectFromUpgrade() && IsBuff(effect) && def.ShowOutgoingDescription
        && (def.ShowOutgoingDescriptionWhenBenched || !hero.Benched());
}

// An active ability of the hero himself whose text is the outgoing one is left out, so that it is
// not told again under what he receives. His other own effects appear only if the definition
// allows it.
bool IsReceived(const Effect& effect, Hero& hero)
{
    const EffectDef& def = effect.Def();
    const bool isToldAsOutgoing = hero.IsActiveFormationAbility(effect)
        && effect.ShouldActiveDescriptionUseOutgoingDescription(hero) && def.ShowOutgoingDescription;
    return !isToldAsOutgoing && effect.EffectActive() && IsBuff(effect) && def.ShowIncomingDescription
        && (def.ShowIncomingDescriptionOnOwner || effect.Owner() != &hero);
}

}

void FormationAbilityDescriptionContentGenerator::Init(OstvarsGameController& party, Hero& to)
{
    controller = &party;
    hero = &to;
    areItemsDirty = true;
    // Drops the subscriptions to the previous hero, whose changes would otherwise still mark these
    // lists as dirty.
    listen.Clear();
    const auto changed = Bind<&FormationAbilityDescriptionContentGenerator::Changed>(this);
    listen(hero->IncomingFormationAbilities().OnSourceAdded, changed);
    listen(hero->IncomingFormationAbilities().OnSourceRemoved, changed);
    listen(hero->OnFormationAbilityAdded, changed);
    listen(hero->OnFormationAbilityRemoved, changed);
}

void FormationAbilityDescriptionContentGenerator::Clear()
{
    listen.Clear();
    outgoing.clear();
    incoming.clear();
    controller = nullptr;
    hero = nullptr;
    // Not dirty, so a GenerateItems after Clear returns before it touches the null controller.
    areItemsDirty = false;
}

const std::vector<FormationAbilityDescriptionContentGenerator::EffectGroup>&
FormationAbilityDescriptionContentGenerator::GetSortedItems(CategoryType category) const
{
    // A reference to the live list: the next GenerateItems or Clear changes what it holds.
    return category == CategoryType::Outgoing ? outgoing : incoming;
}

void FormationAbilityDescriptionContentGenerator::GenerateItems()
{
    if (!areItemsDirty || !controller->Inited()) // stays dirty until the party has started
        return;
    areItemsDirty = false;
    outgoing.clear();
    incoming.clear();
    AddOutgoing();
    AddIncoming();
    Sort(outgoing);
    Sort(incoming);
}

void FormationAbilityDescriptionContentGenerator::AddOutgoing()
{
    // The same effect can turn up both under an effect key and under a purchased upgrade. The set
    // keeps it once.
    Set<Effect*> own;
    const auto add = [&](Effect& effect) {
        if (effect.Owner() == hero && effect.Def().ShowInOwnerOutgoing)
            own.Add(&effect);
    };
    for (EffectKey* const key : hero->EffectKeys().GetAllEffectKeys(ParentMode::DontIncludeParents))
        add(key->ParentEffect());
    for (const std::int32_t id : hero->PurchasedUpgradeIDs())
        for (Effect* const effect : hero->GetEffectsForUpgradeId(id))
            add(*effect);
    // Each of these stands in a group by itself, even if several share a source, while the
    // abilities below are put together by source.
    for (Effect* const effect : own)
        outgoing.push_back({effect});

    std::vector<Effect*> abilities;
    for (Effect* const effect : hero->ActiveFormationAbilities())
        if (IsActiveAbility(*effect, *hero))
            abilities.push_back(effect);
    AddGroups(outgoing, abilities);
}

void FormationAbilityDescriptionContentGenerator::AddIncoming()
{
    std::vector<Effect*> received = hero->IncomingFormationAbilities().Sources();
    // Null sources are dropped before the filter looks at them.
    std::erase_if(received, [this](Effect* effect) { return !effect || !IsReceived(*effect, *hero); });
    AddGroups(incoming, received);
}

void FormationAbilityDescriptionContentGenerator::AddGroups(
    std::vector<EffectGroup>& to, std::span<Effect* const> effects)
{
    Dictionary<IEffectSource*, EffectGroup> bySource;
    // A source with three effects gives one group of three. Groups are made on first use, so none
    // is empty and Sort may look at the front of each.
    for (Effect* const effect : effects)
        bySource[effect->Source()].push_back(effect);
    for (auto& [source, group] : bySource)
        to.push_back(std::move(group));
}

void FormationAbilityDescriptionContentGenerator::Sort(std::vector<EffectGroup>& groups) const
{
    // Groups without an upgrade stand at the two ends.
    const auto order = [this](const EffectGroup& group) {
        // The first effect decides for the whole group whether it counts as a debuff.
        const bool isDebuff = group.front()->GetBuffOrDebuffOn(*hero) == EffectBuffType::Debuff;
        for (const Weak<Effect>& effect : group)
            if (const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(effect->Source()))
                return std::tuple(isDebuff ? 2 : 1, upgrade->HeroID, upgrade->RequiredLevel);
        return std::tuple(isDebuff ? 3 : 0, 0, 0);
    };
    std::ranges::stable_sort(groups, {}, order);
}

}
