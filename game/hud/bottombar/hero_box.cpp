/*
 * Shows one hero in the bottom bar and keeps it in step with the game. Init binds a hero,
 * subscribes on its first call, and fills the parts through UpdateHero, which also repeats the
 * layout once a size is known. The event handlers compare the changed hero, seat or id with the
 * box's own and then refresh as little as the change needs. A box without a parent counts as out
 * of view: it stays subscribed but skips the refreshes for gold and purchases until it is shown
 * again.
 */
#include "game/hud/bottombar/hero_box.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/text/tmp_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/portrait_handler.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/hero_box_effects.h"
#include "game/hud/bottombar/hero_box_level_up_button.h"
#include "game/hud/bottombar/hero_box_upgrade_button.h"
#include "game/hud/bottombar/magnification_banner.h"
#include "game/hud/bottombar/multi_party_banner.h"
#include "game/hud/bottombar/swap_hero_icon.h"
#include "game/hud/bottombar/unbaked.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/hud/notices/hero_equipment_compact_display_item.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

// Members are built in the order of their declaration, not of this list. portraitHandler is given
// *heroPortrait, so heroPortrait must stay declared before it.
HeroBox::HeroBox(OstvarsGameController* controller)
    : controller(controller),
      background(engine::AddPanel(*this, "BottomBar_HeroContainerTop")),
      levelUpButton(New<HeroBoxLevelUpButton>(controller)),
      heroPortrait(engine::AddIcon(*this, "", {float(portraitWidth), float(portraitHeight)})),
      equipmentDisplayShadow(engine::AddBox(*this, {}, Color::Clear)),
      equipmentDisplay(New<HeroEquipmentCompactDisplay>()),
      progressBar(New<engine::ProgressBar>("BottomBar_HeroContainerBottom", "QuestBar_QuestProgressBar")),
      progressBarMouseArea(engine::AddBox(*this, {}, Color::Clear)),
      upgradeButton(New<HeroBoxUpgradeButton>()),
      boxEffects(New<HeroBoxEffects>(controller)),
      magBanner(New<MagnificationBanner>()),
      multiPartyBanner(New<MultiPartyBanner>(MultiPartyBannerMode::Banner)),
      swapIcon(New<SwapHeroIcon>()),
      nameText(New<engine::DropShadowText>(1, Color::White, Color(0.2f, 0.2f, 0.2f, 0.7f))),
      portraitHandler(New<PortraitHandler>(*heroPortrait, *this, Bind<&HeroBox::PositionOverlay>(this),
          Bind<&HeroBox::SetHeroGraphic>(this), Bind<&HeroBox::PositionFeatUnblockIcon>(this))),
      heroPortraitDouble(New<engine::UniformScaledGraphic>()),
      familiarSlot(New<FamiliarSlot>(controller->GetFamiliarDisplay())),
      toolTip(New<ColoredGameToolTip>()),
      toolTipData(controller)
{
    AddUIBakeHandler();
    // Index 1 puts the button directly above the background and beneath the parts added later.
    addChildAt(levelUpButton, 1);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{equipmentDisplay, progressBar,
             progressBarMouseArea, upgradeButton, boxEffects, magBanner, swapIcon, nameText, familiarSlot}) {
        addChild(part);
        setChildIndex(part, -1);
    }
    equipmentDisplayShadow->SetName("Equipment Display Shadow");
    equipmentDisplayShadow->SetMouseEnabled(false);
    // A faint second portrait, added onto the first one, brightens a hero who is in the formation.
    // It ignores the pointer so that clicks still reach heroPortrait.
    heroPortraitDouble->SetAdditive(true);
    heroPortraitDouble->SetAlpha(0.1f);
    heroPortraitDouble->SetMouseEnabled(false);
    heroPortraitDouble->SetMouseChildren(false);
    nameText->tmpText().SetOutline(Color::FromHex(0x35203f), 0.3f);
    progressBar->AdjustFillDimensions(3, 1, 0, -3);
    // The bar takes no pointer events; the clear box progressBarMouseArea does so in its place and
    // also anchors the tooltip.
    progressBar->SetMouseEnabled(false);
    progressBar->SetMouseChildren(false);
    progressBar->SetTextOffsetY(GameSettings::Instance().Language() == GameLanguage::Chinese ? -2 : 0);
    progressBar->OnAnimationChanged.Add(Bind<&HeroBox::ProgressAnimates>(this));
    // Until a hero is set there is nothing to buy, so the button starts disabled.
    upgradeButton->SetUpgradeButton(UpgradeType::None);
    upgradeButton->SetEnabled(false);

    heroPortrait->Contents().OnGraphicLoaded.Add(Bind<&HeroBox::PortraitLoaded>(this));
    engine::DrawableEventDispatcher& pointer = heroPortrait->Events();
    pointer.MouseDown.Add(Bind<&HeroBox::HeroPortraitMouseDown>(this));
    pointer.MouseClick.Add(Bind<&HeroBox::HeroPortraitClicked>(this));
    pointer.MouseEnter.Add(Bind<&HeroBox::HeroPortraitEnter>(this));
    pointer.MouseExit.Add(Bind<&HeroBox::HeroPortraitExit>(this));
    // The background, the equipment and the banner share the portrait's click handler, so a click
    // on them counts as a click on the hero.
    background->Events().MouseClick.Add(Bind<&HeroBox::HeroPortraitClicked>(this));
    equipmentDisplay->Events().ContainerMouseClick.Add(Bind<&HeroBox::HeroPortraitClicked>(this)); // lies on it
    for (const Ref<HeroEquipmentCompactDisplayItem>& item : equipmentDisplay->EquipmentBoxes())
        item->Box().Events().MouseDown.Add(Bind<&HeroBox::HeroPortraitMouseDown>(this));
    progressBarMouseArea->Events().MouseDown.Add(Bind<&HeroBox::ShowTooltip>(this));
    engine::DrawableEventDispatcher& overUpgrade = upgradeButton->Button().Background().Events();
    overUpgrade.MouseDown.Add(Bind<&HeroBox::ShowTooltip>(this));
    overUpgrade.MouseEnter.Add(Bind<&HeroBox::ShowTooltip>(this));
    overUpgrade.MouseExit.Add(Bind<&HeroBox::HideTooltip>(this));
    levelUpButton->OnClick = Bind<&HeroBox::LevelUp>(this);
    // A disabled button still reports clicks, and this uses them to call a hero back. RecallHero
    // itself checks that the hero is away, as the button may be disabled for other reasons.
    LevelUpButton().OnDisabledClick = Bind<&HeroBox::RecallHero>(this);
    upgradeButton->OnClick = Bind<&HeroBox::OnUpgradeButtonClicked>(this);
    magBanner->OnClick = Bind<&HeroBox::HeroPortraitClicked>(this);
    multiPartyBanner->OnClick = Bind<&HeroBox::RecallHero>(this);

    // Bound to the icon and not to the box, unlike the other handlers here.
    controller->OnResize.Add(Bind<&SwapHeroIcon::ClosePanels>(swapIcon.Get())); // its panel does not move along
    controller->GetFamiliarDisplay().AddSlot(*familiarSlot);
    familiarSlot->OnFamiliarChanged.Add(Bind<&HeroBox::FamiliarChanged>(this));
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&HeroBox::NumberFormatChanged>(this));
}

