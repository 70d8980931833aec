#pragma once

#include "base/callback.h"
#include "base/singleton.h"

#include <exception>

namespace engine
{

// The time that a frame callback gets: scaled game time in every pass, or real time once per engine frame.
enum class FrameTime : std::uint8_t { Game, Real };

using EnterFrameUpdate = base::Callback<void(float)>;

// Objects that a registration keeps alive besides its owner: receivers of the owner's update callback and of its finish
// callback.
enum class KeptFor : std::uint8_t { Update, Finish };

// Calls registered objects in every pass. Each owner has one callback; adding it again only changes the time base. A
// registration keeps the owner, and the receivers of its callbacks, alive. Owners on the stack or in a list can't be
// kept alive and may end at any time. Changes during a pass take effect in the next one.
class EnterFrameManager : public base::Object, public base::Singleton<EnterFrameManager>
{
public:
    void Add(base::Object* owner, EnterFrameUpdate update, FrameTime time = FrameTime::Game,
        base::Object* worksFor = nullptr, base::Object* finishesFor = nullptr)
    {
        enterFrameQueue.Add(*owner, std::move(update), time, {worksFor, finishesFor});
    }
    void Remove(base::Object* owner) { enterFrameQueue.Remove(*owner); }
    void Keep(const base::Object& owner, KeptFor what, base::Object* receiver); // ignored if the owner isn't registered
    void EnterFrame(float timeElapsed, float realTimeElapsed);

    // Called after the update of the display tree.
    void AddPostFrame(base::Object* owner, EnterFrameUpdate update, FrameTime time = FrameTime::Game,
        base::Object* worksFor = nullptr)
    {
        postFrameQueue.Add(*owner, std::move(update), time, {worksFor, nullptr});
    }
    void RemovePostFrame(base::Object* owner) { postFrameQueue.Remove(*owner); }
    void PostFrame(float timeElapsed, float realTimeElapsed) { Run(postFrameQueue, timeElapsed, realTimeElapsed); }

    float CurrentFrameTimeElapsed = 0;
    float CurrentFrameRealTimeElapsed = 0;

    // Used by Subscriptions: listen(EnterFrameManager::Instance(), Bind<&X::Update>(this)).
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

    // Set by the running game: exceptions then end only one callback, not the pass.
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
    using Receivers = std::array<base::Object*, 2>; // indexed by KeptFor

    struct Registration {
        base::detail::Receiver key; // of the owner; nobody's when it has ended
        EnterFrameUpdate update;
        FrameTime time{};
        bool ends = false; // in the next pass
        base::Ref<base::Object> owner;
        std::array<base::Ref<base::Object>, 2> worksFor = {}; // indexed by KeptFor

        void Keep(const Receivers& receivers);
    };

    // Callbacks run in the order in which they were added, whatever ended meanwhile: so what the interface adds never
    // changes a battle.
    struct CallbackQueue {
        std::vector<Registration> running; // stays as it is during a pass
        std::vector<Registration> added; // since the pass began
        // Indices in `running`, or behind it in `added`, by the owner's cell. An index is only valid if the
        // registration there has the owner's key: timers begin and end all the time, and so nothing has to be removed
        // here.
        std::vector<std::uint32_t> places;
        std::vector<std::uint32_t> toRemove; // indices in `running`
        std::size_t ended = 0; // in `running`

        Registration* Find(base::detail::Receiver key);
        void SetPlace(base::detail::Receiver key, std::size_t place);
        void Add(base::Object& owner, EnterFrameUpdate update, FrameTime time, const Receivers& worksFor);
        void Remove(base::Object& owner);
        void ApplyChanges();
        void CloseGaps();
    };

    void Run(CallbackQueue& queue, float timeElapsed, float realTimeElapsed);

    CallbackQueue enterFrameQueue;
    CallbackQueue postFrameQueue;
};

}
