/*
 * Keeps an effect's stack count and two account stats in step. AddEffect restores the active count
 * from the account, then starts a ten-second loop that takes one active stack away and adds one
 * resting stack. Just before this hero switches, the resting number becomes the active one and
 * resting starts again at zero. After AddEffect, changes go through SetStacks, which writes the
 * effect and both stats together.
 */
#include "game/effects/generic/long_rest_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

const Symbol& activeStat = "MirrickWeffelLongRestActiveStacks"_sym;
const Symbol& restingStat = "MirrickWeffelLongRestRestingStacks"_sym;

}

std::int32_t LongRestHandler::RestingStacks() const
{
    return static_cast<std::int32_t>(StacksDataBinderHandler::GetAccountStat(*gameInstance, restingStat));
}

void LongRestHandler::AddEffect()
{
    using H = LongRestHandler;
    constexpr float stackTime = 10;
    effectStacks = effect->BaseEffectKey().Stacks();
    // Listeners and timer are set up only past this check, so the methods they call use hero and
    // effectStacks unchecked.
    if (!hero || !effectStacks)
        return;
    effectStacks->SetStackCount(double(StacksDataBinderHandler::GetAccountStat(*gameInstance, activeStat)));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    listen(campaignEvents->OneHeroIsManyHeroesPreSwitch, Bind<&H::BeforeSwitch>(this));
    timer.OnSecondsChanged = Bind<&H::ShowSeconds>(this);
    StartTimer(timer, stackTime, Bind<&H::TimePasses>(this), engine::Repeat::Loop);
    timer.PlayCondition = Bind<&H::Fights>(this);
}

// Also on the way to the next area.
bool LongRestHandler::Fights() const
{
    return controller->GameInstanceRunning() && !hero->Benched();
}

void LongRestHandler::TimePasses()
{
    effectStacks->RemoveStacks(1);
    // With 3 active and 7 resting stacks, a tick leaves 2 and 8. The resting count keeps rising
    // once the active one has run out.
    SetStacks(effectStacks->StackCount(), RestingStacks() + 1);
}

void LongRestHandler::ShowSeconds(std::int32_t left)
{
    // Without active stacks there is nothing to count down to, so the effect shows 0.
    effect->SetTimeRemainingOverride(effectStacks->StackCount() > 0 ? left : 0);
    effect->FireDescriptionUpdated();
}

void LongRestHandler::AdventureReset()
{
    SetStacks(0, 0);
}

// A new hero starts with the account's value: he may have an ability of his own.
void LongRestHandler::BeforeSwitch(ActiveCampaignData&, Hero& switching)
{
    if (&switching != hero)
        return;
    // Read first, because SetStacks overwrites the resting stat and the record below still needs
    // the old number.
    const std::int32_t rested = RestingStacks();
    SetStacks(rested, 0);
    UserStatHandler& stats = StatHandler();
    // The stat holds the largest rest so far, so an equal or smaller one leaves it alone.
    if (stats.MirrickWeffelGetSomeRest >= rested)
        return;
    stats.MirrickWeffelGetSomeRest = rested;
    stats.StatChanged("MirrickWeffelGetSomeRest"_sym);
}

void LongRestHandler::SetStacks(std::int64_t active, std::int32_t resting)
{
    effectStacks->SetStackCount(static_cast<double>(active));
    StacksDataBinderHandler::SetAccountStat(*gameInstance, activeStat, active);
    StacksDataBinderHandler::SetAccountStat(*gameInstance, restingStat, resting);
}

std::string LongRestHandler::GetEffectDescription(bool shortForm) const
{
    if (shortForm || !hero || hero->Def().AllHeroes.empty())
        return "";
    const std::vector<Ref<HeroDef>>& forms = hero->Def().AllHeroes;
    // The next form, wrapping round: with two forms, index 1 gives (1 + 1) % 2 = 0. The check for
    // an empty list above keeps the divisor from being zero.
    const std::size_t other = (SafeRead::Count(Data(), "hero_index"_sym) + std::size_t(1)) % forms.size();
    return base::Concat(
        Text("valdrun_resting_stacks"_sym, "$valdrunName resting stacks", {{"$valdrunName", forms[other]->Name()}}),
        ": ", engine::Utils::FormatBigNumber(RestingStacks(), false, 4, 4, 3));
}

}
