#include "game/app/instance/quellane_game_instance.h"

#include "game/app/game.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/party/user_instance_analytics_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

QuellaneGameInstance::QuellaneGameInstance()
    : campaign(New<ActiveCampaignData>(*this)),
      heroHandler(New<UserInstanceHeroHandler>(UserData::Instance(), *this)),
      objectiveHandler(New<UserInstanceObjectiveHandler>(UserData::Instance(), *this)),
      resetHandler(New<UserInstanceResetHandler>(UserData::Instance(), *this)),
      statHandler(New<UserInstanceStatHandler>(UserData::Instance(), *this)),
      analyticsHandler(New<UserInstanceAnalyticsHandler>(UserData::Instance(), *this)),
      patronHandler(New<UserInstancePatronHandler>(UserData::Instance(), *this)),
      buffHandler(New<UserInstanceBuffHandler>(UserData::Instance(), *this)),
      formationSaveHandler(New<UserInstanceFormationSaveHandler>(UserData::Instance(), *this))
{
}

// --- What it has

std::int32_t QuellaneGameInstance::GameInstanceId() const
{
    return instanceUserData ? instanceUserData->InstanceId() : -1;
}

UserInstanceData* QuellaneGameInstance::InstanceUserData() const
{
    return instanceUserData;
}

OstvarsGameController* QuellaneGameInstance::Controller() const
{
    return controller;
}

OstvarsGameScreen* QuellaneGameInstance::Screen() const
{
    return screen;
}

OfflineProgressHandlerV2* QuellaneGameInstance::OfflineHandler() const
{
    return offlineHandler;
}

ActiveCampaignData& QuellaneGameInstance::GetActiveCampaignData() const
{
    return *campaign;
}

ActiveCampaignEventDispatcher& QuellaneGameInstance::Events()
{
    return campaign->EventDispatcher();
}

UserInstanceHeroHandler& QuellaneGameInstance::HeroHandler()
{
    return *heroHandler;
}

UserInstanceObjectiveHandler& QuellaneGameInstance::ObjectiveHandler()
{
    return *objectiveHandler;
}

UserInstanceResetHandler& QuellaneGameInstance::ResetHandler()
{
    return *resetHandler;
}

UserInstanceStatHandler& QuellaneGameInstance::StatHandler()
{
    return *statHandler;
}

UserInstanceAnalyticsHandler& QuellaneGameInstance::AnalyticsHandler()
{
    return *analyticsHandler;
}

UserInstancePatronHandler& QuellaneGameInstance::PatronHandler()
{
    return *patronHandler;
}

UserInstanceBuffHandler& QuellaneGameInstance::BuffHandler()
{
    return *buffHandler;
}

UserInstanceFormationSaveHandler& QuellaneGameInstance::FormationSaveHandler()
{
    return *formationSaveHandler;
}

// --- How it runs

bool QuellaneGameInstance::IsActiveInstance() const
{
    return Game::Instance().ActiveValdrunsInstance() == this;
}

bool QuellaneGameInstance::IsForgroundInstance() const
{
    return mode == GameInstanceMode::Foreground;
}

bool QuellaneGameInstance::InOfflineMode() const
{
    return mode != GameInstanceMode::Foreground;
}

bool QuellaneGameInstance::FullUI() const
{
    return IsActiveInstance() && state != InstanceState::WorldMap && IsForgroundInstance();
}

bool QuellaneGameInstance::IsHeadless() const
{
    return headless != HeadlessMode::NotHeadless;
}

bool QuellaneGameInstance::IsActiveForUserActions() const
{
    return state == InstanceState::Running || state == InstanceState::WorldMap;
}

InstanceState QuellaneGameInstance::State() const
{
    return state;
}

GameInstanceMode QuellaneGameInstance::InstanceMode() const
{
    return mode;
}

bool QuellaneGameInstance::Inited() const
{
    return inited;
}

}
