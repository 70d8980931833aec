#pragma once

#include "base/subscriptions.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"

namespace game
{

// The hero sheet: all that a player wants to know of a hero of his party. It grows out of what was clicked, and follows
// the party's seats.
class HeroInfoDialogPanel : public engine::Dialog
{
public:
    explicit HeroInfoDialogPanel(engine::Drawable* parentClip);
    void Init(Hero*, OstvarsGameController&); // none only chooses the party
    void Show(float x, float y);
    void Hide(bool instant = false) override;
    void FinishSlide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

    HeroInfoBox& CurrentInfoBox() const { return *box; }
    Hero* GetHero() const;
    bool ShowAnimationDone() const { return showAnimationDone; }
    void CloseClicked();

private:
    void Layout();
    void Close() { Hide(); }
    void Refresh();
    void SelectHero(Hero&);
    void SeatChanged(std::int32_t seatID);

    Ref<HeroInfoBox> box;
    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
    bool showAnimationDone = false;
    base::Subscriptions listen; // while it is open
};

}
