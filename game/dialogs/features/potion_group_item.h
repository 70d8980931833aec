#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class PotionInventoryItem;
struct BuffGroupDef;

// Potions of one kind side by side, and what those that run do together.
class PotionGroupItem : public engine::Drawable
{
public:
    PotionGroupItem();
    void Init(QuellaneGameInstance& party, const BuffGroupDef& group);
    void Clear(); // once it isn't shown: it listens to the party
    // All groups leave room for as many potions as the largest has.
    void Layout(Vector2 size, std::size_t mostPotions);
    void PositionFamiliars(std::size_t mostPotions, float dialogWidth);
    void UpdateTimes();
    const std::vector<Ref<PotionInventoryItem>>& ActiveItems() const { return potions; }

private:
    std::string Describe() const;
    void TimeScaleChanged();
    void PlaceTexts();

    Ref<engine::Drawable> border;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> nothingRuns;
    std::vector<Ref<PotionInventoryItem>> potions;
    std::vector<Ref<BuffDef>> running;
    Ref<FamiliarSlot> familiarSlot; // or none
    Weak<QuellaneGameInstance> party;
    bool amountsAdd = false;
    Vector2 size;
};

}
