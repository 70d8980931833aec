#pragma once

#include "base/callback.h"
#include "base/dictionary.h"
#include "base/singleton.h"

#include <exception>

namespace engine
{

// Which step a frame callback gets: the game's, scaled, in every pass; or the true one, once per engine frame.
enum class FrameTime : std::uint8_t { Game, Real };

using EnterFrameUpdate = base::Callback<void(float)>;

// Whom a registration keeps besides its owner: the receivers of what the owner calls on the way, and of what it calls
// at its end.
enum class KeptFor : std::uint8_t { Update, Finish };

// The one place where objects ask to be called in every pass. Each has one callback; asking again changes only the time
// base. While it is registered, the manager keeps the owner and whatever it works for; an owner that it can't keep,
// since it stands on the stack or in a list, may end at any time. Changes made during a pass count from the next one
// on.
class EnterFrameManager : public base::Object, public base::Singleton<EnterFrameManager>
{
public:
    void Add(base::Object* owner, EnterFrameUpdate update, FrameTime time = FrameTime::Game,
        base::Object* worksFor = nullptr, base::Object* finishesFor = nullptr)
    {
        enterFrameQueue.Add(*owner, std::move(update), time, {worksFor, finishesFor});
    }
    void Remove(base::Object* owner) { enterFrameQueue.Remove(*owner); }
    void Keep(const base::Object& owner, KeptFor what, base::Object* receiver); // if the owner is registered
    void EnterFrame(float timeElapsed, float realTimeElapsed);

    // The same after the display tree's update.
    void AddPostFrame(base::Object* owner, EnterFrameUpdate update, FrameTime time = FrameTime::Game,
        base::Object* worksFor = nullptr)
    {
        postFrameQueue.Add(*owner, std::move(update), time, {worksFor, nullptr});
    }
    void RemovePostFrame(base::Object* owner) { postFrameQueue.Remove(*owner); }
    void PostFrame(float timeElapsed, float realTimeElapsed) { Run(postFrameQueue, timeElapsed, realTimeElapsed); }

    float CurrentFrameTimeElapsed = 0;
    float CurrentFrameRealTimeElapsed = 0;

    // For Subscriptions: listen(EnterFrameManager::Instance(), Bind<&X::Update>(this)).
    template <auto Method>
    void Add(base::BoundMethod<Method> bound)
    {
        if (base::Object* owner = bound.receiver.Find())
            Add(owner, bound);
    }
    template <auto Method>
    void Remove(base::BoundMethod<Method> bound)
    {
        if (base::Object* owner = bound.receiver.Find())
            Remove(owner);
    }

    // Set once the game runs: an exception then ends one callback, not the pass.
    base::Callback<void(std::exception_ptr)> OnException;
    template <class F>
    void Guarded(const F& callback)
    {
        if (!OnException)
            return callback();
        try {
            callback();
        } catch (...) {
            OnException(std::current_exception());
        }
    }

private:
    using Receivers = std::array<base::Object*, 2>; // by KeptFor

    struct Registration {
        EnterFrameUpdate update;
        FrameTime time;
        bool ends; // at the next pass
        base::Ref<base::Object> owner;
        std::array<base::Ref<base::Object>, 2> worksFor = {}; // by KeptFor

        void Keep(const Receivers& receivers);
    };
    using Registry = base::Dictionary<base::detail::Receiver, Registration>;

    struct CallbackQueue {
        Registry callbacks;
        Registry toAdd;
        std::vector<base::detail::Receiver> toRemove;

        void Add(base::Object& owner, EnterFrameUpdate update, FrameTime time, const Receivers& worksFor);
        void Remove(base::Object& owner);
        void ApplyChanges();
    };

    void Run(CallbackQueue& queue, float timeElapsed, float realTimeElapsed);

    CallbackQueue enterFrameQueue;
    CallbackQueue postFrameQueue;
};

}
