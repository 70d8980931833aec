#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/hero_selector/hero_selector_item.h"
#include "game/names.h"

namespace engine
{
class FilterBox;
}

namespace game
{

// Chooses a hero. It stays open until the opener or the player hides it.
class HeroSelectorDialog : public engine::Dialog
{
public:
    explicit HeroSelectorDialog(engine::Drawable* parentClip);
    // The callback gets no hero when the dialog is closed. Each type remembers how far it was scrolled.
    void Show(HeroSelectType type, std::string_view description, std::vector<Hero*> heroes,
        Callback<void(Hero*)> selected, HeroSelectorDisplayType mode, bool showLoot, bool showSpecializations,
        std::uint32_t pigmentBits);
    // Offers the heroes whose equipment this potion can change, again after each use, until potions or heroes run out.
    // If there is no such hero, a message box says so instead.
    void Show(BuffDef& buff);
    bool UseOneMore(const BuffDef& potion); // of those it asks for; false if it asks for something else
    bool WasAnswered() const { return wasAnswered; } // a hero was chosen in this showing
    void Hide(bool instant = false) override;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    using Item = HeroSelectorItem;

    void Refill();
    void ScrollBack();
    void Layout(std::int32_t columns, std::int32_t rows);
    void FillItem(Item& item, Hero* const& hero);
    void HeroSelected(Hero& hero);
    void Close() { Hide(); }

    // For potions
    bool MayUseOn(const Hero& hero) const;
    void UseOn(Hero* hero);
    void Answered(const BuffDef& used, const Json& answer);
    void ChooseNext();
    void UpgradeClosed();

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> text;
    Ref<engine::FilterBox> filters;
    Ref<engine::ScrollWindow<Hero*, Item>> list;
    std::vector<Hero*> heroes; // the heroes that passed the opener's test
    HeroSelectType type{};
    HeroSelectorShown shown;
    Dictionary<std::int32_t, float> scrollPercents; // by type
    Callback<void(Hero*)> onSelected;
    bool wasAnswered = false;
    Hero* chosen = nullptr; // last, in this showing

    Ref<BuffDef> buff; // or none
    std::uint32_t pigment = 0; // bit of the chosen pigment
    std::int32_t uses = 1; // how many the upgrade dialog offers at first
    Weak<MultiCardUpgradeDialog> upgradeDialog;
};

}
