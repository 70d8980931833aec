#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class Breadcrumb;
class FlipSwitch;
class LabelledProgressBar;

// The banner over all pages of the collections: the way back, the page's name and progress, and the switch that also
// counts what can only be bought.
class HeaderBar : public engine::Drawable
{
public:
    HeaderBar();
    void SetTitle(std::string_view to);
    void SetProgress(float fraction);
    void Layout(float width = 0, float height = 0); // 0 keeps the last size
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    void AddBreadcrumb(std::string_view name, Callback<void()> open); // one that is there cuts the path
    void ClearBreadcrumbs();
    void GoBack();
    bool IsPremium() const;
    void ToggleSwitch();
    Callback<void(bool premium)> OnSwitched;
    Callback<void()> OnCloseClicked;

private:
    Ref<engine::Drawable> background;
    Ref<engine::DrawableButton> backButton;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<Breadcrumb> breadcrumb;
    Ref<engine::Drawable> title;
    Ref<LabelledProgressBar> progressBar;
    Ref<engine::Drawable> switchLabel;
    Ref<engine::ConsoleButton> switchPrompt; // only on consoles
    Ref<FlipSwitch> premiumSwitch;
    Ref<engine::DrawableButton> closeButton;
    HoverTip switchTip;
    Vector2 size;
};

}
