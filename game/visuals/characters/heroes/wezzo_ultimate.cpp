/*
 * Plays Wezzo's ultimate and runs the wall it leaves behind. Start ends the last wall, builds a
 * new one and plays the figure; from then on the two run apart, and neither Cower nor Deactivate
 * ends the wall. The wall keeps one clock, passed, and Update starts its stages as the clock
 * crosses fixed times. Barrier, damage, effect and counting work in headless parties too, while
 * the pictures hang on dust, which is filled only if the party is drawn.
 */
#include "game/visuals/characters/heroes/wezzo_ultimate.h"

#include "engine/core/simple_tween.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/background/background_effect_region.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

using engine::Drawable;
using engine::LooksPart;

namespace
{

constexpr std::int32_t swinging = 6, cowering = 4; // sequences of his figure

}

void FormationCharacterAnimationWezzoUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    PlaySound(SafeRead::Int(attackDef->AnimationInfo()->AllData, "sound_id"_sym, -1), 1);
    // Ended before the new one begins, so that two barriers don't overlap.
    if (wall)
        wall->End();
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    // With a field from 0 to 1280 the limit is 896: the first wall comes at 950, the next at 900,
    // and from the third on they stay at 850.
    if (place.x > 0.7f * (field.x + field.width)) // each a little nearer, until it is well on the field
        place.x -= 50;
    const auto built = New<SkeletonWall>(*attackInstance, place, dmg);
    wall = built;
    built->Go();
    PlayWithManagedCallback(Graphic(), swinging, Bind(this, [this](bool) { Cower(); }));
}

void FormationCharacterAnimationWezzoUltimate::Cower()
{
    Graphic().SetStopAtEnd(false);
    Graphic().SetSequence(cowering);
    Graphic().gotoAndPlay(0);
    StartTimer(10, Bind<&FormationCharacterAnimationWezzoUltimate::Complete>(this));
}

