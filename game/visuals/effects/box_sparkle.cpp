/*
 * Moves a head around the edge of a rectangle in fixed steps and places a spark at each stop,
 * taken in turn from a ring of sprites. Start hooks Update into the frame loop and Stop unhooks
 * it. Fading happens in Update too, so sparks already placed stay as they are after Stop.
 */
#include "game/visuals/effects/box_sparkle.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"

namespace game
{

namespace
{

// With a spark every 0.05 seconds, each is taken again after about 2.25 seconds. By then it has
// lost 0.2 * 2.25 = 0.45 of its alpha and scale.
constexpr std::size_t TrailLength = 45;
constexpr float FadePerSecond = 0.2f;
constexpr float StepTime = 0.05f;
constexpr float StepLength = 8;

}

BoxSparkle::BoxSparkle(std::string_view graphicName, const Rect& box)
{
    SetRect(box);
    for (std::size_t i = 0; i < TrailLength; ++i) {
        trail.push_back(New<engine::Drawable>(graphicName));
        trail.back()->SetAdditive(true);
    }
}

void BoxSparkle::SetRect(const Rect& box)
{
    size = {box.width, box.height};
}

void BoxSparkle::Start()
{
    active = true;
    engine::EnterFrameManager::Instance().Add(this, Bind<&BoxSparkle::Update>(this));
}

void BoxSparkle::Stop()
{
    if (!active)
        return;
    active = false;
    engine::EnterFrameManager::Instance().Remove(this);
}

void BoxSparkle::Update(float elapsed)
{
    for (const Ref<engine::Drawable>& spark : trail) {
        spark->SetRotation(spark->Rotation() + 1);
        spark->SetAlpha(std::max(0.0f, spark->Alpha() - FadePerSecond * elapsed));
        spark->SetScale(std::max(0.0f, spark->ScaleX() - FadePerSecond * elapsed));
    }
    timeToNext -= elapsed;
    if (timeToNext >= 0)
        return;
    // Set anew rather than added to, so a long frame still places just one spark and the head
    // slows down instead of jumping.
    timeToNext = StepTime;
    engine::Drawable& spark = *trail[next];
    next = (next + 1) % trail.size();
    spark.SetAlpha(1);
    spark.SetScale(1);
    spark.SetRotation(spark.Rotation() + 180 * engine::LooksPart());
    spark.SetPosition(head);
    spark.RemoveFromParent();
    addChild(&spark);

    // An overshoot is cut back to the corner before the turn. With a width of 100 the head goes
    // from 96 to 104, is set to 100 and then heads down.
    head += direction * StepLength;
    if (direction.x > 0 && head.x > size.x) {
        head.x = size.x;
        direction = {0, 1};
    } else if (direction.y > 0 && head.y > size.y) {
        head.y = size.y;
        direction = {-1, 0};
    } else if (direction.x < 0 && head.x < 0) {
        head.x = 0;
        direction = {0, -1};
    } else if (direction.y < 0 && head.y < 0) {
        head.y = 0;
        direction = {1, 0};
    }
}

}
