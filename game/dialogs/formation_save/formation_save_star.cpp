/*
 * Draws a square button with a numbered star, or a cross for 0, and shows its state by colour.
 */
#include "game/dialogs/formation_save/formation_save_star.h"

#include "base/text.h"
#include "engine/ui/kit.h"

namespace game
{

FormationSaveStar::FormationSaveStar(std::int32_t number) : DrawableButton("Button_SimpleBlue"), number(number)
{
    MatchTextSize = false;
    SetDimensions(Size, Size);
    SetMinimumClickRegionSize(Size);
    SetIcon(number > 0 ? "WeeklyChallenge_Star" : "CloseX", 4);
    if (number > 0)
        engine::AddLabel(*this, base::Concat(number), "Zhavarr14",
            {.at = {0, 7}, .width = Size, .align = "center", .outlined = true});
    SwitchState(StarState::Empty);
}

void FormationSaveStar::SwitchState(StarState to)
{
    state = to;
    // Empty and Occupied share the blue background and differ only in the grey icon. The cross is
    // never grey, whatever the state.
    Icon()->SetGreyscale(number > 0 && state == StarState::Empty);
    SetBackgroundGraphic(state == StarState::Selected ? "Button_SimpleGreen" : "Button_SimpleBlue");
}

}
