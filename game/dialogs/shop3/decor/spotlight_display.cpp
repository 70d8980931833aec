/*
 * Puts a half-transparent play button and a caption into a box and leads from a click to the
 * browser. Init stores the link of a hero, the mouse handlers change only the button's alpha, and
 * a click asks the player first. Nothing opens until that question is answered with yes.
 */
#include "game/dialogs/shop3/decor/spotlight_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/scaling_text.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float restingAlpha = 0.7f;

}

SpotlightDisplay::SpotlightDisplay()
    : playButton(engine::AddGraphic(MouseContent(), "Stream_PlayButton_Large")),
      text(New<engine::ScalingText>())
{
    Content().addChild(text);
    text->SetText(game::Text("event_tab_spotlight"_sym, "Spotlight"), "Verdana12", "center");
    playButton->SetAlpha(restingAlpha);
    // The handlers hang on the button alone, so pointing at the rest of the box doesn't light it
    // up.
    playButton->Events().MouseEnter.Add(Bind<&SpotlightDisplay::PointedAt>(this));
    playButton->Events().MouseExit.Add(Bind<&SpotlightDisplay::PointedAway>(this));
    playButton->Events().MouseClick.Add(Bind<&SpotlightDisplay::AskToOpen>(this));
}

void SpotlightDisplay::Init(const HeroDef& hero)
{
    address = hero.SpotlightURL;
}

void SpotlightDisplay::PointedAt()
{
    playButton->SetAlpha(1);
}

void SpotlightDisplay::PointedAway()
{
    playButton->SetAlpha(restingAlpha);
}

void SpotlightDisplay::AskToOpen()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("event_tab_spotlight_open_link"_sym,
            "This will open a new tab in your browser to play the spotlight video."),
        game::Text("OK_TEXT"_sym, "OK"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        Bind(this,
            [this](bool ok) {
                // The link is read when the player answers, not when he clicks, so an Init in
                // between would change what opens.
                if (ok)
                    Game::Instance().OpenURL(address);
            }),
        {.overLayer = true});
}

void SpotlightDisplay::Layout(float width, float height, float scale)
{
    const float margin = 8 * scale;
    Box::Layout(width, height, scale);
    playButton->SetScale(0.5f * scale); // above the text
    // Lifted by one margin to leave room for the caption: in a box 100 high at scale 1 the
    // button's middle is at 42.
    playButton->SetPosition({width / 2, height / 2 - margin}); // of its middle
    text->LayoutSize(width - 2 * margin, height - 2 * margin, "center");
    // Measured from the bottom, and so only after LayoutSize has settled the text's height. In
    // that box a text 12 high starts at 80.
    text->SetPosition({margin, height - text->TextHeight() - margin});
}

}
