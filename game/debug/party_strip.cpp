#include "game/debug/party_strip.h"

#include "base/text.h"
#include "engine/app/screen_controller.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/hero_def.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

namespace
{

constexpr float height = 92, buttonWidth = 118;

// Was hired, stands on no place, and may stand on one.
bool CanReturn(QuellaneGameInstance& party, const Hero& hero)
{
    const UserInstanceHeroHandler& heroes = party.HeroHandler();
    return hero.Level() > 0 && !hero.Slot() && heroes.IsHeroSeated(hero) && heroes.HeroCanPutInSlot(&hero);
}

}

PartyStrip::PartyStrip()
    : panel(engine::AddPanel(*this, "BottomBar_BG")),
      figures(engine::AddLabel(*this, "", "Zhavarr18", {.at = {16, 10}, .outlined = true})),
      ending(engine::AddButton(*this, "Button_SimpleBlue", "End adventure", {buttonWidth, 26})),
      next(engine::AddButton(*this, "Button_SimpleBlue", "Next party", {buttonWidth, 26}))
{
    ending->OnClick = Bind<&PartyStrip::EndAdventure>(this);
    next->OnClick = Bind<&PartyStrip::GoToNextParty>(this);
    SetName("party strip");
    engine::EnterFrameManager::Instance().Add(this, Bind<&PartyStrip::Update>(this), engine::FrameTime::Real);
}

void PartyStrip::Update()
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    SetVisible(party && party->FullUI() && party->Inited()
        && Game::Instance().GetScreenController().ActiveScreen() == party->Screen());
    if (!Visible())
        return;
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    SetY(float(settings.ScreenHeight) - height);
    panel->SetWidth(float(settings.ScreenWidth));
    panel->SetHeight(height);
    ending->SetPosition({float(settings.ScreenWidth) - buttonWidth - 12, 8});
    next->SetPosition({ending->X() - buttonWidth - 8, 8});
    next->SetVisible(UserData::Instance().UserGameInstances().Count() > 1);

    ActiveCampaignData& campaign = party->GetActiveCampaignData();
    engine::ChangeText(*figures,
        base::Concat("Area ", campaign.CurrentAreaID(), "     Gold ", engine::Utils::FormatBigNumber(campaign.Gold()),
            "     Damage ", engine::Utils::FormatBigNumber(campaign.DisplayModifiedAttackBasedDPS())));
    AddHeroes();
    for (HeroButton& entry : heroes) {
        if (entry.waits)
            party->Controller()->GetFormation().PlaceInAvailableSlot(*entry.hero);
        entry.waits = entry.waits && !entry.hero->Slot();
        if (CanReturn(*party, *entry.hero)) {
            entry.button->SetEnabled(!entry.waits);
            entry.button->SetButtonText(
                base::Concat(entry.hero->Def().Name(), entry.waits ? "\ngets ready" : "\nback in"), "Verdana12");
            continue;
        }
        const Quad cost = entry.hero->LevelCost(*campaign.CurrentRules());
        entry.button->SetEnabled(cost <= campaign.Gold());
        entry.button->SetButtonText(base::Concat(entry.hero->Def().Name(), " ", entry.hero->Level(), "\n",
                                        engine::Utils::FormatBigNumber(cost, true)),
            "Verdana12");
    }
}

void PartyStrip::AddHeroes()
{
    for (Hero* const hero : UserData::Instance().HeroHandler().Heroes()) {
        if (!hero->Owned || std::ranges::find(heroes, hero, &HeroButton::hero) != heroes.end())
            continue;
        const auto button = engine::AddButton(*this, "Button_SimpleGreenLevelUp", hero->Def().Name(),
            {buttonWidth - 4, 46}, {12 + float(heroes.size()) * buttonWidth, 40});
        button->SetName(base::Concat("level ", hero->Def().Name()));
        button->RepeatOnHold = true;
        button->OnClick = Bind(this, [this, hero] { LevelUp(*hero); });
        heroes.push_back({hero, button});
    }
}

void PartyStrip::EndAdventure()
{
    if (QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance())
        party->ResetHandler().ShowSoftResetWarningDialog(false);
}

void PartyStrip::GoToNextParty()
{
    UserData& user = UserData::Instance();
    UserInstanceData* first = nullptr;
    for (const auto& [id, party] : user.UserGameInstances()) {
        if (id > user.ActiveUserGameInstance)
            return user.SwitchActiveGameInstance(*party);
        first = first ? first : party.Get();
    }
    if (first && first->InstanceId() != user.ActiveUserGameInstance)
        user.SwitchActiveGameInstance(*first);
}

void PartyStrip::LevelUp(Hero& hero)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (!party)
        return;
    if (!CanReturn(*party, hero))
        hero.BulkLevelUp(*party, 1, true, true, false);
    std::ranges::find(heroes, &hero, &HeroButton::hero)->waits = CanReturn(*party, hero);
}

}
