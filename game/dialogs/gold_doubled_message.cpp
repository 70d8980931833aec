/*
 * Shows one line that names an amount of gold and its double. Show takes the amount before the
 * doubling, works out the second one itself, and centres the finished text in a panel of fixed
 * size.
 */
#include "game/dialogs/gold_doubled_message.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Rect area{0, 0, 700, 100};
const Color highlight{1, 0.902f, 0.251f, 1};

}

GoldDoubledMessage::GoldDoubledMessage(engine::Drawable* parentClip) : Dialog(parentClip)
{
    engine::AddPanel(*this, "BGStandard", area);
    text = engine::AddLabel(*this, "", "Zhavarr36", {.width = area.width, .align = "center"});
    DialogWidth = std::int32_t(area.width);
    DialogHeight = std::int32_t(area.height);
    SetClickBackgroundToClose(true);
}

void GoldDoubledMessage::Show(double gold)
{
    const auto written = [](double amount) { return engine::Utils::FormatBigNumber(Quad(amount)); };
    std::string message = game::Text("gold_doubled_text"_sym, "BEFORE gold became AFTER!", {{"BEFORE", written(gold)}});
    // AFTER is filled in once the text is translated, so translations must keep that word. For 300
    // gold it becomes the written form of 600.
    message = base::Replace(message, "AFTER", written(2 * gold));
    text->SetTextWithHighlightFormating(message, highlight, "Zhavarr36", "center");
    // Placed last, as the text's size depends on the message.
    engine::Arrangement(text).PlaceInMiddleOf(area);
    ShowDialog();
}

}
