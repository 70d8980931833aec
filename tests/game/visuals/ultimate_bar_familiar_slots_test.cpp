/*
 * Starts a battle with a familiar assigned to the ultimates and checks where its slot goes and
 * what it fires. The slot wanders above the buttons, and CallClickFunction sends it down to fire
 * an ultimate. The tests steer this through the heroes' cooldowns: 0 makes the ultimates ready,
 * 1000 keeps them from being ready during a run. Begin has to come first, because it sets the slot
 * that the tests use.
 */
#include "game/visuals/familiars/ultimate_bar_familiar_slots.h"

#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "tests/game/battle/seen_party.h"

using namespace game;

namespace
{

class RoamingFamiliar : public SeenParty
{
protected:
    // Shortens the list of heroes to the wanted number; a number above its length would append
    // default entries instead. The familiar is added to the user's own before it is looked up by
    // its id and assigned.
    void Begin(std::size_t heroes)
    {
        UseDemoContent();
        Start start = TenHeroes(200);
        start.heroes.resize(heroes);
        BeginSeen(start);
        UserFamiliarHandler& owned = UserData::Instance().FamiliarHandler();
        owned.AddFamiliar(1);
        FamiliarDisplay& familiars = Party().Controller()->GetFamiliarDisplay();
        familiars.SetAssignment(*owned.GetFamiliarByID(1), AssignmentType::Ultimates, 0);
        slot = familiars.GetFamiliarSlotByAssignment(AssignmentType::Ultimates, 0);
    }
    std::vector<Hero*> Heroes() const
    {
        return UltimatesBar::HeroesWithUltimates(Party().Controller()->GetFormation());
    }
    void SetCooldowns(float seconds) const
    {
        for (const Hero* const hero : Heroes()) {
            // Drops a shot that may still be queued from an earlier round, so that it doesn't blur
            // the next result.
            hero->UltimateAttack()->Dequeue();
            hero->UltimateAttack()->SetCooldownTimer(seconds);
        }
    }
    FamiliarSlot* slot = nullptr;
};

}

TEST_F(RoamingFamiliar, StaysAboveTheUltimates)
{
    Begin(2);
    const UltimatesBar& bar = Ui().GetUltimatesBar();
    ASSERT_EQ(bar.CountUltimateItems(), 2);
    SetCooldowns(1000);
    float farthest = 0;
    // The place is sampled after each of 600 steps of 0.1, so a short trip too far to the right
    // isn't missed.
    for (std::int32_t i = 0; i < 600; ++i) {
        Run(0.1);
        farthest = std::max(farthest, slot->X());
    }
    EXPECT_GT(farthest, 0);
    EXPECT_LE(farthest + float(slot->SlotSize()), bar.BackgroundWidth());
}

TEST_F(RoamingFamiliar, FiresUltimatesUnlessThePlayerIsFaster)
{
    Begin(10);
    for (const bool playerIsFaster : {true, false}) {
        SetCooldowns(0);
        slot->CallClickFunction();
        if (playerIsFaster)
            SetCooldowns(1000);
        Run(20);
        // The test itself sets only 0 or 1000, and a run of 20 takes 1000 down to about 980. A
        // cooldown between 0 and 900 therefore comes from a shot.
        const auto wasFired = [](const Hero* hero) {
            const float cooldown = hero->UltimateAttack()->CooldownTimer();
            return cooldown > 0 && cooldown < 900;
        };
        EXPECT_EQ(std::ranges::any_of(Heroes(), wasFired), !playerIsFaster);
        EXPECT_LE(slot->Y(), 0) << "it wanders above the buttons, not over them";
    }
}

TEST_F(RoamingFamiliar, LeavesAPlaceAboveTheUltimatesToTheNextOne)
{
    Begin(10);
    SetCooldowns(0);
    slot->CallClickFunction();
    slot->Init(nullptr, true); // taken away while it walks down to a button
    Run(20);
    EXPECT_LE(slot->Y(), 0);
}