engine::DrawableButton& HeroBox::LevelUpButton() const
{
    return levelUpButton->Button();
}

engine::DrawableButton& HeroBox::UpgradeButton() const
{
    return upgradeButton->Button();
}

std::string HeroBox::HeroLvlFont() const
{
    // A width of 1599 gets the smaller font, 1600 the larger. Subclasses may override the choice,
    // and ShowLevel asks for it at each update.
    return engine::EngineSettings::Instance().ScreenWidth < 1600 ? "Zhavarr10" : "Zhavarr12";
}

// --- Its hero

void HeroBox::Init(OstvarsGameController* of, Hero& to, Quad gold)
{
    // The local lives until the method returns, so it also covers what the calls below change. It
    // needs its name: an unnamed temporary would end on this very line. UpdateHero and others open
    // another inside it, so these guards nest.
    const Unbaked changing(*this);
    controller = of;
    // Needs the new controller, whose campaign it subscribes to.
    AddListeners();
    // Must run before hero is overwritten, as it concerns the hero who leaves the box.
    if (hero && hero != &to)
        hero->ClearLastHeroSpecializationId();
    hero = &to;
    SetName(base::Concat("box of ", hero->Def().Name()));
    LevelUpButton().SetName(base::Concat("level ", hero->Def().Name()));
    UpgradeButton().SetName(base::Concat("upgrade ", hero->Def().Name()));
    heroPortrait->SetName(base::Concat("portrait of ", hero->Def().Name()));
    progressBar->Init(0.2f, 0.6f, 0.5f, false);
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    // The button gets its hero before UpdateHero sets its state and text.
    levelUpButton->Init(campaign, hero);
    UpdateHero(hero, gold);

    HeroLevelAmountEvent(campaign, -1);
    ShowEquipment();
    swapIcon->Init(*controller, *hero, *this);
    UpdateMultiPartyBanner();
    // Recorded after UpdateHero on purpose. During that call lastHero is still the previous one,
    // so replacing a hero of level 10 by one of level 50 does not look like a level-up and does
    // not glow.
    lastHero = hero;
    lastHeroLevel = hero->Level();
    // The slot is tied to the seat, not to the hero, so the assignment stays the same when another
    // hero takes the seat.
    familiarSlot->SetAssignment(AssignmentType::Seat, hero->Def().SeatID, Bind(this, [this] {
        FamiliarClick();
        return true;
    }));
    familiarSlot->Dropable = true;
    FeatsChanged(hero->Def().ID);
}

