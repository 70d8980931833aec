#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/hero/forward.h"

namespace game
{

class ValdrunInfoCards;

// All upgrades on a hero's path, each by itself or like ones together.
class ValdrunInfoUpgradesPanel : public DialogPanel
{
public:
    explicit ValdrunInfoUpgradesPanel(const HeroSheetDialog& sheet);
    void Show() override;
    void Update(float elapsed) override;
    void Layout(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override; // none: the stick scrolls
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Fill();
    Ref<engine::Drawable> MakeUpgrade(std::int32_t index, float width);
    Ref<engine::Drawable> MakeGroup(std::int32_t index, float width);

    const HeroSheetDialog& sheet;
    const Ref<ValdrunInfoCards> cards;
    const Ref<TitledCheckbox> grouped; // kept from hero to hero
    std::vector<Ref<UpgradeDef>> upgrades;
    std::vector<Ref<ValdrunInfoGroupUpgrade>> groups;
    std::int32_t shownUpgrades = 0; // bought when the page was filled: familiars may buy more
};

}
