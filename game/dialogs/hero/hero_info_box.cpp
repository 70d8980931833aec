/*
 * Builds the hero sheet once in the constructor and refills the same parts for whichever hero Init
 * receives. Init hands the hero to the child displays, follows the campaign's health and skin
 * events, sets the buttons to what this hero allows and ends with Layout. A second group of
 * subscriptions lives from AddListeners to RemoveListeners and only notes in a flag that a feat
 * was assigned; SaveFeats turns that flag into one account save. Init has to come before
 * AddListeners, because the details display reads its controller there.
 */
#include "game/dialogs/hero/hero_info_box.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_dialog_swap_seat_panel2.h"
#include "game/dialogs/hero/hero_info_damage_box.h"
#include "game/dialogs/hero/hero_info_details_display.h"
#include "game/dialogs/hero/hero_info_equipment_display.h"
#include "game/dialogs/hero/hero_info_health_box.h"
#include "game/dialogs/hero/hero_info_name_box.h"
#include "game/dialogs/hero/hero_info_stats_display.h"
#include "game/dialogs/hero/hero_info_top_selector_box.h"
#include "game/dialogs/hero/hero_skin_selector_dialog.h"
#include "game/dialogs/widgets/redistribute_dialog.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_redistribute_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float width = HeroInfoBox::FixedWidth, height = 630;
constexpr float selectorGap = 4, gap = 7;
// In the coordinates of inner, as x, y, width and height: the right edge is 17 + 290 = 307 and the
// bottom 17 + 220 = 237. Most positions in Layout are derived from these two edges.
constexpr Rect stageArea{17, 17, 290, 220};
constexpr float heroScale = 1.25f, heroAboveFloor = 30;
constexpr float detailsX = 805;
constexpr std::int32_t attacksWidth = 283;
constexpr std::int32_t scoresHeight = 372; // of all ability scores
constexpr std::int32_t iconButton = 35;
constexpr Vector2 redistributeSize{96, 48};

}

HeroInfoBox::HeroInfoBox()
    : topSelectorBox(New<HeroInfoTopSelectorBox>()),
      inner(New<engine::Drawable>()),
      statBox(New<HeroInfoStatsDisplay>()),
      equipment(New<HeroInfoEquipmentDisplay>()),
      graphic(New<engine::Drawable>()),
      nameBox(New<HeroInfoNameBox>()),
      details(New<HeroInfoDetailsDisplay>()),
      healthBox(New<HeroInfoHealthBox>()),
      damageBox(New<HeroInfoDamageBox>()),
      swapPanel(New<HeroDialogSwapSeatPanel2>())
{
    // The selector is a child of the box itself, while nearly everything else goes into inner,
    // which Layout moves down below it.
    addChild(topSelectorBox);
    background = engine::AddPanel(*this, "BGStandard", {0, 0, width, height});
    addChild(inner);
    inner->addChild(statBox);
    inner->addChild(equipment);
    engine::AddPanel(*inner, "CharacterSheetGlow", stageArea);
    graphic->UseRealTime = true;
    // The picture shares the stage with several buttons, so neither it nor its children take mouse
    // input.
    graphic->SetMouseEnabled(false);
    graphic->SetMouseChildren(false);
    graphic->SetScale(heroScale);
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{graphic, nameBox, details, healthBox, damageBox})
        inner->addChild(part);
    closeButton = engine::AddButton(*inner, "UI_CloseButton", "");
    closeButton->SetMinimumClickRegionSize(80);
    closeButton->OnClick = Bind<&HeroInfoBox::CloseClicked>(this);
    closeButton->SetName("close hero sheet");

    // The button and its time label share a panel, so one SetVisible hides the whole offer.
    redistributePanel = New<engine::Drawable>();
    inner->addChild(redistributePanel);
    redistributeButton = engine::AddButton(*redistributePanel, "Button_SimpleBlue", " ", redistributeSize);
    // This gives y = 220 - 10 - 48 = 162 and a lower edge at 210, the same as that of the small
    // hero buttons in Layout.
    redistributeButton->SetPosition({stageArea.x + 10, stageArea.height - 10 - redistributeSize.y});
    redistributeButton->OnClick = Bind<&HeroInfoBox::RedistributeClicked>(this);
    timeLeft = engine::AddLabel(
        *redistributePanel, "", "Zhavarr12", {.width = stageArea.width / 2, .align = "center", .outlined = true});
    // The countdown works on the label, so it can only be made once the label exists. When the
    // time is over, ShowRedistribution asks the handler again and hides the panel if no offer is
    // left.
    countdown.emplace(*timeLeft);
    countdown->OnOver = Bind<&HeroInfoBox::ShowRedistribution>(this);

    swapButton = AddHeroButton("Icon_Swap", 3, Bind<&HeroInfoBox::ShowSwapPanel>(this));
    swapButton->SetName("swap hero");
    // The swap and skin tips get their texts for each hero in ShowSwapButton and ShowSkinButton;
    // the spotlight tip has one text and gets it here.
    swapTip.emplace(*swapButton);
    skinButton = AddHeroButton("Icon_SwapCostume", 3, Bind<&HeroInfoBox::ShowSkinPanel>(this));
    skinTip.emplace(*skinButton);
    spotlightButton = AddHeroButton("Stream_PlayButton", 6, Bind<&HeroInfoBox::ShowSpotlight>(this));
    spotlightTip.emplace(*spotlightButton).SetText(game::Text("spotlight"_sym, "Spotlight"));
}