void FormationCharacterAnimationWezzoUltimate::Deactivate(bool finished)
{
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The wall

namespace
{

// Seconds since the beginning
constexpr float risesAt = 0.1f, builtAt = 1, sinksAt = 2.9f, moveTime = 0.8f;
constexpr float crumbleTime = 2;
constexpr float depth = 150; // of the skeletons' holes

const Json& DataOf(const HeroAttackInstance& attack)
{
    return attack.GetAttackDef()->AnimationInfo()->AllData;
}

Ref<BackgroundEffectRegionDef> Barrier(float seconds)
{
    const auto def = New<BackgroundEffectRegionDef>();
    def->Duration = seconds;
    def->Region = {0, 0, 100, 1200};
    def->PauseBackground = true;
    return def;
}

}

// seconds has to stay declared before barrier, as members are initialized in that order and the
// barrier's duration needs it. Without wall_duration in the data it is 15 + 2 = 17, and the
// barrier gets 1 + 17 + 2 = 20, the same sum that Go gives to Begin.
SkeletonWall::SkeletonWall(HeroAttackInstance& attack, Vector2 place, Quad damage)
    : Aftermath(attack),
      place(place),
      damage(damage),
      seconds(SafeRead::Float(DataOf(attack), "wall_duration"_sym, 15) + 2),
      barrier(New<BackgroundEffectRegion>(Barrier(builtAt + seconds + crumbleTime)))
{
}

void SkeletonWall::Go()
{
    // The listeners come before Strike, so that a kill by the strike can already count, and a
    // change of area it brings about can end the wall.
    ActiveCampaignEventDispatcher& events = Party().ActiveCampaign().EventDispatcher();
    listen(events.AreaChangedTransitionStart, Bind<&SkeletonWall::End>(this));
    listen(events.MonsterKilled, Bind<&SkeletonWall::MonsterKilled>(this));
    Begin(builtAt + seconds + crumbleTime);
    Party().GetArea().GetParalaxBackground().AddEffectRegion({std::trunc(place.x), 300}, barrier, false);
    Strike();
    // Strike may have ended the wall, and then nothing must be drawn any more.
    if (!IsDrawn() || !Running())
        return;
    for (int i = 0; i < 6; ++i)
        AddDust({place.x - 60, 300.f + 100 * float(i)}, 200);
    // This cloud has to be the last: AddSkeletons gives the skull to the last one and skeletons to
    // the other six.
    AddDust({place.x - 210, 400}, 300);
    Dust(true);
}

// Hits once, as the wall begins. With the wall at 850, monsters between 750 and 950 are struck,
// those exactly on the limits not. Running() is asked again before each hit, because a hit can end
// the wall.
void SkeletonWall::Strike()
{
    constexpr float reach = 100;
    const float pushBack = SafeRead::Float(DataOf(Attack()), "pushback_amount"_sym, 100);
    const ActiveMonstersLoop loop(Party().GetArea());
    for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
        if (monster->Active() && std::abs(monster->X() - place.x) < reach && Running()) {
            monster->PushBack(pushBack, true, {}, "gethit"_sym);
            monster->DamageMonster(damage, MonsterDamageCategory::Other, Attack().Source(), {.PopDamage = true});
        }
}

void SkeletonWall::Update(float elapsed)
{
    const float before = std::exchange(passed, passed + elapsed);
    // True in the one update that crosses the time: a step from 0.98 to 1.03 crosses 1, the next
    // one doesn't. A long step can cross several times at once, and each of their stages still
    // runs.
    const auto comes = [&](float time) { return before < time && passed >= time; };
    if (comes(builtAt))
        Stand();
    if (dust.empty())
        return;
    if (comes(risesAt))
        AddSkeletons();
    if (comes(builtAt) || comes(sinksAt + moveTime))
        Dust(false);
    if (comes(sinksAt))
        Dust(true);
    DrawSkeletons();
    // The pieces stopped at their last frame, so playing them backwards takes the wall down. With
    // the default duration this begins at 18 seconds and has crumbleTime left.
    if (comes(builtAt + seconds))
        for (const Ref<Drawable>& piece : pieces)
            engine::PlayWithCallback::Play(*piece, 0, {}, Drawable::PlayMode::Backwards);
}

void SkeletonWall::Stand()
{
    Apply(
        OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(DataOf(Attack()), "global_effect_id"_sym, 1205)),
        Party().ActiveCampaign());
    if (!dust.empty())
        AddPieces();
}

// Counts each kill reported from Go on, whoever made it and wherever the monster stood.
void SkeletonWall::MonsterKilled()
{
    Party().GameInstance().StatHandler().CountForAccount("WezzoEnemiesKilledWhileWallActive"_sym);
}

void SkeletonWall::Ended()
{
    // Needed when the wall ends before the barrier's own time is up, as on a change of area or at
    // the next ultimate.
    Party().GetArea().GetParalaxBackground().RemoveEffectRegion(*barrier);
    Dust(false);
}

// --- Appearance

const Json& SkeletonWall::Looks(Symbol name) const
{
    const Hero* const hero = Attack().GetHero();
    const HeroSkinDef* const skin = hero ? hero->SkinDef() : nullptr;
    return skin && skin->Properties.Has(name) ? skin->Properties : DataOf(Attack());
}

std::int32_t SkeletonWall::Graphic(Symbol name) const
{
    return SafeRead::Int(Looks(name), name, -1);
}

Ref<Drawable> SkeletonWall::Add(std::int32_t graphic)
{
    const auto made = New<Drawable>(graphic);
    made->SetMouseEnabled(false);
    Show(*made, Party().GameScreen().CharacterLayer());
    return made;
}

