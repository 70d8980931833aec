/*
 * A display node with a progress bar and its level label; call Init before Layout, which uses the
 * stored progress.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// An item's progress towards its highest enchantment.
class EnchantProgressBar : public engine::Drawable
{
public:
    EnchantProgressBar();
    void Init(double currentLevel, double maxLevel);
    void Layout(std::int32_t width, std::int32_t height);

private:
    Ref<Drawable> border;
    Ref<Drawable> background;
    Ref<Drawable> bar;
    Ref<Drawable> text;
    // The filled share, 0 … 1.
    double progress = 0;
};

}
