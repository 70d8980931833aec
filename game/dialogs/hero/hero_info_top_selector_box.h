#pragma once

#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/hero_info_top_selector_character_box.h"
#include "game/names.h"

namespace game
{

// The rail with the portraits of a party's heroes on top of the hero sheet.
class HeroInfoTopSelectorBox : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 94;

    HeroInfoTopSelectorBox();
    virtual void Init(std::span<Hero* const> heroes, const Hero* selected);
    void SetSelectedHero(const Hero*); // none of them if it isn't there
    std::span<const Ref<HeroInfoTopSelectorCharacterBox>> Portraits() const { return portraits; }
    Callback<void(Hero&)> OnHeroSelected; // also for the one that is selected already

private:
    void HeroClicked(HeroInfoTopSelectorCharacterBox&);

    Ref<engine::Drawable> background;
    std::vector<Ref<HeroInfoTopSelectorCharacterBox>> portraits;
    engine::ObjectPool<HeroInfoTopSelectorCharacterBox> pool;
};

}
