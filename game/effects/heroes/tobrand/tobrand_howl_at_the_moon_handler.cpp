/*
 * Runs a moon through its phases on a timer, each as long as the data says. BeginNextPhase starts
 * its own successor, announces the phase and updates the moon, the eyes and the text. Every second
 * in between, the ultimate's cooldown is cut so that it is over by the full moon.
 */
#include "game/effects/heroes/tobrand/tobrand_howl_at_the_moon_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"

namespace game
{

namespace
{

struct Phase {
    std::string_view Key;
    std::string_view Name;
};

constexpr std::array<Phase, 8> phases{{{"new_moon", "New Moon"}, {"waxing_crescent", "Waxing Crescent"},
    {"first_quarter", "First Quarter"}, {"waxing_gibbous", "Waxing Gibbous"}, {"full_moon", "Full Moon"},
    {"waning_gibbous", "Waning Gibbous"}, {"third_quarter", "Third Quarter"}, {"waning_crescent", "Waning Crescent"}}};
// Index into `phases`, whose order also decides the frame of the moon picture, so the three must
// change together.
constexpr std::size_t fullMoon = 4;

}

void TobrandHowlAtTheMoonHandler::AddEffect()
{
    constexpr std::int32_t moonGraphic = 13283;
    if (!hero)
        return;
    OverlayDef look;
    look.GraphicID = moonGraphic;
    look.OffsetY = -70;
    look.Frame = 0;
    moon = &ShowOverlay(*hero, moonGraphic, look);
    listen(campaignEvents->HeroSkinChanged, Bind<&TobrandHowlAtTheMoonHandler::HeroSkinChanged>(this));
    timer.OnSecondsChanged = Bind<&TobrandHowlAtTheMoonHandler::SecondsPassed>(this);
    // BeginNextPhase moves on before it shows anything, so the cycle opens with the first phase
    // after the new moon that has a duration.
    phase = 0;
    BeginNextPhase();
}

float TobrandHowlAtTheMoonHandler::SecondsOf(std::size_t of) const
{
    return SafeRead::Float(Data(), Symbol(phases[of].Key));
}

// Skips phases without time. The second condition ends the search after one round: if no other
// phase has time, the same one comes back.
std::size_t TobrandHowlAtTheMoonHandler::PhaseAfter(std::size_t before) const
{
    std::size_t next = before;
    do
        next = (next + 1) % phases.size();
    while (SecondsOf(next) <= 0 && next != before);
    return next;
}

void TobrandHowlAtTheMoonHandler::BeginNextPhase()
{
    phase = PhaseAfter(phase);
    // If no phase has a duration, no timer starts and the phase stays.
    if (const float seconds = SecondsOf(phase); seconds > 0)
        StartTimer(timer, seconds, Bind<&TobrandHowlAtTheMoonHandler::BeginNextPhase>(this));
    MoonPhaseChanged()(*activeCampaign, Symbol(phases[phase].Key));
    ShowEyes();
    if (moon) {
        moon->Properties.Frame = static_cast<std::int32_t>(phase);
        hero->OverlayUpdated(*moon);
    }
    effect->FireDescriptionUpdated();
}

void TobrandHowlAtTheMoonHandler::SecondsPassed()
{
    AttackDef* const ultimate = hero->UltimateAttack();
    // Only shortens: with 25 seconds to go, a cooldown of 40 becomes 25 and one of 10 stays.
    if (const float left = SecondsTillFullMoon(); ultimate && ultimate->CooldownTimer() > left)
        ultimate->SetCooldownTimer(left);
    effect->FireDescriptionUpdated();
}

// During a full moon: the time until the next one.
float TobrandHowlAtTheMoonHandler::SecondsTillFullMoon() const
{
    // The rest of this phase plus the whole phases before the full moon: 5 seconds left of the
    // first quarter and 10 of waxing gibbous make 15.
    float seconds = timer.TimeLeft();
    for (std::size_t next = (phase + 1) % phases.size(); next != fullMoon; next = (next + 1) % phases.size())
        seconds += std::max(0.f, SecondsOf(next));
    return seconds;
}

void TobrandHowlAtTheMoonHandler::ShowEyes()
{
    // True for indices 3 to 5, the full moon and its two neighbors.
    const bool glow = phase + 1 >= fullMoon && phase <= fullMoon + 1;
    if (!glow)
        HideOverlay(eyes);
    else if (!eyes) {
        OverlayDef look;
        look.GraphicID = GetPropertyValue("glowing_eyes_graphic_id"_sym, 13308);
        look.SyncAnimations = true;
        eyes = &ShowOverlay(*hero, look.GraphicID, look);
    }
}

void TobrandHowlAtTheMoonHandler::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero)
        return;
    // ShowEyes leaves existing eyes alone, so they have to go first for the graphic to be looked
    // up again.
    HideOverlay(eyes);
    ShowEyes();
}

std::string TobrandHowlAtTheMoonHandler::GetCurrentMoonPhase(Hero* of)
{
    const auto* const handler = GetHandler<TobrandHowlAtTheMoonHandler>(of);
    return std::string(handler ? phases[handler->phase].Name : "Unknown");
}

float TobrandHowlAtTheMoonHandler::GetTimeTillNextMoonPhase(Hero* of)
{
    const auto* const handler = GetHandler<TobrandHowlAtTheMoonHandler>(of);
    // Rounded up, so 4.2 shows as 5 and 0 does not appear while time is left.
    return handler ? std::ceil(handler->timer.TimeLeft()) : 0;
}

}
