/*
 * Builds a piece from separate graphics around the middle of a tile and recolours them as flow
 * comes and goes. Init clears everything and chooses the parts; SetupPlug may then turn the piece
 * into an end of the core, and ShowFlow or ShowNoFlow can follow as often as the flow changes.
 * These later methods go by which part references are set, so the references have to match what
 * hangs on the tile. Bubbles are borrowed from a shared pool and the source's drop restarts
 * itself, so StopMotion must end both.
 */
#include "game/dialogs/automation/tikkor_piece_graphic.h"

#include "base/text.h"
#include "engine/core/util/looks_random.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/pipe_bubble.h"
#include "game/user/features/simulated_tile.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/widgets/ui_constants.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float capDistance = 28.5f, arrowDistance = 18, plugDistance = 28;
constexpr std::int32_t bubblesOnWay = 6;
constexpr std::string_view withoutFlow = "NoFlow";
// Measured from the middle of the tile, 3 pixels short of its border at 32.
constexpr std::array<Vector2, 4> edges{{{-29, 0}, {0, -29}, {29, 0}, {0, 29}}}; // by PipeDir

// Parts are drawn for the upper side.
float TurnOf(std::size_t side)
{
    return 90 - 90.f * float(side);
}

std::string_view TileOf(const TikkorPieceDef& piece)
{
    constexpr std::array<std::string_view, 6> tiles{"TikkorAuto_Tile_Empty", "TikkorAuto_Tile_Common",
        "TikkorAuto_Tile_Uncommon", "TikkorAuto_Tile_Rare", "TikkorAuto_Tile_Epic", "TikkorAuto_Tile_Legendary"};
    // A piece without a positive ID looks empty, and a rarity outside the table takes the nearest
    // tile.
    const std::int32_t rarity = piece.ID > 0 ? std::int32_t(piece.RarityValue) : 0;
    return tiles[std::size_t(std::clamp(rarity, 0, 5))];
}

void Fill(engine::Drawable* pipe, const Color& color)
{
    if (!pipe)
        return;
    // The graphic is loaded anew only when it still has the suffix; later calls with flow merely
    // change the tint.
    if (std::string_view name = pipe->GraphicName(); name.ends_with(withoutFlow))
        pipe->LoadFromGraphicName(std::string(name.substr(0, name.size() - withoutFlow.size())));
    pipe->SetTint(color);
}

void Drain(engine::Drawable* pipe)
{
    if (!pipe)
        return;
    if (!pipe->GraphicName().ends_with(withoutFlow))
        pipe->LoadFromGraphicName(pipe->GraphicName() + std::string(withoutFlow));
    pipe->SetTint(Color::White);
}

}

TikkorPieceGraphic::TikkorPieceGraphic() : tile(New<Drawable>())
{
    tile->SetMouseChildren(false);
    addChild(tile);
    tile->SetPosition({FixedSize / 2, FixedSize / 2});
}

void TikkorPieceGraphic::Init(const TikkorPieceDef* shown, Motion motion)
{
    // Comes first, so that bubbles and drop are stopped and given back before the tile loses its
    // children.
    StopMotion();
    tile->RemoveAllChildren();
    for (Ref<Drawable>* const part : {&singlePipe, &joint, &plug, &overlay, &modifierText})
        *part = nullptr;
    quarterPipes = {};
    // Only the pointer is kept, so the definition must live as long as it is shown here.
    piece = shown;
    tile->LoadFromGraphicName(piece ? TileOf(*piece) : "TikkorAuto_Tile_Empty");
    if (!piece)
        return;
    AddPipes();
    if (piece->Modifier != 0)
        AddModifier();
    for (std::size_t side = 0; side < piece->Ports.size(); ++side) {
        if (!piece->Ports[side])
            continue;
        AddPart("TikkorAuto_Cap", TurnOf(side), capDistance);
        if (!piece->IsOneWay() || singlePipe)
            continue;
        const Ref<Drawable> arrow = AddPart("TikkorAuto_FlowArrows", TurnOf(side), arrowDistance);
        // An input's arrow is turned about on the spot: on the left side from 90 to -90, so it
        // points inwards.
        if (piece->InputPorts[side])
            arrow->SetRotation(TurnOf(side) - 180);
        if (motion == Motion::Lively)
            arrow->gotoAndPlay(0);
    }
    if (!piece->GraphicOverlay.empty())
        overlay = AddPart(piece->GraphicOverlay, 0);
}

void TikkorPieceGraphic::OverrideGraphic(std::string_view tileGraphic)
{
    tile->LoadFromGraphicName(tileGraphic);
}

