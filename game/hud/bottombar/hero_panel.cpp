/*
 * Runs the scrolling row of hero boxes, with the click damage box at its start. ListHeroes gives
 * the pane one item for each listed hero, and the pane borrows the boxes themselves through
 * LendBox and LendClickBox and hands them back through TakeBack. A hero box is kept per seat in
 * boxes, while boxesInView holds those on loan, which are the ones that get updates, layout and
 * baking. Filling a box needs the campaign, so Init has to come before that. Heroes with something
 * new are collected in newHeroes, and StarPanelCallback reports changes to it.
 */
#include "game/hud/bottombar/hero_panel.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/bottombar/click_damage_box.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/hud/ui_settings.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

// The other items are identified by their seat, so click damage takes a negative number to stay
// apart from them.
constexpr std::int32_t clickDamageItem = -1, narrowBoxCount = 13;
constexpr std::int32_t maskLayer = 12;
constexpr float arrowHeight = 51;

}

HeroPanel::HeroPanel(OstvarsGameController* controller)
    : BottomBarPanel(controller),
      panelMask(engine::AddBox(*this, {}, Color::Clear)),
      pane(New<Pane>()),
      leftBlocker(New<engine::Drawable>()),
      rightBlocker(New<engine::Drawable>()),
      scrollBar(New<engine::ScrollBar>()),
      clickDamageBox(New<ClickDamageBox>(controller))
{
    panelMask->SetName("Hero Panel Mask");
    panelMask->SetMouseWheel(true);
    panelMask->SetMask(maskLayer);
    // The same clear box cuts off the pane at its edges and receives the mouse wheel.
    pane->SetMaskedBy(panelMask);
    panelMask->Events().MouseWheel.Add(Bind<&HeroPanel::MouseWheelTurned>(this));
    addChild(pane);
    leftBlocker->SetName("Hero Panel Left Blocker");
    rightBlocker->SetName("Hero Panel Right Blocker");
    addChild(leftBlocker);
    addChild(rightBlocker);
    leftArrow = engine::AddButton(*this, "Button_SimpleYellow", "", {22, arrowHeight});
    rightArrow = engine::AddButton(*this, "Button_SimpleYellow", "", {22, arrowHeight});
    leftArrowIcon = engine::AddGraphic(*this, "Icon_ScrollArrow");
    rightArrowIcon = engine::AddGraphic(*this, "Icon_ScrollArrow");
    // Both arrows share one graphic. The right one is mirrored, which Layout has to allow for when
    // it places it.
    rightArrow->SetScaleX(-1);
    rightArrow->SetClickRegionPosition(engine::DrawableButton::MinClickRegionPosition::RIGHT_ALIGN);
    rightArrowIcon->SetScaleX(-1);
    // The icons lie over the buttons and must let clicks through to them.
    leftArrowIcon->SetMouseEnabled(false);
    rightArrowIcon->SetMouseEnabled(false);
    leftArrow->OnClick = Bind<&HeroPanel::LeftArrowClicked>(this);
    rightArrow->OnClick = Bind<&HeroPanel::RightArrowClicked>(this);

    scrollBar->SetScrollPane(pane);
    scrollBar->Init();
    pane->OnScroll.Add(Bind<&HeroPanel::UpdateArrows>(this));
    TutorialEvents& tutorial = controller->GetTutorialEvents();
    tutorial.OnTutorialOptionAdded.Add(Bind<&HeroPanel::TutorialOptionAdded>(this));
    tutorial.OnTutorialOptionRemoved.Add(Bind<&HeroPanel::TutorialOptionRemoved>(this));
    engine::MouseUpdater::Instance().MouseMove.Add(Bind<&HeroPanel::MouseMoved>(this));
}

