#pragma once

#include "game/dialogs/event/event_year_panel.h"

namespace game
{

// The picture of a film about a year's hero. A click opens the film in the browser.
class EventSpotlightPanel : public EventYearPanel
{
public:
    EventSpotlightPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    static std::string Description(const SpecialEventYearData& year);

private:
    void LoadPicture();
    void PictureArrived(bool isThere);
    void GraphicArrived() { PictureArrived(true); }
    void PlacePicture();
    void AskToOpen();
    void OpenFilm(bool ok);
    void PointerEntered();
    void PointerLeft();

    Ref<engine::Drawable> picture; // made anew for each year
    Ref<engine::Drawable> overlay; // all that stands on it
    Ref<engine::Drawable> playShadow;
    Ref<engine::Drawable> playButton;
    Ref<engine::Drawable> nameBox;
    Ref<engine::Drawable> name;
    Vector2 size;
    const SpecialEventYearData* loaded = nullptr;
};

}
