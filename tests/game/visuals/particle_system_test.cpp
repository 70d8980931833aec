/*
 * Checks how particles are spawned, how they age and move, and how their system ends. The fixture
 * hangs both the system and its separate particle layer on the root, and takes chance and starting
 * speed out of the game so that counts and places can be foretold. The end of the system goes
 * through a CountWaiter, which writes "finished" to the log that the tests read. Particles come
 * either from an active system at its rate or all at once from BurstEmit.
 */
#include "game/visuals/effects/particle_system.h"

#include "engine/core/count_waiter.h"
#include "engine/display/sprite/inherited_property.h"
#include "game/visuals/effects/particle_effector.h"
#include "tests/game/battle/battle_world.h"

using namespace game;

class Particles : public BattleWorld
{
protected:
    Particles()
    {
        // With a chance of 1 no spawn is skipped, which the exact counts below depend on.
        system->OverrideParticleChanceOfSpawning = 1;
        system->InitialVelocity = system->VelocityJitter = {};
        system->OnFinished = Bind<&engine::CountWaiter::WaitDone>(finished.Get());
        finished->Init(Bind(finished.Get(), [this] { Log("finished"); }));
        // One wait is open from the start, and OnFinished closes it. That is what writes the log
        // line.
        finished->Wait();
        root->addChild(system);
        root->addChild(&system->ParticleLayer());
    }

    const Ref<ParticleSystem> system = New<ParticleSystem>();
    const Ref<engine::CountWaiter> finished = New<engine::CountWaiter>();
};

// The timer must exceed the interval, so after a second the fourth is still to come.
TEST_F(Particles, SpawnsAtItsRateAndEndsWithTheLastOne)
{
    system->SpawnRate = 4;
    system->SetTimeToLive(2);
    system->Activate(nullptr);
    system->Update(1);
    EXPECT_EQ(system->NumActiveParticles(), 3);
    system->Deactivate();
    // The oldest particle came after about 0.25 seconds and is now about 1.75 old, so none has
    // reached its 2 seconds yet.
    system->Update(1);
    EXPECT_EQ(system->NumActiveParticles(), 3) << "they live on";
    EXPECT_EQ(TakeLog(), "");
    // Only after the last particle has gone does the system report its end and leave its parent.
    system->Update(2);
    EXPECT_TRUE(system->FullyInactive());
    EXPECT_NE(TakeLog().find("finished"), std::string::npos);
    EXPECT_FALSE(system->HasParent());
}

TEST_F(Particles, BurstIsNotHeldBack)
{
    system->BurstEmit(nullptr, 100);
    // All 100 appear without an Update, and the system doesn't become active through it.
    EXPECT_EQ(system->NumActiveParticles(), 100);
    EXPECT_FALSE(system->Active());
    system->RemoveAllParticles();
    EXPECT_EQ(system->ParticleLayer().NumChildren(), 0);
}

TEST_F(Particles, ShineInALayerThatShines)
{
    system->ParticleLayer().SetAdditive(true);
    system->BurstEmit(nullptr, 1);
    // The flag is set on the layer alone. The particle has to get it from its parent.
    EXPECT_TRUE(engine::DrawableProperties::Additive::Of(*system->ParticleLayer().getChildAt(0)).RealValue());
}

TEST_F(Particles, EndOutsideTheirAreaOnceTheyHaveBeenInside)
{
    // Both ends of the line are the same point, so the particle surely starts at x = -50.
    system->SpawnShape = ParticleSystem::GetLineSpawnShape({-50, 0}, {-50, 0});
    system->InitialVelocity = {100, 0};
    system->LiveArea = Rect{0, -10, 100, 20};
    // A time to live of 0 means no limit by age, so only the area can end the particle.
    system->SetTimeToLive(0);
    system->BurstEmit(nullptr, 1);
    // At 100 a second it is at -10 after 0.4, at 50 after 1 and at 150 after 2. Being outside
    // counts only once it has been within 0 to 100.
    system->Update(0.4f); // still on its way
    EXPECT_EQ(system->NumActiveParticles(), 1);
    system->Update(0.6f);
    EXPECT_EQ(system->NumActiveParticles(), 1);
    system->Update(1);
    EXPECT_EQ(system->NumActiveParticles(), 0);
}

TEST_F(Particles, EachLeavesOneOfAnotherSystem)
{
    const auto splash = New<ParticleSystem>();
    root->addChild(splash);
    system->AddParticleFinishSpawner(*splash);
    // Adding the same system again changes nothing: three particles leave three and not six.
    system->AddParticleFinishSpawner(*splash);
    system->SetTimeToLive(1);
    system->BurstEmit(nullptr, 3);
    system->Update(1.1f);
    EXPECT_EQ(splash->NumActiveParticles(), 3);
    splash->RemoveAllParticles();
}

// Also where the drops' layer would go with the last of them.
TEST_F(Particles, SplashesOfTheLastDropsEndToo)
{
    const auto splash = New<ParticleSystem>();
    root->addChild(splash);
    splash->DoneOnFinishAnimation = true;
    splash->SetTimeToLive(0);
    system->AddParticleFinishSpawner(*splash);
    system->SetTimeToLive(1);
    system->BurstEmit(nullptr, 3);
    Run(1.2);
    EXPECT_EQ(splash->NumActiveParticles(), 3);
    // The drops are gone, but the end is not reported while their splashes still show.
    EXPECT_EQ(TakeLog(), "");
    Run(5);
    EXPECT_TRUE(splash->FullyInactive());
    EXPECT_FALSE(splash->HasParent() || system->HasParent());
    EXPECT_NE(TakeLog().find("finished"), std::string::npos);
}

TEST_F(Particles, ABoxWithoutRoomStillGivesPoints)
{
    // The second rectangle covers the whole box, so no point lies outside it. The shape must still
    // return one and not search forever.
    const auto shape = ParticleSystem::GetBoxSpawnShape({0, 0, 10, 10}, Rect{-1, -1, 20, 20});
    EXPECT_LE(shape().x, 10);
}

TEST_F(Particles, AForcePullsThemAndHidesThemInTheMiddle)
{
    // The negative strength pulls towards the given position, here the origin.
    const auto force = New<ParticleEffectorForceFromPosition>(Vector2{}, -1000.0f);
    force->DisappearBoundary = 10;
    system->ParticleEffectors.push_back(force);
    system->SpawnShape = ParticleSystem::GetLineSpawnShape({100, 0}, {100, 0});
    system->SetTimeToLive(0);
    system->BurstEmit(nullptr, 1);
    engine::Drawable& particle = *system->ParticleLayer().getChildAt(0);
    // The limit of 100 steps, or 10 seconds, keeps a particle that never fades from hanging the
    // test.
    for (std::int32_t i = 0; i < 100 && particle.Alpha() > 0; ++i)
        system->Update(0.1f);
    EXPECT_LT(particle.X(), 15);
    EXPECT_EQ(particle.Alpha(), 0);
    // It has no age limit, so it is taken away by hand.
    system->RemoveAllParticles();
}
