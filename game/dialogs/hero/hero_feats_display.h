#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/hero/hero_feat_display_item.h"
#include "game/names.h"

namespace game
{

// A hero's feats: those in his slots, those that he could have, and those that are locked.
class HeroFeatsDisplay : public engine::Drawable
{
public:
    HeroFeatsDisplay();
    void Layout(std::int32_t width, std::int32_t height); // before Init
    void Init(OstvarsGameController*, std::int32_t heroID);
    void Refresh();
    // By the kind of their first effect, then by rarity. Below 0: a comes first.
    static std::int32_t SortFeats(const HeroFeatDef& a, const HeroFeatDef& b);

private:
    struct Row {
        FeatSection section{};
        bool isHeader = false;
        HeroFeatDef* feat = nullptr;
        std::int32_t heroID = -1; // of the promise of another slot
        bool operator==(const Row&) const = default;
    };

    void AddHeader(FeatSection);
    void AddFeats(FeatSection, std::vector<HeroFeatDef*>);
    void AddFeat(const Row&);
    Ref<engine::Drawable> GetRow(const Row&);
    void ReturnRow(engine::Drawable*);

    Ref<engine::ScrollWindow<Row>> scrollWindow;
    Ref<engine::Drawable> lockedText;
    Ref<HeroFeatDisplayItem> measured; // never shown
    OstvarsGameController* controller = nullptr;
    std::int32_t heroID = 0;
    std::int32_t itemWidth = 300;
};

}
