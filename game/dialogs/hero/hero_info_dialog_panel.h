/*
 * Fits a HeroInfoBox into the frame of HeroSheetDialog: its overrides hand the hero, the place on
 * the screen and each step of opening and hiding on to that box.
 */
#pragma once

#include "game/dialogs/hero/hero_sheet_dialog.h"

namespace game
{

// The hero sheet for the pointer.
class HeroInfoDialogPanel : public HeroSheetDialog
{
public:
    explicit HeroInfoDialogPanel(engine::Drawable* parentClip);
    void ShowDialog(bool instant = false, bool underAllSameType = false) override;
    void Hide(bool instant = false) override;
    void Leave() override; // the choice of another hero first
    void FinishHide() override;

    HeroInfoBox& CurrentInfoBox() const { return *box; }
    void CloseClicked();

private:
    HeroInfoTopSelectorBox& Portraits() const override;
    void ShowHero() override;
    void Layout() override;
    // The box gets this as its callback, as Hide takes an argument.
    void Close() { Hide(); }

    Ref<HeroInfoBox> box;
};

}
