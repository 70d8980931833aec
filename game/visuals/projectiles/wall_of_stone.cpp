/*
 * Puts up a wall in front of a target, which holds monsters and hurts those where it rises. The
 * projectile is hidden and doesn't travel: its flight serves as a clock that calls Build once.
 * What Build and Show create are separate objects with their own time limits, which also end when
 * the area changes. The projectile keeps hold of them so that a new throw can end the earlier
 * ones. The skeletons' version uses the same path with a later Build, another wall and a crew of
 * builders.
 */
#include "game/visuals/projectiles/wall_of_stone.h"

#include "base/small_copy.h"
#include "engine/core/util/looks_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/projectiles/walls.h"

namespace game
{

namespace
{

constexpr float wallTime = 15.5f; // seconds
constexpr float thickness = 64;
constexpr float top = 300;

// A speed multiplier of 0 halts what is in the strip. The strip is as wide as the thickness that
// Build uses for its push, so the two stay in step.
Ref<BackgroundEffectRegion> HoldingGround()
{
    const auto def = New<BackgroundEffectRegionDef>();
    def->Effect = "speed_multiplier"_sym;
    def->Value = 0;
    def->Region = {0, 0, thickness, 1200};
    def->PauseBackground = true;
    return New<BackgroundEffectRegion>(def);
}

struct WallPieces {
    std::string_view Graphic;
    float Framerate;
};

class StoneWall : public RaisedWall
{
public:
    StoneWall(HeroAttackInstance& attack, float x, engine::Drawable& layer, const WallPieces& look)
        : RaisedWall(attack, HoldingGround(), {x, top}, false)
    {
        // Fourteen pieces, 50 units apart, reach from 300 down to 950 and lean left and right in
        // turn. If nothing is drawn the loop is skipped, but the region, the listener and the time
        // limit are still set up.
        for (std::int32_t i = 0; IsDrawn() && i < 14; ++i) {
            const auto piece = New<engine::Drawable>();
            const float aside = static_cast<float>(engine::LooksRandom().Next(5, 10));
            piece->LoadFromGraphicName(look.Graphic);
            piece->SetPosition({x + (i % 2 == 1 ? aside : -aside), top + 50 * static_cast<float>(i)});
            // Lower pieces cover the ones above them.
            piece->SetZ(piece->Y());
            piece->SetFramerate(look.Framerate);
            piece->SetStopAtEnd(true);
            piece->gotoAndPlay(0);
            Show(*piece, layer);
        }
        listen(Party().ActiveCampaign().EventDispatcher().AreaChangedTransitionStart, Bind<&StoneWall::End>(this));
        Begin(wallTime);
    }
};

// The wall of the skeletons.
class EvilWall : public StoneWall
{
public:
    EvilWall(HeroAttackInstance& attack, float x, engine::Drawable& layer)
        : StoneWall(attack, x, layer, {"Effect_WezzoWallofBricks", 10})
    {
        constexpr std::int32_t evilBuff = 1205;
        Apply(OstvarsGameDataSet::Instance().GetEffectDefByID(evilBuff), Party().ActiveCampaign());
        // The handler doesn't ask who killed the monster: each such event counts while the wall
        // listens.
        listen(Party().ActiveCampaign().EventDispatcher().MonsterKilled, Bind<&EvilWall::MonsterKilled>(this));
    }

private:
    void MonsterKilled()
    {
        UserData::Instance().StatHandler().IncrementStatValue(
            "WezzoEnemiesKilledWhileWallActive"_sym, &Party().GameInstance());
    }
};

// Six skeletons and a skull rise out of the dust, build, and walk off to the left. It only shows.
class Builders : public Aftermath
{
public:
    Builders(HeroAttackInstance& attack, float x, engine::Drawable& layer) : Aftermath(attack)
    {
        // The skeletons must be added before the skull, since PlayAll and the walk take the first
        // six entries. They stand in a column from 450 to 950.
        for (std::int32_t i = 0; i < 6; ++i)
            Add(15722 + engine::LooksRandom().Next(0, 3), 2, {x - 60, 450 + 100 * static_cast<float>(i)}, layer);
        Add(15725, 1, {x - 210, 450}, layer);
        // The skull plays from the start. The skeletons are held at a fixed frame until they have
        // risen.
        builders.back().Figure->gotoAndPlay(0);
        builders.back().Dust->SetPosition({x - 210, 400}); // below where it ends
        listen(Party().ActiveCampaign().EventDispatcher().AreaChangedTransitionStart, Bind<&Builders::End>(this));
        Begin(goneTime);
    }

private:
    static constexpr float dustTime = 1, appearTime = 0.1f, riseTime = 0.9f, buildTime = 2.9f, goneTime = 10; // seconds
    static constexpr float height = 150;

