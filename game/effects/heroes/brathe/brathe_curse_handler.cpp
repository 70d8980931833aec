/*
 * Keeps track of which monster carries which curse, for abilities that put one effect on many
 * monsters. Init reads the effect from the key's data, Curse starts it on a monster, and SetAmount
 * and SetStacks then adjust it. Release or ReleaseAll ends it. A subclass with its own AddEffect
 * must call the one here, or curses are not released when their monsters are deactivated.
 */
#include "game/effects/heroes/brathe/brathe_curse_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void BratheCurseHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    def = EffectDef::GetEffectDefFromJSONObject(Data()[name]);
    // Absent data is only logged, and the ability goes on without a definition.
    if (!def)
        base::Log::Warning(base::Concat("effect ", effect->Def().ID, ": ", key.Key(), " has no ", name));
}

void BratheCurseHandler::AddEffect()
{
    listen(campaignEvents->MonsterDeactivated, Bind<&BratheCurseHandler::MonsterLeft>(this));
}

void BratheCurseHandler::MonsterLeft(ActiveCampaignData&, Monster& monster)
{
    if (IsCursed(monster))
        Release(monster);
}

EffectKey* BratheCurseHandler::FirstKey() const
{
    return effect->BaseEffectKey().GetEffectKeyByOwner(hero);
}

Effect* BratheCurseHandler::Find(const Monster& monster) const
{
    return curses.Get(&monster);
}

std::int32_t BratheCurseHandler::StacksOf(const Effect* curse)
{
    return curse ? static_cast<std::int32_t>(curse->BaseEffectKey().GetStackCount()) : 0;
}

bool BratheCurseHandler::IsCursed(const Monster& monster) const
{
    // Tells whether there is an entry, even if its effect has since ended; Stacks is 0 in that
    // case.
    return curses.Contains(&monster);
}

std::int32_t BratheCurseHandler::Stacks(const Monster& monster) const
{
    return StacksOf(Find(monster));
}

std::int32_t BratheCurseHandler::AllStacks() const
{
    std::int32_t all = 0;
    for (const auto& [monster, curse] : curses)
        all += StacksOf(curse);
    return all;
}

void BratheCurseHandler::Curse(Monster& monster)
{
    // Replaces an existing entry without ending its effect, so callers ask IsCursed first.
    curses[&monster] = Begin(def, monster);
}

void BratheCurseHandler::SetAmount(Monster& monster, Quad amount)
{
    const Effect* const curse = Find(monster);
    // Without a curse, or without this key in it, the call does nothing.
    EffectKeyHandler* const damage = curse ? curse->GetEffectKeyByKey("increase_monster_damage"_sym) : nullptr;
    if (!damage)
        return;
    // Must precede the change of the amount, which would otherwise reach the shared data.
    damage->EnsureCopiedEffectData(); // curses of other monsters keep theirs
    damage->SetEffectAmount(amount);
}

void BratheCurseHandler::SetStacks(Monster& monster, std::int32_t to)
{
    const Effect* const curse = Find(monster);
    if (EffectStacks* const stacks = curse ? curse->BaseEffectKey().Stacks() : nullptr)
        stacks->SetStackCount(to);
}

void BratheCurseHandler::Release(Monster& monster)
{
    // Looked up before the entry is removed, as nothing could be found afterwards.
    Ref<Effect> curse = Find(monster);
    curses.Remove(&monster);
    End(curse);
}

void BratheCurseHandler::ReleaseAll()
{
    // The map is emptied before the effects end, so whatever their end sets off finds no curses
    // here and cannot change the map during the loop. The entries are weak, so some may be empty
    // by now.
    for (const auto& [monster, curse] : std::exchange(curses, {}))
        if (curse)
            curse->UnApplyDestroy();
}

}
