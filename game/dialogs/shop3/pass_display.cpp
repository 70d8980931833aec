/*
 * Shows a season pass in a box: the picture on the left, title and description beside it, the
 * price and a button in a column on the right. The constructor sets default texts and colours,
 * which a derived class can replace with SetTexts, and Init supplies the pass. LayoutWidth finds
 * the height from the contents and lets a derived class add parts through LayoutAbove and
 * LayoutBelow.
 */
#include "game/dialogs/shop3/pass_display.h"

#include "engine/display/scaling_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/free_pack.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float edge = 10, pictureSize = 108, column = 120, buttonHeight = 48; // unscaled

}

PassDisplay::PassDisplay()
    : fade(engine::AddBox(Content(), {}, Color::White)),
      picture(New<Box>()),
      title(New<engine::ScalingText>()),
      description(New<engine::ScalingText>()),
      price(New<PriceDisplay>()),
      takeButton(engine::AddButton(MouseContent(), "Button_Green", "", {column, buttonHeight}))
{
    fade->SetAlpha(0.2f);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{picture, title, description, price})
        Content().addChild(part);
    picture->SetBackgroundGraphicByName("ShopBorder4px");
    takeButton->SetName("take");
    takeButton->OnClick = Bind<&PassDisplay::TakeClicked>(this);
    if (engine::IsConsole()) {
        takeButton->SetConsoleButton(engine::GamepadButton::A);
        takeButton->SetAlpha(0); // until it is selected
    }
    SetTexts(game::Text("season_pass"_sym, "Season Pass"),
        game::Text("season_pass_purchase_display_desc"_sym, "Unlock exclusive rewards in the current Season!"),
        ShopDisplayItemDef::RarityColors(Rarity::Epic));
}

void PassDisplay::SetTexts(std::string_view name, std::string_view does, const Color& color)
{
    title->SetText(name, "Zhavarr22");
    description->SetText(does, "Verdana15", "left", 0.9f);
    fade->SetTint(color);
    SetBackgroundTint(color);
    // Half as bright as the box and opaque: {0.8, 0.4, 1} becomes {0.4, 0.2, 0.5}.
    picture->SetBackgroundTint({color.r / 2, color.g / 2, color.b / 2, 1});
}

void PassDisplay::Init(PremiumItemDef& of)
{
    // Only the pointer is kept, so the pass must outlive its use here.
    pass = &of;
    // The picture belongs to the season and not to the pass.
    picture->SetUniformGraphicByID(UserData::Instance().SeasonsHandler().SeasonPassGraphicID);
    price->Init(nullptr, pass, false);
    PrepareTakeButton(*takeButton, *pass);
}

void PassDisplay::TakeClicked()
{
    if (pass)
        TakePack(*takeButton, *pass, OnPurchased);
}

void PassDisplay::LayoutWidth(float width, float scale)
{
    const float gap = edge * scale, size = pictureSize * scale, right = column * scale;
    // The height isn't known yet. This first layout is for ContentWidth, which the columns below
    // are measured from.
    Box::Layout(width, 0, scale);
    const float top = LayoutAbove(ContentWidth, scale) + gap;
    picture->Layout(size, size, scale);
    picture->SetPosition({gap, top});
    // The text gets what picture and price column leave: with a content width of 500 at scale 1 it
    // begins at 128, the column at 370, and the room is 232.
    const float textX = size + 2 * gap, columnX = ContentWidth - gap - right, room = columnX - textX - gap;
    title->LayoutLine(room, scale, 1);
    description->LayoutLine(room, scale, 4);
    // Both texts must be laid out by now, as their heights centre them as one block beside the
    // picture.
    const float texts = title->TextHeight() + 4 * scale + description->TextHeight();
    title->SetPosition({textX, top + (size - texts) / 2});
    description->SetPosition({textX, title->Y() + title->TextHeight() + 4 * scale});

    price->Layout(scale);
    // A hidden button takes no room, so the price is centred alone. At scale 1 a price 40 high
    // begins 34 below the picture's top, or 10 with the button.
    const float button = takeButton->Visible() ? buttonHeight * scale : 0;
    const float y = top + (size - price->Height() - button) / 2;
    price->SetPosition({columnX + (right - price->Width()) / 2, y});
    takeButton->SetDimensions(std::int32_t(right), std::int32_t(buttonHeight * scale));
    takeButton->SetPosition({columnX, y + price->Height()});

    const float below = LayoutBelow(top + size, ContentWidth, scale);
    // Second layout, now with the real height: the contents, a gap under the picture, the parts
    // below and the inset of the content at top and bottom. The fade needs the content size that
    // results, so it comes last.
    Box::Layout(width, top + size + gap + below + 2 * ContentY, scale);
    fade->Sprite().SetAsBox(std::int32_t(ContentWidth), std::int32_t(ContentHeight), {1, 1, 1, 0}, Color::White);
}

// Only the selected one shows its button.
bool PassDisplay::OnGamepadSelectionChanged(bool selected)
{
    // Changes the alpha and not the visibility, because LayoutWidth and OnGamepadButton go by the
    // latter.
    takeButton->SetAlpha(selected ? 1 : 0);
    takeButton->OnGamepadSelectionChanged(selected);
    return Box::OnGamepadSelectionChanged(selected);
}

bool PassDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The box passes its buttons on, as the take button isn't an element to select by itself.
    return takeButton->Visible() && takeButton->OnGamepadButton(button, mode);
}

}
