#include "game/dialogs/hero/hero_info_dialog_panel.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/dialogs/hero/hero_info_box.h"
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

namespace
{

constexpr std::int32_t height = 735;

}

HeroInfoDialogPanel::HeroInfoDialogPanel(engine::Drawable* parentClip) : Dialog(parentClip), box(New<HeroInfoBox>())
{
    addChild(box);
    Transitioner = New<engine::DialogTransitionerExpand>(*this);
    SetClickBackgroundToClose(true);
    DialogWidth = HeroInfoBox::FixedWidth;
    DialogHeight = height;
    box->RefreshCallback = Bind<&HeroInfoDialogPanel::Refresh>(this);
}

void HeroInfoDialogPanel::Init(Hero* to, OstvarsGameController& party)
{
    controller = &party;
    hero = to;
    box->Init(hero, party, Bind<&HeroInfoDialogPanel::Close>(this));
    if (!hero)
        return;
    if (UIController* const ui = party.GameScreen().GetUIController())
        ui->GetBottomBar().GetHeroPanel().HeroSheetOpened(hero->Def());
    const UserInstanceHeroHandler& heroes = party.GameInstance().HeroHandler();
    std::vector<Hero*> seated;
    for (Hero* const each : heroes.ShowHeroes())
        if (heroes.IsHeroSeated(*each))
            seated.push_back(each);
    box->TopSelectorBox().Init(seated, hero);
    box->TopSelectorBox().OnHeroSelected = Bind<&HeroInfoDialogPanel::SelectHero>(this);
}

Hero* HeroInfoDialogPanel::GetHero() const
{
    return box->GetHero();
}

// --- Showing and hiding

void HeroInfoDialogPanel::Show(float x, float y)
{
    if (Active())
        return;
    showAnimationDone = false;
    Layout();
    static_cast<engine::DialogTransitionerExpand&>(*Transitioner).SetValues(x, y, 0, 0, true);
    ShowDialog();
    box->AddListeners();
    listen(UserData::Instance().EventDispatcher().SeatChanged, Bind<&HeroInfoDialogPanel::SeatChanged>(this));
    listen(controller->ActiveCampaign().EventDispatcher().OneHeroIsManyHeroesPostSwitch,
        Bind<&HeroInfoDialogPanel::Refresh>(this));
}

void HeroInfoDialogPanel::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    box->SetPosition(
        {float((screen.ScreenWidth - HeroInfoBox::FixedWidth) / 2), float((screen.ScreenHeight - height) / 2)});
}

void HeroInfoDialogPanel::FinishSlide()
{
    Dialog::FinishSlide();
    showAnimationDone = true;
    if (controller->TutorialActive())
        controller->GetTutorialEvents().FireTutorialClipAvailable("hero_info");
}

void HeroInfoDialogPanel::Hide(bool instant)
{
    if (!Active() || IsHiding())
        return;
    Dialog::Hide(instant);
    showAnimationDone = false;
    box->CloseHeroSwap();
    box->RemoveListeners();
    listen.Clear();
}

void HeroInfoDialogPanel::ResolutionChanged(std::int32_t width, std::int32_t newHeight)
{
    Layout();
    Dialog::ResolutionChanged(width, newHeight);
}

void HeroInfoDialogPanel::CloseClicked()
{
    box->CloseClicked();
}

// --- Changes

void HeroInfoDialogPanel::Refresh()
{
    Init(hero, *controller);
}

void HeroInfoDialogPanel::SelectHero(Hero& to)
{
    Init(&to, *controller);
    box->CloseHeroSwap();
}

void HeroInfoDialogPanel::SeatChanged(std::int32_t seatID)
{
    if (Hero* const seated = controller->GameInstance().HeroHandler().GetHeroInSeat(seatID))
        SelectHero(*seated);
}

}
