/*
 * Builds a price as one row of texts, an icon and a red bar, and reuses the same parts for every
 * price. Both Init overloads hide all parts, show those that this price needs and then report
 * through OnPriceChanged. Visibility is the state that the methods share: it decides what Layout
 * places, which texts SetFont changes and what ShowingSale answers. Layout has to run after Init,
 * as only it gives the parts their places and sets the size that Width and Height return.
 */
#include "game/dialogs/shop3/decor/price_display.h"

#include "engine/display/scaling_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::string_view usualFont = "Verdana20";
constexpr Color priceColor{1, 0.92156863f, 0.015686275f, 1}, missingColor{1, 0.45f, 0.4f, 1};

Ref<engine::ScalingText> AddText(engine::Drawable& to, const Color& tint)
{
    const auto text = New<engine::ScalingText>();
    text->SetTint(tint);
    text->SetVisible(false);
    to.addChild(text);
    return text;
}

}

// The parts become children in the order in which the header declares them, so strike comes after
// hardCostText, the text it crosses.
PriceDisplay::PriceDisplay()
    : startingAtText(AddText(*this, Color::White)),
      currency(engine::AddIcon(*this, "", {24, 24})),
      softCostText(AddText(*this, priceColor)),
      separatorText(AddText(*this, Color::White)),
      hardCostText(AddText(*this, priceColor)),
      strike(engine::AddBox(*this, {}, {1, 0, 0, 1})),
      saleText(AddText(*this, priceColor)),
      font(usualFont)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    Reset();
}

void PriceDisplay::Show(engine::ScalingText& text, std::string_view shown)
{
    text.SetText(shown, font);
    text.SetVisible(true);
}

void PriceDisplay::Reset()
{
    for (engine::Drawable* const part : GetAllChildren())
        part->SetVisible(false);
}

// Either pointer may be null, which leaves out that half of the price. Only the amount of cost
// depends on count; a pack's price is shown as it stands.
void PriceDisplay::Init(const Cost* cost, PremiumItemDef* pack, bool startingAt, std::int32_t count)
{
    Reset();
    if (cost) {
        Show(*softCostText, cost->GetAmountString(float(count)));
        if (const std::int32_t icon = cost->GraphicID(); icon > 0) {
            currency->SetGraphicByID(icon);
            currency->SetVisible(true);
        }
        if (pack)
            Show(*separatorText, "/");
    }
    // A free pack that was already taken gets a word in place of its price, and neither bar nor
    // sale price.
    if (pack && pack->IsFree() && pack->IsPurchased()) {
        Show(*hardCostText, TakenText());
    } else if (pack) {
        // In a sale hardCostText holds the usual price, to be struck through, and saleText the one
        // to pay.
        Show(*hardCostText, pack->Sale() ? pack->DisplayBaseCost() : pack->DisplayCost());
        if (pack->Sale())
            Show(*saleText, pack->DisplayCost());
        strike->SetVisible(pack->Sale());
    }
    if (startingAt)
        Show(*startingAtText, game::Text("shop_starting"_sym, "Starting at"));
    // Comes last, so that a listener finds the new parts already shown.
    OnPriceChanged();
}

void PriceDisplay::Init(std::string_view price)
{
    Reset();
    Show(*softCostText, price);
    OnPriceChanged();
}

void PriceDisplay::SetFont(std::string_view to)
{
    font = to;
    // Hidden texts can be skipped, because Show hands the current font to each text that it brings
    // back.
    for (engine::ScalingText* const text :
        {startingAtText.Get(), softCostText.Get(), separatorText.Get(), hardCostText.Get(), saleText.Get()})
        if (text->Visible())
            text->SetFont(font, true);
}

void PriceDisplay::ShowMissing(engine::ScalingText& text, const Cost& cost)
{
    if (cost.Met())
        return text.Clear();
    const auto missing = New<Cost>(); // "1 more Gem"
    missing->Type = cost.Type;
    missing->DefID = cost.DefID;
    missing->DefKey = cost.DefKey;
    // With a cost of 500 and 320 in hand, this asks for 180 more. It is above zero here if Met has
    // ruled out the rest.
    missing->Amount = cost.Amount - cost.UserAmount();
    text.SetTint(missingColor);
    text.SetText(game::Text("shop_cost_missing"_sym, "You need $amount more $currency",
                     {{"$amount", engine::Utils::FormatBigNumber(missing->Amount)}, {"$currency", missing->Name()}}),
        "Verdana15");
}

bool PriceDisplay::ShowingSale() const
{
    return saleText->Visible();
}

void PriceDisplay::Layout(float scale)
{
    float x = 0;
    size = {};
    const auto place = [&](engine::ScalingText& text, float gap) {
        if (!text.Visible())
            return;
        text.LayoutLine(0, scale, 1);
        text.SetPosition({x, 0});
        // The size ends at the text itself, while x also takes in the gap. A first text 80 wide
        // with a gap of 6 leaves size.x at 80 and x at 86, so a gap after the last text never
        // counts.
        size = {x + text.TextWidth(), std::max(size.y, text.TextHeight())};
        x = size.x + gap;
    };
    place(*startingAtText, 6 * scale);
    if (currency->Visible()) {
        // The icon is as high as the amount next to it, so that text must be laid out before its
        // turn in place.
        softCostText->LayoutLine(0, scale, 1);
        const float icon = softCostText->TextHeight();
        currency->SetSize(icon, icon, 4);
        currency->SetPosition({x, 0});
        x += icon + 4 * scale;
    }
    place(*softCostText, 2 * scale);
    place(*separatorText, 2 * scale);
    // Kept because place moves x past the text that the bar has to cross.
    const float hardCostAt = x;
    place(*hardCostText, 6 * scale);
    if (strike->Visible()) {
        // Below 1 the cast to an integer would give a bar of no height: a scale of 0.2 makes 0.8,
        // which is raised to 1.
        const float thickness = std::max(1.f, 4 * scale);
        strike->Sprite().SetAsBox(std::int32_t(hardCostText->TextWidth()), std::int32_t(thickness), {1, 0, 0, 1});
        strike->SetPosition({hardCostAt, (hardCostText->TextHeight() - thickness) / 2 + 2});
    }
    place(*saleText, 0);
}

void PriceDisplay::Clear()
{
    Reset();
    font = usualFont;
    // The listener goes too, so whoever reuses the display has to set it again.
    OnPriceChanged = nullptr;
}

}
