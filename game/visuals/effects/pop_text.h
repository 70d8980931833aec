#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class PopTextCategory { None, Taunt, Evade, Immune, Miss, Dodge, CritDamage, NormalDamage, Healing };

enum class PopTextStyle { Normal, Crit };

// A value.
class PopTextInfo
{
public:
    PopTextCategory GroupingCategory{};
    PopTextStyle StyleType{};
    std::string Text; // empty: the amount
    Quad Amount;
    bool UseNewPopTextEachFrame = false;
    bool UseRealTimeTweens = false;
    static const PopTextInfo& DefaultTaunt();
    static const PopTextInfo& DefaultEvade();
    static const PopTextInfo& DefaultImmune();
    static const PopTextInfo& DefaultMiss();
    static const PopTextInfo& DefaultDodge();
};

class IPopTextSource : public base::Interface
{
public:
    virtual Vector2 GetPopTextSourcePosition() const = 0;
    virtual float GetPopTextSourceZDepth() const = 0;
    virtual engine::Drawable* GetPopTextParentClip() const = 0;
};

class PopText : public base::Object
{
public:
    static void Play(IPopTextSource&, const PopTextInfo&); // joins a running text of the same source and category
    static bool IsPopTextUsingSource(IPopTextSource&);
};

}
