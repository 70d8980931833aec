/*
 * Keeps a strip of party figures and hero cards in step with the game. Update runs once a frame:
 * it decides whether the strip is seen, refreshes the figures, adds cards for newly owned heroes,
 * fits the layout to the screen and sets each card's button. Clicks are handled apart from that.
 * LevelUp leaves its outcome in the card's waits flag, and the following Update acts on it by
 * trying to give the hero a place.
 */
#include "game/debug/party_strip.h"

#include "base/text.h"
#include "engine/app/screen_controller.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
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

// At 1920 x 1080.
constexpr float screenHeight = 1080, barTop = 835, cardTop = barTop + 8;
// In units of the 1080-high layout; Update scales the whole strip to the real screen.
constexpr Vector2 card{165, 159}, figuresSize{480, 100};
constexpr float pitch = card.x + 4, buttonHeight = 62;

// Was hired, stands on no place, and may stand on one.
bool CanReturn(QuellaneGameInstance& party, const Hero& hero)
{
    // Update and LevelUp both ask this, so what the button says and what its click does follow the
    // same rule.
    const UserInstanceHeroHandler& heroes = party.HeroHandler();
    return hero.Level() > 0 && !hero.Slot() && heroes.IsHeroSeated(hero) && heroes.HeroCanPutInSlot(&hero);
}

}

PartyStrip::PartyStrip() : panel(engine::AddPanel(*this, "BottomBar_BG"))
{
    // Has to come before the two handlers are set, because it creates ending and next.
    AddFigures();
    ending->OnClick = Bind<&PartyStrip::EndAdventure>(this);
    next->OnClick = Bind<&PartyStrip::GoToNextParty>(this);
    SetName("party strip");
    // Update settles the visibility itself, so it must go on being called while the strip is
    // hidden.
    engine::EnterFrameManager::Instance().Add(this, Bind<&PartyStrip::Update>(this), engine::FrameTime::Real);
}

void PartyStrip::AddFigures()
{
    constexpr float rowHeight = 60, half = figuresSize.x / 2;
    engine::AddPanel(*this, "DPSBar_BGTop", {0, 0, figuresSize.x, figuresSize.y});
    engine::AddPanel(*this, "DPSBar_BGBottom", {0, figuresSize.y, figuresSize.x, rowHeight});
    // Returns only the label of the number, which Update rewrites; banner and caption stay as they
    // are. The label begins 70 into its half and is 240 - 74 = 166 wide, so it ends 4 before the
    // half does.
    const auto addFigure = [this](float x, std::string_view banner, std::string_view caption, std::int32_t color) {
        engine::AddGraphic(*this, banner, {x + 12, 0});
        const engine::LabelLook look{.at = {x + 70, 14}, .width = half - 74, .align = "center", .outlined = true};
        engine::AddLabel(*this, caption, "Verdana15",
            {.at = {look.at.x, 56}, .width = look.width, .align = "center", .color = Color::FromHex(color)});
        return engine::AddLabel(*this, "", "Zhavarr26", look);
    };
    gold = addFigure(0, "DPSBar_RedBanner", "Gold", 0xffd98a);
    damage = addFigure(half, "DPSBar_BlueBanner", "Damage", 0xbfe3ff);
    area = engine::AddLabel(*this, "", "Zhavarr20", {.at = {20, figuresSize.y + 16}, .outlined = true});
    // The two buttons share the lower row: this one reaches from 148 to 308, the next from 318 to
    // 464, within the 480 of the panel.
    ending = engine::AddButton(*this, "Button_SimpleBlue", "End adventure", {160, 38}, {148, figuresSize.y + 9});
    next = engine::AddButton(*this, "Button_SimpleBlue", "Next party", {146, 38}, {318, figuresSize.y + 9});
}

void PartyStrip::Update()
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // The party is tested first, as there may be none. Past the return below it is therefore known
    // to exist.
    SetVisible(party && party->FullUI() && party->Inited()
        && Game::Instance().GetScreenController().ActiveScreen() == party->Screen());
    if (!Visible())
        return;
    next->SetVisible(UserData::Instance().UserGameInstances().Count() > 1);

    ActiveCampaignData& campaign = party->GetActiveCampaignData();
    engine::ChangeText(*area, base::Concat("Area ", campaign.CurrentAreaID()));
    engine::ChangeText(*gold, engine::Utils::FormatBigNumber(campaign.Gold()));
    engine::ChangeText(*damage, engine::Utils::FormatBigNumber(campaign.DisplayModifiedAttackBasedDPS()));
    // Before Place, so that a new card gets its position in the same frame.
    AddHeroes();
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    // Height alone sets the scale, and Place gets the width in the strip's own units. A 1280 x 720
    // screen gives a scale of 2/3 and a width of 1920.
    SetScale(float(settings.ScreenHeight) / screenHeight);
    Place(float(settings.ScreenWidth) / Scale());
    for (HeroCard& entry : heroes) {
        // Tried again each frame until the hero has a place. The flag is cleared after the
        // attempt, so a success shows at once.
        if (entry.waits)
            party->Controller()->GetFormation().PlaceInAvailableSlot(*entry.hero);
        entry.waits = entry.waits && !entry.hero->Slot();
        entry.placed->SetVisible(entry.hero->Slot());
        engine::ChangeText(*entry.name, base::Concat(entry.hero->Def().Name(), " ", entry.hero->Level()));
        // The button has two uses: it brings back a hired hero who stands on no place, or else it
        // sells a level.
        if (CanReturn(*party, *entry.hero)) {
            entry.button->SetEnabled(!entry.waits);
            entry.button->SetButtonText(entry.waits ? "gets ready" : "back in", "Zhavarr20");
            continue;
        }
        // Gold that exactly equals the cost is enough.
        const Quad cost = entry.hero->LevelCost(*campaign.CurrentRules());
        entry.button->SetEnabled(cost <= campaign.Gold());
        entry.button->SetButtonText(engine::Utils::FormatBigNumber(cost, true), "Zhavarr20");
    }
}

