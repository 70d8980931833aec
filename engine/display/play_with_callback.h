#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// Plays a sequence of a node, optionally up to a frame, and calls back exactly once with whether it reached the end.
// The node may change its graphic or sequence meanwhile, or never get a graphic. A play also ends when its node is
// taken from its parent, since nobody may put it back. After a sequence was played to its end the node has
// SetStopAtEnd.
class PlayWithCallback
{
public:
    using PlayCallback = base::Callback<void(bool finished)>;
    // Cancels the play if it is still running; with true the callback is called. Later calls do nothing.
    using CancelFunction = base::Callback<void(bool stillMakeCallback)>;

    static CancelFunction Play(Drawable& node, std::int32_t sequence, PlayCallback callback = {},
        Drawable::PlayMode playMode = Drawable::PlayMode::Forwards, std::int32_t startFrame = 0,
        std::optional<std::int32_t> endFrame = {});
};

// The plays of one owner, who can cancel them all.
class ManagedAnimationCallbackSet : public base::Object
{
public:
    template <class... Arguments>
    PlayWithCallback::CancelFunction Play(Arguments&&... arguments)
    {
        std::erase_if(cancels, [](const auto& cancel) { return !cancel.GetReceiver(); }); // finished ones
        return cancels.emplace_back(PlayWithCallback::Play(std::forward<Arguments>(arguments)...));
    }
    template <class... Arguments>
    PlayWithCallback::CancelFunction PlayNew(Arguments&&... arguments)
    {
        Cancel();
        return Play(std::forward<Arguments>(arguments)...);
    }
    void Cancel() // doesn't call their callbacks
    {
        for (const auto& cancel : std::exchange(cancels, {}))
            cancel(false);
    }

private:
    std::vector<PlayWithCallback::CancelFunction> cancels;
};

}
