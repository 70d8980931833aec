/*
 * Declares the card that stands for one hero in a selector, together with the options that say
 * what it shows. The owner sets OnHeroSelected and calls Init, which can be repeated to reuse the
 * card for another hero or other options. The card keeps hero, options and size, so it can refill
 * itself when the account changes.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

class HoverTip;

// Further contents of a hero selector's cards, besides picture and name.
struct HeroSelectorShown {
    HeroSelectorDisplayType mode{};
    bool loot = false;
    bool specializations = false;
    std::uint32_t pigments = 0; // marks the things that have them
    bool seat = false;
};

// A hero to be chosen.
class HeroSelectorItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    HeroSelectorItem();
    base::Object& AsObject() override { return *this; }
    // Depends on the options alone, so a grid can be measured before a card exists.
    static Vector2 SizeFor(const HeroSelectorShown& shown);

    Callback<void(Hero&)> OnHeroSelected;
    void Init(Hero& hero, const HeroSelectorShown& shown);
    // Null until the first Init.
    Hero* GetHero() const { return hero; }
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowSpecializations(float top);
    std::string AverageLevel() const;
    void LootChanged(LootDef& loot);
    void SpecializationChanged(UpgradeDef& upgrade, HeroDef& of);
    void Clicked();
    void Entered();
    void Left();

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> highlight;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> seat;
    Ref<engine::Drawable> level;
    Ref<HeroEquipmentCompactDisplay> equipment;
    // Keeps each tip together with the icon it was made for, so that both are dropped when the row
    // is rebuilt.
    struct Specialization {
        Ref<engine::UniformScaledGraphic> icon;
        Ref<HoverTip> tip; // the hero's card
    };
    std::vector<Specialization> specializations;
    Ref<engine::ConsoleButton> prompt; // only on consoles
    // Not owned: the hero has to outlive the card's use of it.
    Hero* hero = nullptr;
    HeroSelectorShown shown;
    Vector2 size;
};

}