void SkeletonWall::AddDust(Vector2 at, float size)
{
    const auto cloud = New<ParticleSystem>();
    cloud->SetParticleGraphics(std::vector<std::string>{"Particle_DirraskDust", "Particle_DirraskDust2"});
    cloud->SpawnRate = 150;
    cloud->SpawnShape = ParticleSystem::GetRadiusSpawnShape(25);
    cloud->InitialVelocity = {};
    cloud->VelocityJitter = {size, size};
    cloud->SetTimeToLive(0.5f);
    cloud->ScaleLerp.Add({0.5f, 0.5f}, 0);
    cloud->ScaleLerp.Add({2, 2}, 1);
    cloud->AlphaLerp.Add(1, 0);
    cloud->AlphaLerp.Add(0, 0.5f);
    cloud->AlphaLerp.Add(0, 1);
    cloud->SortFromPosition = true;
    cloud->SetPosition(at);
    cloud->SetZ(at.y);
    cloud->ParticleLayer().SetZ(at.y);
    Show(cloud->ParticleLayer(), Party().GameScreen().CharacterLayer());
    Show(*cloud, Party().GameScreen().CharacterLayer());
    dust.push_back(cloud);
}

void SkeletonWall::Dust(bool rises)
{
    for (const Ref<ParticleSystem>& cloud : dust)
        if (rises)
            cloud->Activate(&Party().GameInstance());
        else
            cloud->Deactivate();
}

void SkeletonWall::AddSkeletons()
{
    const Symbol name = "skeleton_graphic_ids"_sym;
    std::vector<std::int32_t> graphics = SafeRead::ListInt(Looks(name), name);
    // A skin may have the list but leave it empty; then the attack's list serves.
    if (graphics.empty()) // the skin's list
        graphics = SafeRead::ListInt(DataOf(Attack()), name);
    for (const Ref<ParticleSystem>& cloud : dust) {
        const bool isSkull = cloud == dust.back();
        const std::int32_t graphic = isSkull ? Graphic("skull_graphic_id"_sym)
            : graphics.empty()               ? -1
                                             : graphics[static_cast<std::size_t>(LooksPart() * float(graphics.size()))];
        const Ref<Drawable> figure = Add(graphic);
        figure->SetSequence(isSkull ? 1 : 2);
        if (isSkull)
            figure->gotoAndPlay(0);
        // The hole is where the figure starts. Raised by 150, a skeleton ends at its cloud, and
        // the skull, which starts just 50 below, ends 100 above it.
        skeletons.push_back({figure, cloud->Position() + Vector2{0, isSkull ? 50 : depth}});
    }
}

void SkeletonWall::DrawSkeletons()
{
    // Goes from 0 to 1 in 0.8 seconds, slowing down. At 0.5 the rise has used half its time, which
    // gives 0.75 and a height of 112.5; from 0.9 to 2.9 the height is the full 150, and at 3.7 it
    // is 0 again.
    const auto part = [this](float from) {
        return engine::SimpleTween::QuadEaseOut(std::clamp(passed - from, 0.f, moveTime), 0, 1, moveTime);
    };
    const float risen = depth * (part(risesAt) - part(sinksAt));
    const bool builds = passed >= risesAt + moveTime && passed < sinksAt;
    for (const Skeleton& one : skeletons) {
        one.Figure->SetXYUnrounded(one.Hole - Vector2{0, risen});
        one.Figure->SetZ(one.Hole.y - depth - risen);
        one.Figure->SetVisible(passed < sinksAt + moveTime);
        if (one.Figure == skeletons.back().Figure)
            continue;
        // The skeletons hold one frame while they rise and sink. In between each starts at a
        // random frame, so that they don't move in step.
        if (!builds)
            one.Figure->gotoAndStop(5);
        else if (!one.Figure->isPlaying())
            one.Figure->gotoAndPlay(static_cast<std::int32_t>(16 * LooksPart()));
    }
}

void SkeletonWall::AddPieces()
{
    const std::int32_t graphic = Graphic("wall_graphic_id"_sym);
    for (int i = 0; i < 14; ++i) {
        const Ref<Drawable> piece = Add(graphic);
        const float aside = 5 + std::floor(5 * LooksPart());
        // Even pieces go left and odd ones right, by 5 or a little more, and they stand 50 apart
        // from 300 down to 950.
        piece->SetPosition({place.x + (i % 2 ? aside : -aside), 300.f + 50 * float(i)});
        piece->SetZ(piece->Y());
        piece->SetFramerate(10);
        piece->SetStopAtEnd(true);
        piece->gotoAndPlay(0);
        pieces.push_back(piece);
    }
}

}
