/*
 * Declares a selector panel whose content is one column of sections for the selected patron. Other
 * code drives it through Show, Hide, Update and ShowShopItem, while the hooks for rows, layout and
 * gamepad input are overridden privately.
 */
#pragma once

#include "game/console/menu/console_selector_panel.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"

namespace game
{

class ConsolePatronSection;
class ConsoleSections;
class PatronPerksPanel;

// The account's patrons. What their dialog shows on tabs stands here in one column: summary, perks, shop, challenges.
class ConsoleModalPatronPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalPatronPanel(ConsoleModalMenuDialog& menu);
    void ShowShopItem(PatronShopItemDef& item); // enters its patron
    void Show() override;
    void Hide() override;
    void Update(float elapsed) override;

private:
    bool Shows(std::int32_t id) const;
    void PatronChanged(std::int32_t id);
    void AmountChanged(std::int32_t id);
    void DetailsLoaded();
    void SelectWanted();
    static bool IsWithin(const engine::Drawable& section); // the selection

    void RowSelected(std::int32_t row) override;
    void LayoutContent(const Rect& area) override;
    engine::GamepadElements ContentElements() const override;
    void Leaving() override;
    bool ContentButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

    // Kept by their own types because the panel calls them directly. They must stay declared
    // before sections, which is built from them, as members are initialised in the order of
    // declaration.
    const Ref<PatronSummaryPanel> summary;
    const Ref<PatronPerksPanel> perks;
    const Ref<PatronShopPanel> shop;
    const std::array<Ref<ConsolePatronSection>, 4> sections;
    const Ref<ConsoleSections> column;
    // Null until a row has been selected.
    PatronDef* patron = nullptr;
    Ref<PatronShopItemDef> wanted; // to be selected
    // True from Show until DetailsLoaded; a wanted item waits for it.
    bool isLoading = false;
};

}
