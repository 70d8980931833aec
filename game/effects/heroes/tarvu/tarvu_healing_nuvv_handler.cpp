#include "game/effects/heroes/tarvu/tarvu_healing_nuvv_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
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

constexpr std::int32_t healID = 572, runningSequence = 2;
constexpr float offScreen = -100;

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
    Come();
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
    if (&damaged != hero || !hero->Alive())
        return;
    if (!healTimer.Active())
        StartTimer(healTimer, SafeRead::Float(Data(), "time_to_proc_heal"_sym),
            Bind<&TarvuHealingNuvvHandler::HealHero>(this));
    effectStacks->RemoveStacks(1);
    damageTaken += amount;
    healAmount += amount * static_cast<double>(effectKey->GetDefaultComputedAmount() / 100);
    if (effectStacks->StackCount() < 1)
        HealHero();
}

void TarvuHealingNuvvHandler::HealHero()
{
    End(heal);
    heal
        = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(healID), *hero, {.Amount = healAmount, .Source = hero});
    BeginAnew();
}

std::string TarvuHealingNuvvHandler::GetEffectDescription(bool shortForm) const
{
    if (shortForm || damageTaken <= 0)
        return {};
    const auto number = [](double value) { return engine::Utils::FormatBigNumber(value, false, 4, 4, 3); };
    return base::Concat(Text("hits_until_heal"_sym, "Hits until heal"), ": ", effectStacks->StackCount(), "\n",
        Text("time_until_heal"_sym, "Time until heal"), ": ", base::ToInt32(std::ceil(healTimer.TimeLeft())), "\n",
        Text("current_damage_taken"_sym, "Current damage taken"), ": ", number(damageTaken), "\n",
        Text("current_heal_amount"_sym, "Current heal amount"), ": ", number(healAmount));
}

// --- His figure

void TarvuHealingNuvvHandler::AliveChanged()
{
    if (hero->Alive()) {
        Come();
    } else {
        BeginAnew();
        Leave();
    }
}

void TarvuHealingNuvvHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero)
        return;
    Hide();
    Show();
}

Vector2 TarvuHealingNuvvHandler::Home() const
{
    const std::vector<game::Companion>& companions = hero->Def().CompanionGraphics;
    return hero->Slot()->SlotBasePosition()
        + (companions.empty() ? Vector2() : Vector2{companions.front().OffsetX, companions.front().OffsetY});
}

void TarvuHealingNuvvHandler::Come()
{
    if (nuvv)
        return;
    Show();
    if (nuvv && !controller->Transitioning())
        Run(offScreen, Home(), {});
}

void TarvuHealingNuvvHandler::Leave()
{
    if (nuvv)
        Run(nuvv->X(), {offScreen, nuvv->Y()}, Bind<&TarvuHealingNuvvHandler::Hide>(this));
}

void TarvuHealingNuvvHandler::Show()
{
    nuvv = Companion();
    if (!nuvv)
        return;
    nuvv->DefaultVisible = true;
    nuvv->SetShouldBeVisible(true);
    nuvv->SetHeroPos(Home(), true);
}

void TarvuHealingNuvvHandler::Hide()
{
    FormationCharacter* const gone = std::exchange(nuvv, nullptr);
    if (!gone)
        return;
    gone->StopAnimation();
    gone->DefaultVisible = false;
    gone->SetShouldBeVisible(false);
    gone->RestoreDefaultPosition();
}

void TarvuHealingNuvvHandler::Run(float x, Vector2 to, Callback<void()> then)
{
    nuvv->SetHeroPos({x, to.y}, true);
    auto* const run = nuvv->GetAnimation<FormationCharacterAnimationLeap>();
    nuvv->SetAnimation(run);
    run->Start(to, 3000, 0,
        Bind(this,
            [then = std::move(then)](bool finished) {
                if (finished)
                    then();
            }),
        {.FollowAnimation = runningSequence, .ShowDust = true, .Delay = 0.5f});
}

}
