#pragma once

#include "game/dialogs/patrons/patron_perk_display.h"

namespace game
{

class RequirementsDisplay;

// A tier of a patron's perks: one that acts in parties that play for him, and one that acts in all. A tier that can't
// be bought yet tells why.
class PatronPerkTierDisplay : public engine::Drawable
{
public:
    static constexpr std::int32_t BaseHeight = 110, BaseRestrictedHeight = 150, BaseLeftSideWidth = 50;

    PatronPerkTierDisplay();
    // A tier may lack one of the two.
    void Init(QuellaneGameInstance& party, PatronDef& patron, std::int32_t tier, PatronPerkDef* local,
        PatronPerkDef* global, PatronPerkDisplay::PurchaseCallback onPurchase);
    void Layout(std::int32_t width); // after Init
    float Height() const override { return float(isOpen ? BaseHeight : BaseRestrictedHeight); }

private:
    Ref<engine::Drawable> header;
    Ref<engine::Drawable> number;
    Ref<engine::Drawable> closedFrame;
    Ref<PatronPerkDisplay> localPerk;
    Ref<PatronPerkDisplay> globalPerk;
    Ref<RequirementsDisplay> requirements;
    bool isOpen = true;
};

}
