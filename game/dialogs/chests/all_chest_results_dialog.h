/*
 * Declares the dialog that sums up the loot of many chests, with the state it keeps between being
 * shown and hidden. The two static functions need no dialog, so loot can be grouped and titled
 * before one is shown. The engine drives the rest through the overrides for sliding, hiding and
 * gamepad input, while the private methods serve the buttons, the scroll window and the frame
 * callback.
 */
#pragma once

#include "engine/foundation/object_pool.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/chests/chest_category_panel.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class ChestCategoryPanels;

// Everything that many chests held, by kind. The player may go on to open as many again.
class AllChestResultsDialog : public engine::Dialog
{
public:
    explicit AllChestResultsDialog(engine::Drawable* parentClip);
    static Dictionary<AllChestResultsCategory, StackedLoot> GetCategorizedLoot(const ChestLootList&);
    static std::string TitleOf(AllChestResultsCategory);

    // closed runs once, when the dialog starts to hide. reopen gets chestCount back if the player
    // opens more; zero or less hides that button.
    void Show(OstvarsGameController*, ChestTypeDef&, bool isPack,
        const Dictionary<AllChestResultsCategory, StackedLoot>&, std::int32_t totalLoots, Callback<void()> closed,
        Callback<void(std::int32_t)> reopen, std::int32_t chestCount);
    void Hide(bool instant = false) override;
    void FinishHide() override;
    void FinishSlide() override;
    // Makes stacks ahead, some in each frame, while the player looks at the best cards.
    void StartPrimePools(std::int32_t amount);

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 vector) override;

private:
    void Layout(std::int32_t width, std::int32_t height);
    void OpenMore();
    void Close();
    void PrimePools(float elapsed);
    void PrimingDone();
    Ref<engine::Drawable> GetItem() const;
    // Empty because the panels belong to the dialog and are used again at the next Show.
    void ReturnItem(engine::Drawable*) { }

    // Must stay declared before panels: members are built in this order and destroyed in reverse,
    // and panels is constructed with this pool.
    ChestCategoryPanel::StackPool cardStackPool;
    Ref<GenericDialogBackground> background;
    Ref<ChestCategoryPanels> panels;
    Ref<engine::ScrollWindow<std::int32_t>> window; // one entry, which holds the panels
    Ref<engine::DrawableButton> openMoreButton;
    Ref<engine::DrawableButton> closeButton;
    OstvarsGameController* controller = nullptr;
    ChestTypeDef* chestDef = nullptr;
    bool isPack = false;
    std::int32_t chestCount = 0; // to open more
    Callback<void()> closedCallback;
    Callback<void(std::int32_t)> reopenCallback;
    // False from Show until FinishSlide; gamepad buttons are swallowed meanwhile.
    bool flipStarted = false;

    // One run of making stacks ahead. Its address is the key under which the frame callback is
    // added and removed.
    struct Priming : base::Object {
        std::int32_t amount = 0;
        // Stacks owed so far, with the fraction that carries over between frames.
        float due = 0;
        float perSecond = 0;
        // Stacks taken from the pool and held back until PrimingDone returns them together.
        std::vector<Ref<ChestCardStack>> made;
    };
    Priming priming;
};

}
