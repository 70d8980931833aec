/*
 * Works out the effective value of each inherited property and passes changes down the display
 * tree. SetValue and Clear change a node's own value, then RedoSubtree derives the effective one
 * from the parent's, informs the kind and the listeners, and goes on to the children until nothing
 * changes. Masks add a second path across the tree: a node keeps sets of those that use it as
 * their mask and has them rebuild their MaskedInfo when its own state changes.
 */
#include "engine/display/sprite/inherited_property.h"

#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

// A clear value counts as no value at all, so the node inherits again instead of storing it.
template <class Kind, class T>
void DrawableInheritedProperty<Kind, T>::SetValue(const T& value)
{
    if (Kind::IsClearValue(value)) {
        Clear();
        return;
    }
    manuallySet = true;
    manualValue = value;
    RedoSubtree(owner.Parent());
}

template <class Kind, class T>
void DrawableInheritedProperty<Kind, T>::Clear()
{
    if (!manuallySet)
        return;
    manualValue = Kind::DefaultValue();
    manuallySet = false;
    RedoSubtree(owner.Parent());
}

template <class Kind, class T>
void DrawableInheritedProperty<Kind, T>::RedoSubtree(Drawable* parent)
{
    T now = manuallySet ? manualValue : parent ? Kind::Of(*parent).realValue : Kind::DefaultValue();
    // Alpha 0.5 under a parent with an effective 0.5 gives 0.25. Kinds that can't combine replace
    // the parent's value and need no Combine function.
    if constexpr (Kind::CanCombine)
        if (manuallySet && parent)
            now = Kind::Combine(Kind::Of(*parent).realValue, manualValue);
    // The children were derived from this same value, so nothing below has to change either.
    if (realValue == now)
        return;
    const T before = std::exchange(realValue, now);
    PropertyChanged = true;
    static_cast<Kind*>(this)->RealValueUpdated(before, now);
    OnRealValueChanged(realValue);
    for (std::int32_t i = 0; i < owner.NumChildren(); ++i) {
        auto& child = Kind::Of(*owner.getChildAt(i));
        // A child with its own value hides the change from its whole subtree, unless the values
        // combine.
        if (!child.manuallySet || Kind::CanCombine)
            child.RedoSubtree(&owner);
    }
    if (SkeletalAnimationControllerBase* skeleton = owner.GetSkelAnim())
        skeleton->UpdateInheritableProperties();
}

// The bodies of the template are here and not in the header, so a new property needs its own line
// to link.
template class DrawableInheritedProperty<DrawableProperties::Alpha, float>;
template class DrawableInheritedProperty<DrawableProperties::Tint, base::Color>;
template class DrawableInheritedProperty<DrawableProperties::Additive, bool>;
template class DrawableInheritedProperty<DrawableProperties::Greyscale, bool>;
template class DrawableInheritedProperty<DrawableProperties::Highlight, bool>;
template class DrawableInheritedProperty<DrawableProperties::Mask, DrawableProperties::MaskValue>;
template class DrawableInheritedProperty<DrawableProperties::Masked, MaskedInfo>;
template class DrawableInheritedProperty<DrawableProperties::CorvelLayer, std::int32_t>;

