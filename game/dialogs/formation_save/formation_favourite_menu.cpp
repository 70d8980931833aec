/*
 * Pops up a small row of buttons from 1 to 3 and hands the chosen number to a callback. Show
 * places the menu above its source and subscribes to the pointer and to dialogs opening or
 * closing; Close ends those subscriptions. A press outside, a pointer that strays, the wheel,
 * another dialog or B closes the menu without an answer. Only Choose calls the callback.
 */
#include "game/dialogs/formation_save/formation_favourite_menu.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

FormationFavouriteMenu::FormationFavouriteMenu()
    : panel(engine::AddPanel(*this, "BGThin")),
      question(engine::AddLabel(*this,
          game::Text("FORMATIONSAVEDIALOGITEM_SAVE_FORMATION_TEXT"_sym, "Save formation to a favorite slot"),
          "Zhavarr14", {.width = 250, .align = "center"}))
{
    std::vector<engine::Arrangement> row;
    for (const std::int32_t number : {1, 2, 3}) {
        buttons.push_back(engine::AddButton(*this, "Button_SimpleYellow", base::Concat(number), {40, 36}));
        buttons.back()->OnClick = Bind(this, [this, number] { Choose(number); });
        row.emplace_back(buttons.back());
    }
    engine::Framed(panel, 10, engine::Column(8, {question, engine::Row(10, std::move(row))}, engine::Across::Middle))
        .PlaceAt({});
}

void FormationFavouriteMenu::Show(const Rect& source, Callback<void(std::int32_t)> chosen)
{
    onChosen = std::move(chosen);
    // Centred above the source with a gap of 6, but kept from leaving the screen at the left or
    // top. A source at x 10, 40 wide, under a panel 200 wide gives 10 - 80 = -70, which becomes 0.
    SetPosition(
        {std::max(source.x + (source.width - panel->Width()) / 2, 0.f), std::max(source.y - panel->Height() - 6, 0.f)});
    engine::DialogManager::Instance().GetDialogLayer()->addChild(this);
    if (engine::IsConsole())
        engine::GamepadManager::Instance().PushOwner(*this);
    engine::MouseUpdater& mouse = engine::MouseUpdater::Instance();
    // Drops the subscriptions of an earlier Show, so that each event is handled once.
    pointer.Clear();
    pointer(mouse.MouseDown, Bind<&FormationFavouriteMenu::PressedAnywhere>(this));
    pointer(mouse.MouseMove, Bind<&FormationFavouriteMenu::PointerMoved>(this));
    pointer(mouse.MouseScrollWheel, Bind<&FormationFavouriteMenu::Close>(this));
    pointer(engine::DialogManager::Instance().DialogOpenOrClosed, Bind<&FormationFavouriteMenu::Close>(this));
}

void FormationFavouriteMenu::Close()
{
    pointer.Clear();
    // If the menu wasn't showing, there is nothing more to undo.
    if (!RemoveFromParent())
        return;
    onChosen = nullptr;
    engine::GamepadManager::Instance().RemoveOwner(*this);
}

void FormationFavouriteMenu::Choose(std::int32_t number)
{
    // Taken out first, because Close clears onChosen. The call comes last, so the callback finds
    // the menu closed and may show it again.
    const Callback<void(std::int32_t)> chosen = std::exchange(onChosen, {});
    Close();
    chosen(number);
}

void FormationFavouriteMenu::PressedAnywhere(Vector2 place)
{
    if (!panel->ScreenBounds().Contains(place))
        Close();
}

// The star lies below the menu.
void FormationFavouriteMenu::PointerMoved(Vector2 place)
{
    constexpr float beside = 100, above = 50, heights = 3.5f;
    const Rect box = panel->ScreenBounds();
    // For a box of 200 by 80 at (300, 400), the pointer may roam from x 200 to 600 and from y 350
    // to 630. That leaves 150 below the box, room for the way to the star.
    if (!Rect{box.x - beside, box.y - above, box.width + 2 * beside, heights * box.height}.Contains(place))
        Close();
}

engine::GamepadElements FormationFavouriteMenu::GetAllGamepadElements() const
{
    return {buttons.begin(), buttons.end()};
}

bool FormationFavouriteMenu::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // False for other buttons and modes tells the caller that the menu didn't use them.
    if (button != engine::GamepadButton::B || mode != engine::GamepadButtonMode::Down)
        return false;
    Close();
    return true;
}

}
