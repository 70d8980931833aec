#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// The handler of a key that is counted: the first of its name on a target stays, and keys that other effects add later
// raise its count and go away. Each key has one of its own.
class StackingKeyHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::int32_t Count() const { return count; }
    virtual void AddStack(std::int32_t more = 1) = 0;
    bool WillBeRemoved() const { return willBeRemoved; } // in the next pass

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    virtual void StartCounting() { } // called for the first stack
    void RemoveKeySoon();
    void EndKey(); // the key no longer counts, and is removed

    EffectKey* key = nullptr; // its owner
    std::int32_t count = 1;

private:
    StackingKeyHandler* FindFirst() const;
    void RemoveKey();

    bool willBeRemoved = false;
};

}
