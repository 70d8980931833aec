/*
 * Presents the hero of an event year: scores, card and new features in a row, his story below.
 * Show fills the parts for the year set before, and Layout divides the height, giving the story
 * its fixed size and the row what is left. Scores, card and story need the player's own hero
 * object and vanish without it, while the features are filled from the year alone.
 */
#include "game/console/panels/events/console_event_valdrun_panel.h"

#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/console/menu/console_look.h"
#include "game/console/panels/heroes/console_hero_display_box.h"
#include "game/console/panels/heroes/console_hero_info_stats_display.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/event/event_description_box.h"
#include "game/dialogs/event/event_hero_features.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t scoresWidth = 39, cardWidth = 213;
// Adds up from left to right: the card begins at 39 + 10 = 49, the features at 49 + 213 + 10 = 272
// and take the rest of the width.
constexpr float gap = 10, cardX = scoresWidth + gap, featuresX = cardX + cardWidth + gap;
constexpr float heroScale = 0.625f; // of what is measured for the menu
constexpr Vector2 biographySize{774, 100};

}

ConsoleEventValdrunPanel::ConsoleEventValdrunPanel()
    : title(engine::AddLabel(*this, game::Text("VALDRUN_TEXT"_sym, "Valdrun"), "Zhavarr14",
          {.outlined = true, .color = ConsoleLook::Title})),
      scores(New<ConsoleHeroInfoStatsDisplay>()),
      card(New<ConsoleHeroDisplayBox>()),
      features(New<EventHeroFeatures>()),
      biography(New<EventDescriptionBox>(biographySize))
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{scores, card, features, biography})
        addChild(part);
}

void ConsoleEventValdrunPanel::Show()
{
    Hero* const hero = OwnHero();
    scores->SetVisible(hero);
    card->SetVisible(hero);
    biography->SetVisible(hero);
    // The hidden parts aren't filled, since there is no hero to read from; they keep what they
    // had.
    if (hero) {
        scores->Init(*hero, true);
        card->Init(*hero, true);
        biography->Init(hero->Def().GetQueryHeroDef(DefQueryType::Base).CharacterDetails.Backstory, "Bio:");
    }
    features->Init(Year());
}

void ConsoleEventValdrunPanel::Layout(std::int32_t width, std::int32_t height)
{
    // With a height of 466 and a title 17 high, top is 20 and upper is 466 - 20 - 100 - 10 = 336.
    // The features are then laid out with a third of that, 112, and the story begins at 366 and
    // ends at the bottom.
    const float top = std::ceil(title->TextHeight()) + 3, upper = float(height) - top - biographySize.y - gap;
    scores->Layout(scoresWidth, std::int32_t(upper), heroScale);
    scores->SetY(top);
    card->Layout(cardWidth, std::int32_t(upper), heroScale);
    card->SetPosition({cardX, top});
    features->Layout(float(width) - featuresX, std::floor(upper / 3));
    features->SetPosition({featuresX, top});
    biography->SetY(top + upper + gap);
}

}
