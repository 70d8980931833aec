/*
 * Adds the gold held back from monster drops to an account statistic and turns its total into a
 * percentage. MonsterGold counts a drop, sends a goober to the hero and refreshes the description;
 * GetBuffFromCollectedGold reads the same statistic. While updatesDescription is set, the refresh
 * comes from here; other refreshes go on as a campaign event.
 */
#include "game/effects/generic/paid_up_front_handler.h"

#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

const Symbol& collected = "TotalPaidUpFrontGold"_sym;
const Symbol& increase = "increase_per_magnitude"_sym;

}

void PaidUpFrontHandler::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->MonsterGold, Bind<&PaidUpFrontHandler::MonsterGold>(this));
    listen(effect->OnDescriptionUpdated, Bind<&PaidUpFrontHandler::DescriptionUpdated>(this));
}

void PaidUpFrontHandler::DescriptionUpdated()
{
    if (controller->Inited() && !updatesDescription)
        campaignEvents->FirePaidUpFrontUpdated();
}

void PaidUpFrontHandler::MonsterGold(ActiveCampaignData&, Quad gold, std::int32_t& drops, Vector2 place)
{
    if (!controller->Inited())
        return;
    // The goober made below stands for one of the drops, but a count of 1 stays as it is.
    if (drops > 1)
        --drops;
    const double paid = 1 - static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100;
    // Read before the count changes, so that the comparison below notices a new power of ten.
    const double before = GetBuffFromCollectedGold(*activeCampaign, 1);
    // The gold passed in is what remains, so the part held back follows from it: at 20 percent,
    // paid is 0.8 and 80 gold gives 80 * (1 / 0.8 - 1) = 20. From 100 percent on nothing is
    // counted, which also avoids dividing by zero.
    StatHandlerInstanced().CountForAccount(collected, paid > 0 ? gold * (1 / paid - 1) : 0);
    // In the background the account's statistic changes later.
    if (!gameInstance->IsForgroundInstance() && GetBuffFromCollectedGold(*activeCampaign, 1) != before)
        for (EffectKey* const key :
            std::vector(effect->AllOwnedEffectKeys().begin(), effect->AllOwnedEffectKeys().end()))
            if (key->Data().Has(increase))
                key->AmountUpdated();
    controller->GetGooberManager().AddFakeGoldGoober({std::trunc(place.x), std::trunc(place.y)},
        Bind<&PaidUpFrontHandler::PickupPlace>(this), {}, 25, 75, false, 0, false);
    const base::Scoped own(updatesDescription, true);
    effect->FireDescriptionUpdated();
}

Vector2 PaidUpFrontHandler::PickupPlace() const
{
    return hero->Benched() || !hero->Slot() ? Vector2() : hero->Slot()->GetHeroGlobalPosition() - Vector2{0, 50};
}

double PaidUpFrontHandler::GetBuffFromCollectedGold(ActiveCampaignData& campaign, double increasePerMagnitude)
{
    const Quad total = StacksDataBinderHandler::GetAccountStat(campaign.GameInstance(), collected);
    // A step for each full power of ten: 12,345 has floor(4.09) = 4, which at 25 a step gives 100.
    // Zero has no logarithm and gives 0.
    return total > 0 ? std::floor(Quad::Log10(total)) * increasePerMagnitude : 0;
}

std::string PaidUpFrontHandler::GetEffectDescription(bool) const
{
    if (!controller->Inited() || !hero)
        return {};
    double percent = 0;
    // The first key with such data decides; with none the text shows 0 percent.
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
        if (key->EffectData().Has(increase)) {
            percent = SafeRead::Double(key->EffectData(), increase);
            break;
        }
    return Text("paid_up_front_desc"_sym, "Total gold collected: $goldCollected ($amount% bonus)",
        {{"$goldCollected",
             engine::Utils::FormatBigNumber(StacksDataBinderHandler::GetAccountStat(*gameInstance, collected))},
            {"$amount", engine::Utils::FormatBigNumber(GetBuffFromCollectedGold(*activeCampaign, percent))}});
}

}
