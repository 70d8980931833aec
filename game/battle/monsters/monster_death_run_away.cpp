/*
 * Lets the monster flee instead of falling: after the death actions and a short pause it runs in a
 * straight line to a point beyond the screen, where the death finishes. GoInternal picks the
 * target, the timer leads to StartRun, and the end of the run tween calls the finishing actions.
 * With gold_first those actions also run before the escape, without asking for deactivation.
 */
#include "game/battle/monsters/monster_death_run_away.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

namespace
{

constexpr float breath = 0.6f; // seconds before it runs

}

void MonsterDeathRunAway::GoInternal()
{
    if (!DoAtDeathActions(false))
        return;
    if (SafeRead::Bool(details, "gold_first"_sym)) {
        const Weak<Monster> dying = monster;
        // The monster may be gone after this in spite of the false, hence the weak handle and the
        // test that follows.
        DoDeathFinishedActions(false);
        if (!dying || !dying->Active())
            return; // its death waited for a cinematic, and ends at once
    }
    start = monster->Position();
    target = FindWayOut();
    waitTimer.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(controller);
    waitTimer.Start(breath, Bind<&MonsterDeathRunAway::StartRun>(this));
}

Vector2 MonsterDeathRunAway::FindWayOut() const
{
    const engine::Drawable& layer = controller->GameScreen().CharacterLayer();
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const float beyond = SafeRead::Float(details, "walk_off_dist"_sym, 60);
    // Two opposite screen corners, pushed outwards by the margin and converted to the layer's
    // coordinates, so that they can be compared with the monster's position.
    const Vector2 from = layer.GlobalToLocal({-beyond, -beyond});
    const Vector2 to = layer.GlobalToLocal(
        {static_cast<float>(screen.ScreenWidth) + beyond, static_cast<float>(screen.ScreenHeight) + beyond});
    if (!details.Has("dir"_sym))
        return {to.x, start.y};

    const auto [x, y] = SafeRead::DoubleRangeNoTag(details, "dir"_sym);
    Vector2 way = {static_cast<float>(x), static_cast<float>(y)};
    const float length = std::hypot(way.x, way.y);
    // A zero direction can't be normalised. With the target at the start, the run takes no time
    // and the death finishes.
    if (length < 0.00001f)
        return start;
    way = way / length;
    float distance = std::numeric_limits<float>::max();
    // Works out how far the monster can go until it meets the edge it is heading for on one axis,
    // and keeps the smaller result, so the first edge reached ends the run. From x 300 with a step
    // of 0.6 and an edge at 900 that is 1000. An axis with almost no movement is skipped, which
    // also avoids dividing by zero.
    const auto stopAt = [&distance](float place, float step, float least, float most) {
        if (std::abs(step) > 0.0001f)
            distance = std::min(distance, ((step > 0 ? most : least) - place) / step);
    };
    stopAt(start.x, way.x, from.x, to.x);
    stopAt(start.y, way.y, from.y, to.y);
    return start + way * distance;
}

void MonsterDeathRunAway::StartRun()
{
    engine::Drawable& graphic = monster->MonsterGraphic();
    if (const auto graphicID = SafeRead::NullableInt(details, "change_graphic_id"_sym)) {
        graphic.LoadFromGraphicID(*graphicID);
        graphic.gotoAndPlay(0);
    }
    if (target.x > start.x && SafeRead::Bool(details, "face_correct_dir"_sym, true))
        monster->SetFlipped(true);
    const bool knockedOut = SafeRead::Bool(details, "use_koed_animation"_sym);
    monster->SetAnimation(knockedOut ? "koed"_sym : "walk"_sym, true);
    graphic.SetStopAtEnd(false);
    graphic.play(); // also if it was stunned
    // The floor of 1 keeps the duration finite when the details give zero or less. At the usual
    // 400, a way of 800 units takes 2 seconds.
    const float speed = std::max(1.f, SafeRead::Float(details, "speed"_sym, 400));
    const auto move = [this](float part) { monster->SetPosition(start + (target - start) * part); };
    runTween.Init(Bind(this, move), engine::SimpleTween::EaseLinear, 0, 1, Distance(start, target) / speed);
    runTween.OnFinish = Bind(this, [this] { DoDeathFinishedActions(true); });
}

void MonsterDeathRunAway::Deactivate()
{
    waitTimer.Stop();
    runTween.Stop();
}

}
