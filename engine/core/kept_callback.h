#pragma once

#include "engine/core/enter_frame_manager.h"

namespace engine
{

// What a timer or tween calls, a field of it. While the timer runs, the frame manager keeps the receiver of the
// callback, also when it is set on the way.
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

    // Keeps somebody else instead: for callbacks that only pass the call on. Until the next one is set.
    void WorkFor(base::Object* receiver)
    {
        worksFor = receiver ? ReceiverOf(*receiver) : base::detail::Receiver();
        if (EnterFrameManager* manager = EnterFrameManager::Existing())
            manager->Keep(timer, what, receiver);
    }
    base::Object* WorksFor() const { return worksFor.Find(); }

private:
    base::Object& timer;
    base::detail::Receiver worksFor;
};

}
