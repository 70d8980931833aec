/*
 * A two-state switch whose look follows one number from 0, off, to 1, on. Toggle flips the state
 * and starts a tween that calls Show with the values in between; Show moves the knob and fades the
 * track and texts.
 */
#include "game/dialogs/collections/flip_switch.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float width = 76, height = 38;
constexpr float slideSeconds = 0.15f;

void Centre(engine::Drawable& text, float x)
{
    text.SetPosition({std::floor(x - text.TextWidth() / 2), std::floor((height - text.TextHeight()) / 2)});
}

}

FlipSwitch::FlipSwitch()
    : offTrack(engine::AddGraphic(*this, "Collections_Switch")),
      onTrack(engine::AddGraphic(*this, "Collections_Switch")),
      knob(engine::AddGraphic(*this, "Collections_SwitchKnob")),
      offText(engine::AddLabel(*this, game::Text("flipswitch_state_off"_sym, "OFF"), "Verdana12",
          {.color = CollectionColors::BoxItemHighlightBlue})),
      onText(engine::AddLabel(*this, game::Text("flipswitch_state_on"_sym, "ON"), "Verdana12"))
{
    onTrack->SetFrame(1);
    onTrack->SetMouseEnabled(false);
    knob->SetMouseEnabled(false);
    offTrack->Events().MouseClick.Add(Bind<&FlipSwitch::Toggle>(this));
    // Each text is centred in the part that the knob leaves free, nudged by 3: OFF at 54, ON at
    // 22.
    Centre(*offText, (width + height) / 2 - 3);
    Centre(*onText, (width - height) / 2 + 3);
    Show(0);
}

void FlipSwitch::Toggle()
{
    state = !state;
    // Starts at the part shown now, so a toggle during a slide turns the knob round without a
    // jump.
    slide.Init(Bind<&FlipSwitch::Show>(this), engine::SimpleTween::QuadEaseInOut, shown, float(state), slideSeconds);
    OnToggle(state);
}

void FlipSwitch::Show(float part)
{
    shown = std::clamp(part, 0.f, 1.f);
    onTrack->SetAlpha(shown);
    knob->SetXYUnrounded(shown * (width - height), 0);
    // At 0.25 OFF has an alpha of 0.5; at 0.5 both texts are at 0.
    offText->SetAlpha(1 - 2 * shown); // gone in the middle
    onText->SetAlpha(2 * shown - 1);
}

}