    struct Builder {
        Ref<engine::Drawable> Figure;
        Ref<ParticleSystem> Dust;
        Vector2 Start;
    };

    void Add(std::int32_t graphic, std::int32_t sequence, Vector2 start, engine::Drawable& layer)
    {
        // The reference is good only until the next builder is added, which may move the whole
        // list.
        const Builder& made = builders.emplace_back(New<engine::Drawable>(), MakeDust(), start);
        made.Figure->LoadFromGraphicID(graphic);
        made.Figure->SetSequence(sequence);
        made.Figure->gotoAndStop(5);
        made.Figure->SetPosition(start);
        made.Figure->SetZ(start.y - 100);
        Show(*made.Figure, layer);
        // The dust hangs where the figure will end up, 150 above its start, and is drawn in front
        // of it.
        made.Dust->SetPosition(start - Vector2{0, height});
        made.Dust->ParticleLayer().SetZ(start.y + 1000);
        Show(*made.Dust, layer);
        Show(made.Dust->ParticleLayer(), layer);
        made.Dust->Activate(&Party().GameInstance(), dustTime);
    }

    static Ref<ParticleSystem> MakeDust()
    {
        const auto dust = New<ParticleSystem>();
        dust->SetParticleGraphics(std::array<std::string, 2>{"Particle_DirraskDust", "Particle_DirraskDust2"});
        dust->SpawnRate = 150;
        dust->SpawnShape = ParticleSystem::GetRadiusSpawnShape(25);
        dust->InitialVelocity = {};
        dust->VelocityJitter = {200, 200};
        dust->SetTimeToLive(0.5f);
        dust->ScaleLerp.Add({0.5f, 0.5f});
        dust->ScaleLerp.Add({2, 2});
        for (const float alpha : {1.f, 0.f, 0.f})
            dust->AlphaLerp.Add(alpha);
        return dust;
    }

    void PlayAll(std::int32_t sequence, float scaleX)
    {
        for (const Builder& one : std::span(builders).first(6)) {
            one.Figure->SetSequence(sequence);
            one.Figure->SetScaleX(scaleX);
            one.Figure->gotoAndPlay(engine::LooksRandom().Next(0, 16));
        }
    }

    void Update(float elapsed) override
    {
        const float before = std::exchange(time, time + elapsed);
        // True in just the one step that passes the moment, however long the step is: from 0.85 to
        // 0.95 it passes 0.9. So each sequence is started once.
        const auto reaches = [&](float moment) { return before < moment && time >= moment; };
        if (time < buildTime) {
            // Falls from 1 to 0 between 0.1 and 0.9 seconds. Squared below, it makes the rise slow
            // down: at 0.5 seconds the figure is already 112.5 of 150 units up.
            const float left = 1 - std::clamp((time - appearTime) / (riseTime - appearTime), 0.f, 1.f);
            for (const Builder& one : builders)
                one.Figure->SetY(one.Start.y - height * (1 - left * left));
        }
        if (reaches(riseTime))
            PlayAll(2, 1);
        // The negative scale mirrors the figures for their walk to the left.
        if (reaches(buildTime))
            PlayAll(1, -1);
        if (time < buildTime)
            return;
        constexpr float speed = 600; // units a second
        // Worked out from the start and not added up, so uneven steps do no harm: half a second
        // after buildTime they are 300 units away. The skull stays where it is.
        for (const Builder& one : std::span(builders).first(6))
            one.Figure->SetX(one.Start.x - speed * (time - buildTime));
        // The six have the same X, so the first can stand for all of them.
        if (builders.front().Figure->X() < -150)
            End();
    }

