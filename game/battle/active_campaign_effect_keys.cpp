// The collections of the party's effect keys, and the effects of the adventure's rules.
#include "base/small_copy.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_permanent_effect.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/features/user_hero_handler.h"

#include "engine/foundation/safe_read.h"

namespace game
{

namespace
{

// Reads the ids from key `list`, or the only one from key `single`. Without both there are none.
std::vector<std::int32_t> ReadIDs(const Json& data, Symbol list, Symbol single)
{
    if (data.Has(list) || data.Has(single))
        return SafeRead::ListInt(data, list, single);
    return {};
}

bool GoesToTarget(const EffectKeyDef& def, IEffectOwner* target)
{
    // An AreaDefault key stays with a monster but goes to the area for other targets, which
    // DetermineCollectionOwners handles. AddEffectKey uses the same test to skip building a list,
    // so both must agree on it.
    return def.Owner == EffectKeyOwner::Auto || def.Owner == EffectKeyOwner::Resurrect
        || (def.Owner == EffectKeyOwner::AreaDefault && OstvarsObjects::IsThis<Monster>(target));
}

}

// --- Keys

bool ActiveCampaignData::AddEffectKey(EffectKey& key, IEffectOwner* target)
{
    // The target is whom the key is aimed at, the owners are those whose collections hold it, and
    // they can differ: a Global key keeps its target but lies in the party's collection. It counts
    // as added once at least one owner has taken it; null owners are skipped, so a null target
    // ends in false.
    const EffectKeyDef& def = key.ParentEffectKeyHandler().Def();
    std::vector<IEffectOwner*> several; // seldom: hits add keys all the time, and a list takes memory
    std::span<IEffectOwner* const> owners(&target, 1);
    if (!GoesToTarget(def, target))
        owners = several = DetermineCollectionOwners(def, key.Data(), target);
    if (owners.empty())
        return false;
    key.SetTarget(target);
    bool taken = false;
    for (IEffectOwner* owner : owners)
        if (owner && KeysHere(*owner).AddEffectKey(key, gameController)) {
            // Only owners that accepted the key are recorded, because RemoveEffectKey goes by this
            // list to find the collections it must clear.
            key.AddCollection(*owner);
            taken = true;
        }
    if (!taken)
        return false;
    // Runs once per key, however many owners took it. The controller is set before the event, so
    // listeners find it in the key.
    key.Added();
    key.SetController(gameController);
    events->FireEffectKeyChanged(key, EffectChangedType::Added);
    return true;
}

void ActiveCampaignData::RemoveEffectKey(EffectKey& key)
{
    // A key that no collection holds has nothing to undo, so no removal is announced either.
    if (key.Collections().empty())
        return;
    const Ref<EffectKey> kept = &key; // the collections own it, and the loop takes it out of them
    // Works on a copy, so the key's own list may change while the loop runs. Owners that no longer
    // exist are skipped through their weak references.
    for (const Weak<IEffectOwner>& owner : base::SmallCopy(key.Collections()))
        if (owner)
            KeysHere(*owner).RemoveEffectKey(key);
    key.Removed();
    events->FireEffectKeyChanged(key, EffectChangedType::Removed);
}

// Decides whose collections a key goes to. An empty result makes AddEffectKey refuse the key,
// while several kinds fall back to the target alone if the data names nobody.
std::vector<IEffectOwner*> ActiveCampaignData::DetermineCollectionOwners(
    const EffectKeyDef& def, const Json& data, IEffectOwner* target)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    std::vector<IEffectOwner*> owners;
    if (GoesToTarget(def, target))
        return {target};
    switch (def.Owner) {
    // GoesToTarget has already answered for these two; the cases only complete the switch.
    case EffectKeyOwner::Auto:
    case EffectKeyOwner::Resurrect:
        break;
    case EffectKeyOwner::Global:
        return {this};
    case EffectKeyOwner::Hero:
        // An id in the data beats the target. Without one the target must be a hero, otherwise
        // nobody gets the key.
        if (data.Has("id"_sym))
            return {HeroHandler().GetHeroByID(SafeRead::Int(data, "id"_sym))};
        if (Hero* hero = OstvarsObjects::GetThisAs<Hero>(target))
            return {hero};
        return {};
    case EffectKeyOwner::AreaDefault:
        return {&gameController->GetArea()};
    case EffectKeyOwner::Upgrade: {
        std::vector<std::int32_t> ids = ReadIDs(data, "ids"_sym, "id"_sym);
        // The definition's forced id replaces whatever the data lists: ids 3 and 5 with
        // ForceTargetID 9 give upgrade 9 alone. The target is used only if neither supplies an id.
        if (def.ForceTargetID)
            ids = {*def.ForceTargetID};
        for (const std::int32_t id : ids)
            owners.push_back(definitions.GetUpgradeDefByID(id));
        return ids.empty() ? std::vector{target} : owners;
    }
    // Takes the heroes of the account rather than those of Heroes(), so heroes outside the party
    // get the key too.
    case EffectKeyOwner::AllHeroes:
        for (Hero* hero : HeroHandler().Heroes())
            owners.push_back(hero);
        return owners;
    case EffectKeyOwner::PermanentHeroEffect: {
        const std::string name = SafeRead::GetString(data, "name"_sym);
        // Tries the hero named by id first, then the target if it is a hero, and at last the
        // target itself. A failed lookup falls through to the next step instead of ending the
        // search.
        if (data.Has("id"_sym) && data.Has("name"_sym))
            if (const HeroDef* hero = definitions.GetHeroDefByID(SafeRead::Int(data, "id"_sym)))
                if (HeroPermanentEffect* effect = hero->GetPermanentEffectByName(name))
                    return {effect};
        if (const Hero* hero = OstvarsObjects::GetThisAs<Hero>(target))
            if (HeroPermanentEffect* effect = hero->Def().GetPermanentEffectByName(name))
                return {effect};
        return {target};
    }
    case EffectKeyOwner::Loot: {
        // A missing slot list means every slot, so it must be told apart from an empty one. With
        // hero_ids 1 and 2 and slot 4, each of the two heroes contributes the items whose SlotID
        // is 4.
        const bool anySlot = !data.Has("optional_slot_ids"_sym);
        const std::vector<std::int32_t> slots = ReadIDs(data, "optional_slot_ids"_sym, {});
        for (const std::int32_t hero : ReadIDs(data, "hero_ids"_sym, "hero_id"_sym))
            for (LootDef* loot : definitions.GetLootDefsByHeroID(hero))
                if (anySlot || std::ranges::find(slots, loot->SlotID) != slots.end())
                    owners.push_back(loot);
        // There is no fallback to the target here: without matching items the list is empty and
        // the key is refused.
        return owners;
    }
    case EffectKeyOwner::Buff: {
        const std::vector<std::int32_t> ids = ReadIDs(data, "ids"_sym, "id"_sym);
        for (const std::int32_t id : ids)
            owners.push_back(definitions.GetBuffDefByID(id));
        return ids.empty() ? std::vector{target} : owners;
    }
    }
    return owners;
}

