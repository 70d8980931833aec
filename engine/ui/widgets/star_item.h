/*
 * Declares a drawable that is shown under a given parent and can be animated.
 */
#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class StarItem : public Drawable
{
public:
    explicit StarItem(bool enableMouseEvents);
    void Show(Drawable& parent, Callback<void()> = {});
    void Hide();
    void Stop();
    void StartAnimation();
};

}
