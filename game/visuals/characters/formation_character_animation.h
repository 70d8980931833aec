#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/party_timers.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// An animation that controls a figure for a while. The figure makes one object of each class and uses it for every run:
// reset your fields in Start. Each run ends with one call of doneCallback. It also ends whatever
// StartTimer, WhileRunning and PlayWithManagedCallback have begun.
class FormationCharacterAnimation : public base::Object
{
public:
    explicit FormationCharacterAnimation(FormationCharacter&);

    // Plays an attack. The base only marks the run as begun. An animation that isn't an attack has a Start with
    // arguments of its own, which calls Begin.
    virtual void Start(const AttackRun&);
    void Stop(); // ends it unfinished
    void Complete(); // ends it finished; does nothing when it doesn't run
    virtual void Pause(); // pause your timers and tweens too
    virtual void Resume();

    virtual bool IsAttack() const { return false; } // the figure counts as attacking
    virtual AttackFrameSequence* RunningAttackSequence() const { return nullptr; } // or none
    bool Active() const { return active; }
    bool Paused() const { return paused; }
    // The run changes the figure's graphic itself.
    bool ExpectingHeroGraphicChange() const { return expectingHeroGraphicChange; }
    void SetExpectingHeroGraphicChange(bool to) { expectingHeroGraphicChange = to; }

protected:
    void Begin();
    virtual void StopInternal() { }
    virtual void CompleteInternal() { }
    virtual void Deactivate(bool finished); // stop your timers and tweens, then call this one: it tells the end

    engine::Drawable& Graphic() const; // the figure's animated node
    virtual void Idle();
    virtual void AddDustPuff(bool isFlipped);
    void ShakeScreen(std::int32_t strength, float seconds);
    void ReturnToNormalGraphicState(OstvarsGameController*);

    // A callback for frame events, tweens and projectiles that does nothing once this run has ended.
    template <class Code>
    auto WhileRunning(Code action)
    {
        return Bind(this, [this, thisRun = run, action = std::move(action)] {
            if (active && run == thisRun)
                action();
        });
    }
    std::uint32_t Run() const { return run; } // a new number for each run
    // Counts while the party's battle runs. A loop without a time never ticks.
    void StartTimer(engine::SimpleTimer& field, float seconds, Callback<void()>, engine::Repeat = engine::Repeat::Once);
    void StartTimer(float seconds, Callback<void()>); // for a delay that nobody asks for

    engine::PlayWithCallback::CancelFunction PlayWithManagedCallback(engine::Drawable&, std::int32_t sequence,
        Callback<void(bool finished)> = {}, engine::Drawable::PlayMode = engine::Drawable::PlayMode::Forwards,
        std::int32_t startFrame = 0, std::optional<std::int32_t> endFrame = {});
    // The same, and cancels all others first.
    engine::PlayWithCallback::CancelFunction ClearManagedCallbacksAndPlay(engine::Drawable&, std::int32_t sequence,
        Callback<void(bool finished)> = {}, engine::Drawable::PlayMode = engine::Drawable::PlayMode::Forwards,
        std::int32_t startFrame = 0, std::optional<std::int32_t> endFrame = {});

    using FrameKeyCallback = Callback<void(std::string_view key)>;
    // Calls back when the figure's sequence reaches what the key names: "start" is now, a number a frame, a negative
    // one counts from the end, which is the frame sequence's if one is given. Subclasses know more keys; others do
    // nothing.
    virtual void AddFrameEvent(const AttackFrameSequence*, std::int32_t sequence, Symbol frame, FrameKeyCallback,
        std::string_view prefix = {});
    void AddFrameEvent(std::int32_t sequence, std::int32_t frame, FrameKeyCallback, std::string_view prefix = {});
    template <class T>
    void AddFrameEvents(const AttackFrameSequence* frameSequence, std::int32_t sequence,
        const Dictionary<Symbol, T>& items, const Callback<void(std::string_view key, const T&)>& callback,
        std::string_view prefix = {})
    {
        for (const auto& [frame, item] : items)
            AddFrameEvent(frameSequence, sequence, frame, WithItem(callback, item), prefix);
    }
    // Frames by their plain numbers.
    template <class T>
    void AddFrameEvents(std::int32_t sequence, const Dictionary<std::int32_t, T>& items,
        const Callback<void(std::string_view key, const T&)>& callback, std::string_view prefix = {})
    {
        for (const auto& [frame, item] : items)
            AddFrameEventWithin(sequence, frame, WithItem(callback, item), prefix);
    }

    FormationCharacter* const character;
    Callback<void(bool finished)> doneCallback;
    const Ref<CharacterTarget> characterTarget; // where queued damage and projectiles come from

private:
    template <class T>
    FrameKeyCallback WithItem(const Callback<void(std::string_view key, const T&)>& callback, const T& item)
    {
        return Bind(this, [callback, item](std::string_view key) { callback(key, item); });
    }
    void AddFrameEventWithin(std::int32_t sequence, std::int32_t frame, FrameKeyCallback, std::string_view prefix);

    std::uint32_t run = 0;
    PartyTimers timers;
    bool active = false;
    bool paused = false;
    bool expectingHeroGraphicChange = false;
    engine::ManagedAnimationCallbackSet managedCallbacks;
    Ref<engine::Drawable> dustPuff; // made when first shown
};

}
