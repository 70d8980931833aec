/*
 * Compares the pointer with its state in the last pass and turns the differences into events.
 * Update first measures the movement and the button, then tells the listeners for the whole
 * screen, and then looks for the node under the pointer to send it press, release and hover
 * events. The listeners come before that search because they may change the tree. Between passes
 * nodes are held by weak references, so a destroyed one reads as null, while Update holds the
 * current target strongly as its events fire.
 */
#include "engine/display/mouse_updater.h"

#include "base/scoped.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/node/drawable.h"
#include "engine/display/ortho_camera.h"
#include "platform/input/input.h"

namespace engine
{

using platform::Input;

namespace
{

constexpr float clickDistance = 35;
constexpr float flickTravel = 50;
constexpr float flickSeconds = 0.15f;
constexpr float restingInterval = 0.1f;
constexpr float reactionTime = 0.5f; // a shorter press isn't an answer to what came during it
constexpr float readingTime = 8; // of a tooltip that a tap shows

std::int32_t Whole(float value)
{
    return std::int32_t(value);
}

float Over(float a, float b)
{
    // A pass may take no time, and a speed is then 0 instead of infinite.
    return b == 0 ? 0 : a / b;
}

// Whether the node is shown and nothing above it in the tree keeps the pointer from it.
bool TakesPointer(const Drawable& node)
{
    // Only the node itself needs MouseEnabled; those above it must be visible and have
    // MouseChildren.
    if (!node.AttachedToRoot() || !node.Visible() || !node.MouseEnabled())
        return false;
    for (const Drawable* above = node.Parent(); above; above = above->Parent())
        if (!above->Visible() || !above->MouseChildren())
            return false;
    return true;
}

// Another number once one of them has gone back to its pool: a row of a list then shows something else.
std::uint64_t LivesFrom(const Drawable& node)
{
    std::uint64_t sum = 0;
    for (const Drawable* above = &node; above; above = above->Parent())
        sum += std::uint64_t(above->GetIdentity());
    return sum;
}

}

void MouseUpdater::SetCamera(OrthoCamera* to)
{
    camera = to;
    MousePos = lastFrameMousePos = CalculateMousePosition(); // the jump isn't a movement
}

base::Vector2 MouseUpdater::ToLogical(base::Vector2 pixels) const
{
    if (!camera)
        return pixels;
    // Input has y from the bottom, in screen pixels. At scale 2 and a logical height of 600, (200,
    // 300) becomes (100, 450).
    return {pixels.x / camera->Scale(), camera->Resolution().y - pixels.y / camera->Scale()};
}

base::Vector2 MouseUpdater::CalculateMousePosition() const
{
    return ToLogical(Input::PointerPosition());
}

std::optional<base::Vector2> MouseUpdater::CalculateFirstTouchPosition() const
{
    const auto touches = Input::Touches();
    return touches.empty() ? std::nullopt : std::optional(ToLogical(touches[0].position));
}

void MouseUpdater::LayAside()
{
    // Has no effect during a press, which would otherwise lose its node.
    isLaidAside = !buttonPressed;
}

bool MouseUpdater::IsMouseDown() const
{
    return Input::PointerHeld();
}

void MouseUpdater::Update(float timeElapsed)
{
    using namespace base::literals;
    const base::Vector2 position = CalculateMousePosition();
    const bool isDown = IsMouseDown();
    // Only whole logical pixels count: from 10.2 to 10.9 is no movement.
    const bool moved = Whole(position.x) != Whole(MousePos.x) || Whole(position.y) != Whole(MousePos.y);
    MousePos = position;
    // Must run before buttonPressed changes: it recognises a new press by the old state, and in
    // the pass of the release the old state lets it add the last step.
    TrackVelocity(timeElapsed, isDown);

    const bool pressed = isDown && !buttonPressed, released = !isDown && buttonPressed;
    buttonPressed = isDown;
    if (isDown || (moved && !released))
        isFinger = !Input::Touches().empty();
    if (pressed) {
        // mouseDownPos is still that of the previous press here. A press elsewhere is no second
        // half of a double click and ends the waiting time.
        if ((MousePos - mouseDownPos).Length() >= clickDistance)
            ignoresFor = 0;
        ignoresPress = ignoresFor > 0;
    }
    // Reduced only after the check above, so a slow pass can't use up the time before its own
    // press is judged. The minimum makes it end at exactly 0.
    ignoresFor -= std::min(timeElapsed, ignoresFor);
    restTime = moved || isDown ? 0 : restTime + timeElapsed;
    const base::Scoped clicks(isClicking, pressed || released); // some boxes listen to the whole screen
    if (moved || pressed)
        isLaidAside = false;
    if (moved || pressed || released)
        MousePreUpdate(MousePos);
    const float wheel = Input::GetAxis("Mouse ScrollWheel"_sym);
    Drawable* root = Drawable::Root();
    if (moved)
        MouseMove(MousePos);
    if (pressed) {
        mouseDownPos = MousePos;
        lastTarget = root ? FindAt(*root, MousePos) : nullptr; // a finger wasn't over it before
        MouseDown(MousePos);
    }
    if (released)
        MouseUp(MousePos);
    if (wheel != 0)
        MouseScrollWheel(MousePos, wheel);
    if (released && shouldFlick)
        MouseFlick(mouseVelocityVec);

    // Read after the listeners have run, so a node that they destroyed is null here.
    base::Ref<Drawable> target = lastTarget.Get();
    // Nodes also come and go under a pointer at rest. Looking costs half a millisecond in a large tree.
    sinceLook += timeElapsed;
    // At rest, passes of 0.016 seconds lead to a search in every seventh, when 0.112 seconds have
    // gathered. During a press each pass with time searches.
    const bool looksAgain = timeElapsed > 0 && (isDown || sinceLook >= restingInterval);
    if (isLaidAside || ignoresPress) {
        target = nullptr;
    } else if (root && (pressed || released || moved || looksAgain)) {
        sinceLook = 0;
        target = FindAt(*root, MousePos);
        if (released && target != mouseDownObject && MeansPressed(*root, timeElapsed))
            target = mouseDownObject.Get();
    }
    restsFor -= std::min(timeElapsed, restsFor);
    // A tap lets the finger point at its node for 8 more seconds, unless another node comes under
    // it. After a swipe the time is 0, so the next pass lays the pointer aside and the node gets
    // its exit event.
    if (released) {
        const bool isTap = !shouldFlick && (MousePos - mouseDownPos).Length() < clickDistance;
        restsFor = isTap ? readingTime : 0;
    } else if (isFinger && !isDown && (restsFor == 0 || target != lastTarget)) {
        LayAside();
        target = nullptr;
    }
    if (root && wheel != 0)
        if (Drawable* turned = root->GetTopScrollWheelDrawableUnderCoord(Whole(MousePos.x), FromBottom(MousePos)))
            turned->Events().FireMouseWheel(wheel);

    // A press that began over nothing goes to the first node that comes under it while held.
    // pressTaken then stays set until the release, even if that node is destroyed, so no second
    // node gets the same press.
    if (isDown && target && !pressTaken) {
        pressTaken = true;
        mouseDownObject = target;
        pressedPart = target->GlobalToLocal(mouseDownPos);
        pressedLives = LivesFrom(*target);
        target->Events().FireMouseDown();
    } else if (released && std::exchange(pressTaken, false)) {
        Release(target);
    }
    // Lasts through the pass of the release, so an ignored press finds no node for its release
    // either.
    ignoresPress = ignoresPress && isDown;

    if (Drawable* over = mouseOverObject; over && over != target) {
        // Cleared before the event, so that MousedOverObject is already false for its listeners.
        // The old node gets its exit before the new one learns that the pointer is over it.
        mouseOverObject = nullptr;
        over->Events().FireMouseExit();
    }
    if (target && mouseOverObject != target.Get()) {
        mouseOverObject = target;
        target->Events().FireMouseOver();
    }
    lastTarget = target;
}

std::int32_t MouseUpdater::FromBottom(base::Vector2 place) const
{
    return Whole(camera ? camera->Resolution().y - place.y : 0);
}

Drawable* MouseUpdater::FindAt(Drawable& root, base::Vector2 place) const
{
    return root.GetTopDrawableUnderCoord(Whole(place.x), FromBottom(place));
}

// Whether a release over another node still belongs to the pressed one: something has popped up over that, or it has
// moved on, too late for the player to see it. He may not have left the node himself.
bool MouseUpdater::MeansPressed(Drawable& root, float timeElapsed) const
{
    Drawable* const pressed = mouseDownObject;
    // TrackVelocity has already added this pass. With 0.7 seconds on the timer and a pass of 0.4,
    // the button was surely held for only 0.3, which is below reactionTime.
    const float leastTime = mouseVelocityWindowTimer - timeElapsed; // released in this frame, which may be a slow one
    if (!pressed || leastTime >= reactionTime || (MousePos - mouseDownPos).Length() >= clickDistance
        || !TakesPointer(*pressed) || LivesFrom(*pressed) != pressedLives)
        return false;
    // How far the node has moved since the press. If it went 40 down, a release at (102, 203) is
    // tested at (102, 243). The click is kept only if the node is no longer on top where it was
    // pressed, but would be hit at the shifted place.
    const base::Vector2 way = pressed->LocalToGlobal(pressedPart) - mouseDownPos;
    return FindAt(root, mouseDownPos) != pressed && FindAt(*pressed, MousePos + way) == pressed;
}

void MouseUpdater::ForgetPressIn(const Drawable& node)
{
    // The node itself counts as well as everything in it. pressTaken stays set, so the release
    // still sends a mouse up, but no click.
    for (const Drawable* pressed = mouseDownObject; pressed; pressed = pressed->Parent())
        if (pressed == &node)
            mouseDownObject = nullptr;
}

void MouseUpdater::IgnoreSecondClick()
{
    // Works only if called while a pass with a press or release is running; calls from elsewhere
    // change nothing.
    if (isClicking)
        ignoresFor = platform::doubleClickTime;
}

void MouseUpdater::Release(Drawable* target)
{
    const base::Ref<Drawable> pressed = mouseDownObject.Get();
    // Forgotten before any event fires, so listeners already find the press finished.
    mouseDownObject = nullptr;
    if (!target)
        return;
    target->Events().FireMouseUp();
    if (shouldFlick) {
        target->Events().FireMouseFlick(mouseVelocityVec);
        return;
    }
    if (target != pressed || (MousePos - mouseDownPos).Length() >= clickDistance)
        return;
    target->Events().FireMouseClick();
    MouseClick(MousePos);
    // Goes from the target up to the root. The strong reference keeps a node alive until its
    // parent has been read, even if its listener removes it.
    for (base::Ref<Drawable> node = target; node; node = node->Parent())
        node->Events().FireContainerMouseClick();
}

// Determines whether a release in this pass would be a flick, and its velocity.
void MouseUpdater::TrackVelocity(float timeElapsed, bool isDown)
{
    if (buttonPressed) {
        // Positions have y from the top but velocities have y up, hence the swapped order for y.
        const base::Vector2 way{MousePos.x - lastFrameMousePos.x, lastFrameMousePos.y - MousePos.y};
        const float step = way.Length();
        mouseVelocityWindowTimer += timeElapsed;
        totalTravel += step;
        avgMouseVelocity = Over(totalTravel, mouseVelocityWindowTimer);
        lastFrameMouseVelocity = Over(step, timeElapsed);
        // 60 pixels in 0.1 seconds are a flick at once. After 0.5 seconds and 300 pixels the
        // average is 600 a second, so the last pass must be faster than 400: a swipe that slows
        // down before the release is none.
        shouldFlick = totalTravel > flickTravel
            && (mouseVelocityWindowTimer < flickSeconds || lastFrameMouseVelocity > 2 * avgMouseVelocity / 3);
        if (!shouldFlick) {
            mouseVelocity = 0;
            mouseVelocityVec = {};
        } else if (mouseVelocityWindowTimer > flickSeconds) {
            mouseVelocity = lastFrameMouseVelocity;
            mouseVelocityVec = {Over(way.x, timeElapsed), Over(way.y, timeElapsed)};
        } else {
            mouseVelocity = avgMouseVelocity;
            // Uses the straight way from the press, while avgMouseVelocity uses the whole path, so
            // on a curved swipe the vector is shorter than mouseVelocity.
            mouseVelocityVec = {Over(MousePos.x - mouseDownPos.x, mouseVelocityWindowTimer),
                Over(mouseDownPos.y - MousePos.y, mouseVelocityWindowTimer)};
        }
    } else if (isDown) {
        LastDownPosition = MousePos;
        mouseVelocity = mouseVelocityWindowTimer = totalTravel = avgMouseVelocity = lastFrameMouseVelocity = 0;
        mouseVelocityVec = {};
        shouldFlick = false;
    }
    lastFrameMousePos = MousePos;
}

}
