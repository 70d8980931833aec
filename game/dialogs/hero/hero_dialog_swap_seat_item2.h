/*
 * Declares a reusable card for one hero in a seat list. Init and Clear may alternate for different
 * heroes; between them the party and the hero must stay alive, as the card holds plain pointers to
 * both.
 */
#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/portrait_handler.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace engine
{
class CroppedConsolePortrait;
class UniformScaledGraphic;
}

namespace game
{

// A hero who could take a seat, and the button that seats him.
class HeroDialogSwapSeatItem2 : public engine::Drawable
{
public:
    static Vector2 FixedSize(); // German words are longer

    HeroDialogSwapSeatItem2();
    void Init(QuellaneGameInstance& party, Hero&, Callback<void(Hero&)> onSwapped);
    void Clear(); // before it goes back to its pool
    engine::DrawableButton& SwapButton() const { return *swapButton; }
    // Null before the first Init and after Clear.
    Hero* GetHero() const { return hero; }

private:
    void ShowButton();
    void ShowItemLevel();
    void Layout();
    void SwapSeatedHero();
    void InstanceChanged(Hero&);
    // A graphic in other replaces the hero's own portrait; null keeps it. Console portraits ignore
    // it.
    void SetHeroGraphic(Hero&, engine::GraphicDef* other);
    void PositionOverlay(engine::Drawable& overlay);
    void PositionFeatUnblockIcon(engine::Drawable& icon);
    Vector2 MiddleOfPortrait() const;

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> portraitFrame;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::CroppedConsolePortrait> consolePortrait; // in it, if the player chose those
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> level;
    Ref<engine::DrawableButton> swapButton;
    Ref<HeroEquipmentCompactDisplay> equipment;
    Ref<engine::Drawable> itemLevel;
    // Must be declared after swapButton, because its constructor takes that button's background.
    Ref<MultiPartyBanner> otherParty;
    // Must be declared after portrait, which it is constructed with.
    PortraitHandler portraitHandler;
    QuellaneGameInstance* party = nullptr;
    Hero* hero = nullptr;
    Callback<void(Hero&)> swapped;
    base::Subscriptions listen;
};

}
