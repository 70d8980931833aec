/*
 * Declares the page that lists all heroes and shows how complete the collection is. It decides
 * which heroes appear, in what order and at what size, but leaves the content of each box to a
 * callback, so it needs no knowledge of the pages behind them.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
// Declared with their underlying type, these can be passed by value without the full header. The
// type has to match the real definition.
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class HeroBenchSummaryHandler;
class HeroSummaryHandler;
class ListFrame;
class MultiStageFireBar;
class ProgressBarListBox;
class ProgressRings;
class SummaryBoxItem;
struct ProgressBarData;

// All heroes as boxes that open their pages, and how many of each year the player has.
class CollectionHeroesPanel : public engine::Drawable
{
public:
    explicit CollectionHeroesPanel(HeroBenchSummaryHandler& heroes); // its owner
    void ShowProgress();
    void Layout(std::int32_t width, std::int32_t height);
    // Called for each box the list fills, so it must be set before Layout.
    Callback<void(SummaryBoxItem&, DataSummaryHandler&)> FillBox;
    bool ButtonPressed(engine::GamepadButton button, engine::GamepadButtonMode mode); // X opens the filter
    bool StickMoved(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick);

private:
    void Refresh();
    void FillRow(SummaryBoxItem& box, HeroSummaryHandler* const& hero);
    std::vector<ProgressBarData> YearBars() const;

    HeroBenchSummaryHandler& heroes;
    Ref<ProgressRings> rings;
    Ref<engine::ConsoleScrollWindow<HeroSummaryHandler*, SummaryBoxItem>> list;
    Ref<ListFrame> frame;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> itemLevel;
    Ref<engine::Drawable> rarityCaption;
    Ref<MultiStageFireBar> rarityBar;
    Ref<ProgressBarListBox> years;
    Ref<engine::FilterPanel> filter;
    // Not above 0 until Layout has run, which Refresh takes as a sign to wait.
    Vector2 boxSize;
};

}
