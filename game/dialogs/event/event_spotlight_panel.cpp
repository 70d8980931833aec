/*
 * Shows the picture of a year's film with the hero's name and a play button over it, and opens the
 * film in the browser once the player has agreed. Show starts a load when the year has changed,
 * and a load that succeeds ends in PictureArrived, by the web callback or by GraphicArrived. Until
 * then the overlay is hidden, and its visibility also tells Layout whether there is a picture to
 * measure. Clicks on the picture and on the button both go to AskToOpen, whose message box hands
 * the answer to OpenFilm.
 */
#include "game/dialogs/event/event_spotlight_panel.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_web_graphic.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr float restingAlpha = 0.7f, nameMargin = 10;
// The name is fitted into mostName and centred in that width, so PlacePicture must place it by
// mostName.x and not by the width of its words.
constexpr Vector2 mostName{240, 100}, shadowOffset{3, 3};

}

EventSpotlightPanel::EventSpotlightPanel() : overlay(New<engine::Drawable>())
{
    addChild(overlay);
    nameBox = engine::AddPanel(*overlay, "SliderBarBackground");
    nameBox->SetTint(Color::Black);
    nameBox->SetAlpha(0.7f);
    // The box, and the shadow below, take no mouse input, so they don't catch clicks meant for the
    // button or the picture.
    nameBox->SetMouseEnabled(false);
    name = engine::AddLabel(*overlay, "", "Zhavarr48");
    playShadow = engine::AddGraphic(*overlay, "Stream_PlayButton_Large");
    playShadow->SetTint(Color::Black);
    playShadow->SetMouseEnabled(false);
    playButton = engine::AddGraphic(*overlay, "Stream_PlayButton_Large");
    engine::DrawableEventDispatcher& events = playButton->Events();
    events.MouseClick.Add(Bind<&EventSpotlightPanel::AskToOpen>(this));
    events.MouseEnter.Add(Bind<&EventSpotlightPanel::PointerEntered>(this));
    events.MouseExit.Add(Bind<&EventSpotlightPanel::PointerLeft>(this));
    // Gives the button its resting alpha from the start, as if the pointer had just left it.
    PointerLeft();
}

std::string EventSpotlightPanel::Description(const SpecialEventYearData& year)
{
    return game::Text("event_tab_spotlight_description"_sym,
        "Watch the spotlight to learn about the latest addition to the Valdrun roster: $hero_name",
        {{"$hero_name", year.Heroes.empty() ? std::string() : year.Heroes.front()->Name()}});
}

// --- The picture

void EventSpotlightPanel::Show()
{
    // The new year is stored and compared with the last one in one step. Showing the same year
    // again keeps the picture that is there or on its way; the first call always goes on, as
    // loaded is still null.
    if (std::exchange(loaded, &Year()) == &Year())
        return;
    const std::string heroName = Year().Heroes.empty() ? "" : base::ToUpper(Year().Heroes.front()->Name());
    name->SetText(heroName, mostName.x, mostName.y, {"Zhavarr48", "Zhavarr36", "Zhavarr26"}, "center");
    const bool showsName = Year().SpotlightData.ShowHeroName && !heroName.empty();
    name->SetVisible(showsName);
    nameBox->SetVisible(showsName);
    // This must come before LoadPicture: a graphic that is ready at once shows the overlay during
    // that call, and hiding it afterwards would undo that.
    overlay->SetVisible(false);
    LoadPicture();
}

