/*
 * Works the developer tools on a running battle, mostly as a user would: it finds buttons, boxes
 * and fields in the drawable tree and clicks them. The results are read from the campaign, from
 * static switches, from drawn text or from a page written to the cache folder. The AdminTools
 * fixture begins a party with hero 1001 at level 5 and adds the dialog layers to root, so its
 * tests can open a tool at once. The tests on BattleParty begin parties of their own, after their
 * definitions are in place.
 */
#include "engine/app/screen_controller.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/quad.h"
#include "engine/ui/lists/dropdown_box.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/game.h"
#include "game/app/game_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/debug/admin_dialog.h"
#include "game/debug/debug_combat_log.h"
#include "game/debug/debug_utils.h"
#include "game/debug/effect_breakdown.h"
#include "game/debug/effect_description_list.h"
#include "game/debug/projectile_designer.h"
#include "game/debug/screen_test.h"
#include "game/debug/test_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"
#include "platform/app/system.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"
#include "tests/support/stored_text.h"
#include "tests/support/temporary_folder.h"

#include <regex>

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
    // The game speed is not among the scoped switches below, so it is set back to 1 here, or a
    // test that speeds up the game would hand its speed to the next one.
    ~AdminTools() override { DebugUtils::SetGameSpeed(1); }

    void Click(std::string_view label)
    {
        engine::DrawableButton* const button = FindButton(*root, label);
        // A fatal check leaves this function but not the calling test, so after a missing or
        // disabled button the test fails and still goes on with its next line.
        ASSERT_TRUE(button && button->Enabled()) << label;
        button->Clicked();
    }

    void Tick(std::string_view title) const { FindBox(*root, title)->Clicked(); }
    // Searches depth first, trying the node itself before its children. The title must match
    // exactly, and the result is null when no box has it.
    static TitledCheckbox* FindBox(engine::Drawable& in, std::string_view title)
    {
        if (auto* const box = dynamic_cast<TitledCheckbox*>(&in); box && box->TitleText().Text() == title)
            return box;
        for (engine::Drawable* const child : in.GetAllChildren())
            if (TitledCheckbox* const found = FindBox(*child, title))
                return found;
        return nullptr;
    }
    // The first one of this class.
    template <class T>
    static T* Find(engine::Drawable& in)
    {
        // The cast also accepts classes derived from T, and the node passed in is returned when it
        // already fits.
        if (auto* const node = dynamic_cast<T*>(&in))
            return node;
        for (engine::Drawable* const child : in.GetAllChildren())
            if (T* const found = Find<T>(*child))
                return found;
        return nullptr;
    }
    // Joins the texts of a whole subtree, a parent's before its children's. Each text that isn't
    // empty ends with a line break and empty ones add nothing, so a test can match the texts of
    // neighbouring drawables as consecutive lines.
    static std::string Lines(engine::Drawable& in)
    {
        std::string lines = in.Text().empty() ? "" : in.Text() + "\n";
        for (engine::Drawable* const child : in.GetAllChildren())
            lines += Lines(*child);
        return lines;
    }

    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }

private:
    // The tools' switches last for the whole run: put them back at the end.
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
        // Finishing the quest logs area 2, yet the campaign must stay at area 1. After the run the
        // area has to be incomplete again, which the first check of the next round tests; three
        // rounds show that the box keeps working after the first repeat.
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
    // The battle runs on after Hide, so an unchanged text shows that the hidden log no longer
    // records kills.
    Run(20);
    EXPECT_EQ(Lines(*log), lines);
}

TEST_F(AdminTools, DesignProjectiles)
{
    // Attack 70 differs from the form's own defaults, which are shoot frame 13 and no trail, so
    // the later checks can tell a loaded preset from an untouched form.
    Define(R"({"attack_defines": [{"id": 70, "name": "Spit", "animations": [{"type": "ranged_attack",
        "projectile": "pd_generic_projectile", "shoot_frame": 5, "projectile_details": {"projectile_speed": 700,
            "projectile_hit_anim_seq": 2, "trail": {"lifespan": 0.25, "alpha_lerp": [1, 0]}}}]}]})");
    LoadDefinitions({"attack_defines"_sym});
    ProjectileDesigner::Show(*Party().Controller());
    engine::Drawable& form = *Find<ProjectileDesigner>(Party().Controller()->GameScreen().UILayer());
    // Reads back what the form has written: the last text field directly under it whose text
    // starts with a bracket, parsed as JSON, of which the first animation is returned. It is
    // called again after every change to the form, because an earlier result is a parsed snapshot.
    const auto animation = [&form] {
        std::string written;
        for (engine::Drawable* const row : form.GetAllChildren())
            if (const auto* const field = dynamic_cast<engine::TextField*>(row);
                field && field->Text().starts_with("["))
                written = field->Text();
        return (*Json::Parse(written)->AsList())[0];
    };
    EXPECT_EQ(animation()["shoot_frame"_sym], Json(13));
    EXPECT_FALSE(animation().Has("shoot_offset_x"_sym));
    EXPECT_FALSE(animation()["projectile_details"_sym].Has("trail"_sym));
    FindBox(form, "Has Trail")->Clicked();
    EXPECT_EQ(animation()["projectile_details"_sym]["trail"_sym]["lifespan"_sym], Json(0.1));

    // Choosing an attack replaces the values in the form, including the trail lifespan of 0.1 that
    // ticking the box had filled in.
    Find<engine::DropdownBox<AttackDef*>>(form)->SetSelectedItem(OstvarsGameDataSet::Instance().GetAttackDefByID(70));
    const Json preset = animation(), details = preset["projectile_details"_sym];
    EXPECT_EQ(preset["shoot_frame"_sym], Json(5));
    EXPECT_EQ(details["projectile_speed"_sym], Json(700));
    EXPECT_EQ(details["projectile_hit_anim_seq"_sym], Json(2));
    EXPECT_EQ(details["trail"_sym]["lifespan"_sym], Json(0.25));
    // An entry of a JSON list can be reached with its index as the key, so "0" gives the 1 of [1,
    // 0].
    EXPECT_EQ(details["trail"_sym]["alpha_lerp"_sym]["0"_sym], Json(1));
}

