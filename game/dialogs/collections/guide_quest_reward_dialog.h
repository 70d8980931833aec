/*
 * Declares the dialog that lists the rewards of claimed guide quests. It is built once with its
 * parent clip and can then be shown repeatedly, with Show replacing the rewards of the time
 * before.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

class GuideQuestRewardItem;
class SimpleSquare;

// The rewards of claimed guide quests.
class GuideQuestRewardDialog : public engine::Dialog
{
public:
    explicit GuideQuestRewardDialog(engine::Drawable* parentClip);
    void Show(const ChestLootList& rewards);
    // A accepts and the stick scrolls: there is nothing to select.
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    // Called by the list for an item it lends from its pool, so it must set everything that
    // differs between rewards.
    void FillItem(GuideQuestRewardItem& item, const Ref<ChestLootDetails>& reward);
    void Close() { Hide(); }

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<SimpleSquare> box;
    Ref<engine::Drawable> boxTitle;
    Ref<engine::ConsoleScrollWindow<Ref<ChestLootDetails>, GuideQuestRewardItem>> list;
    Ref<engine::DrawableButton> acceptButton;
};

}
