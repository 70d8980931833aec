#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/trials/trials_tooltip.h"
#include "game/effects/core/effect.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/forced_reset.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t buffBoxGraphicID = 11290;
constexpr float checkEvery = 2;

bool PlaysTrials(const QuellaneGameInstance& party)
{
    const AdventureDef* const adventure = party.GetActiveCampaignData().CurrentObjective();
    return adventure && adventure->IsTrials();
}

ActiveBuffsBar2* BuffBarOf(const QuellaneGameInstance& party)
{
    UIController* const ui = party.Screen() ? party.Screen()->GetUIController() : nullptr;
    return ui ? &ui->GetTopBar().ActiveBuffBar() : nullptr;
}

}

void UserTrialsHandler::InstanceActivated(QuellaneGameInstance& party)
{
    if (!PlaysTrials(party))
        return;
    trialsParty = &party;
    ApplyEffects(party);
    if (TrialsPlayerDef* const player = activeCampaign ? activeCampaign->ActivePlayer : nullptr) {
        if (!damageTaken) {
            damageTaken = true;
            player->UpdateActiveAdventureDamage(&party);
        }
        player->UpdateActivePlayer();
    }
    party.Events().StatChanged.Add(Bind<&UserTrialsHandler::PartyStatChanged>(this));
    party.Events().GameStarted.Add(Bind<&UserTrialsHandler::GameStarted>(this));
}

void UserTrialsHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    if (trialsParty != &party)
        return;
    party.Events().GameStarted.Remove(Bind<&UserTrialsHandler::GameStarted>(this));
    party.Events().StatChanged.Remove(Bind<&UserTrialsHandler::PartyStatChanged>(this));
    UnapplyEffects(party);
    if (ActiveBuffsBar2* const bar = BuffBarOf(party))
        bar->RemoveBuffBoxes(BuffBoxType::Trials, this);
    trialsParty = nullptr;
}

void UserTrialsHandler::GameStarted(ActiveCampaignData& campaign)
{
    QuellaneGameInstance& party = campaign.GameInstance();
    if (!BuffBarOf(party))
        return;
    if (!tooltip)
        tooltip = New<TrialsTooltip>();
    RefreshTooltip(party);
    ShowBuffBoxes(party);
}

void UserTrialsHandler::ShowBuffBoxes(QuellaneGameInstance& party)
{
    ActiveBuffsBar2* const bar = BuffBarOf(party);
    if (!bar)
        return;
    bar->RemoveBuffBoxes(BuffBoxType::Trials, this);
    if (engine::IsConsole())
        tooltip->AddConsoleBoxes(*bar, *this);
    ActiveBuffBoxInfo info;
    info.GraphicID = buffBoxGraphicID;
    info.ShowInConsoleActiveBuffs = false; // the list there shows each effect
    info.TooltipPanel = tooltip;
    bar->AddBuffBox({BuffBoxType::Trials, {}}, {}, this).Init(info);
}

void UserTrialsHandler::PartyStatChanged(ActiveCampaignData& campaign, Symbol stat)
{
    if (stat == "ThisResetDamageDealt"_sym && !campaign.GameInstance().ResetHandler().Resetting())
        TakeDamage();
}

void UserTrialsHandler::TakeDamage()
{
    if (TrialsPlayerDef* const player = activeCampaign ? activeCampaign->ActivePlayer : nullptr) {
        if (userDayEndTimer.Active())
            player->UpdateActiveAdventureDamage(trialsParty);
        player->UpdateActivePlayer();
    }
}

// --- Effects of the campaign

void UserTrialsHandler::ApplyEffects(QuellaneGameInstance& party)
{
    if (!PlaysTrials(party))
        return;
    if (activeCampaign) {
        for (const Ref<TrialsPlayerDef>& player : activeCampaign->Players)
            if (EffectDef* const def = player->GetEffectDef()) {
                Effect& effect
                    = EnsureEffect(HeroEffects[party.GameInstanceId()][player->GetHeroDef()->ID], party, *player, *def);
                effect.SetStaticBonusMult(player->GetMultBonus());
                effect.CheckRequirementsAndApply();
            }
        for (BuffDef* const buff : UserBuffDefs())
            if (buff->CurrentStacks() >= 1 && buff->GetEffectDef()) {
                Effect& effect
                    = EnsureEffect(BuffEffects[party.GameInstanceId()][buff->ID], party, *buff, *buff->GetEffectDef());
                effect.SetCount(buff->CurrentStacks());
                effect.CheckRequirementsAndApply();
            }
    }
    RefreshTooltip(party);
}

// An effect belongs to the place where its party runs, and that may change.
Effect& UserTrialsHandler::EnsureEffect(
    Ref<Effect>& effect, QuellaneGameInstance& party, IEffectSource& source, EffectDef& def)
{
    if (effect && effect->Controller() == party.Controller() && effect->Source() == &source)
        return *effect;
    if (effect)
        effect->UnApplyDestroy();
    effect = New<Effect>(party.Controller(), &source, &def, &party.GetActiveCampaignData());
    return *effect;
}

void UserTrialsHandler::UnapplyEffects(QuellaneGameInstance& party)
{
    for (EffectsByParty* const all : {&HeroEffects, &BuffEffects})
        if (const auto* const effects = all->Find(party.GameInstanceId()))
            for (const auto& [id, effect] : *effects)
                effect->UnApply();
    RefreshTooltip(party);
}

void UserTrialsHandler::RefreshTooltip(QuellaneGameInstance& party)
{
    if (!tooltip || !party.IsActiveInstance())
        return;
    tooltip->Init(*this, party);
    if (engine::IsConsole())
        ShowBuffBoxes(party);
}

// --- The end of a day, or of the boss

void UserTrialsHandler::Update(float elapsed, bool)
{
    sinceCheck += elapsed;
    if (sinceCheck <= checkEvery)
        return;
    sinceCheck = 0;
    if (resetAllowed && ForceResetRequired(trialsParty) != TrialsForceResetStatus::NoResetRequired)
        ForceReset(*trialsParty);
}

TrialsForceResetStatus UserTrialsHandler::ForceResetRequired(const QuellaneGameInstance* party) const
{
    if (!party || party->State() != InstanceState::Running || party->InOfflineMode() || !PlaysTrials(*party))
        return TrialsForceResetStatus::NoResetRequired;
    if (TimeLeftUserDayEnd() <= 0)
        return TrialsForceResetStatus::DayFinished;
    return activeCampaign && activeCampaign->ZhavarrDefeated ? TrialsForceResetStatus::ZhavarrDefeated
                                                             : TrialsForceResetStatus::NoResetRequired;
}

bool UserTrialsHandler::IsOnTrialsAdventure() const
{
    return std::ranges::any_of(ParentUser().UserGameInstances(), [](const auto& entry) {
        const AdventureDef* const adventure = entry.value->GetInstanceSummary().Adventure;
        return adventure && adventure->IsTrials();
    });
}

}
