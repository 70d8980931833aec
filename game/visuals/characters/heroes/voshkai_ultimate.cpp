/*
 * Plays a clip that shoots a row of stars and ends in a transformation. As a counter joins the
 * figure and the stars, the run completes only when the clip is over and the last star is down.
 * The stars rise one after the other, wait in a row, choose their goals at the moment they fall,
 * and strike the monsters around the place where they land. Monsters that survive are remembered,
 * so that later stars prefer others. Drawing follows the same clock but decides nothing about the
 * strikes.
 */
#include "game/visuals/characters/heroes/voshkai_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/one_time_clip.h"
#include "game/visuals/effects/particle_system.h"

#include <numbers>

namespace game
{

using engine::LooksJitter;
using engine::LooksPart;

FormationCharacterAnimationVoshkaiUltimate::FormationCharacterAnimationVoshkaiUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationVoshkaiUltimate::Start(const AttackRun& run)
{
    constexpr std::int32_t shootFrame = 19;
    FormationCharacterAnimationAttack::Start(run);
    CountStars();
    running.Init(WhileRunning([this] { Complete(); }));
    running.Wait();
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), shootFrame, WhileRunning([this] { Shoot(); }));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Transform(); }));
    running.Go();
}

void FormationCharacterAnimationVoshkaiUltimate::CountStars()
{
    const Quad collected = UserData::Instance().StatHandler().GetStatValue("voshkai_star_collector_stacks"_sym);
    // One star, plus one for each full power of ten collected: 0 to 9 give 1, 10 gives 2, and 2500
    // gives 4. The max keeps the logarithm away from 0 and below.
    count = 1 + static_cast<std::int32_t>(std::log10(std::max(1., static_cast<double>(collected))));
    Hero* const hero = attackInstance->GetHero();
    bool isCaller = false;
    if (hero)
        for (const EffectKey* const key : hero->EffectKeys().GetEffectsByKey("voshkai_star_caller"_sym,
                 ParentMode::IncludeParents, &character->GameController().ControllerQueryParams())) {
            count += static_cast<std::int32_t>(key->GetBaseAmount());
            isCaller = true;
        }
    count = std::clamp(count, 1, 100);
    // With a star caller each star also strikes harder by the number of stars. With 2500 collected
    // and a key of 3 there are 7 stars, each with 7 times the damage. The factor comes after the
    // clamp, so it never exceeds 100.
    if (isCaller)
        dmg *= count;
}

void FormationCharacterAnimationVoshkaiUltimate::Shoot()
{
    if (!attackInstance)
        return;
    // Taken before the stars begin, and given back by their callback when they end.
    running.Wait();
    New<VoshkaiStars>(*attackInstance, character->Position() + Vector2{25, -165}, count, dmg, WhileRunning([this] {
        running.WaitDone();
    }))->Begin(0, AftermathLimit::Adventure);
}

void FormationCharacterAnimationVoshkaiUltimate::Transform()
{
    SetExpectingHeroGraphicChange(true); // the change of graphic would otherwise end the run
    character->GameController().ActiveCampaign().EventDispatcher().FireVoshkaiUltTransform();
    // Taken back at once, so that later changes of graphic are treated as usual.
    SetExpectingHeroGraphicChange(false);
    ReturnToNormalGraphicState();
    running.WaitDone();
}