TEST_F(AdminTools, TellWhereDamageComesFrom)
{
    const TemporaryFolder folder;
    // The breakdown is a page in the cache directory that is then opened by URL. Pointing the
    // cache at a temporary folder first lets the test read that page back through the last opened
    // URL.
    engine::LocalFiles::Instance().SetCacheDir(folder.Path());
    const auto feat = New<HeroFeatDef>();
    feat->Name = "Stubborn & Strong";
    const auto trinket = New<LootDef>();
    trinket->Name = "Thimble";
    std::vector<Ref<Effect>> effects;
    // Applies an effect from the given source to hero 1001 and keeps it in the list, so that it
    // can be taken off again at the end.
    const auto grant = [&](IEffectSource& source, const Json& effect) {
        Hero& hero = GetHero(1001);
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(effect);
        effects.push_back(New<Effect>(Party().Controller(), &source, def, &hero));
        effects.back()->SetOwner(&hero);
        effects.back()->CheckRequirementsAndApply();
    };
    // The same feat grants two additive bonuses, while the trinket and the event grant one
    // multiplier each, so the page has to deal with a repeated source as well as with three kinds
    // of source.
    grant(*feat, "hero_dps_multiplier_add,50");
    grant(*feat, "hero_dps_multiplier_add,20");
    grant(*trinket, "hero_dps_multiplier_mult,100");
    UserSpecialEvents& events = UserData::Instance().SpecialEvents();
    events.ReadData(*Json::Parse(R"({"event_details": [{"event_id": 1, "name": "Lantern Fair"}]})"));
    grant(*events.Events().front(), "hero_dps_multiplier_mult,200");
    Run(1);
    EffectBreakdown::Show(*Party().Controller());
    const std::string page = *engine::LocalFiles::GetFileContents(platform::System::LastOpenedUrl());
    // Drops all that comes before the main element, then turns each run of tags, with the white
    // space after them, into one line break. The stored text thus holds the words in their order
    // and doesn't depend on the markup between them.
    const std::string shown = std::regex_replace(page.substr(page.find("<main>")), std::regex("(<[^>]*>\\s*)+"), "\n");
    ExpectStored(shown);
    // The effects were made with the addresses of their sources, so they are unapplied while the
    // feat and the trinket still exist.
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
}

TEST_F(BattleParty, ListsEffectTexts)
{
    const TemporaryFolder folder;
    engine::LocalFiles::Instance().SetCacheDir(folder.Path());
    UseDemoContent();
    Begin({.heroes = {{.id = 1001, .level = 50, .upgrades = {4002}}, {.id = 1002, .level = 50, .upgrades = {4022}},
               {.id = 1003}}});
    ListEffectDescriptions();
    const std::string texts = *engine::LocalFiles::GetFileContents(platform::System::LastOpenedUrl());
    // The space or bracket after each number ends it, so 4022 can't be matched by the start of a
    // longer id.
    for (const char* const line : {"UpgradeDef 4022 ", "Upgrade Panel Description for UpgradeDef(4022): ",
             "Outgoing Description for UpgradeDef(4022) From UpgradeDef(4022): ",
             "Incoming Description for EffectDef(5002) From UpgradeDef(4022): "})
        EXPECT_THAT(texts, testing::HasSubstr(line));
}

