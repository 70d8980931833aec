#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The controller makes and keeps one of each class, see AddFullScreenEffect.
class FullScreenEffect : public engine::Drawable
{
public:
    void SetController(OstvarsGameController& to) { controller = &to; } // before the first Start
    void Start(const Json& details);
    void Stop();
    bool Active() const;
    Callbacks<void(FullScreenEffect&)> OnDone; // a subclass calls it when it has faded out
    virtual void Resize(std::int32_t width, std::int32_t height);
    virtual void StartEffect(const Json& details);
    virtual void StopEffect();

protected:
    OstvarsGameController* controller = nullptr;
};

}
