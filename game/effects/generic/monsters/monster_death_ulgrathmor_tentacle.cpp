/*
 * Plays a monster's death as a chain of steps: a tentacle swings down onto it, stays for a while,
 * then moves sideways to an x fixed at the start, after which the death is reported as finished.
 * GoInternal starts the slam, and each step starts the next by callback, from Slammed to DragOff
 * to Done. Two more tentacles rise and sink alongside, but nothing waits for them. Deactivate
 * stops the tweens, the timer and the animation, whichever step is running.
 */
#include "game/effects/generic/monsters/monster_death_ulgrathmor_tentacle.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/background/scrolling_background_layer.h"

namespace game
{

using engine::SimpleTween;

namespace
{

// A greater y is lower: the front tentacle rises from 1850 to 1250, the back one from 1200 to 700.
constexpr Vector2 frontDown = {1200, 1850};
constexpr Vector2 backDown = {1200, 1200};
constexpr float frontUp = 1250; // y
constexpr float backUp = 700;

void Show(engine::Drawable& tentacle, engine::Drawable& layer, Vector2 place, float z, std::int32_t frame)
{
    layer.addChild(&tentacle);
    tentacle.SetPosition(place);
    tentacle.SetZ(z);
    tentacle.SetSequence(0, frame, true);
    tentacle.play();
}

}

void MonsterDeathUlgrathmorTentacle::GoInternal()
{
    monster->Pause();
    if (!DoAtDeathActions(false))
        return;
    // Fixed while the monster still stands where it died, though DragOff needs it only after the
    // wait. A monster at x 800 with an offset of -300 gives 500.
    dragTo = monster->X() + SafeRead::Float(details, "tentacle_end_position_offset_x"_sym);
    const float slamTime = SafeRead::Float(details, "slam_time"_sym, 0.1f);
    // Without a display only the pictures are left out. The slam still has to run, since its end
    // drives the rest of the death.
    if (!controller->GameInstance().IsHeadless())
        ShowTentacles(slamTime);
    slam.Init(Bind<&engine::Drawable::SetRotation>(killing.Get()), SimpleTween::StrongEaseIn,
        SafeRead::Float(details, "start_rotation"_sym), SafeRead::Float(details, "end_rotation"_sym, 90), slamTime);
    slam.OnFinish = Bind<&MonsterDeathUlgrathmorTentacle::Slammed>(this);
}

void MonsterDeathUlgrathmorTentacle::ShowTentacles(float slamTime)
{
    for (engine::Drawable* const tentacle : {killing.Get(), front.Get(), back.Get()})
        tentacle->LoadFromGraphicID(SafeRead::Int(details, "tentacle_graphic"_sym));
    Area& area = controller->GetArea();
    const Vector2 offset = {SafeRead::Float(details, "tentacle_start_position_offset_x"_sym),
        SafeRead::Float(details, "tentacle_start_position_offset_y"_sym)};
    Show(*killing, area.MonsterLayer(), monster->Position() + offset, 999999, 0);
    killing->SetRotation(SafeRead::Float(details, "start_rotation"_sym));
    Show(*front, area.MonsterLayer(), frontDown, 99999, 0);
    front->SetRotation(190);
    Show(*back, area.GetParalaxBackground().MidLayer(), backDown, 99999, 6);
    back->SetRotation(200);
    const auto rise = [](SimpleTween& tween, engine::Drawable& tentacle, float to, float time) {
        tween.Init(Bind<&engine::Drawable::SetY>(&tentacle), SimpleTween::StrongEaseOut, tentacle.Y(), to, time);
    };
    // With the default slam_time of 0.1 the front one takes 0.1 and the back one 0.05, so the back
    // one is up before the slam lands.
    rise(frontTween, *front, frontUp, slamTime);
    rise(backTween, *back, backUp, slamTime / 2);
}

void MonsterDeathUlgrathmorTentacle::Slammed()
{
    // Above 0 the sequence is played and the monster hidden at its end, at 0 it is hidden at once,
    // and below 0 it stays visible. The wait that follows doesn't depend on the length of the
    // animation.
    const std::int32_t sequence = SafeRead::Int(details, "special_death_animation_sequence"_sym);
    monster->Resume();
    if (sequence > 0)
        plays.Play(monster->MonsterGraphic(), sequence, Bind(this, [this] { monster->HideMonsterAtDeath(); }));
    else if (sequence == 0)
        monster->HideMonsterAtDeath();
    waitTimer.Start(SafeRead::Float(details, "wait_time"_sym), Bind<&MonsterDeathUlgrathmorTentacle::DragOff>(this));
    controller->GameScreen().ShakeScreen(35, 1);
    killing->stop();
}

void MonsterDeathUlgrathmorTentacle::DragOff()
{
    const float time = SafeRead::Float(details, "drag_time"_sym);
    drag.Init(Bind<&engine::Drawable::SetX>(killing.Get()), SimpleTween::EaseLinear, killing->X(), dragTo, time);
    drag.OnFinish = Bind<&MonsterDeathUlgrathmorTentacle::Done>(this);
    // Both sink from wherever they are now. With a drag_time of 1.2 the front one takes 1.2, as
    // long as the drag, and the back one 1.
    frontTween.Init(
        Bind<&engine::Drawable::SetY>(front.Get()), SimpleTween::StrongEaseOut, front->Y(), frontDown.y, time);
    backTween.Init(
        Bind<&engine::Drawable::SetY>(back.Get()), SimpleTween::StrongEaseOut, back->Y(), backDown.y, time / 1.2f);
}

void MonsterDeathUlgrathmorTentacle::Done()
{
    Deactivate(); // the monster may stay, to rise again
    DoDeathFinishedActions(true);
}

void MonsterDeathUlgrathmorTentacle::Deactivate()
{
    for (SimpleTween* const tween : {&slam, &drag, &frontTween, &backTween})
        tween->Stop();
    waitTimer.Stop();
    plays.Cancel();
    for (engine::Drawable* const tentacle : {killing.Get(), front.Get(), back.Get()})
        tentacle->RemoveFromParent();
}

}
