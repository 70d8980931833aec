/*
 * Plays a monster's death in which a figure flies in, strikes and flies on off the screen.
 * GoInternal pauses the monster and starts the flight, and the end of the horizontal tween calls
 * Strike. That either finishes the death at once or leaves the dead monster until a timer, an
 * animation or a warp calls Vanish. Several of these can be pending together; Deactivate clears
 * onStage, after which late calls of Vanish do nothing.
 */
#include "game/effects/generic/monsters/monster_death_morivex_kills_monster.h"

#include "engine/core/simple_tween.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

using engine::SimpleTween;

// The flying figure. Its tweens keep it, so that it leaves the screen after the monster has gone.
class MonsterDeathMorivexKillsMonster::Flight : public base::Object
{
public:
    void FlyOn(float to, float time)
    {
        X.Init(Bind<&engine::Drawable::SetX>(Figure.Get()), SimpleTween::EaseLinear, Figure->X(), to, time);
        X.OnFinish = Bind<&Flight::End>(this);
    }
    // Serves both as the normal end of the flight and, through Deactivate, as an early one, hence
    // it stops both tweens itself.
    void End()
    {
        X.Stop();
        Y.Stop();
        Figure->RemoveFromParent();
    }

    const Ref<engine::Drawable> Figure = New<engine::Drawable>();
    SimpleTween X;
    SimpleTween Y;
};

void MonsterDeathMorivexKillsMonster::GoInternal()
{
    monster->Pause();
    if (!DoAtDeathActions(false))
        return;
    onStage = true;
    const auto number = [this](Symbol key, std::int32_t usual) { return float(SafeRead::Int(details, key, usual)); };
    start = {number("morivex_start_position_x"_sym, -100),
        monster->Y() + number("morivex_start_position_offset_y"_sym, -300)};
    end = {number("morivex_end_position_x"_sym, 2020), monster->Y() + number("morivex_end_position_offset_y"_sym, -30)};
    // Flight times are distances divided by this, so a zero or negative value in the details must
    // not get through.
    speed = std::max(1.f, SafeRead::Float(details, "morivex_move_speed"_sym, 100));

    flight = New<Flight>();
    // Without a screen the figure is neither loaded nor shown, but the tweens still run, so the
    // death takes just as long.
    if (!controller->GameInstance().IsHeadless()) {
        engine::Drawable& figure = *flight->Figure;
        figure.LoadFromGraphicID(SafeRead::Int(details, "morivex_graphic"_sym));
        controller->GetArea().MonsterLayer().addChild(&figure);
        figure.SetPosition(start);
        figure.SetZ(999999);
        figure.play();
    }
    // From -100 to a monster at 900 with speed 100 this gives 10 seconds. As the tween eases in,
    // the speed is an average.
    const float time = std::abs(monster->X() - start.x) / speed;
    const auto flyToMonster = [this](float part) {
        flight->Figure->SetX(start.x + part * (monster->X() - start.x));
    }; // the monster may move during the flight
    flight->X.Init(Bind(this, flyToMonster), SimpleTween::QuadEaseIn, 0, 1, time);
    flight->X.OnFinish = Bind<&MonsterDeathMorivexKillsMonster::Strike>(this);
    // Takes the same time as the horizontal tween, so the figure reaches the height of the strike
    // together with the monster's x. Unlike x, this height is fixed at the start.
    flight->Y.Init(Bind<&engine::Drawable::SetY>(flight->Figure.Get()), SimpleTween::QuadEaseOut, start.y, end.y, time);
}

void MonsterDeathMorivexKillsMonster::Strike()
{
    // The member is emptied first, so a Deactivate from now on no longer ends the flight and the
    // figure can leave the screen. From 900 to 2020 with speed 100 it takes 11.2 seconds.
    std::exchange(flight, nullptr)->FlyOn(end.x, std::abs(end.x - monster->X()) / speed);
    controller->GameScreen().ShakeScreen(25, 0.5f);
    monster->Resume();
    const std::int32_t warp = controller->GameInstance().IsHeadless() ? 0 : SafeRead::Int(details, "warp_graphic"_sym);
    const std::int32_t seconds = SafeRead::Int(details, "time_until_remove"_sym);
    const std::int32_t sequence = SafeRead::Int(details, "special_death_animation_sequence"_sym);
    // With nothing to wait for, the monster is hidden and the death finished in one go.
    if (warp <= 0 && seconds <= 0 && sequence <= 0) {
        monster->HideMonsterAtDeath();
        return DoDeathFinishedActions(true);
    }
    // The monster is dead, and vanishes a little later.
    DoDeathFinishedActions(false);
    if (!onStage || monster->AvailableForEffects())
        return; // the monster has gone, or rises again
    if (seconds > 0)
        vanishTimer.Start(float(seconds), Bind<&MonsterDeathMorivexKillsMonster::Vanish>(this));
    if (sequence > 0)
        plays.Play(monster->MonsterGraphic(), sequence, Bind<&MonsterDeathMorivexKillsMonster::Vanish>(this));
    if (warp > 0 && onStage)
        PlayWarp(warp);
}

// The warp plays to its end, whenever the monster vanishes in it.
void MonsterDeathMorivexKillsMonster::PlayWarp(std::int32_t graphicID)
{
    const auto number = [this](Symbol key) { return float(SafeRead::Int(details, key)); };
    const auto warp = New<engine::Drawable>();
    warp->LoadFromGraphicID(graphicID);
    warp->SetPosition(
        monster->Position() + Vector2{number("warp_graphic_offset_x"_sym), number("warp_graphic_offset_y"_sym)});
    warp->SetZ(warp->Y() + number("warp_graphic_offset_z"_sym));
    controller->GetArea().MonsterLayer().addChild(warp);
    // The warp can outlast this handler, so it holds the handler weakly.
    const auto vanish = [death = Weak<MonsterDeathMorivexKillsMonster>(this)] {
        if (death)
            death->Vanish();
    };
    // Without a frame in the details the monster vanishes when the warp ends. With one it vanishes
    // at that frame, and the call at the end finds it gone if Deactivate has run.
    const std::int32_t frame = SafeRead::Int(details, "warp_remove_monster_frame"_sym, -1);
    if (frame >= 0)
        warp->SetFrameEvent(0, frame, Bind(warp, vanish));
    engine::PlayWithCallback::Play(*warp, 0, Bind(warp, [vanish, ended = warp.Get()] {
        ended->RemoveFromParent();
        vanish();
    }));
}

void MonsterDeathMorivexKillsMonster::Vanish()
{
    if (!onStage)
        return;
    monster->HideMonsterAtDeath();
    // While the monster waits for an end cinematic it is only hidden; the death is not finished
    // from here.
    if (!monster->WaitingForEndCinematic())
        DoDeathFinishedActions(true);
}

void MonsterDeathMorivexKillsMonster::Deactivate()
{
    onStage = false;
    vanishTimer.Stop();
    plays.Cancel();
    // There is still a flight here only if the strike has not happened yet.
    if (const Ref<Flight> ended = std::exchange(flight, nullptr))
        ended->End();
}

}
