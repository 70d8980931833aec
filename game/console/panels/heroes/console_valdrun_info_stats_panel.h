#pragma once

#include "base/subscriptions.h"
#include "engine/ui/forward.h"
#include "game/console/panels/heroes/console_valdrun_info_panel.h"
#include "game/defs/forward.h"
#include "game/user/forward.h"

namespace game
{

class ConsoleHeroDisplayBox;
class ConsoleHeroInfoStatsDisplay;
class ConsoleSelectorRow;
class ConsoleValdrunInfoAttackDisplay;

// A hero's facts and abilities, and what else could stand in his place: the other heroes of his seat, his skins.
class ConsoleValdrunInfoStatsPanel : public ConsoleValdrunInfoPanel
{
public:
    ConsoleValdrunInfoStatsPanel();
    void Init(OstvarsGameController& controller, Hero& hero) override;
    void Clear() override;
    void Layout(std::int32_t width) override;

    void ShowPrompts(bool to); // of Y and X, while the page uses them
    bool CanSwap() const { return canSwap; } // whether there is another hero for this seat
    HeroSkinDef* NextSkin() const; // or none

private:
    void FillFacts();
    void FillAttacks();
    void FillSwaps();
    void ShowOffers();
    void AddFrame(std::string_view title, float y, float frameHeight);

    const Ref<ConsoleHeroInfoStatsDisplay> scores;
    const Ref<ConsoleHeroDisplayBox> card;
    std::vector<Ref<engine::Drawable>> facts; // each behind its arrow
    const Ref<ConsoleValdrunInfoAttackDisplay> attack, ultimate;
    const Ref<engine::Drawable> swaps; // keeps the buttons from the gamepad
    const Ref<ConsoleSelectorRow> seated;
    std::array<Ref<ConsoleSelectorRow>, 5> skinRows;
    std::array<Ref<engine::Drawable>, 5> noSkins;
    const Ref<engine::ConsoleButton> availability, redistribution;

    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
    std::vector<Ref<HeroSkinDef>> skins; // his own one first, then what X puts on
    bool canSwap = false;
    bool showsPrompts = true;
    base::Subscriptions listen;
};

}
