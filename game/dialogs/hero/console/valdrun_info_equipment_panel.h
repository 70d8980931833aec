/*
 * Declares a page that reads the hero from its sheet each time it refreshes and keeps no hero of
 * its own. Its slots are fixed and reused, while the contracts are made anew whenever the
 * inventory is read.
 */
#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/hero/forward.h"

namespace game
{

// A hero's equipment, as cards, and ways to better equipment.
class ValdrunInfoEquipmentPanel : public DialogPanel
{
public:
    explicit ValdrunInfoEquipmentPanel(HeroSheetDialog& sheet);
    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    class Card;
    class Contract;
    class Section;
    struct Slot {
        // Shown when nothing is worn. The card has the same middle, and just one of the two is
        // visible once ShowCards() has run.
        Ref<engine::Drawable> place;
        Ref<Card> card;
    };

    void ShowCards();
    void ShowContracts();
    void HeldBuffChanged(BuffDef&);
    void Refresh();
    void ChestClicked();
    void PackagesClicked();
    void CollectionClicked();

    // Not owned, so the sheet must outlive the panel.
    HeroSheetDialog& sheet;
    std::array<Slot, 6> slots;
    const Ref<Section> buying, levelling, collection;
    const Ref<engine::DrawableButton> chest, packages, progress;
    const Ref<engine::Drawable> chestName, contractsText, collectionText;
    std::vector<Ref<engine::Drawable>> contracts;
    // As last given to Layout(), for laying out again after a change.
    Vector2 size;
    base::Subscriptions listen; // while it is shown
};

}
