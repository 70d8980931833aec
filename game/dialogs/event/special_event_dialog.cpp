/*
 * Runs the dialog of an event: tabs at the side open its pages, and a holder shows the panel of
 * the current one. The rest follows from event, yearIndex and page: Open stores the page, then
 * rebuilds tabs, description and panel from all three, so a change of event or year has to come
 * before it. Choosing a year leads to its summary, or to the locked panel while the year isn't
 * unlocked. The server's answer opens the page again to decide between the two anew.
 */
#include "game/dialogs/event/special_event_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/event/event_description_box.h"
#include "game/dialogs/event/event_dialog_top_bar.h"
#include "game/dialogs/event/event_spotlight_panel.h"
#include "game/dialogs/event/event_summary_panel.h"
#include "game/dialogs/event/event_tab.h"
#include "game/dialogs/event/event_valdrun_panel.h"
#include "game/dialogs/event/event_year_choice_panel.h"
#include "game/dialogs/event/event_year_locked_panel.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/panel_holder.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 810, height = 490;
constexpr std::int32_t aboveMiddle = 120; // the bar and the title on it
constexpr float side = 18, top = 17, innerWidth = width - 2 * side, descriptionHeight = 85, filmDescriptionHeight = 42;
// The description ends at 17 + 85 = 102 and the panels start below it at 116. The film starts at
// 17 and ends at 409, above its own description at 490 - 17 - 42 = 431.
constexpr float panelY = 116, panelHeight = 339, filmHeight = 392;
constexpr float firstTabY = 83, tabStep = 83, tabHeight = 80;
constexpr float barGap = 10;

// The frame's felt darkens downwards.
Color FrameColourAt(float y)
{
    // Up to 16 from either end the colour stays the same; in between y = 83 gives (83 - 16) / 458,
    // about 0.15 of the way.
    constexpr float corner = 16;
    return Lerp(
        Color::FromHex(0x5b4272), Color::FromHex(0x3a2a52), std::clamp((y - corner) / (height - 2 * corner), 0.f, 1.f));
}

}

SpecialEventDialog::SpecialEventDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      tabsBehind(New<engine::Drawable>()),
      topBar(New<EventDialogTopBar>()),
      description(New<EventDescriptionBox>(Vector2{innerWidth, descriptionHeight})),
      filmDescription(New<EventDescriptionBox>(Vector2{innerWidth, filmDescriptionHeight})),
      holder(New<PanelHolder>()),
      years(New<EventYearChoicePanel>()),
      summary(New<EventSummaryPanel>()),
      locked(New<EventYearLockedPanel>()),
      valdrun(New<EventValdrunPanel>()),
      spotlight(New<EventSpotlightPanel>())
{
    DialogWidth = width;
    DialogHeight = height - aboveMiddle;
    addChild(topBar);
    topBar->SetPosition({0, -EventDialogTopBar::FixedSize.y - barGap});
    topBar->OnClose = Bind<&SpecialEventDialog::Close>(this);
    // Added before the background, so that the tabs in it lie behind the frame.
    addChild(tabsBehind);
    background = engine::AddPanel(*this, "BGThick", {0, 0, width, height});
    const auto ornaments = New<FlairContainer>();
    ornaments->Init();
    ornaments->SetPositions(*background);
    ornaments->TopLeft().SetVisible(false);
    ornaments->TopRight().SetVisible(false);
    addChild(ornaments);
    for (std::size_t i = 0; i < pageCount; ++i) {
        tabs[i] = New<EventTab>();
        // i is captured by value, as the loop is over when a tab is clicked.
        tabs[i]->OnClick = Bind(this, [this, i] { Open(Page(i)); });
    }
    addChild(description);
    description->SetPosition({side, top});
    addChild(filmDescription);
    filmDescription->SetPosition({side, height - top - filmDescriptionHeight});
    addChild(holder);
    years->OnChosen = Bind<&SpecialEventDialog::YearChosen>(this);
    locked->OnAnswered = Bind<&SpecialEventDialog::YearAnswered>(this);
    SetButtonAction(engine::GamepadButton::X, Bind<&EventDialogTopBar::ShowFAQ>(topBar));
}

void SpecialEventDialog::Show(SpecialEventHandler& shown)
{
    // Another event starts at its last year and the choice of years; the same one opens where the
    // player left it. The exchange comes first because HasPage and Open read event.
    if (std::exchange(event, &shown) != &shown) {
        yearIndex = std::int32_t(shown.Years.size()) - 1;
        page = Page::Years;
    }
    topBar->Init(shown);
    // An event with one year has no Years page, so it falls through to the Summary of index 0.
    Open(HasPage(page) ? page : HasYears() ? Page::Years : Page::Summary);
    ShowDialog();
}

void SpecialEventDialog::FinishHide()
{
    topBar->Close();
    holder->Close();
    Dialog::FinishHide();
}

void SpecialEventDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    topBar->Update(elapsed);
    holder->Update(elapsed);
    if (!event->Active)
        Hide();
}

// --- Pages

SpecialEventYearData& SpecialEventDialog::Year() const
{
    return *event->Years.at(std::size_t(yearIndex));
}

