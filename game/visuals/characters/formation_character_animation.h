#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Whatever takes over a figure for a while. Made with (FormationCharacter&) alone, reused for every run: reset your
// fields in Start.
class FormationCharacterAnimation : public base::Object
{
public:
    // Plays an attack; the base only marks it as running and keeps Callback<void()>. Also for the ultimates that aren't
    // attack animations (Kesperah, Marveth …). Other animations have a Start with arguments of their own, which calls
    // Begin() (and using FormationCharacterAnimation::Start;).
    virtual void Start(const AttackRun&);
    void Stop(); // ends unfinished
    void Complete(); // ends finished, nothing when not active. Each run ends with one doneCallback
    virtual void Pause();
    virtual void Resume(); // pause your timers and tweens, call the base
    virtual void StopInternal();
    virtual void CompleteInternal(); // empty hooks
    virtual void Deactivate(bool finished); // stop your tweens and timers, the base last: it calls doneCallback
    // False; true in …Attack, Nibbo, Ombrel, Pazzu, Dasku, Kesperah, Belizzra, Marveth.
    virtual bool IsAttack() const;
    bool Active() const;
    bool Paused() const;
    // It changes the figure's graphic itself.
    bool ExpectingHeroGraphicChange() const;
    void SetExpectingHeroGraphicChange(bool to);

protected:
    FormationCharacter* character = nullptr;
    Callback<void(bool finished)> doneCallback;
    Ref<CharacterTarget> characterTarget; // source of queued damage and projectiles
    void Begin();
    void ShakeScreen(std::int32_t strength, float seconds);
    void ReturnToNormalGraphicState(OstvarsGameController*);
    virtual void Idle();
    virtual void AddDustPuff(bool isFlipped);
    // Silent once the run ends.
    engine::PlayWithCallback::CancelFunction PlayWithManagedCallback(engine::Drawable&, std::int32_t sequence,
        Callback<void(bool finished)> = {}, engine::Drawable::PlayMode = engine::Drawable::PlayMode::Forwards,
        std::int32_t startFrame = 0, std::optional<std::int32_t> endFrame = {});
    // Cancels the others first.
    engine::PlayWithCallback::CancelFunction ClearManagedCallbacksAndPlay(engine::Drawable&, std::int32_t sequence,
        Callback<void(bool finished)> = {}, engine::Drawable::PlayMode = engine::Drawable::PlayMode::Forwards,
        std::int32_t startFrame = 0, std::optional<std::int32_t> endFrame = {});
    // "start": now; a number: at that frame, negative from the end; other keys: subclasses, else nothing.
    virtual void AddFrameEvent(AttackFrameSequence*, std::int32_t sequence, Symbol frame,
        Callback<void(std::string_view key)>, std::string_view prefix = {});
    template <class T>
    void AddFrameEvents(AttackFrameSequence*, std::int32_t sequence, const Dictionary<Symbol, T>& items,
        Callback<void(std::string_view key, const T&)>, std::string_view prefix = {});
    // Plain frames.
    template <class T>
    void AddFrameEvents(AttackFrameSequence*, std::int32_t sequence, const Dictionary<std::int32_t, T>& items,
        Callback<void(std::string_view key, const T&)>, std::string_view prefix = {});
};

}