Ref<engine::Drawable> TikkorPieceGraphic::AddPart(std::string_view graphic, float degrees, float distance)
{
    // Upwards is 0 degrees: 90 with a distance of 28.5 puts the part at x -28.5 and y 0, on the
    // left.
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const Ref<Drawable> part = engine::AddGraphic(*tile, graphic);
    part->SetXYUnrounded(-std::sin(angle) * distance, -std::cos(angle) * distance);
    part->SetRotation(degrees);
    return part;
}

// Two ends without a share have one pipe, all others a quarter for each end.
void TikkorPieceGraphic::AddPipes()
{
    const auto& ports = piece->Ports;
    const bool left = ports[0], up = ports[1], right = ports[2];
    if (piece->PortCount == 2 && piece->Modifier == 0) {
        // The curve is drawn for up and right. Turned by 90 it joins left and up, by 180 left and
        // down, by 270 right and down.
        if (piece->IsStraightUp() || piece->IsStraightHorizontal())
            singlePipe = AddPart("TikkorAuto_Pipe_StraightNoFlow", piece->IsStraightUp() ? 0 : 90);
        else
            singlePipe = AddPart("TikkorAuto_Pipe_CurveNoFlow", up && right ? 0 : up ? 90 : left ? 180 : 270);
    } else {
        if (piece->PortCount > 1)
            joint = AddPart("TikkorAuto_Pipe_JointNoFlow", 0);
        for (std::size_t side = 0; side < ports.size(); ++side)
            if (ports[side])
                quarterPipes[side] = AddPart("TikkorAuto_Pipe_QuarterNoFlow", TurnOf(side));
    }
    if (piece->IsAutomationPiece() && piece->PortCount > 1 && piece->Modifier == 0)
        AddPart("TikkorAuto_Pipe_Automation", 0);
}

void TikkorPieceGraphic::AddModifier()
{
    AddPart("TikkorAuto_BuffCircle", 0);
    modifierText = engine::AddLabel(*tile, "", "Verdana9",
        {.at = {-FixedSize / 2, -7}, .width = FixedSize, .align = "center", .color = Color::FromHex(0xcdf56a)});
    ShowModifier(piece->Modifier);
}

void TikkorPieceGraphic::ShowModifier(float total)
{
    // A negative number brings its own sign: 0.25 becomes +25%, -0.5 becomes -50%. Pieces without
    // a modifier have no label, and nothing happens.
    if (modifierText)
        engine::ChangeText(*modifierText,
            base::Concat(total < 0 ? "" : "+", engine::Utils::FormatNumber(double(total) * 100, "0.####"), "%"));
}

void TikkorPieceGraphic::SetupPlug(PlugType type)
{
    if (!piece)
        return;
    // The plug takes the place of the first port's quarter. Without a port the index lies past the
    // end, and the check below leaves the pipes alone.
    const auto side = std::size_t(std::ranges::find(piece->Ports, true) - piece->Ports.begin());
    if (side < quarterPipes.size() && quarterPipes[side]) {
        quarterPipes[side]->RemoveFromParent();
        quarterPipes[side] = nullptr;
        plug = AddPart("TikkorAuto_Pipe_CapNoFlow", TurnOf(side), plugDistance);
    }
    if (type == PlugType::Input) {
        AddPart("TikkorAuto_Pipe_Generator", 0);
        drop = New<Drawable>("TikkorAuto_Pipe_GeneratorBlob");
        tile->addChild(drop);
        // The drop must exist by now, since the tween started here moves it.
        Burst();
    }
    // The parts of the plug were added after the overlay, so its place among the children is set
    // again.
    if (overlay)
        tile->setChildIndex(overlay, -1);
    ShowNoFlow();
}

// --- Flow

void TikkorPieceGraphic::ShowFlow(const SimulatedTile& flow)
{
    if (!piece)
        return;
    // Overheating replaces every colour of the pipes by dark red.
    const auto shown = [&](const Color& color) { return flow.Overheated ? UIConstants::DarkRed : color; };
    const Color out = shown(UserTikkorHandler::GetPipeColor(flow.OutFlow));
    if (plug) {
        OverrideGraphic("TikkorAuto_Tile_BlockedSpecial");
        // A source shows what it gives out, any other plug what reaches it.
        Fill(plug, shown(UserTikkorHandler::GetPipeColor(piece->InputPower > 0 ? flow.OutFlow : flow.InFlow)));
        if (overlay) {
            overlay->SetGreyscale(false);
            overlay->SetAlpha(1);
        }
    }
    Fill(singlePipe, out);
    Fill(joint, out);
    for (std::size_t side = 0; side < quarterPipes.size(); ++side) {
        const bool flowsIn = flow.InputDirections[side];
        // The input of a one-way piece stays drained while nothing enters there, unless the piece
        // is overheated. Otherwise a side with inflow takes the colour of that flow, and the rest
        // the colour of the outflow.
        if (!flow.Overheated && piece->IsOneWay() && piece->InputPorts[side] && !flowsIn)
            Drain(quarterPipes[side]);
        else
            Fill(quarterPipes[side], flowsIn ? shown(flow.InputColors[side]) : out);
    }
    ShowModifier(piece->Modifier + flow.CurrentBonus);
    StartBubbles(flow);
}

