/*
 * Maps currency codes to symbols, digits and symbol sides, and takes apart price texts as stores
 * write them. The lookups search constant lists of codes and fall back to a default for codes that
 * aren't listed. ReadPrice doesn't use those lists: it finds the symbol in the text itself, then
 * reads the rest as a number into the given Cost.
 */
#include "game/defs/items/payments_controller.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/cost.h"

namespace game
{

namespace
{

// Three letters each.
struct Currencies {
    std::string_view symbol;
    std::string_view codes;
};
// Searched from the top, so the first row with the code decides its symbol.
constexpr Currencies symbols[] = {
    {"Lek", "ALL"},
    {"؋", "AFN"},
    {"$", "ARS AUD BSD BBD BMD BND CAD KYD CLP COP XCD SVC FJD GYD HKD LRD MXN NAD NZD SGD SBD SRD TVD USD"},
    {"ƒ", "AWG ANG"},
    {"₼", "AZN"},
    {"p.", "BYR"},
    {"BZ$", "BZD"},
    {"$b", "BOB"},
    {"KM", "BAM"},
    {"P", "BWP"},
    {"лв", "BGN KZT KGS UZS"},
    {"R$", "BRL"},
    {"៛", "KHR"},
    {"¥", "CNY JPY"},
    {"₡", "CRC"},
    {"kn", "HRK"},
    {"₱", "CUP PHP"},
    {"Kč", "CZK"},
    {"kr", "DKK EEK ISK NOK SEK"},
    {"RD$", "DOP"},
    {"£", "EGP FKP GIP GGP IMP JEP LBP SHP SYP GBP"},
    {"€", "EUR"},
    {"₾", "GEL"},
    {"¢", "GHC"},
    {"Q", "GTQ"},
    {"L", "HNL"},
    {"Ft", "HUF"},
    {"₹", "INR"},
    {"Rp", "IDR"},
    {"﷼", "IRR OMR QAR SAR YER"},
    {"₪", "ILS"},
    {"J$", "JMD"},
    {"₩", "KPW KRW"},
    {"₭", "LAK"},
    {"Ls", "LVL"},
    {"Lt", "LTL"},
    {"ден", "MKD"},
    {"RM", "MYR"},
    {"₨", "MUR NPR PKR SCR LKR"},
    {"₮", "MNT"},
    {"MT", "MZN"},
    {"C$", "NIO"},
    {"₦", "NGN"},
    {"B/.", "PAB"},
    {"Gs", "PYG"},
    {"S/.", "PEN"},
    {"zł", "PLN"},
    {"lei", "RON"},
    {"₽", "RUB"},
    {"Дин.", "RSD"},
    {"S", "SOS ZAR"},
    {"CHF", "CHF"},
    {"NT$", "TWD"},
    {"฿", "THB"},
    {"TT$", "TTD"},
    {"₺", "TRL"},
    {"₴", "UAH"},
    {"$U", "UYU"},
    {"Bs", "VEF"},
    {"₫", "VND"},
    {"Z$", "ZWD"},
};

constexpr std::string_view withoutCents = "ADP AFA BEF BIF BYB BYR CLP DJF ECS ESP GNF GRD ITL JPY KMF KRW LAK LUF MGF "
                                          "MZM PTE PYG ROL RWF TJR TMM TPE TRL TWD UGX VND VUV XAF XOF XPF";
constexpr std::string_view withThreeDigits = "BHD IQD JOD KWD LYD OMR TND";

bool IsAmong(std::string_view codes, std::string_view code)
{
    // The length is checked because find does a plain substring search: an empty code would be
    // found at position 0 of the first list, and a longer piece such as "BGN KZT" would match as
    // well.
    return code.size() == 3 && codes.find(code) != std::string_view::npos;
}

}

std::string_view PaymentsController::GetCurrencySymbol(std::string_view code)
{
    for (const Currencies& currencies : symbols)
        if (IsAmong(currencies.codes, code))
            return currencies.symbol;
    return {};
}

std::int32_t PaymentsController::GetCentsDivisorForCurrencyCode(std::string_view code)
{
    // JPY gives 0, KWD gives 3, and a code in neither list, such as USD or an unknown one, gives
    // 2.
    return IsAmong(withoutCents, code) ? 0 : IsAmong(withThreeDigits, code) ? 3 : 2;
}

PaymentsController::SymbolSide PaymentsController::GetCurrencyOrder(std::string_view code)
{
    return code == "PLN" ? SymbolSide::Right : SymbolSide::Left;
}

void PaymentsController::ReadPrice(std::string_view text, Cost& price)
{
    constexpr std::string_view numberCharacters = "0123456789,. ";
    std::string symbol(text);
    // What remains without digits, separators and spaces is the symbol: "$4.99" leaves "$".
    // Symbols of several bytes survive whole, as UTF-8 never uses ASCII bytes inside them.
    std::erase_if(symbol, [numberCharacters](char c) { return numberCharacters.find(c) != std::string_view::npos; });
    // "Free" is a word and not a currency, so the price's symbol is left as it was.
    if (symbol == "Free")
        symbol.clear();
    else
        price.FiatSymbol = symbol;
    // A symbol at position 0 stands on the left. In "4.99 €" it is found at position 5, so it goes
    // on the right.
    if (!symbol.empty())
        price.RightSymbol = text.find(symbol) != 0;
    const std::string number = engine::Utils::UnlocalizeFormattedBigNumber(base::Replace(text, symbol, ""), true);
    price.Type = CostType::Fiat;
    // Commas still left by now are taken as group marks: "1,234.50" becomes 1234.5. Text that
    // doesn't parse as a number gives an amount of 0.
    price.Amount = base::ParseReal(base::Replace(base::Trim(number), ",", "")).value_or(0);
    price.OverrideAmountString = text;
}

}
