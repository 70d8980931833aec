#include "game/dialogs/event/event_year_choice_panel.h"

#include "engine/ui/kit.h"
#include "game/dialogs/event/event_year_choice_option.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

#include <ranges>

namespace game
{

namespace
{

constexpr float bannerWidth = 348, featuredBannerX = 20, earlierBannerX = 384, bannerY = -70, captionY = bannerY + 4;
constexpr float featuredX = 54, earlierX = 372, top = 10, bottom = top + EventYearChoiceOption::FeaturedSize.y;
constexpr float gap = 30; // between earlier years, whose heroes are higher than their frames

}

EventYearChoicePanel::EventYearChoicePanel()
{
    const auto addBanner = [&](std::string_view graphic, float x, std::string_view caption) {
        engine::AddGraphic(*this, graphic, {x, bannerY});
        engine::AddLabel(*this, caption, "Zhavarr24",
            {.at = {x, captionY}, .width = bannerWidth, .align = "center", .outlined = true});
    };
    addBanner("Event_GoldValdrunBanner", featuredBannerX,
        game::Text("EVENTYEARCHOICEPANEL_FEATURED_VALDRUN_TEXT"_sym, "Featured Valdrun"));
    addBanner("Event_BlueValdrunBanner", earlierBannerX,
        game::Text("EVENTYEARCHOICEPANEL_OTHER_VALDRUNS_TEXT"_sym, "Other Valdruns"));
}

void EventYearChoicePanel::Show()
{
    for (const Ref<EventYearChoiceOption>& option : options)
        option->RemoveFromParent();
    options.clear();
    const auto count = std::int32_t(Event().Years.size());
    for (std::int32_t year = 0; year < count; ++year) {
        using Kind = EventYearChoiceOption::Kind;
        const auto option
            = New<EventYearChoiceOption>(year == count - 1 ? Kind::Featured : Kind::Earlier, Event(), year);
        option->OnChosen = Bind<&EventYearChoicePanel::Chosen>(this);
        options.push_back(option);
    }
    for (const Ref<EventYearChoiceOption>& option : options | std::views::reverse)
        addChild(option); // heads are higher than their frames
}

// The first year stands at the bottom.
void EventYearChoicePanel::Layout(std::int32_t, std::int32_t)
{
    const float earlierCount = float(options.size()) - 1, height = EventYearChoiceOption::EarlierSize.y;
    const float step = std::min(height + gap, (bottom - top - height) / std::max(earlierCount - 1, 1.f));
    float y = bottom - height;
    for (const Ref<EventYearChoiceOption>& option : options) {
        option->SetPosition({earlierX, y});
        y -= step;
    }
    options.back()->SetPosition({featuredX, top});
}

}
