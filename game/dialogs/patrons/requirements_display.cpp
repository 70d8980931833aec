/*
 * Lists requirements as rows of a mark and a text: Init rebuilds the rows, and Layout stacks them
 * and leaves their total in height.
 */
#include "game/dialogs/patrons/requirements_display.h"

#include "engine/ui/kit.h"
#include "game/defs/requirement.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float markSize = 22, gap = 8;

}

void RequirementsDisplay::Init(QuellaneGameInstance& party, std::span<const Ref<Requirement>> requirements)
{
    RemoveAllChildren();
    // The rows refer to the children just removed, so both are cleared together.
    rows.clear();
    for (const Requirement* const each : requirements) {
        if (each->IsQA())
            continue;
        const bool isMet = each->Met();
        std::string text = style == DisplayStyle::Need && !isMet ? each->NeedString() : "";
        if (text.empty()) // most can't tell what is missing
            text = each->TotalString(&party);
        rows.push_back({engine::AddIcon(*this, isMet ? "CheckIcon" : "CrossIcon", {markSize, markSize}),
            engine::AddLabel(*this, text, "Verdana14", {.color = isMet ? Color::White : UIConstants::LighterGrey})});
    }
}

void RequirementsDisplay::Layout(std::int32_t width)
{
    height = 0;
    for (const Row& row : rows) {
        row.text->SetTextAreaWidth(float(width) - markSize - gap);
        // The gap goes only between rows: heights of 22 and 40 put the second at 30 and end at 70.
        height += (height > 0 ? gap : 0);
        height += engine::Row(gap, {row.mark, row.text}).PlaceAt({0, height}).y;
    }
}

}
