/*
 * Places an arriving monster relative to the formation, plays its special sequence once and then
 * reports through OnDone. The end of the animation and Deactivate both lead to Finish, and
 * isActive lets just the first of them report.
 */
#include "game/battle/monsters/specials/monster_special_spawns.h"

#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"

namespace game
{

float MonsterSpecialSpawnAtFormation::Place() const
{
    return controller->GetFormation().FormationBounds().Right();
}

void MonsterSpecialSpawnAtFormation::Activate(const Json&)
{
    isActive = true;
    source->SetX(Place());
    // Without a special sequence there is no animation whose end could call Finish, so the arrival
    // is over at once.
    if (source->AnimationFrames().Special() == 0)
        Finish();
    else
        PlaySpecialSequence();
}

void MonsterSpecialSpawnAtFormation::PlaySpecialSequence()
{
    engine::Drawable& graphic = source->MonsterGraphic();
    graphic.SetStopAtEnd(true);
    graphic.AnimationCompleted.Add(Bind<&MonsterSpecialSpawnAtFormation::Finish>(this));
    graphic.SetSequence(source->AnimationFrames().Special());
    graphic.gotoAndPlay(0);
}

void MonsterSpecialSpawnAtFormation::Finish()
{
    if (!std::exchange(isActive, false))
        return;
    // Handlers are used again, so the graphic must not keep a callback to this one.
    if (source)
        source->MonsterGraphic().AnimationCompleted.Remove(Bind<&MonsterSpecialSpawnAtFormation::Finish>(this));
    OnDone();
}

void MonsterSpecialSpawnDirrask::Activate(const Json&)
{
    isActive = true;
    source->SetX(Place());
    PlaySpecialSequence();
}

float MonsterSpecialSpawnDirrask::Place() const
{
    const float front = MonsterSpecialSpawnAtFormation::Place();
    // Halfway between the front and the right edge, but at least 250 ahead. With a width of 1200,
    // a front at 400 gives 800, and one at 900 gives 1150 instead of 1050.
    return std::max(front + 250, front + (controller->PlayAreaRect().PlayArea().width - front) / 2);
}

}
