#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// The menu of the information button: a column that slides down from behind the box, until the next click anywhere.
class DPSBoxSubMenu : public engine::Drawable
{
public:
    explicit DPSBoxSubMenu(OstvarsGameController&);
    void Layout(std::int32_t buttonSize);
    void Show(); // not while it closes
    void Hide();
    bool Showing() const { return showing; }
    Callback<void()> OnClosed;
    Vector2 PanelSize() const;

private:
    struct Item {
        Ref<engine::DrawableButtonWithIcon> Button;
        Ref<HoverTip> Name;
    };

    void AddItem(std::string_view icon, std::string_view name, void (DPSBoxSubMenu::*clicked)());
    void AchievementsClicked();
    void CollectionsClicked();
    void QuestsClicked();
    void JournalClicked();
    void OpenCollection(Symbol category);
    void SlideTo(float);
    void Slide(float);

    OstvarsGameController& controller;
    Ref<engine::Drawable> panel; // what slides
    Ref<engine::Drawable> background;
    std::vector<Item> items;
    engine::SimpleTween tween;
    float shown = 0; // 1: all of it
    bool showing = false;
};

}
