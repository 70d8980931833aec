/*
 * Chooses, writes and places the tooltip for a square of the grid. ShowToolTip decides whether one
 * may appear and whether it is about an upgrade or about the square itself; Describe then picks
 * the text by the kind of square and piece. Outputs list their effects for each tier of flow, and
 * inputs list the sums that SumUpEffects left in effectSummary. The member described tells which
 * square the visible tip belongs to and doubles as the sign that there is one, so showing and
 * hiding must keep it in step with the handler for pointer moves.
 */
#include "base/text.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_dialog.h"
#include "game/dialogs/automation/tikkor_grid.h"
#include "game/dialogs/automation/tikkor_grid_square.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/tikkor_flow.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr std::string_view font = "Verdana12";
constexpr std::int32_t gap = 25, summaryWidth = 300, lastSingleTier = 3;
// An index into EffectsByTier, counted from 0, so it means the fifth entry.
constexpr std::size_t superchargedTier = 4;
constexpr float superchargeFlow = 1000, dragBegins = 8;

std::string Flow(double amount)
{
    return engine::Utils::FormatBigNumber(amount, false, 5, 4, 3);
}

// 0.125 gives "12.5". The sign is left out because the text about the bonus brings its own.
std::string InPercent(float fraction)
{
    return engine::Utils::FormatNumber(double(fraction) * 100, "0.####");
}

std::string Percent(float fraction)
{
    return InPercent(fraction) + "%";
}

std::string NameOf(TikkorAutoTask task)
{
    switch (task) {
    case TikkorAutoTask::Formation:
        return Text("formation_word"_sym, "Formation");
    case TikkorAutoTask::Reset:
        return Text("PATRONPERKSPANEL_RESET_TEXT"_sym, "Reset");
    // Leaves the switch for the return at the end, which thus serves this case and gives every
    // path a result.
    case TikkorAutoTask::Buff:
        break;
    }
    return Text("buff"_sym, "Buff");
}

std::string DescribeAutomation(const TikkorPieceDef& piece)
{
    std::string text = base::Concat(Text("automation_component"_sym, "Automation Component."), "\n\n",
        Text("following_automation_types"_sym, "Powering this component enables the following automation types:"));
    for (const TikkorAutoTask task : piece.Automations)
        text += base::Concat("\n", NameOf(task));
    return text;
}

// Tells in up to four lines how the flow enters, is changed and leaves. With an inflow of 100, a
// modifier of 0.25 and a bonus of 0.1 the third line shows "25% + 10% = 35%" and a yield of 135. A
// piece without a modifier of its own gets no such line, even if it has a bonus.
std::string DescribeFlow(const TikkorPieceDef& piece, const SimulatedTile& flow)
{
    const std::int32_t inputs = flow.ActiveInputCount();
    std::string text = Text("flow_enters_from_count_sources"_sym, "$inflow flow enters from $inputCount source(s).",
        {{"$inflow", Flow(flow.InFlow)}, {"$inputCount", inputs}});
    if (flow.CurrentBonus > 0)
        text += "\n"
            + Text("inputs_trigger_bonus"_sym, "$inputCount inputs trigger a modifier bonus of $bonus%",
                {{"$inputCount", inputs}, {"$bonus", InPercent(flow.CurrentBonus)}});
    if (piece.Modifier != 0) {
        std::string modifier = Percent(piece.Modifier);
        if (flow.CurrentBonus != 0)
            modifier
                += base::Concat(" + ", Percent(flow.CurrentBonus), " = ", Percent(piece.Modifier + flow.CurrentBonus));
        text += "\n"
            + Text("flow_receives_modifier"_sym, "Flow receives $modifier modifier, yielding $inFlow",
                {{"$modifier", modifier}, {"$inFlow", Flow(flow.InFlow * (1 + piece.Modifier + flow.CurrentBonus))}});
    }
    // In a one-way piece the ports for input are set, whether in use or not. In others each port
    // through which nothing enters is an output: with 4 ports and 1 active input there are 3.
    const std::int32_t outputs = piece.PortCount - (piece.IsOneWay() ? piece.InputPortsCount() : inputs);
    return text + "\n"
        + Text("flow_exits_along_count_outputs"_sym, "$outFlow flow exits along $outputCount output(s).",
            {{"$outFlow", Flow(flow.OutFlow)}, {"$outputCount", outputs}});
}

// Tiers past the fourth have no label, so their text stands alone.
std::string LabelOf(std::size_t tier)
{
    constexpr std::array<std::string_view, 4> limits{" <2: ", " >2: ", " >3: ", " >4: "};
    return tier < limits.size() ? base::Concat(Text("flow"_sym, "Flow"), limits[tier]) : std::string();
}

}

