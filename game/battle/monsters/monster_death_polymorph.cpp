/*
 * Makes the monster fade out within a burst of particles. The death actions come first; then the
 * fade and the burst start together, and the burst's timer, not the fade, finishes the death. The
 * particle system is built once and kept for later deaths. Headless games skip it, but their
 * timing stays the same.
 */
#include "game/battle/monsters/monster_death_polymorph.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/polymorph_poof.h"

namespace game
{

void MonsterDeathPolymorph::GoInternal()
{
    if (!DoAtDeathActions(false))
        return;
    if (!controller->GameInstance().IsHeadless())
        MakePoof();
    // By default the fade takes 0.1 seconds and the burst 0.25, so the monster is invisible before
    // the burst ends.
    fadeTween.Init(Bind<&engine::Drawable::SetAlpha>(&monster->MonsterGraphic()), engine::SimpleTween::EaseLinear, 1, 0,
        SafeRead::Float(details, "monster_fade_time"_sym, 0.1f));
    poofTimer.Start(SafeRead::Float(details, "poof_duration"_sym, 0.25f), Bind<&MonsterDeathPolymorph::StopPoof>(this));
}

void MonsterDeathPolymorph::MakePoof()
{
    if (!poof)
        poof = MakePolymorphPoof(500, {200, 500});
    const Vector2 place = monster->Position()
        + Vector2{SafeRead::Float(details, "x_offset"_sym), SafeRead::Float(details, "y_offset"_sym, -75)};
    const float z = monster->Z() + SafeRead::Float(details, "z_offset"_sym, 100);
    // The particle layer and the system are separate nodes, so both need the same parent, place
    // and depth.
    for (engine::Drawable* node : {&poof->ParticleLayer(), static_cast<engine::Drawable*>(poof.Get())}) {
        controller->GameScreen().CharacterLayer().addChild(node);
        node->SetPosition(place);
        node->SetZ(z);
    }
    poof->Activate(&controller->GameInstance());
}

void MonsterDeathPolymorph::StopPoof()
{
    // Undoes the fade before the monster is let go, so its graphic doesn't stay transparent.
    monster->MonsterGraphic().SetAlpha(1);
    if (poof)
        poof->Deactivate();
    DoDeathFinishedActions(true);
}

void MonsterDeathPolymorph::Deactivate()
{
    poofTimer.Stop();
    fadeTween.Stop();
    monster->MonsterGraphic().SetAlpha(1);
    if (poof)
        poof->Deactivate();
}

}
