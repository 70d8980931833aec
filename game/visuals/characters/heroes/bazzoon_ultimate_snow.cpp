/*
 * Throws one ball at each monster that could be damaged at the moment of the cast, one after the
 * other. Each Ball has its own age, which starts below zero to hold it back; Update advances the
 * ages, draws the balls in flight and lands those whose time is up. The hits depend on age alone,
 * so they also happen in headless parties, where no Snowball nodes exist. The spell ends itself
 * when its list is empty, and the attack waits for that.
 */
#include "game/visuals/characters/heroes/bazzoon_ultimate_snow.h"

#include "engine/display/play_with_callback.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::Drawable;

namespace
{

constexpr float flightTime = 0.75f; // seconds

// A ball with a trail of flakes.
class Snowball : public Drawable
{
public:
    Snowball() : Drawable(22056), trail(New<ParticleSystem>())
    {
        static const std::string flakes[] = {"Effect_Snowflake1", "Effect_Snowflake2", "Effect_SnowflakeParticle"};
        SetMouseEnabled(false);
        gotoAndPlay(0);
        trail->SetParticleGraphics(flakes);
        trail->SpawnShape = ParticleSystem::GetRadiusSpawnShape(20);
        trail->SpawnRate = 500;
        trail->SetTimeToLive(0.5f);
        trail->VelocityDamp = 0.01f;
        trail->InitialVelocity = {};
        trail->VelocityJitter = {50, 50};
        // Value first, then the part of the flake's life: with 0.5 seconds to live, a flake is
        // brightest after 0.05 seconds and then fades out.
        trail->AlphaLerp.Add(0, 0);
        trail->AlphaLerp.Add(0.75f, 0.1f);
        trail->AlphaLerp.Add(0, 1);
        addChild(trail);
    }
    // Here "to" is the next point of the arc, not the monster. The ball fades in over the first
    // tenth of the way, and its trail starts after that.
    void Fly(Vector2 to, float part, QuellaneGameInstance& party)
    {
        constexpr float appearing = 0.1f; // of the way
        if (!HasParent())
            return;
        SetAlpha(std::min(1.f, part / appearing));
        if (part >= appearing && !trail->Active()) {
            // The flakes lie in the ball's parent, not in the ball, so they stay behind when it
            // moves on.
            Parent()->addChild(&trail->ParticleLayer());
            trail->ParticleLayer().SetZ(9900);
            trail->Activate(&party);
        }
        // Taken before the ball moves, since afterwards the difference would be zero. Because y
        // grows downwards it is negated: a step of (10, -10) gives 45 degrees.
        const Vector2 step = to - Position();
        SetRotation(std::atan2(-step.y, step.x) / std::numbers::pi_v<float> * 180);
        trail->InitialRotation = Rotation();
        SetXYUnrounded(to);
    }
    void Burst()
    {
        if (!HasParent())
            return; // this snowball hasn't started to fly
        // The flakes outlast the ball: the trail stops here, and its layer goes when the trail has
        // finished.
        trail->OnFinished = Bind(trail, [](ParticleSystem& ended) { ended.ParticleLayer().RemoveFromParent(); });
        trail->Deactivate();
        const auto burst = New<Drawable>(22057);
        burst->SetMouseEnabled(false);
        burst->SetScale(2);
        burst->SetPosition(Position() - Vector2{0, 25});
        burst->SetZ(9999);
        Parent()->addChild(burst);
        engine::PlayWithCallback::Play(*burst, 0, Bind<&Drawable::RemoveFromParent>(burst.Get()));
        // Last, because the burst above still needs the ball's parent and position.
        RemoveFromParent();
    }

private:
    const Ref<ParticleSystem> trail;
};

class Snowballs : public BazzoonSpell
{
public:
    Snowballs(HeroAttackInstance& attack, Vector2 hand, Quad damage)
        : BazzoonSpell(attack, "snowball_data"_sym, damage),
          hand(hand)
    {
        constexpr float usualDelay = 0.16f, mostSeconds = 2;
        constexpr std::size_t many = 15;
        const MonsterList monsters
            = Party().GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, 0.f);
        // Keeps a crowd from taking too long: 15 monsters get a ball every 0.16 seconds, the last
        // after 2.24; 20 get one every 0.1 seconds, the last after 1.9.
        const float delay = monsters.size() > many ? mostSeconds / static_cast<float>(monsters.size()) : usualDelay;
        for (Monster* const monster : monsters) {
            // The list's size before the push is the ball's turn, so the ages begin at 0, -0.16,
            // -0.32 and so on.
            Ball ball{&monster->TargetReference(), -delay * static_cast<float>(balls.size())};
            if (IsDrawn()) {
                ball.node = New<Snowball>();
                ball.node->SetPosition(hand);
                ball.node->SetZ(9900);
            }
            balls.push_back(ball);
        }
    }

protected:
    void Update(float elapsed) override
    {
        if (!std::exchange(snows, true))
            BringWeather("snow_effect"_sym, WeatherType::SnowingOnly);
        for (Ball& ball : balls) {
            ball.age += elapsed;
            if (ball.node && ball.age > 0)
                Draw(ball);
            // Drawn first, even in the step in which it lands, so that it bursts at the monster
            // and not at its previous place.
            if (ball.age >= flightTime)
                Land(ball);
        }
        std::erase_if(balls, [](const Ball& ball) { return ball.age >= flightTime; });
        // With no monsters this ends the spell in its first step, after the weather has been
        // brought.
        if (balls.empty())
            End();
    }
    // Balls still in the air burst where they are. One that has landed has no parent any more, so
    // Burst passes over it.
    void Ended() override
    {
        for (const Ball& ball : balls)
            if (ball.node)
                ball.node->Burst();
        BazzoonSpell::Ended();
    }

private:
    struct Ball {
        Ref<MonsterTarget> target;
        float age; // seconds; below 0 it waits
        Ref<Snowball> node = nullptr; // none in headless parties
        float height = 0; // of its arc, by the distance when it leaves
    };

    void Draw(Ball& ball)
    {
        const float part = std::min(1.f, ball.age / flightTime);
        // Read at each step, so the ball follows a monster that moves.
        const Vector2 to = ball.target->Position();
        if (!ball.node->HasParent()) {
            // Fixed once at the start, so the arc doesn't change with the monster's distance: 100
            // away gives an arc 100 high, 400 away gives 150.
            ball.height = std::min((to - hand).Length(), 150.f);
            Party().GameScreen().CharacterLayer().addChild(ball.node);
        }
        ball.node->Fly(Lerp(hand, to, part) - Vector2{0, ball.height * std::sin(std::numbers::pi_v<float> * part)},
            part, Party().GameInstance());
    }
    void Land(const Ball& ball)
    {
        if (ball.node)
            ball.node->Burst();
        // The monster may be gone by now; the ball has burst all the same.
        if (Monster* const monster = ball.target->GetMonster()) {
            Strike(*monster);
            Give("slow_effect"_sym, monster);
        }
    }

    const Vector2 hand;
    std::vector<Ball> balls;
    bool snows = false;
};

}

void FormationCharacterAnimationBazzoonUltimateSnow::Cast()
{
    const auto balls = New<Snowballs>(*attackInstance, character->Position() + Vector2{40, -40}, dmg);
    // Before Begin, so that the end of the spell can't be missed.
    WaitFor(*balls);
    balls->Begin(0);
}

}
