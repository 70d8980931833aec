/*
 * Declares a page that pairs progress rings with a scrolling, filterable list of feats, whose
 * tiles a member function fills one at a time.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class FeatItemBox;
class FeatSummaryHandler;
class ListFrame;
class ProgressRings;

// The number of the player's feats, by where they come from, and their tiles.
class CollectionFeatPanel : public engine::Drawable
{
public:
    CollectionFeatPanel();
    void ShowProgress(const FeatSummaryHandler& feats);
    void Layout(std::int32_t width, std::int32_t height);

private:
    void Refresh();
    std::vector<HeroFeatDef*> FindShown() const;
    // The pointer is constant but the feat is not: the feat may be changed here, not which one the
    // list holds.
    void FillTile(FeatItemBox& tile, HeroFeatDef* const& feat) const;

    Ref<ProgressRings> rings;
    Ref<engine::ConsoleScrollWindow<HeroFeatDef*, FeatItemBox>> list;
    Ref<ListFrame> frame;
    Ref<engine::FilterPanel> filter;
    Vector2 tileSize;
};

}
