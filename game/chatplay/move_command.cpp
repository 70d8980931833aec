/*
 * Moves a seated hero to another place of the formation. The constructor finds the hero and the
 * place, and Execute checks them against the formation as it is when the command's turn comes,
 * then fills the slot or swaps two.
 */
#include "game/chatplay/move_command.h"

#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

MoveCommand::MoveCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> given)
    : TwitchPlaysCommand(handler, userName, std::move(given))
{
    if (words.size() < 2)
        return;
    hero = FindSeatedHero(Word(1));
    // A missing or unreadable place becomes 0, which Execute refuses.
    newSlot = Number(Word(2) == "to" ? 3 : 2).value_or(0);
    lastWord = std::min<std::size_t>(words.size() - 1, 2);
}

bool MoveCommand::Execute()
{
    const Formation& formation = Controller().GetFormation();
    if (!hero || hero->Level() < 1 || newSlot < 1 || std::size_t(newSlot) > formation.Slots().size())
        return false;
    // Viewers count from 1, so place 3 is Slots()[2]; the range was checked above.
    FormationSlot& to = *formation.Slots()[std::size_t(newSlot) - 1];
    FormationSlot* const from = hero->Slot();
    if ((from && from->Locked()) || !formation.IsEndDragAllowed(to, *hero))
        return false;
    // A hero without a slot has nothing to swap, so he is put straight into the new one.
    if (!from) {
        to.Init(hero);
        return true;
    }
    const Hero* const there = to.GetHero();
    return !(there && there->IsEscort()) && to.SwapIn(*from);
}

}