void HeroPanel::Init(ActiveCampaignData& campaign)
{
    BottomBarPanel::Init(campaign);
    // Init can run more than once, and the exchange keeps a later call from adding the listeners
    // again.
    if (!std::exchange(eventsHooked, true)) {
        ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
        events.AvailableHeroesChanged.Add(Bind<&HeroPanel::AvailableHeroesChanged>(this));
        events.FormationHeroClicked.Add(Bind<&HeroPanel::FormationHeroClicked>(this));
        events.HeroEnchanted.Add(Bind<&HeroPanel::HeroEnchanted>(this));
        UserData::Instance().EventDispatcher().HeroLootGained.Add(Bind<&HeroPanel::HeroLootGained>(this));
    }
    ListHeroes();
}

void HeroPanel::Show(engine::Drawable& parent)
{
    // Showing a panel that is already shown must not add the handlers a second time.
    if (!IsShown()) {
        engine::MouseUpdater::Instance().MouseDown.Add(Bind<&HeroPanel::MousePressed>(this));
        engine::MouseUpdater::Instance().MouseFlick.Add(Bind<&HeroPanel::MouseFlicked>(this));
    }
    BottomBarPanel::Show(parent);
}

void HeroPanel::Hide()
{
    // The handler for mouse movement stays, so MouseMoved checks for itself whether the panel is
    // shown.
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&HeroPanel::MousePressed>(this));
    engine::MouseUpdater::Instance().MouseFlick.Remove(Bind<&HeroPanel::MouseFlicked>(this));
    BottomBarPanel::Hide();
}

void HeroPanel::Clear()
{
    pane->ClearPane();
    pane->SetScrollPercent(0);
}

void HeroPanel::Update(float elapsed)
{
    // At four times the speed, 0.4 seconds of game time become 0.1 again. The lower bound prevents
    // a division by zero when time stands still.
    const float speed = std::max(GameController()->GameInstance().CurrentTimeScaleMultiplier(), 0.01f);
    for (HeroBox* const box : boxesInView)
        box->Update(elapsed / speed); // at real speed, however fast the party plays
}

// --- Boxes

void HeroPanel::ListHeroes()
{
    if (!activeCampaignData)
        return;
    TutorialController* const tutorial
        = GameController()->TutorialActive() ? GameController()->GetTutorialController() : nullptr;
    // With this option the tutorial holds back heroes whose ID is above 1.
    const bool onlyFirst = tutorial && tutorial->Option("suppress_hero_unlocks_past_bw"_sym);
    const UserInstanceHeroHandler& heroes = GameController()->GameInstance().HeroHandler();
    pane->ClearPane();
    pane->AddItem(New<Pane::Item>(clickDamageItem, itemWidth + spacing, itemHeight,
        Bind<&HeroPanel::LendClickBox>(this), Bind<&HeroPanel::TakeBack>(this)));
    std::vector<Hero*> listed;
    // Walks a copy, so the loop doesn't depend on the handler's list staying as it is.
    for (Hero* const hero : std::vector(heroes.ShowHeroes())) {
        if ((onlyFirst && hero->Def().ID > 1) || !heroes.IsHeroSeated(*hero))
            continue;
        listed.push_back(hero);
        pane->AddItem(New<Pane::Item>(hero->Def().SeatID, itemWidth + spacing, itemHeight,
            Bind<&HeroPanel::LendBox>(this), Bind<&HeroPanel::TakeBack>(this)));
    }
    // Before the first layout there is no size to work with, and the later call to Layout arranges
    // the items.
    if (currentWidth > 0)
        Layout(currentWidth, currentHeight);
    UpdateArrows();
    // Comes after the layout, when the pane has had its chance to borrow boxes. A box on loan must
    // be skipped, or it would be hidden while in view.
    for (Hero* const hero : listed)
        if (!GetSeatBox(hero->Def().SeatID))
            FillBox(*hero).Hide(); // a familiar also works in a box outside the view
}

