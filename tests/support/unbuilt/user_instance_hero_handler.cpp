#include "game/user/party/user_instance_hero_handler.h"

#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT const std::vector<Hero*>& UserInstanceHeroHandler::HeroesInInstance() const
{
    return UnbuiltAccount::Instance().HeroList;
}
UNBUILT void UserInstanceHeroHandler::SetNewArea(AreaLevel&, OstvarsGameController&) { }
UNBUILT bool UserInstanceHeroHandler::SlotCanPutHero(FormationSlot&, Hero*)
{
    return true;
}
UNBUILT bool UserInstanceHeroHandler::HeroCanPutInSlot(Hero*)
{
    return true;
}

}
