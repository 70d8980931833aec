/*
 * Shows one tier as a row: its number at the left, then a card for the local perk and one for the
 * global perk. A tier that can't be bought yet gets a red frame and its requirements above the
 * cards, and the row grows from 110 to 150 to hold them. Init decides this through isOpen, on
 * which Height and thus Layout depend.
 */
#include "game/dialogs/patrons/patron_perk_tier_display.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_tier_def.h"
#include "game/dialogs/patrons/requirements_display.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t cardHeight = 102;
constexpr float gap = 8;

}

PatronPerkTierDisplay::PatronPerkTierDisplay()
    : header(engine::AddLabel(*this, game::Text("PATRONPERKSPANEL_TIER_TEXT"_sym, "Tier"), "Zhavarr16")),
      number(engine::AddLabel(*this, "", "Zhavarr26", {.outlined = true})),
      closedFrame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      localPerk(New<PatronPerkDisplay>()),
      globalPerk(New<PatronPerkDisplay>()),
      requirements(New<RequirementsDisplay>(DisplayStyle::Need))
{
    IsGamepadTraversible = localPerk->IsGamepadTraversible = globalPerk->IsGamepadTraversible = true;
    // The frame was created after the two labels and would cover them; index 0 puts it beneath
    // everything else.
    setChildIndex(closedFrame, 0);
    closedFrame->SetTint(UIConstants::LightRed);
    addChild(localPerk);
    addChild(globalPerk);
    addChild(requirements);
}

void PatronPerkTierDisplay::Init(QuellaneGameInstance& party, PatronDef& patron, std::int32_t tier,
    PatronPerkDef* local, PatronPerkDef* global, PatronPerkDisplay::PurchaseCallback onPurchase)
{
    engine::ChangeText(*number, base::Concat(tier));
    localPerk->SetVisible(local);
    if (local)
        localPerk->Init(party, *local, patron, onPurchase);
    globalPerk->SetVisible(global);
    if (global)
        globalPerk->Init(party, *global, patron, onPurchase);
    isOpen = patron.CanPurchasePerkTier(tier);
    closedFrame->SetVisible(!isOpen);
    requirements->SetVisible(!isOpen);
    if (const PatronPerkTierDef* const definition = patron.TierDefs.Get(tier); definition && !isOpen)
        requirements->Init(party, definition->Requirements);
}

void PatronPerkTierDisplay::Layout(std::int32_t width)
{
    const Vector2 size{float(width), Height()};
    closedFrame->SetWidth(size.x);
    closedFrame->SetHeight(size.y);
    engine::Column(0, {header, number}, engine::Across::Middle).PlaceInMiddleOf({0, 0, BaseLeftSideWidth, size.y});
    requirements->Layout(width - BaseLeftSideWidth);
    requirements->SetPosition({BaseLeftSideWidth, gap});
    // The cards end 4 above the lower edge. They start at 110 - 102 - 4 = 4 in an open row and at
    // 150 - 102 - 4 = 44 in a closed one, which leaves the requirements the room from 8 to 44.
    const float top = size.y - cardHeight - gap / 2;
    // A width of 666 gives cards of (666 - 50 - 16) / 2 = 300, at x 50 and 358, with 8 left at the
    // right.
    const std::int32_t cardWidth = (width - BaseLeftSideWidth - 2 * std::int32_t(gap)) / 2;
    localPerk->Layout(cardWidth, cardHeight);
    localPerk->SetPosition({BaseLeftSideWidth, top});
    globalPerk->Layout(cardWidth, cardHeight);
    globalPerk->SetPosition({BaseLeftSideWidth + float(cardWidth) + gap, top});
}

}
