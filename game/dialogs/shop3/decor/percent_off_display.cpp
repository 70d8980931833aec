/*
 * Draws a turned banner with a discount on it and makes the shown banners flash in step. Init
 * writes the text and adds the banner to the one shared Pulse, whose timers and tween tint every
 * banner in its set at once. Clear takes it out again. The set holds bare pointers, so Clear has
 * to be called before a banner goes away.
 */
#include "game/dialogs/shop3/decor/percent_off_display.h"

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Color restingColor = UIConstants::Rgb(64, 160, 64);
constexpr Color flashColor = UIConstants::Rgb(64, 240, 64);
constexpr float turn = -35, width = 120;

// Three flashes, then a rest, for all ribbons at a time.
class Pulse : public base::Object, public base::Singleton<Pulse>
{
public:
    void Add(engine::Drawable& banner)
    {
        banners.Add(&banner);
        // While the first wait runs a new banner just joins; otherwise the round starts over for
        // all of them.
        if (start.Active())
            return;
        start.Start(1, Bind<&Pulse::Flash>(this));
        flashes = 0;
        flash.Stop();
        rest.Stop();
    }
    void Remove(engine::Drawable& banner)
    {
        banners.Remove(&banner);
        if (!banners.IsEmpty())
            return;
        start.Stop();
        flash.Stop();
        rest.Stop();
    }

private:
    void Flash()
    {
        // Each finished flash calls this again: calls 1 to 3 flash for 0.4 seconds each, the
        // fourth sets the count back and rests for 10 seconds.
        if (++flashes > 3) {
            flashes = 0;
            rest.Start(10, Bind<&Pulse::Flash>(this), engine::Repeat::Once, engine::FrameTime::Real);
            return;
        }
        flash.UseRealTime = true;
        flash.Init(Bind<&Pulse::Tint>(this), engine::SimpleTween::EaseLinear, -1, 1, 0.4f);
        flash.OnFinish = Bind<&Pulse::Flash>(this);
    }
    void Tint(float t)
    {
        // t runs from -1 to 1, so the colour peaks at 0 and is at rest at both ends: at 0.5 the
        // green is 200, halfway between 160 and 240.
        for (engine::Drawable* const banner : banners)
            banner->SetTint(Lerp(restingColor, flashColor, 1 - std::abs(t)));
    }

    Set<engine::Drawable*> banners;
    std::int32_t flashes = 0;
    engine::SimpleTimer start;
    engine::SimpleTimer rest;
    engine::SimpleTween flash;
};

}

std::string PercentOffDisplay::Text(double percent)
{
    return game::Text("percent_off"_sym, "$value% off", {{"$value", engine::Utils::FormatBigNumber(percent)}});
}

PercentOffDisplay::PercentOffDisplay()
    : holder(New<engine::Drawable>()),
      banner(engine::AddPanel(*holder, "Shop2ButtonBanner")),
      text(New<engine::ScalingText>())
{
    addChild(holder);
    holder->addChild(text);
}

void PercentOffDisplay::Init(double percent)
{
    text->SetShadow();
    text->SetTint({1, 0.92156863f, 0.015686275f, 1});
    text->SetText(Text(percent) + "!", "Zhavarr18");
    banner->SetTint(restingColor);
    Pulse::Instance().Add(*banner);
}

void PercentOffDisplay::Layout(float scale)
{
    text->LayoutLine(0, scale, 1);
    banner->SetScale(scale);
    banner->SetWidth(width);
    text->SetPosition({(banner->Width() - text->TextWidth()) * 0.6f, (banner->Height() - text->TextHeight()) / 2});
    // Cosine and sine of 35 degrees, so they have to change along with turn. A banner 120 wide
    // gives a size of about 98 by 69, its own height not counted.
    constexpr float cos = 0.819152f, sin = 0.5735765f;
    size = {banner->Width() * cos, banner->Width() * sin};
    holder->SetRotation(turn);
    holder->SetPosition({banner->Height() * sin, -banner->Height() * cos});
}

void PercentOffDisplay::Clear()
{
    text->Clear();
    Pulse::Instance().Remove(*banner);
}

}
