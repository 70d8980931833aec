#pragma once

#include "game/console/panels/heroes/console_valdrun_info_panel.h"
#include "game/defs/forward.h"

namespace game
{

class ConsoleHeroFeatItem;
enum class FeatSection;

// The feats of a hero: those that he uses, those that he could use, and those that he has yet to get.
class ConsoleValdrunInfoFeatPanel : public ConsoleValdrunInfoPanel
{
public:
    ConsoleValdrunInfoFeatPanel();
    static bool IsFor(const Hero& hero); // whether he has feats and slots, now or later
    void Init(OstvarsGameController& controller, Hero& hero) override;
    void Layout(std::int32_t width) override;
    Callback<void()> OnChanged; // after the player has changed one
    // Below the slots. What is bought moves to another row, and the gamepad's selection has to follow it there.
    const HeroFeatDef* SelectedFeat() const;
    void SelectFeat(const HeroFeatDef& feat); // after Layout

private:
    struct Group {
        Ref<engine::Drawable> title;
        std::size_t count = 0; // of its rows
    };
    void Fill(FeatSection section, std::vector<HeroFeatDef*> feats);
    void AddRow(HeroFeatDef* feat, FeatSection section, std::int32_t promisedTo = -1);
    std::span<const Ref<ConsoleHeroFeatItem>> RowsBelowSlots() const { return rows.Shown().subspan(groups[0].count); }

    const Ref<engine::Drawable> mark; // a feat waits for its slot
    const Ref<engine::Drawable> locked;
    std::array<Group, 3> groups; // by section
    ConsoleInfoRows<ConsoleHeroFeatItem> rows;
    OstvarsGameController* controller = nullptr;
};

}