void TikkorPieceGraphic::ShowNoFlow()
{
    if (!piece)
        return;
    // Only a plug without input power is greyed; a source keeps its look.
    if (plug && piece->InputPower <= 0) {
        OverrideGraphic("TikkorAuto_Tile_Blocked");
        if (overlay) {
            overlay->SetGreyscale(true);
            overlay->SetAlpha(0.55f);
        }
    }
    for (Drawable* const pipe : {singlePipe.Get(), joint.Get(), plug.Get()})
        Drain(pipe);
    for (Drawable* const pipe : quarterPipes)
        Drain(pipe);
    ShowModifier(piece->Modifier);
    StopBubbles();
}

void TikkorPieceGraphic::StartBubbles(const SimulatedTile& flow)
{
    // The new directions are stored while the old ones are compared. If they are the same, the
    // bubbles under way go on undisturbed through repeated calls.
    if (std::exchange(bubblesEnter, flow.InputDirections) != flow.InputDirections)
        StopBubbles(); // a piece beside it was moved
    if (!bubbles.empty() || piece->PortCount < 2)
        return;
    const auto add = [&](const BubbleWay& way) {
        for (std::int32_t i = 0; i < bubblesOnWay; ++i) {
            bubbles.push_back(engine::SharedPool<PipeBubble>::Instance().GetNextObject());
            bubbles.back()->Start(*tile, way);
        }
    };
    const auto& in = flow.InputDirections;
    if (!singlePipe) {
        // Inflow runs from the edge to the middle, everything else from the middle to the edge.
        // One input and two outputs make three ways, so 18 bubbles; the drained input of a one-way
        // piece gets none.
        for (std::size_t side = 0; side < quarterPipes.size(); ++side)
            if (quarterPipes[side] && (in[side] || !piece->IsOneWay() || !piece->InputPorts[side]))
                add({.from = in[side] ? edges[side] : Vector2(),
                    .to = in[side] ? Vector2() : edges[side],
                    .seconds = 1,
                    .above = quarterPipes[side]});
        return;
    }
    std::array<std::size_t, 2> ends{}; // the one with flow first
    std::size_t found = 0;
    for (std::size_t side = 0; side < piece->Ports.size(); ++side)
        if (piece->Ports[side] && found < ends.size())
            ends[found++] = side;
    // For left and up with flow entering from above, the ends 0 and 1 are swapped, and the bubbles
    // run from up to left.
    if (in[ends[1]])
        std::swap(ends[0], ends[1]);
    // Opposite sides have an even sum, 0 + 2 or 1 + 3, and a straight way. Neighbours such as 0 +
    // 1 or 0 + 3 have an odd one and a curve.
    add({.from = edges[ends[0]],
        .to = edges[ends[1]],
        .curved = (ends[0] + ends[1]) % 2 != 0,
        .seconds = 2.2f,
        .above = singlePipe});
}

void TikkorPieceGraphic::StopBubbles()
{
    for (const Ref<PipeBubble>& bubble : bubbles) {
        bubble->Stop();
        engine::SharedPool<PipeBubble>::Instance().ReturnObject(bubble);
    }
    // StartBubbles begins again only when this list is empty.
    bubbles.clear();
}

void TikkorPieceGraphic::StopMotion()
{
    StopBubbles();
    // Timer and tween stop before the drop is let go, because the tween writes to it at each step.
    nextBurst.Stop();
    bursting.Stop();
    if (drop)
        drop->RemoveFromParent();
    drop = nullptr;
}

void TikkorPieceGraphic::Burst()
{
    const auto random = [](float from, float to) { return from + (to - from) * engine::LooksPart(); };
    // The way up or down is flattened by a divisor of up to 4: a distance of 40 with divisor 4
    // ends 40 to the side and 10 above or below.
    const float distance = random(30, 50), flat = 1 / random(1, 4);
    const Vector2 to{random(0, 1) < 0.5f ? -distance : distance, (random(0, 1) < 0.5f ? -distance : distance) * flat};
    bursting.Init(Bind(this,
                      [this, to](float passed) {
                          drop->SetXYUnrounded(to * passed);
                          drop->SetAlpha(1 - passed);
                          drop->SetRotation(360 * (1 - passed));
                      }),
        engine::SimpleTween::EaseLinear, 0, 1, 0.5f);
    // Keeps itself going until StopMotion. The shortest wait is as long as the tween, half a
    // second, so the one drop can finish its way before it starts anew.
    nextBurst.Start(random(0.5f, 0.9f), Bind<&TikkorPieceGraphic::Burst>(this));
}

}
