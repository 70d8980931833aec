/*
 * Counts monsters turned away by Sabrael as stacks of a buff and shows them in his mask. It works
 * in both directions with SabraelUnflinchingHatredHandler: this one passes on each monster turned
 * away, and that one calls HatredChanged when its buffs change. HatredChanged keeps no state of
 * its own but reads the stacks and both buffs afresh, so it can be called at any time.
 */
#include "game/effects/heroes/sabrael/sabrael_orders_demand_handler_v2.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/heroes/sabrael/sabrael_unflinching_hatred_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr SabraelMask::Graphics usualMask{.Lower = 6236, .Upper = 6235};

}

void SabraelOrdersDemandHandlerV2::AddEffect()
{
    using H = SabraelOrdersDemandHandlerV2;
    if (!hero)
        return;
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->MonsterReverseTaunted, Bind<&H::MonsterTurnedAway>(this));
    HatredChanged(); // its stacks may have outlasted a change of slots
}

EffectStacks* SabraelOrdersDemandHandlerV2::BuffStacks() const
{
    return StacksAt("embodiment_buff_effect_key_index"_sym);
}

void SabraelOrdersDemandHandlerV2::MonsterTurnedAway(
    ActiveCampaignData&, Monster& monster, const Set<std::int32_t>& heroIDs)
{
    if (!heroIDs.Contains(hero->Def().ID))
        return;
    // The stack is added before the hatred hears of the monster: if that starts a buff, it calls
    // HatredChanged, which must already see the new count.
    if (EffectStacks* const stacks = BuffStacks())
        stacks->AddStackCount(1);
    // Needed even though the hatred may call it again, because a buff that already runs causes no
    // such call.
    HatredChanged();
    if (auto* const hatred = GetHandler<SabraelUnflinchingHatredHandler>(hero))
        hatred->MonsterTurnedAway(monster);
    UserEvents().FireSimpleEvent(*gameInstance, "SabraelOrdersDemandRetargeted"_sym);
}

void SabraelOrdersDemandHandlerV2::AreaChanged()
{
    if (EffectStacks* const stacks = BuffStacks())
        stacks->SetStackCount(0);
    HatredChanged();
}

void SabraelOrdersDemandHandlerV2::HatredChanged()
{
    // The hatred can call while this ability is off, and the mask must not come back then.
    if (!Active())
        return;
    const auto* const hatred = GetHandler<SabraelUnflinchingHatredHandler>(hero);
    const bool embodiment = hatred && hatred->EmbodimentOfTheLawBuffActive();
    const bool demand = hatred && hatred->OrdersDemandBuffActive();
    const EffectStacks* const stacks = BuffStacks();
    const std::int64_t count = stacks ? stacks->StackCount() : 0;
    // Only stacks held while both buffs run count for the statistic.
    if (embodiment && demand)
        StatHandler().SetStatMax("SabraelStacks"_sym, count);
    if (!embodiment && !demand && count < 1)
        return mask.Hide(*this);
    // Without stacks or a maximum, 30 counts as full: 12 stacks then fill 0.4. The lower bound of
    // 1 keeps a maximum of 0 from dividing by zero.
    const auto most = static_cast<float>(stacks ? stacks->MaxStacks().value_or(30) : 30);
    mask.Show(*this, {static_cast<float>(count) / std::max(1.f, most), embodiment, demand}, usualMask);
}

}
