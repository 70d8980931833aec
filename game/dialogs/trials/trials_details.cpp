/*
 * Stacks lines made of a title, an optional picture and a value. The constructor fixes how many
 * there are, and the setters take an index that must be below that number. Layout has to run after
 * texts or visibility change, because it measures the titles and skips hidden lines.
 */
#include "game/dialogs/trials/trials_details.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/dialogs/trials/trials_look.h"

namespace game
{

namespace
{

constexpr std::string_view font = "Verdana12";
constexpr float iconSize = 20, lettersBelow = 2; // the middle of their line

}

TrialsDetails::TrialsDetails(std::span<const std::string> titles)
{
    for (const std::string& title : titles)
        lines.push_back({engine::AddLabel(*this, title + ":", font, {.color = TrialsLook::Pale}),
            engine::AddIcon(*this, "", {iconSize, iconSize}),
            engine::AddLabel(*this, "", font, {.color = TrialsLook::Butter})});
}

void TrialsDetails::Set(std::size_t line, std::string_view value, std::int32_t graphicID)
{
    engine::ChangeText(*lines[line].value, value);
    // The picture also needs a visible value, so filling a hidden line does not bring out its
    // picture alone.
    lines[line].icon->SetVisible(graphicID > 0 && lines[line].value->Visible());
    lines[line].icon->SetGraphicByID(graphicID);
}

void TrialsDetails::SetPlayer(std::size_t line, std::string_view name)
{
    TrialsLook::ShowPlayerName(*lines[line].value, name);
    lines[line].icon->SetVisible(false);
}

void TrialsDetails::SetTitle(std::size_t line, std::string_view title)
{
    engine::ChangeText(*lines[line].title, title);
}

void TrialsDetails::SetShown(std::size_t line, bool shown)
{
    lines[line].title->SetVisible(shown);
    lines[line].value->SetVisible(shown);
    // This can hide a picture but not bring it back: after a line is shown again, Set must be
    // called with a graphic.
    lines[line].icon->SetVisible(lines[line].icon->Visible() && shown);
}

void TrialsDetails::Layout(float gap)
{
    height = 0;
    for (const Line& line : lines) {
        if (!line.title->Visible())
            continue;
        const float high = std::ceil(line.title->TextHeight());
        const float x = std::ceil(line.title->TextWidth()) + 8;
        line.title->SetPosition({0, height});
        line.icon->SetPosition({x, height + std::floor((high - iconSize) / 2) + lettersBelow});
        line.value->SetPosition({x + (line.icon->Visible() ? iconSize + 4 : 0), height});
        height += high + gap;
    }
    height -= lines.empty() ? 0 : gap;
}

}