Ref<engine::DrawableButton> HeroInfoBox::AddHeroButton(
    std::string_view icon, std::int32_t inset, Callback<void()> clicked)
{
    // The button gets no position here. Layout places the hero buttons in a row, so a new one has
    // to be added to the list there too.
    const Ref<engine::DrawableButton> button
        = engine::AddButton(*inner, "Button_SimpleBlue", "", {iconButton, iconButton});
    button->SetIcon(icon, inset);
    button->SetIconOffset(1, -1);
    button->OnClick = std::move(clicked);
    return button;
}

void HeroInfoBox::Init(Hero& to, OstvarsGameController& party, Callback<void()> closeClicked)
{
    // Init runs again for each hero and also for the same one, so the old subscriptions go first;
    // otherwise a handler would run twice or still hang on the previous hero's TempHPChanged.
    listenToHero.Clear();
    // Compared before hero is overwritten: a refresh of the same hero leaves the swap panel open,
    // while another hero closes it, as its choices were made for the old one.
    if (hero != &to)
        CloseHeroSwap();
    hero = &to;
    controller = &party;
    onClose = std::move(closeClicked);
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    listenToHero(events.HeroHealthChanged, Bind<&HeroInfoBox::HealthChanged>(this));
    listenToHero(events.HeroSkinChanged, Bind<&HeroInfoBox::SkinChanged>(this));
    // This event belongs to the hero himself, so its handler needs no check. The two above come
    // from the whole campaign and their handlers compare the hero.
    listenToHero(hero->TempHPChanged, Bind<&HeroInfoBox::TempHPChanged>(this));

    details->Init(*hero, *controller);
    statBox->Init(*hero, false);
    damageBox->Init(*controller, *hero);
    nameBox->Init(*controller, *hero);
    healthBox->Init(hero);
    equipment->Init(*hero);
    ShowGraphic();
    GameDialogs::Instance().HideColoredToolTip();
    ShowSwapButton();
    ShowSkinButton();
    ShowRedistribution();
    spotlightButton->SetVisible(!hero->Def().SpotlightURL.empty());
    Layout();
}

void HeroInfoBox::ShowGraphic()
{
    graphic->LoadFromGraphicID(hero->GraphicLarge());
    // Loading is followed by a restart at frame 0, so a new hero or skin does not begin in the
    // middle of its animation.
    graphic->gotoAndPlay(0);
}

void HeroInfoBox::ShowSwapButton()
{
    // One owned hero in the seat gives a size of 1, which disables the button; from two on it can
    // be used. The tip then tells either what the button does or why it does nothing.
    swapButton->SetEnabled(UserData::Instance().HeroHandler().GetHeroesOwnedBySeatID(hero->Def().SeatID).size() > 1);
    swapTip->SetText(swapButton->Enabled()
            ? game::Text("swap_hero"_sym, "Swap Hero")
            : game::Text("nobody_to_swap_with"_sym, "There is nobody to swap with yet."));
}