void HeroBox::Hide()
{
    // Closes what floats outside the box and releases the portrait, but keeps hero. The handlers
    // therefore go on comparing against it, and HeroChanged still follows its progress out of
    // view.
    HideTooltip();
    swapIcon->ClosePanels();
    HeroPortraitExit();
    portraitHandler->ClearHero();
    // Init turns this on again.
    familiarSlot->Dropable = false;
}

void HeroBox::UpdateHero(Hero* to, Quad gold)
{
    const Unbaked changing(*this);
    heroPortrait->SetSize(float(portraitWidth), float(portraitHeight), 10);
    // The portrait handler is also told of a null hero; the rest needs one and is skipped. The
    // steps below read the member hero as well as the parameter, so a hero passed here must be the
    // box's own.
    portraitHandler->Init(&controller->GameInstance(), to);
    if (!to || !controller->Inited())
        return;
    const bool inFormation = IsInFormation();
    levelUpButton->SetInFormation(inFormation);
    SetButtonStatesAndLevelUpText(gold);
    ShowLevel();
    background->SetTint(inFormation ? Color::FromHex(0xa6e05e) : Color::White);
    // Both highlights are taken off first and put back just for a hero in the formation, so
    // repeated updates don't pile them up.
    heroPortraitDouble->RemoveFromParent();
    boxEffects->RemoveHighlightOutline();
    if (inFormation) {
        ShowPortraitDouble();
        boxEffects->AddHighlightOutline();
    }
    // The exchange stores the new level and yields the old one. Going from 24 to 25 glows once,
    // and the next update compares 25 with 25 and stays quiet. For another hero the left side is
    // false and the stored level is not touched.
    if (to == lastHero && std::exchange(lastHeroLevel, to->Level()) != to->Level())
        boxEffects->LevelUpGlow();
    ShowNameOrItemLevel();
    UpdateLevelProgress(true);
    // Before the first layout both sizes are not yet positive and there is nothing to repeat. The
    // call is virtual, so a subclass places its own parts here.
    if (layoutWidth > 0 && layoutHeight > 0)
        Layout(layoutWidth, layoutHeight);
}

bool HeroBox::IsInFormation() const
{
    // A slot other than -1 is not enough: a hero who plays in another party does not count as
    // placed here.
    return hero && hero->SlotID() != -1 && !IsInOtherParty();
}

bool HeroBox::IsInOtherParty() const
{
    // False for an empty box, so a true result also tells the caller that hero is set.
    return hero && !controller->GameInstance().HeroHandler().AvailableOrInInstance(*hero);
}

void HeroBox::ShowLevel()
{
    // Three cases: a hero in another party is "Locked" whatever the level, one at level 12 shows
    // "Lvl 12", and one at level 0 shows "Unlocked".
    std::string text = "Locked";
    if (!IsInOtherParty())
        text = hero->Level() > 0
            ? game::Text("hero_list_item_level"_sym, "Lvl $(amount)", {{"$(amount)", hero->Level()}})
            : game::Text("hero_list_item_unlocked"_sym, "Unlocked");
    progressBar->OverrideText(text, HeroLvlFont());
    progressBarMouseArea->SetName(base::Concat(hero->Def().Name(), " ", text));
}

void HeroBox::ShowNameOrItemLevel()
{
    if (!hero)
        return;
    const GameRules* const rules = controller->CurrentRules();
    // There may be no current rules, in which case the name is shown. A rule on item levels
    // replaces it with the average, since that is then what decides.
    const bool itemLevel = rules && rules->ContainsBlockingRule("by_i_levels"_sym);
    nameText->SetText(itemLevel
            ? game::Text("average_item_level"_sym, "Avg Item Lvl $i_levels", {{"$i_levels", hero->GetAverageILevels()}})
            : hero->Def().Name(),
        itemLevel ? "Verdana10" : "Zhavarr14", "center");
}

