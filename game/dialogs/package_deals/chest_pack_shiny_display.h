#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/forward.h"

namespace game
{

// The shiny cards that a pack of chests is sure to hold: those that were found, and the others face down. A found one
// becomes larger under the pointer.
class ChestPackShinyDisplay : public engine::Drawable
{
public:
    using Entries = std::vector<Ref<LootDef>>; // null: not found yet
    static Entries EntriesOf(const ChestPack&);

    ChestPackShinyDisplay();
    void Init(OstvarsGameController*, Entries);
    void Layout(std::int32_t width, std::int32_t heightLimit);
    std::int32_t NumShiny() const { return std::int32_t(loots.size()); }
    std::int32_t DisplayWidth = 10;
    std::int32_t DisplayHeight() const { return loots.empty() ? 0 : displayHeight; }

private:
    void MouseOverCard(engine::Drawable& holder);
    void MouseOutCard(engine::Drawable& holder);
    void RemoveMouseoverCard();
    LootDef* LootIn(const engine::Drawable& holder) const;

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> openedText;
    std::vector<Ref<engine::Drawable>> holders; // reused; they take the pointer
    std::vector<Ref<ChestCard>> cards; // reused
    Ref<LootDef> unopened;
    Entries loots;
    OstvarsGameController* controller = nullptr;
    Ref<ChestCard> bigDisplayCard;
    Weak<engine::Drawable> mousedOver;
    std::int32_t displayHeight = 10;
};

}
