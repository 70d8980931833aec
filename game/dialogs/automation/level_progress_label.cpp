/*
 * Draws a tinted pill with an arrow at one side, and a text that is centred or, with an icon,
 * stands to the right of it. Whether there is an icon is settled in the constructor and decides
 * font, alignment and placing from then on. Layout and UpdateText both finish with PlaceText,
 * because the text's position depends on the pill's size as well as on the text's height.
 */
#include "game/dialogs/automation/level_progress_label.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr Color pill = Color::FromHex(0x4b3a66);
constexpr float edge = 4;

}

LevelProgressLabel::LevelProgressLabel(std::int32_t graphicID)
{
    arrow = engine::AddGraphic(*this, "TikkorAuto_Point");
    background = engine::AddPanel(*this, "circle_32");
    for (Drawable* const part : {arrow.Get(), background.Get()})
        part->SetTint(pill);
    if (graphicID != 0) {
        icon = engine::AddIcon(*this, "", {});
        icon->SetGraphicByID(graphicID);
        icon->SetMouseEnabled(false);
    }
    text = engine::AddLabel(*this, "", icon ? "Zhavarr14" : "Zhavarr16", {.align = icon ? "left" : "center"});
}

void LevelProgressLabel::UpdateText(std::string_view to)
{
    engine::ChangeText(*text, to);
    PlaceText();
}

void LevelProgressLabel::Layout(std::int32_t width, std::int32_t height, bool arrowLeft)
{
    size = {float(width), float(height)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    constexpr Vector2 point{12, 26}; // overlaps the pill
    arrow->SetScaleX(arrowLeft ? 1 : -1);
    // The mirrored arrow extends to the left of its position, so it starts half its width outside:
    // for a pill of 100 by 40 it is placed at 106, 7, and on the left side at -6, 7.
    arrow->SetPosition({arrowLeft ? -point.x / 2 : size.x + point.x / 2, std::floor((size.y - point.y) / 2)});
    if (icon) {
        icon->SetSize(size.y - 2 * edge, size.y - 2 * edge);
        icon->SetPosition({2 * edge, edge});
    }
    PlaceText();
}

void LevelProgressLabel::PlaceText()
{
    // In a pill 30 high the icon's square spans 8 to 30, and the text starts at 34, one edge
    // further on.
    const float left = icon ? size.y + edge : 0;
    text->SetTextAreaWidth(icon ? size.x - left : size.x);
    text->SetPosition({left, (size.y - text->TextHeight()) / 2 - 1});
}

}
