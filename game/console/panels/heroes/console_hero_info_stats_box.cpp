/*
 * Lays out a box with a large value, its name beneath and, except for the total, a bonus on a tag
 * across the lower edge. Font sizes and the tag's width depend on the texts, so Init repeats the
 * last layout after it has changed them. Before the first Layout there is no size yet, and Init
 * only sets the contents.
 */
#include "game/console/panels/heroes/console_hero_info_stats_box.h"

#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"

namespace game
{

namespace
{

constexpr float tagHeight = 20, below = 9; // `below`: how far the tag hangs below the box
constexpr float rim = 4, nameHeight = 20;

}

ConsoleHeroInfoStatsBox::ConsoleHeroInfoStatsBox()
    : frame(engine::AddPanel(*this, "ConsoleCard")),
      value(engine::AddLabel(*this, "", "Zhavarr26", {.align = "center"})),
      name(engine::AddLabel(*this, "", "Verdana16", {.align = "center", .color = ConsoleLook::Pale})),
      tag(engine::AddPanel(*this, "ConsoleStatModBackground")),
      bonus(engine::AddLabel(*this, "", "Zhavarr14", {.align = "center", .color = Color::FromHex(0x35203f)})),
      tip(*this)
{
}

void ConsoleHeroInfoStatsBox::Init(Symbol stat, std::string_view shortName, std::string_view newValue,
    std::string_view newBonus, std::string_view toolTip)
{
    tip.SetText(toolTip);
    engine::ChangeText(*value, newValue);
    engine::ChangeText(*name, shortName);
    engine::ChangeText(*bonus, newBonus);
    const bool hasBonus = stat != "total_ability_score"_sym;
    tag->SetVisible(hasBonus);
    bonus->SetVisible(hasBonus);
    if (size.x > 0)
        Layout(size.x, size.y);
}

void ConsoleHeroInfoStatsBox::Layout(float width, float height)
{
    size = {width, height};
    const float room = width - 2 * rim;
    frame->SetWidth(width);
    // With a tag the frame ends early: at a height of 100 it stops at 91 while the tag reaches
    // from 80 to 100, so 9 units hang out.
    frame->SetHeight(height - (tag->Visible() ? below : 0));
    for (engine::Drawable* const text : {value.Get(), name.Get(), bonus.Get()})
        text->SetTextAreaWidth(room);
    // The fonts are settled first, since the positions below use the resulting text heights.
    value->ScaleTextToFit(room, 32, {"Zhavarr26", "Zhavarr20", "Zhavarr16", "Zhavarr12"}, false);
    name->ScaleTextToFit(room, nameHeight, {"Verdana16", "Verdana14", "Verdana12", "Verdana10", "Verdana8"}, false);
    // Centres value and name above the tag's upper half. At a height of 100 with texts of 30 and
    // 18, top is 16, the value stands at 18 and the name at 46. The tag's room is taken off even
    // where it is hidden, which keeps values level between boxes.
    const float top = std::floor((height - below - tagHeight / 2 - value->TextHeight() - name->TextHeight()) / 2);
    value->SetPosition({rim, std::max(0.f, top) + 2});
    name->SetPosition({rim, value->Y() + std::floor(value->TextHeight()) - 2});
    // A short bonus still gets a tag 34 wide, and a long one is held to the room inside the rim. A
    // text 30.4 wide gives 31 + 12 = 43.
    const float tagWidth = std::min(room, std::max(34.f, std::ceil(bonus->TextWidth()) + 12));
    tag->SetWidth(tagWidth);
    tag->SetPosition({std::floor((width - tagWidth) / 2), height - tagHeight});
    bonus->SetPosition({rim, tag->Y() + std::floor((tagHeight - bonus->TextHeight()) / 2)});
}

}
