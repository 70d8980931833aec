#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A hero's portrait to click on. The one that is shown has a green frame and is lit.
class HeroInfoTopSelectorCharacterBox : public engine::Drawable
{
public:
    HeroInfoTopSelectorCharacterBox();
    void Init(Hero&); // not selected
    Hero* GetHero() const { return hero; }
    bool Selected() const { return selected; }
    void SetSelected(bool to);
    Callback<void(HeroInfoTopSelectorCharacterBox&)> OnClicked;

private:
    void Clicked() { OnClicked(*this); }
    void Light();
    void Dim();

    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::UniformScaledGraphic> highlight;
    Ref<engine::Drawable> frame;
    Hero* hero = nullptr;
    bool selected = false;
};

}
