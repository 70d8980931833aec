/*
 * Runs the flow through a core's grid after a change and spreads the result. DoFlowFromInput
 * writes the layout into the core's record, lets the handler simulate it and gives each reached
 * square its own result. The squares then light up ring by ring on a timer, in the order of their
 * depth in the search. Meanwhile the effects that the handler tracks for the core are summed up in
 * effectSummary, from which the tooltip of an input piece is written. A grid without a dialog or a
 * record stops before any of this.
 */
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/user/account/user_data.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

constexpr float secondsPerRing = 0.1f;

// Percentages of two effects with the same words, as one.
Quad Merged(Quad first, Quad more, EffectKeyCombineMode mode)
{
    // Later amounts come in without the sign that SumUpEffects gave the first, so they take its
    // direction. From 10 and 20 this makes 30 when added and 32 when multiplied (1.1 * 1.2); from
    // -10 and 20 it makes -30 and -28 (0.9 * 0.8).
    const Quad direction = first > 0 ? 1 : -1;
    if (mode != EffectKeyCombineMode::Multiplicative)
        return first + direction * more;
    return ((1 + first / 100) * (1 + direction * more / 100) - 1) * 100;
}

}

void TikkorGrid::DoFlowFromInput()
{
    UserTikkorHandler& handler = UserData::Instance().TikkorHandler();
    TikkorCoreData* const record = handler.GetTikkorCoreData(core->ID);
    if (!dialog || !record)
        return;
    handler.ResetEffectsOnCore(core->ID);
    dialog->HideOverHeatWarning();
    // Has to come before the simulation, which is given the record and not the squares.
    record->GridSave = GetTileIDArray();
    // A square that the flow no longer reaches must not keep its old result, because the rings and
    // the last loop below go by it.
    for (const Ref<TikkorGridSquare>& square : squares)
        square->SetSimulation(nullptr);
    bool automates = false;
    for (const Ref<SimulatedTile>& reached : handler.SimulateFlow(record, true)) {
        automates = automates || reached->Def().IsAutomationPiece();
        // The record may still hold a grid of another size, so a reached place can lie outside the
        // squares.
        if (TikkorGridSquare* const square = GetSquareAt(reached->GridX, reached->GridY))
            square->SetSimulation(reached);
    }
    SumUpEffects();
    if (handler.OverheatedLastBFS())
        dialog->ShowOverHeatWarning();
    OnAutoTask(automates);
    nextRing = 0;
    ShowNextRing();
    // Unreached squares go dark at once. Those of later rings keep their look until their turn
    // comes.
    for (const Ref<TikkorGridSquare>& square : squares)
        if (!square->Simulation())
            square->ResetFlowGraphics();
}

// Shows one ring and lets the timer call again, or, with the setting off, goes through all rings
// in one call. It ends at the first depth without a square. With depths 0, 1, 1, 2 the rings come
// at 0, 0.1 and 0.2 seconds, and the call at 0.3 finds nothing. Stopping the timer first also ends
// the animation of an earlier run.
void TikkorGrid::ShowNextRing()
{
    ringTimer.Stop();
    for (bool found = true; found;) {
        found = false;
        for (const Ref<TikkorGridSquare>& square : squares)
            if (square->Simulation() && square->Simulation()->BFSDepth == nextRing) {
                square->Visited();
                found = true;
            }
        ++nextRing;
        if (found && GameSettings::Instance().ShowFlowSimulation)
            return ringTimer.Start(secondsPerRing, Bind<&TikkorGrid::ShowNextRing>(this));
    }
}

void TikkorGrid::SumUpEffects()
{
    const Symbol questRewards = "chance_multiply_monster_quest_rewards"_sym;
    effectSummary.Clear();
    for (const TikkorEffect& tracked : UserData::Instance().TikkorHandler().TrackedEffects(core->ID)) {
        const EffectKeyHandler& base = tracked.GetEffect()->BaseEffectKey();
        const Symbol key = base.Key();
        Quad amount = base.Amount();
        if (key == questRewards)
            amount = SafeRead::Quad(base.EffectData(), "chance"_sym);
        else if (key == "time_scale"_sym)
            amount = (SafeRead::Quad(base.EffectData(), "mult"_sym, 1) - 1) * 100;
        std::string words = base.GetEffectKeyParams().OverrideKeyDescription.value_or(std::string());
        if (words.empty())
            words = base.Def().GetDescriptionString(EffectDescriptionType::Normal);
        std::vector<Quad>& amounts = effectSummary[words];
        // Equal words share one entry with one merged amount. Quest reward chances are the
        // exception: each stays in the list and gets its own line in the tooltip.
        if (!amounts.empty() && key != questRewards)
            amounts[0] = Merged(amounts[0], amount,
                EffectKeyCollection::GetCombineModeGuessChain(key, EffectKeyCombineMode::Multiplicative));
        else
            amounts.push_back(base.Def().Negative && key != "monster_health_reduce"_sym ? -amount : amount);
    }
}

}