void FormationCharacterAnimationVoshkaiUltimate::Deactivate(bool finished)
{
    // Cleared so that stars which are still in the air can't complete a run that has stopped.
    running.Clear();
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The stars

namespace
{

constexpr float rise = 1, fall = 0.1f; // seconds

// The time at which a star falls, counted from the start of the row. Its part, from 0 to 1, is
// also the second at which it begins to rise. Part 0 rises until 1, waits 2 seconds and falls at
// 3; part 1 rises from 1 to 2, waits 1.5 and falls at 3.5. The falls thus follow each other twice
// as fast as the starts.
float FallsAt(float part)
{
    return part + rise + 2 - 0.5f * part;
}

}

VoshkaiStars::VoshkaiStars(
    HeroAttackInstance& attack, Vector2 start, std::int32_t count, Quad damage, Callback<void()> landed)
    : Aftermath(attack),
      start(start),
      count(count),
      damage(damage),
      landed(std::move(landed))
{
    const Rect field = Party().PlayAreaRect().PlayArea();
    const float left = field.x + field.width / 2 + 100, right = field.Right() - 100;
    for (std::int32_t i = 0; i < count; ++i) {
        const auto star = New<Star>();
        // Five stars get 0, 0.25, 0.5, 0.75 and 1. The max avoids dividing by zero for a single
        // star, which gets 0.
        star->part = static_cast<float>(i) / static_cast<float>(std::max(count - 1, 1));
        // The row fills the right half of the field, less a margin of 100 on both sides. The sine
        // takes the jitter away at the ends of the row and leaves it full in the middle.
        star->place = {std::lerp(left, right, star->part),
            field.y + field.height / 4
                + LooksJitter(field.height / 2) * std::sin(star->part * std::numbers::pi_v<float>)};
        if (IsDrawn())
            AddNode(*star);
        flyingStars.push_back(star);
    }
}

void VoshkaiStars::Update(float elapsed)
{
    passed += elapsed;
    // One after the other: the next spares whom this one hits. A death may end the adventure.
    for (std::size_t i = 0; i < flyingStars.size() && Running();) {
        const Ref<Star> star = flyingStars[i];
        // Chosen only now, so that the star aims at where monsters are at present. It comes before
        // the landing test because one long update can cover the whole fall, and Land needs a
        // goal.
        if (!star->goal && passed >= FallsAt(star->part))
            star->goal = ChooseGoal();
        if (star->node)
            Draw(*star, passed - star->part);
        if (passed < FallsAt(star->part) + fall) {
            ++i;
            continue;
        }
        // Taken off the row before it lands: if a death ends the adventure, Ended then sees only
        // the stars still in the air. The next star moves to this index, so the index stays.
        flyingStars.erase(flyingStars.begin() + static_cast<std::ptrdiff_t>(i));
        Land(*star);
    }
    if (flyingStars.empty())
        End();
}

Vector2 VoshkaiStars::ChooseGoal()
{
    const auto available = [this](std::span<Monster* const> except) {
        return Party().GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::DPS, {}, except);
    };
    std::vector<Monster*> known;
    // Monsters that no longer exist have left empty weak references, which are passed over.
    for (const Weak<Monster>& monster : hit)
        if (monster)
            known.push_back(monster);
    MonsterList monsters = available(known);
    // When each available monster has been hit, the memory is emptied and a new round begins with
    // all of them.
    if (monsters.empty()) {
        hit.Clear();
        monsters = available({});
    }
    if (!monsters.empty())
        return monsters[static_cast<std::size_t>(
                            engine::Utils::GetRandom(0, static_cast<std::int32_t>(monsters.size())))]
            ->Position();
    // With no monster to aim at, the star falls on a random point to the right of the formation.
    const Rect field = Party().PlayAreaRect().PlayArea();
    const float left = Party().GetFormation().FormationBounds().Right();
    return engine::Utils::RandomInRect({left, field.y, field.Right() - left, field.height});
}

void VoshkaiStars::Land(const Star& star)
{
    if (star.node) {
        star.trail->Deactivate();
        star.node->RemoveFromParent();
        if (star.streak)
            star.streak->RemoveFromParent();
        Party().GameScreen().ShakeScreen(10, 0.1f);
        PlayOneTimeClip(21155, *star.goal, Party().GameScreen().CharacterLayer());
    }
    const float radius = SafeRead::Float(Attack().GetAttackDef()->AnimationInfo()->AllData, "aoe_radius"_sym, 50);
    for (Monster* const monster : Party().GetArea().GetActiveMonstersInArea(*star.goal, radius, {1, 1})) {
        // A strike can end the adventure or take other monsters out of play, so both are tested
        // anew for each monster in the list.
        if (!Running())
            return;
        if (!monster->Active()) // a death may have ended the area
            continue;
        hits.Strike(Attack(), monster->TargetReference(), damage);
        if (!monster->IsAlive())
            continue;
        // Only survivors are remembered and get the debuff event, which carries the number of
        // stars.
        hit.Add(monster);
        Party().ActiveCampaign().EventDispatcher().FireVoshkaiUltMonsterDebuffed(*monster, count);
    }
}

