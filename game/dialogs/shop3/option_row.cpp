/*
 * Builds a row to choose from: graphic and texts on the left, price and purchase button in a
 * column on the right. The Show methods fill it and have to come before Layout, which measures
 * only what is there and makes the row higher if needed. PlacePrice also runs by itself when the
 * price changes. Clear empties the row for its next use but keeps its parts, even the slider.
 */
#include "game/dialogs/shop3/option_row.h"

#include "engine/display/scaling_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Unscaled
constexpr float padding = 4, iconSize = 80, sliderHeight = 32;
constexpr Vector2 buttonSize{128, 52};
const Color paper = Color::FromHex(0xfff3d2);

// Layout and PlacePrice must use the same width, or the price would not stand centred over the
// button. At scale 1 it is 128, or 192 on a console.
float ColumnWidth(float scale)
{
    return buttonSize.x * scale * (engine::IsConsole() ? 1.5f : 1); // the slider needs room, too
}

}

OptionRow::OptionRow()
    : price(New<PriceDisplay>()),
      name(New<engine::ScalingText>()),
      fade(engine::AddBox(Content(), {}, Color::White)),
      graphic(engine::AddIcon(Content(), "", {iconSize, iconSize})),
      contents(New<engine::ScalingText>()),
      banner(New<BannerDisplay>()),
      purchaseButton(
          engine::AddButton(MouseContent(), "Button_Green", game::Text("buy_now_button"_sym, "Buy"), buttonSize))
{
    SetBackgroundGraphicByName("ShopBorder4px");
    fade->SetAlpha(0.35f);
    Content().addChild(name);
    Content().addChild(contents);
    Content().addChild(price);
    Content().addChild(banner);
    banner->SetVisible(false);
    purchaseButton->SetName("buy");
    // Buying from a row that is not selected selects it first, so that PurchaseClicked finds it
    // selected.
    purchaseButton->OnClick = Bind(this, [this] {
        if (!Selected())
            Clicked();
        PurchaseClicked();
    });
    if (engine::IsConsole()) {
        purchaseButton->SetConsoleButton(engine::GamepadButton::A);
        purchaseButton->SetAlpha(0); // until it is selected
    }
    purchaseButton->SetVisible(false);
    price->OnPriceChanged = Bind<&OptionRow::PlacePrice>(this);
}

void OptionRow::SetRowTint(const Color& to)
{
    fade->SetTint(to);
    SetBackgroundTint(to);
}

void OptionRow::ShowGraphic(std::int32_t id)
{
    // Layout starts the texts beside the graphic only if this is set.
    hasGraphic = true;
    graphic->Clear();
    graphic->SetGraphicByID(id);
}

void OptionRow::ShowText(std::string_view to, std::string_view font)
{
    name->SetTint(paper);
    name->SetText(to, font);
}

void OptionRow::ShowContents(std::string_view list)
{
    contents->SetTint(paper);
    contents->SetText(list, "Verdana15");
}

void OptionRow::ShowBanner(std::string_view text)
{
    banner->Init(text, {}, {}, "Zhavarr18");
    banner->SetVisible(true);
}

void OptionRow::ShowTakeButton(const PremiumItemDef& pack)
{
    PrepareTakeButton(*purchaseButton, pack);
}

void OptionRow::ShowBuyButton(const Cost& cost)
{
    // ShowTakeButton prepares the same button, so its label has to be set again here.
    purchaseButton->SetButtonText(game::Text("buy_now_button"_sym, "Buy"), "Zhavarr18");
    purchaseButton->SetVisible(true);
    purchaseButton->SetEnabled(cost.Met());
    PriceDisplay::ShowMissing(*contents, cost);
}

bool OptionRow::HasSlider() const
{
    // A slider that was hidden still exists; only its parent tells whether it is in use.
    return slider && slider->HasParent();
}

Slider& OptionRow::ShowSlider()
{
    // Made on first need and then kept, so its callback is bound just once.
    if (!slider) {
        slider = New<Slider>();
        slider->SetShowValue(false);
        slider->SetShowButtons(!engine::IsConsole());
        slider->OnChange = Bind(this, [this](std::int32_t to) { SliderChanged(to); });
    }
    MouseContent().addChild(slider);
    return *slider;
}

void OptionRow::HideSlider()
{
    if (slider)
        slider->RemoveFromParent();
}

// --- Layout