Hero* HeroPanel::HeroInSeat(std::int32_t seatID) const
{
    // Null without a campaign too. GetHeroBoxItem and LendBox rely on that, since FillBox uses the
    // campaign unchecked.
    return activeCampaignData ? GameController()->GameInstance().HeroHandler().GetHeroInSeat(seatID) : nullptr;
}

HeroBox& HeroPanel::FillBox(Hero& hero)
{
    // The box belongs to the seat and not to the hero. It is made on first use and filled anew
    // when another hero takes the seat.
    Ref<HeroBox>& box = boxes[hero.Def().SeatID];
    if (!box) {
        box = New<HeroBox>(GameController());
        box->OnBeginDragHero = Bind<&HeroPanel::BeginDragHero>(this);
    }
    box->AttachChangeListener(*activeCampaignData);
    box->Init(GameController(), hero, activeCampaignData->Gold());
    box->Layout(itemWidth, itemHeight);
    return *box;
}

// Also for heroes out of view: hotkeys and familiars level them up. A box that has its hero isn't filled again, which
// would reset how many levels it buys.
HeroBox* HeroPanel::GetHeroBoxItem(std::int32_t seatID)
{
    Hero* const hero = HeroInSeat(seatID);
    if (!hero)
        return nullptr;
    HeroBox* box = boxes.Get(seatID);
    if (!box || box->GetHero() != hero) {
        box = &FillBox(*hero);
        // Filling can happen to a box on loan, which must stay visible. One that the pane hasn't
        // borrowed has no place in the row.
        if (!boxesInView.Contains(box))
            box->Hide();
    }
    return box;
}

Ref<engine::Drawable> HeroPanel::LendBox(std::int32_t seatID)
{
    Hero* const hero = HeroInSeat(seatID);
    if (!hero)
        return nullptr;
    HeroBox& box = FillBox(*hero);
    boxesInView.Add(&box);
    // TakeBack leaves a box with baking off, so the current setting has to be applied at each
    // loan.
    box.AllowUIBake(allowBaking);
    return &box;
}

Ref<engine::Drawable> HeroPanel::LendClickBox()
{
    if (!activeCampaignData)
        return nullptr;
    // This box never enters boxesInView, so Layout has to size it separately.
    clickDamageBox->Layout(itemWidth, itemHeight);
    clickDamageBox->Init(*activeCampaignData, activeCampaignData->Gold());
    clickDamageBox->AttachChangeListener(*activeCampaignData);
    return clickDamageBox;
}

void HeroPanel::TakeBack(engine::Drawable* node)
{
    // Has to be sorted out before the cast, which checks nothing at run time and is right just for
    // what LendBox gave out.
    if (node == clickDamageBox)
        return clickDamageBox->Hide();
    auto* const box = static_cast<HeroBox*>(node);
    box->Hide();
    boxesInView.Remove(box);
    box->AllowUIBake(false);
}

// Searches the boxes on loan, so the result is null for a hero that is scrolled out of view. The
// getters for buttons and portraits below pass that null on, while GetHeroBoxItem also finds a box
// outside the view.
HeroBox* HeroPanel::FindBox(const Callback<bool(const Hero&)>& isWanted) const
{
    for (HeroBox* const box : boxesInView)
        if (box->GetHero() && isWanted(*box->GetHero()))
            return box;
    return nullptr;
}

HeroBox* HeroPanel::GetHeroBox(std::int32_t heroID) const
{
    return FindBox(Bind(this, [heroID](const Hero& hero) { return hero.Def().ID == heroID; }));
}

HeroBox* HeroPanel::GetSeatBox(std::int32_t seatID) const
{
    return FindBox(Bind(this, [seatID](const Hero& hero) { return hero.Def().SeatID == seatID; }));
}

engine::DrawableButton* HeroPanel::GetLevelUpButton(std::int32_t heroID) const
{
    const HeroBox* const box = GetHeroBox(heroID);
    return box ? &box->LevelUpButton() : nullptr;
}