void HeroInfoBox::ShowSkinButton()
{
    skinButton->SetEnabled(HeroSkinSelectorDialog::IsFor(*hero));
    skinTip->SetText(skinButton->Enabled() ? game::Text("collections_skin_short_name"_sym, "Skins")
                                           : game::Text("no_other_skins"_sym, "There are no other skins for now."));
}

void HeroInfoBox::Layout()
{
    // The background and inner get the same offset, so coordinates within inner are also
    // coordinates on the background.
    background->SetY(HeroInfoTopSelectorBox::FixedHeight + selectorGap);
    inner->SetY(background->Y());

    const float right = stageArea.x + stageArea.width, bottom = stageArea.y + stageArea.height;
    graphic->SetPosition({stageArea.x + stageArea.width / 2, bottom - heroAboveFloor});
    healthBox->SetPosition({stageArea.x, bottom - HeroInfoHealthBox::FixedSize.y});
    // With right = 307 the name box starts at 314 and is 1160 - 17 - 314 = 829 wide, which leaves
    // the same margin of 17 on the right as the stage has on the left.
    nameBox->Layout(std::int32_t(width - 17 - (right + gap)));
    nameBox->SetPosition({right + gap, stageArea.y});

    const float buttonsY = stageArea.height - 10 - iconButton;
    // The row runs from right to left: x is 307 - 4 - 35 = 268 for swap, then 230 for skins and
    // 192 for the spotlight. The spotlight is last because it may be hidden, and at the end it
    // leaves no hole between the others.
    float x = right - 4 - iconButton;
    for (engine::DrawableButton* const button : {swapButton.Get(), skinButton.Get(), spotlightButton.Get()}) {
        button->SetPosition({x, buttonsY});
        x -= iconButton + 3;
    }
    closeButton->SetPosition({width - closeButton->Background().Width() - 3, 3});

    statBox->SetPosition({stageArea.x, bottom + gap});
    // The ability scores keep 60 on the left. The damage box starts at 17 + 60 + 7 = 84 and is 283
    // - 60 = 223 wide, so it ends at 307, flush with the stage.
    constexpr float scoresWidth = 60;
    damageBox->Layout(attacksWidth - std::int32_t(scoresWidth), scoresHeight);
    damageBox->SetPosition({stageArea.x + scoresWidth + gap, statBox->Y()});
    details->SetPosition({detailsX, nameBox->Y() + HeroInfoNameBox::FixedHeight + 10});
    // The equipment fills what lies between the name box's left edge and the details: 805 - 314 -
    // 7 = 484.
    equipment->Layout(std::int32_t(detailsX - nameBox->X() - gap));
    equipment->SetPosition({nameBox->X(), details->Y()});
}

// --- The offer to take back feats

void HeroInfoBox::ShowRedistribution()
{
    // The offer is kept in a member because the click handler needs it later. Null means that this
    // hero has none, and everything below is skipped.
    redistribute = UserData::Instance().RedistributeHandler().GetHeroRedistribute(hero->Def().ID);
    redistributePanel->SetVisible(redistribute);
    redistributeButton->SetEnabled(redistribute);
    if (!redistribute)
        return;
    const bool isLegendary = redistribute->LegendaryOnly;
    redistributeButton->SetBackgroundGraphic(isLegendary ? "Button_SimpleYellow" : "Button_SimpleBlue");
    redistributeButton->SetButtonText(
        game::Text(isLegendary ? "redistribute_legendary_button"_sym : "redistribute_button"_sym), "Zhavarr14");
    countdown->Init(engine::SimpleTimeRemaining(std::int32_t(redistribute->TimeLeft())),
        game::Text("time_remaining"_sym) + ":\n$time");
    // Centres the label over the button and sets it directly above. For a text area of 145 the
    // offset is (96 - 145) / 2 = -24.5, floored to -25, so a label wider than the button hangs
    // over on both sides and still sits on a whole pixel.
    timeLeft->SetPosition({redistributeButton->X() + std::floor((redistributeSize.x - timeLeft->TextAreaWidth()) / 2),
        redistributeButton->Y() - timeLeft->TextHeight()});
}

