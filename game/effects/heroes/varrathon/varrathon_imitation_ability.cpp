/*
 * Links an ability to the hero's imitations: it passes each change of his imitation to Imitates
 * and gives derived classes short ways to the stacks of the buff. The buff is looked up at each
 * use, and without it or its stacks the setters do nothing.
 */
#include "game/effects/heroes/varrathon/varrathon_imitation_ability.h"

#include "game/effects/core/effect.h"
#include "game/effects/heroes/varrathon/varrathon_perfect_imitation_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void VarrathonImitationAbility::AddEffect()
{
    listen(VarrathonPerfectImitationHandler::OnImitationChanged(), Bind<&VarrathonImitationAbility::Changed>(this));
    // An imitation already under way raised its event before this listened, so it's asked for
    // here.
    const auto* const running = GetHandler<VarrathonPerfectImitationHandler>(hero);
    if (running && running->ImitationName())
        Imitates(running->ImitationName());
}

void VarrathonImitationAbility::Changed(VarrathonPerfectImitationHandler& changed)
{
    // The event is shared by all handlers, so those of other heroes must be left out.
    if (changed.GetHero() == hero)
        Imitates(changed.ImitationName());
}

EffectKeyHandler* VarrathonImitationAbility::Buff() const
{
    return effect->GetEffectKeyByKey("buff_upgrade"_sym);
}

EffectStacks* VarrathonImitationAbility::Stacks() const
{
    const EffectKeyHandler* const buff = Buff();
    return buff ? buff->Stacks() : nullptr;
}

void VarrathonImitationAbility::SetStacks(std::int32_t to) const
{
    if (EffectStacks* const stacks = Stacks())
        stacks->SetStackCount(to);
}

void VarrathonImitationAbility::AddStack() const
{
    if (EffectStacks* const stacks = Stacks())
        stacks->AddStackCount(1);
}

}
