#include "game/effects/heroes/kivessa/kivessa_thunderous_smite_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/kivessa/kivessa_divine_sense_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t smite = 407;

}

KivessaThunderousSmiteHandler::KivessaThunderousSmiteHandler()
{
    cooldown.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void KivessaThunderousSmiteHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void KivessaThunderousSmiteHandler::AddEffect()
{
    using H = KivessaThunderousSmiteHandler;
    comesNext = false;
    listen(campaignEvents->HeroUltimateAttackChanged, Bind<&H::UltimateChanged>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(KivessaDivineSenseHandler::StanceChanged(), Bind<&H::StanceChanged>(this));
    ShowReady();
}

void KivessaThunderousSmiteHandler::RemoveEffect()
{
    EndOverride();
}

// --- The smite

void KivessaThunderousSmiteHandler::StanceChanged(KivessaDivineSenseHandler& sense)
{
    if (sense.GetHero() != hero)
        return;
    ShowReady();
    if (sense.PreviousStance() == KivessaStance::LastResort && sense.CurrentStance() == KivessaStance::Aggressive)
        comesNext = IsReady();
}

void KivessaThunderousSmiteHandler::UltimateChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero || !std::exchange(comesNext, false) || !hero->OwnAttack(smite))
        return;
    hero->SetNewUltimateAttack(smite, false);
    hero->SetUltimateAttackReady();
    hero->ForceAttackNext = true;
}

void KivessaThunderousSmiteHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || attack.GetAttackDef()->ID != smite)
        return;
    EndOverride();
    if (IsReady())
        StartTimer(cooldown, TotalCooldown(), Bind<&KivessaThunderousSmiteHandler::ShowReady>(this));
}

void KivessaThunderousSmiteHandler::EndOverride() const
{
    if (auto* const sense = GetHandler<KivessaDivineSenseHandler>(hero))
        sense->RetakeStance();
}

void KivessaThunderousSmiteHandler::MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo& last)
{
    if (last.Hero == hero && last.AttackDef && last.AttackDef->ID == smite)
        StatHandlerInstanced().CountForAccount("KivessaReadyForAnything"_sym);
}

// --- Its cooldown

void KivessaThunderousSmiteHandler::ShowReady() const
{
    auto* const sense = GetHandler<KivessaDivineSenseHandler>(hero);
    if (sense && sense->CurrentStance() == KivessaStance::LastResort && IsReady())
        sense->ShowSmiteReady();
}

float KivessaThunderousSmiteHandler::TotalCooldown() const
{
    return static_cast<float>(effectKey->GetDefaultComputedAmount());
}

std::int32_t KivessaThunderousSmiteHandler::CooldownRemaining() const
{
    return cooldown.Active() ? cooldown.TimeSecondsLeft() : 0;
}

std::optional<float> KivessaThunderousSmiteHandler::GetTotalCooldownTime(Hero* hero)
{
    const auto* const handler = GetHandler<KivessaThunderousSmiteHandler>(hero);
    return handler ? std::optional(handler->TotalCooldown()) : std::nullopt;
}

}
