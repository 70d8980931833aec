/*
 * Lets a viewer fire a hero's ultimate attack. The constructor only reads the word after the
 * command, as a position or a name; Execute finds the hero by position and checks whether the
 * attack may be used at that moment, as the formation can change while the command waits.
 */
#include "game/chatplay/ultimate_command.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"

namespace game
{

UltimateCommand::UltimateCommand(TwitchPlaysHandler& handler, std::string_view userName, std::vector<std::string> given)
    : TwitchPlaysCommand(handler, userName, std::move(given))
{
    if (words.size() < 2)
        return;
    lastWord = 1;
    // A name is looked up only if the word is no number. A position below 1 leaves hero empty, so
    // Execute fails.
    position = Number(1).value_or(0);
    if (!Number(1))
        hero = FindSeatedHero(Word(1));
}

Hero* UltimateCommand::HeroAtPosition() const
{
    // Positions count only heroes with an ultimate: if those sit in seats 1, 3 and 5, position 2
    // is seat 3. Needs a position above 0.
    std::vector<Hero*> heroes = Controller().GetFormation().GetNonEscortHeroes();
    std::erase_if(heroes, [](const Hero* one) { return !one->UltimateAttack(); });
    std::ranges::stable_sort(heroes, {}, [](const Hero* one) { return one->Def().SeatID; });
    return std::size_t(position) <= heroes.size() ? heroes[std::size_t(position) - 1] : nullptr;
}

bool UltimateCommand::Execute()
{
    const GameRules* const rules = Controller().CurrentRules();
    if (!rules || !rules->AllowUltimates)
        return false;
    Hero* const who = position > 0 ? HeroAtPosition() : hero;
    if (!who || !who->Owned || !IsSeated(*who) || who->Benched() || !who->Alive())
        return false;
    AttackDef* const attack = who->UltimateAttack();
    if (!attack || !attack->Ready() || !who->ShouldAllowUlts())
        return false;
    attack->Queue();
    if (UIController* const hud = Hud())
        hud->GetUltimatesBar().HeroUltimateAttackChanged(Controller().ActiveCampaign(), *who, attack);
    return true;
}

}