// All cards side by side, smaller if there are many.
void PartyStrip::Place(float width)
{
    // Reaches 6 units past the left, right and bottom edges of the screen.
    panel->SetPosition({-6, barTop});
    panel->SetWidth(width + 12);
    panel->SetHeight(screenHeight - barTop + 6);
    // At a width of 1920, 11 cards take 11 * 169 = 1859 and keep their size; 12 would take 2028
    // and shrink to 1900 / 2028, about 0.94. Without heroes the float division gives infinity, the
    // scale stays 1 and the loop does nothing.
    const float scale = std::min(1.f, (width - 20) / (pitch * float(heroes.size())));
    float x = (width - scale * pitch * float(heroes.size())) / 2;
    for (const HeroCard& entry : heroes) {
        entry.card->SetScale(scale);
        entry.card->SetPosition({x, cardTop});
        x += scale * pitch;
    }
}

void PartyStrip::AddHeroes()
{
    // Runs each frame, so a hero who already has a card is passed over. Cards are only ever
    // appended, in the order in which their heroes were first found to be owned.
    for (Hero* const hero : UserData::Instance().HeroHandler().Heroes()) {
        if (!hero->Owned || std::ranges::find(heroes, hero, &HeroCard::hero) != heroes.end())
            continue;
        const auto place = New<engine::Drawable>();
        addChild(place);
        engine::AddPanel(*place, "BottomBar_HeroContainerTop", {0, 0, card.x, card.y});
        const auto portrait = New<engine::UniformScaledGraphic>(card.x - 8, card.y - 7);
        portrait->SetGraphicByID(hero->HeroPortraitGraphic());
        portrait->SetPosition({4, 4});
        place->addChild(portrait);
        const auto placed
            = engine::AddPanel(*place, "BottomBar_HeroContainerTopHighlighted", {3, 3, card.x - 6, card.y - 5});
        const auto name = engine::AddLabel(
            *place, "", "Zhavarr18", {.at = {0, card.y - 30}, .width = card.x, .align = "center", .outlined = true});
        // Starts 4 below the card and ends at 163 + 62 = 225, which is 1068 on the strip and still
        // above the lower edge at 1080.
        const auto button
            = engine::AddButton(*place, "Button_SimpleGreenLevelUp", "", {card.x, buttonHeight}, {0, card.y + 4});
        button->SetName(base::Concat("level ", hero->Def().Name()));
        button->RepeatOnHold = true;
        engine::AddGraphic(*button, "Icon_GoldButton", {30, buttonHeight / 2 - 2});
        // Holds on to the hero and not to his entry in heroes, since the vector may move its
        // entries as it grows.
        button->OnClick = Bind(this, [this, hero] { LevelUp(*hero); });
        heroes.push_back({hero, place, name, placed, button});
    }
}

void PartyStrip::EndAdventure()
{
    if (QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance())
        party->ResetHandler().ShowSoftResetWarningDialog(false);
}

// Takes the first entry with an id above the active one, or else the first entry of all. With the
// ids 1, 2, 3 in that order, 2 leads to 3 and 3 leads back to 1.
void PartyStrip::GoToNextParty()
{
    UserData& user = UserData::Instance();
    UserInstanceData* first = nullptr;
    for (const auto& [id, party] : user.UserGameInstances()) {
        if (id > user.ActiveUserGameInstance)
            return user.SwitchActiveGameInstance(*party);
        first = first ? first : party.Get();
    }
    // When the active party is the only one, the way round ends at itself and nothing is switched.
    if (first && first->InstanceId() != user.ActiveUserGameInstance)
        user.SwitchActiveGameInstance(*first);
}

void PartyStrip::LevelUp(Hero& hero)
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (!party)
        return;
    // For a hero who can return, the click buys nothing and only sets the flag below.
    if (!CanReturn(*party, hero))
        hero.BulkLevelUp(*party, 1, true, true, false);
    // Asked again after the purchase: someone just hired may now be able to stand on a place and
    // then waits for one too. The search finds its card, because each button is made with a card
    // and none is removed.
    std::ranges::find(heroes, &hero, &HeroCard::hero)->waits = CanReturn(*party, hero);
}

}
