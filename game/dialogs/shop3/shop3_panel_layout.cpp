/*
 * Places the parts of the shop for a given size and scale, and hands gamepad input to whatever is
 * on show. Layout stores the size and scale, arranges the top row, currencies and filters, sets
 * the origin of content and ends with LayoutView, which fits the open panel into it.
 * PlaceCurrencies and LayoutView work from the stored values, so they can run again alone once
 * Layout has run. Having a parent is what marks a panel as on show, for the layout and for the
 * gamepad alike.
 */
#include "engine/core/util/utils_font.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/category_bar.h"
#include "game/dialogs/shop3/category_panel.h"
#include "game/dialogs/shop3/currency_display.h"
#include "game/dialogs/shop3/decor/emergence_event_display.h"
#include "game/dialogs/shop3/filters_display.h"
#include "game/dialogs/shop3/purchase_panel.h"
#include "game/dialogs/shop3/shop3_panel.h"

namespace game
{

namespace
{

// Unscaled
constexpr float padding = 8, rowHeight = 48, buttonWidth = 160, filtersWidth = 220;
// Up to six categories get 140 units in the bar, seven or more get 125, before scaling.
constexpr std::int32_t mostWithWideGaps = 6;
constexpr Vector2 usualPanelSize{1576, 792}; // four by two square cards

}

void Shop3Panel::Layout(float width, float height, float toScale)
{
    size = {width, height};
    scale = toScale;
    const float gap = padding * scale, row = rowHeight * scale;
    const float wide = buttonWidth * scale * (engine::IsConsole() ? 2 : 1);
    title->LayoutLine(width, scale, 1, "center");
    categoryBar->Layout((categoryBar->CategoryCount() > mostWithWideGaps ? 125 : 140) * scale, row, scale);
    const float titleHeight = float(engine::Utils::GetFontLineHeight("Zhavarr36")) * scale;
    // Width is read only after the bar's own Layout above, which has to come first for the
    // centring to fit.
    categoryBar->SetPosition({(width - categoryBar->Width()) / 2, titleHeight + 2 * gap});

    // The top row fills from both ends. At scale 1 and width 1920, off consoles, the close button
    // is at 1872, the unlock button (240 wide) at 1624 and the odds button (160 wide) at 1456,
    // with gaps of 8.
    float left = 0, right = width;
    // A hidden button uses up no room, so the next one moves nearer to the edge.
    const auto placeRight = [&](engine::DrawableButton* button, float buttonSize) {
        if (!button || !button->Visible())
            return;
        button->SetDimensions(std::int32_t(buttonSize), std::int32_t(row));
        button->SetPosition({right - buttonSize, 0});
        right -= buttonSize + gap;
    };
    if (closeButton) { // not stretched, for its cross would suffer
        closeButton->SetScale(scale);
        closeButton->SetPosition({right - row, 0});
        right -= row + gap;
    }
    placeRight(unlockButton, engine::IsConsole() ? wide : 1.5f * wide);
    placeRight(oddsButton, wide);
    // Here a hidden button still keeps its place; only an absent one takes none.
    for (engine::DrawableButton* const button : {chestButton.Get(), modeButton.Get()})
        if (button) {
            button->SetDimensions(std::int32_t(wide), std::int32_t(row));
            button->SetPosition({left, 0});
            left += wide + gap;
        }
    gems->Layout(row * 0.85f, scale);
    tokens->Layout(row * 0.85f, scale);
    PlaceCurrencies();
    filters->Layout(filtersWidth * scale, scale);
    filters->SetPosition({0, gap + row});

    // Centred by the usual panel width, whatever is shown: at scale 1 and width 1920, x is (1920 -
    // 1576) / 2 = 172. LayoutView's positions count from this origin.
    content->SetPosition({(width - usualPanelSize.x * scale) / 2, categoryBar->Y() + row + 4 * gap});
    loadingGraphic->SetScale(2 * scale);
    // In the middle of the shop, where the box that asks for patience covers it.
    loadingGraphic->SetPosition({usualPanelSize.x * scale / 2, height / 2 - content->Y()});
    LayoutView();
}

// The gems must be placed first, since the tokens are set to the left of their X. Both depend on
// the current widths of the displays.
void Shop3Panel::PlaceCurrencies()
{
    const float gap = padding * scale, y = gap + rowHeight * scale;
    gems->SetPosition({size.x - gap - gems->Width(), y});
    tokens->SetPosition({gems->X() - gap - tokens->Width(), y});
}

void Shop3Panel::LayoutView()
{
    // Without a width from Layout there is nothing to fit the panels to.
    if (size.x <= 0)
        return;
    const Vector2 usual = usualPanelSize * scale;
    const float room = size.y - content->Y();
    if (categoryPanel->HasParent()) {
        const ShopCategoryDef* const def = OstvarsGameDataSet::Instance().GetShopCategoryByName(category.Text());
        // A category that isn't found falls back to the usual size with no offset.
        const Vector2 panel = (def ? def->GetSizeForShopPanel() : usualPanelSize) * scale;
        const Vector2 offset = def ? def->PanelOffset * scale : Vector2();
        categoryPanel->Layout(panel.x, panel.y, scale);
        // Centred in the height left below the top of content: with 900 of room and a panel of
        // 792, y is 54. The category's own offset is added last.
        categoryPanel->SetPosition(Vector2{0, (room - panel.y) / 2} + offset);
        if (emergence && emergence->HasParent()) {
            emergence->SetScale(scale);
            // Follows the category panel's position, offset included, so that has to be set
            // before.
            emergence->SetPosition(categoryPanel->Position() + Vector2{panel.x, 7});
        }
    }
    if (purchasePanel->HasParent()) {
        purchasePanel->Layout(size.x, usual.y, scale);
        // This panel spans the whole shop, not just content. The negative x undoes content's own:
        // at width 1920 and scale 1 it is (1576 - 1920) / 2 = -172, which brings it back to the
        // left edge.
        purchasePanel->SetPosition({(usual.x - size.x) / 2, (room - usual.y) / 2});
    }
}

// --- Gamepad

engine::GamepadElements Shop3Panel::GetAllGamepadElements() const
{
    // Filters that are on show and have elements take the gamepad for themselves. With none to
    // offer, the choice passes to the open panel.
    if (engine::GamepadElements open = filters->GetAllGamepadElements(); filters->HasParent() && !open.empty())
        return open;
    return categoryPanel->HasParent() ? categoryPanel->GetAllGamepadElements()
        : purchasePanel->HasParent()  ? purchasePanel->GetAllGamepadElements()
                                      : engine::GamepadElements();
}

engine::IGamepadElement* Shop3Panel::GetDefaultGamepadElement() const
{
    if (engine::IGamepadElement* const open = filters->GetDefaultGamepadElement(); filters->HasParent() && open)
        return open;
    return categoryPanel->HasParent() ? categoryPanel->GetDefaultGamepadElement()
        : purchasePanel->HasParent()  ? purchasePanel->GetDefaultGamepadElement()
                                      : nullptr;
}

bool Shop3Panel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The first to accept the button ends the search, so the order is the priority: top buttons,
    // category bar, filters, emergence display, and last the open panel.
    for (engine::DrawableButton* const top : {modeButton.Get(), unlockButton.Get(), oddsButton.Get()})
        if (top->OnGamepadButton(button, mode))
            return true;
    if (categoryBar->OnGamepadOwnerButton(button, mode)
        || (filters->HasParent() && filters->OnGamepadOwnerButton(button, mode))
        || (emergence && emergence->HasParent() && emergence->OnGamepadOwnerButton(button, mode)))
        return true;
    return categoryPanel->HasParent() ? categoryPanel->OnGamepadOwnerButton(button, mode)
                                      : purchasePanel->HasParent() && purchasePanel->OnGamepadOwnerButton(button, mode);
}

bool Shop3Panel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return categoryPanel->HasParent()
        ? categoryPanel->OnGamepadOwnerAxis(axis, mode, stick)
        : purchasePanel->HasParent() && purchasePanel->OnGamepadOwnerAxis(axis, mode, stick);
}

}