engine::DrawableButton* HeroPanel::GetUpgradeButton(std::int32_t heroID) const
{
    const HeroBox* const box = GetHeroBox(heroID);
    return box ? &box->UpgradeButton() : nullptr;
}

engine::UniformScaledGraphic* HeroPanel::GetHeroPortrait(std::int32_t heroID) const
{
    const HeroBox* const box = GetHeroBox(heroID);
    return box ? &box->HeroPortrait() : nullptr;
}

engine::UniformScaledGraphic* HeroPanel::GetSeatPortrait(std::int32_t seatID) const
{
    const HeroBox* const box = GetSeatBox(seatID);
    return box ? &box->HeroPortrait() : nullptr;
}

// --- New heroes and equipment

void HeroPanel::AvailableHeroesChanged(ActiveCampaignData&, const std::vector<Hero*>& heroes)
{
    for (const Hero* const hero : heroes)
        newHeroes.Add(&hero->Def());
    ListHeroes();
    StarPanelCallback();
}

void HeroPanel::HeroEnchanted(ActiveCampaignData&, Hero& hero)
{
    newHeroes.Add(&hero.Def());
    StarPanelCallback();
}

void HeroPanel::HeroLootGained(std::int32_t heroID, LootDef*, bool anyNewItems)
{
    // Without a valid ID or a new item there is no lookup, and the null ends the call below.
    Hero* const hero = heroID > 0 && anyNewItems ? UserData::Instance().HeroHandler().GetHeroByID(heroID) : nullptr;
    if (!hero)
        return;
    newHeroes.Add(&hero->Def());
    StarPanelCallback();
}

void HeroPanel::HeroSheetOpened(HeroDef& hero)
{
    // Remove tells whether the hero was listed, so opening a sheet with nothing new on it causes
    // no callback.
    if (newHeroes.Remove(&hero))
        StarPanelCallback();
}

void HeroPanel::TutorialOptionAdded(Symbol option)
{
    if (option == "no_hero_pane_scroll"_sym)
        DisableScrollPane();
    else if (option.Text().starts_with("suppress_hero_unlocks"))
        ListHeroes();
}

void HeroPanel::TutorialOptionRemoved(Symbol option)
{
    if (option == "no_hero_pane_scroll"_sym)
        EnableScrollPane();
    else if (option.Text().starts_with("suppress_hero_unlocks"))
        ListHeroes();
}

// --- Layout

