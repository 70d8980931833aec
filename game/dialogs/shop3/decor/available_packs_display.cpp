/*
 * Leads from a list of pack ids to the key of a shop item. The button opens a dialog with the
 * stored ids, the dialog calls back with the chosen one, and its definition supplies the key for
 * OnPackSelected. The same button serves mouse and gamepad.
 */
#include "game/dialogs/shop3/decor/available_packs_display.h"

#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

AvailablePacksDisplay::AvailablePacksDisplay()
    : text(New<engine::ScalingText>()),
      button(engine::AddButton(MouseContent(), "Button_Blue", "", {40, 40}))
{
    Content().addChild(text);
    text->SetText(game::Text("shop_more_packs_available"_sym, "More packs available"), "Zhavarr16", "center");
    button->SetName("more packs");
    button->OnClick = Bind<&AvailablePacksDisplay::ChoosePack>(this);
    if (engine::IsConsole()) {
        button->SetConsoleButton(engine::GamepadButton::X);
    } else {
        // The icon starts out empty and gets the arrow as its contents, so the arrow can be
        // mirrored by itself.
        button->SetIcon("", 8);
        engine::AddGraphic(button->Icon()->Contents(), "Icon_ScrollArrow")->SetScaleX(-1); // to the right
        button->Icon()->ContentsUpdated();
    }
}

void AvailablePacksDisplay::ChoosePack()
{
    GameDialogs::Instance().ShowAvailablePacksDialog(packs, Bind<&AvailablePacksDisplay::PackChosen>(this));
}

void AvailablePacksDisplay::PackChosen(std::int32_t id)
{
    // An id without a definition is dropped, and OnPackSelected isn't called.
    if (const PremiumItemDef* const pack = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(id))
        OnPackSelected(pack->GetShopItemKey());
}

void AvailablePacksDisplay::Layout(float width, float height, float scale)
{
    const float margin = 8 * scale, size = 40 * scale;
    // Goes first, as the lines below read the content's size from the box.
    Box::Layout(width, height, scale);
    const float buttonX = ContentWidth - margin - size;
    button->SetDimensions(std::int32_t(size), std::int32_t(size));
    button->SetPosition({buttonX, (ContentHeight - size) / 2});
    // Leaves a margin on both sides of the text. At scale 1 and a content width of 300 the button
    // is at 252 and the text spans 8 to 244.
    text->LayoutSize(buttonX - 2 * margin, ContentHeight - 2 * margin, "center");
    text->SetPosition({margin, (ContentHeight - text->TextHeight()) / 2});
}

bool AvailablePacksDisplay::OnGamepadButton(engine::GamepadButton pressed, engine::GamepadButtonMode mode)
{
    return button->OnGamepadButton(pressed, mode);
}

}