void TikkorGrid::ShowToolTip(const TikkorGridSquare& square)
{
    // Comes before the checks, so each early return below leaves no tip behind and described
    // empty.
    HideToolTip();
    // In the dialog an overheated core shows no tips at all. Otherwise the player's switch
    // decides, except that upgrading shows them in any case. A preview has no dialog and skips
    // both questions.
    if (dialog
        && (UserData::Instance().TikkorHandler().OverheatedLastBFS() || !(dialog->ShowingToolTips() || Upgrading())))
        return;
    // The middle of the square, at 32 by 32, has to be in view, so one that is mostly scrolled out
    // gets no tip.
    if (!IsInView(square, {TikkorGridSquare::FixedSize / 2, TikkorGridSquare::FixedSize / 2}))
        return;
    const Rect source = square.ScreenBounds();
    toolTip->Clear();
    toolTip->SetController(controller);
    if (Upgrading()) {
        if (!square.HoldsPlacedPiece())
            return;
        if (square.CanUpgrade()) {
            // This tip is a widget of its own that is given a point: the middle of the square in
            // whole pixels and 4 above its top. With x at 100.5 and a width of 64 that is 132.5,
            // cut to 132, plus 1.
            GameDialogs::Instance().ShowTikkorUpgradeTip(*square.PieceDef(), *square.UpgradeDef(),
                square.PieceDef()->UpgradeCost, std::trunc(source.x + source.width / 2) + 1, source.y - 4);
            // Needed on this path too, or HideToolTip would take it that nothing is shown and
            // leave the upgrade tip open.
            described = &square;
            return;
        }
        toolTip->BuildFromDescription(
            game::Text("piece_cannot_be_upgraded_further"_sym, "This piece cannot be upgraded further."), font);
    } else {
        Describe(square);
    }
    GameDialogs& dialogs = GameDialogs::Instance();
    dialogs.InitColoredToolTip(*toolTip, {.textAlignment = "center", .showArrow = true});
    dialogs.ShowColoredToolTip(source, ToolTipPosition::Above, gap, ToolTipAlignment::Center);
    // Listens only while a tip is up; HideToolTip takes the handler off again.
    engine::MouseUpdater::Instance().MouseMove.Add(Bind<&TikkorGrid::PointerMoved>(this));
    described = &square;
}

void TikkorGrid::HideToolTip()
{
    // Clears the mark and tests it in one step, so a second call does nothing. Which of the two
    // tips was open isn't recorded, so both are closed.
    if (!std::exchange(described, nullptr))
        return;
    engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&TikkorGrid::PointerMoved>(this));
    GameDialogs::Instance().HideColoredToolTip(*toolTip);
    GameDialogs::Instance().HideTikkorUpgradeTip();
}

void TikkorGrid::HideToolTip(const TikkorGridSquare& of)
{
    if (described == &of)
        HideToolTip();
}

// The square moves along when the grid is dragged, so the pointer never leaves it.
void TikkorGrid::PointerMoved(Vector2 to)
{
    const engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    // A shaky click shouldn't close the tip. From the place of the press, a move of 5 by 6 (about
    // 7.8) keeps it, and one of 6 by 6 (about 8.5) hides it.
    if (pointer.IsMouseDown() && (to - pointer.MouseDownPos()).Length() > dragBegins)
        HideToolTip();
}

// The order of the cases decides for pieces that fit several: an output of the core comes first,
// then anything with input power, then automation. What is left is a piece of the player, an empty
// open square or a closed one.
void TikkorGrid::Describe(const TikkorGridSquare& square)
{
    const TikkorPieceDef* const piece = square.PieceDef();
    // An empty result for squares that the flow doesn't reach, held here so that the reference
    // below stays valid until the text is built.
    const Ref<SimulatedTile> noFlow = New<SimulatedTile>();
    const SimulatedTile& flow = square.Simulation() ? *square.Simulation() : *noFlow;
    const bool automates = piece && piece->IsAutomationPiece();
    // An automation piece is listed as an output only if it has effects too; without them its
    // tasks are described further down. The plug type guarantees that piece isn't null here.
    if (square.GetPlugType() == PlugType::Output && (piece->HasEffects() || !automates))
        return DescribeOutput(square);
    if (piece && piece->InputPower > 0)
        return toolTip->BuildFromDescription(DescribeInput(*piece), font, summaryWidth);
    if (automates)
        return toolTip->BuildFromDescription(DescribeAutomation(*piece), font);
    toolTip->BuildFromDescription(square.HoldsPlacedPiece() ? DescribeFlow(*piece, flow)
            : square.CanPlace() ? game::Text("empty"_sym, "Empty.")
                                : game::Text("cannot_place_anything_here"_sym, "You cannot place anything here."),
        font);
}

