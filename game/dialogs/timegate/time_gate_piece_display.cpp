/*
 * Shows a count of pieces twice, as a text and as a picture; Init sets the numbers and Layout the
 * sizes, independently of each other.
 */
#include "game/dialogs/timegate/time_gate_piece_display.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t mostPiecesDrawn = 6;
constexpr float padding = 8, textTop = 15;
const Color countColor = Color::FromHex(0xffe640);

}

TimeGatePieceDisplay::TimeGatePieceDisplay()
    : background(engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "FancyInnerContainerBox")),
      counter(engine::AddGraphic(*this, "TimeGate_GatePieces")),
      text(engine::AddLabel(*this, "", "Zhavarr16", {.align = "center", .outlined = true}))
{
}

void TimeGatePieceDisplay::Init(std::int32_t held, std::int32_t needed)
{
    // The braces mark what gets `countColor`, so of "Time Gate Pieces {(4/6)}" only "(4/6)" is
    // stressed.
    text->SetTextWithHighlightFormating(
        base::Concat(game::Text("time_gate_pieces"_sym, "Time Gate Pieces"), " {(", held, "/", needed, ")}"),
        countColor, "Zhavarr16", "center");
    // The picture stops at six while the text doesn't: with 8 held it shows sequence 6 beside
    // "(8/6)". A negative count is drawn as 0.
    counter->SetSequence(std::clamp(held, 0, mostPiecesDrawn));
}

void TimeGatePieceDisplay::Layout(Vector2 size)
{
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    text->SetTextAreaWidth(size.x - 2 * padding);
    text->SetPosition({padding, textTop});
    counter->SetPosition({std::floor(size.x / 2), std::floor(size.y / 2) + textTop});
}

}
