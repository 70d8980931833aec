/*
 * Edits which potions the core uses and at which area. The core's Buffs hold the truth, while
 * potions holds the ids in display order; adding and removing change both and then refill the list
 * through ShowPotions. Rows report back through the callbacks that FillItem sets, and the selector
 * beside the column reports a chosen potion to AddPotion.
 */
#include "game/dialogs/automation/settings/tikkor_auto_config_buff_panel.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/settings/buff_selector.h"
#include "game/dialogs/automation/settings/tikkor_buff_item.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"

namespace game
{

namespace
{

// The area given to a newly added potion, and shown for one whose stored area is not above 0.
constexpr std::int32_t firstArea = 25;
constexpr Vector2 buttonSize{40, 36};
constexpr float gap = 8, selectorHeight = 420;

}

TikkorAutoConfigBuffPanel::TikkorAutoConfigBuffPanel()
    : TikkorAutoConfigPanel(TikkorAutoTask::Buff, game::Text("set_buffs"_sym, "Set Buffs"),
          game::Text(
              "set_potions_auto_use"_sym, "Set potions that will be automatically used when you enter certain areas.")),
      list(New<engine::ScrollWindow<std::int32_t, TikkorBuffItem>>()),
      addButton(engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize)),
      selector(New<BuffSelector>())
{
    addChild(list);
    addChild(selector);
    list->LendFromPool(
        Bind<&TikkorAutoConfigBuffPanel::FillItem>(this), [](TikkorBuffItem& item) { item.StopTyping(); });
    addButton->SetName("choose potions");
    addButton->OnClick = Bind(this, [this] { ShowSelector(!selector->Visible()); });
    selector->ClickAction = Bind<&TikkorAutoConfigBuffPanel::AddPotion>(this);
    selector->OnBack = Bind(this, [this] { ShowSelector(false); });
}

void TikkorAutoConfigBuffPanel::Show()
{
    ShowSelector(false);
    potions.clear();
    // FillItem dereferences the definition unchecked, so ids without one are left out of the list,
    // though they stay in the core.
    for (const auto& [id, area] : core->Buffs)
        if (OstvarsGameDataSet::Instance().GetBuffDefByID(id))
            potions.push_back(id);
    ShowPotions();
}

void TikkorAutoConfigBuffPanel::Close()
{
    ShowSelector(false);
    list->Clear();
}

void TikkorAutoConfigBuffPanel::ShowPotions()
{
    list->SetItems(potions, list->GetScrollWidth() - list->ScrollBarWidth(), TikkorBuffItem::Height);
}

void TikkorAutoConfigBuffPanel::FillItem(TikkorBuffItem& item, const std::int32_t& buffID)
{
    const std::int32_t area = core->Buffs.Get(buffID);
    item.Init(*OstvarsGameDataSet::Instance().GetBuffDefByID(buffID), area > 0 ? area : firstArea,
        UserData::Instance().BuffHandler().GetInventoryAmount(buffID) > 0);
    item.Layout(float(list->GetScrollWidth() - list->ScrollBarWidth()));
    item.OnRemove = Bind<&TikkorAutoConfigBuffPanel::RemovePotion>(this);
    // Find is used because [] would insert a missing id and so bring a removed potion back.
    item.OnAreaChanged = Bind(this, [this](std::int32_t id, std::int32_t to) {
        if (std::int32_t* const at = core->Buffs.Find(id)) // a row that was just removed ends its typing late
            *at = to;
    });
}

// A potion that is listed already keeps its area.
void TikkorAutoConfigBuffPanel::AddPotion(std::int32_t buffID)
{
    if (core->Buffs.Contains(buffID))
        return;
    core->Buffs[buffID] = firstArea;
    potions.push_back(buffID);
    ShowPotions();
}

// The id comes by value, so refilling the row that sent it cannot change it halfway.
void TikkorAutoConfigBuffPanel::RemovePotion(std::int32_t buffID)
{
    core->Buffs.Remove(buffID);
    std::erase(potions, buffID);
    ShowPotions();
}

void TikkorAutoConfigBuffPanel::RemoveSelected()
{
    // any_of stops at the first row that removes itself, so the walk ends once the list has been
    // refilled.
    std::ranges::any_of(list->ShownRows(), &TikkorBuffItem::RemoveIfSelected);
}

bool TikkorAutoConfigBuffPanel::CanRemove(const engine::IGamepadElement* selected) const
{
    // A null selection is fine: no row contains it.
    return std::ranges::any_of(list->ShownRows(), [&](const TikkorBuffItem* item) { return item->Contains(selected); });
}

void TikkorAutoConfigBuffPanel::ShowSelector(bool show)
{
    selector->SetVisible(show);
    addButton->SetBackgroundGraphic(show ? "Button_SimpleRed" : "Button_SimpleGreen");
    addButton->SetIcon(show ? "CrossIcon" : "PlusWhite", 9);
    if (show)
        selector->Init(controller);
    // On a console the open selector takes over the gamepad. The other branch also runs when Show
    // hides a selector that was never pushed, so RemoveOwner has to accept that.
    if (show && engine::IsConsole()) {
        engine::GamepadManager::Instance().PushOwner(*selector);
        addButton->OnGamepadSelectionChanged(false); // A chooses a potion now, and B closes the choice
    } else
        engine::GamepadManager::Instance().RemoveOwner(*selector);
}

void TikkorAutoConfigBuffPanel::Place(const Rect& room)
{
    addButton->SetPosition({std::floor(room.x + (room.width - buttonSize.x) / 2), room.Bottom() - buttonSize.y});
    list->SetPosition(room.Position());
    list->Layout(std::int32_t(room.width), std::int32_t(room.height - buttonSize.y - gap));
    // The selector stands outside the column. In the dialog the third column starts at 604 and its
    // room ends 266 further, at 870, so the selector begins at 912, or at 900 on a console, where
    // the frame's width of 900 ends.
    selector->SetPosition({room.Right() + (engine::IsConsole() ? 30 : 42), 0}); // a gamepad's tiles are wider
    selector->Layout(selectorHeight);
}

}
