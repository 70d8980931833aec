#pragma once

#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace game
{

class HeroSkinSelectorItem;

// The looks that a hero may have; a click on one puts it on.
class HeroSkinSelectorDialog : public FramedDialog
{
public:
    explicit HeroSkinSelectorDialog(engine::Drawable* parentClip);
    static bool IsFor(const Hero& hero); // whether there is a skin to show, and the adventure leaves him the choice
    static std::vector<Ref<HeroSkinDef>> GetSkins(const HeroDef& hero); // also those that he doesn't have
    void Show(Hero& hero);
    void FinishHide() override;
    Callback<void(HeroSkinDef&)> OnSkinSelected; // after the hero has changed

    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    static std::vector<std::int32_t> CalcItemsPerRow(std::int32_t count, std::int32_t mostRows);

private:
    using List = engine::ScrollWindow<Ref<HeroSkinDef>, HeroSkinSelectorItem>;

    void FillItem(HeroSkinSelectorItem& item, const Ref<HeroSkinDef>& skin);
    void Layout(std::span<const Ref<HeroSkinDef>> skins);
    void CentreRows(std::span<const std::int32_t> rows, float width);
    void SkinSelected(HeroSkinDef& skin);
    void SkinUnlocked(std::int32_t id);

    const Ref<List> list;
    Hero* hero = nullptr;
};

}