void OptionRow::Layout(float width, float height, float scale)
{
    rowScale = scale;
    const float edge = padding * scale, icon = iconSize * scale;
    Box::Layout(width, height, scale);
    const float column = ColumnWidth(scale), columnX = ContentWidth - edge - column;
    // At scale 1 with a ContentWidth of 500 and a column of 128, columnX is 368. Texts beside a
    // graphic start at 92 and have 368 - 8 - 92 = 268 of room; without one they start at 8.
    const float textX = hasGraphic ? icon + 3 * edge : 2 * edge, room = columnX - 2 * edge - textX;
    graphic->SetSize(icon, icon, 4);
    name->LayoutLine(room, scale, 1);
    float texts = name->TextHeight();
    const bool hasContents = !contents->Text().empty();
    if (hasContents) {
        contents->LayoutLine(room, scale, 99);
        texts += contents->TextHeight() + edge;
    }
    if (HasSlider())
        texts += sliderHeight * scale + 2 * edge;
    if (banner->Visible()) {
        banner->Layout(scale);
        texts += banner->Height() + edge;
    }
    price->Layout(scale);
    const float button = purchaseButton->Visible() ? buttonSize.y * scale : 0;
    const float least = std::max(texts, price->Height() + edge + button) + 2 * edge;
    // Grows but never shrinks the row. If a height of 100 leaves a ContentHeight of 92 and the
    // parts need 118, the box becomes 126 high. All positions come after this, since they use the
    // new ContentHeight.
    if (ContentHeight < least)
        Box::Layout(width, least + height - ContentHeight, scale);

    float y = (ContentHeight - texts) / 2;
    graphic->SetPosition({edge, (ContentHeight - icon) / 2});
    name->SetPosition({textX, y});
    y += name->TextHeight() + edge;
    if (hasContents) {
        contents->SetPosition({textX, y});
        y += contents->TextHeight() + edge;
    }
    if (HasSlider()) {
        slider->Layout(std::int32_t(room), std::int32_t(sliderHeight * scale));
        slider->SetPosition({textX, y + edge});
    }
    banner->SetPosition({textX, y});
    purchaseButton->SetDimensions(std::int32_t(column), std::int32_t(buttonSize.y * scale));
    purchaseButton->SetPosition({columnX, ContentHeight - edge - button});
    fade->Sprite().SetAsBox(std::int32_t(ContentWidth), std::int32_t(ContentHeight), Color::White, {1, 1, 1, 0}, true);
    // Comes last, because it reads where the button has been put.
    PlacePrice();
}

void OptionRow::PlacePrice()
{
    // The price may change before the first Layout, when there is no width to place it in.
    if (ContentWidth <= 0)
        return;
    price->Layout(rowScale);
    const float edge = padding * rowScale, column = ColumnWidth(rowScale);
    // Centred over the column unless it is too wide, then flush right. With a ContentWidth of 500
    // and a column of 128, a price of 100 gets min(382, 396) = 382 and one of 200 gets min(332,
    // 296) = 296, ending at 496.
    const float x = std::min(ContentWidth - edge - (price->Width() + column) / 2, ContentWidth - edge - price->Width());
    const float below = purchaseButton->Visible() ? purchaseButton->Y() : ContentHeight;
    price->SetPosition({x, purchaseButton->Visible() ? below - edge - price->Height() : (below - price->Height()) / 2});
}

void OptionRow::Clear()
{
    Box::Clear();
    hasGraphic = false;
    graphic->Clear();
    name->Clear();
    contents->Clear();
    banner->SetVisible(false);
    price->Clear();
    // Bound after the price is cleared, so that the row hears of changes whatever clearing does to
    // the callback.
    price->OnPriceChanged = Bind<&OptionRow::PlacePrice>(this);
    purchaseButton->SetVisible(false);
    HideSlider();
}

// --- Gamepad

// Only the selected one shows its button.
bool OptionRow::OnGamepadSelectionChanged(bool selected)
{
    // Selection changes only the alpha; whether the row has a button at all is kept in its
    // visibility, which OnGamepadButton and the layout go by.
    purchaseButton->SetAlpha(selected ? 1 : 0);
    purchaseButton->OnGamepadSelectionChanged(selected);
    return Box::OnGamepadSelectionChanged(selected);
}

bool OptionRow::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return purchaseButton->Visible() && purchaseButton->OnGamepadButton(button, mode);
}

bool OptionRow::OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // HasSlider also guards against a slider that was never made.
    return HasSlider() && slider->OnGamepadAxis(axis, mode, stick);
}

}
