/*
 * Plays a puff of smoke and a flare at a slot; a headless game skips both.
 */
#include "game/effects/generic/revive_show.h"

#include "engine/display/play_with_callback.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

void ShowRevival(OstvarsGameController& controller, FormationSlot& slot)
{
    if (controller.GameInstance().IsHeadless())
        return;
    const auto smoke = New<engine::Drawable>("EffectSmoke");
    smoke->SetPosition(slot.SlotBasePosition() + Vector2{0, 1});
    // Takes the depth from the position, so the position must be set first.
    smoke->SetZ(smoke->Y());
    controller.GameScreen().CharacterLayer().addChild(smoke);
    // The smoke takes itself out of the layer when its clip ends.
    engine::PlayWithCallback::Play(*smoke, 0, Bind(smoke, [smoke = smoke.Get()] { smoke->RemoveFromParent(); }));
    slot.DoLevelUpFlare();
}

}
