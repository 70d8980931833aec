/*
 * Shows a short burst of red particles in the character layer. The particle system is built at the
 * first splash and used again by later ones, and a timer stops it.
 */
#include "game/battle/monsters/specials/bite_blood.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_options.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

void BiteBlood::Splash(OstvarsGameController& controller, Vector2 place, float z)
{
    // Comes before the setup, so a party that isn't drawn never builds the particle system.
    if (UserOptions::Instance().DisableBlood || controller.GameInstance().IsHeadless())
        return;
    if (!blood) {
        blood = New<ParticleSystem>();
        blood->SetParticleGraphic("circle_16");
        blood->SpawnRate = 100;
        blood->SpawnShape = ParticleSystem::GetRadiusSpawnShape(30);
        blood->InitialVelocity = blood->VelocityJitter = {};
        blood->EmitterAngleRange
            = EmitterAngleRangeInfo{.MinAngle = 160, .MaxAngle = 200, .Velocity = 2000, .VelocityJitter = 120};
        blood->VelocityDamp = 0.018f;
        blood->SetTimeToLive(0.5f);
        blood->TintLerp.Add(Color(1, 0, 0));
        blood->ScaleLerp.Add({1, 1});
        blood->ScaleLerp.Add({0.1f, 0.1f});
    }
    engine::Drawable& layer = controller.GameScreen().CharacterLayer();
    blood->Activate(nullptr);
    layer.addChild(blood);
    // The particles have a layer of their own, so the system and that layer are both added.
    layer.addChild(&blood->ParticleLayer());
    blood->SetPosition(place);
    // Ten above the given z, so the blood is drawn over what stands there.
    blood->ParticleLayer().SetZ(z + 10);
    // Outlasts the 0.5 that one particle lives.
    timer.Start(1, Bind<&ParticleSystem::Deactivate>(blood.Get()));
}

}
