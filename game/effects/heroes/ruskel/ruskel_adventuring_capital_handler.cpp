/*
 * Watches the stacks of the upgrade named in the data and plays a short shower of coin clips when
 * their number is a multiple of trigger_every. StacksUpdated decides and drops the first coin; a
 * looping timer drops the others until coinsLeft runs out.
 */
#include "game/effects/heroes/ruskel/ruskel_adventuring_capital_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/effects/keys/effect_stack_watcher.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/one_time_clip.h"

namespace game
{

void RuskelAdventuringCapitalHandler::AddEffect()
{
    stacks = New<EffectStackWatcher>(
        controller, SafeRead::Int(Data(), "upgrade_id"_sym), SafeRead::Int(Data(), "effect_index"_sym));
    listen(stacks->OnStacksUpdated, Bind<&RuskelAdventuringCapitalHandler::StacksUpdated>(this));
    stacks->Activate(false);
}

void RuskelAdventuringCapitalHandler::RemoveEffect()
{
    stacks->Deactivate();
}

void RuskelAdventuringCapitalHandler::StacksUpdated()
{
    const std::int32_t every = SafeRead::Int(Data(), "trigger_every"_sym);
    // With trigger_every at 25, 50 stacks bring coins and 51 don't. Zero must be ruled out before
    // the division, and 0 stacks because they would pass as a multiple.
    if (gameInstance->IsHeadless() || !Character() || every == 0 || stacks->StackCount() < 1
        || stacks->StackCount() % every != 0)
        return;
    // One coin falls at once and four follow at quarter seconds, the last after one second.
    coinsLeft = 5;
    DropCoin();
    StartTimer(rain, 0.25f, Bind<&RuskelAdventuringCapitalHandler::DropCoin>(this), engine::Repeat::Loop);
}

void RuskelAdventuringCapitalHandler::DropCoin()
{
    if (FormationCharacter* const figure = Character())
        PlayOneTimeClip(
            SafeRead::Int(Data(), "coins_graphic_id"_sym), {10, -80 + 45 * engine::LooksPart()}, *figure, {.Depth = 1});
    // The coin is counted even if the figure is gone, so the timer still comes to an end.
    if (--coinsLeft <= 0)
        rain.Stop();
}

}
