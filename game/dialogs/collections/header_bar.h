#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class HeaderBar : public engine::Drawable
{
public:
    void SetTitle(std::string_view to);
    void SetProgress(float fraction);
    void Layout(float width = 0, float height = 0);
    void AddBreadcrumb(std::string_view name, Callback<void()> open); // one that is there cuts the path
    void ClearBreadcrumbs();
    void GoBack();
    bool IsPremium() const;
    void ToggleSwitch();
    Callback<void(bool premium)> OnSwitched;
    Callback<void()> OnCloseClicked;
};

}
