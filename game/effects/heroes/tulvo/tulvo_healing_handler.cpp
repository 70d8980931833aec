/*
 * Heals the formation when the number of its attackers rises from zero, then blocks further heals
 * until a cooldown has run out. The formation's event drives the heal, the slot event pauses and
 * resumes the cooldown, and the timer's ticks go through ShowSeconds to the effect's display.
 */
#include "game/effects/heroes/tulvo/tulvo_healing_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"

namespace game
{

void TulvoHealingHandler::AddEffect()
{
    if (!hero)
        return;
    listen(formation->OnAttackingMonstersChanged, Bind<&TulvoHealingHandler::AttackersChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&TulvoHealingHandler::HeroMoved>(this));
    cooldown.OnSecondsChanged = Bind<&TulvoHealingHandler::ShowSeconds>(this);
}

std::string TulvoHealingHandler::GetDescription() const
{
    if (!cooldown.Active())
        return "";
    return base::Concat(
        Text("healing_cooldown"_sym, "Healing Cooldown"), ": ", engine::Utils::FormatTime(cooldown.TimeSecondsLeft()));
}

void TulvoHealingHandler::AttackersChanged(
    std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged)
{
    // Attackers must go from none to some: 0 to 3 heals, 3 to 4 doesn't. If they came during the
    // cooldown, its end brings no heal; they must first drop to 0 and come again.
    if (reached + ranged < 1 || oldReached + oldRanged > 0 || !controller->Inited() || hero->Benched()
        || cooldown.Active())
        return;
    StartTimer(cooldown, SafeRead::Float(Data(), "cooldown"_sym), Bind<&Effect::FireDescriptionUpdated>(effect));
    const auto amount = static_cast<double>(effectKey->GetDefaultComputedAmount());
    for (FormationSlot* const slot : formation->Slots())
        if (const Hero* const hurt = slot->GetHero(); hurt && !hurt->IsEscort() && hurt->MaxHealth() != 0)
            slot->HealHero(amount, effect);
}

void TulvoHealingHandler::ShowSeconds(std::int32_t left) const
{
    // At 0 the override is cleared rather than shown as zero, which RemoveEffect relies on.
    effect->SetTimeRemainingOverride(left > 0 ? std::optional(left) : std::nullopt);
    effect->FireDescriptionUpdated();
}

void TulvoHealingHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    // A move from one slot to another leaves benched and paused in agreement, so nothing has to
    // change.
    if (&moved != hero || hero->Benched() == cooldown.Paused())
        return;
    if (hero->Benched())
        cooldown.Pause();
    else
        cooldown.Resume();
}

}