// Definitions have keys in each party; their own EffectKeys asks the party of their hero.
EffectKeyCollection& ActiveCampaignData::KeysHere(IEffectOwner& owner)
{
    if (const UpgradeDef* upgrade = owner.AsUpgradeDef())
        return KeysOf(*upgrade);
    if (const BuffDef* buff = owner.AsBuffDef())
        return KeysOf(*buff);
    if (const LootDef* loot = owner.AsLootDef())
        return KeysOf(*loot);
    if (const HeroPermanentEffect* effect = owner.AsHeroPermanentEffect())
        return KeysOf(*effect);
    // Other owners answer for themselves. For the party this is effectKeys, where Global keys end
    // up.
    return owner.EffectKeys();
}

namespace
{

// Upgrades, buffs and items may be copies: gives the definition that the source was copied from, or else the source
// itself.
IEffectOwner* DefinitionOf(IEffectSource& source)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    IEffectOwner* definition = nullptr;
    if (const UpgradeDef* upgrade = source.AsUpgradeDef())
        definition = definitions.GetUpgradeDefByID(upgrade->ID);
    else if (const BuffDef* buff = source.AsBuffDef())
        definition = definitions.GetBuffDefByID(buff->ID);
    else if (const LootDef* loot = source.AsLootDef())
        definition = definitions.GetLootDefByID(loot->ID);
    // Permanent hero effects aren't looked up above, so they arrive without a definition and stand
    // for themselves, as does a copy whose id finds none.
    return definition ? definition : source.AsEffectOwner();
}

}

