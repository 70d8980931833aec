/*
 * Gathers the damage that the hero takes and gives a part of it back as one heal. Each hit uses up
 * a stack; the heal comes when none is left or when the timer since the first hit runs out, and
 * both ways go through HealHero, which then starts a new round. The companion's figure is handled
 * apart from this and follows the hero's life and slot.
 */
#include "game/effects/heroes/tarvu/tarvu_healing_nuvv_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

namespace
{

constexpr std::int32_t healID = 572;

}

void TarvuHealingNuvvHandler::AddEffect()
{
    using H = TarvuHealingNuvvHandler;
    heal = nullptr;
    if (!hero || !effectStacks)
        return;
    healTimer.OnSecondsChanged = Bind<&Effect::FireDescriptionUpdated>(effect);
    listen(campaignEvents->HeroDamaged, Bind<&H::HeroDamaged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::HeroSlotChanged>(this));
    listen(hero->OnHeroAliveStatusChanged, Bind<&H::AliveChanged>(this));
    BeginAnew();
    Show(CompanionWay::Leaping);
}

void TarvuHealingNuvvHandler::RemoveEffect()
{
    Hide();
}

// --- Healing

void TarvuHealingNuvvHandler::BeginAnew()
{
    healTimer.Stop();
    damageTaken = healAmount = 0;
    effectStacks->SetStackCount(SafeRead::Int(Data(), "hits_to_proc_heal"_sym));
}

void TarvuHealingNuvvHandler::HeroDamaged(ActiveCampaignData&, Hero& damaged, double amount)
{
    // Hits on others, or on a hero who is no longer alive, don't count.
    if (&damaged != hero || !hero->Alive())
        return;
    // Only the first hit of a round starts the timer; later ones don't prolong it.
    if (!healTimer.Active()) {
        StartTimer(healTimer, SafeRead::Float(Data(), "time_to_proc_heal"_sym),
            Bind<&TarvuHealingNuvvHandler::HealHero>(this));
        healTimer.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(controller); // between areas, too
    }
    effectStacks->RemoveStacks(1);
    damageTaken += amount;
    // The percentage is read at each hit, so a change affects later hits only. A hit of 200 at 25
    // % adds 50.
    healAmount += amount * static_cast<double>(effectKey->GetDefaultComputedAmount() / 100);
    // Checked after the sums are raised, so that the last hit is part of the heal.
    if (effectStacks->StackCount() < 1)
        HealHero();
}

void TarvuHealingNuvvHandler::HealHero()
{
    // The previous heal ends first, so two never run side by side.
    End(heal);
    heal
        = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(healID), *hero, {.Amount = healAmount, .Source = hero});
    // Only now, because this clears the amount that the heal was begun with.
    BeginAnew();
}

std::string TarvuHealingNuvvHandler::GetEffectDescription(bool shortForm) const
{
    if (shortForm || damageTaken <= 0)
        return {};
    const auto number = [](double value) { return engine::Utils::FormatBigNumber(value, false, 4, 4, 3); };
    // Rounded up: 2.3 seconds are shown as 3.
    return base::Concat(Text("hits_until_heal"_sym, "Hits until heal"), ": ", effectStacks->StackCount(), "\n",
        Text("time_until_heal"_sym, "Time until heal"), ": ", base::ToInt32(std::ceil(healTimer.TimeLeft())), "\n",
        Text("current_damage_taken"_sym, "Current damage taken"), ": ", number(damageTaken), "\n",
        Text("current_heal_amount"_sym, "Current heal amount"), ": ", number(healAmount));
}

// --- His figure

void TarvuHealingNuvvHandler::AliveChanged()
{
    if (hero->Alive()) {
        Show(CompanionWay::Leaping);
    } else {
        // Death forfeits what was gathered.
        BeginAnew();
        Leave();
    }
}

void TarvuHealingNuvvHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero)
        return;
    Hide();
    Show(CompanionWay::AtOnce);
}

void TarvuHealingNuvvHandler::Show(CompanionWay way)
{
    nuvv = Companion();
    if (nuvv)
        ShowCompanion(*nuvv, way);
}

void TarvuHealingNuvvHandler::Leave()
{
    // The pointer stays set while he leaves, as Hide still needs it at the end.
    if (nuvv)
        SendCompanionAway(*nuvv, Bind(this, [this](bool hasLeft) {
            if (hasLeft) // false if Nuvv was called back
                Hide();
        }));
}

void TarvuHealingNuvvHandler::Hide()
{
    // Cleared before the call, so hiding twice does no harm.
    if (FormationCharacter* const gone = std::exchange(nuvv, nullptr))
        HideCompanion(*gone);
}

}
