#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class DropShadowText;
}

namespace game
{

enum class PopTextCategory { None, Taunt, Evade, Immune, Miss, Dodge, Refusal, CritDamage, NormalDamage, Healing };

enum class PopTextStyle { Normal, Crit };

// A value.
class PopTextInfo
{
public:
    PopTextCategory GroupingCategory{}; // None: a text of its own
    PopTextStyle StyleType{};
    std::string Text; // empty: the amount
    Quad Amount;
    bool UseNewPopTextEachFrame = false; // later amounts don't join it
    bool UseRealTimeTweens = false;
    static const PopTextInfo& DefaultTaunt();
    static const PopTextInfo& DefaultEvade();
    static const PopTextInfo& DefaultImmune();
    static const PopTextInfo& DefaultMiss();
    static const PopTextInfo& DefaultDodge();
};

// An object that texts can pop up over, and follows.
class IPopTextSource : public base::Interface
{
public:
    virtual Vector2 GetPopTextSourcePosition() const = 0;
    virtual float GetPopTextSourceZDepth() const = 0;
    virtual engine::Drawable* GetPopTextParentClip() const = 0;
    virtual bool IsOnMonsterSide() const { return true; }
};

// A number or word that pops over a character. Amounts for the same source and category add up in one text, which pops
// again, higher and larger. Texts are pooled; the frame manager keeps those that run.
class PopText : public base::Object
{
public:
    static void Play(IPopTextSource&, const PopTextInfo&);
    static bool IsPopTextUsingSource(IPopTextSource&);
    static Color GetTextTintColor(
        const IPopTextSource&, const PopTextInfo&, std::optional<PopTextStyle> otherStyle = {});

    PopText();

private:
    void Start(IPopTextSource&, const PopTextInfo&, const PopText* from);
    void AddAmount(Quad);
    void ShowText(bool force);
    void StartTween();
    void Move(float time);
    float OverlapWithNormal(float y) const;
    float DigitHeight() const;
    void FrameEnded();
    void Finished();
    Ref<engine::Drawable> AddFlair(float scaleX);
    void GrowTo(float height, float scale);

    const Ref<engine::Drawable> holder;
    const Ref<engine::DropShadowText> text;
    Ref<engine::Drawable> flairLeft; // beside critical numbers
    Ref<engine::Drawable> flairRight;
    engine::SimpleTween tween;
    Weak<IPopTextSource> source;
    Weak<const PopText> begunWith; // the normal number that a critical one continues
    Vector2 lastPlace; // where the source was, once it is gone
    PopTextInfo info;
    bool hasAmountChanged = false;
    bool isFirstRun = true;
    float tilt = 0; // degrees
    float maxY = 0;
    float maxScale = 0;
};

}
