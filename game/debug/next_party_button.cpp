/*
 * A button at the top of the screen that switches the account to its next party. It checks on
 * every frame whether it should be seen, so nobody has to tell it about a change of screen or
 * party.
 */
#include "game/debug/next_party_button.h"

#include "engine/app/screen_controller.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

NextPartyButton::NextPartyButton() : button(engine::AddButton(*this, "Button_SimpleBlue", "Next party", {118, 30}))
{
    button->OnClick = Bind<&NextPartyButton::Clicked>(this);
    engine::EnterFrameManager::Instance().Add(this, Bind<&NextPartyButton::Update>(this), engine::FrameTime::Real);
}

void NextPartyButton::Update()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Shown only on the active party's own screen, once that is ready, and only if there is
    // another party to go to.
    SetVisible(party && party->FullUI() && party->Inited() && UserData::Instance().UserGameInstances().Count() > 1
        && Game::Instance().GetScreenController().ActiveScreen() == party->Screen());
    // 118 is the button's width: a screen of 1920 puts it at 901.
    SetPosition({float(engine::EngineSettings::Instance().ScreenWidth - 118) / 2, 8});
}

void NextPartyButton::Clicked()
{
    UserData& user = UserData::Instance();
    UserInstanceData* first = nullptr;
    // Takes the first ID above the active one and otherwise wraps round to the first party. This
    // relies on ascending IDs: with 1, 2 and 5, party 2 leads to 5 and 5 leads to 1.
    for (const auto& [id, party] : user.UserGameInstances()) {
        if (id > user.ActiveUserGameInstance)
            return user.SwitchActiveGameInstance(*party);
        first = first ? first : party.Get();
    }
    // A sole party isn't switched to itself.
    if (first && first->InstanceId() != user.ActiveUserGameInstance)
        user.SwitchActiveGameInstance(*first);
}

}