bool SpecialEventDialog::HasYears() const
{
    return event->Years.size() > 1;
}

bool SpecialEventDialog::HasPage(Page asked) const
{
    return asked == Page::Years    ? HasYears()
        : asked == Page::Valdrun   ? !Year().Heroes.empty()
        : asked == Page::Spotlight ? !Year().SpotlightData.URL.empty()
                                   : true;
}

void SpecialEventDialog::YearChosen(std::int32_t index)
{
    // Set before Open, which looks up whether this year is unlocked.
    yearIndex = index;
    Open(Page::Summary);
}

void SpecialEventDialog::YearAnswered()
{
    // Open reads Unlocked again: the summary replaces the locked panel if the year was opened, and
    // otherwise the locked panel is shown once more.
    if (Active() && page == Page::Summary) // the player hasn't gone elsewhere meanwhile
        Open(page);
}

void SpecialEventDialog::Open(Page opened)
{
    page = opened;
    ShowTabs();
    Describe();
    if (page == Page::Years)
        ShowPanel(*years);
    else if (page == Page::Valdrun)
        ShowPanel(*valdrun);
    else if (page == Page::Spotlight)
        ShowPanel(*spotlight);
    else if (Year().Unlocked)
        ShowPanel(*summary);
    else
        ShowPanel(*locked);
}

void SpecialEventDialog::ShowPanel(EventYearPanel& panel)
{
    const bool isFilm = page == Page::Spotlight;
    // A year takes effect at a panel's next Show, so it is set before the holder shows the panel.
    panel.SetYear(*event, yearIndex);
    holder->SetPosition({side, isFilm ? top : panelY});
    holder->Layout(std::int32_t(innerWidth), std::int32_t(isFilm ? filmHeight : panelHeight));
    holder->Show(panel);
}

// While the year is being chosen there is nothing else to open.
void SpecialEventDialog::ShowTabs()
{
    const auto picture = [this](std::size_t i) {
        const std::vector<std::int32_t>& graphics = Year().TabGraphics;
        // A list too short for this tab gives graphic 1 instead of a read past its end.
        return i < graphics.size() ? graphics[i] : 1;
    };
    const std::string summaryTitle = game::Text("SUMMARY_TEXT"_sym, "Summary");
    // Indexed by the values of Page, so the order here has to match them. With several years,
    // index 2 names the second tab Year 3; with one year the first tab is left out and the second
    // is called Summary instead.
    const std::pair<std::int32_t, std::string> looks[pageCount]{{event->SummaryTabGraphic, summaryTitle},
        {picture(0),
            HasYears() ? base::Concat(game::Text("CONSOLEEVENTSELECTORITEM_YEAR_TEXT"_sym, "Year"), " ", yearIndex + 1)
                       : summaryTitle},
        {picture(1), game::Text("VALDRUN_TEXT"_sym, "Valdrun")},
        {picture(2), game::Text("event_tab_spotlight"_sym, "Spotlight")}};
    // Tabs that stay hidden are measured too, so the room for titles doesn't depend on which are
    // shown.
    float longestTitle = 0;
    for (std::size_t i = 0; i < pageCount; ++i) {
        tabs[i]->Init(looks[i].first, event->TabGlowGraphicID, looks[i].second);
        longestTitle = std::max(longestTitle, tabs[i]->TitleWidth());
    }
    float y = firstTabY;
    for (std::size_t i = 0; i < pageCount; ++i) {
        const Ref<EventTab>& tab = tabs[i];
        tab->RemoveFromParent();
        // A skipped tab doesn't move y on, so the others close up: with one year that has a film
        // but no hero, Summary stands at 83 and Spotlight at 166.
        if (!HasPage(Page(i)) || (page == Page::Years && Page(i) != page))
            continue;
        const bool isChosen = Page(i) == page;
        tab->SetRoom(longestTitle);
        tab->SetGround(FrameColourAt(y), FrameColourAt(y + tabHeight));
        tab->SetActive(isChosen);
        tab->SetPosition({1, y});
        // The chosen tab goes directly beneath the description and so above the background, which
        // joins it to the page; the others stay behind the frame.
        if (isChosen)
            addChildAt(tab, getChildIndex(description));
        else
            tabsBehind->addChild(tab);
        y += tabStep;
    }
}

void SpecialEventDialog::Describe()
{
    description->SetVisible(page == Page::Summary || page == Page::Valdrun);
    filmDescription->SetVisible(page == Page::Spotlight);
    // Taking the first hero below needs a year that has one. This holds because the Valdrun page
    // is reached through Show or through its tab, and both ask HasPage first.
    if (page == Page::Summary)
        description->Init(event->Description, game::Text("event_description"_sym, "EVENT DESCRIPTION"));
    else if (page == Page::Valdrun)
        description->Init(Year().Heroes.front()->CharacterDetails.Backstory,
            game::Text("valdrun_biography"_sym, "VALDRUN BIOGRAPHY"));
    else if (page == Page::Spotlight)
        filmDescription->Init(
            EventSpotlightPanel::Description(Year()), game::Text("spotlight_description"_sym, "SPOTLIGHT DESCRIPTION"));
}

}
