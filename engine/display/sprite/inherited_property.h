/*
 * Stores for one node each property that its children can inherit, as an own value and an
 * effective one, and lets a small class per property set the rules. The template calls these rules
 * through Kind without virtual functions: DefaultValue, IsClearValue, CanCombine, Of and, if
 * CanCombine is true, Combine. InheritedProperties gathers one instance of each kind, and Of leads
 * from a node back to the matching instance. Changes have to go through SetValue or Clear to reach
 * the children.
 */
#pragma once

#include "base/color.h"
#include "base/dictionary.h"
#include "base/event.h"
#include "engine/display/sprite/masked_info.h"

// Properties inherited down the display tree. Each node stores its own value and the effective one.
namespace engine
{

// Kind is the derived class with the rules of the property, T the type of its value. Changes are passed down only as
// far as they have an effect.
template <class Kind, class T>
class DrawableInheritedProperty
{
public:
    // Only keeps the reference to the node, so the node may still be under construction. Both
    // values start at the default, which is right for a node without a parent.
    explicit DrawableInheritedProperty(Drawable& owner)
        : manualValue(Kind::DefaultValue()),
          realValue(Kind::DefaultValue()),
          owner(owner)
    {
    }
    DrawableInheritedProperty(const DrawableInheritedProperty&) = delete;

    const T& Value() const { return manualValue; }
    void SetValue(const T& value);
    bool ManuallySet() const { return manuallySet; }
    void Clear(); // returns to the inherited value
    const T& RealValue() const { return realValue; }
    void RedoSubtree(Drawable* parent);

    bool PropertyChanged = false; // until the node has applied it
    base::Event<void(const T&)> OnRealValueChanged;

protected:
    // Does nothing unless the kind has a function of this name, which then hides it. That one must
    // be public, since it's called from this class.
    void RealValueUpdated(const T&, const T&) { }

    T manualValue;
    T realValue;
    Drawable& owner;
    bool manuallySet = false;
};

namespace DrawableProperties
{

class Alpha : public DrawableInheritedProperty<Alpha, float>
{
public:
    using DrawableInheritedProperty::DrawableInheritedProperty;
    static constexpr bool CanCombine = true;
    static float DefaultValue() { return 1; }
    static float Combine(float parent, float child) { return parent * child; }
    // Exactly 1 can count as no value, because multiplying by it gives the parent's alpha anyway.
    static bool IsClearValue(float value) { return value == 1; }
    static Alpha& Of(Drawable& node);
};

class Tint : public DrawableInheritedProperty<Tint, base::Color>
{
public:
    using DrawableInheritedProperty::DrawableInheritedProperty;
    static constexpr bool CanCombine = false;
    static base::Color DefaultValue() { return base::Color::White; }
    // White means no tint of its own, so a white node under a red parent turns red.
    static bool IsClearValue(const base::Color& value);
    static Tint& Of(Drawable& node);
};

// For both values an own setting counts, so false on a node overrides true from its parent. Only
// Clear makes it inherit again.
template <class Kind>
class Flag : public DrawableInheritedProperty<Kind, bool>
{
public:
    using DrawableInheritedProperty<Kind, bool>::DrawableInheritedProperty;
    static constexpr bool CanCombine = false;
    static bool DefaultValue() { return false; }
    static bool IsClearValue(bool) { return false; }
};

class Additive : public Flag<Additive>
{
public:
    using Flag::Flag;
    static Additive& Of(Drawable& node);
};

class Greyscale : public Flag<Greyscale>
{
public:
    using Flag::Flag;
    static Greyscale& Of(Drawable& node);
};

class Highlight : public Flag<Highlight>
{
public:
    using Flag::Flag;
    static Highlight& Of(Drawable& node);
};

// Nodes masked by another node. They are informed when it starts or stops being a mask, or becomes masked itself.
using Followers = base::Set<base::Weak<Drawable>>;

struct MaskValue {
    bool IsMask = false;
    std::int32_t Layer = 0;
    friend bool operator==(const MaskValue&, const MaskValue&) = default;
};

class Mask : public DrawableInheritedProperty<Mask, MaskValue>
{
public:
    using DrawableInheritedProperty::DrawableInheritedProperty;
    static constexpr bool CanCombine = false;
    static MaskValue DefaultValue() { return {}; }
    // Turning IsMask off clears the value, whatever the layer, so a mask state from the parent
    // applies again.
    static bool IsClearValue(const MaskValue& value) { return !value.IsMask; }
    static Mask& Of(Drawable& node);
    void RealValueUpdated(const MaskValue& before, const MaskValue& now);
    void CallMaskChanged();

    Followers OnIsMaskChanged;
};

class Masked : public DrawableInheritedProperty<Masked, MaskedInfo>
{
public:
    using DrawableInheritedProperty::DrawableInheritedProperty;
    static constexpr bool CanCombine = false;
    static MaskedInfo DefaultValue() { return {}; }
    // A node that isn't masked yet but names a MaskClip is stored, so that it can follow that
    // node.
    static bool IsClearValue(const MaskedInfo& value) { return !value.Masked && !value.MaskClip; }
    static Masked& Of(Drawable& node);
    // Hides the function of the base class, which doesn't register the node with its mask.
    void SetValue(const MaskedInfo& value);
    static MaskedInfo GetInfoMaskedBy(Drawable* mask, MaskType type);
    void RealValueUpdated(const MaskedInfo& before, const MaskedInfo& now);
    void CallMaskedChanged();
    void MaskStackingChanged();

    Followers OnIsMaskedChanged;
};

class CorvelLayer : public DrawableInheritedProperty<CorvelLayer, std::int32_t>
{
public:
    using DrawableInheritedProperty::DrawableInheritedProperty;
    static constexpr bool CanCombine = false;
    static std::int32_t DefaultValue() { return 0; }
    // 0 is a real choice here and overrides another layer from the parent.
    static bool IsClearValue(std::int32_t) { return false; }
    static CorvelLayer& Of(Drawable& node);
    void RealValueUpdated(std::int32_t before, std::int32_t now);
};

}

// The inherited properties of a node.
struct InheritedProperties : base::Object {
    explicit InheritedProperties(Drawable& owner)
        : Alpha(owner),
          Tint(owner),
          Masked(owner),
          Mask(owner),
          Additive(owner),
          Greyscale(owner),
          Highlight(owner),
          Layer(owner)
    {
    }
    void RedoSubtree(Drawable* parent);

    DrawableProperties::Alpha Alpha;
    DrawableProperties::Tint Tint;
    DrawableProperties::Masked Masked;
    DrawableProperties::Mask Mask;
    DrawableProperties::Additive Additive;
    DrawableProperties::Greyscale Greyscale;
    DrawableProperties::Highlight Highlight;
    DrawableProperties::CorvelLayer Layer;
};

}