// The account has copies of definitions. They share the keys of their definition.
EffectKeyCollection& ActiveCampaignData::KeysOf(const IEffectSource& source)
{
    enum Kind : std::uint64_t { Upgrade, Buff, Loot, Other };
    // The kind fills the top two bits, so upgrade 7 and buff 7 get different numbers: 7 and 2^62 +
    // 7. Four kinds use up these bits; a fifth would be shifted out of the 64 bits and collide
    // with Upgrade.
    const auto number = [](Kind kind, std::uint64_t id) { return kind << 62 | id; };
    // The source is only asked what it is, which changes nothing; its methods just aren't const.
    auto& asked = const_cast<IEffectSource&>(source);
    std::uint64_t key = 0;
    // Ids pass through 32 unsigned bits because of negative ones: −1 becomes 4294967295, whereas
    // widening it directly would set all 64 bits and overwrite the kind.
    if (const UpgradeDef* upgrade = asked.AsUpgradeDef())
        key = number(Upgrade, std::uint32_t(upgrade->ID));
    else if (const BuffDef* buff = asked.AsBuffDef())
        key = number(Buff, std::uint32_t(buff->ID));
    else if (const LootDef* loot = asked.AsLootDef())
        key = number(Loot, std::uint32_t(loot->ID));
    else
        key = number(Other, std::uint64_t(asked.AsObject().GetIdentity()));

    DefinitionKeys& found = definitionKeys[key];
    // The lookup makes an empty entry the first time, so missing Keys mark a definition that this
    // party hasn't used yet.
    if (!found.Keys) {
        // The entry keeps a counted reference to the owner, since the collection is handed only a
        // plain pointer to it.
        found.Owner = DefinitionOf(asked);
        // What strengthens the whole party also strengthens what a hero always has.
        found.Keys = New<EffectKeyCollection>(
            this, found.Owner.Get(), asked.AsHeroPermanentEffect() ? effectKeys.Get() : nullptr);
    }
    return *found.Keys;
}

// --- Effects of the adventure's rules

void ActiveCampaignData::SetupGameChangeGlobalEffects()
{
    // Boxes go even if there are no rules. Otherwise ShowGlobalEffectBoxes makes them anew, also
    // for effects that carry over from the last area.
    ClearGlobalEffectBoxes();
    if (!rules)
        return;
    if (rules->GlobalEffects) {
        // Must run before CurrentChange, which then gives the entry for the new area, or null if
        // none applies.
        const bool changed = rules->GlobalEffects->SetNewAreaAndCheckForChange(currentAreaID);
        const Ref<GlobalEffectsInfo> now = rules->GlobalEffects->CurrentChange();
        if (changed) {
            // The previous effects go first, so the old and the new set don't act together.
            // Without an entry for the area the loop below gets an empty list, and no effects
            // remain.
            RemoveGameChangeGlobalEffects();
            for (EffectDef* def : now ? now->Effects : std::vector<Ref<EffectDef>>()) {
                const Ref<Effect> effect = New<Effect>(
                    gameController, New<SimpleEffectSource>(adventure->Name), def, this, now->IsUserActionEffect);
                effect->OverrideOwnerName(adventure->Name);
                // Listed before it is applied, so a retargeting that the application sets off
                // already finds it in globalEffects.
                globalEffects.push_back(effect);
                effect->CheckRequirementsAndApply();
            }
        } else if (now && now->RetargetEachArea)
            for (const Ref<Effect>& effect : std::vector(globalEffects))
                effect->BaseEffectKey().RetargetEffects();
        // The effects above are applied in every instance, but only the active one shows boxes for
        // them.
        if (gameInstance.IsActiveInstance())
            if (UIController* ui = gameController->GameScreen().GetUIController())
                ui->CallbackOnInited(Bind<&ActiveCampaignData::ShowGlobalEffectBoxes>(this));
    }
    if (rules->MinAreaUniversalMonsterEffects
        && rules->MinAreaUniversalMonsterEffects->SetNewAreaAndCheckForChange(currentAreaID)) {
        // Replaced as a whole on a change: afterwards one monster id has an entry, or none if no
        // change applies.
        rules->MonsterEffects.Clear();
        if (const Ref<MonsterEffectsInfo> now = rules->MinAreaUniversalMonsterEffects->CurrentChange())
            rules->MonsterEffects[now->MonsterID] = now;
    }
}

