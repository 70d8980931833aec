/*
 * Plays one text with two tweens, one for its height and one for its alpha. The end of the last
 * fade calls Finish, which takes the node off its parent and calls back. Playing again finishes
 * the former text first, so each user gets his callback before the next one's text appears.
 */
#include "game/visuals/effects/float_text.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/utils_number.h"
#include "game/visuals/effects/battle_text.h"

namespace game
{

namespace
{

constexpr const char* Font = "Zhavarr26";
constexpr std::string_view AmountMark = "%AMOUNT%";

// News, good or bad, fades in slowly.
bool IsSoft(const Color& color)
{
    return color == BattleText::Healing || color == BattleText::Taken;
}

}

FloatText::FloatText() : node(New<engine::Drawable>())
{
    node->SetName("FloatText");
    node->SetMouseEnabled(false);
    BattleText::AddEdge(*node);
}

std::string FloatText::WithAmount() const
{
    std::string text = pattern;
    const std::string number = engine::Utils::FormatBigNumber(amount, true);
    // The search goes on behind the inserted number, so every mark in the pattern is replaced and
    // the number itself isn't searched.
    for (std::size_t at = text.find(AmountMark); at != text.npos; at = text.find(AmountMark, at + number.size()))
        text.replace(at, AmountMark.size(), number);
    return text;
}

void FloatText::Play(Quad newAmount, std::string_view withAmountMark, Color newColor, Vector2 place,
    Callback<void()> done, engine::Drawable& parent)
{
    amount = newAmount;
    pattern = withAmountMark;
    Play(WithAmount(), newColor, place, std::move(done), parent);
}

void FloatText::Play(
    std::string_view text, Color newColor, Vector2 place, Callback<void()> done, engine::Drawable& parent)
{
    Finish(); // the former user waits for the end
    onDone = std::move(done);
    active = true;
    node->SetText(text, Font);
    node->SetTint(newColor);
    node->SetXYUnrounded(place.x - node->TextWidth() / 2, place.y);
    parent.addChild(node);

    const bool soft = IsSoft(newColor);
    floatTween.Init(
        Bind<&FloatText::Rise>(this), engine::SimpleTween::QuadEaseOut, place.y, place.y - (soft ? 40 : 60), 1, true);
    if (soft) {
        node->SetAlpha(0.1f);
        fadeTween.Init(Bind<&FloatText::Fade>(this), engine::SimpleTween::QuadEaseIn, 0.1f, 1, 0.2f);
        fadeTween.OnFinish = Bind<&FloatText::FadeAway>(this);
    } else {
        node->SetAlpha(1);
        fadeTween.Init(Bind<&FloatText::Fade>(this), engine::SimpleTween::StrongEaseIn, 1, 0, 1);
        fadeTween.OnFinish = Bind<&FloatText::Finish>(this);
    }
}

// Only for a text that was played with an amount, as it is built again from the pattern, which the
// plain Play doesn't set.
void FloatText::AddAmount(Quad more)
{
    amount += more;
    node->SetText(WithAmount(), Font);
}

void FloatText::Rise(float y)
{
    node->SetY(y);
}

void FloatText::Fade(float alpha)
{
    node->SetAlpha(alpha);
}

void FloatText::FadeAway()
{
    // The 0.2 seconds of fading in and these 0.8 add up to the 1 second of the rise.
    fadeTween.Init(Bind<&FloatText::Fade>(this), engine::SimpleTween::StrongEaseIn, 1, 0, 0.8f);
    fadeTween.OnFinish = Bind<&FloatText::Finish>(this);
}

void FloatText::Finish()
{
    if (!active)
        return;
    // Cleared before the callback, so a Play or Finish from inside it doesn't end this text twice.
    active = false;
    floatTween.Stop();
    fadeTween.Stop();
    node->RemoveFromParent();
    onDone.CallOnce();
}

float FloatText::TextAlpha() const
{
    return node->Alpha();
}

float FloatText::DistanceTo(Vector2 place) const
{
    // X is the left edge, so half the width is added to get back the middle that Play was given;
    // the height is the present one, already risen.
    return std::hypot(node->X() + node->TextWidth() / 2 - place.x, node->Y() - place.y);
}

}
