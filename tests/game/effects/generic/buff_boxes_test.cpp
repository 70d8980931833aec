/*
 * Grants effects to a hero and checks that the top bar shows a matching buff box for as long as it
 * should. The box is looked up on the bar itself, so a test sees what the interface holds. One
 * test follows the texts of a single effect and a hero who leaves the slot, the other a box that
 * two effects hold together.
 */
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/core/effect.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "tests/game/battle/seen_party.h"

using namespace game;

namespace
{

class BuffBoxesOfEffects : public SeenParty
{
protected:
    void SetUp() override { BeginSeen({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}}); }
    ActiveBuffsBar2& Bar() const { return Ui().GetTopBar().ActiveBuffBar(); }
    const ActiveBuffBox* Box(std::string_view name) const
    {
        return Bar().FindBuffBox({BuffBoxType::Effect, base::Symbol(name)});
    }
    Ref<Effect> Grant(std::string_view text) { return Apply(GetHero(1001), *Json::Parse(text)); }
};

}

// Such a box looks like a buff's; it is away while the hero rests.
TEST_F(BuffBoxesOfEffects, ShowAnAbilityWithItsOwnTexts)
{
    // In the description `$guarded` takes the 3 from the field of that name, and `^` becomes a
    // line break.
    const Ref<Effect> effect = Grant(R"({"effect_string": "fake_buff_display", "buff_key": "wall", "buff_name": "Wall",
        "desc": "Guards $guarded^allies", "guarded": 3})");
    ASSERT_TRUE(Box("wall"));
    EXPECT_EQ(Box("wall")->Name, "Wall");
    EXPECT_EQ(Box("wall")->Description, "Guards 3\nallies");
    FormationSlot& slot = *GetHero(1001).Slot();
    slot.Init(nullptr);
    EXPECT_FALSE(Box("wall"));
    slot.Init(&GetHero(1001));
    EXPECT_TRUE(Box("wall"));
    effect->UnApplyDestroy();
    EXPECT_FALSE(Box("wall"));
}

TEST_F(BuffBoxesOfEffects, AreSharedOnRequest)
{
    const auto grant = [this] {
        return Grant(R"({"effect_string": "hero_dps_multiplier_mult,10", "buff_box":
            {"key": "song", "name": "Song", "keep_reference_count": true}})");
    };
    // The first holder to go leaves the box in place; the last one takes it away.
    const Ref<Effect> first = grant(), second = grant();
    first->UnApplyDestroy();
    EXPECT_TRUE(Box("song"));
    second->UnApplyDestroy();
    EXPECT_FALSE(Box("song"));

    const Ref<Effect> before = grant();
    // The box goes while its holder lives on. Undoing that holder afterwards must not spoil the
    // count that the next grant begins.
    Bar().Init(); // drops the box
    Run(0.1);
    before->UnApplyDestroy();
    const Ref<Effect> after = grant();
    EXPECT_TRUE(Box("song"));
    after->UnApplyDestroy();
    EXPECT_FALSE(Box("song"));
}
