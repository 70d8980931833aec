/*
 * Plays one effect of a cinematic and reports when it is over. Run picks the effect by its kind;
 * flash, shake and debris return their length in seconds, which FinishAfter turns into a timer,
 * while a visible dragon queues the callback behind its own animation. Headless parties draw
 * nothing but still wait, so the flow of the cinematic is the same for them. The settings are read
 * from the kept record at each run. The drawables come from a shared pool, so each effect has to
 * set the state it relies on before its animation starts.
 */
#include "base/random.h"
#include "base/singleton.h"
#include "engine/core/simple_timer.h"
#include "engine/display/drawable_animator_pool.h"
#include "engine/display/drawable_bitmap.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

using engine::Drawable;

// The pool of the cinematics' effects, which return by themselves.
class EffectPool : public engine::DrawableAnimatorPool, public base::Singleton<EffectPool>
{
};

// One white point for all flashes.
struct WhitePoint : base::Object, base::Singleton<WhitePoint> {
    // A single pixel is enough, because Flash stretches it over the screen through the node's
    // scale.
    WhitePoint()
    {
        bitmap.DrawFilledRectangle({0, 0, 1, 1}, base::Color::White);
        bitmap.Apply();
    }
    engine::DrawableBitmap bitmap{"cinematic_flash", 1, 1};
};

// The bounds are narrowed to float before the draw, since the generator is asked for a float.
float Random(std::pair<double, double> range)
{
    return base::SharedRandom().NextFloat(static_cast<float>(range.first), static_cast<float>(range.second));
}

}

// The whole record is kept, because which settings matter depends on the kind and the effects read
// them when they run.
CinematicAction::CinematicAction(const Json& record)
    : PerformWhen(SafeRead::Bool(record, "pre_text"_sym) ? CinematicWhen::Pre : CinematicWhen::Post),
      kind(SafeRead::GetSymbol(record, "action"_sym)),
      details(record)
{
}

// The effect is an argument of FinishAfter, so it has already started when its length reaches the
// timer. An unknown kind calls back at once; otherwise whoever waits for this action would wait
// forever.
void CinematicAction::Run(OstvarsGameController& controller, Callback<void()> onFinished)
{
    if (kind == "flash"_sym)
        FinishAfter(Flash(controller), controller, std::move(onFinished));
    else if (kind == "screen_shake"_sym)
        FinishAfter(Shake(controller), controller, std::move(onFinished));
    else if (kind == "drop_debris"_sym)
        FinishAfter(DropDebris(controller), controller, std::move(onFinished));
    else if (kind == "dragon"_sym)
        SendDragon(controller, std::move(onFinished));
    else
        onFinished();
}

// The timer lives as long as it runs; it waits while the party doesn't.
void CinematicAction::FinishAfter(float seconds, OstvarsGameController& controller, Callback<void()> onFinished)
{
    // Here the callback comes before Run has returned, for example when debris is asked for with 0
    // pieces. Callers must be ready for that.
    if (seconds <= 0)
        return onFinished();
    const auto timer = New<engine::SimpleTimer>();
    QuellaneGameInstance* const party = &controller.GameInstance();
    timer->PlayCondition = Bind(party, [party] { return party->State() == InstanceState::Running; });
    timer->Start(seconds, std::move(onFinished));
}

float CinematicAction::Flash(OstvarsGameController& controller) const
{
    const float seconds = SafeRead::Float(details, "time"_sym, 1);
    // The length is returned even when nothing is drawn, so turning flashes off doesn't change the
    // timing of the cinematic.
    if (UserOptions::Instance().DisableFlashingEffects || controller.GameInstance().IsHeadless())
        return seconds;
    const auto animator = EffectPool::Instance().GetNextObject();
    Drawable& node = animator->GetDrawable();
    node.LoadFromGraphicName(WhitePoint::Instance().bitmap.Drawable()->GraphicName());
    const Vector2 size = engine::EngineSettings::Instance().ScreenSize();
    // The bitmap measures 1 by 1, so the scale equals the size: a screen of 1280 by 720 needs the
    // scales 1280 and 720.
    node.SetScaleX(size.x);
    node.SetScaleY(size.y);
    node.SetPosition({});
    // No other finite Z can be greater than this one.
    node.SetZ(std::numeric_limits<float>::max());
    // Keeps the node invisible until the tween takes over, which begins at full white and fades:
    // at t = 0.25 the alpha is 0.75.
    node.SetAlpha(0);
    animator->AppendActionSetParent(&controller.GameScreen().UILayer());
    animator->AppendActionTween(Bind(animator.Get(), [](Drawable& flash, float t) { flash.SetAlpha(1 - t); }), seconds);
    animator->StartAnimation();
    return seconds;
}

float CinematicAction::Shake(OstvarsGameController& controller) const
{
    const float seconds = SafeRead::Float(details, "time"_sym, 0.4f);
    // A headless party skips the shake itself but still waits for its length.
    if (!controller.GameInstance().IsHeadless())
        controller.GameScreen().ShakeScreen(SafeRead::Float(details, "strength"_sym, 25), seconds);
    return seconds;
}