    std::vector<Builder> builders; // the skull is the last
    float time = 0;
};

}

WallOfStone::WallOfStone()
{
    targetOffset.x = -15;
    hasTrail = false;
    faceTarget = false;
    staticTargetPosition = true;
}

void WallOfStone::Go(OstvarsGameController& party, Target& aim, engine::Drawable& parent, Callback<void()> done)
{
    // The same projectile can be thrown again, so Build is allowed once more and the wall of the
    // last throw goes first.
    isBuilt = false;
    if (standing)
        standing->End();
    Projectile::Go(party, aim, parent, std::move(done));
    HideGraphic(); // the one of the hero's skin
}

void WallOfStone::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    const auto right = static_cast<float>(controller->PlayAreaRect().PlayAreaRight());
    // Keeps the wall away from the right edge, then moves it 50 further left if it is still in the
    // last 30 percent. With the edge at 1000, an x of 800 becomes 750 and one of 700 stays.
    float x = std::min(target->X() + targetOffset.x, right - Monster::MONSTER_TRANSITION_THRESHOLD - 120);
    if (x > 0.7f * right)
        x -= 50;
    // The position must be final here: the wall, the builders and the search for monsters all use
    // X(), and UpdateMove doesn't change it.
    SetPosition({x, target->Y() + targetOffset.y});
    Projectile::GoToTarget(curve);
}

// The distance plays no part. With the skeletons' buildTime of 1 the flight takes 1.4 seconds, and
// Build comes at about 0.71 of it.
float WallOfStone::ComputeTimeToTarget(Vector2, Vector2)
{
    constexpr float riseTime = 0.4f;
    return buildTime + riseTime;
}

void WallOfStone::UpdateMove(float val)
{
    if (val * timeToTarget >= buildTime)
        Build();
}

Ref<Aftermath> WallOfStone::MakeWall(HeroAttackInstance& attack)
{
    return New<StoneWall>(attack, X(), *parentClip, WallPieces{"Effect_WallofStone", 30});
}

void WallOfStone::Build()
{
    // UpdateMove comes here in each step after buildTime, and MoveComplete once more. Only the
    // first call does the work.
    if (std::exchange(isBuilt, true))
        return;
    target->AddHitEffect(); // before the damage: it may kill the target
    if (HeroAttackInstance* const attack = Shot().Attack) {
        standing = MakeWall(*attack);
        const auto* const struck = dynamic_cast<MonsterTarget*>(target.Get());
        // Goes through a copy, because damage can kill monsters and change the list of active
        // ones.
        for (const Ref<Monster>& monster : base::SmallCopy(controller->GetArea().ActiveMonsters())) {
            // For a wall at 500 this leaves the monsters between 450 and 564, both ends excluded.
            if (monster->X() <= X() - 50 || monster->X() >= X() + thickness)
                continue;
            monster->PushBack(100, true, {}, "gethit"_sym);
            // The target's own monster is pushed but not hurt here, since DealDamage below sees to
            // it. If the target is no monster, the others are pushed without damage.
            if (struck && struck->GetMonster() != monster)
                monster->DamageMonster(attack->OriginalBaseAttackDamage(), MonsterDamageCategory::Other,
                    attack->Source(), {.PopDamage = true, .Projectile = this});
        }
    }
    DealDamage(*target);
}

void WallOfStone::MoveComplete()
{
    // Makes sure of the wall if no step has reached buildTime. The damage is dealt in there, so
    // the flight can end right after it.
    Build();
    Finished();
}

WallOfStoneSkeletons::WallOfStoneSkeletons()
{
    targetOffset.x = -175;
    // Leaves the skeletons time to come up: Builders has them risen at 0.9 seconds, just before
    // the wall. The two times are separate numbers, so change them together.
    buildTime = 1;
}

void WallOfStoneSkeletons::Show()
{
    // Builders stay longer than the flight, so those of an earlier throw may still be at work.
    if (builders)
        builders->End();
    if (HeroAttackInstance* const attack = Shot().Attack)
        builders = New<Builders>(*attack, X(), *parentClip);
}

Ref<Aftermath> WallOfStoneSkeletons::MakeWall(HeroAttackInstance& attack)
{
    return New<EvilWall>(attack, X(), *parentClip);
}

}
