#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// Plays one sequence of a node, up to a frame if wanted, and tells once whether it was played to its end: the node may
// change its graphic or its sequence meanwhile, or never get one. A node that was played to the end of a sequence stops
// at ends from then on (SetStopAtEnd).
class PlayWithCallback
{
public:
    using PlayCallback = base::Callback<void(bool finished)>;
    // Ends the play if it still runs; with true the callback hears of it. Afterwards it does nothing.
    using CancelFunction = base::Callback<void(bool stillMakeCallback)>;

    static CancelFunction Play(Drawable& node, std::int32_t sequence, PlayCallback callback = {},
        Drawable::PlayMode playMode = Drawable::PlayMode::Forwards, std::int32_t startFrame = 0,
        std::optional<std::int32_t> endFrame = {});
};

// The plays of one owner, who may cancel them all.
class ManagedAnimationCallbackSet : public base::Object
{
public:
    template <class... Arguments>
    PlayWithCallback::CancelFunction Play(Arguments&&... arguments)
    {
        std::erase_if(cancels, [](const auto& cancel) { return !cancel.GetReceiver(); }); // those that have ended
        return cancels.emplace_back(PlayWithCallback::Play(std::forward<Arguments>(arguments)...));
    }
    template <class... Arguments>
    PlayWithCallback::CancelFunction PlayNew(Arguments&&... arguments)
    {
        Cancel();
        return Play(std::forward<Arguments>(arguments)...);
    }
    void Cancel() // without their callbacks
    {
        for (const auto& cancel : std::exchange(cancels, {}))
            cancel(false);
    }

private:
    std::vector<PlayWithCallback::CancelFunction> cancels;
};

}
