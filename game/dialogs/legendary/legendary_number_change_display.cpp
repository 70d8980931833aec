/*
 * Shows in one row how an amount changes: icon and old amount on the left, icon and new amount on
 * the right, and between them an arrow with the change written on it. Init comes before Layout,
 * because the widths of the texts decide where the arrow begins and ends.
 */
#include "game/dialogs/legendary/legendary_number_change_display.h"

#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float height = 30, iconSize = 20, gap = 4, besideArrow = 10;
constexpr float shaftMiddle = 0.4f; // of the arrow's width: its tip is no place for a text
constexpr Rect arrowCuts{0.2f, 0, 0.4f, 1};

}

LegendaryNumberChangeDisplay::LegendaryNumberChangeDisplay()
{
    for (Ref<engine::UniformScaledGraphic>& icon : icons)
        icon = engine::AddIcon(*this, "", {iconSize, iconSize});
    fromText = engine::AddLabel(*this, "", "Verdana14");
    arrow = engine::AddGraphic(*this, "BlessingsDialog_Convert_Arrow");
    arrow->SetNineRect(arrowCuts);
    arrow->SetTint(Color::FromHex(0x6D5590));
    changeText = engine::AddLabel(*this, "", "Verdana14", {.outlined = true});
    toText = engine::AddLabel(*this, "", "Verdana14");
}

void LegendaryNumberChangeDisplay::Init(
    std::int32_t iconID, std::string_view from, std::string_view change, std::string_view to)
{
    // Both ends show the same graphic; the one from an earlier Init is cleared first.
    for (const Ref<engine::UniformScaledGraphic>& icon : icons) {
        icon->Clear();
        icon->SetGraphicByID(iconID);
    }
    engine::ChangeText(*fromText, from);
    engine::ChangeText(*changeText, change);
    engine::ChangeText(*toText, to);
}

void LegendaryNumberChangeDisplay::Layout(float width)
{
    const auto middle = [](const engine::Drawable& text) { return std::floor((height - text.TextHeight()) / 2); };
    const float iconY = (height - iconSize) / 2;
    icons[0]->SetPosition({0, iconY});
    fromText->SetPosition({iconSize + gap, middle(*fromText)});
    toText->SetPosition({width - std::ceil(toText->TextWidth()), middle(*toText)});
    icons[1]->SetPosition({toText->X() - gap - iconSize, iconY});
    const float left = fromText->X() + std::ceil(fromText->TextWidth()) + besideArrow;
    // The arrow takes what the ends leave, but at least 1, so long texts can't make its width
    // negative. In a width of 300 with texts of 40 and 50, left is 74, the right icon stands at
    // 226 and the arrow is 142 wide.
    const float arrowWidth = std::max(icons[1]->X() - besideArrow - left, 1.f);
    arrow->SetPosition({left, 0});
    arrow->SetWidth(arrowWidth);
    changeText->SetPosition(
        {std::floor(left + arrowWidth * shaftMiddle - changeText->TextWidth() / 2), middle(*changeText)});
}

float LegendaryNumberChangeDisplay::Height() const
{
    return height;
}

}
