/*
 * Points the player to the season's blog with a picture and a text. Init picks the graphic and the
 * link and hides the display if either is lacking; Layout fits the parts to the given size. With a
 * mouse, hovering switches a light on and off, and a click asks before it opens the link. On
 * consoles the picture is a QR code and no pointer events are wired.
 */
#include "game/dialogs/seasons/season_check_blog_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/defs/progress/season_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_note.h"
#include "game/game_text.h"

namespace game
{

SeasonCheckBlogDisplay::SeasonCheckBlogDisplay()
    : ground(AddSeasonNote(*this)),
      picture(engine::AddIcon(*this, "", {})),
      text(engine::AddLabel(*this,
          engine::IsConsole()
              ? game::Text("check_out_seasons_blog_qr_code"_sym,
                    "Scan the QR code to check out the Season blog for details on Valdrun changes, quest tips, and top "
                    "rewards!")
              : game::Text("check_out_seasons_blog"_sym,
                    "Click here to check out the Season blog for details on Valdrun changes, quest tips, "
                    "and top rewards!"),
          "Verdana13", {.align = "center", .color = SeasonColors::Pale}))
{
    // The picture covers part of the ground, which has the handlers. Taking no mouse input itself,
    // it lets hover and click work there too.
    picture->SetMouseEnabled(false);
    picture->SetMouseChildren(false);
    // Created after the other parts, so that it lies over them.
    light = AddSeasonLight(*this);
    if (engine::IsConsole())
        return;
    ground->Events().MouseClick.Add(Bind<&SeasonCheckBlogDisplay::Clicked>(this));
    ground->Events().MouseEnter.Add(Bind<&SeasonCheckBlogDisplay::Entered>(this));
    ground->Events().MouseExit.Add(Bind<&SeasonCheckBlogDisplay::Left>(this));
}

void SeasonCheckBlogDisplay::Init(const SeasonDef* season)
{
    // Without a season the graphic is 0, which hides the display below.
    const std::int32_t graphic = !season ? 0
        : engine::IsConsole()            ? season->BlogQRCodeGraphicID
                                         : season->BlogGraphicID;
    link = season ? season->BlogLink : "";
    // The link is required on consoles too, although only the code is shown there.
    SetVisible(graphic > 0 && !link.empty());
    picture->SetGraphicByID(graphic);
}

void SeasonCheckBlogDisplay::Layout(float width, float height)
{
    constexpr float edge = 12;
    ground->SetWidth(width);
    ground->SetHeight(height);
    light->SetWidth(width);
    light->SetHeight(height);
    text->SetTextAreaWidth(width - 2 * edge);
    // The height is read after the width is set, since the width decides how the text wraps.
    text->SetPosition({edge, height - edge - text->TextHeight()});
    // The picture gets what the text leaves. At a height of 200 with text 40 high, the text starts
    // at 148 and the picture is given 148 - 24 = 124, so it ends 12 above the text.
    picture->SetSize(width - 2 * edge, text->Y() - 2 * edge, 2);
    picture->SetPosition({edge, edge});
}

void SeasonCheckBlogDisplay::Clicked()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("season_blog_open_in_browser"_sym, "The Season blog will open a new browser tab"),
        game::Text("OK_TEXT"_sym, "Ok"), game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, [this](bool open) {
            // Uses the link as it is when the answer comes; Init may have changed or emptied it
            // while the question was open.
            if (open && !link.empty())
                Game::Instance().OpenURL(link);
        }));
}

void SeasonCheckBlogDisplay::Entered()
{
    light->SetVisible(true);
}

void SeasonCheckBlogDisplay::Left()
{
    light->SetVisible(false);
}

}
