/*
 * Shows a hero's chosen specializations one at a time, fading from one to the next. Init()
 * collects them and starts the timer only if there are several. The timer or a click runs
 * FadeOut(), whose end runs FadeInNext(), which starts the timer again. The text is shrunk where
 * it would not fit.
 */
#include "game/dialogs/hero/console/valdrun_info_specialization_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/console/menu/console_look.h"
#include "game/defs/heroes/upgrade_def.h"

namespace game
{

namespace
{

constexpr float showTime = 8, fadeTime = 0.5f;
constexpr float padding = 12;

}

ValdrunInfoSpecializationDisplay::ValdrunInfoSpecializationDisplay()
    : background(engine::AddPanel(*this, "FancyInnerContainerBox")),
      contents(New<engine::Drawable>()),
      name(engine::AddLabel(*contents, "", "Zhavarr26", {.align = "center", .color = Color::FromHex(0xff9c7c)})),
      description(engine::AddLabel(*contents, "", "Zhavarr18", {.align = "center"})),
      effects(engine::AddLabel(*contents, "", "Verdana16", {.align = "center", .color = ConsoleLook::Value}))
{
    addChild(contents);
    background->Events().MouseClick.Add(Bind<&ValdrunInfoSpecializationDisplay::Clicked>(this));
}

void ValdrunInfoSpecializationDisplay::Init(const Hero& hero)
{
    // Timers left from the previous hero would go on to change the new list.
    StopTimers();
    chosen.clear();
    for (UpgradeDef* const upgrade : hero.GetChosenSpecializationUpgrades())
        chosen.emplace_back(upgrade);
    contents->SetVisible(!chosen.empty());
    // A fade may have been stopped halfway.
    contents->SetAlpha(1);
    if (chosen.empty())
        return;
    if (chosen.size() > 1) {
        current %= chosen.size();
        showing.Start(showTime, Bind<&ValdrunInfoSpecializationDisplay::FadeOut>(this));
    }
    ShowCurrent();
}

void ValdrunInfoSpecializationDisplay::StopTimers()
{
    showing.Stop();
    fading.Stop();
}

void ValdrunInfoSpecializationDisplay::ShowCurrent()
{
    // The index is kept from one Init() to the next, and isn't reduced there for a single
    // specialization: an index of 2 with one chosen gives 0 here.
    const UpgradeDef& upgrade = *chosen[current % chosen.size()];
    engine::ChangeText(*name, upgrade.SpecializationName());
    engine::ChangeText(*description, upgrade.SpecializationDescription());
    engine::ChangeText(*effects, upgrade.GetBaseDescription(nullptr));
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ValdrunInfoSpecializationDisplay::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    for (engine::Drawable* const text : {name.Get(), description.Get(), effects.Get()})
        text->SetTextAreaWidth(size.x - 2 * padding);
    const engine::Arrangement texts = engine::Column(padding, {name, description, effects});
    // Only shrinks. In a height of 200 there is room for 176, so texts 220 high get a scale of
    // 0.8. The max avoids dividing by zero when there is no text.
    const float scale = std::min(1.f, (size.y - 2 * padding) / std::max(texts.Size().y, 1.f));
    texts.PlaceAt({});
    contents->SetScale(scale);
    contents->SetPosition(
        {std::floor((size.x - (size.x - 2 * padding) * scale) / 2), std::floor((size.y - texts.Size().y * scale) / 2)});
}

// --- The next one

void ValdrunInfoSpecializationDisplay::FadeOut()
{
    fading.Init(Bind<&Drawable::SetAlpha>(contents), engine::SimpleTween::EaseLinear, 1, 0, fadeTime);
    fading.OnFinish = Bind<&ValdrunInfoSpecializationDisplay::FadeInNext>(this);
}

void ValdrunInfoSpecializationDisplay::FadeInNext()
{
    current = (current + 1) % chosen.size();
    ShowCurrent();
    fading.Init(Bind<&Drawable::SetAlpha>(contents), engine::SimpleTween::EaseLinear, 0, 1, fadeTime);
    // The same tween serves both directions, so the action left by FadeOut() must be cleared or
    // the end of this fade would skip to another one.
    fading.OnFinish = nullptr;
    showing.Start(showTime, Bind<&ValdrunInfoSpecializationDisplay::FadeOut>(this));
}

void ValdrunInfoSpecializationDisplay::Clicked()
{
    // The timer doesn't run for a single specialization, and a click during a fade is ignored.
    if (!showing.Active() || fading.Active())
        return;
    showing.Stop();
    FadeOut();
}

}