void HeroInfoBox::RedistributeClicked()
{
    // The offer can be dereferenced because ShowRedistribution hides and disables the button
    // whenever it is null.
    GameDialogs::Instance().ShowRedistributeDialog(*redistribute).OnHide = Bind<&HeroInfoBox::RedistributeClosed>(this);
}

void HeroInfoBox::RedistributeClosed()
{
    // This runs when the dialog hides, without knowing whether feats were taken back, so the hero
    // is shown again and the legendary data renewed in either case.
    RefreshCallback();
    UserData::Instance().LegendaryHandler().RefreshData();
}

// --- Buttons

void HeroInfoBox::ShowSwapPanel()
{
    // The panel is a child only while it is open, which is how CloseHeroSwap can tell. Adding it
    // now also puts it after all other children of inner.
    inner->addChild(swapPanel);
    swapPanel->Init(controller->GameInstance().HeroHandler().GetSwapHeroes(*hero), controller, *hero);
    swapPanel->SetPosition({stageArea.x + stageArea.width + 10, stageArea.y});
    // More than nine heroes need more room than there is beside the picture.
    const Rect place = swapPanel->Background().ScreenBounds();
    // The bounds are read after Init and SetPosition, since both the number of heroes and the
    // place decide them. With a right edge at 1300 and a screen of 1280, beyond is 1300 + 10 -
    // 1280 = 30 and the panel moves 30 to the left.
    const float beyond = place.x + place.width + 10 - float(engine::EngineSettings::Instance().ScreenWidth);
    if (beyond > 0)
        swapPanel->SetX(swapPanel->X() - beyond);
    // Comes after the shift, so that the blocker is set for the panel's final place.
    swapPanel->PositionBlocker();
    controller->GetTutorialEvents().FireSwapClicked();
}

bool HeroInfoBox::CloseHeroSwap()
{
    // Has to be read before Close, or the answer would describe the panel after closing.
    const bool wasOpen = swapPanel->HasParent();
    swapPanel->Close();
    return wasOpen;
}

void HeroInfoBox::ShowSkinPanel()
{
    GameDialogs::Instance().ShowHeroSkinSelectorDialog(*hero);
}

void HeroInfoBox::ShowSpotlight()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("event_tab_spotlight_open_link"_sym,
            "This will open a new tab in your browser to play the spotlight video."),
        game::Text("OK_TEXT"_sym, "OK"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        Bind(this,
            [url = hero->Def().SpotlightURL](bool ok) {
                if (ok)
                    Game::Instance().OpenURL(url);
            }),
        {.overLayer = true});
}

void HeroInfoBox::CloseClicked()
{
    GameDialogs::Instance().HideColoredToolTip();
    CloseHeroSwap();
    // The owner is told last, when the tooltip and the swap panel are already gone.
    onClose();
}

// --- Changes

void HeroInfoBox::AddListeners()
{
    details->AddListeners();
    damageBox->AddListeners();
    // Starts a new period: only feats assigned from here on lead to a save.
    featAssigned = false;
    listenWhileOpen(UserData::Instance().EventDispatcher().HeroFeatAssigned, Bind<&HeroInfoBox::FeatAssigned>(this));
}

void HeroInfoBox::RemoveListeners()
{
    details->RemoveListeners();
    damageBox->RemoveListeners();
    listenWhileOpen.Clear();
    // Saving comes after the subscriptions are cleared, so no further assignment can set the flag
    // behind it.
    SaveFeats();
}

void HeroInfoBox::SaveFeats()
{
    // The flag is read and cleared in one step. If SaveFeats is called while the sheet is open and
    // RemoveListeners follows without another feat, the account is saved once.
    if (std::exchange(featAssigned, false))
        UserData::Instance().SaveAccount({.Source = "feat_changed"});
}

void HeroInfoBox::HealthChanged(ActiveCampaignData&, Hero& changed)
{
    // The event tells of any hero in the campaign; only the one on show makes the box redraw.
    if (&changed == hero)
        healthBox->Init(hero);
}

void HeroInfoBox::TempHPChanged()
{
    healthBox->Init(hero);
}

void HeroInfoBox::SkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        ShowGraphic();
}

}
