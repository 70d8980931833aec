#include "game/user/features/user_reset_currency_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/user/account/user_data.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

// The store, where favors are converted, opens later.
TEST_F(BattleParty, BeginsWithTheFavorOfAnEndedSeason)
{
    Define(R"({"reset_currency_defines": [{"id": 3}]})");
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    UserResetCurrencyHandler& favors = UserData::Instance().ResetCurrencyHandler();
    favors.ReadData(
        *Json::Parse(R"({"reset_currencies": [{"currency_id": 3, "current_amount": 5, "hard_force_convert": true}]})"));
    EXPECT_NO_THROW(favors.InstanceActivated(Party()));
}
