/*
 * Plays the first attack sequence and lights the fireworks at its shoot frame. The figure
 * completes with its own sequence, while the fireworks run on their own clock and call back for
 * the title at their last volley.
 */
#include "game/visuals/characters/heroes/pobbin_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/pobbin_fireworks.h"

namespace game
{

void FormationCharacterAnimationPobbinUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    PlayAndShoot(*info.AttackFrameSequences.front(), info.ShootFrame(),
        Bind<&FormationCharacterAnimationPobbinUltimate::Light>(this), Bind(this, [this] { Complete(); }));
}

void FormationCharacterAnimationPobbinUltimate::Light()
{
    if (!attackInstance)
        return;
    const Json& data = attackDef->AnimationInfo()->AllData;
    OstvarsGameController& party = character->GameController();
    // Runs up to 1.45 seconds or more after the first firework, perhaps when this animation is
    // over. So it holds the party and a title id read now, and nothing of this object.
    const auto showTitle = [&party, title = SafeRead::Int(data, "pobbintext_id"_sym, 6091)] {
        if (!party.GameInstance().IsHeadless())
            New<PobbinTitle>(party, title)->PlayOnce();
    };
    New<PobbinFireworks>(*attackInstance, SafeRead::Int(data, "firework_id"_sym), dmg, Bind(&party, showTitle))->Go();
}

}
