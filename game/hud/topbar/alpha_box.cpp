/*
 * Draws a banner with a centred text, a button below it and a flair at each side. The constructor
 * only makes the parts, so Layout has to be called before they stand in their places. The button
 * opens the alpha dialog, and a click on the background takes the banner off its parent if ADMIN()
 * is true.
 */
#include "game/hud/topbar/alpha_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float sidePadding = 4, padding = 10;

}

AlphaBox::AlphaBox(OstvarsGameController& controller)
    : controller(controller),
      background(engine::AddPanel(*this, "ContainerBox1Transparent")),
      text(engine::AddLabel(*this, "Quellane Alpha Test", "Zhavarr22", {.align = "center", .outlined = true})),
      button(
          engine::AddButton(*this, "Button_SimpleBlue", game::Text("ALPHABOX_SEE_ALPHA_TEXT"_sym, "See Alpha Tools"))),
      leftFlair(engine::AddGraphic(*this, "BorderFlair_3")),
      rightFlair(engine::AddGraphic(*this, "BorderFlair_3"))
{
    rightFlair->SetScaleX(-1);
    background->Events().MouseClick.Add(Bind<&AlphaBox::Clicked>(this));
    button->OnClick = Bind<&AlphaBox::ShowTools>(this);
}

void AlphaBox::Clicked()
{
    if (GameSettings::Instance().ADMIN())
        RemoveFromParent();
}

void AlphaBox::ShowTools()
{
    GameDialogs::Instance().ShowAlphaDialog(&controller, controller.GetGame());
}

void AlphaBox::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    text->SetTextAreaWidth(float(width) - 2 * sidePadding);
    text->SetPosition({sidePadding, 2 * padding});
    // The button stands below the text's measured height, so the text's width has to be set first.
    // A button 200 wide in a banner of 480 gets x 140.
    button->SetPosition({(float(width) - button->Background().Width()) / 2, text->Y() + text->TextHeight() + padding});
    leftFlair->SetPosition({-3, float(height - 50)});
    // The scale of -1 mirrors this flair, so it extends to the left from its position.
    rightFlair->SetPosition({float(width + 3), float(height - 50)});
}

}
