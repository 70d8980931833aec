#pragma once

#include "base/subscriptions.h"
#include "game/dialogs/event/event_year_panel.h"

namespace game
{

class EventContentDisplay;

// The tasks and collectibles of a year, and how many of them the player has.
class EventSummaryPanel : public EventYearPanel
{
public:
    EventSummaryPanel();
    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;

protected:
    virtual void ShowHero(HeroDef& shown); // beside his items
    void PlaceFrame(std::int32_t width, std::int32_t height);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<EventContentDisplay> adventures;
    Ref<EventContentDisplay> achievements;
    Ref<EventContentDisplay> hero;
    Ref<engine::ProgressBar> progress;

private:
    void Fill();
    void FillHero();
    void AchievementUnlocked();

    Vector2 size;
    base::Subscriptions listenWhileShown;
};

}
