/*
 * Finds out which monsters carry a favored tag and keeps a mark effect on them while they are
 * active. The area's "favored_foe" keys are gathered into keysByTag, which the questions below are
 * answered from. A key that comes, goes or changes its data causes a full rebuild and a new look
 * at each active monster. A change of a monster's tags rechecks just that monster. The marks
 * themselves are held in a second map, at most one for each monster.
 */
#include "game/battle/heroes/favored_foes_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

namespace
{

// The tag types are read once, when the packer is made; without the rule it gets an empty list.
struct TagTypes : base::Object, base::Singleton<TagTypes> {
    static std::vector<Symbol> Read()
    {
        const GameRuleDef* const rule
            = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("enemy_favored_foe_tag_types"_sym);
        return rule ? SafeRead::ListSymbol(rule->Rule, "tag_types"_sym) : std::vector<Symbol>();
    }
    engine::BitPacker<Symbol> packer{Read()};
};

}

FavoredFoesHandler::FavoredFoesHandler(Area& area, OstvarsGameController& controller)
    : area(area),
      controller(controller)
{
}

void FavoredFoesHandler::Setup()
{
    area.EffectKeys().EffectKeyAdded.Add(Bind<&FavoredFoesHandler::KeyAdded>(this));
    area.EffectKeys().EffectKeyRemoved.Add(Bind<&FavoredFoesHandler::KeyRemoved>(this));
    controller.ActiveCampaign().EventDispatcher().MonsterDynamicTagsChanged.Add(
        Bind<&FavoredFoesHandler::TagsOfMonsterChanged>(this));
}

void FavoredFoesHandler::KeyAdded(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key() != "favored_foe"_sym)
        return;
    CollectTags();
    // The tag is part of the key's data, so it can change while the key stays.
    key.ParentEffectKeyHandler().OnEffectDataChanged.Add(Bind<&FavoredFoesHandler::CollectTags>(this));
}

void FavoredFoesHandler::KeyRemoved(EffectKeyCollection&, EffectKey& key)
{
    if (key.Key() != "favored_foe"_sym)
        return;
    // Needs the collection to have dropped the key by now, or its tag would be gathered again.
    CollectTags();
    key.ParentEffectKeyHandler().OnEffectDataChanged.Remove(Bind<&FavoredFoesHandler::CollectTags>(this));
}

void FavoredFoesHandler::CollectTags()
{
    // Built anew rather than patched, so a tag disappears with its last key.
    keysByTag.Clear();
    for (EffectKey* key : area.EffectKeys().GetEffectsByKey("favored_foe"_sym, ParentMode::DontIncludeParents))
        keysByTag[SafeRead::GetSymbol(key->Data(), "tag"_sym)].emplace_back(key);
    // Held for the whole loop, because UpdateMark applies and removes effects while the list is
    // walked.
    const ActiveMonstersLoop loop(area);
    for (const Ref<Monster>& monster : area.ActiveMonsters())
        UpdateMark(*monster);
}

void FavoredFoesHandler::TagsOfMonsterChanged(ActiveCampaignData&, Monster& monster)
{
    UpdateMark(monster);
}

// --- Marks

void FavoredFoesHandler::UpdateMark(Monster& monster)
{
    // Both calls do nothing if the monster is already in the wanted state, so this may run as
    // often as needed.
    if (monster.Active() && IsMonsterFavoredFoe(&monster))
        MonsterActivated(monster);
    else
        MonsterDeactivated(monster);
}

void FavoredFoesHandler::MonsterActivated(Monster& monster)
{
    // Checked here again, since callers other than UpdateMark may pass a monster that isn't
    // favored or already has its mark.
    if (!IsMonsterFavoredFoe(&monster) || marks.Contains(Weak<Monster>(&monster)))
        return;
    const Ref<EffectDef> mark = EffectDef::GetEffectDefFromString("effect_def,1322");
    if (!mark)
        return;
    const Ref<Effect> effect = New<Effect>(&controller, &monster, mark, &monster);
    // Entered before it is applied: if applying leads back here, the monster is found in the map
    // and gets no second mark.
    marks.Add(&monster, effect);
    effect->CheckRequirementsAndApply();
}

void FavoredFoesHandler::MonsterDeactivated(Monster& monster)
{
    // This Ref keeps the effect alive after its entry is removed, until it has been undone.
    const Ref<Effect> mark = marks.Get(Weak<Monster>(&monster));
    if (!mark)
        return;
    // Removed first, so a call that comes back during the undoing finds no mark and returns.
    marks.Remove(Weak<Monster>(&monster));
    mark->UnApplyDestroy();
}

// --- Questions

bool FavoredFoesHandler::IsMonsterFavoredFoe(Monster* monster) const
{
    return monster && IsMonsterDefFavoredFoe(monster->Def());
}

bool FavoredFoesHandler::IsMonsterDefFavoredFoe(MonsterDef& def) const
{
    if (keysByTag.IsEmpty())
        return false;
    return std::ranges::any_of(def.Tags(), [this](Symbol tag) { return keysByTag.Contains(tag); });
}

// The pointers are borrowed from keysByTag. Don't keep them, as the next CollectTags may release
// the keys.
std::vector<EffectKey*> FavoredFoesHandler::GetMonsterFavoredFoeSources(const MonsterDef& def) const
{
    std::vector<EffectKey*> sources;
    for (const Symbol tag : def.Tags())
        if (const std::vector<Ref<EffectKey>>* keys = keysByTag.Find(tag))
            sources.insert(sources.end(), keys->begin(), keys->end());
    return sources;
}

Set<Symbol> FavoredFoesHandler::GetHeroesFavoredFoeTags(Hero& hero) const
{
    Set<Symbol> tags;
    // A tag counts as soon as one of its keys comes from this hero, even if others share it.
    for (const auto& [tag, keys] : keysByTag)
        if (std::ranges::any_of(keys,
                [&hero](const Ref<EffectKey>& key) { return OstvarsObjects::GetThisAs<Hero>(key->Source()) == &hero; }))
            tags.Add(tag);
    return tags;
}

// Looks at the hero's own abilities and not at the area's keys, so it needs no handler.
Symbol FavoredFoesHandler::FindFavoredFoe(const Hero& hero)
{
    for (const Effect* const ability : hero.ActiveFormationAbilities())
        if (const EffectKeyHandler* const foe = ability->GetEffectKeyByKey("favored_foe"_sym))
            return SafeRead::GetSymbol(foe->EffectData(), "tag"_sym);
    return {};
}

// Shared by all areas, as it depends only on the rule.
engine::BitPacker<Symbol>& FavoredFoesHandler::TagBitPacker()
{
    return TagTypes::Instance().packer;
}

}
