/*
 * Holds what the pages about one year have in common: the event and the index that SetYear stores,
 * and the lookups built on them. Until SetYear has run the event is null, so Event, Year and
 * OwnHero may not be called before it. The two free functions make a progress bar and fill it for
 * a year, without needing a page.
 */
#include "game/dialogs/event/event_year_panel.h"

#include "base/text.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

void EventYearPanel::SetYear(SpecialEventHandler& to, std::int32_t index)
{
    event = &to;
    yearIndex = index;
}

SpecialEventYearData& EventYearPanel::Year() const
{
    // at throws on an index outside the list, and on a negative one too, which the cast makes
    // huge.
    return *event->Years.at(std::size_t(yearIndex));
}

std::string EventYearPanel::Describe(const HeroDef& hero)
{
    const CharacterSheetDetails& sheet = hero.CharacterDetails;
    return base::Concat(sheet.Race, " ", sheet.Class, "\n", hero.SwapString());
}

Hero* EventYearPanel::OwnHero() const
{
    return Year().Heroes.empty() ? nullptr : UserData::Instance().HeroHandler().GetHeroByID(Year().Heroes.front()->ID);
}

Ref<engine::ProgressBar> AddEventProgress(engine::Drawable& to, const Rect& area)
{
    constexpr std::int32_t rim = 5;
    const auto bar = New<engine::ProgressBar>("UI_Event_ProgressBar", "UI_Event_ProgressBar_Fill");
    to.addChild(bar);
    bar->AdjustFillDimensions(rim, rim, {}, {});
    bar->Layout(std::int32_t(area.width), std::int32_t(area.height));
    bar->SetPosition(area.Position());
    return bar;
}

void ShowEventProgress(engine::ProgressBar& bar, const SpecialEventHandler& event, std::int32_t yearIndex)
{
    // A fraction of 1: 0.456 reads as 46%.
    const float share = event.GetEventProgress(yearIndex);
    bar.UpdateBar(share, false);
    // The font follows the height of the bar's last layout, so the bar has to be laid out first.
    bar.OverrideText(base::Concat(std::int32_t(std::nearbyint(share * 100)), "% ",
                         game::Text("completion_percent_complete"_sym, "Complete")),
        bar.LastHeight() < 32 ? "Zhavarr14" : "Zhavarr18");
}

}
