/*
 * Protects a monster with two further effects, one against damage and one that keeps it a target,
 * until a configured condition occurs. AddEffect applies them and listens for the events that the
 * data names. The listeners filter their events and pass the monster to End, which destroys the
 * whole effect, and RemoveEffect then takes the protection off.
 */
#include "game/effects/generic/monsters/monster_invulnerable_until_condition_met.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"

namespace game
{

void MonsterInvulnerableUntilConditionMet::AddEffect()
{
    Monster* const monster = OstvarsObjects::GetThisAs<Monster>(effect->DefaultTarget());
    if (!monster)
        return;
    for (const std::string_view text : {"reduce_monster_damage,100", "can_target_if_takes_no_damage"}) {
        const auto added = New<Effect>(controller, EffectSource(), EffectDef::GetEffectDefFromString(text), monster);
        protection.push_back(added);
        added->CheckRequirementsAndApply();
    }
    // If none of the three names is there, nothing is listened for and the protection lasts as
    // long as the effect.
    const Set<Symbol> conditions = SafeRead::SymbolSet(Data(), "conditions"_sym);
    if (conditions.Contains("pushed_back"_sym))
        listen(campaignEvents->MonsterPushedBack, Bind<&MonsterInvulnerableUntilConditionMet::PushedBack>(this));
    if (conditions.Contains("stunned"_sym))
        listen(campaignEvents->MonsterStunnedChanged, Bind<&MonsterInvulnerableUntilConditionMet::StunChanged>(this));
    if (conditions.Contains("slowed"_sym))
        listen(campaignEvents->MonsterSlowStacksChanged,
            Bind<&MonsterInvulnerableUntilConditionMet::SlowStacksChanged>(this));
}

void MonsterInvulnerableUntilConditionMet::RemoveEffect()
{
    // The list is emptied before the effects end, so that nothing they set off can end them twice.
    for (const Ref<Effect>& ended : std::exchange(protection, {}))
        ended->UnApplyDestroy();
}

void MonsterInvulnerableUntilConditionMet::PushedBack(ActiveCampaignData&, Monster& monster)
{
    End(monster);
}

void MonsterInvulnerableUntilConditionMet::StunChanged(
    ActiveCampaignData&, Monster& monster, IEffectSource*, MonsterStunState state)
{
    // Other changes of a stun are reported here too, but don't break the protection.
    if (state == MonsterStunState::Added || state == MonsterStunState::Extended)
        End(monster);
}

void MonsterInvulnerableUntilConditionMet::SlowStacksChanged(ActiveCampaignData&, Monster& monster, std::int32_t stacks)
{
    if (stacks > 0)
        End(monster);
}

void MonsterInvulnerableUntilConditionMet::End(const Monster& monster)
{
    // The events tell of the whole campaign's monsters, so others turn up here as well.
    if (OstvarsObjects::GetThisAs<Monster>(effect->DefaultTarget()) != &monster)
        return;
    // This reference keeps the effect alive until UnApplyDestroy has returned, even if the
    // handler's own is released meanwhile.
    const Ref<Effect> ended = effect;
    ended->UnApplyDestroy();
}

}
