/*
 * Runs a core's flow simulation and turns the result into campaign effects, statistics and an
 * event. SimulateFlow is the entry: it builds a TikkorFlow, refreshes the core's automatic tasks,
 * then hands reached tiles with effects to ApplyEffect and the flow to UpdateStats. Applied
 * effects are tracked by core and grid position, so that a tile's next effect can replace its last
 * one and an overheated core can lose them together.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/tikkor_flow.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float superchargeFlow = 1000;
// Here the bonus reaches its cap: 524288000 / 1000 is 2^19, which has a bit width of 20, and 20
// steps of 25 give 500.
constexpr float highestSupercharge = 524288000;
constexpr std::size_t superchargedTier = 4;
constexpr Color superchargeRed{1, 100 / 255.0f, 100 / 255.0f, 1};

// The number of supercharge steps: each doubling of the flow adds one.
std::int32_t SuperchargeSteps(float flow)
{
    // The fraction is cut off: 3999 becomes 3 with bit width 2, 4000 becomes 4 with bit width 3.
    // The callers stop at highestSupercharge, which keeps the value within the range of the cast.
    return std::bit_width(static_cast<std::uint32_t>(flow / superchargeFlow));
}

// The amount grows with the flow, so each piece has a definition of its own.
Ref<EffectDef> Supercharged(const TikkorPieceDef& piece, float flow)
{
    const EffectDef* const before = piece.EffectsByTier[superchargedTier - 1]; // none: its text was not understood
    // Starts from the amount of the tier below, or from 0 without that definition. With a base of
    // 100 and a flow of 2000 the bonus is 50 percent and the amount 150.
    const Quad base = before ? SafeRead::Quad(before->DescriptionData, "amount"_sym) : 0;
    const Quad amount = base * (1 + UserTikkorHandler::GetSuperchargePercentBonus(flow) / 100);
    Ref<EffectDef> def = piece.EffectsByTier[superchargedTier]->Copy();
    EffectKeyData& data = def->BaseEffectKeyParams->SharedData();
    data.Set("amount"_sym, amount);
    for (const Symbol key : {"effect"_sym, "effect_string"_sym})
        if (const auto text = SafeRead::FindString(data.Values(), key))
            data.Set(key, Json(engine::Utils::Replace(*text, "$replace", amount)));
    return def;
}

Color RarityColorOf(float level)
{
    // Up to 1000 the colour moves from Epic to Legendary, at 502 about halfway, and then over 500
    // million to red. Without supercharge, levels above 4 look alike.
    if (GameSettings::Instance().SuperchargeEnabled && level >= 4) {
        if (level < superchargeFlow)
            return base::Lerp(UIConstants::RarityColors::Epic, UIConstants::RarityColors::Legendary,
                std::clamp((level - 4) / 1000, 0.0f, 1.0f));
        return base::Lerp(
            UIConstants::RarityColors::Legendary, superchargeRed, std::clamp((level - 1000) / 500000000, 0.0f, 1.0f));
    }
    return UIConstants::RarityColors::GetRarityColor(std::int32_t(std::min(4.0f, level)));
}

}

// --- Flow

std::vector<Ref<SimulatedTile>> UserTikkorHandler::SimulateFlow(TikkorCoreData* core, bool applyEffects)
{
    overheated = false;
    if (!core)
        return {};
    core->Simulated = true;
    // Cleared before the next early return, so a core without a definition or a grid keeps no
    // tasks from an earlier run.
    core->ActiveAutoTasks.clear();
    const TikkorCoreDef* const def = OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(core->CoreID);
    if (!def || core->GridSave.empty())
        return {};
    const TikkorFlow flow(*def, core->GridSave, core->GetLevelInfo().Level);
    if (flow.Reached.empty())
        base::Log::Warning(base::Concat("The grid of core ", core->CoreID, " has no input"));
    overheated = flow.Overheated;
    for (const Ref<SimulatedTile>& tile : flow.Reached)
        for (const TikkorAutoTask task : tile->Def().Automations)
            if (!core->HasActiveTask(task))
                core->ActiveAutoTasks.push_back(task);
    // This doesn't depend on applyEffects: an overheated core loses its effects even when the
    // caller just wants the simulated tiles.
    if (overheated)
        ResetEffectsOnCore(core->CoreID);
    if (applyEffects && !flow.Reached.empty()) {
        if (!overheated)
            for (const Ref<SimulatedTile>& tile : flow.Reached)
                if (tile->Def().HasEffects())
                    ApplyEffect(*core, *tile);
        UpdateStats(flow);
        ParentUser().EventDispatcher().FireTikkorCoreRecalculated(core->CoreID);
    }
    return flow.Reached;
}

// --- Effects

std::span<const TikkorEffect> UserTikkorHandler::TrackedEffects(std::int32_t coreID) const
{
    // Find adds no entry for an unknown core. The span points into the tracked list, so don't keep
    // it while effects are applied or removed.
    const std::vector<TikkorEffect>* const found = effects.Find(coreID);
    return found ? std::span<const TikkorEffect>(*found) : std::span<const TikkorEffect>();
}

void UserTikkorHandler::ApplyEffect(const TikkorCoreData& core, const SimulatedTile& tile)
{
    QuellaneGameInstance* const party
        = core.InstanceID > 0 ? Game::Instance().GameInstanceById(core.InstanceID) : nullptr;
    if (!party || !party->Controller())
        return;
    TikkorPieceDef& piece = tile.Def();
    // Levels count from 1, tiers from 0: a flow of 2.5 has level 2 and takes tier 1. A flow of 0
    // would give -1 and is clamped to tier 0.
    const auto tier
        = std::size_t(std::clamp(GetFlowLevel(tile.InFlow) - 1, 0, std::int32_t(piece.EffectsByTier.size()) - 1));
    if (!piece.EffectsByTier[tier]) // its text was not understood
        return;
    const Ref<EffectDef> def = tier == superchargedTier ? Supercharged(piece, tile.InFlow) : piece.EffectsByTier[tier];
    ActiveCampaignData& campaign = party->GetActiveCampaignData();
    const auto effect = New<Effect>(party->Controller(), &piece, def.Get(), &campaign, true);
    effect->SetName("TIKKOR EFFECT");

    std::string boost;
    // The query returns the multiplied amount, not a factor, so it can be compared with the plain
    // amount and set directly. That has to happen before CheckRequirementsAndApply.
    const Quad amount = effect->BaseEffectKey().Amount();
    const Quad boosted = campaign.EffectKeys().GetEffectKeyValue("increase_all_tikkor_buffs"_sym, {}, amount,
        EffectKeyCombineMode::Multiplicative, {.Controller = party->Controller()});
    if (piece.AllowTikkorBuff && boosted > amount) {
        effect->BaseEffectKey().SetAmount(boosted);
        boost = base::Concat("Bonus in effect! Boosted to ", boosted, "%");
    }
    // Takes away the tile's effect from an earlier run; otherwise two would be tracked for one
    // position, and RemoveEffect finds just the first.
    RemoveEffect(core.CoreID, tile.GridX, tile.GridY);
    effects[core.CoreID].emplace_back(tile.GridX, tile.GridY, effect, std::move(boost));
    effect->CheckRequirementsAndApply();
    if (party->IsActiveInstance())
        campaign.DisplayValuesUpdated();
}

void UserTikkorHandler::RemoveEffect(std::int32_t coreID, std::int32_t x, std::int32_t y)
{
    std::vector<TikkorEffect>& tracked = effects[coreID];
    const auto found = std::ranges::find_if(
        tracked, [=](const TikkorEffect& effect) { return effect.GridX == x && effect.GridY == y; });
    if (found == tracked.end())
        return;
    // Copied because erase invalidates the iterator. When the effect is undone, the list no longer
    // holds it.
    const TikkorEffect removed = *found;
    tracked.erase(found);
    removed.GetEffect()->UnApplyDestroy();
}

void UserTikkorHandler::ResetEffectsOnCore(std::int32_t coreID)
{
    for (const TikkorEffect& removed : std::exchange(effects[coreID], {}))
        removed.GetEffect()->UnApplyDestroy();
}

void UserTikkorHandler::ClearAndReapplyEffectsOnCore(std::int32_t coreID)
{
    // SimulateFlow replaces effects just on tiles it reaches, so without this reset a tile that
    // lost its flow would keep its effect.
    ResetEffectsOnCore(coreID);
    SimulateFlow(GetTikkorCoreData(coreID), true);
}

// --- Statistics

void UserTikkorHandler::UpdateStats(const TikkorFlow& flow) const
{
    constexpr float displayedAsZero = 0.001f;
    std::int32_t connected = 0;
    std::int32_t epic = 0;
    float highest = 0;
    float lowest = std::numeric_limits<float>::max();
    // Flows of 0.5, 5 and 12 give connected 3, epic 2, highest 12 and lowest 0.5. If the grid has
    // three effect pieces, TikkorCoreEveryOutput is set, but TikkorCoreEveryOutputEpic isn't.
    for (const Ref<SimulatedTile>& tile : flow.Reached)
        if (tile->Def().HasEffects() && !tile->Def().IsAutomationPiece() && tile->InFlow > 0) {
            ++connected;
            epic += tile->InFlow >= 4;
            highest = std::max(highest, tile->InFlow);
            lowest = std::min(lowest, tile->InFlow);
        }
    // Without an output, lowest would still be the largest float, and a grid without effect pieces
    // would count as fully supplied.
    if (connected == 0)
        return;
    UserStatHandler& stats = ParentUser().StatHandler();
    const auto set = [&stats](auto& stat, auto to, bool when, Symbol name) {
        if (when && stat != to) {
            stat = to;
            stats.StatChanged(name);
        }
    };
    const bool all = connected >= flow.EffectPieces;
    set(stats.TikkorEpicOutput, true, epic > 0, "TikkorEpicOutput"_sym);
    set(stats.TikkorCoreTwoOutputs, true, connected > 1, "TikkorCoreTwoOutputs"_sym);
    set(stats.TikkorCoreEveryOutput, true, all, "TikkorCoreEveryOutput"_sym);
    set(stats.TikkorCoreEveryOutputEpic, true, epic >= flow.EffectPieces, "TikkorCoreEveryOutputEpic"_sym);
    set(stats.TikkorHighestFlowToOutput, highest, highest > stats.TikkorHighestFlowToOutput,
        "TikkorHighestFlowToOutput"_sym);
    set(stats.TikkorLowestFlowToOutput, lowest, lowest < stats.TikkorLowestFlowToOutput,
        "TikkorLowestFlowToOutput"_sym);
    set(stats.TikkorFlowToAllOutputsAtLeast, lowest, all && lowest > stats.TikkorFlowToAllOutputsAtLeast,
        "TikkorFlowToAllOutputsAtLeast"_sym);
    set(stats.TikkorFlowBelowDecimals, true, lowest < displayedAsZero, "TikkorFlowBelowDecimals"_sym);
}

// --- Supercharge and colours

float UserTikkorHandler::GetSuperchargePercentBonus(float flow)
{
    if (flow < superchargeFlow)
        return 0;
    return flow >= highestSupercharge ? 500 : float(SuperchargeSteps(flow) * 25);
}

float UserTikkorHandler::GetNextSuperchargeBonus(float flow)
{
    if (flow >= highestSupercharge)
        return -1;
    // A flow of 3000 has two steps, so the next begins at (1 << 2) * 1000 = 4000. The check above
    // keeps the shift below 20.
    return flow < superchargeFlow ? superchargeFlow : float(1 << SuperchargeSteps(flow)) * superchargeFlow;
}

// From grey without flow over white to the colours of the rarities, each paler at its beginning.
Color UserTikkorHandler::GetPipeColor(float flow)
{
    if (flow >= 1 && flow < 2)
        return Color::White;
    // A flow of 0.5 gives white at 0.75 of its brightness. For 2.5 the colour of level 2 gets 0.7
    // of its saturation, and at 3 the next colour starts with 0.2.
    Color::Hsv color = (flow >= 1 ? RarityColorOf(flow) : Color::White).ToHsv();
    if (flow < 1)
        color.v *= 0.5f * flow + 0.5f;
    else
        color.s *= (flow > 4 ? 1.25f : flow - std::floor(flow)) + 0.2f;
    return Color::FromHsv(color);
}

}