// --- What changes it

void HeroBox::AttachChangeListener(ActiveCampaignData& campaign)
{
    // The exchange returns the old flag, so the first call goes on and later ones leave at once;
    // otherwise each handler would run several times per event.
    if (std::exchange(eventsAdded, true))
        return;
    ActiveCampaignEventDispatcher& events = campaign.EventDispatcher();
    events.GoldChanged.Add(Bind<&HeroBox::GoldChanged>(this));
    // A new level cap can change what may be bought just as gold does, so it shares that handler.
    events.MaxHeroLevelChanged.Add(Bind<&HeroBox::GoldChanged>(this));
    events.HeroLevelAmount.Add(Bind<&HeroBox::HeroLevelAmountEvent>(this));
    events.LevelToNextUpgradePressed.Add(Bind<&HeroBox::LevelToNextUpgradePressed>(this));
    events.UpgradeUnlocked.Add(Bind<&HeroBox::UpgradeUnlocked>(this));
    events.UpgradePurchased.Add(Bind<&HeroBox::UpgradePurchased>(this));
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.HeroChanged.Add(Bind<&HeroBox::HeroChanged>(this));
    account.SeatChanged.Add(Bind<&HeroBox::SeatChanged>(this));
}

void HeroBox::AddListeners()
{
    // Kept apart from AttachChangeListener with a flag of its own, so either may come first and
    // each subscribes once.
    if (std::exchange(listenersAdded, true))
        return;
    controller->ActiveCampaign().EventDispatcher().HeroEnchanted.Add(Bind<&HeroBox::HeroEnchanted>(this));
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.HeroLootGained.Add(Bind<&HeroBox::EquipmentChanged>(this));
    account.LootEquipped.Add(Bind<&HeroBox::OnLootEquipped>(this));
    account.ShinyLootDisenchanted.Add(Bind<&HeroBox::OnLootEquipped>(this));
    account.LootGildChanged.Add(Bind<&HeroBox::OnLootEquipped>(this));
    account.LootChanged.Add(Bind<&HeroBox::OnLootEquipped>(this));
    account.HeroFeatUnlocked.Add(Bind<&HeroBox::FeatsChanged>(this));
    account.HeroFeatSlotUnlocked.Add(Bind<&HeroBox::FeatsChanged>(this));
    account.HeroFeatAssigned.Add(Bind<&HeroBox::FeatsChanged>(this));
    account.HeroFeatUnassigned.Add(Bind<&HeroBox::FeatsChanged>(this));
    account.HeroInstanceChanged.Add(Bind<&HeroBox::HeroInstanceChanged>(this));
    account.InstanceStarted.Add(Bind<&HeroBox::UpdateMultiPartyBanner>(this)); // its formation is known from now on
    UserOptions::Instance().ScaleActiveFamiliarsChanged.Add(Bind<&HeroBox::LayoutFamiliarSlot>(this));
}

void HeroBox::HeroChanged(Hero& changed)
{
    // The event is shared by all boxes, and each picks out its own hero by address.
    if (&changed != hero)
        return;
    if (HasParent())
        UpdateHero(hero, controller->ActiveCampaign().Gold());
    else if (controller->Inited())
        UpdateLevelProgress(false); // the tutorial also hears of upgrades out of view
}

void HeroBox::SeatChanged(std::int32_t seatID)
{
    if (!hero || hero->Def().SeatID != seatID)
        return;
    // Closes the old hero's tooltip and panels first, so a seat that is now empty needs nothing
    // more.
    Hide();
    Hero* const seated = controller->GameInstance().HeroHandler().GetHeroInSeat(seatID);
    if (!seated)
        return;
    Init(controller, *seated, controller->ActiveCampaign().Gold()); // out of view too: a familiar may work for it
    // Init has just made the familiar slot accept drops again and set up the portrait; a box out
    // of view has to undo that.
    if (!HasParent())
        Hide();
}

// A box out of view is brought up to date when it comes back, or when its familiar or a key wants to buy.
void HeroBox::GoldChanged()
{
    if (HasParent() && !controller->GameInstance().IsHeadless())
        SetButtonStatesAndLevelUpText(controller->ActiveCampaign().Gold());
}

void HeroBox::NumberFormatChanged()
{
    // The amount is the same and just its notation changes, so the last known gold is enough.
    SetButtonStatesAndLevelUpText(lastGold);
}