// Done when the last piece has landed; then they fade.
float CinematicAction::DropDebris(OstvarsGameController& controller) const
{
    constexpr float above = -50; // where they begin to fall
    std::vector<std::int32_t> graphics = SafeRead::ListInt(details, "graphic_ids"_sym);
    // An empty list must not get past this point, since the loop below picks an index from it for
    // each piece.
    if (graphics.empty())
        graphics = {5398, 5399, 5400};
    const auto scales = SafeRead::DoubleRangeNoTag(details, "scale"_sym, 1);
    const auto dropTimes
        = details.Has("drop_time"_sym) ? SafeRead::DoubleRangeNoTag(details, "drop_time"_sym) : std::pair(0.5, 0.85);
    const GamePlayAreaRect& place = controller.PlayAreaRect();
    const Rect formation = controller.GetFormation().FormationBounds();
    // By default the pieces land to the right of the formation: with bounds at x = 100 and a width
    // of 300 they start from 400. With include_formation they can fall anywhere from 0 on.
    const double left = SafeRead::Bool(details, "include_formation"_sym) ? 0 : formation.x + formation.width;
    float longest = 0;
    // At most 1000 pieces. Zero or a negative number skips the loop, and the returned length of 0
    // makes FinishAfter call back at once.
    for (std::int32_t count = std::min(SafeRead::Int(details, "pieces"_sym, 3), 1000); count > 0; --count) {
        const std::int32_t graphic = graphics[static_cast<std::size_t>(
            base::SharedRandom().Next(0, static_cast<std::int32_t>(graphics.size())))];
        const float scale = Random(scales);
        const float x = Random({left, place.PlayAreaRight()});
        // Between 0.1 and 0.35 seconds of waiting, so that the pieces don't all start together.
        const float hold = 0.1f + Random({0, 0.25});
        const float drop = Random(dropTimes);
        // This is the distance to fall, not a height on the screen. For a landing height of 400 it
        // is 400 + 50 = 450, and the tween's t * 450 - 50 then runs from -50 to 400.
        const float ground = static_cast<float>(place.GetRandomSpawnY(0, 1)) - above;
        // The fade isn't counted. With the default drop times the longest possible result is 0.35
        // + 0.85 = 1.2 seconds.
        longest = std::max(longest, hold + drop);
        // This check has to come after the draws above, because the hold and drop times decide the
        // length for headless parties too.
        if (controller.GameInstance().IsHeadless())
            continue;
        const auto animator = EffectPool::Instance().GetNextObject();
        Drawable& node = animator->GetDrawable();
        node.LoadFromGraphicID(graphic);
        node.SetAlpha(1);
        node.SetScale(scale);
        node.SetZ(0);
        node.SetXYUnrounded(x, above);
        animator->AppendActionSetParent(&controller.GameScreen().CharacterLayer());
        animator->AppendActionWaitDelay(hold);
        // The values are captured by copy, as the tween runs long after this pass of the loop has
        // ended.
        animator->AppendActionTween(
            Bind(
                animator.Get(), [x, ground](Drawable& piece, float t) { piece.SetXYUnrounded(x, t * ground + above); }),
            drop);
        animator->AppendActionTween(
            Bind(animator.Get(), [](Drawable& piece, float t) { piece.SetAlpha(1 - t); }), 0.25f);
        animator->StartAnimation();
    }
    return longest;
}

// The dragon crosses the screen from right to left, once its graphic has loaded and its width is known.
void CinematicAction::SendDragon(OstvarsGameController& controller, Callback<void()> onFinished) const
{
    // The lower bound of 1 keeps the divisions by speed below from meeting zero or a negative
    // number.
    const float speed = std::max(1.0f, SafeRead::Float(details, "dragon_speed"_sym, 100));
    const Rect& area = controller.PlayAreaRect().PlayArea();
    const float screen = area.Right();
    const std::int32_t graphic = SafeRead::Int(details, "dragon_graphic"_sym);
    // With no graphic there is no width to add, so the wait covers the screen alone: 1280 at a
    // speed of 100 gives 12.8 seconds.
    if (graphic < 1 || controller.GameInstance().IsHeadless())
        return FinishAfter(screen / speed, controller, std::move(onFinished));
    const auto animator = EffectPool::Instance().GetNextObject();
    const float y = area.y + area.height / 2;
    Drawable& node = animator->GetDrawable();
    node.SetAlpha(SafeRead::Float(details, "dragon_alpha"_sym, 1));
    node.SetScale(1);
    node.SetZ(0);
    animator->AppendActionLoadGraphic(graphic);
    // Runs after the load, when Width() can be used. The dragon starts one width beyond the right
    // edge and ends one width beyond the left: for a screen of 1280 and a width of 200 it goes
    // from 1480 to -200, a way of 1680, which takes 16.8 seconds at a speed of 100.
    const auto cross = [dragon = animator.Get(), screen, speed, y](Drawable& loaded) {
        const float from = screen + loaded.Width();
        const float way = from + loaded.Width();
        loaded.SetXYUnrounded(from, y);
        // Put at the front of the queue, because onFinished is already waiting in it and must come
        // after the crossing.
        dragon->PrependAction(dragon->CreateTweenAction(
            Bind(dragon, [from, way, y](Drawable& flying, float t) { flying.SetXYUnrounded(from - t * way, y); }),
            way / speed));
    };
    animator->AppendActionDrawableCallback(Bind(animator.Get(), cross));
    animator->AppendAction(std::move(onFinished), true);
    // Added last but put in front, so the dragon has its layer before the graphic loads.
    animator->PrependAction(animator->CreateSetParentAction(&controller.GameScreen().FullScreenEffectLayer()));
    node.SetXYUnrounded(2 * screen, y); // out of sight until then
    animator->StartAnimation();
}

}
