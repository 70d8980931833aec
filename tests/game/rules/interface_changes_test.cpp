// Rules that change the interface of the party on the screen.
#include "engine/display/drawable_button.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/active/buff_display_by_area.h"
#include "game/rules/active/hide_ui_by_area.h"
#include "tests/game/battle/seen_party.h"

using namespace game;

namespace
{

// Begins a party with its interface before each test, so the bars exist when a rule is applied.
class InterfaceChanges : public SeenParty
{
protected:
    void SetUp() override { BeginSeen({.heroes = {{.id = 1001, .level = 5}}}); }
};

}

TEST_F(InterfaceChanges, HideTheBars)
{
    const auto change = New<HideUIByArea>();
    change->AddChange(New<HideUIInfo>(*Json::Parse(R"({"min_area": 2, "hide": true})")));
    // Moves the rule to an area and returns whether the bars are hidden there. The area is set
    // first, because ApplyEffects works with the entry that is current; RemoveEffects comes in
    // between so that the hiding of the previous area does not linger. Both bars must agree, and
    // the minimize button must vanish with them, or the player could bring a bar back.
    const auto isHidden = [&](std::int32_t area) {
        change->SetNewAreaAndCheckForChange(area);
        change->RemoveEffects();
        change->ApplyEffects(*Party().Controller());
        const bool hidden = Ui().GetTopBar().Minimized();
        EXPECT_EQ(Ui().GetBottomBar().Minimized(), hidden);
        EXPECT_EQ(Ui().GetBottomBar().MinimizeButton().Visible(), !hidden);
        return hidden;
    };
    EXPECT_FALSE(isHidden(1));
    EXPECT_TRUE(isHidden(2));
    EXPECT_FALSE(isHidden(1));

    EXPECT_TRUE(isHidden(2));
    // The interface goes before the rule does, so RemoveEffects has to cope with a cleared
    // interface and still leave both bars open.
    Ui().Clear(); // the adventure ends
    change->RemoveEffects();
    EXPECT_FALSE(Ui().GetTopBar().Minimized() || Ui().GetBottomBar().Minimized());
}

// The interface becomes ready after the rule, and the key that it describes comes in between.
TEST_F(InterfaceChanges, DescribeAKeyThatChanges)
{
    Ui().Clear();
    const auto change = New<BuffDisplayByArea>();
    change->AddChange(New<BuffDisplayInfo>(*Json::Parse(
        R"({"buff_key": "bell", "name": "Bell", "use_effect_key_desc": "global_dps_multiplier_mult", "dynamic": true})")));
    change->SetNewAreaAndCheckForChange(1);
    // No interface is ready at this point, so the rule cannot show its box yet; the box has to
    // appear once Init has run.
    change->ApplyEffects(*Party().Controller());
    const Ref<Effect> strength = Apply(GetHero(1001), "global_dps_multiplier_mult,10");
    Ui().Init(Party().GetActiveCampaignData());
    const auto shown = [&] {
        const ActiveBuffBox* const box
            = Ui().GetTopBar().ActiveBuffBar().FindBuffBox({BuffBoxType::GameRule, "bell"_sym});
        return box ? box->Description : "no box";
    };
    EXPECT_EQ(shown(), "Increases the damage of all heroes by 10%");
    // The entry is dynamic, so the text follows the key: 10 becomes 25 without applying the rule
    // again.
    strength->BaseEffectKey().SetEffectAmount(25);
    EXPECT_EQ(shown(), "Increases the damage of all heroes by 25%");
    change->RemoveEffects();
    EXPECT_EQ(shown(), "no box");
    // The test applied this effect itself, so removing the rule does not end it.
    strength->UnApplyDestroy();
}
