#pragma once

#include "base/subscriptions.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"

namespace game
{

// Everything about a hero of the party: the common part of both its forms, for the pointer and for the gamepad. It
// grows out of what was clicked, and follows the party's seats.
class HeroSheetDialog : public engine::Dialog
{
public:
    void Init(Hero*, OstvarsGameController&); // none: it stays with the last one
    void Show(float x, float y);
    void Hide(bool instant = false) override;
    void FinishSlide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

    Hero* GetHero() const { return hero; }
    OstvarsGameController& Controller() const { return *controller; }
    bool ShowAnimationDone() const { return showAnimationDone; }

protected:
    explicit HeroSheetDialog(engine::Drawable* parentClip);
    virtual HeroInfoTopSelectorBox& Portraits() const = 0; // of the party's heroes, filled before ShowHero
    virtual void ShowHero() = 0; // anew
    virtual void Layout() = 0;
    std::vector<Hero*> SeatedHeroes() const;
    void SelectHero(Hero& to) { Init(&to, *controller); }
    void Refresh();

private:
    void SeatChanged(std::int32_t seatID);

    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
    bool showAnimationDone = false;
    base::Subscriptions listen; // while it is open
};

}
