#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Weather and other moods over the whole battlefield. The controller makes and keeps one of each class, see
// AddFullScreenEffect.
class FullScreenEffect : public engine::Drawable
{
public:
    void SetController(OstvarsGameController& to) { controller = &to; } // before the first Start
    void Start(const Json& details);
    void Stop();
    bool Active() const { return active; }
    Callbacks<void(FullScreenEffect&)> OnDone; // a subclass calls it when it has faded out
    // In units of the battlefield, so the screen's size divided by the play area's scale.
    virtual void Resize(std::int32_t width, std::int32_t height) = 0;

protected:
    static constexpr std::int32_t Beyond = 40; // what covers the screen reaches farther: it may shake
    virtual void StartEffect(const Json& details) = 0;
    virtual void StopEffect() = 0;
    OstvarsGameController* controller = nullptr;

private:
    bool active = false;
};

}