void HeroPanel::Layout(std::int32_t width, std::int32_t height)
{
    spacing = width < 1300 ? 3 : 5;
    // Multiplies before dividing, because 169 / 246 alone would be 0 in integers. A height of 246
    // gives boxes of 169 by 244, a height of 123 gives 84 by 122.
    itemWidth = 169 * height / 246;
    itemHeight = 244 * height / 246;
    currentWidth = width;
    currentHeight = height;
    // An arrow 22 wide takes 38 on each side, so a width of 1400 leaves 1324 for the pane.
    const std::int32_t arrowRoom = std::int32_t(leftArrow->Background().Width()) + 16;
    std::int32_t paneWidth = width - 2 * arrowRoom;
    const bool narrow = GameSettings::Instance().NarrowHeroBoxes;
    if (narrow) {
        // Without arrows the pane gains some of their room, and the boxes are sized so that 13 of
        // them fit with 12 gaps. In the example above, 1324 + 19 = 1343, less 60 for gaps of 5,
        // gives boxes 98 wide.
        paneWidth += arrowRoom / 2;
        itemWidth = (paneWidth - (narrowBoxCount - 1) * spacing) / narrowBoxCount;
    }
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{leftArrow, rightArrow, leftArrowIcon, rightArrowIcon})
        part->SetVisible(!narrow);

    const std::int32_t x = (width - paneWidth) / 2, screenWidth = engine::EngineSettings::Instance().ScreenWidth;
    panelMask->Sprite().SetAsBox(paneWidth, height, Color::Black);
    panelMask->SetX(float(x));
    // The clear boxes adjoin the pane on both sides. A screen of 1600 and a pane of 1324 make each
    // 138 wide, and a pane wider than the screen gives 0.
    const std::int32_t blocked = std::max(0, (screenWidth - paneWidth) / 2);
    leftBlocker->Sprite().SetAsBox(blocked, height, Color::Clear);
    leftBlocker->SetX(float(x - blocked));
    rightBlocker->Sprite().SetAsBox(blocked, height, Color::Clear);
    rightBlocker->SetX(float(x + paneWidth));

    // Remembered here and set again after the pane's new start below, so a change of size keeps
    // the place in the row.
    const float percent = pane->ScrollPercent;
    std::int32_t left = pane->ItemCount();
    for (Pane::Item* const item : pane->Items()) {
        // Each item includes the gap after it, except the last: with three items the count runs 2,
        // 1, 0, and at 0 the spacing is left out.
        item->SetWidth(float(itemWidth + (--left > 0 ? spacing : 0)));
        item->SetHeight(float(itemHeight));
    }
    clickDamageBox->Layout(itemWidth, itemHeight);
    for (HeroBox* const box : boxesInView)
        box->Layout(itemWidth, itemHeight);
    // The row scrolls sideways, so what the scroll bar and the pane call height runs along the
    // width here.
    scrollBar->SetHeight(float(paneWidth));
    pane->Init(paneWidth, 1, true);
    pane->UpdateItemPositions(0, 0);
    pane->SetPosition({float(x), 5});
    pane->SetScrollPercent(std::clamp(percent, 0.f, 1.f));

    const float arrowY = (float(height) - arrowHeight) / 2, half = leftArrow->Background().Width() / 2;
    leftArrow->SetPosition({12, arrowY});
    rightArrow->SetPosition({float(width - 12), arrowY}); // mirrored: its right edge
    const float iconY = arrowY + (arrowHeight - leftArrowIcon->Height()) / 2, iconHalf = leftArrowIcon->Width() / 2;
    leftArrowIcon->SetPosition({12 + half - iconHalf, iconY});
    // A mirrored icon extends to the left of its position, hence plus half its width. With a width
    // of 1400, an arrow of 22 and an icon of 10, it starts at 1382 and ends at 1372, so both
    // centers are at 1377.
    rightArrowIcon->SetPosition({float(width - 12) - half + iconHalf, iconY});
    UpdateArrows();
}

void HeroPanel::UpdateArrows()
{
    // An arrow is disabled within 3 percent of its end, so a tiny remainder doesn't keep it lit.
    // Both are disabled if everything fits.
    const bool scrolls = pane->GetScrollHeight() > 0;
    leftArrow->SetEnabled(scrolls && pane->ScrollPercent > 0.03f);
    rightArrow->SetEnabled(scrolls && pane->ScrollPercent < 0.97f);
    leftArrowIcon->SetGreyscale(!leftArrow->Enabled());
    rightArrowIcon->SetGreyscale(!rightArrow->Enabled());
}

void HeroPanel::RefreshHeroPortraits()
{
    for (HeroBox* const box : boxesInView) {
        box->UpdateHero(box->GetHero(), activeCampaignData->Gold());
        // A box kept as a picture could go on showing the old portrait, so baking is switched off
        // and then back to the current setting.
        box->AllowUIBake(false);
        box->AllowUIBake(allowBaking);
    }
}

// --- Scrolling

