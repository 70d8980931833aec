/*
 * Keeps a node's position, scale, rotation and size, and answers questions about its bounds and
 * its place on the screen. Setters store values and raise dirty flags; MatchPosition later writes
 * the transform to the scene object, and does nothing while the flag is down. The bounds and
 * coordinate functions bring the transforms up to date first, which is why const getters cast
 * constness away. Bounds are collected recursively with y up and turned to y down at the end.
 */
#include "base/number.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/node/bounds.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"

// Nodes use y down, scene objects y up.
namespace engine
{

const base::Rect Drawable::DefaultNineRect{0.4f, 0.4f, 0.6f, 0.6f};
const base::Rect Drawable::CenterNineRect{0.5f, 0.5f, 0.501f, 0.501f};
const base::Rect Drawable::CenterBottomNineRect{0.5f, 0.75f, 0.501f, 0.751f};

namespace
{

constexpr float RadiansPerDegree = 0.017453292f;

}

void Drawable::SetX(float to)
{
    const auto whole = float(base::ToInt32(to));
    // Compares both the wanted and the whole value. With x at 3, a wish for 3.4 marks the
    // transform dirty though x stays 3; with x at 3.4 from SetXYUnrounded, the same wish moves it
    // to 3.
    dirtyTransform |= to != x || whole != x;
    if (whole == x)
        return;
    x = whole;
    OnXChanged(x);
}

void Drawable::SetY(float to)
{
    const auto whole = float(base::ToInt32(to));
    dirtyTransform |= to != y || whole != y;
    if (whole == y)
        return;
    y = whole;
    OnYChanged(y);
}

void Drawable::SetPosition(base::Vector2 position)
{
    SetX(position.x);
    SetY(position.y);
}

// Keeps fractions, which the next SetX or SetY rounds away again.
void Drawable::SetXYUnrounded(float toX, float toY)
{
    dirtyTransform = true;
    if (toX != x) {
        x = toX;
        OnXChanged(x);
    }
    if (toY != y) {
        y = toY;
        OnYChanged(y);
    }
}

float Drawable::ScaleX() const
{
    return scaleX;
}

void Drawable::SetScaleX(float scale)
{
    if (scale != scaleX) {
        dirtyTransform = true;
        scaleX = scale;
        OnScaleXChanged(scaleX);
    }
    // Needed even if the scale is the same, since the flip also depends on the animation in use,
    // which may have changed.
    SetFlipX();
}

float Drawable::ScaleY() const
{
    return scaleY;
}

void Drawable::SetScaleY(float scale)
{
    if (scale == scaleY)
        return;
    dirtyTransform = true;
    scaleY = scale;
    OnScaleYChanged(scaleY);
}

void Drawable::SetScale(float scale)
{
    SetScaleX(scale);
    SetScaleY(scale);
}

float Drawable::Rotation() const
{
    return rotation;
}

void Drawable::SetRotation(float degrees)
{
    dirtyTransform |= degrees != rotation;
    rotation = degrees;
}

// Keeps the sign of the scale: bounds 100 wide at scale -1 give -100.
float Drawable::Width() const
{
    return BaseWidth() * scaleX;
}

// Sets the size of the sprite before scaling, whereas Width() reports the scaled bounds including
// visible children.
void Drawable::SetWidth(float width)
{
    sprite->SetWidth(width);
    dirtyFrame = sprite->FrameDirty = true;
}

float Drawable::Height() const
{
    return BaseHeight() * scaleY;
}

void Drawable::SetHeight(float height)
{
    sprite->SetHeight(height);
    dirtyFrame = sprite->FrameDirty = true;
}

float Drawable::BaseWidth() const
{
    return GetBounds().width;
}

float Drawable::BaseHeight() const
{
    return GetBounds().height;
}

float Drawable::OriginalWidth() const
{
    const_cast<Drawable*>(this)->MatchFrame();
    return sprite->OriginalWidth();
}

float Drawable::OriginalHeight() const
{
    const_cast<Drawable*>(this)->MatchFrame();
    return sprite->OriginalHeight();
}

base::Vector2 Drawable::Size() const
{
    return {Width(), Height()};
}

base::Rect Drawable::NineRect() const
{
    return sprite->NineRect();
}

void Drawable::SetNineRect(const base::Rect& cuts)
{
    sprite->SetNineRect(cuts);
    dirtyFrame = sprite->FrameDirty = true;
}

void Drawable::ResetNineSliceSize()
{
    sprite->ClearCustomSize();
    dirtyFrame = sprite->FrameDirty = true;
}

bool Drawable::UseSkeletalScaleXFakeFlip() const
{
    return useSkeletalScaleXFakeFlip;
}

void Drawable::SetUseSkeletalScaleXFakeFlip(bool flip)
{
    if (std::exchange(useSkeletalScaleXFakeFlip, flip) != flip)
        SetFlipX();
}

// Characters mirror their pieces themselves, because the pieces keep their own scale.
void Drawable::SetFlipX()
{
    if (!skelAnim)
        return;
    const bool flip = scaleX < 0 && UsingSkeletalXFlip();
    if (skelAnim->FlipX() != flip) {
        dirtyTransform = true;
        // MatchPosition mirrors children according to this node's flip, so their transforms must
        // be written again as well.
        for (const auto& child : children)
            child->dirtyTransform = true;
    }
    skelAnim->SetFlipX(flip);
}

// Where this is false, a negative scale goes to the scene object unchanged and mirrors everything
// below it there.
bool Drawable::UsingSkeletalXFlip() const
{
    return useSkeletalScaleXFakeFlip && HasSkelAnim() && skelAnim != skelSimple;
}

void Drawable::MatchPosition(bool inSkelAnim)
{
    if (!dirtyTransform)
        return;
    dirtyTransform = false;
    // A NaN or infinite scale would spoil the matrices of this node and of everything below it, so
    // it's reset to 1.
    if (!std::isfinite(scaleX)) {
        scaleX = 1;
        OnScaleXChanged(1);
    }
    if (!std::isfinite(scaleY)) {
        scaleY = 1;
        OnScaleYChanged(1);
    }
    float across = scaleX;
    // The animation does the mirroring itself, so the scene object gets the positive scale: -2
    // becomes 2. Child nodes then miss the mirroring that the parent's matrix would have given
    // them, so theirs is negated here: 1 becomes -1. If both cases apply, they cancel out.
    if (!inSkelAnim) {
        if (scaleX < 0 && UsingSkeletalXFlip())
            across = -across;
        if (parent && parent->scaleX < 0 && parent->UsingSkeletalXFlip())
            across = -across;
    }
    SceneObj().SetLocal({x, -y, 0}, rotation * RadiansPerDegree, {across, scaleY, 1});
}

// The world matrix builds on every ancestor, so the transforms are written from the root down.
void Drawable::MatchPositionWithParent()
{
    if (parent)
        parent->MatchPositionWithParent();
    MatchPosition();
}

// --- Bounds

base::Rect Drawable::GetBounds() const
{
    return const_cast<Drawable*>(this)->GetInternalBounds(false, false);
}

base::Rect Drawable::GetBoundsInParent() const
{
    return const_cast<Drawable*>(this)->GetInternalBounds(true, false);
}

// Scaled, but neither moved nor rotated, unlike GetBoundsInParent(). A negative scale gives a
// negative size.
base::Rect Drawable::GetScaledBounds() const
{
    const base::Rect bounds = GetBounds();
    return {bounds.x * scaleX, bounds.y * scaleY, bounds.width * scaleX, bounds.height * scaleY};
}

base::Rect Drawable::GetInternalBounds(bool withThisTransform, bool inSkelAnim)
{
    MatchPosition(inSkelAnim);
    const base::Rect bounds = ChildBoundsRect(withThisTransform ? SceneObj().Local() : base::Matrix(), inSkelAnim);
    // Turns y up into y down. A box from 10 to 30 in the scene has its upper edge at 30, so y
    // becomes -(10 + 20) = -30.
    return {bounds.x, -(bounds.y + bounds.height), bounds.width, bounds.height};
}

// Works in scene coordinates, with y up. The node's own part comes from its skeletal animation,
// else from a sprite with a size, else from the text. Hidden children are left out, but whether
// this node itself is visible isn't checked.
base::Rect Drawable::ChildBoundsRect(const base::Matrix& transform, bool inSkelAnim)
{
    base::Rect bounds;
    if (!HasSkelAnim())
        MatchFrame();
    if (HasSkelAnim())
        bounds = skelAnim->ChildBoundsRect(transform);
    else if (sprite->HasSize())
        bounds = Transformed(sprite->InternalCoordsSize(), transform);
    else if (text)
        bounds = Transformed(text->MeshBounds(), transform);
    for (const auto& child : children) {
        if (!child->visible)
            continue;
        child->MatchPosition(inSkelAnim);
        // The matrices are combined before a box is taken, so a rotated grandchild is boxed once,
        // not once per level, which would enlarge the result.
        bounds = Merged(bounds, child->ChildBoundsRect(transform * child->SceneObj().Local(), inSkelAnim));
    }
    return bounds;
}

// --- Screen coordinates: the root is at the top left

base::Vector2 Drawable::ToGlobal(base::Vector2 point) const
{
    // Needs transforms that are up to date along the whole parent chain; the public callers see to
    // that. With a screen height of 720, a world y of 700 becomes 20.
    const base::Vector3 world = SceneObj().World().Apply({point.x, -point.y, 0});
    return {world.x, float(EngineSettings::Instance().ScreenHeight) - world.y};
}

base::Vector2 Drawable::LocalToGlobal(base::Vector2 point) const
{
    const_cast<Drawable*>(this)->MatchPositionWithParent();
    return ToGlobal(point);
}

// A node that is scaled to nothing has no such point: then it's the origin.
base::Vector2 Drawable::GlobalToLocal(base::Vector2 point) const
{
    const_cast<Drawable*>(this)->MatchPositionWithParent();
    const float height = float(EngineSettings::Instance().ScreenHeight);
    const base::Vector3 local = SceneObj().World().Inverse().Apply({point.x, height - point.y, 0});
    return {local.x, -local.y};
}

std::int32_t Drawable::ScreenX() const
{
    return base::ToInt32(LocalToGlobal({}).x);
}

std::int32_t Drawable::ScreenY() const
{
    return base::ToInt32(LocalToGlobal({}).y);
}

base::Rect Drawable::ScreenBounds() const
{
    return LocalRectToGlobal(GetBounds());
}

base::Rect Drawable::LocalRectToGlobal(const base::Rect& rect, RectCoordsInput input, RectCoordsOutput output) const
{
    const_cast<Drawable*>(this)->MatchPositionWithParent();
    return LocalRectToGlobalInternal(rect, input, output);
}

// Maps all four corners, because after a rotation any of them may be the outermost, and returns
// the upright box around them.
base::Rect Drawable::LocalRectToGlobalInternal(
    const base::Rect& rect, RectCoordsInput input, RectCoordsOutput output) const
{
    // Such a rectangle already has y up, so this sign cancels the one in ToGlobal.
    const float up = input == RectCoordsInput::InternalFlipped ? -1 : 1;
    base::Vector2 least, most;
    bool isFirst = true;
    for (const base::Vector2 corner : {rect.Position(), base::Vector2{rect.Right(), rect.y},
             base::Vector2{rect.x, rect.Bottom()}, base::Vector2{rect.Right(), rect.Bottom()}}) {
        const base::Vector2 global = ToGlobal({corner.x, corner.y * up});
        // The first corner starts the range; starting from zero would stretch the box to the
        // screen's origin.
        least = isFirst ? global : base::Vector2{std::min(least.x, global.x), std::min(least.y, global.y)};
        most = isFirst ? global : base::Vector2{std::max(most.x, global.x), std::max(most.y, global.y)};
        isFirst = false;
    }
    // The other output counts y from the bottom: on a screen 720 high, corners between 20 and 120
    // give 720 - 120 = 600.
    const float top
        = output == RectCoordsOutput::Normal ? least.y : float(EngineSettings::Instance().ScreenHeight) - most.y;
    return {least.x, top, most.x - least.x, most.y - least.y};
}

}
