/*
 * Steps a multiplier through a fixed round of values on each click, shows it on the button and
 * reports it to the owner.
 */
#include "game/dialogs/open_chest/multi_chest_select.h"

#include "base/text.h"
#include "engine/ui/kit.h"

namespace game
{

MultiChestSelect::MultiChestSelect() : timesButton(engine::AddButton(*this, "Button_SimpleGreen", "x1", {80, 40}))
{
    SetName("MultiChestButtons");
    timesButton->MatchTextSize = false;
    timesButton->OnClick.Add(Bind<&MultiChestSelect::MultiplierClicked>(this));
    ShowMultiplier();
}

void MultiChestSelect::MultiplierClicked()
{
    constexpr std::array multipliers{1, 10, 25, 100};
    // Finds the first value above the current one: 10 gives 25, while 100 finds none and goes back
    // to 1.
    const auto next = std::ranges::upper_bound(multipliers, multiplier);
    multiplier = next == multipliers.end() ? multipliers.front() : *next;
    ShowMultiplier();
    NewMultiplier(multiplier);
}

void MultiChestSelect::ShowMultiplier()
{
    timesButton->SetButtonText(base::Concat("x", multiplier), "Zhavarr14");
}

}
