/*
 * Lists three favourite formations between a prompt for saving and one for loading, and acts on
 * the one chosen. The constructor stacks the rows with a running y and takes the dialog's height
 * from it. Show stores the controller before it refreshes the items, and later changes to the
 * saves refresh them through an event.
 */
#include "game/dialogs/formation_save/console_formation_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/formation_save/console_formation_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"

namespace game
{

namespace
{

constexpr float margin = 24, gap = 10;

}

ConsoleFormationDialog::ConsoleFormationDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          game::Text("quick_saves"_sym, "Quick Saves"), 458, 442, Bind(this, [this] { Hide(); })))
{
    addChild(frame);
    float y = frame->BottomOfTitleBar() + gap;
    // Moves y on for the next row: a prompt 20.4 high takes 21 + 10 = 31.
    const auto prompt = [&](std::string_view button, const std::string& words) {
        const auto shown = New<engine::ConsoleButton>();
        shown->Init(engine::ConsoleButtonData(std::string(button) + words, "Zhavarr16"));
        shown->Layout();
        shown->SetPosition({margin, y});
        addChild(shown);
        y += std::ceil(shown->Height()) + gap;
    };
    prompt("[X] ", game::Text("save_formation"_sym, "Save Formation"));
    // The items are stored in this order, so number 1 is at index 0. Chosen relies on that.
    for (const std::int32_t number : {1, 2, 3}) {
        const auto item = New<ConsoleFormationItem>(number);
        item->OnClick = Bind(this, [this, number] { Chosen(number); });
        item->SetPosition({margin, y});
        addChild(item);
        items.push_back(item);
        y += ConsoleFormationItem::FullHeight + gap;
    }
    prompt("[Y] ", game::Text("load_other_save"_sym, "Load Other Save"));
    // 410 + 2 * 24 = 458, the width the background was made with.
    DialogWidth = ConsoleFormationItem::FullWidth + std::int32_t(2 * margin);
    DialogHeight = std::int32_t(y + gap);
    frame->Layout(DialogWidth, DialogHeight);
    SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
    // X passes true for saving and Y false. The controller is still null here; the lambda reads it
    // only when the button is pressed.
    for (const auto& [button, saves] :
        {std::pair(engine::GamepadButton::X, true), std::pair(engine::GamepadButton::Y, false)})
        SetButtonAction(
            button, Bind(this, [this, saves] { GameDialogs::Instance().ShowFormationSaveDialog(controller, saves); }));
    UserData::Instance().EventDispatcher().FormationSaveChanged.Add(Bind<&ConsoleFormationDialog::Refresh>(this));
    BlockerInfo = engine::DialogBlockerInfo({0, 0, 0, 0.4f}); // the formation behind it changes
}

void ConsoleFormationDialog::Show(OstvarsGameController* of)
{
    controller = of;
    Refresh();
    ShowDialog();
}

void ConsoleFormationDialog::Refresh()
{
    // The event can arrive before the first Show, when there is no controller to read from.
    if (controller)
        for (const Ref<ConsoleFormationItem>& item : items)
            item->Init(*controller);
}

void ConsoleFormationDialog::Chosen(std::int32_t number)
{
    // An empty slot leads to saving instead. That dialog gets the index from zero, so slot 2
    // passes 1, while loading below takes the number itself.
    if (!items[std::size_t(number - 1)]->HasFormation()) {
        GameDialogs::Instance().ShowFormationSaveDialog(controller, true, number - 1);
        return;
    }
    // Ends every running drag first, so that loading doesn't replace the formation under a hero in
    // the air. This happens even if the load is then refused.
    for (FormationSlot* const slot : controller->GetFormation().Slots())
        if (slot->IsDragging())
            slot->StopDragging(false);
    UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    if (!saves.RefuseUnderAttack())
        saves.LoadFavouriteFormationSave(number, true);
}

}
