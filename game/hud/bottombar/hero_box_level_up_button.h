#pragma once

#include "engine/display/drawable_button.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

// The button below a hero's portrait, with what the levels of one click cost. Without a hero it is that of the click
// damage. Its owner says how many levels, and buys them.
class HeroBoxLevelUpButton : public engine::Drawable
{
public:
    explicit HeroBoxLevelUpButton(OstvarsGameController* controller);
    void Init(ActiveCampaignData&, Hero*);
    void SetInFormation(bool to) { inFormation = to; } // green, else blue; counts from the next ShowLevels on
    void SetFullLevel(bool to) { fullLevel = to; } // false: fewer than were asked for
    void ShowLevels(std::int32_t levels, Quad gold);
    void Layout(std::int32_t width, std::int32_t height, float scale);
    engine::DrawableButton& Button() const { return *button; }
    Callback<void()> OnClick;

    // The most levels that the gold pays for, up to an amount. Costs must grow with the number of levels.
    static std::int32_t GetMaxAmountOfLevels(
        GameRules&, std::int32_t amount, Quad gold, Callback<Quad(std::int32_t levels, GameRules&)> cost);

private:
    void Clicked() { OnClick(); }
    // The contents of the button. It is drawn anew only when that changes, since gold comes in all the time.
    struct State {
        std::string cost;
        std::int32_t levels = 0;
        bool enabled = false;
        bool inFormation = false;
        bool fullLevel = true;
        bool operator==(const State&) const = default;
    };
    bool CanBuy(const Hero&, std::int32_t levels, Quad cost, Quad gold) const;
    void TellTutorial();
    void ChooseFonts();
    void LayoutText();

    OstvarsGameController* controller;
    ActiveCampaignData* campaign = nullptr;
    Hero* hero = nullptr;
    std::string costFont = "Zhavarr14";
    std::string amountFont = "Zhavarr10";
    Ref<engine::DrawableButton> button;
    Ref<engine::Drawable> icon;
    Ref<engine::Drawable> costText;
    Ref<engine::Drawable> amountText; // how many levels, if there are several
    std::optional<State> shown;
    float scale = 1;
    bool toldTutorial = false; // whether the tutorial knows that a level can be bought
    bool inFormation = false;
    bool fullLevel = true;
};

}
