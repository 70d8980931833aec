/*
 * Keeps tentacle monsters on five spots near the right edge of the play area. SpawnNewTentacle
 * waits a random moment, then SpawnNewTentacleInternal picks a free spot, summons the monster and
 * lets it rise. CheckCount starts the slower refill timer, and each refill calls it again, so the
 * chain runs until more than mostToRefill stand. A tentacle's deactivation frees its spot. The
 * derived classes choose the monsters; one adds scenery, the other restarts the refill after each
 * loss.
 */
#include "game/battle/monsters/specials/monster_special_ability_tentacles.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/specials/summoning.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/background/scrolling_background_layer.h"

namespace game
{

using engine::Utils::RandomFloat;

MonsterSpecialAbilityTentacles::MonsterSpecialAbilityTentacles(const Places& places, std::int32_t mostToRefill)
    : mostToRefill(mostToRefill)
{
    for (std::size_t i = 0; i < places.size(); ++i)
        spots[i].BasePos = places[i];
}

void MonsterSpecialAbilityTentacles::Activate(const Json&)
{
    spawnTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    active = true;
    for (Spot& spot : spots)
        spot.Tentacle = nullptr;
    // No count check here: the single call after the loop starts the refill timer, while these are
    // still waiting to appear.
    for (const std::int32_t id : firstTentacles)
        SpawnNewTentacle(id, false);
    CheckCount();
}

void MonsterSpecialAbilityTentacles::Deactivate()
{
    // Makes a second call harmless, and clears the flag before the dismissals so that they cannot
    // set off new spawns.
    if (!std::exchange(active, false))
        return;
    spawnTimer.Stop();
    spawnDelays.Clear();
    // Each spot is emptied before its tentacle is dismissed, so MonsterDeactivated no longer finds
    // it there.
    for (Spot& spot : spots)
        if (Monster* const tentacle = std::exchange(spot.Tentacle, nullptr); tentacle && tentacle->Active())
            Dismiss(*tentacle);
}

std::int32_t MonsterSpecialAbilityTentacles::SpawnedTentacles() const
{
    // Tentacles still waiting out their spawn delay are not counted.
    return std::int32_t(std::ranges::count_if(spots, [](const Spot& spot) { return spot.Tentacle.Get(); }));
}

void MonsterSpecialAbilityTentacles::CheckCount()
{
    // With a limit of 3, three standing tentacles start the timer and four do not. A timer already
    // running is left alone.
    if (active && SpawnedTentacles() <= mostToRefill && !spawnTimer.Active())
        spawnTimer.Start(10, Bind(this, [this] { SpawnNewTentacle(RandomTentacleID(), true); }));
}

void MonsterSpecialAbilityTentacles::SpawnNewTentacle(std::int32_t monsterID, bool checkCount)
{
    if (active)
        spawnDelays.AddNew(RandomFloat() * 1.1f, Bind(this, [this, monsterID, checkCount] {
            SpawnNewTentacleInternal(monsterID);
            // Comes after the attempt, so a new tentacle is counted, and the chain goes on even if
            // none could be summoned.
            if (checkCount)
                CheckCount();
        }));
}

void MonsterSpecialAbilityTentacles::SpawnNewTentacleInternal(std::int32_t monsterID)
{
    std::vector<Spot*> free;
    for (Spot& spot : spots)
        if (!spot.Tentacle)
            free.push_back(&spot);
    const Ref<MonsterDef> def = MonsterForThisLevel(*controller, monsterID);
    // Checked now because the ability may have ended, or the monster gone, during the delay.
    if (!active || !source || free.empty() || !def)
        return;
    Spot& spot = *engine::Utils::GetRandomElement(free);
    const Vector2 place = ChoosePlace(spot);
    // The definition must hold the place before Summon creates the monster from it.
    def->StaticMonster = true;
    def->StaticPosition = place;
    Monster* const tentacle = Summon(*source, def, place, true);
    if (!tentacle)
        return;
    spot.Tentacle = tentacle;
    tentacle->OnDeactivate.Add(Bind<&MonsterSpecialAbilityTentacles::MonsterDeactivated>(this));
    Rise(*tentacle);
}

// Between the formation and the right edge, however near they are.
Vector2 MonsterSpecialAbilityTentacles::ChoosePlace(const Spot& spot) const
{
    const float right = float(controller->PlayAreaRect().PlayAreaRight());
    // With the edge at 1800, a spot at −300 gives an x from 1430 to 1570; a base y of 900 gives
    // 800 to 1000 before offsetY.
    Vector2 place = {std::trunc(spot.BasePos.x + right - 70 + 140 * RandomFloat()),
        std::trunc(spot.BasePos.y - 100 + 200 * RandomFloat() + offsetY)};
    const float front = controller->GetFormation().FormationBounds().Right();
    // Scales the distance from the edge by the room there is. With the edge at 1800 and the
    // formation's front at 1000, only 800 of 1050 remain, so x 1500 moves to 1571.
    if (front > right - 1050)
        place.x = std::trunc(right - (right - place.x) / 1050 * (right - front));
    return place;
}

void MonsterSpecialAbilityTentacles::Rise(Monster& tentacle)
{
    engine::Drawable& graphic = tentacle.MonsterGraphic();
    graphic.SetSequence(1);
    graphic.gotoAndPlay(14);
    graphic.SetStopAtEnd(true);
    graphic.AnimationCompleted.Add(Bind<&MonsterSpecialAbilityTentacles::HasRisen>(this));
    // Starts 200 below its place; the tween brings the offset back to 0.
    tentacle.UpdateMonsterGraphicOffset({0, 200});
    // Both callbacks hold the tentacle weakly, as it may be gone before the tween ends.
    const auto rise = [rising = Weak<Monster>(&tentacle)](float height) {
        if (rising)
            rising->UpdateMonsterGraphicOffset({0, height});
    };
    const auto done = [rising = Weak<Monster>(&tentacle)] {
        if (rising)
            rising->DoneTransitioning();
    };
    spawnTweens.AddNew(Bind(this, rise), Bind(this, done), engine::SimpleTween::QuadEaseOut, 200, 0, 1.4f);
}

void MonsterSpecialAbilityTentacles::HasRisen(engine::Drawable& graphic)
{
    // Removed at once, since later sequences on this graphic also complete and must not lead here.
    graphic.AnimationCompleted.Remove(Bind<&MonsterSpecialAbilityTentacles::HasRisen>(this));
    if (graphic.GetSequence() != 1)
        return; // a hit has begun another sequence
    graphic.SetStopAtEnd(false);
    graphic.SetSequence(0);
    graphic.gotoAndPlay(0);
}

void MonsterSpecialAbilityTentacles::MonsterDeactivated(Monster& monster)
{
    // A tentacle that goes before it has risen still carries this callback on its graphic.
    monster.MonsterGraphic().AnimationCompleted.Remove(Bind<&MonsterSpecialAbilityTentacles::HasRisen>(this));
    for (Spot& spot : spots)
        if (spot.Tentacle == &monster) {
            // Emptied before TentacleGone, whose count must already see the spot as free.
            spot.Tentacle = nullptr;
            if (active)
                TentacleGone();
        }
}

// --- Kraken

MonsterSpecialAbilityKraken::MonsterSpecialAbilityKraken()
    : MonsterSpecialAbilityTentacles({{{-300, 900}, {-460, 900}, {-640, 900}, {-820, 900}, {-1000, 900}}}, 3)
{
    // Also the pool from which RandomTentacleID draws the refills.
    firstTentacles = {512, 513, 514};
}

std::int32_t MonsterSpecialAbilityKraken::RandomTentacleID() const
{
    return engine::Utils::GetRandomElement(firstTentacles);
}

void MonsterSpecialAbilityKraken::Activate(const Json& details)
{
    MonsterSpecialAbilityTentacles::Activate(details);
    AddBackgroundTentacles();
}

void MonsterSpecialAbilityKraken::AddBackgroundTentacles()
{
    const std::int32_t count = 4 + engine::Utils::GetRandom(0, 2);
    if (controller->GameInstance().IsHeadless())
        return;
    const std::int32_t right = controller->PlayAreaRect().PlayAreaRight();
    for (std::int32_t i = 0; i < count; ++i) {
        const Ref<engine::Drawable> tentacle = engine::Drawable::GetPoolDrawable();
        tentacle->LoadFromGraphicName("Monster_Monstrosity_AdolescentKraken");
        tentacle->SetSequence(0);
        // A random first frame keeps them from waving in step.
        tentacle->gotoAndPlay(std::int32_t(RandomFloat() * float(tentacle->TotalFrames())));
        // With a count of 4 the step is 225, so they start at 500, 725, 950 and 1175 left of the
        // edge, each up to 50 further.
        tentacle->SetPosition({float(right - 500 - 900 / count * i) - 50 * RandomFloat(), 200 + 230 * RandomFloat()});
        tentacle->SetScale(0.5f + 0.2f * RandomFloat());
        controller->GetArea().GetParalaxBackground().MidLayer().addChild(tentacle);
        bgTentacles.push_back(tentacle);
    }
}

void MonsterSpecialAbilityKraken::Deactivate()
{
    MonsterSpecialAbilityTentacles::Deactivate();
    for (const Ref<engine::Drawable>& tentacle : std::exchange(bgTentacles, {})) {
        constexpr std::int32_t dies = 1, lastFrame = 15;
        // With the master alive, or no dying sequence of at least two frames, the tentacle goes at
        // once. Otherwise it plays that sequence and is removed on its frame event.
        if ((source && source->IsAlive()) || tentacle->GetSequenceLength(dies) < 2) {
            RemoveBackgroundTentacle(*tentacle);
            continue;
        }
        tentacle->SetSequence(dies);
        tentacle->SetFrameEvent(dies, lastFrame, Bind<&MonsterSpecialAbilityKraken::RemoveBackgroundTentacle>(this));
        tentacle->gotoAndPlay(0);
    }
}

void MonsterSpecialAbilityKraken::RemoveBackgroundTentacle(engine::Drawable& tentacle)
{
    // Keeps the drawable alive between leaving its parent and returning to the pool, whoever else
    // holds it.
    const Ref<engine::Drawable> kept = &tentacle;
    tentacle.RemoveFromParent();
    engine::Drawable::ReturnPoolDrawable(&tentacle);
}

// --- Vaskhorran

MonsterSpecialAbilityVaskhorran::MonsterSpecialAbilityVaskhorran()
    : MonsterSpecialAbilityTentacles({{{-300, 900}, {-470, 900}, {-640, 900}, {-800, 900}, {-1000, 900}}}, 4)
{
}

void MonsterSpecialAbilityVaskhorran::Activate(const Json& details)
{
    // These values must be set before the base is activated, which spawns from firstTentacles;
    // offsetY shifts each place chosen later.
    spawnedMonsterID = SafeRead::Int(details, "spawned_monster_id"_sym, 718);
    offsetY = float(SafeRead::Int(details, "tentacle_offset_y"_sym));
    firstTentacles.assign(3, spawnedMonsterID);
    MonsterSpecialAbilityTentacles::Activate(details);
}

}
