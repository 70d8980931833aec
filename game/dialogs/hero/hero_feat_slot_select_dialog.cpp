/*
 * Lists the feats in a hero's slots and reports the slot that the player picks. Show builds a row
 * for each feat, lays everything out and opens the dialog; a press goes through Select, a close
 * through Hide, and both hand the answer to the stored callback.
 */
#include "game/dialogs/hero/hero_feat_slot_select_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/console/panels/heroes/console_hero_feat_item.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/hero/hero_feat_display_item.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float sidePadding = 40, padding = 10, itemGap = 4;

}

HeroFeatSlotSelectDialog::HeroFeatSlotSelectDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          game::Text("feat_slot_select"_sym, "Feat Slot Select"), 100, 100, Bind(this, [this] { Hide(); })))
{
    addChild(frame);
    question = engine::AddLabel(*this, game::Text("choose_feat_to_replace"_sym, "Choose a feat to replace"),
        "Zhavarr16", {.width = 100, .align = "center"});
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void HeroFeatSlotSelectDialog::Show(OstvarsGameController* controller, std::span<HeroFeatDef* const> feats,
    Callback<void(std::int32_t slot)> selected, std::int32_t itemWidth, std::int32_t itemHeight, float itemScale)
{
    // A second question is refused with −1, while the open one keeps its rows and callback.
    if (Active()) {
        selected(-1);
        return;
    }
    if (GameSettings::Instance().Language() == GameLanguage::German)
        itemWidth += std::int32_t(itemScale * 60);
    onSelected = std::move(selected);
    for (const Ref<HeroFeatDisplayItem>& old : std::exchange(items, {}))
        removeChild(old);
    for (std::int32_t slot = 0; slot < std::ssize(feats); ++slot) {
        // Empty slots get no row, but the others keep their index: with a gap at 1, the second row
        // answers 2.
        if (!feats[std::size_t(slot)])
            continue;
        const Ref<HeroFeatDisplayItem> item
            = engine::IsConsole() ? New<ConsoleHeroFeatItem>() : New<HeroFeatDisplayItem>();
        item->InitSlotSelect(controller, *feats[std::size_t(slot)], game::Text("assign"_sym, "Assign"),
            Bind(this, [this, slot] { Select(slot); }));
        addChild(item);
        items.push_back(item);
    }
    Layout(itemWidth, itemHeight, itemScale);
    ShowDialog();
}

void HeroFeatSlotSelectDialog::Layout(std::int32_t itemWidth, std::int32_t itemHeight, float scale)
{
    const float width = float(itemWidth) + 2 * sidePadding;
    // The height of 100 is provisional. The title bar is needed to place the question, the rows
    // follow below it, and only then is the real height known.
    frame->Layout(std::int32_t(width), 100);
    question->SetTextAreaWidth(width - 2 * padding);
    question->SetPosition({padding, frame->BottomOfTitleBar() + padding});
    float y = std::ceil(question->Y() + question->TextHeight()) + padding;
    for (const Ref<HeroFeatDisplayItem>& item : items) {
        item->Layout(itemWidth, itemHeight, scale);
        item->SetPosition({sidePadding, y});
        y += item->Height() + itemGap;
    }
    DialogWidth = std::int32_t(width);
    DialogHeight = std::int32_t(y + 2 * padding);
    frame->Layout(DialogWidth, DialogHeight);
    if (BottomContextMenu())
        LayoutBottomContextMenu();
}

void HeroFeatSlotSelectDialog::Select(std::int32_t slot)
{
    // Takes the callback out before Hide runs, so that the caller doesn't get a −1 after its slot.
    std::exchange(onSelected, {})(slot);
    Hide();
}

void HeroFeatSlotSelectDialog::Hide(bool instant)
{
    std::exchange(onSelected, {})(-1); // nothing was chosen
    Dialog::Hide(instant);
}

}
