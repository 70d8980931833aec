#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/portrait_handler.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class HeroEquipmentCompactDisplay;

// A hero who could take a seat, as a row with the button that seats him. Nothing in the game makes one yet.
class HeroSwapSeatListItem : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 300, FixedHeight = 100;

    HeroSwapSeatListItem();
    void Init(QuellaneGameInstance& party, Hero& hero, Callback<void(Hero&)> onSwapped);
    void Clear(); // before it goes back to its pool
    engine::DrawableButton& SwapButton() const { return *swapButton; }
    Hero* GetHero() const { return hero; }

private:
    void Layout();
    void Clicked() { swapped(*hero); }
    void PositionOverlay(engine::Drawable& overlay);
    void SetHeroGraphic(Hero& of, engine::GraphicDef* other);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> gradient;
    Ref<engine::Drawable> portraitFrame;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> level;
    Ref<engine::DrawableButton> swapButton;
    Ref<HeroEquipmentCompactDisplay> equipment;
    PortraitHandler portraitHandler;
    Hero* hero = nullptr;
    Callback<void(Hero&)> swapped;
};

}
