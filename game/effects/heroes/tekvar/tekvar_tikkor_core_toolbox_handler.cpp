/*
 * Adds a fractional bonus to the party's pending experience when an area is completed, and pays
 * out the whole points to the core of this game instance. The remainder and the total awarded are
 * both kept in the party's stat handler, and the static getters read them from there through the
 * hero's handler. An account-wide stat is raised to the party's total at the start and after each
 * payout.
 */
#include "game/effects/heroes/tekvar/tekvar_tikkor_core_toolbox_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

const Symbol& mostAwarded = "TekvarImALittleTikkorShortAndStout"_sym; // by any party

}

void TekvarTikkorCoreToolboxHandler::AddEffect()
{
    StatHandlerInstanced().RaiseForAccount(mostAwarded, StatHandlerInstanced().TekvarAwardedEXP);
    listen(campaignEvents->AreaCompleted, Bind<&TekvarTikkorCoreToolboxHandler::AreaCompleted>(this));
}

// With an amount of 30 an area adds about 0.3: after four areas 1.2 is pending, one point is paid
// out and about 0.2 remains. Without a core nothing is added, so no bonus builds up for a later
// one.
void TekvarTikkorCoreToolboxHandler::AreaCompleted()
{
    const TikkorCoreData* const core
        = UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(gameInstance->GameInstanceId());
    // Each area is worth one point without it. The sum is rounded, not the bonus.
    const float bonus = static_cast<float>(1 + effectKey->GetDefaultComputedAmount() / 100) - 1;
    if (!core || core->CoreID <= 0 || bonus <= 0)
        return;
    StatHandlerInstanced().TekvarPendingEXP += bonus;
    AwardWholePoints();
    // Reported after the payout, so listeners see what remains.
    StatHandlerInstanced().StatChanged("TekvarPendingEXP"_sym);
}

void TekvarTikkorCoreToolboxHandler::AwardWholePoints()
{
    UserInstanceStatHandler& stats = StatHandlerInstanced();
    const auto points = static_cast<std::int32_t>(Quad(std::floor(stats.TekvarPendingEXP)));
    if (points < 1)
        return;
    stats.TekvarPendingEXP -= static_cast<float>(points);
    UserData::Instance().TikkorHandler().AddTikkorExpToInstance(gameInstance->GameInstanceId(), points);
    stats.TekvarAwardedEXP += points;
    stats.StatChanged("TekvarAwardedEXP"_sym);
    stats.RaiseForAccount(mostAwarded, stats.TekvarAwardedEXP);
}

std::optional<std::int32_t> TekvarTikkorCoreToolboxHandler::GetAwardedEXP(Hero* of)
{
    auto* const toolbox = GetHandler<TekvarTikkorCoreToolboxHandler>(of);
    return toolbox ? std::optional(toolbox->StatHandlerInstanced().TekvarAwardedEXP) : std::nullopt;
}

std::optional<float> TekvarTikkorCoreToolboxHandler::GetPendingEXP(Hero* of)
{
    auto* const toolbox = GetHandler<TekvarTikkorCoreToolboxHandler>(of);
    if (!toolbox)
        return {};
    const float pending = toolbox->StatHandlerInstanced().TekvarPendingEXP;
    // Float subtraction can leave a tiny remainder, which is given as zero.
    return pending > 0.0001f ? pending : 0;
}

}