void VoshkaiStars::Ended()
{
    for (const Ref<Star>& star : flyingStars)
        if (star->trail)
            star->trail->Deactivate();
    // Called also when the stars are cut short, so the figure's counter gets its wait back.
    landed();
}

// --- Appearance

void VoshkaiStars::AddNode(Star& star)
{
    engine::Drawable& layer = Party().GameScreen().CharacterLayer();
    star.node = New<engine::Drawable>(21158);
    star.node->SetMouseEnabled(false);
    star.node->SetRotation(360 * LooksPart());
    star.node->SetScale(0.75f + 0.5f * LooksPart());
    // Invisible until its turn: before the star's own start time Draw works with t = 0, which
    // keeps the alpha at 0.
    star.node->SetAlpha(0);
    star.glow = New<engine::Drawable>("Shop2BubbleBack");
    star.glow->SetTint({1, 0.85f, 0, 1});
    star.glow->SetScale(0.75f);
    // The glow's wave repeats every 2 seconds, so a phase between 0 and 2 can start it anywhere.
    star.glowPhase = 2 * LooksPart();
    star.node->addChild(star.glow);
    Show(*star.node, layer);
    star.trail = New<ParticleSystem>();
    star.trail->SetParticleGraphic("Projectile_Voshkai_Tail");
    star.trail->SpawnShape = ParticleSystem::GetRadiusSpawnShape(5);
    star.trail->SpawnRate = 100;
    star.trail->SetTimeToLive(0.25f);
    star.trail->VelocityDamp = 0.01f;
    star.trail->InitialVelocity = {};
    star.trail->VelocityJitter = {50, 50};
    star.trail->AlphaLerp.Add(0, 0);
    star.trail->AlphaLerp.Add(0.75f, 0.1f);
    star.trail->AlphaLerp.Add(0, 1);
    Show(*star.trail, layer);
    Show(star.trail->ParticleLayer(), layer);
}

void VoshkaiStars::Draw(Star& star, float time)
{
    constexpr float pi = std::numbers::pi_v<float>;
    const float t = std::clamp(time / rise, 0.f, 1.f);
    // A straight way with a hump: halfway the star is up to 150 above the line, at both ends
    // exactly on it. Short ways get a lower hump.
    Vector2 place
        = Lerp(start, star.place, t) - Vector2{0, std::sin(pi * t) * std::min((star.place - start).Length(), 150.f)};
    if (t > 0.1f && t < 1 && !star.trail->Active())
        star.trail->Activate(&Party().GameInstance());
    if (t >= 1)
        star.trail->Deactivate();
    if (star.goal) {
        const float part = std::clamp((passed - FallsAt(star.part)) / fall, 0.f, 1.f);
        place = Lerp(star.place, *star.goal, part);
        if (!star.streak) {
            star.streak = New<BlurLine>();
            star.streak->UseCenterPivot = true;
            star.streak->Init(35, 0.5f, 25, true);
            star.streak->SetPosition(star.place);
            Show(*star.streak, Party().GameScreen().CharacterLayer());
            star.streak->Fade();
        }
        // The streak stands at the star's place in the row, so its line is given relative to that.
        star.streak->SetLine(place - star.place, true);
    } else if (t >= 1) {
        // Runs from 0 to 1 during the wait. The star circles once while the radius goes from 5
        // through 0 at half time to -5, so it ends on the other side of its place.
        const float part = (time - rise) / (FallsAt(star.part) - star.part - rise); // of the wait in the row
        place += Vector2{std::cos(2 * pi * part), std::sin(2 * pi * part)} * (5 * std::cos(pi * part));
    }
    // Needs the node's old position, so it must come before the node is moved below. Since y grows
    // downwards, it is negated: a step of (0, -10) gives 90 degrees.
    if (const Vector2 step = place - star.node->Position(); t < 1)
        star.trail->InitialRotation = std::atan2(-step.y, step.x) * 180 / pi;
    star.node->SetXYUnrounded(place);
    star.node->SetZ(9900);
    star.glow->SetAlpha(t * (0.65f + 0.35f * std::sin(pi * (passed + star.glowPhase))));
    star.node->SetAlpha(std::min(1.f, 10 * t));
    star.trail->SetXYUnrounded(place);
}

}
