/*
 * Lets the hero survive a deadly blow as long as she has clones, which are the stacks of this
 * effect. Their number is copied from the stacks of another upgrade at the start and in each new
 * area, and grows with that upgrade in between. HeroDies spends one clone for each rescue and
 * counts it in a second effect's stacks.
 */
#include "game/effects/heroes/teshka/teshka_clone_handler.h"

#include "base/number.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t priority = -100; // before other effects that could save her

}

void TeshkaCloneHandler::AddEffect()
{
    using H = TeshkaCloneHandler;
    if (!hero || !effectStacks)
        return;
    CountClones();
    listen(campaignEvents->EffectStacksChanged, Bind<&H::StacksChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::CountClones>(this));
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&H::HeroDies>(this));
}

void TeshkaCloneHandler::RemoveEffect()
{
    // Names the same priority and method as when it was added.
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&TeshkaCloneHandler::HeroDies>(this));
}

std::int32_t TeshkaCloneHandler::CageUpgrade() const
{
    return SafeRead::Int(Data(), "soul_cage_upgrade_id"_sym, -1);
}

// With three cage stacks she starts with 3 clones. One death leaves 2 and one used; two more cage
// stacks make 4. The next area sets 5 again and none used.
void TeshkaCloneHandler::CountClones()
{
    const EffectStacks* const cage = CageUpgrade() > 0 ? hero->GetUpgradeEffectStacks(CageUpgrade()) : nullptr;
    if (!cage)
        return;
    effectStacks->SetStackCount(static_cast<double>(cage->StackCount()));
    if (EffectStacks* const used = StacksAt("buff_index"_sym))
        used->SetStackCount(0);
}

void TeshkaCloneHandler::StacksChanged(ActiveCampaignData&, EffectStacks& changed, double change)
{
    const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(changed.GetEffect().Source());
    const std::int32_t more = base::ToInt32(base::RoundEven(change));
    // Only gains are passed on: a cage that loses stacks takes no clone away.
    if (upgrade && upgrade->ID == CageUpgrade() && more > 0)
        effectStacks->AddStackCount(more);
}

void TeshkaCloneHandler::HeroDies(ActiveCampaignData&, Hero& dying)
{
    // Without a clone left nothing is healed here.
    if (&dying != hero || effectStacks->StackCount() <= 0)
        return;
    effectStacks->RemoveStacks(1);
    if (EffectStacks* const used = StacksAt("buff_index"_sym)) {
        used->AddStackCount(1);
        StatHandler().SetStatMax("teshka_the_clone_wars"_sym, used->StackCount(), gameInstance);
    }
    hero->HealHealthFromSource(hero->MaxHealth(), effect);
}

}
