#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroLootDisplay;
class LabelledProgressBar;
class ListFrame;
class LootSummaryHandler;
class ProgressRings;
class SimpleSquare;

// The amount and quality of the found equipment, in all and of each hero.
class CollectionLootPanel : public engine::Drawable
{
public:
    CollectionLootPanel();
    void ShowProgress(const LootSummaryHandler& loot);
    void Layout(std::int32_t width, std::int32_t height);

private:
    void WriteFigures(const LootSummaryHandler& loot);
    void LayoutFigures(const Rect& area);
    void Refresh();
    void FillTile(HeroLootDisplay& tile, Hero* const& hero) const;

    Ref<ProgressRings> rings;
    Ref<SimpleSquare> figuresFrame;
    Ref<engine::Drawable> averages;
    Ref<engine::Drawable> totals;
    std::vector<std::pair<Symbol, Ref<LabelledProgressBar>>> rarityBars; // by statistic
    Ref<engine::ConsoleScrollWindow<Hero*, HeroLootDisplay>> list;
    Ref<ListFrame> frame;
    Ref<engine::FilterPanel> filter;
    Ref<HeroLootDisplay> measured; // measures the height of all items
    float tileWidth = 0;
};

}
