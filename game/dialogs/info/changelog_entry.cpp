/*
 * Draws one change log entry as a framed block whose height follows from its text. Init sets the
 * texts first and then places them from top to bottom, since each position depends on the measured
 * height of the text above.
 */
#include "game/dialogs/info/changelog_entry.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/features/change_log_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float edge = 14, gap = 6;
const Color faint = Color::FromHex(0xcdbfe0), gold = Color::FromHex(0xffdf7e);

}

ChangelogEntry::ChangelogEntry()
    : frame(engine::AddPanel(*this, "ContainerBox3")),
      version(engine::AddLabel(*this, "", "Verdana14", {.color = faint})),
      date(engine::AddLabel(*this, "", "Verdana14", {.color = faint})),
      title(engine::AddLabel(*this, "", "Zhavarr22", {.color = gold})),
      changes(engine::AddLabel(*this, "", "Verdana14"))
{
}

void ChangelogEntry::Init(const ChangeLogDef& def, std::int32_t width)
{
    const float textWidth = float(width) - 2 * edge;
    engine::ChangeText(
        *version, base::Concat(game::Text("change_log_dialog_item_version"_sym, "Version"), " ", def.Version));
    engine::ChangeText(*date, def.Date);
    // The width has to be set before the heights below are measured, as wrapping changes them.
    for (const Ref<engine::Drawable>& text : {title, changes})
        text->SetTextAreaWidth(textWidth);
    engine::ChangeText(*title, def.Title);
    // Turns line ends of the form "\r\n" into plain "\n".
    engine::ChangeText(*changes, base::Replace(def.Content, "\r", ""));

    version->SetPosition({edge, edge});
    // Aligns the date to the right: at width 600, a date 80 wide starts at 14 + 572 - 80 = 506 and
    // ends 14 before the border.
    date->SetPosition({edge + textWidth - date->TextWidth(), edge});
    // Rounds up to a whole number: a version text 17.3 high gives 14 + 17.3 + 6 = 37.3, so the
    // title starts at 38.
    title->SetPosition({edge, std::ceil(edge + version->TextHeight() + gap)});
    changes->SetPosition({edge, std::ceil(title->Y() + title->TextHeight() + gap)});
    height = std::ceil(changes->Y() + changes->TextHeight() + edge);
    frame->SetWidth(float(width));
    frame->SetHeight(height);
}

}
