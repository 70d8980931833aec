#pragma once

#include "engine/ui/widgets/text_arrow_display_horizontal.h"
#include "game/names.h"

namespace game
{

// Picks one tag of a group. The tag "hero" stands for any hero until the player names one.
class FilterItem : public engine::TextArrowDisplayHorizontal
{
public:
    FilterItem();
    void Init(std::vector<Symbol> keys, std::string_view active); // also "hero_12"
    std::string Filter() const; // the tag, "hero_12" for a named hero
    Callback<void()> OnFilterChanged;
    Callback<void(FilterItem&)> OnHeroWanted; // the player wants to name one
    void SetHero(std::int32_t id); // 0: any
    void Layout(float toWidth, float toScale) override;
    float Height() const override { return background->Height(); }
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    bool IsForHeroes() const;
    void Changed();
    void HeroButtonClicked();
    void ShowHero();

    Ref<engine::DrawableButton> heroButton; // names a hero, or forgets him
    std::int32_t heroID = 0;
};

}