// Until the next box that is cut off shows whole; if it is nearly whole, another one.
void HeroPanel::ScrollToNextBox(bool right)
{
    const std::int32_t hidden = pane->GetScrollHeight();
    if (!scrollBar->AllowScroll || hidden <= 0)
        return;
    const auto step = float(itemWidth + spacing), at = pane->CurrentScrollAmount();
    // The edge is the side of the view toward which the row moves, measured from the start of the
    // row.
    const float edge = right ? at + float(pane->VisibleHeight()) : at;
    const float inBox = edge < step * float(pane->ItemCount()) ? std::fmod(edge, step) : 0;
    // With steps of 174, a view of 1324 and 200 scrolled, the right edge is at 1524, which is 132
    // into a box. The missing 42 are less than half a step, so it moves 216. To the left, 26 are
    // cut off, and 26 + 174 leads back to 0.
    float distance = right ? step - inBox : inBox;
    if (distance <= step / 2)
        distance += step;
    pane->ScrollToPercent(std::clamp((right ? at + distance : at - distance) / float(hidden), 0.f, 1.f));
}

void HeroPanel::ScrollToItemIndex(std::int32_t index, bool force)
{
    // The force flag overrides a locked scroll bar, but not the exception for consoles.
    if (!engine::IsConsole() && (scrollBar->AllowScroll || force))
        pane->ScrollToItemIndex(index);
}

void HeroPanel::FormationHeroClicked(ActiveCampaignData&, Hero& hero)
{
    const std::int32_t hidden = pane->GetScrollHeight();
    if (!scrollBar->AllowScroll || hidden <= 0)
        return;
    const std::int32_t seat = hero.Def().SeatID - 1;
    // Seats count from 1. With large boxes each seat has its own column, otherwise two share one:
    // seats 5 and 6 both give column 2, which starts at 348 with steps of 174.
    const auto place = float((itemWidth + spacing) * (UISettings::LargeHeroBox ? seat : seat / 2));
    pane->ScrollToPercent(std::clamp(place / float(hidden), 0.f, 1.f));
}

void HeroPanel::DisableScrollPane()
{
    scrollBar->AllowScroll = false;
    pane->SetScrollVelocity(0);
    pane->SetScrollPercent(pane->ScrollPercent); // ends a movement
}

void HeroPanel::StopDragging()
{
    scrollBar->StopDragging = true;
    // Also makes MouseFlicked ignore the rest of this press.
    isPressed = false;
}

void HeroPanel::MousePressed(Vector2)
{
    // A press counts if it begins inside the visible row with no dialog open. MouseFlicked asks
    // for the same again, since pointer and dialogs may have changed by then.
    isPressed = engine::DialogManager::Instance().ActiveDialogCount() == 0
        && panelMask->ScreenBounds().Contains(engine::MouseUpdater::Instance().MousePos);
    if (isPressed)
        scrollBar->BeginTouchScroll();
}

void HeroPanel::MouseFlicked(Vector2 velocity)
{
    if (isPressed && engine::DialogManager::Instance().ActiveDialogCount() == 0
        && panelMask->ScreenBounds().Contains(engine::MouseUpdater::Instance().MousePos))
        scrollBar->Flicked(*panelMask, velocity);
}

// --- Pointer

// Boxes below the pointer answer it, so they can't be pictures.
void HeroPanel::MouseMoved(Vector2 pointer)
{
    const bool over = IsShown() && panelMask->ScreenBounds().Contains(pointer);
    // Baking is switched when the pointer enters or leaves, not at each movement. A hidden panel
    // counts as left.
    if (std::exchange(mouseOver, over) != over)
        AllowBaking(!over);
}

void HeroPanel::GameScreenShown()
{
    AllowBaking(true);
}

void HeroPanel::AllowBaking(bool allow)
{
    // Kept as well as applied, because LendBox needs it for boxes that come into view later.
    allowBaking = allow;
    for (HeroBox* const box : boxesInView)
        box->AllowUIBake(allow);
}

void HeroPanel::BeginDragHero(Hero& hero)
{
    if (!GameController()->GameInstance().HeroHandler().HeroCanPutInSlot(&hero))
        return;
    // Scrolling ends first, or the same movement would drag the hero and push the row along.
    StopDragging();
    GameController()->GetFormation().StartDragSlot(hero);
}

}
