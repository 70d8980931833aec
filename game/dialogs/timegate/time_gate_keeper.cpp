/*
 * Lays out what the player holds beside a speech bubble with two texts in it: the words from Init
 * and a countdown from ShowTime. The countdown hangs from the bubble's lower edge, and the words
 * move up or to the middle depending on whether there is one. ShowTime measures the words, so it
 * has to be called after Init, and again whenever Init has changed them.
 */
#include "game/dialogs/timegate/time_gate_keeper.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/campaign_map/divine_currency_display.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/timegate/time_gate_piece_display.h"
#include "game/game_text.h"
#include "game/user/features/user_time_gate_handler.h"

namespace game
{

namespace
{

constexpr float margin = TimeGateKeeper::Margin, padding = TimeGateKeeper::Padding, top = 40;
constexpr std::int32_t piecesForGate = 6;
constexpr Vector2 piecesSize{230, 230};
// Begins right of the pieces: 25 + 230 + 15 = 270.
constexpr Rect bubble{margin + piecesSize.x + padding, 120, 445, 150};
// Words that start at 135 and take 84 end at 219. The countdown's lower margin begins at 258, so
// 39 are left for it.
constexpr float speechHeight = 84, keeperX = 755;
const Color ink = Color::FromHex(0x3a2440);

}

TimeGateKeeper::TimeGateKeeper() : pieces(New<TimeGatePieceDisplay>()), currency(New<DivineCurrencyDisplay>())
{
    IsGamepadTraversible = true;
    addChild(pieces);
    pieces->SetPosition({margin, top});
    pieces->Layout(piecesSize);
    addChild(currency);
    currency->SetPosition({bubble.x, top});
    if (!engine::IsConsole())
        engine::AddButton(*this, "Button_SimpleBlue", game::Text("faq"_sym, "FAQ"), {90, 36},
            {bubble.x + float(currency->FixedWidth) + padding, top + 18})
            ->OnClick = &TimeGateKeeper::ShowFAQ;
    engine::AddPanel(*this, "TimeGate_SpeechBubble", bubble);
    speech = engine::AddLabel(*this, "", "Zhavarr16",
        {.at = bubble.Position() + Vector2{padding, padding}, .width = bubble.width - 2 * padding, .color = ink});
    countdown = engine::AddLabel(*this, "", "Zhavarr16", {.color = Color::FromHex(0x8a3a5a)});
    engine::AddGraphic(*this, "Icon_TimeGate_Orvannis", {keeperX, FixedHeight + 4});
}

void TimeGateKeeper::Init(const UserTimeGateHandler& handler, std::string_view words)
{
    pieces->Init(handler.GatePieces, piecesForGate);
    currency->Init(handler.ResetCurrency(), nullptr);
    speech->SetText(words, {}, speechHeight, engine::Utils::GetFontList("Zhavarr16"), "left");
}

void TimeGateKeeper::ShowTime(std::string_view text)
{
    countdown->SetTextWithHighlightFormating(text, ink, "Zhavarr16", "left");
    // Set after the text, because the position depends on its height: a countdown 20 high goes to
    // 120 + 150 - 20 - 12 = 238.
    countdown->SetPosition({bubble.x + padding, bubble.y + bubble.height - countdown->TextHeight() - 12});
    // Without a countdown the words are centred: 60 high, they start at 120 + 45 = 165 instead of
    // 135.
    speech->SetY(bubble.y + (text.empty() ? std::floor((bubble.height - speech->TextHeight()) / 2) : padding));
}

void TimeGateKeeper::ShowFAQ()
{
    GameDialogs::Instance().ShowFAQDialog(
        game::Text("time_gate_faq_title"_sym, "Time Gate FAQ"), game::Text("time_gate_faq"_sym));
}

}
