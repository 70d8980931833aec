/*
 * Offers a button for each party except the hero's own and reports the choice to the opener. Show
 * stores the callback and rebuilds the buttons; a click answers with the party, and Hide without a
 * click answers with null.
 */
#include "game/debug/change_hero_instance_dialog.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"

namespace game
{

namespace
{

constexpr Vector2 size{360, 180}, firstButton{30, 60}; // there are two parties at most

}

ChangeHeroInstanceDialog::ChangeHeroInstanceDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "Change Instance", size)
{
    SetName("Change Hero Instance Dialog");
}

void ChangeHeroInstanceDialog::Show(const Hero& hero, Callback<void(QuellaneGameInstance*)> chosen)
{
    tell = std::move(chosen);
    // Empties the list as it removes the old buttons, so that the new ones count from 0 again.
    for (const Ref<engine::DrawableButton>& button : std::exchange(buttons, {}))
        button->RemoveFromParent();
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances()) {
        if (party->GameInstanceId() == hero.ActiveGameInstanceId)
            continue;
        // The list's size sets the row: y is 60 for the first button and 105 for the second.
        buttons.push_back(engine::AddButton(*this, "Button_SimpleGreen",
            base::Concat("Instance ", party->GameInstanceId()), {}, firstButton + Vector2{0, 45.f * buttons.size()}));
        buttons.back()->OnClick = Bind(this, [this, party] { ClickedInstance(*party); });
    }
    ShowDialog();
}

void ChangeHeroInstanceDialog::Hide(bool instant)
{
    std::exchange(tell, {})(nullptr);
    FramedDialog::Hide(instant);
}

void ChangeHeroInstanceDialog::ClickedInstance(QuellaneGameInstance& party)
{
    // Taken out before the call, so that the Hide below cannot tell the opener null after a
    // choice.
    std::exchange(tell, {})(&party);
    Hide();
}

}
