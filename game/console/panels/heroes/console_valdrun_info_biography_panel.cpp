/*
 * Shows a hero's backstory below the section title. Init replaces the text and Layout wraps it to
 * the page, so Layout has to follow Init for the height to be right.
 */
#include "game/console/panels/heroes/console_valdrun_info_biography_panel.h"

#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"

namespace game
{

ConsoleValdrunInfoBiographyPanel::ConsoleValdrunInfoBiographyPanel()
    : ConsoleValdrunInfoPanel(game::Text("BIOGRAPHY_TEXT"_sym, "Biography")),
      story(engine::AddLabel(*this, "", "Verdana18", {.at = {Side, TitleHeight}}))
{
}

void ConsoleValdrunInfoBiographyPanel::Init(OstvarsGameController&, Hero& hero)
{
    engine::ChangeText(*story, hero.Def().CharacterDetails.Backstory);
}

void ConsoleValdrunInfoBiographyPanel::Layout(std::int32_t width)
{
    story->SetTextAreaWidth(float(width) - 2 * Side);
    // Read after the width is set, which decides the line breaks: a text 200 high gives 55 + 200 +
    // 20 = 275.
    height = TitleHeight + story->TextHeight() + 2 * Side;
}

}
