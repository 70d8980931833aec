/*
 * Runs one party: it builds the screen and controller, loads gold, campaign and heroes from the
 * account's details, and starts the battle. Init must come before SetupInstance, which uses the
 * controller, and UserData::ReadUserData must have stored the details by then. After that, Update
 * hands the elapsed time to the screen.
 */
#include "game/app/instance/quellane_game_instance.h"

#include "engine/app/screen_controller.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT void QuellaneGameInstance::Init(Game& game, engine::ScreenController& screens)
{
    // Stored before the screen and controller are made, so that code they run can already find the
    // party.
    UnbuiltAccount::Instance().Party = this;
    screen = New<OstvarsGameScreen>(game, *this, screens);
    controller = New<OstvarsGameController>(*this);
    screen->Init();
    controller->Init();
}

UNBUILT void QuellaneGameInstance::SetUserInstance(UserInstanceData& record, bool, bool, bool)
{
    instanceUserData = &record;
}

UNBUILT void QuellaneGameInstance::SetHeadlessGameMode(bool)
{
    // The argument is ignored, so each call switches to headless offline progress, whichever value
    // is passed.
    headless = HeadlessMode::Global;
    mode = GameInstanceMode::OfflineProgress;
}

UNBUILT void QuellaneGameInstance::SetupInstance(bool)
{
    const Json& details = UnbuiltAccount::Instance().Details;
    // Only the first party is loaded, and the list must hold at least one.
    const Json& party = details["game_instances"_sym].Items().front();
    campaign->SetGold(SafeRead::Quad(party, "gold"_sym));
    campaign->Init(OstvarsGameDataSet::Instance().GetAdventureDefByID(SafeRead::Int(party, "current_adventure_id"_sym)),
        SafeRead::Int(party, "current_area"_sym), SafeRead::Int(party, "highest_area"_sym));
    state = InstanceState::Running;
    controller->Init(UserData::Instance());
    std::int32_t slot = 0;
    for (const Json& record : details["heroes"_sym].Items()) {
        // GetHeroByID returns null for an unknown id, so each hero in the details must be in the
        // account's hero list.
        Hero& hero = *UserData::Instance().HeroHandler().GetHeroByID(SafeRead::Int(record, "hero_id"_sym));
        hero.Owned = true;
        hero.SetGameInstanceByID(GameInstanceId(), true, SafeRead::Int(record, "level"_sym));
        hero.InitActive(true, true);
        // Slots follow the order of the records: the first hero goes to slot 0, the second to slot
        // 1.
        controller->GetFormation().PlaceInSlotByIndex(hero, slot++);
    }
    campaign->InitActive();
    inited = true;
    campaign->ForceDisplayValuesUpdate();
    // Started only now, with the formation filled and the campaign active. The event comes last,
    // so its listeners find a running battle and a started gold timer.
    controller->Start();
    campaign->StartGoldTimer();
    campaign->EventDispatcher().FireGameStarted();
}

UNBUILT void QuellaneGameInstance::Update(float elapsed)
{
    screen->Update(elapsed);
}

}
