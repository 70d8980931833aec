/*
 * Shows whichever hero its sheet holds, asking for it at each Show instead of storing it.
 */
#pragma once

#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/hero/forward.h"

namespace game
{

// A hero's biography.
class ValdrunInfoBiographyPanel : public DialogPanel
{
public:
    explicit ValdrunInfoBiographyPanel(const HeroSheetDialog& sheet);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    // Only a reference, so the sheet must outlive the panel.
    const HeroSheetDialog& sheet;
    const Ref<HeroInfoNameBox> facts;
    const Ref<engine::Drawable> frame;
    const Ref<ScrollingTextBox> backstory;
};

}
