/*
 * Declares a hero sheet whose base class decides which hero is shown and when, while this class
 * supplies the parts and their arrangement. The overridden hooks fill and place those parts, and
 * the gamepad overrides pass input on to the page in view.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/console/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/hero/hero_sheet_dialog.h"

namespace game
{

class ConsoleHeroDisplayBox;
class ConsoleHeroInfoStatsDisplay;
class ValdrunInfoSwapPanel;

// The hero sheet for the gamepad: the party's heroes above, who the shown one is on the left, and pages beside him.
class ValdrunInfoDialog : public HeroSheetDialog
{
public:
    explicit ValdrunInfoDialog(engine::Drawable* parentClip);
    void Update(float elapsed) override;
    void FinishHide() override;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    // Lets the base class work with the rail that this class owns and places.
    HeroInfoTopSelectorBox& Portraits() const override { return *portraits; }
    void ShowHero() override;
    void Layout() override;
    void AddPage(Symbol key, std::string_view english, Ref<DialogPanel> page);
    void ShiftHero(std::int32_t by);

    // Parent of all the parts below, directly or through one another, so scaling and moving it is
    // enough to fit the sheet to the screen.
    const Ref<engine::Drawable> body;
    const Ref<HeroInfoTopSelectorBox> portraits;
    const Ref<ConsoleHeroInfoStatsDisplay> scores;
    const Ref<ConsoleHeroDisplayBox> display;
    const Ref<ValdrunInfoSwapPanel> swaps;
    const Ref<engine::TabBar> tabs;
    const Ref<PanelHolder> pages;
};

}
