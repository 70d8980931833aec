/*
 * Shows a change of damage as a difference and a percentage, holds it and fades it out. Tell may
 * interrupt either phase and starts again with the hold. At the end the text is emptied and the
 * derived class hears of it through Faded.
 */
#include "game/console/menu/console_damage_message.h"

#include "engine/foundation/engine_settings.h"
#include "game/widgets/console_counting_text.h"

namespace game
{

ConsoleDamageMessage::ConsoleDamageMessage(Words words) : words(std::move(words)), text(New<ConsoleCountingText>())
{
    text->SetTextAreaWidth(float(engine::EngineSettings::Instance().ScreenWidth));
    addChild(text);
}

// From nothing it reads as +100%.
void ConsoleDamageMessage::Tell(Quad from, Quad to)
{
    constexpr float holdTime = 5;
    if (from == 0)
        from = to / 2;
    // Still zero means that both values are, so the division is skipped. From 200 to 150 gives
    // -25.
    const double percent = from == 0 ? 0 : static_cast<double>(to / from) * 100 - 100;
    fading.Stop();
    // A fade that was stopped halfway has left the text partly transparent.
    text->SetAlpha(1);
    text->Prefix = (to >= from ? words.rise : words.fall) + " ";
    text->SetValues(to - from, std::nearbyint(percent * 10) / 10, true, "Zhavarr36", "center");
    holding.Start(to == from ? 0 : holdTime, Bind<&ConsoleDamageMessage::Fade>(this));
}

void ConsoleDamageMessage::Fade()
{
    fading.Init(Bind<&engine::Drawable::SetAlpha>(text.Get()), engine::SimpleTween::EaseLinear, 1, 0, 1);
    fading.OnFinish = Bind<&ConsoleDamageMessage::End>(this);
}

void ConsoleDamageMessage::End()
{
    text->SetValues(0, 0, false);
    Faded();
}

}