void EventSpotlightPanel::LoadPicture()
{
    if (picture)
        picture->RemoveFromParent();
    const SpecialEventSpotlightData& data = Year().SpotlightData;
    const auto made = New<engine::DrawableWebGraphic>();
    picture = made;
    // Index 0 puts the new picture behind the overlay, which has been a child since the
    // constructor.
    addChildAt(picture, 0);
    picture->Events().MouseClick.Add(Bind<&EventSpotlightPanel::AskToOpen>(this));
    if (!data.GraphicURL.empty()) {
        // An answer may come after another year has been shown. By then picture points to a newer
        // object, so the comparison drops the late answer.
        made->LoadFromURL(data.GraphicURL, Bind(made.Get(), [this, made = made.Get()](bool isThere) {
            if (picture == made)
                PictureArrived(isThere);
        }));
    } else if (data.GraphicID > 0) {
        picture->OnGraphicLoaded.Add(Bind<&EventSpotlightPanel::GraphicArrived>(this));
        picture->LoadFromGraphicID(data.GraphicID);
        // Covers a graphic that is already loaded when the call returns. If the callback has run
        // as well, the overlay is merely shown and placed a second time.
        if (picture->Loaded())
            GraphicArrived();
    } else {
        base::Log::Info(
            base::Concat("Year ", Year().Year, " of event ", Event().EventID, " has a film, but no picture"));
    }
}

void EventSpotlightPanel::PictureArrived(bool isThere)
{
    // After a failed load the overlay stays hidden, and with it the name and the play button.
    overlay->SetVisible(isThere);
    if (isThere)
        PlacePicture();
}

void EventSpotlightPanel::Layout(std::int32_t width, std::int32_t height)
{
    // The size is kept even while nothing can be placed, because PictureArrived needs it later.
    size = {float(width), float(height)};
    if (overlay->Visible())
        PlacePicture();
}

void EventSpotlightPanel::PlacePicture()
{
    // Width and Height include the scale, so it goes back to 1 before measuring; otherwise a
    // second layout would reckon from the already scaled size.
    picture->SetScale(1);
    picture->SetScale(engine::Utils::FindScaleToFit(picture->Width(), picture->Height(), size.x, size.y));
    // The scaled picture is centred in the panel: one of 600 by 400 in a panel of 800 by 400 gets
    // the area {100, 0, 600, 400}.
    const Rect area{
        (size.x - picture->Width()) / 2, (size.y - picture->Height()) / 2, picture->Width(), picture->Height()};
    picture->SetPosition(
        area.Position() - picture->GetScaledBounds().Position()); // some pictures are drawn round their middle
    playButton->SetPosition(area.Position() + Vector2{area.width, area.height} / 2);
    playShadow->SetPosition(playButton->Position() + shadowOffset);
    const Vector2 words{name->TextWidth(), name->TextHeight()};
    // The name's middle is a quarter of the way across the picture and three quarters down. For
    // the area {100, 0, 600, 400} that is {250, 300}; words of 180 by 30 then put the name at
    // {130, 285} and a box of 200 by 40 at {150, 280}.
    const Vector2 middle = area.Position() + Vector2{area.width / 4, area.height * 0.75f};
    name->SetPosition(middle - Vector2{mostName.x, words.y} / 2);
    nameBox->SetPosition(middle - words / 2 - Vector2{nameMargin, nameMargin / 2});
    nameBox->SetWidth(words.x + 2 * nameMargin);
    nameBox->SetHeight(words.y + nameMargin);
}

void EventSpotlightPanel::PointerEntered()
{
    playButton->SetAlpha(1);
}

void EventSpotlightPanel::PointerLeft()
{
    playButton->SetAlpha(restingAlpha);
}

// --- The film

void EventSpotlightPanel::AskToOpen()
{
    // Without an address for the film a click does nothing, and before the first Show there is no
    // year to ask about.
    if (loaded && !loaded->SpotlightData.URL.empty())
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("event_tab_spotlight_open_link"_sym,
                "This will open a new tab in your browser to play the spotlight video."),
            game::Text("OK_TEXT"_sym, "OK"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
            Bind<&EventSpotlightPanel::OpenFilm>(this), {.overLayer = true});
}

void EventSpotlightPanel::OpenFilm(bool ok)
{
    // Cancel ends here, so neither the browser nor the report to the server is reached.
    if (!ok)
        return;
    Game::Instance().OpenURL(Year().SpotlightData.URL);
    Json report;
    report.Set("action"_sym, "spotlight_video_opened");
    report.Set("event_id"_sym, Event().EventID);
    report.Set("event_instance"_sym, Event().EventInstance);
    ServerRequests::Instance().RecordEvent(report);
}

}