void HeroBox::UpgradeUnlocked()
{
    // The layout waits until the box is in view and has a size, but the glow restarts in either
    // case.
    if (layoutWidth > 0 && HasParent())
        Layout(layoutWidth, layoutHeight);
    boxEffects->RestartUpgradeGlow();
}

void HeroBox::UpgradePurchased(ActiveCampaignData& campaign, UpgradeDef& upgrade)
{
    // Purchases for other heroes arrive here too and are told apart by the upgrade's hero id.
    if (!hero || upgrade.HeroID != hero->Def().ID)
        return;
    const Unbaked changing(*this);
    if (HasParent())
        UpdateHero(hero, campaign.Gold());
    // Unlike the refresh above, this also runs for a box out of view.
    if (forceMaxLevel || levelUpAmount == 0)
        HeroLevelAmountEvent(campaign, -1);
}

void HeroBox::HeroEnchanted(ActiveCampaignData&, Hero& enchanted)
{
    // An enchantment can alter the average item level, which the name label may be showing.
    if (&enchanted == hero)
        ShowNameOrItemLevel();
}

void HeroBox::OnLootEquipped(LootDef& item)
{
    // These events carry the item, so its owner's id is taken to reach the same check as
    // HeroLootGained.
    EquipmentChanged(item.HeroID);
}

void HeroBox::EquipmentChanged(std::int32_t heroID)
{
    if (hero && hero->Def().ID == heroID)
        ShowEquipment();
}

void HeroBox::ShowEquipment()
{
    const Unbaked changing(*this);
    // Has no check for a null hero: Init sets one before the call, and EquipmentChanged tests for
    // it.
    equipmentDisplay->Init(hero->Loot());
}

void HeroBox::FeatsChanged(std::int32_t heroID)
{
    if (!hero || hero->Def().ID != heroID)
        return;
    const Unbaked changing(*this);
    // Asks afresh whether any feat can be assigned, so unlocking, assigning and removing a feat
    // can share this one handler.
    magBanner->ShowFeatSlotAvailableIcon(UserData::Instance().FeatHandler().HeroHasAssignableFeat(heroID));
}

void HeroBox::FamiliarChanged()
{
    if (hero)
        hero->ClearLastHeroSpecializationId();
}

// --- Heroes that play in another party

void HeroBox::HeroInstanceChanged(Hero& changed)
{
    // A box out of view is skipped here; Init works out the banner again for the hero it is given.
    if (&changed != hero || !HasParent())
        return;
    UpdateHero(hero, controller->ActiveCampaign().Gold());
    UpdateMultiPartyBanner();
}

void HeroBox::UpdateMultiPartyBanner()
{
    const Unbaked changing(*this);
    // Also the way the banner goes away: once the hero is back in this party, the next call takes
    // it off.
    if (!GameSettings::Instance().MultiInstance || !IsInOtherParty()) {
        multiPartyBanner->RemoveFromParent();
        return;
    }
    multiPartyBanner->Init(*hero);
    addChild(multiPartyBanner);
}

void HeroBox::RecallHero()
{
    // The callback goes to UpdateMultiPartyBanner, which looks at the hero's party again instead
    // of assuming that the swap went through.
    if (IsInOtherParty() && engine::DialogManager::Instance().ActiveDialogCount() == 0) // a key that is held asks once
        controller->GameInstance().HeroHandler().SwapInHero(*hero, true, Bind<&HeroBox::UpdateMultiPartyBanner>(this));
}

// --- What the next upgrade does

void HeroBox::ShowTooltip()
{
    // With no upgrade left there is nothing to explain, so no listener is added either.
    if (NextUpgrades().empty())
        return;
    toolTip->Init(toolTipData, {.reduceSpacing = true});
    toolTip->SetGarnishes(true, true);
    toolTip->SetArrow(true, "ToolTip_AboveArrow");
    toolTip->SetBackground("BGThin");
    // Anchored to the level bar even when the pointer is over the upgrade button, so both show the
    // tooltip in the same place.
    toolTip->Show(*engine::DialogManager::Instance().TooltipLayer(), progressBarMouseArea->ScreenBounds(),
        ToolTipPosition::Above, 25);
    // Showing can repeat without a hide in between, by entering and then pressing the button.
    // Removing first keeps a single registration. Listening to the whole mouse closes the tooltip
    // even if the button is released elsewhere.
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&HeroBox::HideTooltip>(this));
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&HeroBox::HideTooltip>(this));
}

void HeroBox::HideTooltip()
{
    // Hide calls this whether or not a tooltip is open, so the removal must cope with a handler
    // that was not added.
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&HeroBox::HideTooltip>(this));
    toolTip->Hide();
}

}
