#pragma once

#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"

namespace engine
{
class FilterBox;
}

namespace game
{

class LegendaryHeroItem;
class LegendaryNumberDisplay;
class TitledCheckbox;

// The heroes who wear something epic: here the player chooses what to forge. The page is kept while he looks at an
// item, and the state of the checkbox until the game ends.
class LegendaryHeroPanel : public DialogPanel
{
public:
    LegendaryHeroPanel();
    Callback<void(LootDef&)> OnChoose;
    bool InFilters() const; // then B leads back to the heroes
    void ForgetPage() { forgetsPage = true; } // it begins with the first one when it is shown again

    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    // X ticks the levels, and the shoulder buttons go along the filters.
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override; // the item that he comes back from
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    std::vector<Hero*> FindHeroes() const;
    void ShowHeroes();
    Symbol ChosenFavor() const;
    void FilterChanged();
    Ref<LegendaryHeroItem> LendHero(Hero* const& hero);
    void FillHero(LegendaryHeroItem& item, Hero& hero);
    void ShowRecent();
    bool IsRecent(const engine::Drawable* item) const;
    void LevelsToggled();

    Ref<engine::Drawable> question;
    Ref<engine::Drawable> hint;
    Ref<engine::Drawable> nobody; // where no hero has such equipment
    Ref<engine::Drawable> ground;
    Ref<engine::Drawable> recentTitle;
    std::array<Ref<LegendaryHeroItem>, 5> recent;
    Ref<engine::FilterBox> filter;
    Ref<engine::Carousel<Hero*, LegendaryHeroItem>> heroes;
    Ref<LegendaryNumberDisplay> points;
    Ref<TitledCheckbox> showLevels;
    Vector2 size;
    // The carousel starts over with its heroes: their page comes back with the next layout.
    std::int32_t returnPage = 0;
    bool forgetsPage = false;
    struct Choice {
        std::int32_t HeroID, SlotID; // forged, it is another definition
        bool IsRecent; // in the row above the page
    };
    std::optional<Choice> choice;
};

}
