/*
 * Opens the dialogs that edit a saved formation and choose its feats, steers them with gamepad
 * buttons and looks at what their callbacks hand over. The results are kept in optionals that the
 * callbacks fill by reference, so a dialog that never answers can be told from one that answers
 * with nothing.
 */
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/dialog_types.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;

// X clears what is selected, Y saves, and the bumpers go round the tabs.
TEST_F(ConsoleMenuWorld, ChoicesOfASavedFormationAreClearedAndKept)
{
    Begin(R"({"upgrade_defines": [
        {"id": 30, "hero_id": 1001, "default_enabled": 1, "required_level": 60, "specialization_name": "Lamp",
            "effect": "health_mult,100"}]})");
    const auto save = New<FormationSaveV2Def>();
    save->Formation = {1001};
    // The save starts with the one specialization that the definitions above give this hero, so
    // clearing it is a real change.
    save->Specializations[1001] = {30};
    std::optional<FormationSaveEditData> kept;
    GameDialogs::Instance().ShowFormationSaveEditDialog(Party().Controller(), *save,
        Bind(Party().Controller(), [&kept](const FormationSaveEditData& data, bool changed) {
            EXPECT_TRUE(changed);
            kept = data;
        }));
    Play(1);
    // The second bump ends on the specializations, and that is the tab on which X then works.
    for (const std::string_view tab : {"Change Feat", "Change Specialization"}) {
        Press(GamepadButton::RightBump);
        EXPECT_TRUE(FindText(*root, tab));
    }
    Press(GamepadButton::X);
    Press(GamepadButton::Y);
    Play(1);
    Press(GamepadButton::A); // yes
    Play(1);
    // The callback runs after the question is answered; without it there would be nothing to
    // dereference below.
    ASSERT_TRUE(kept);
    EXPECT_TRUE(kept->Specs.Get(1001).empty());
}

TEST_F(ConsoleMenuWorld, FeatsOfASavedFormationAreClearedAndChosen)
{
    Begin(
        R"({"hero_feat_defines": [{"id": 1, "hero_id": 1001, "name": "Lamp"}, {"id": 2, "hero_id": 1001, "name": "Oil"}]})");
    UserData::Instance().FeatHandler().ReadData(
        *Json::Parse(R"({"heroes": [{"hero_id": 1001, "unlocked_feats": [1, 2]}]})"));
    HeroFeatDef* const lamp = OstvarsGameDataSet::Instance().GetHeroFeatDefByID(1);
    const std::array used{lamp->ID};
    // With Lamp as the current feat, A takes it away and the callback gets null, told as 0.
    // Without a current one Lamp still counts as used, so A chooses Oil, 2. The cast gives both
    // list entries the same type, which the loop needs.
    for (HeroFeatDef* const current : {lamp, static_cast<HeroFeatDef*>(nullptr)}) {
        std::optional<std::int32_t> chosen;
        GameDialogs::Instance().ShowFormationSaveChooseFeatDialog(1001, used,
            Bind(Party().Controller(), [&chosen](HeroFeatDef* feat) { chosen = feat ? feat->ID : 0; }), current);
        Play(1);
        Press(GamepadButton::A);
        Play(1);
        EXPECT_EQ(chosen, current ? 0 : 2);
    }
}
