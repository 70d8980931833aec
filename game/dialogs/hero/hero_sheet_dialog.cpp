/*
 * Keeps a dialog tied to one hero and one controller. A chosen portrait, a changed seat and a
 * switch in the campaign all lead back to Init, which stores both and has the derived form show
 * the hero. Init must have run with a hero before Show, which otherwise returns at once. The
 * subscriptions last from Show to Hide, so a closed sheet doesn't follow the seats.
 */
#include "game/dialogs/hero/hero_sheet_dialog.h"

#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/dialogs/hero/hero_info_top_selector_box.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

HeroSheetDialog::HeroSheetDialog(engine::Drawable* parentClip) : Dialog(parentClip)
{
    Transitioner = New<engine::DialogTransitionerExpand>(*this);
    SetClickBackgroundToClose(true);
}

std::vector<Hero*> HeroSheetDialog::SeatedHeroes() const
{
    const UserInstanceHeroHandler& heroes = controller->GameInstance().HeroHandler();
    std::vector<Hero*> seated = heroes.ShowHeroes();
    std::erase_if(seated, [&](const Hero* each) { return !heroes.IsHeroSeated(*each); });
    return seated;
}

void HeroSheetDialog::Init(Hero* to, OstvarsGameController& party)
{
    // Leaving before either field is set means that hero and controller come from the same call.
    if (!to)
        return;
    controller = &party;
    hero = to;
    if (UIController* const ui = party.GameScreen().GetUIController())
        ui->GetBottomBar().GetHeroPanel().HeroSheetOpened(hero->Def());
    Portraits().Init(SeatedHeroes(), hero);
    Portraits().OnHeroSelected = Bind<&HeroSheetDialog::SelectHero>(this);
    ShowHero();
}

// --- Showing and hiding

void HeroSheetDialog::Show(float x, float y)
{
    // A second Show while it is open would add the subscriptions again.
    if (Active() || !hero)
        return;
    showAnimationDone = false;
    Layout();
    // The cast relies on the transitioner that the constructor made; a form that puts in another
    // kind must change this too.
    static_cast<engine::DialogTransitionerExpand&>(*Transitioner).SetValues(x, y, 0, 0, true);
    ShowDialog();
    listen(UserData::Instance().EventDispatcher().SeatChanged, Bind<&HeroSheetDialog::SeatChanged>(this));
    listen(controller->ActiveCampaign().EventDispatcher().OneHeroIsManyHeroesPostSwitch,
        Bind<&HeroSheetDialog::Refresh>(this));
}

void HeroSheetDialog::FinishSlide()
{
    Dialog::FinishSlide();
    showAnimationDone = true;
    if (controller->TutorialActive())
        controller->GetTutorialEvents().FireTutorialClipAvailable("hero_info");
}

void HeroSheetDialog::Hide(bool instant)
{
    // A second call while it is still sliding away does nothing. The subscriptions end when hiding
    // starts, not when it is over.
    if (!Active() || IsHiding())
        return;
    Dialog::Hide(instant);
    showAnimationDone = false;
    listen.Clear();
}

void HeroSheetDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    Layout();
    Dialog::ResolutionChanged(width, height);
}

// --- Changes

void HeroSheetDialog::Refresh()
{
    Init(hero, *controller);
}

void HeroSheetDialog::SeatChanged(std::int32_t seatID)
{
    // A seat without a hero leaves the sheet as it is; otherwise it turns to the hero in the
    // changed seat, whichever was shown before.
    if (Hero* const seated = controller->GameInstance().HeroHandler().GetHeroInSeat(seatID))
        SelectHero(*seated);
}

}
