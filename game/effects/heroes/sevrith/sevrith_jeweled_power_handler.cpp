/*
 * Turns kills by the base attack into stacks, which raise a damage buff and the chance that a base
 * attack is unleashed. AttackStarted rolls for that and sets a flag, which the other methods read:
 * MonsterDamaged shows a flash, MonsterKilled gives no stack, and HeroAttackEnded clears the flag
 * and sets the stacks to 0. The buff runs as an effect of its own, and its strength follows the
 * stack count.
 */
#include "game/effects/heroes/sevrith/sevrith_jeweled_power_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr std::int32_t baseAttackID = 255, flashGraphic = 5843;

bool IsBaseAttack(const AttackDef* attack)
{
    return attack && attack->ID == baseAttackID;
}

}

void SevrithJeweledPowerHandler::AddEffect()
{
    using H = SevrithJeweledPowerHandler;
    // Without these nothing is listened to, so the event methods use effectStacks without a check
    // of their own.
    if (!hero || !effectStacks)
        return;
    listen(hero->OnAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->MonsterDamaged, Bind<&H::MonsterDamaged>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(effectStacks->OnStacksUpdated, Bind<&H::StacksUpdated>(this));
    listen(effect->OnBonusesChanged, Bind<&H::BonusesChanged>(this));
    const std::int32_t percent = SafeRead::Int(effect->Def().DescriptionData, "amount"_sym);
    buff = Begin(EffectDef::GetEffectDefFromString(base::Concat("hero_dps_multiplier_mult,", percent)), *hero,
        {.Owner = hero, .Source = hero});
    // Brings the new buff in line with stacks that are there already. It uses buff without a
    // check, so the buff has to be begun first.
    StacksUpdated();
}

double SevrithJeweledPowerHandler::ChanceToUnleash() const
{
    // The chance in the data is in percent for each stack: 2 with 15 stacks gives 0.3.
    return effectStacks ? SafeRead::Int(effect->Def().DescriptionData, "chance"_sym) / 100.
            * static_cast<double>(effectStacks->StackCount())
                        : 0;
}

void SevrithJeweledPowerHandler::AttackStarted(HeroAttackInstance& attack, StartParams& start)
{
    // Without stacks the chance is 0, and >= then turns down even a roll of 0.
    if (!IsBaseAttack(attack.GetAttackDef()) || engine::Utils::RandomDouble() >= ChanceToUnleash())
        return;
    unleashed = true;
    // The extra damage is in percent: 150 makes it 2.5 times as much.
    start.Dmg *= 1 + SafeRead::Int(effect->Def().DescriptionData, "extra"_sym) / 100.;
}

void SevrithJeweledPowerHandler::MonsterDamaged(
    ActiveCampaignData&, Monster& monster, Quad, Quad, IEffectSource* source)
{
    // This is for show alone, as the damage was raised in AttackStarted. The flash needs a parent
    // to be drawn in, so a monster without one gets none.
    if (!unleashed || !IsBaseAttack(OstvarsObjects::GetThisAs<AttackDef>(source)) || gameInstance->IsHeadless()
        || UserOptions::Instance().DisableFlashingEffects || !monster.Parent())
        return;
    const auto flash = New<engine::DrawableAnimator>();
    flash->GetDrawable().SetTint({0, 1, 0, 1});
    flash->AppendActionLoadGraphic(flashGraphic);
    flash->AppendActionSetScale(2);
    flash->AppendActionSetPosition(monster.Position() - Vector2{0, 80});
    flash->AppendActionSetZ(monster.Z() + 1);
    flash->AppendActionSetParent(monster.Parent());
    flash->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    flash->StartAnimation();
}

void SevrithJeweledPowerHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& blow)
{
    // An unleashed attack earns nothing, since the stacks are emptied after it.
    if (IsBaseAttack(blow.AttackDef) && !unleashed)
        effectStacks->AddStackCount(1);
}

void SevrithJeweledPowerHandler::HeroAttackEnded()
{
    if (std::exchange(unleashed, false))
        effectStacks->SetStackCount(0);
}

void SevrithJeweledPowerHandler::StacksUpdated()
{
    buff->SetStaticBonusMult(effectStacks->StackCount());
    effectKey->AmountUpdated();
}

void SevrithJeweledPowerHandler::BonusesChanged()
{
    // The amount for one stack goes into the buff here, while the number of stacks is set apart
    // from it in StacksUpdated.
    for (const Ref<EffectKeyHandler>& key : buff->EffectKeyHandlers())
        key->SetEffectAmount(effectKey->GetDefaultComputedAmount());
}

std::string SevrithJeweledPowerHandler::GetEffectDescription(bool shortForm) const
{
    const HeroMultipliers multipliers = shortForm ? HeroMultipliers::Included : HeroMultipliers::LeftOut;
    // The cast to float comes before the cut to a whole number, because 0.29 * 100 is a little
    // less than 29 as a double and would show as 28.
    return base::Concat("\n", effectKey->GetBonusString(controller, true, multipliers, false, true), "\n\n",
        Text("chance_to_unleash"_sym, "Chance to unleash"), ": ",
        static_cast<std::int32_t>(static_cast<float>(ChanceToUnleash() * 100)), "%");
}

}
