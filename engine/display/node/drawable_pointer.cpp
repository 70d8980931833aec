#include "base/number.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

bool Drawable::MouseEnabled() const
{
    return mouseEnabled;
}

void Drawable::SetMouseEnabled(bool enabled)
{
    mouseEnabled = enabled;
}

bool Drawable::MouseChildren() const
{
    return mouseChildren;
}

void Drawable::SetMouseChildren(bool enabled)
{
    mouseChildren = enabled;
}

bool Drawable::MouseWheel() const
{
    return mouseWheel;
}

void Drawable::SetMouseWheel(bool enabled)
{
    mouseWheel = enabled;
}

const std::optional<base::Rect>& Drawable::AdditionalMouseRect() const
{
    return additionalMouseRect;
}

void Drawable::SetAdditionalMouseRect(std::optional<base::Rect> rect)
{
    additionalMouseRect = rect;
}

std::span<const base::Vector2> Drawable::AdditionalMousePoly() const
{
    return additionalMousePoly;
}

void Drawable::SetAdditionalMousePoly(std::vector<base::Vector2> corners)
{
    additionalMousePoly = std::move(corners);
}

namespace
{

// Even-odd rule: counts the edges to the right of the point.
bool IsInside(std::span<const base::Vector2> corners, base::Vector2 point)
{
    bool inside = false;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const base::Vector2 a = corners[i], b = corners[(i + 1) % corners.size()];
        if (std::abs(a.y - b.y) <= 1e-6f || (point.y > a.y) == (point.y > b.y))
            continue;
        if (a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y) > point.x)
            inside = !inside;
    }
    return inside;
}

// The pixel of the node that lies at a point of the screen, both with y up. None if the node is scaled to nothing.
std::optional<base::Vector2> OwnPixelAt(const Drawable& node, base::Vector2 point)
{
    const base::Matrix inverse = node.SceneObj().World().Inverse();
    if (inverse.m[3][3] == 0)
        return std::nullopt;
    const base::Vector3 own = inverse.Apply({point.x, point.y, 0});
    return base::Vector2{float(base::ToInt32(own.x)), float(base::ToInt32(own.y))};
}

// The mask within which the node is drawn, or none. A mask that is a child of what it masks inherits itself as its
// mask.
Drawable* MaskAround(Drawable& node)
{
    const MaskedInfo& masked = DrawableProperties::Masked::Of(node).RealValue();
    Drawable* const mask = masked.Masked && masked.Type == MaskType::Mask ? masked.MaskClip.Get() : nullptr;
    return mask && mask != &node && mask->Sprite().IsRendererEnabled() ? mask : nullptr;
}

}

// The point is in the screen's coordinates with y up.
bool Drawable::IsHit(base::Vector2 point, bool inSkelAnim)
{
    MatchFrame();
    MatchPosition(inSkelAnim);
    if (!sprite->IsRendererEnabled() && !additionalMouseRect && additionalMousePoly.size() < 3)
        return false; // the inverse costs more than all the rest
    const std::optional<base::Vector2> at = OwnPixelAt(*this, point);
    if (!at)
        return false;
    if (sprite->IsRendererEnabled() && sprite->InternalCoordsSize().Contains(*at))
        return true;
    if (additionalMouseRect) {
        const base::Rect& r = *additionalMouseRect;
        if (at->x >= r.x && at->x < r.Right() && -at->y > r.y && -at->y <= r.Bottom())
            return true;
    }
    return additionalMousePoly.size() >= 3 && IsInside(additionalMousePoly, *at);
}

// Searches from front to back; `hits` decides whether a node is searched and hit.
template <class Hits>
Drawable* Drawable::FindUnderCoord(base::Vector2 point, bool inSkelAnim, const Hits& hits)
{
    if (!visible)
        return nullptr;
    if (mouseChildren)
        for (std::int32_t i = NumChildren() - 1; i >= 0; --i)
            if (Drawable* found = children[i]->FindUnderCoord(point, inSkelAnim, hits))
                return found;
    if (!hits(*this))
        return nullptr;
    // A row that is half scrolled out of its list takes no clicks from what is seen there.
    for (Drawable* mask = MaskAround(*this); mask; mask = MaskAround(*mask)) {
        mask->MatchFrame();
        mask->MatchPosition();
        const std::optional<base::Vector2> at = OwnPixelAt(*mask, point);
        if (!at || !mask->sprite->InternalCoordsSize().Contains(*at))
            return nullptr;
    }
    return this;
}

Drawable* Drawable::GetTopDrawableUnderCoord(std::int32_t atX, std::int32_t atY, bool inSkelAnim)
{
    const base::Vector2 point{float(atX), float(atY)};
    const auto hasHitFigure
        = [&](Drawable& node) { return node.HasSkelAnim() && node.skelAnim->GetTopDrawableUnderCoord(atX, atY); };
    Drawable* const found = FindUnderCoord(point, inSkelAnim,
        [&](Drawable& node) { return node.mouseEnabled && (hasHitFigure(node) || node.IsHit(point, inSkelAnim)); });
    // Small buttons are also hit beside their graphic. If another button is seen there, that one is meant.
    const auto isSeen = [&](Drawable& node) {
        node.MatchPosition(inSkelAnim);
        const std::optional<base::Vector2> at = OwnPixelAt(node, point);
        return at && node.sprite->InternalCoordsSize().Contains(*at);
    };
    if (!found || !found->additionalMouseRect || !found->sprite->IsRendererEnabled() || isSeen(*found))
        return found;
    Drawable* const seen = FindUnderCoord(point, inSkelAnim, [&](Drawable& node) {
        return node.mouseEnabled && (hasHitFigure(node) || (node.sprite->IsRendererEnabled() && isSeen(node)));
    });
    return seen && seen->additionalMouseRect ? seen : found;
}

Drawable* Drawable::GetTopScrollWheelDrawableUnderCoord(std::int32_t atX, std::int32_t atY)
{
    const base::Vector2 point{float(atX), float(atY)};
    return FindUnderCoord(point, false, [&](Drawable& node) { return node.mouseWheel && node.IsHit(point, false); });
}

// --- The pointer counts as over a node while it is over any of its descendants

void Drawable::SetHasMouseRollListeners(bool has)
{
    if (std::exchange(hasMouseRollListeners, has) != has)
        SetAllChildRollListeners(*this, has);
}

void Drawable::SetAllChildRollListeners(Drawable& node, bool add)
{
    if (!node.AllowRollOverPassthrough)
        return;
    DrawableEventDispatcher& told = node.Events();
    if (add) {
        told.MouseEnter.Add(base::Bind<&Drawable::RollOver>(this));
        told.MouseExit.Add(base::Bind<&Drawable::RollOut>(this));
    } else {
        told.MouseEnter.Remove(base::Bind<&Drawable::RollOver>(this));
        told.MouseExit.Remove(base::Bind<&Drawable::RollOut>(this));
        RollOut(node); // if the pointer was on it
    }
    for (const auto& child : node.children)
        SetAllChildRollListeners(*child, add);
}

void Drawable::RollOver(Drawable& node)
{
    // Nothing tells when a node that the pointer was on went back to its pool.
    const bool wasOver = std::exchange(rolledOver, true) && rolledDrawable;
    rolledDrawable = &node;
    if (!wasOver)
        Events().FireMouseRollOver();
}

void Drawable::RollOut(Drawable& node)
{
    if (!rolledOver || rolledDrawable != &node)
        return;
    rolledDrawable = nullptr;
    rolledOver = false;
    Events().FireMouseRollOut();
}

}