void ActiveCampaignData::RemoveGameChangeGlobalEffects()
{
    // The member is emptied before the first effect is undone, so code that this sets off finds no
    // effects that are on their way out.
    for (const Ref<Effect>& effect : std::exchange(globalEffects, {}))
        effect->UnApplyDestroy();
}

void ActiveCampaignData::RetargetGameRuleGlobalEffects()
{
    // One key with target filters is enough to qualify an effect, as are formation components.
    // Effects with neither keep their targets.
    const auto choosesTargets = [](const Effect& effect) {
        return effect.Def().HasFormationComponents
            || std::ranges::any_of(
                effect.Def().KeyParams(), [](const Ref<EffectKeyParams>& key) { return !key->TargetFilters.empty(); });
    };
    for (const Ref<Effect>& effect : std::vector(globalEffects))
        if (effect->EffectActive() && choosesTargets(*effect))
            effect->ReceiveAllFormationAbilitiesRequestsRetarget();
}

void ActiveCampaignData::ShowGlobalEffectBoxes()
{
    ClearGlobalEffectBoxes(); // the interface may become ready after several areas
    ActiveBuffsBar2& bar = gameController->GameScreen().GetUIController()->GetTopBar().ActiveBuffBar();
    for (const Ref<Effect>& effect : globalEffects)
        if (effect->BaseEffectKey().EffectData().Has("fake_buff_graphic_id"_sym)) {
            globalEffectBoxes[effect] = &bar.AddBuffBox({BuffBoxType::GameRule, "global_effects"_sym});
            // Fills the box at once, because the subscription below only reports later changes.
            UpdateGlobalEffectBox(*effect);
            effect->OnDescriptionUpdated.Add(Bind<&ActiveCampaignData::UpdateGlobalEffectBox>(this));
            effect->DescriptionUpdateOnAmountUpdate = true;
        }
}

void ActiveCampaignData::UpdateGlobalEffectBox(Effect& effect)
{
    // Entry and box can each be missing: Find gives null for an effect without a box, and the box
    // is held weakly, so it may be gone although its entry remains.
    const Weak<ActiveBuffBox>* box = globalEffectBoxes.Find(Weak<Effect>(&effect));
    if (box && *box)
        (*box)->Init(SafeRead::Int(effect.BaseEffectKey().EffectData(), "fake_buff_graphic_id"_sym), adventure->Name,
            effect.GetDescription(), {}, {}, {}, false);
}

void ActiveCampaignData::ClearGlobalEffectBoxes()
{
    // Effect and box can disappear independently, hence the separate checks. The controller is
    // touched only for a living box, so with no boxes this may run before a controller is set.
    for (const auto& [effect, box] : std::exchange(globalEffectBoxes, {})) {
        if (effect)
            effect->OnDescriptionUpdated.Remove(Bind<&ActiveCampaignData::UpdateGlobalEffectBox>(this));
        if (box)
            gameController->GameScreen().GetUIController()->GetTopBar().ActiveBuffBar().RemoveBuffBox(box);
    }
}

}
