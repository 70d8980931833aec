/*
 * Puts an effect on some spawning monsters and raises the stacks of another key of the same effect
 * by each one's weight. The map of judged monsters ties the two events together: a monster found
 * in it on deactivation loses its effect, and the buff loses the weight it had added. Removing the
 * effect clears the map and the stacks together.
 */
#include "game/effects/heroes/velmira/velmira_ye_be_judged_handler.h"

#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t buffIndex = 1;

std::int32_t StacksFor(const Monster& monster)
{
    // Spawning and deactivation both ask here, so the same number comes and goes. A boss and two
    // others make 4 + 1 + 1 = 6 stacks.
    return monster.Def().Boss ? 4 : 1;
}

}

void VelmiraYeBeJudgedHandler::AddEffect()
{
    listen(campaignEvents->MonsterSpawned, Bind<&VelmiraYeBeJudgedHandler::MonsterSpawned>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&VelmiraYeBeJudgedHandler::MonsterDeactivated>(this));
}

void VelmiraYeBeJudgedHandler::RemoveEffect()
{
    judged.Clear();
    if (EffectStacks* const stacks = BuffStacks())
        stacks->SetStackCount(0);
}

void VelmiraYeBeJudgedHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // A monster already in the map is not counted again. Bosses skip the roll; for others an
    // amount of 25 lets a roll below 0.25 through.
    if (judged.Contains(&monster)
        || (!monster.Def().Boss
            && engine::Utils::RandomDouble() >= static_cast<double>(effectKey->GetDefaultComputedAmount() / 100)))
        return;
    // The entry itself marks the monster as judged, whatever Begin returns, so its stacks are
    // taken back later.
    judged[&monster] = Begin(EffectDef::GetEffectDefFromJSONObject(Data()["applied_effect_to_monster"_sym]), monster);
    StatHandlerInstanced().CountForAccount("VelmiraWexalKnowsBest"_sym);
    if (EffectStacks* const stacks = BuffStacks())
        stacks->AddStackCount(StacksFor(monster));
}

void VelmiraYeBeJudgedHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // Monsters that failed the roll added no stacks and must not remove any.
    if (!judged.Contains(&monster))
        return;
    Ref<Effect> judgement = judged.Get(&monster);
    judged.Remove(&monster);
    End(judgement);
    if (EffectStacks* const stacks = BuffStacks())
        stacks->RemoveStacks(StacksFor(monster));
}

EffectStacks* VelmiraYeBeJudgedHandler::BuffStacks() const
{
    const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(buffIndex);
    return buff ? buff->Stacks() : nullptr;
}

Quad VelmiraYeBeJudgedHandler::GetCurrentBuff() const
{
    const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(buffIndex);
    return buff ? buff->GetSampleEffectAmount() : Quad();
}

}
