/*
 * Shows a currency as an icon with two lines of text, filled by Init and arranged by Layout.
 * AmountText is shared with other displays so that amounts look alike.
 */
#include "game/dialogs/patrons/currency_display.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/widgets/ui_constants.h"

namespace game
{

CurrencyDisplay::CurrencyDisplay()
    : icon(engine::AddIcon(*this, "", {50, 50})),
      name(engine::AddLabel(*this, "", "Zhavarr18")),
      amount(engine::AddLabel(*this, "", "Zhavarr20", {.color = UIConstants::LightYellow}))
{
}

std::string CurrencyDisplay::AmountText(double amount)
{
    return base::Concat("x", engine::Utils::FormatBigNumber(amount));
}

void CurrencyDisplay::Init(std::int32_t iconID, std::string_view currencyName, double owned)
{
    icon->SetGraphicByID(iconID);
    engine::ChangeText(*name, currencyName);
    engine::ChangeText(*amount, AmountText(owned));
}

void CurrencyDisplay::Layout(std::int32_t height)
{
    icon->SetSize(float(height), float(height));
    // Width and Height report this size, so after Init changes a text they stay at the old value
    // until the next Layout.
    size = engine::Row(6, {icon, engine::Column(0, {name, amount})}).PlaceAt({});
}

}
