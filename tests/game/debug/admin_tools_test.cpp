#include "engine/foundation/quad.h"
#include "game/app/game_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/debug/admin_dialog.h"
#include "game/debug/debug_combat_log.h"
#include "game/debug/debug_utils.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/user/account/user_options.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class AdminTools : public BattleParty
{
protected:
    AdminTools()
    {
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        MakeDialogLayers(*root);
    }
    ~AdminTools() override { DebugUtils::SetGameSpeed(1); }

    void Click(std::string_view label)
    {
        engine::DrawableButton* const button = FindButton(*root, label);
        ASSERT_TRUE(button && button->Enabled()) << label;
        button->Clicked();
    }

    void Tick(std::string_view title) const { FindBox(*root, title)->Clicked(); }
    static TitledCheckbox* FindBox(engine::Drawable& in, std::string_view title)
    {
        if (auto* const box = dynamic_cast<TitledCheckbox*>(&in); box && box->TitleText().Text() == title)
            return box;
        for (engine::Drawable* const child : in.GetAllChildren())
            if (TitledCheckbox* const found = FindBox(*child, title))
                return found;
        return nullptr;
    }
    static std::string Lines(engine::Drawable& in)
    {
        std::string lines = in.Text().empty() ? "" : in.Text() + "\n";
        for (engine::Drawable* const child : in.GetAllChildren())
            lines += Lines(*child);
        return lines;
    }

    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }

private:
    // What the tools switch is there for the whole run.
    const base::Scoped<float> base{Hero::AdminBaseAttackCooldownMultiplier, 1};
    const base::Scoped<float> ultimates{Hero::AdminUltimateAttackCooldownMultiplier, 1};
    const base::Scoped<float> heroes{Hero::AdminHeroTakeDamageModifier, 1};
    const base::Scoped<float> speed{Monster::ADMIN_SPEED_OVERRIDE, 1};
    const base::Scoped<bool> spawns{MonsterSpawner::AdminAllowSpawns, true};
};

}

TEST_F(AdminTools, RepeatAnArea)
{
    DebugUtils::Show(*Party().Controller());
    Tick("Repeat Area");
    for (std::int32_t i = 0; i < 3; ++i) {
        EXPECT_FALSE(Campaign().CurrentArea()->IsComplete());
        Campaign().CurrentArea()->ForceCompleteQuest();
        EXPECT_THAT(TakeLog(), testing::HasSubstr("area 2"));
        EXPECT_EQ(Campaign().CurrentAreaID(), 1);
        Run(10);
    }
}

TEST_F(AdminTools, TellWhoKills)
{
    const auto log = New<DebugCombatLog>();
    root->addChild(log);
    log->Init(Campaign());
    Run(20);
    const std::string lines = Lines(*log);
    EXPECT_THAT(lines, testing::StartsWith("Crab (100HP) killed by Marta (250DMG)\n"));
    log->Hide();
    Run(20);
    EXPECT_EQ(Lines(*log), lines);
}

TEST_F(AdminTools, GiveProgress)
{
    GameDialogs::Instance().ShowAdminDialog();
    Click("+10.0B Gold");
    EXPECT_EQ(Campaign().Gold(), 1e10);
    Click("+50 Areas");
    EXPECT_EQ(Campaign().HighestAvailableAreaLevel(), 51);
    Click("Set Area");
    EXPECT_EQ(Campaign().HighestAvailableAreaLevel(), 1);
    Click("+150 Hero Levels");
    EXPECT_EQ(GetHero(1001).Level(), 155);
}

TEST_F(AdminTools, SwitchTheBattle)
{
    GameDialogs::Instance().ShowAdminDialog();
    Click("Ult-Attacks Only");
    EXPECT_EQ(Hero::AdminBaseAttackCooldownMultiplier, 0);
    EXPECT_EQ(Hero::AdminUltimateAttackCooldownMultiplier, 150);
    Click("No Attacks"); // base attacks have stopped already
    EXPECT_EQ(Hero::AdminBaseAttackCooldownMultiplier, 1);
    EXPECT_EQ(Hero::AdminUltimateAttackCooldownMultiplier, 1);
    Hero::AdminHeroTakeDamageModifier = 0.5f;
    Click("Dmg Heroes: On");
    EXPECT_EQ(Hero::AdminHeroTakeDamageModifier, 0);
    Click("Dmg Heroes: Off");
    EXPECT_EQ(Hero::AdminHeroTakeDamageModifier, 1);
    Click("Slow Monsters");
    Click("Slow Monsters");
    EXPECT_EQ(Monster::ADMIN_SPEED_OVERRIDE, 1);
    Click("Super Speed!");
    EXPECT_EQ(GameManager::AdminTimeScale, 30);
    Click("Show me the LOOT");
    EXPECT_TRUE(FindButton(*root, "ok")); // there is no number
    Click("Spawns: On");
    Party().Controller()->GetArea().KillAllMonsters();
    Run(20);
    EXPECT_TRUE(Party().Controller()->GetArea().ActiveMonsters().empty());
}
