/*
 * Passes hero events on at once, with their arguments unchanged: benching, unbenching, changes and
 * moves between parties. Purchases and level-ups reach no listener.
 */
#include "game/user/account/user_event_dispatcher.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT void UserEventDispatcher::FireHeroPurchased(Hero&) { }
UNBUILT void UserEventDispatcher::FireHeroLeveled(Hero&, std::int32_t) { }
UNBUILT void UserEventDispatcher::FireHeroBenched(Hero& hero)
{
    HeroBenched(hero);
}
UNBUILT void UserEventDispatcher::FireHeroUnbenched(Hero& hero)
{
    HeroUnbenched(hero);
}
UNBUILT void UserEventDispatcher::FireHeroChanged(Hero& hero)
{
    HeroChanged(hero);
}
UNBUILT void UserEventDispatcher::FireHeroInstanceChanged(Hero& hero, QuellaneGameInstance* party, bool isInitTime)
{
    // The party is a pointer passed on unchecked, so listeners must be ready for null.
    HeroInstanceChanged(hero, party, isInitTime);
}

}
