/*
 * Shows a hero's facts in a box at the top and the backstory in a scrolling frame below. Layout
 * divides the height between them, Show fills both from the sheet's present hero, and the stick
 * scrolls the story.
 */
#include "game/dialogs/hero/console/valdrun_info_biography_panel.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/hero/hero_info_name_box.h"
#include "game/dialogs/hero/hero_sheet_dialog.h"
#include "game/dialogs/widgets/scrolling_text_box.h"

namespace game
{

namespace
{

constexpr float factsScale = 1.25f, gap = 12;
constexpr std::int32_t edge = 24;

}

ValdrunInfoBiographyPanel::ValdrunInfoBiographyPanel(const HeroSheetDialog& sheet)
    : sheet(sheet),
      facts(New<HeroInfoNameBox>()),
      frame(engine::AddPanel(*this, "ContainerBox1")),
      backstory(New<ScrollingTextBox>())
{
    facts->SetScale(factsScale);
    addChild(facts);
    addChild(backstory);
}

void ValdrunInfoBiographyPanel::Show()
{
    // The sheet must have a hero by now; it is used without a check.
    facts->Init(sheet.Controller(), *sheet.GetHero());
    backstory->Init(sheet.GetHero()->Def().CharacterDetails.Backstory, std::int32_t(backstory->Width()),
        std::int32_t(backstory->Height()), "Verdana24");
}

void ValdrunInfoBiographyPanel::Layout(std::int32_t width, std::int32_t height)
{
    // The box is drawn 1.25 times as large, so for a width of 1000 it is laid out at 800.
    facts->Layout(std::int32_t(float(width) / factsScale));
    const float top = HeroInfoNameBox::FixedHeight * factsScale + gap;
    frame->SetY(top);
    frame->SetWidth(float(width));
    frame->SetHeight(float(height) - top);
    backstory->SetPosition({float(edge), top + float(edge)});
    // Leaves an edge of 24 inside the frame on all four sides.
    backstory->Layout(width - 2 * edge, height - std::int32_t(top) - 2 * edge);
}

bool ValdrunInfoBiographyPanel::OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (mode == engine::GamepadAxisMode::Sustain)
        backstory->ScrollByGamepad(stick);
    // Stick input counts as handled even when nothing scrolls.
    return true;
}

}
