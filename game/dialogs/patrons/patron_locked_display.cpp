/*
 * Shows what a locked patron asks for: requirements, costs and an unlock button, one below the
 * other in a frame. The constructor makes the parts once; Init fills them for a patron and hands
 * the click to the caller, so that the unlocking itself happens outside. Layout then measures the
 * filled parts and spreads them over the height, which is why it has to come after Init.
 */
#include "game/dialogs/patrons/patron_locked_display.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/patrons/cost_display.h"
#include "game/dialogs/patrons/requirements_display.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float border = 24, costsHeight = 100;
constexpr float belowHeader = 16, lineGap = 5;

}

PatronLockedDisplay::PatronLockedDisplay()
    : frame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      requirementsHeader(engine::AddLabel(
          *this, base::ToUpper(game::Text("REQUIREMENTS_TEXT"_sym, "REQUIREMENTS")), "Zhavarr20", {.outlined = true})),
      requirementsLine(engine::AddGraphic(*this, "RedUnderlineShort")),
      requirements(New<RequirementsDisplay>(DisplayStyle::Total)),
      costsHeader(engine::AddLabel(*this, game::Text("COSTS_TEXT"_sym, "COSTS"), "Zhavarr20", {.outlined = true})),
      costsLine(engine::AddGraphic(*this, "RedUnderlineShort")),
      costs(New<CostDisplay>()),
      unlockButton(engine::AddButton(*this, "Button_SimpleGreen", game::Text("unlock"_sym, "UNLOCK"), {160, 48}))
{
    addChild(requirements);
    addChild(costs);
    IsGamepadTraversible = true;
    if (engine::IsConsole()) {
        unlockButton->SetButtonText(game::Text("UNLOCK_TEXT"_sym, "Unlock"));
        unlockButton->SetConsoleButton(engine::GamepadButton::A, 0, true);
        unlockButton->OnGamepadSelectionChanged(false); // its prompt comes with the selection
    }
}

void PatronLockedDisplay::Init(QuellaneGameInstance& party, PatronDef& patron, Callback<void()> onUnlock)
{
    requirements->Init(party, patron.UnlockRequirements);
    costs->Init(patron.UnlockCosts);
    unlockButton->OnClick = std::move(onUnlock);
    // Whether the patron can be unlocked is asked only here, so the button follows later changes
    // only through another Init.
    unlockButton->SetEnabled(patron.CanUnlock(&party));
    unlockButton->ResetHold();
}

void PatronLockedDisplay::Layout(std::int32_t width, std::int32_t height)
{
    frame->SetWidth(float(width));
    frame->SetHeight(float(height));
    const float inside = float(width) - 2 * border;
    // Laid out first, because the height of the requirements counts in the sum below.
    requirements->Layout(std::int32_t(inside));
    costs->Layout(std::int32_t(inside), std::int32_t(costsHeight));

    // The headers, the button and what lies between them share the room that is left over.
    const float headers = requirementsHeader->TextHeight() + costsHeader->TextHeight() + 2 * belowHeader;
    const float taken = headers + requirements->Height() + costsHeight + unlockButton->Background().Height();
    // Four gaps: above the first header, above the second, above the button and below it. With a
    // height of 600 and 450 taken, each is floor(150 / 4) = 37; without room to spare they become
    // 0 instead of negative.
    const float gap = std::floor(std::max(0.f, float(height) - taken) / 4);
    float y = gap;
    // Centres a part at y and moves y past it, so the calls below have to come in order from top
    // to bottom.
    const auto place = [&](const engine::Arrangement& centred, float below) {
        centred.PlaceInMiddleOf({border, y, inside, centred.Size().y});
        y += centred.Size().y + below;
    };
    const auto placeHeader = [&](engine::Drawable& header, engine::Drawable& line) {
        place(&header, belowHeader);
        line.SetPosition({float(width) / 2, y - belowHeader + lineGap});
    };
    placeHeader(*requirementsHeader, *requirementsLine);
    requirements->SetPosition({border, y});
    y += requirements->Height() + gap;
    placeHeader(*costsHeader, *costsLine);
    costs->SetPosition({border, y});
    y += costsHeight + gap;
    place(unlockButton, 0);
}

}
