#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class LeftRightButtons;
class UniformScaledGraphic;
}

namespace game
{

class PotionInventoryItem;
struct BuffGroupDef;

// Potions of one kind side by side, and what those that run do together. If they are many, their row scrolls.
class PotionGroupItem : public engine::Drawable
{
public:
    PotionGroupItem();
    void Init(QuellaneGameInstance& party, const BuffGroupDef& group);
    void Clear(); // once it isn't shown: it listens to the party
    // All groups leave room for the same number of potions.
    void Layout(Vector2 size, std::size_t places);
    void PositionFamiliars(std::size_t places, float dialogWidth);
    void UpdateTimes();
    void ShowWholePotions(); // none is cut off at the side, for familiars to be placed on them
    std::size_t PotionCount() const { return buffs.size(); }
    std::vector<PotionInventoryItem*> ShownPotions() const; // in view

private:
    using List = engine::ScrollWindow<Ref<BuffDef>, PotionInventoryItem>;

    void PlacePotions(float left);
    void FillPotion(PotionInventoryItem& potion, const Ref<BuffDef>& buff);
    void PlaceList(float left, std::size_t places);
    void ShowArrows();
    std::string Describe() const;
    void TimeScaleChanged();
    void PlaceTexts();

    Ref<engine::Drawable> border;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> nothingRuns;
    std::vector<Ref<BuffDef>> buffs; // as the account holds them, or their definitions
    std::vector<Ref<PotionInventoryItem>> potions; // if the row has room for all
    Ref<List> list; // else those in view
    Ref<engine::LeftRightButtons> arrows;
    std::vector<Ref<BuffDef>> running;
    Ref<FamiliarSlot> familiarSlot; // or none
    Weak<QuellaneGameInstance> party;
    bool amountsAdd = false;
    Vector2 size;
};

}
