/*
 * Turns the difference between two heroes' base attack cooldowns into a frame, and refreshes it
 * when the attack time of either changes.
 */
#include "game/effects/generic/attacks_speed_diff_indicator.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

void AttacksSpeedDiffIndicator::AddEffect()
{
    HeroFrameIndicator::AddEffect();
    listen(campaignEvents->HeroAttackTimeChanged, Bind<&AttacksSpeedDiffIndicator::AttackTimeChanged>(this));
}

std::int32_t AttacksSpeedDiffIndicator::GraphicID() const
{
    return SafeRead::Int(Data(), "active_graphic_id"_sym);
}

std::optional<std::int32_t> AttacksSpeedDiffIndicator::Frame() const
{
    const Hero* const source = OstvarsObjects::GetThisAs<Hero>(EffectSource());
    const double step = SafeRead::Double(Data(), "time_diff_per_frame"_sym, 1);
    // No frame is given without two base attacks to compare, and the step must be positive because
    // it is a divisor.
    if (!source || !source->BaseAttack() || !ShownOn()->BaseAttack() || step <= 0)
        return {};
    const float slower = ShownOn()->BaseAttack()->CooldownTime() - source->BaseAttack()->CooldownTime();
    // Cooldowns of 6 and 4.5 seconds with a step of 0.5 give frame 3. A hero who is as fast or
    // faster gets frame 0.
    return static_cast<std::int32_t>(std::max(0.f, slower) / step);
}

void AttacksSpeedDiffIndicator::AttackTimeChanged(ActiveCampaignData&, Hero& changed, AttackDef* attack)
{
    if (attack && !attack->IsUltimate()
        && (&changed == ShownOn() || &changed == OstvarsObjects::GetThisAs<Hero>(EffectSource())))
        UpdateFrame();
}

}