// Lists the piece's effects at each strength of the flow.
void TikkorGrid::DescribeOutput(const TikkorGridSquare& square)
{
    TikkorPieceDef& piece = *square.PieceDef();
    const float inFlow = square.Simulation() ? square.Simulation()->InFlow : 0;
    const bool canSupercharge = GameSettings::Instance().SuperchargeEnabled;
    // The bonus needs the setting, a supercharged tier on this piece and enough flow. Missing one
    // of them it is 0, and the factor below stays at 1.
    const float bonus = canSupercharge && piece.EffectsByTier.size() > superchargedTier && inFlow >= superchargeFlow
        ? UserTikkorHandler::GetSuperchargePercentBonus(inFlow)
        : 0;
    // A bonus of 50 makes the factor 1.5. It can't fall below 1.
    const double factor = 1 + std::max(0.0, double(bonus) / 100);
    std::vector<std::string> tiers;
    for (const Ref<EffectDef>& effect : piece.EffectsByTier) {
        // The number of texts so far serves as the tier, so every pass has to add exactly one,
        // even for an effect that is missing.
        const std::size_t tier = tiers.size();
        if (tier == superchargedTier && canSupercharge) {
            tiers.push_back(game::Text("tikkor_supercharge_tooltip"_sym,
                "Supercharged: Starting at 500 flow, every time the flow level doubles, increase the effect by 25%, up "
                "to a maximum bonus of 500%. Stacks additively and applies multiplicatively. Current bonus "
                "$inputPower%.",
                {{"$inputPower", bonus}}));
            if (const float next = UserTikkorHandler::GetNextSuperchargeBonus(inFlow); next > 0)
                tiers.back() += game::Text("tikkor_supercharge_next_threshold"_sym, "  Next bonus at: $nextThreshold.",
                    {{"$nextThreshold", Flow(next)}});
            continue;
        }
        if (!effect) { // its text was not understood
            tiers.push_back(LabelOf(tier));
            continue;
        }
        Json words = effect->Description;
        // If several keys bring their own words, the last one wins.
        for (const Ref<EffectKeyParams>& key : effect->KeyParams())
            if (key->OverrideKeyDescription)
                words = Json::Dictionary{{"desc"_sym, *key->OverrideKeyDescription}};
        Json data = effect->DescriptionData;
        // A supercharge raises only the entry "amount": 40 with a factor of 1.5 is shown as 60.
        if (data.Has("amount"_sym) && factor > 1)
            data.Set("amount"_sym, double(SafeRead::Quad(data, "amount"_sym)) * factor);
        tiers.push_back(LabelOf(tier)
            + effect->GetCustomEffectDescription(controller, words, data, &piece,
                {.targetHero = nullptr,
                    .overrideTargetName = game::Text("target_all_valdruns"_sym, "all Valdruns"),
                    .overrideData = nullptr,
                    .extraDescFlags = {}}));
    }
    std::string boost;
    // Tracked effects are matched to the square by their place, and the first match gives the
    // text. A preview shows none.
    for (const TikkorEffect& tracked : UserData::Instance().TikkorHandler().TrackedEffects(core->ID))
        if (dialog && tracked.GridX == square.GridX() && tracked.GridY == square.GridY()) {
            boost = tracked.BoostDesc;
            break;
        }
    toolTip->BuildFromTieredEffect(tiers,
        base::Concat(game::Text("current_flow_level"_sym, "Current Flow Level:"), " ", Flow(inFlow)),
        std::min(GetFlowLevel(inFlow), std::int32_t(tiers.size())) - 1, {}, inFlow > 0, boost, lastSingleTier);
}

std::string TikkorGrid::DescribeInput(const TikkorPieceDef& source) const
{
    std::string text = game::Text(
        "input_power_starts_at"_sym, "Input power starts at $inputPower", {{"$inputPower", source.InputPower}});
    const TikkorCoreData* const record = UserData::Instance().TikkorHandler().GetTikkorCoreData(core->ID);
    // Without a running game for this core the sums would mislead, so a warning takes their place.
    // A preview isn't asked.
    if (dialog && !(record && Game::Instance().GameInstanceById(record->InstanceID)))
        return text + "\n\n"
            + game::Text("switch_core_warning"_sym, "Switch to this core's party to get accurate effect summary.");
    if (effectSummary.IsEmpty())
        return text;
    text += base::Concat("\n\n", game::Text("active_outputs"_sym, "Active Outputs"), ": ");
    for (const auto& [words, amounts] : effectSummary)
        for (const Quad amount : amounts) {
            // A placeholder may be written as $name or as $(name).
            const auto asks = [&](std::string_view name) {
                return words.find(base::Concat("$", name)) != std::string::npos
                    || words.find(base::Concat("$(", name, ")")) != std::string::npos;
            };
            Json data = Json::Dictionary();
            // The amounts are kept as percentages, but the words may want another form. For "mult"
            // 25 turns back into 1.25; "chance" and "amount" take the number as it is, under the
            // name that the words use.
            if (asks("mult"))
                data.Set("mult"_sym, double(amount) / 100 + 1);
            else
                data.Set(asks("chance") ? "chance"_sym : "amount"_sym, double(amount));
            EffectDescription description(controller, nullptr);
            description.InitFromDescriptionString(words, data);
            text += "\n" + description.GetDescription();
        }
    return text;
}

}
