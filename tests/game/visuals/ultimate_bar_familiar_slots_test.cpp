#include "game/visuals/familiars/ultimate_bar_familiar_slots.h"

#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "tests/game/battle/seen_party.h"

using namespace game;

using RoamingFamiliar = SeenParty;

TEST_F(RoamingFamiliar, FiresUltimatesUnlessThePlayerIsFaster)
{
    UseDemoContent();
    BeginSeen(TenHeroes(200));
    UserFamiliarHandler& owned = UserData::Instance().FamiliarHandler();
    owned.AddFamiliar(1);
    FamiliarDisplay& familiars = Party().Controller()->GetFamiliarDisplay();
    familiars.SetAssignment(*owned.GetFamiliarByID(1), AssignmentType::Ultimates, 0);
    const FamiliarSlot& slot = *familiars.GetFamiliarSlotByAssignment(AssignmentType::Ultimates, 0);
    const std::vector<Hero*> heroes = UltimatesBar::HeroesWithUltimates(Party().Controller()->GetFormation());
    ASSERT_FALSE(heroes.empty());

    const auto setCooldowns = [&heroes](float seconds) {
        for (const Hero* const hero : heroes) {
            hero->UltimateAttack()->Dequeue();
            hero->UltimateAttack()->SetCooldownTimer(seconds);
        }
    };
    for (const bool playerIsFaster : {true, false}) {
        setCooldowns(0);
        slot.CallClickFunction();
        if (playerIsFaster)
            setCooldowns(1000);
        Run(20);
        const auto wasFired = [](const Hero* hero) {
            const float cooldown = hero->UltimateAttack()->CooldownTimer();
            return cooldown > 0 && cooldown < 900;
        };
        EXPECT_EQ(std::ranges::any_of(heroes, wasFired), !playerIsFaster);
        EXPECT_LE(slot.Y(), 0) << "it wanders above the buttons, not over them";
    }
}
