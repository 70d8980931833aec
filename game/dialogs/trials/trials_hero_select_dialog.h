#pragma once

#include "engine/display/forward.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/trials/trials_hero_select_item.h"
#include "game/names.h"

namespace game
{

// Chooses the hero for a trials campaign. Closed without a choice, it calls nobody back.
class TrialsHeroSelectDialog : public FramedDialog
{
public:
    explicit TrialsHeroSelectDialog(engine::Drawable* parentClip);
    void Show(std::vector<Hero*> offered);
    Callback<void(Hero&)> OnHeroSelected; // set it after Show

    engine::GamepadElements GetAllGamepadElements() const override;

private:
    void FillList();
    void FillItem(TrialsHeroSelectItem& item, Hero* const& hero);
    void FlipSort();
    void Select(Hero& hero);

    Ref<engine::Drawable> description;
    Ref<engine::Drawable> nobody; // the message that no hero is left
    Ref<engine::Drawable> sortLabel;
    Ref<engine::DrawableButton> sortButton;
    Ref<engine::ScrollWindow<Hero*, TrialsHeroSelectItem>> list;
    std::vector<Hero*> heroes;
    bool weakestFirst = false; // kept from showing to showing
};

}
