/*
 * Puts the scores and the card of the player's own hero beside the rows of what is new with the
 * year's hero. Show fills the parts and Layout places them in fixed columns from left to right,
 * with the rest of the width going to the rows.
 */
#include "game/dialogs/event/event_valdrun_panel.h"

#include "game/battle/heroes/hero.h"
#include "game/dialogs/event/event_hero_features.h"
#include "game/dialogs/event/large_hero_display_box.h"
#include "game/dialogs/hero/hero_info_stats_display.h"

namespace game
{

namespace
{

constexpr float gap = 10, rowHeight = 115, firstRowY = -5, scoresWidth = 60;
constexpr float cardX = scoresWidth + gap, rowsX = cardX + LargeHeroDisplayBox::FixedSize.x + gap;

}

EventValdrunPanel::EventValdrunPanel()
    : scores(New<HeroInfoStatsDisplay>()),
      card(New<LargeHeroDisplayBox>()),
      features(New<EventHeroFeatures>())
{
    addChild(scores);
    addChild(card);
    addChild(features);
}

void EventValdrunPanel::Show()
{
    Hero* const hero = OwnHero();
    // A player without this hero sees neither scores nor card, and both are left without a new
    // Init. The features need only the year, so they are filled in either case.
    scores->SetVisible(hero);
    card->SetVisible(hero);
    if (hero) {
        scores->Init(*hero, true);
        card->Init(*hero);
    }
    features->Init(Year());
}

void EventValdrunPanel::Layout(std::int32_t width, std::int32_t)
{
    scores->Layout(std::int32_t(LargeHeroDisplayBox::FixedSize.y));
    card->SetPosition({cardX, 0});
    // The rows keep this place even when the scores and the card are hidden, so their columns then
    // stay blank.
    features->SetPosition({rowsX, firstRowY});
    features->Layout(float(width) - rowsX, rowHeight);
}

}
