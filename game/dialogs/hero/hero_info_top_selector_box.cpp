/*
 * Shows a row of hero portraits and passes clicks on. Init returns the old portraits to a pool,
 * takes one for each hero and then marks the selected one. A click travels from the portrait
 * through HeroClicked to OnHeroSelected.
 */
#include "game/dialogs/hero/hero_info_top_selector_box.h"

#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float left = 45, width = 1070;
constexpr float foot = 10; // stands behind the sheet
constexpr Vector2 firstPortrait{left + 92, 17};
constexpr float step = 75;

}

HeroInfoTopSelectorBox::HeroInfoTopSelectorBox()
    : background(engine::AddPanel(*this, "AchievementNotificationIconHolder"))
{
    background->SetNineRect({0.5f, 0.39f, 0.501f, 0.391f});
    background->SetX(left);
    background->SetWidth(width);
    background->SetHeight(FixedHeight + foot);
}

void HeroInfoTopSelectorBox::Init(std::span<Hero* const> heroes, const Hero* selected)
{
    // The exchange empties the list first, so the loop below counts positions from zero.
    for (const Ref<HeroInfoTopSelectorCharacterBox>& old : std::exchange(portraits, {})) {
        // A pooled portrait must not keep a callback into this box.
        old->OnClicked = nullptr;
        removeChild(old);
        pool.ReturnObject(old);
    }
    for (Hero* const hero : heroes) {
        const Ref<HeroInfoTopSelectorCharacterBox> portrait = pool.GetNextObject();
        portrait->Init(*hero);
        portrait->OnClicked = Bind<&HeroInfoTopSelectorBox::HeroClicked>(this);
        // The size before push_back is the index: x is 137, then 212, then 287.
        portrait->SetPosition(firstPortrait + Vector2{step * float(portraits.size()), 0});
        addChild(portrait);
        portraits.push_back(portrait);
    }
    SetSelectedHero(selected);
}

void HeroInfoTopSelectorBox::SetSelectedHero(const Hero* hero)
{
    for (const Ref<HeroInfoTopSelectorCharacterBox>& portrait : portraits)
        portrait->SetSelected(hero && portrait->GetHero() == hero);
}

void HeroInfoTopSelectorBox::HeroClicked(HeroInfoTopSelectorCharacterBox& portrait)
{
    // Reports the click without moving the mark; that takes a call to SetSelectedHero.
    OnHeroSelected(*portrait.GetHero());
}

}
