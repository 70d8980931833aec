/*
 * Helpers for drawables that convert points by way of global coordinates, spread a callback over
 * the frames of a sequence, and log the sequences of a graphic.
 */
#include "engine/display/utils_drawable.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/node/drawable.h"

namespace engine::Utils
{

base::Vector2 TransformPoint(
    const Drawable& fromSpace, const Drawable& toSpace, base::Vector2 fromOffset, base::Vector2 toOffset)
{
    // `toOffset` is added last, so it is in the coordinates of the target.
    return toOffset + toSpace.GlobalToLocal(fromSpace.LocalToGlobal(fromOffset));
}

void MapAnimationSubSequenceToCallback(Drawable& drawable, std::int32_t sequence, std::optional<std::int32_t> start,
    std::optional<std::int32_t> end, const base::Callback<void(float, bool)>& callback, bool add)
{
    if (!callback)
        return;
    // Without bounds the whole sequence is covered. If `last` is before `first`, nothing is
    // registered.
    const std::int32_t first = start.value_or(0), last = end.value_or(drawable.GetSequenceLength(sequence) - 1);
    for (std::int32_t frame = first; frame <= last; ++frame) {
        // From 2 to 6, frame 4 reports 0.5. A single frame reports 1, which avoids 0 / 0.
        const float fraction = last > first ? static_cast<float>(frame - first) / static_cast<float>(last - first) : 1;
        // Captured by value, since the event runs after this function has returned.
        const auto tell = [callback, fraction, finished = frame == last] { callback(fraction, finished); };
        drawable.SetFrameEvent(sequence, frame, base::Bind(&drawable, tell), add);
    }
}

void PrintGraphicDebugInfo(const Drawable* drawable)
{
    if (!drawable)
        return;
    std::string text = base::Concat("Graphic: ", drawable->GraphicName(), " [id: ", drawable->GraphicID(), "] has ",
        drawable->NumSequences(), " sequence(s).");
    for (std::int32_t i = 0; i < drawable->NumSequences(); ++i)
        text += base::Concat("\n - Sequence ", i, " is ", drawable->GetSequenceLength(i), " frame(s) long.");
    base::Log::Info(text);
}

}
