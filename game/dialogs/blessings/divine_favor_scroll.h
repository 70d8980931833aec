#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A row of favors, one of which is chosen. Two arrows step through them.
class DivineFavorScroll : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 58;
    enum class Arrows : bool { IfNeeded, Always }; // needed: when the favors don't fit
    DivineFavorScroll(float width, Arrows shown);

    // Doesn't call OnChosen.
    void Init(std::vector<ResetCurrencyDef*> favors, const ResetCurrencyDef* chosen);
    Callback<void(ResetCurrencyDef&)> OnChosen;
    void SetEnabled(bool to);
    const std::vector<Ref<engine::DrawableButton>>& Buttons() const { return buttons; }

private:
    using Window = engine::ScrollWindow<engine::DrawableButton*, engine::DrawableButton>;

    Ref<engine::DrawableButton> MakeButton(std::size_t index);
    Ref<engine::DrawableButton> Lend(engine::DrawableButton* button) { return button; }
    void TakeBack(engine::DrawableButton*) { }
    void Choose(std::size_t index);
    void Step(bool right);
    void ShowChosen();

    float width;
    const Arrows shownArrows;
    Ref<Window> window;
    Ref<engine::LeftRightButtons> arrows;
    std::vector<ResetCurrencyDef*> favors;
    std::vector<Ref<engine::DrawableButton>> buttons; // for each favor
    std::size_t chosen = 0; // behind the last: none
    bool enabled = true;
};

}
