/*
 * Keeps the parts that the cards of the bar share: title, familiar, flag and the prompt of X with
 * its price. Events only mark the price as old; the next Update calls the derived class's
 * ShowPrice, and SetPrice compares the cost with the gold. SetOverlap only stores how much of a
 * narrow card stays free, and Arrange places the parts by it.
 */
#include "game/console/console_card.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/user/account/user_options.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr std::string_view priceFont = "Zhavarr26";
constexpr std::int32_t padSize = 42;
constexpr float priceMiddle = 124; // down from the card's upper edge
constexpr Color affordableColor{1, 0.92156863f, 0.015686275f}, dearColor{1, 0.35f, 0.3f};

}

ConsoleCard::ConsoleCard(OstvarsGameController* controller)
    : ConsoleTile({Narrow, Narrow}, Wide, 1.1f),
      controller(controller),
      title(engine::AddLabel(
          Above(), "", "Zhavarr36", {.at = {TextLeft, 8}, .width = TextWidth, .align = "center", .outlined = true})),
      familiarSlot(New<FamiliarSlot>(controller->GetFamiliarDisplay())),
      levelFlag(engine::AddGraphic(Above(), "LevelUpdateIcon_NoText")),
      levelHint(New<engine::ConsoleButton>()),
      shade(engine::AddGraphic(Above(), "ConsoleValdrunBarSideFade"))
{
    Above().addChild(levelHint);
    Above().addChild(familiarSlot);
    controller->GetFamiliarDisplay().AddSlot(*familiarSlot);
    levelFlag->SetVisible(false);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{levelFlag, levelHint, shade}) {
        part->SetMouseEnabled(false); // they lie on the frame, which takes the clicks
        part->SetMouseChildren(false);
    }
}

void ConsoleCard::Listen()
{
    // The events are bound once, however often this is called. It can't be done in the
    // constructor, as the campaign may not be there yet.
    if (std::exchange(listens, true))
        return;
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    events.GoldChanged.Add(Bind<&ConsoleCard::Changed>(this));
    events.HeroLevelAmount.Add(Bind<&ConsoleCard::Changed>(this));
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&ConsoleCard::Changed>(this));
}

void ConsoleCard::Update(float)
{
    // Many events between two updates cost one ShowPrice. The flag is cleared first, so a
    // Changed() during ShowPrice is kept for the next update.
    if (std::exchange(priceIsOld, false))
        ShowPrice();
    // Asked at each update, because none of the events bound in Listen tells when the screen
    // begins or ceases to hear X.
    levelHint->SetEnabled(affordable && Hears(engine::GamepadButton::X));
}

bool ConsoleCard::Hears(engine::GamepadButton button) const
{
    const auto* const screen = dynamic_cast<const ConsoleOstvarsGameScreen*>(&controller->GameScreen());
    return !screen || screen->Hears(button);
}

std::int32_t ConsoleCard::WantedLevels() const
{
    return BottomBar::ChosenLevelUpAmount(*controller);
}

void ConsoleCard::SetTitle(std::string_view text)
{
    title->SetText(text, TextWidth, 40, {"Zhavarr36", "Zhavarr26", "Zhavarr20"}, "center");
}

void ConsoleCard::SetPrice(std::string text, std::optional<Quad> cost, bool rounded)
{
    // False without a cost; gold equal to the cost is enough.
    const bool canPay = cost && controller->ActiveCampaign().Gold() >= *cost;
    if (cost)
        text = base::Replace(
            text, "$cost", base::Concat("[DPSBar_Coin] {", engine::Utils::FormatBigNumber(*cost, rounded), "}"));
    // The text alone isn't enough to compare: gold may pass an unchanged price, and then the
    // colour and the flag must change.
    if (std::exchange(priceShown, text) == text && affordable == canPay)
        return;
    affordable = canPay;
    levelHint->Init(engine::ConsoleButtonData(
        engine::GamepadButton::X, "$ " + text, priceFont, padSize, affordable ? affordableColor : dearColor));
    levelHint->Layout();
    // Width() includes the scale of the last call, so that is divided out first. A prompt 504 wide
    // gets 378 / 504 = 0.75; one 300 wide keeps 1 and begins at 209 + 39 = 248. The inner max
    // prevents a division by zero.
    levelHint->SetScale(std::min(1.f, TextWidth / std::max(levelHint->Width() / levelHint->ScaleX(), 1.f)));
    levelHint->SetPosition({TextLeft + (TextWidth - levelHint->Width()) / 2, priceMiddle - levelHint->Height() / 2});
    levelFlag->SetVisible(affordable);
}

void ConsoleCard::SetOverlap(bool atRight, float shown)
{
    openAtRight = atRight;
    openWidth = std::min(shown, Narrow);
}

Rect ConsoleCard::OpenPart() const
{
    if (Selected())
        return {0, 0, Wide, Narrow};
    // With 100 free at the right, this is x from 60 to 160; at the left, from 0 to 100.
    return {openAtRight ? Narrow - openWidth : 0, 0, openWidth, Narrow};
}

void ConsoleCard::Arrange()
{
    // A narrow card that nothing covers needs no shade. Otherwise it stands at the edge of the
    // covering card, and is mirrored if that one lies to the right.
    shade->SetVisible(!Selected() && openWidth < Narrow);
    shade->SetScaleX(openAtRight ? 1 : -1);
    shade->SetX(openAtRight ? Narrow - openWidth : openWidth);
    title->SetVisible(Selected());
    levelHint->SetVisible(Selected());
    const bool english = GameSettings::Instance().Language() == GameLanguage::English;
    levelFlag->LoadFromGraphicName(Selected() && english ? "LevelUpdateIcon" : "LevelUpdateIcon_NoText");
    levelFlag->SetPosition({Selected() ? 40.f : openAtRight ? 114.f : 8.f, -8});
    familiarSlot->SetPosition({Selected() ? 100.f : openAtRight ? 84.f : 12.f, 84});
}

}
