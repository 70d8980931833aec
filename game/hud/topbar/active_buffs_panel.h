#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ActiveBuffsPanelItem;

// Running buffs as a grid of cards. Nothing in the game makes one yet.
class ActiveBuffsPanel : public engine::Drawable
{
public:
    ActiveBuffsPanel();
    void Init(std::span<const Ref<BuffDef>> buffs, OstvarsGameController&, bool isCompact);
    void Layout(float mostHeight); // as many columns as it demands
    float Width() const override { return background->Width(); }
    float Height() const override { return background->Height(); }

private:
    Ref<engine::Drawable> background;
    std::vector<Ref<ActiveBuffsPanelItem>> items;
};

}
