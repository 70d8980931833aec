#pragma once

#include "game/battle/heroes/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/hero/formation_ability_description_content_generator.h"
#include "game/dialogs/hero/forward.h"
#include "game/hud/forward.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

class ValdrunInfoCards;
class ValdrunInfoSpecializationDisplay;

// The effects that a hero gives to the formation or receives from it, tips, his attacks and specializations.
class ValdrunInfoStatusPanel : public DialogPanel
{
public:
    explicit ValdrunInfoStatusPanel(const HeroSheetDialog& sheet);
    void Show() override;
    void Hide() override;
    void Update(float elapsed) override;
    void Layout(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override; // none: the stick scrolls
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    using Generator = FormationAbilityDescriptionContentGenerator;

    void ShowUpgrades();
    void ToggleAbilities();
    void ShowAbilities();
    Ref<engine::Drawable> MakeAbility(std::int32_t index, float width);
    void HeightChanged() { heightsChanged = true; }

    const HeroSheetDialog& sheet;
    const Ref<engine::Drawable> abilitiesTitle, tipsTitle;
    const Ref<engine::DrawableButton> toggle;
    const Ref<ValdrunInfoCards> abilities;
    std::array<Ref<UpgradeTip>, 2> tips;
    const Ref<HeroInfoDamageBox> attacks;
    const Ref<ValdrunInfoSpecializationDisplay> specializations;
    Generator generator;
    Generator::CategoryType category{}; // kept from hero to hero
    bool heightsChanged = false;
    std::int32_t shownUpgrades = 0; // bought when the page was filled: familiars may buy more
    Vector2 size;
};

}
