#pragma once

#include "engine/core/enter_frame_manager.h"

namespace engine
{

// A callback of a timer or tween. While the timer runs, the frame manager keeps the callback's receiver alive, also if
// it is set later.
template <class Signature, KeptFor what>
class KeptCallback : public base::Callback<Signature>
{
    using Plain = base::Callback<Signature>;

public:
    explicit KeptCallback(base::Object& timer) : timer(timer) { }
    KeptCallback(const KeptCallback&) = delete;
    KeptCallback& operator=(const KeptCallback& other) { return *this = Plain(other); }
    KeptCallback& operator=(Plain callback)
    {
        Plain::operator=(std::move(callback));
        WorkFor(Plain::GetReceiver());
        return *this;
    }

    // Keeps another object alive instead, for callbacks that only forward the call. Valid until the next callback is
    // set.
    void WorkFor(base::Object* receiver)
    {
        const auto now = receiver ? ReceiverOf(*receiver) : base::detail::Receiver();
        if (std::exchange(worksFor, now) == now)
            return;
        if (EnterFrameManager* manager = EnterFrameManager::Existing())
            manager->Keep(timer, what, receiver);
    }
    base::Object* WorksFor() const { return worksFor.Find(); }

private:
    base::Object& timer;
    base::detail::Receiver worksFor;
};

}
