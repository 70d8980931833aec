#include "engine/foundation/engine_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/console/panels/heroes/console_hero_display_box.h"
#include "game/console/panels/heroes/console_hero_info_stats_display.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;

namespace
{

class ConsoleHeroes : public BattleParty
{
protected:
    void SetUp() override
    {
        Logs = false;
        engine::EngineSettings& screen = engine::EngineSettings::Instance();
        screen.IsConsole = true;
        screen.ScreenWidth = 1920;
        screen.ScreenHeight = 1080;
    }
};

TEST_F(ConsoleHeroes, TellsHealthAndScores)
{
    Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}, .watched = true});
    Hero& hero = GetHero(1001);
    const auto card = New<ConsoleHeroDisplayBox>();
    const auto scores = New<ConsoleHeroInfoStatsDisplay>();
    root->addChild(card);
    card->Init(hero);
    card->Layout(340, 540, 1);
    const std::string health = ShownTexts(*card);
    hero.ActivateTemporaryHP(0.2, nullptr);
    EXPECT_NE(ShownTexts(*card), health);
    EXPECT_NE(ShownTexts(*card).find(" +1 Shield"), std::string::npos) << ShownTexts(*card);
    GetHero(1002).SetHealth(1);
    EXPECT_NE(ShownTexts(*card).find(" +1 Shield"), std::string::npos);

    scores->Init(hero);
    scores->Layout(62, 540, 1);
    const float whole = scores->GetBounds().height;
    scores->Init(hero, true);
    EXPECT_LT(scores->GetBounds().height, whole) << "the sum isn't told";
    card->RemoveFromParent();
}

}
