/*
 * Shows a hero's formation effects in two categories, incoming and outgoing, with a line of text
 * for one that is empty. Init has the generator collect the effects, fills the rows of both
 * categories from it and empties it again. Layout places the rows in two columns and sums up the
 * height. A row that changes its size later calls RowResized, which repeats Layout and passes the
 * news on to the page.
 */
#include "game/console/panels/heroes/console_valdrun_info_formation_panel.h"

#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/dialogs/hero/formation_description.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float rowScale = 1.5f; // of the dialog's rows
constexpr float headHeight = 45, gap = 20;

}

ConsoleValdrunInfoFormationPanel::ConsoleValdrunInfoFormationPanel()
    : ConsoleValdrunInfoPanel(
          game::Text("CONSOLEVALDRUNINFOFORMATIONPANEL_FORMATION_ABILITIES_TEXT"_sym, "Formation Abilities")),
      incoming(MakeCategory(Generator::CategoryType::Incoming,
          game::Text("CONSOLEVALDRUNINFOFORMATIONPANEL_INCOMING_ABILITIES_TEXT"_sym, "Incoming Abilities"),
          game::Text("CONSOLEVALDRUNINFOFORMATIONPANEL_NO_INCOMING_TEXT"_sym, "No Incoming Abilities"))),
      outgoing(MakeCategory(Generator::CategoryType::Outgoing,
          game::Text("CONSOLEVALDRUNINFOFORMATIONPANEL_OUTGOING_ABILITIES_TEXT"_sym, "Outgoing Abilities"),
          game::Text("CONSOLEVALDRUNINFOFORMATIONPANEL_NO_OUTGOING_TEXT"_sym, "No Outgoing Abilities")))
{
}

// Runs while the members are being constructed, before generator and width exist, so it may use
// only its arguments and the base class.
ConsoleValdrunInfoFormationPanel::Category ConsoleValdrunInfoFormationPanel::MakeCategory(
    Generator::CategoryType type, std::string_view title, std::string_view nothing)
{
    return {type, engine::AddLabel(*this, title, "Zhavarr26", {.outlined = true}),
        engine::AddLabel(*this, nothing, "Zhavarr22", {.align = "center", .color = ConsoleLook::Pale}), {}};
}

void ConsoleValdrunInfoFormationPanel::Init(OstvarsGameController& controller, Hero& hero)
{
    // Comes before Fill, which restarts the rows: Clear reaches only those still counted as shown,
    // including the ones that the new hero won't need.
    Clear();
    generator.Init(controller, hero);
    generator.GenerateItems();
    Fill(incoming, controller, hero);
    Fill(outgoing, controller, hero);
    generator.Clear();
}

void ConsoleValdrunInfoFormationPanel::Fill(Category& category, OstvarsGameController& controller, Hero& hero)
{
    // Rows are taken again from the first on, and those left over leave the page.
    category.rows.Restart();
    for (const Generator::EffectGroup& group : generator.GetSortedItems(category.type))
        category.rows.Next(*this).Init(group, category.type, controller, hero, std::int32_t(float(width) / rowScale),
            Bind<&ConsoleValdrunInfoFormationPanel::RowResized>(this));
    category.rows.RemoveRest();
    category.nothing->SetVisible(category.rows.Shown().empty());
}

void ConsoleValdrunInfoFormationPanel::Clear()
{
    for (const Category* const category : {&incoming, &outgoing})
        for (const Ref<FormationDescription>& row : category->rows.Shown())
            row->Clear();
}

void ConsoleValdrunInfoFormationPanel::RowResized()
{
    // The height has to be new before OnResized is called, as the page may read it there.
    Layout(width);
    OnResized();
}

void ConsoleValdrunInfoFormationPanel::Layout(std::int32_t newWidth)
{
    width = newWidth;
    height = TitleHeight;
    for (const Category* const category : {&incoming, &outgoing}) {
        category->title->SetPosition({Side, height});
        height += headHeight;
        std::vector<Part> parts;
        for (const Ref<FormationDescription>& row : category->rows.Shown()) {
            row->SetScale(rowScale);
            // The row works in its own unscaled units, so the width is divided by the scale and
            // the height multiplied. On a page of 1282 a column has 626 and the row gets 417; a
            // box 80 high takes up 120.
            row->Layout(std::int32_t(ColumnWidth(width) / rowScale));
            parts.push_back({row, row->BoxHeight() * rowScale});
        }
        if (parts.empty()) {
            category->nothing->SetTextAreaWidth(float(width));
            category->nothing->SetY(height);
            height += category->nothing->TextHeight() + gap;
        } else
            height = PlaceInColumns(parts, width, height) + gap;
    }
    // Both branches end with a gap, and the one after the last category is not part of the
    // section.
    height -= gap;
}

}
