/*
 * Counts painted monsters in the account's statistics and makes another key of the effect as
 * strong as Bonus says, which derived classes supply. Each addition refreshes that key. In offline
 * mode kills are tallied by area instead, and CatchUp turns the tally into an estimate that it
 * adds to the same count.
 */
#include "game/effects/heroes/tovra/tovra_brush.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void TovraBrush::AddEffect()
{
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&TovraBrush::MonsterKilled>(this));
    kills.Clear();
    UpdateBuff();
}

std::int32_t TovraBrush::PaintedMonsters() const
{
    return static_cast<std::int32_t>(
        StacksDataBinderHandler::GetAccountStat(*gameInstance, "TovraMonstersPainted"_sym));
}

void TovraBrush::AddPaintedMonsters(std::int32_t more)
{
    // An estimate of zero ends here, and the count can't be lowered this way.
    if (more <= 0)
        return;
    StatHandlerInstanced().CountForAccount("TovraMonstersPainted"_sym, more);
    UpdateBuff();
}

void TovraBrush::UpdateBuff()
{
    if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(SafeRead::Int(Data(), "index"_sym)))
        buff->SetEffectAmount(Bonus());
}

// --- What he paints while nobody plays is guessed by his part of the kills

void TovraBrush::MonsterKilled(ActiveCampaignData& campaign, Monster&, const LastHitInfo& blow)
{
    if (!gameInstance->InOfflineMode())
        return;
    Kills& here = kills[campaign.CurrentAreaID()];
    ++(hero && blow.Hero == hero ? here.ByHero : here.ByOthers);
}

void TovraBrush::CatchUp(const OfflineSpan& span)
{
    constexpr float monstersEach = 25;
    constexpr std::int32_t mostWithGreen = 30;
    const bool spreads = hero && hero->IsUpgradePurchased(greenUpgrade);
    std::int32_t each = 0, sum = 0;
    // EndArea itself is left out. Areas before the first one with kills add nothing, as each
    // starts at 0.
    for (std::int32_t area = span.StartArea; area < span.EndArea; ++area) {
        if (const Kills* const here = kills.Find(area)) { // an area without kills counts like the one before
            const auto all = static_cast<float>(std::max(1, here->ByHero + here->ByOthers));
            // With 3 of 10 kills his part is 7.5 of 25, rounded up to 8, or 16 if the paint
            // spreads. With all kills his, 50 would be cut to 30.
            each = static_cast<std::int32_t>(std::ceil(static_cast<float>(here->ByHero) / all * monstersEach));
            if (spreads)
                each = std::min(2 * each, mostWithGreen);
        }
        sum += each;
    }
    // Emptied so that the next span doesn't count these kills again.
    kills.Clear();
    AddPaintedMonsters(sum);
}

}
