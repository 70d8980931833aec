#include "game/effects/generic/paid_up_front_handler.h"

#include "base/scoped.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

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
    if (drops > 1)
        --drops;
    const double paid = 1 - static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100;
    if (paid > 0)
        StatHandler().TotalPaidUpFrontGold += gold * (1 / paid - 1);
    StatHandler().StatChanged("TotalPaidUpFrontGold"_sym);
    controller->GetGooberManager().AddFakeGoldGoober({std::trunc(place.x), std::trunc(place.y)},
        Bind<&PaidUpFrontHandler::PickupPlace>(this), {}, 25, 75, false, 0, false);
    const base::Scoped own(updatesDescription, true);
    effect->FireDescriptionUpdated();
}

Vector2 PaidUpFrontHandler::PickupPlace() const
{
    return hero->Benched() || !hero->Slot() ? Vector2() : hero->Slot()->GetHeroGlobalPosition() - Vector2{0, 50};
}

double PaidUpFrontHandler::GetBuffFromCollectedGold(ActiveCampaignData&, double increasePerMagnitude)
{
    const Quad total = UserData::Instance().StatHandler().TotalPaidUpFrontGold;
    return total > 0 ? std::floor(Quad::Log10(total)) * increasePerMagnitude : 0;
}

std::string PaidUpFrontHandler::GetEffectDescription(bool) const
{
    if (!controller->Inited() || !hero)
        return {};
    const Symbol name = "increase_per_magnitude"_sym;
    double increase = 0;
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
        if (key->EffectData().Has(name)) {
            increase = SafeRead::Double(key->EffectData(), name);
            break;
        }
    return Text("paid_up_front_desc"_sym, "Total gold collected: $goldCollected ($amount% bonus)",
        {{"$goldCollected", engine::Utils::FormatBigNumber(UserData::Instance().StatHandler().TotalPaidUpFrontGold)},
            {"$amount", engine::Utils::FormatBigNumber(GetBuffFromCollectedGold(*activeCampaign, increase))}});
}

}
