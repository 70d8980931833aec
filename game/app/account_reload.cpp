#include "game/app/account_reload.h"

#include "engine/core/util/utils_time.h"
#include "engine/network/request_records.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr float secondsToNextSave = 10;

}

void AccountReload::Start()
{
    startCount = Game::Instance().GameStartCount();
    SaveSoon(0); // the caller may still take back what it had shown
}

bool AccountReload::IsOver() const
{
    return startCount != Game::Instance().GameStartCount();
}

void AccountReload::SaveSoon(float seconds)
{
    nextSave.Start(seconds, Bind<&AccountReload::Save>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void AccountReload::Save()
{
    if (IsOver())
        return;
    if (!Game::Instance().GameStarted() || Game::Instance().ActiveValdrunsInstance()->InOfflineMode())
        return SaveSoon(secondsToNextSave);
    UserData::Instance().SaveAccountAndParties({.Done = Bind<&AccountReload::Saved>(this), .Source = "account_reload"});
}

void AccountReload::Saved(bool success)
{
    if (!success)
        return SaveSoon(secondsToNextSave);
    Game& game = Game::Instance();
    if (IsOver() || !game.GameStarted()) // it is about to be read
        return;
    game.ActiveValdrunsInstance()->Controller()->GetGooberManager().PickupAllActiveGoobers();
    engine::RequestRecords::Instance().SessionEnds = true;
    const auto reload = [this, &game] {
        if (!IsOver())
            game.ClearAndReloadOnNextUpdate = true;
    };
    UserData::Instance().SaveHandler().SaveLast(
        engine::Utils::NowTime(), Bind(this, reload)); // what was played since the first save
    game.StandStillUntilReloaded();
}

}