TEST_F(BattleParty, ListsWhichHandlersTheTextsAskFor)
{
    const TemporaryFolder folder;
    engine::LocalFiles::Instance().SetCacheDir(folder.Path());
    // The description asks for a text about lifelong enemies while the effect's one key is a
    // health multiplier. No key can supply the handler, so the report has to count it as missing.
    Define(R"({"upgrade_defines": [{"id": 4001, "hero_id": 1001, "required_level": 1, "effect": "effect_def,2"}],
        "effect_defines": [{"id": 2, "effect_keys": [{"effect_string": "health_mult,10"}],
            "description": {"desc": "Foes: $tumbek_lifelong_enemies_desc"}}]})");
    Begin({.heroes = {{.id = 1001, .level = 5, .upgrades = {4001}}}});
    ListEffectDescriptions();
    EXPECT_THAT(*engine::LocalFiles::GetFileContents(platform::System::LastOpenedUrl()),
        testing::HasSubstr(
            "TumbekLifelongEnemiesHandler:\n  From EffectKey:        found: 0, missing: 2, created: 0, "));
}

TEST_F(AdminTools, GiveProgress)
{
    GameDialogs::Instance().ShowAdminDialog();
    Click("+10.0B Gold");
    EXPECT_EQ(Campaign().Gold(), 1e10);
    Click("+50 Areas");
    // The campaign starts with area 1 available, and 1 + 50 gives 51.
    EXPECT_EQ(Campaign().HighestAvailableAreaLevel(), 51);
    EXPECT_TRUE(Campaign().CurrentArea()->IsComplete()); // or its quest would set the highest area back to 2
    Click("Set Area");
    EXPECT_EQ(Campaign().HighestAvailableAreaLevel(), 1);
    Click("+150 Hero Levels");
    // The levels are added to those the hero has: 5 + 150 = 155.
    EXPECT_EQ(GetHero(1001).Level(), 155);
}

TEST_F(AdminTools, SwitchTheBattle)
{
    GameDialogs::Instance().ShowAdminDialog();
    Click("Ult-Attacks Only");
    EXPECT_EQ(Hero::AdminBaseAttackCooldownMultiplier, 0);
    EXPECT_EQ(Hero::AdminUltimateAttackCooldownMultiplier, 150);
    Click("No Attacks"); // base attacks have stopped already
    // The base multiplier was already 0, so this click counts as switching attacks back on and
    // returns both multipliers to 1.
    EXPECT_EQ(Hero::AdminBaseAttackCooldownMultiplier, 1);
    EXPECT_EQ(Hero::AdminUltimateAttackCooldownMultiplier, 1);
    // Half damage is neither of the button's two states. The first click must still take it to 0
    // and change the label to Off, by which the next click finds the button.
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
    // Monsters already on the field are removed first, so that any found after the run must have
    // spawned while spawning was off.
    Party().Controller()->GetArea().KillAllMonsters();
    Run(20);
    EXPECT_TRUE(Party().Controller()->GetArea().ActiveMonsters().empty());
}

TEST_F(AdminTools, KeepOtherMonstersAwayWhileOneIsTested)
{
    Area& area = Party().Controller()->GetArea();
    area.PauseForMonsterTest();
    // Activating an area would normally bring in monsters, so this checks that the pause outlasts
    // it until ResumeForMonsterTest.
    area.Activate(); // as in the next area
    Run(20);
    EXPECT_TRUE(area.ActiveMonsters().empty());
    area.ResumeForMonsterTest();
    Run(1);
    EXPECT_FALSE(area.ActiveMonsters().empty());
}

TEST_F(AdminTools, TestWholeScreens)
{
    const engine::ScreenController& screens = Game::Instance().GetScreenController();
    TestScreen::Show(*Party().Controller());
    // Holding a reference keeps the screen alive, so the comparisons below can't be fooled by a
    // new screen at the same address.
    const Ref<engine::GameScreen> screen = screens.ActiveScreen();
    for (const ScreenTestInfo& test : ScreenTests()) {
        FindButton(*screen, test.Label)->Clicked();
        screen->Update(1.5f);
        Run(1);
    }
    // Showing the test screen while it is active must keep the same one instead of stacking
    // another.
    TestScreen::Show(*Party().Controller());
    EXPECT_EQ(screens.ActiveScreen(), screen);
    FindButton(*screen, "X")->Clicked();
    EXPECT_NE(screens.ActiveScreen(), screen);
}

TEST_F(AdminTools, ClaimChestsOnceADay)
{
    tests::ServerAnswers server{
        [](std::string_view) { return R"({"success": true, "okay": true, "alpha_chest_seconds_remaining": 3725})"; }};
    GameDialogs::Instance().ShowAlphaDialog(Party().Controller(), Game::Instance());
    Click("Claim 5 Chests");
    // The button and the countdown depend on the answer, so they are checked after it has arrived.
    // Its 3725 seconds are 1 hour, 2 minutes and 5 seconds, shown as 01:02:05.
    server.Await();
    EXPECT_FALSE(FindButton(*root, "Claim 5 Chests")->Enabled());
    EXPECT_THAT(Lines(*root), testing::HasSubstr("Available in:\n01:02:05"));
}
