/*
 * Keeps one effect whose amount is recomputed from the area level. ApplyEffects must run first,
 * because it sets the controller and the effect that the other methods use. HandleAreaChanged then
 * goes through SetEffectAmount, which takes the number from GetAmount, writes it to the effect and
 * refreshes the displayed values. After RemoveEffects, area changes do nothing.
 */
#include "game/rules/byarea/effect_strength_by_area.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

EffectStrengthByArea::EffectStrengthByArea(const Json& details)
    : effectString(SafeRead::GetString(details, "effect"_sym)),
      adds(SafeRead::GetSymbol(details, "growth_type"_sym) == "add"_sym),
      baseAmount(SafeRead::Double(details, "base"_sym)),
      growthAmount(SafeRead::Double(details, "growth"_sym)),
      startArea(SafeRead::Int(details, "start_area"_sym, 1)),
      capArea(SafeRead::Int(details, "cap_area"_sym, -1)),
      everyAreas(SafeRead::Int(details, "every_areas"_sym)),
      amountInDescription(SafeRead::Bool(details, "buff_amount_in_description"_sym))
{
}

void EffectStrengthByArea::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignData& campaign = to.ActiveCampaign();
    const Ref<EffectDef> def
        = EffectDef::GetEffectDefFromString(engine::Utils::Replace(effectString, "replace", baseAmount));
    if (!def)
        return base::Log::Warning(base::Concat("effect_strength_by_area: there is no effect ", effectString));
    effect = New<Effect>(&to, this, def, &campaign);
    effect->OverrideOwnerName(campaign.CurrentObjective() ? campaign.CurrentObjective()->Name : "");
    // The effect must exist by now, since GetAmount may read its definition, and it needs its
    // amount before it is applied.
    SetEffectAmount(campaign.CurrentAreaID());
    effect->CheckRequirementsAndApply();
}

void EffectStrengthByArea::RemoveEffects()
{
    if (const Ref<Effect> ended = std::exchange(effect, nullptr))
        ended->UnApplyDestroy();
}

void EffectStrengthByArea::HandleAreaChanged(std::int32_t level)
{
    if (effect)
        SetEffectAmount(level);
}

Quad EffectStrengthByArea::GetAmount(std::int32_t level) const
{
    if (level < startArea)
        return 0;
    if (capArea >= 1)
        level = std::min(level, capArea);
    // Only full steps count: with startArea 1 and everyAreas 5, level 12 gives floor(11 / 5) = 2.
    // A base of 50 with an added growth of 10 then makes 70.
    const double steps = everyAreas > 0 ? std::floor(static_cast<double>(level - startArea) / everyAreas) : 0;
    if (adds)
        return baseAmount + growthAmount * steps;
    const Quad growth = Quad(growthAmount) / 100;
    // The exponent is steps + 1, so one growth already counts in the start area; the base amount
    // plays no part. With 10 percent and 2 steps, a negative effect gets (1 - 0.9^3) * 100 = 27.1,
    // another one 33.1.
    return effect->BaseEffectKey().Def().Negative ? (1 - Quad::Pow(1 - growth, steps + 1)) * 100
                                                  : (Quad::Pow(1 + growth, steps + 1) - 1) * 100;
}

void EffectStrengthByArea::SetEffectAmount(std::int32_t level)
{
    const Quad amount = GetAmount(level);
    if (amountInDescription)
        effect->CustomDescriptionData().Set("amount"_sym, static_cast<double>(amount));
    effect->BaseEffectKey().SetEffectAmount(amount);
    controller->ActiveCampaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

}
