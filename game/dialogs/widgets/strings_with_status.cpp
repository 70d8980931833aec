/*
 * Shows a column of texts, each with a status icon to its left, as children of one drawable. Both
 * Inits rebuild the rows from nothing; Place then stacks them from the top and has to run again
 * whenever a font or the width limit may have changed a text's height. The width limit outlives
 * the rows, while the size getters measure the texts anew at each call.
 */
#include "game/dialogs/widgets/strings_with_status.h"

#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float markSize = 12, textX = 16;

std::string_view MarkOf(StringsWithStatus::Status status)
{
    // NotStarted and Started share the last icon.
    return status == StringsWithStatus::Status::Finished ? "AdventureCompleteIcon"
        : status == StringsWithStatus::Status::Failed    ? "FormationX"
                                                         : "AdventureQuestIcon";
}

}

float StringsWithStatus::Line::Height() const
{
    return std::max(markSize, std::ceil(text->TextHeight()));
}

void StringsWithStatus::Init(
    std::span<const std::string> texts, std::string_view font, std::span<const Status> statuses)
{
    // The old icons and labels are children of this drawable, so clearing the list alone would
    // leave them on display.
    for (const Line& line : std::exchange(lines, {})) {
        line.mark->RemoveFromParent();
        line.text->RemoveFromParent();
    }
    // Texts and statuses pair up by index and a surplus on either side is dropped: 3 texts with 2
    // statuses give 2 lines.
    for (std::size_t i = 0; i < std::min(texts.size(), statuses.size()); ++i)
        lines.push_back({engine::AddIcon(*this, MarkOf(statuses[i]), {markSize, markSize}),
            engine::AddLabel(*this, texts[i], font, {.width = areaWidth})});
    Place();
}

void StringsWithStatus::Init(std::span<const std::string> texts, const engine::FontChoices& fonts,
    std::span<const Status> statuses, std::int32_t height)
{
    // `fonts` must not be empty, as the lines are first made in its front font and then fitted.
    Init(texts, fonts.front(), statuses);
    RefreshTextScale(height, fonts);
}

void StringsWithStatus::RefreshTextScale(std::int32_t height, const engine::FontChoices& fonts)
{
    for (const Line& line : lines)
        line.text->ScaleTextToFit({}, float(height), fonts);
    Place();
}

void StringsWithStatus::SetTextAreaWidth(float width)
{
    areaWidth = width;
    for (const Line& line : lines)
        line.text->SetTextAreaWidth(width);
    Place();
}

void StringsWithStatus::Place()
{
    float y = 0;
    for (const Line& line : lines) {
        const float height = line.Height();
        // Centres both parts in the row: a text 20 high puts the icon 4 down, and one 8 high makes
        // a row of 12 with the text 2 down.
        line.mark->SetPosition({0, y + std::floor((height - markSize) / 2)});
        line.text->SetPosition({textX, y + std::floor((height - line.text->TextHeight()) / 2)});
        y += height;
    }
}

std::int32_t StringsWithStatus::GetWidth() const
{
    float widest = 1;
    for (const Line& line : lines)
        widest = std::max(widest, textX + std::ceil(line.text->TextWidth()));
    return std::int32_t(widest);
}

std::int32_t StringsWithStatus::GetHeight() const
{
    float height = lines.empty() ? 1 : 0;
    for (const Line& line : lines)
        height += line.Height();
    return std::int32_t(height);
}

}
