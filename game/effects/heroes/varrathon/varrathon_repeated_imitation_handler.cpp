/*
 * Adds a stack for each imitation that starts and keeps the count in the party's statistics.
 * AddEffect loads it, Save writes changes back, and MaximumRaised loads it again when there is
 * room for more.
 */
#include "game/effects/heroes/varrathon/varrathon_repeated_imitation_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void VarrathonRepeatedImitationHandler::AddEffect()
{
    // Loaded before Save listens, so a count cut down by a low maximum isn't written over the
    // saved one.
    SetStacks(StatHandlerInstanced().VarrathonRepeatedImitationStacks);
    if (EffectStacks* const stacks = Stacks()) {
        listen(stacks->OnStacksUpdated, Bind<&VarrathonRepeatedImitationHandler::Save>(this));
        listen(stacks->OnMaxStacksRaised, Bind<&VarrathonRepeatedImitationHandler::MaximumRaised>(this));
    }
    VarrathonImitationAbility::AddEffect();
}

void VarrathonRepeatedImitationHandler::Imitates(const std::optional<std::string>& monster)
{
    if (monster)
        AddStack();
}

void VarrathonRepeatedImitationHandler::Save()
{
    if (!hero || !hero->Slot() || !Stacks()->Active())
        return;
    if (!controller->Inited())
        return; // the party ends, and with it what raises the maximum
    UserInstanceStatHandler& stats = StatHandlerInstanced();
    const auto count = static_cast<std::int32_t>(Stacks()->StackCount());
    if (std::exchange(stats.VarrathonRepeatedImitationStacks, count) != count)
        stats.StatChanged("VarrathonRepeatedImitationStacks"_sym);
}

// What raises it may begin after the stacks were loaded.
void VarrathonRepeatedImitationHandler::MaximumRaised()
{
    const std::int32_t saved = StatHandlerInstanced().VarrathonRepeatedImitationStacks;
    // If 40 were saved and only 25 fitted, this brings back the 40. A count already at or above
    // the saved one stays.
    if (saved > Stacks()->StackCount())
        SetStacks(saved);
}

}
