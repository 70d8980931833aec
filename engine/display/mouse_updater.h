#pragma once

#include "base/event.h"
#include "base/singleton.h"
#include "base/vector.h"
#include "engine/display/forward.h"

namespace engine
{

class OrthoCamera;

// Turns pointer input into events: its own, for listeners that watch the whole screen, and those of the node under the
// pointer. A click is a press and a release over the same node, less than 35 pixels apart; a quick swipe is a flick
// instead. What comes over the pressed node during a short press doesn't take its click.
//
// A finger that has been lifted points at nothing. Only after a tap it still points at the same node for some seconds,
// so that a tooltip can be read.
//
// Positions are logical pixels with y from the top; velocities have y up.
class MouseUpdater : public base::Object, public base::Singleton<MouseUpdater>
{
public:
    using MouseEventHandler = base::Event<void(base::Vector2)>;
    MouseEventHandler MousePreUpdate; // before MouseMove, MouseUp and MouseDown
    MouseEventHandler MouseMove;
    MouseEventHandler MouseUp;
    MouseEventHandler MouseDown;
    MouseEventHandler MouseFlick; // with its velocity
    MouseEventHandler MouseClick;
    base::Event<void(base::Vector2, float)> MouseScrollWheel;

    void SetCamera(OrthoCamera* to);
    void Update(float timeElapsed); // once per pass; 0 if only game time advances
    void ForgetPressIn(const Drawable& node); // its release is no click: the dialog that it was in closes
    // For a click that at once puts something else in its place, which may cost something: the second half of a double
    // click isn't meant for that.
    void IgnoreSecondClick();
    void LayAside(); // until it moves, no node is under the pointer: the player uses a gamepad

    base::Vector2 MousePos;
    base::Vector2 LastDownPosition;
    base::Vector2 MouseDownPos() const { return mouseDownPos; }
    base::Vector2 CalculateMousePosition() const; // the current position
    std::optional<base::Vector2> CalculateFirstTouchPosition() const;
    bool IsMouseDown() const;
    bool MousedOverObject() const { return mouseOverObject.Get() != nullptr; }
    Drawable* MouseOverTarget() const { return lastTarget; }
    float RestTime() const { return restTime; } // seconds without a movement or a pressed button
    float PressTime() const { return mouseVelocityWindowTimer; } // of the press, still after its release
    float MouseVelocity() const { return mouseVelocity; }
    base::Vector2 MouseVelocityVec() const { return mouseVelocityVec; }
    float TotalTravel() const { return totalTravel; }
    float AvgMouseVelocity() const { return avgMouseVelocity; }
    float LastFrameMouseVelocity() const { return lastFrameMouseVelocity; }

private:
    void TrackVelocity(float timeElapsed, bool isDown);
    std::int32_t FromBottom(base::Vector2 place) const; // in whole pixels
    Drawable* FindAt(Drawable& root, base::Vector2 place) const;
    bool MeansPressed(Drawable& root, float timeElapsed) const;
    void Release(Drawable* target);
    base::Vector2 ToLogical(base::Vector2 pixels) const;

    base::Ref<OrthoCamera> camera;
    base::Weak<Drawable> mouseDownObject;
    bool pressTaken = false; // a node got the press; it may be gone by now
    base::Vector2 pressedPart; // of that node, in its own coordinates
    std::uint64_t pressedLives = 0; // of that node and those above it
    bool isClicking = false;
    float ignoresFor = 0; // seconds in which a press at the same place is ignored
    bool ignoresPress = false;
    base::Weak<Drawable> mouseOverObject;
    base::Weak<Drawable> lastTarget;
    base::Vector2 mouseDownPos;
    bool buttonPressed = false;
    float restTime = 0;
    float sinceLook = 0; // for the node under the pointer
    bool isLaidAside = false;
    bool isFinger = false; // it was a finger that moved or pressed last
    float restsFor = 0; // seconds that a lifted finger still points at the node

    float mouseVelocity = 0;
    float mouseVelocityWindowTimer = 0; // time since the press
    base::Vector2 mouseVelocityVec;
    base::Vector2 lastFrameMousePos;
    bool shouldFlick = false;
    float totalTravel = 0;
    float avgMouseVelocity = 0;
    float lastFrameMouseVelocity = 0;
};

}
