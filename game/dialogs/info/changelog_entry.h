/*
 * Draws one version's changes from a definition and a width given to Init. Height only returns a
 * stored number, which is 0 at first, so callers run Init before they measure.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The changes of one version.
class ChangelogEntry : public engine::Drawable
{
public:
    ChangelogEntry();
    void Init(const ChangeLogDef& def, std::int32_t width);
    float Height() const override { return height; }

private:
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> version;
    Ref<engine::Drawable> date;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> changes;
    float height = 0;
};

}