namespace DrawableProperties
{

Alpha& Alpha::Of(Drawable& node)
{
    return node.Inherited().Alpha;
}
Tint& Tint::Of(Drawable& node)
{
    return node.Inherited().Tint;
}
Additive& Additive::Of(Drawable& node)
{
    return node.Inherited().Additive;
}
Greyscale& Greyscale::Of(Drawable& node)
{
    return node.Inherited().Greyscale;
}
Highlight& Highlight::Of(Drawable& node)
{
    return node.Inherited().Highlight;
}
Mask& Mask::Of(Drawable& node)
{
    return node.Inherited().Mask;
}
Masked& Masked::Of(Drawable& node)
{
    return node.Inherited().Masked;
}
CorvelLayer& CorvelLayer::Of(Drawable& node)
{
    return node.Inherited().Layer;
}

bool Tint::IsClearValue(const base::Color& c)
{
    // One channel at 0.999 gives 0.000001, far above the limit, so it's stored as a tint. Alpha
    // counts too.
    const auto squared = [](float a) { return (a - 1) * (a - 1); };
    return squared(c.r) + squared(c.g) + squared(c.b) + squared(c.a) < 9.9999994e-11f;
}

namespace
{

// Uses a copy, since followers may change during the calls.
void TellFollowers(const Followers& followers)
{
    if (followers.IsEmpty())
        return;
    std::vector<Drawable*> nodes;
    for (const auto& node : followers)
        if (node)
            nodes.push_back(node);
    for (Drawable* node : nodes)
        Masked::Of(*node).MaskStackingChanged();
}

}

void Mask::RealValueUpdated(const MaskValue& before, const MaskValue& now)
{
    if (before.IsMask != now.IsMask)
        CallMaskChanged();
}

void Mask::CallMaskChanged()
{
    TellFollowers(OnIsMaskChanged);
}

MaskedInfo Masked::GetInfoMaskedBy(Drawable* mask, MaskType type)
{
    MaskedInfo info;
    info.MaskClip = mask;
    info.Type = type;
    // Without an active mask the result still names the node and type, so that it can be rebuilt
    // once the node becomes a mask.
    if (!mask || !Mask::Of(*mask).RealValue().IsMask)
        return info;
    info.Masked = true;
    info.Layer = Mask::Of(*mask).RealValue().Layer;
    // For a mask on layer 2 that is itself masked on layer 1, the result has layer 2, InnerMask
    // and outer layer 1. With deeper nesting the outermost layer is kept.
    const MaskedInfo& around = Of(*mask).RealValue();
    info.Level = around.Masked ? MaskLevel::InnerMask : MaskLevel::OuterMask;
    if (around.Masked)
        info.OuterLayer = around.OuterLayer.value_or(around.Layer);
    return info;
}

// Also follows a mask that it had inherited, since changes of its parent no longer reach it.
void Masked::SetValue(const MaskedInfo& value)
{
    // Comes first, because it may remove this node from the sets of the same mask through
    // RealValueUpdated. Adding before would lose the entry.
    DrawableInheritedProperty::SetValue(value);
    if (Drawable* mask = manualValue.MaskClip) {
        Of(*mask).OnIsMaskedChanged.Add(&owner);
        Mask::Of(*mask).OnIsMaskChanged.Add(&owner);
    }
}

void Masked::RealValueUpdated(const MaskedInfo& before, const MaskedInfo&)
{
    if (Drawable* old = before.MaskClip) {
        Of(*old).OnIsMaskedChanged.Remove(base::Weak<Drawable>(&owner));
        Mask::Of(*old).OnIsMaskChanged.Remove(base::Weak<Drawable>(&owner));
    }
    // Nodes that use this one as their mask depend on whether it's masked itself.
    CallMaskedChanged();
}

void Masked::CallMaskedChanged()
{
    TellFollowers(OnIsMaskedChanged);
}

void Masked::MaskStackingChanged()
{
    SetValue(GetInfoMaskedBy(manualValue.MaskClip, manualValue.Type));
}

void CorvelLayer::RealValueUpdated(std::int32_t, std::int32_t now)
{
    owner.Sprite().SetLayer(now);
}

}

void InheritedProperties::RedoSubtree(Drawable* parent)
{
    Additive.RedoSubtree(parent);
    Greyscale.RedoSubtree(parent);
    Highlight.RedoSubtree(parent);
    Alpha.RedoSubtree(parent);
    Tint.RedoSubtree(parent);
    Masked.RedoSubtree(parent);
    Mask.RedoSubtree(parent);
    Layer.RedoSubtree(parent);
}

}
