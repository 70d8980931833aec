/*
 * Lays out the choice between an event's years: the last entry of Years as a large card on the
 * left, the others in a scrolling list on the right, newest first. Show rebuilds both from the
 * event given to SetYear, which has to come first. Both kinds of card come from MakeOption, which
 * sends their clicks through Chosen to the panel's own OnChosen.
 */
#include "game/dialogs/event/event_year_choice_panel.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/dialogs/event/event_year_choice_option.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr float bannerWidth = 348, featuredBannerX = 20, earlierBannerX = 384, bannerY = -70, captionY = bannerY + 4;
constexpr float featuredX = 54, earlierX = 372, top = 10, bottom = top + EventYearChoiceOption::FeaturedSize.y;
constexpr float gap = 30; // above earlier years, whose heroes are higher than their frames
// The list starts at 10 - 30 = -20 and is 332 + 20 = 352 high, so it ends level with the featured
// card.
constexpr float listTop = top - gap, listHeight = bottom - listTop;

}

EventYearChoicePanel::EventYearChoicePanel() : earlier(New<engine::ScrollWindow<std::int32_t, EventYearChoiceOption>>())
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
    earlier->DisplayItemSource = Bind(this, [this](const std::int32_t& yearIndex) { return MakeOption(yearIndex); });
    earlier->DisplayItemReturn = [](EventYearChoiceOption*) { };
    earlier->SetPosition({earlierX, listTop});
    addChild(earlier);
}

void EventYearChoicePanel::Show()
{
    // Without this a second Show would leave the former card beneath the new one.
    if (latest)
        latest->RemoveFromParent();
    const auto last = std::int32_t(Event().Years.size()) - 1;
    latest = MakeOption(last);
    latest->SetPosition({featuredX, top});
    addChildAt(latest, getChildIndex(earlier));

    constexpr Vector2 size = EventYearChoiceOption::EarlierSize;
    // Pushes a short list down to the lower edge: with two earlier years 352 - 2 * 148 + 30 = 86,
    // and the second ends at 86 + 148 + 118 = 352. With three the sum is -62, so the gap of 30
    // applies and the list scrolls.
    earlier->ScrollPane().ItemOffset.y = std::max(gap, listHeight - float(last) * (size.y + gap) + gap);
    earlier->Layout(std::int32_t(size.x), std::int32_t(listHeight), 1, {0, gap}, false);
    earlier->Clear();
    for (std::int32_t yearIndex = last - 1; yearIndex >= 0; --yearIndex)
        earlier->AddItem(yearIndex, std::int32_t(size.x), std::int32_t(size.y));
    earlier->SetScrollPercent(0, true);
}

Ref<EventYearChoiceOption> EventYearChoicePanel::MakeOption(std::int32_t yearIndex)
{
    using Kind = EventYearChoiceOption::Kind;
    const bool isLatest = yearIndex == std::int32_t(Event().Years.size()) - 1;
    const auto option = New<EventYearChoiceOption>(isLatest ? Kind::Featured : Kind::Earlier, Event(), yearIndex);
    option->OnChosen = Bind<&EventYearChoicePanel::Chosen>(this);
    return option;
}

}
