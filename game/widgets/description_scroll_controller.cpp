/*
 * Scrolls a group of texts by one shared position that runs between 0 and total, with a rest at
 * either end. Texts are added first, then Start resets the position and registers Update, which is
 * called for the frames until Stop. Update also unregisters itself once the first text has left
 * the screen, and Resume goes on from the same position.
 */
#include "game/widgets/description_scroll_controller.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/text/tmp_text.h"

namespace game
{

void DescriptionScrollController::AddText(engine::Drawable& text, float offset)
{
    texts.push_back({&text, offset});
    text.tmpText().SetOffset({0, offset});
}

void DescriptionScrollController::Start(float amount, float pixelsPerSecond)
{
    total = amount;
    speed = pixelsPerSecond;
    position = rested = 0;
    goesDown = true;
    Resume();
}

void DescriptionScrollController::Resume()
{
    // With a total of 0, as after Clear, nothing is registered and the texts stay where they are.
    if (total > 0)
        engine::EnterFrameManager::Instance().Add(
            this, Bind<&DescriptionScrollController::Update>(this), engine::FrameTime::Real);
}

void DescriptionScrollController::Stop()
{
    engine::EnterFrameManager::Instance().Remove(this);
}

void DescriptionScrollController::Clear()
{
    Stop();
    texts.clear();
    total = 0;
}

void DescriptionScrollController::Update(float elapsed)
{
    constexpr float restTime = 2.5f;
    if (texts.empty() || !texts.front().node->AttachedToRoot())
        return Stop(); // its card was closed, or scrolled out of view
    if (rested < restTime) {
        rested += elapsed;
        return;
    }
    // The step is cut off at the end, so the comparison below is exact. With a total of 40 and a
    // speed of 20, one way takes about 2 seconds after the rest.
    const float end = goesDown ? total : 0, step = speed * elapsed;
    position = goesDown ? std::min(end, position + step) : std::max(end, position - step);
    for (const Text& text : texts)
        text.node->tmpText().SetOffset({0, text.offset - position});
    if (position == end) {
        goesDown = !goesDown;
        rested = 0;
    }
}

}
