#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Chooses a category of the settings. It glows while it is chosen, and less under the pointer.
class SettingsCategoryButton : public engine::Drawable
{
public:
    explicit SettingsCategoryButton(std::string_view title);
    void SetSelected(bool to);
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void()> OnClick;

private:
    void PointerEntered();
    void PointerLeft();
    void Clicked();

    Ref<engine::Drawable> region; // takes the pointer
    Ref<engine::Drawable> glow;
    std::array<Ref<engine::Drawable>, 2> edges;
    Ref<engine::Drawable> label;
    engine::SimpleTween fade;
    bool selected = false;
};

}
