/*
 * Builds a title with a tinted arrow before it, and fits the arrow to the title's font whenever
 * the text is set.
 */
#include "game/dialogs/seasons/season_heading.h"

#include "engine/ui/kit.h"

namespace game
{

SeasonHeading::SeasonHeading(std::string_view font, std::string_view text)
    : arrow(engine::AddIcon(*this, "WeeklyChallenge_Arrow", {1, 1})),
      title(engine::AddLabel(*this, "", font, {.outlined = true}))
{
    arrow->SetTint(Color::FromHex(0xFFC23D));
    SetTitle(text);
}

void SeasonHeading::SetTitle(std::string_view to)
{
    engine::ChangeText(*title, to);
    // A line height of 32 gives an arrow of 22 and a gap of 5.
    const float size = std::floor(title->TextLineHeight() * 0.7f);
    arrow->SetSize(size, size);
    engine::Row(std::floor(size / 4), {arrow, title}).PlaceAt({});
}

}
