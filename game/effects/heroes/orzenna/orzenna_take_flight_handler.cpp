/*
 * AttackersChanged works out whether the hero should fly, and Change makes it so once no attack is
 * going on. From the change of mind until then all attacks are paused, so that no new one can get
 * in between. The buff and the form come and go together.
 */
#include "game/effects/heroes/orzenna/orzenna_take_flight_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

namespace
{

constexpr std::int32_t buffID = 331, flyingGraphic = 5274;

}

void OrzennaTakeFlightHandler::AddEffect()
{
    shouldFly = flying = false;
    if (!hero)
        return;
    listen(hero->OnAttackEnded, Bind<&OrzennaTakeFlightHandler::Change>(this));
    listen(campaignEvents->FormationAttackersChanged, Bind<&OrzennaTakeFlightHandler::AttackersChanged>(this));
    // Monsters may be attacking already when the effect is added, and no event would tell of them.
    AttackersChanged();
}

void OrzennaTakeFlightHandler::AttackersChanged()
{
    const bool attacked = formation->NumAttackingMonstersReached() + formation->NumRangedAttackingMonsters() > 0;
    if (std::exchange(shouldFly, attacked) == attacked)
        return;
    PauseAttacks(AttacksPausedFlags::All);
    Change();
}

void OrzennaTakeFlightHandler::Change()
{
    // Attacks stay paused here; OnAttackEnded calls this again to finish the change.
    if (hero->Attacking())
        return;
    if (std::exchange(flying, shouldFly) != shouldFly) {
        if (flying) {
            buff = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(buffID), *hero, {.Owner = hero});
            TakeForm("flying_graphic"_sym, flyingGraphic);
        } else {
            End(buff);
            LeaveForm();
        }
    }
    // Also needed when nothing changed: if the attackers came and left during one attack, the
    // pause must still be lifted.
    ResumeAttacks();
}

}
