#pragma once

#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace engine
{
class LeftRightButtons;
}

namespace game
{

class EquipmentCollectionItem;
class HeroInfoTopSelectorCharacterBox;

// The equipment found for each hero, where there are no collections. The portraits on top lead to them.
class EquipmentCollectionDialog : public FramedDialog
{
public:
    explicit EquipmentCollectionDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller);

private:
    void FillPortrait(HeroInfoTopSelectorCharacterBox& box, Hero* const& hero);
    void FillItem(EquipmentCollectionItem& item, Hero* const& hero);
    void PortraitClicked(HeroInfoTopSelectorCharacterBox& box);
    void TurnPortraits(bool right);
    void Scrolled();
    void Select(Hero& hero);
    void ViewSheet(Hero& hero);

    Ref<engine::ScrollWindow<Hero*, HeroInfoTopSelectorCharacterBox>> portraits;
    Ref<engine::LeftRightButtons> arrows;
    Ref<engine::ScrollWindow<Hero*, EquipmentCollectionItem>> list;
    Ref<EquipmentCollectionItem> measured; // measures the height of all items
    OstvarsGameController* controller = nullptr;
    std::vector<Hero*> heroes;
    Hero* selected = nullptr;
    Hero* clicked = nullptr; // the last one
    float itemWidth = 0;
};

}
