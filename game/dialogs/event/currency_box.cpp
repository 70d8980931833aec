/*
 * Draws a picture in a bordered square and, to its right, an amount such as "x5" followed by the
 * currency's name if there is one. Init sets the picture and leaves the rest to UpdateText, which
 * can also be called alone when just the amount changes.
 */
#include "game/dialogs/event/currency_box.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"

namespace game
{

namespace
{

constexpr float textX = CurrencyBox::IconSize + 4;

}

CurrencyBox::CurrencyBox()
{
    engine::AddPanel(
        *this, engine::IsConsole() ? "ConsoleBorder" : "UI_Event_CurrencyIconBox", {0, 0, IconSize, IconSize + 1});
    icon = engine::AddIcon(*this, "", {IconSize - 4, IconSize - 4}, {2, 2});
    text = engine::AddLabel(*this, "", engine::IsConsole() ? "Verdana16" : "Verdana12");
}

void CurrencyBox::Init(std::int32_t graphicID, double amount, std::string_view currency)
{
    icon->SetGraphicByID(graphicID);
    UpdateText(amount, currency);
}

void CurrencyBox::UpdateText(double amount, std::string_view currency)
{
    std::string count = base::Concat("x", engine::Utils::FormatBigNumber(amount));
    if (engine::IsConsole())
        count = WithColor(ConsoleLook::Value, count);
    engine::ChangeText(*text, base::Concat(count, currency.empty() ? "" : " ", currency));
    // The height can change with the text, so it is centred anew: a text 16 high gets y = (28 -
    // 16) / 2 = 6.
    text->SetPosition({textX, (IconSize - text->TextHeight()) / 2});
}

float CurrencyBox::Width() const
{
    return textX + text->TextWidth();
}

}
