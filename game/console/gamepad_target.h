#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// A monster or distraction that the gamepad selects: it gets a red outline, and A clicks it.
// Nothing in the game makes one yet.
class GamepadTarget : public engine::Drawable, public engine::IGamepadElement
{
public:
    base::Object& AsObject() override { return *this; }
    virtual const base::Object* Target() const = 0; // none when its life is over
    virtual bool IsSelectable() const = 0;
    virtual void Leave(); // removes everything that the target has added
    bool OnGamepadSelectionChanged(bool selected) override;

protected:
    explicit GamepadTarget(engine::Drawable& outlined);

private:
    const Weak<engine::Drawable> outlined;
    const Ref<OutlineEffect> outline;
};

class GamepadMonster : public GamepadTarget
{
public:
    GamepadMonster(Area& area, Monster& monster);
    const base::Object* Target() const override;
    bool IsSelectable() const override;
    void Leave() override;
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    Area& area;
    const Weak<Monster> monster;
    const Ref<engine::Drawable> circle; // below it
    engine::SimpleTimer pause; // between clicks
};

class GamepadDistraction : public GamepadTarget
{
public:
    explicit GamepadDistraction(Distraction& distraction);
    const base::Object* Target() const override;
    bool IsSelectable() const override; // while it is on the screen
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    const Weak<Distraction> distraction;
};

}
