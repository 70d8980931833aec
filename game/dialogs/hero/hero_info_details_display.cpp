/*
 * Shows a hero's details on four tabs, with the contents of one tab at a time attached between the
 * background and the tab buttons. Each selection goes through SelectTab, which records the tab,
 * places the buttons and fills the contents anew, so a hidden tab need not be kept up to date.
 * Init keeps the chosen tab from hero to hero where it can. The mark on the feat tab is followed
 * from construction on, the other events only between AddListeners and RemoveListeners, which need
 * Init first.
 */
#include "game/dialogs/hero/hero_info_details_display.h"

#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/hero/formation_description_box.h"
#include "game/dialogs/hero/hero_feats_display.h"
#include "game/dialogs/hero/hero_info_upgrade_list.h"
#include "game/dialogs/widgets/scrolling_text_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_feat_handler.h"
#include "game/widgets/hover_tip.h"

namespace game
{

namespace
{

constexpr std::int32_t tabWidth = 75, tabHeight = 25, selectedTabHeight = 27;
constexpr float firstTab = 3, tabStep = 77;
// The contents are 416 - 2 * 5 = 406 high, the panel less its inset above and below.
constexpr float top = 24, height = 416, inset = 5, textInset = 12;
constexpr std::int32_t contentsWidth = 328, contentsHeight = 406;
constexpr std::int32_t selectedFrame = 3;
constexpr float markSize = 18;

}

// A disabled tab is the selected one.
class HeroInfoDetailsDisplay::Tab : public engine::DrawableButton
{
public:
    Tab(std::string_view iconName, std::string_view toolTipText, Ref<engine::Drawable> shown)
        : DrawableButton("UI_Tab"),
          contents(std::move(shown)),
          tip(*this)
    {
        MatchTextSize = false;
        // Selecting disables a tab, so the frame for disabled buttons serves as the look of the
        // selected one.
        DisabledFrame = selectedFrame;
        SetIcon(iconName, 2);
        SetDimensions(tabWidth, tabHeight);
        tip.HasArrow = true;
        tip.SetText(toolTipText);
    }
    void SetSelected(bool to)
    {
        SetEnabled(!to);
        // Follows SetEnabled so that the selected tab keeps its icon in colour although it is
        // disabled.
        Icon()->SetGreyscale(false);
        SetDimensions(tabWidth, to ? selectedTabHeight : tabHeight);
    }

    const Ref<engine::Drawable> contents;

private:
    HoverTip tip;
};

HeroInfoDetailsDisplay::HeroInfoDetailsDisplay()
    : background(engine::AddPanel(*this, "ContainerBox1", {0, top, FixedWidth, height})),
      biography(New<ScrollingTextBox>()),
      upgradeList(New<HeroInfoUpgradeList>()),
      formation(New<FormationDescriptionBox>()),
      feats(New<HeroFeatsDisplay>())
{
    // The upgrade list keeps this size for good; the other contents get theirs each time they are
    // shown.
    upgradeList->Layout(contentsWidth, contentsHeight);
    bioTab = AddTab("Icon_ValdrunBio", "bio"_sym, "Bio", biography);
    // Has to follow AddTab, which places all contents at the smaller inset; plain text gets 12
    // instead of 5.
    biography->SetPosition({textInset, top + textInset});
    upgradeTab = AddTab("Icon_ValdrunUpgrades", "upgrades"_sym, "Upgrades", upgradeList);
    formationTab = AddTab("Icon_ValdrunFormationBuffs", "formation_buffs"_sym, "Formation Buffs", formation);
    featTab = AddTab("Icon_ValdrunFeats", "feats"_sym, "Feats", feats);
    featMark = engine::AddIcon(*featTab, "Shop2Exclamation", {markSize, markSize}, {tabWidth - 4 - markSize, 3});
    // The mark lies on the tab, so it lets the mouse through to it.
    featMark->SetMouseEnabled(false);
    featMark->SetMouseChildren(false);
    selected = upgradeTab;
    // There is no hero yet, so the buttons are only placed; Init attaches and fills the first
    // contents.
    PlaceTabs();
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    // These two are not in listen and so stay active while the sheet is closed. That is why
    // FeatsChanged has to expect a null hero.
    events.HeroFeatAssigned.Add(Bind<&HeroInfoDetailsDisplay::FeatsChanged>(this));
    events.HeroFeatUnassigned.Add(Bind<&HeroInfoDetailsDisplay::FeatsChanged>(this));
}

Ref<HeroInfoDetailsDisplay::Tab> HeroInfoDetailsDisplay::AddTab(
    std::string_view icon, Symbol key, std::string_view name, Ref<engine::Drawable> contents)
{
    contents->SetPosition({inset, top + inset});
    const auto tab = New<Tab>(icon, game::Text(key, name), std::move(contents));
    tab->SetName(std::string(key.Text()));
    // The callback is stored in the tab itself, so a strong reference would make the tab keep
    // itself alive.
    tab->OnClick = Bind(this, [this, shown = Weak<Tab>(tab)] { SelectTab(*shown); });
    addChild(tab);
    tabs.push_back(tab);
    return tab;
}

void HeroInfoDetailsDisplay::PlaceTabs()
{
    float x = firstTab;
    for (const Ref<Tab>& tab : tabs) {
        tab->SetSelected(tab.Get() == selected);
        // The selected tab starts at 24 - 25 = -1 and ends at 26, two into the panel; the others
        // run from 0 to 25, one into it. The x positions are 3, 80, 157 and 234, and a hidden feat
        // tab leaves no gap because it is last.
        tab->SetPosition({x, top - float(tab.Get() == selected ? selectedTabHeight - 2 : tabHeight - 1)});
        x += tabStep;
    }
}

void HeroInfoDetailsDisplay::Init(Hero& to, OstvarsGameController& party)
{
    hero = &to;
    controller = &party;
    // Comes before the choice of tab: if this hero has no feat tab and it was selected, the
    // upgrades are shown instead.
    ShowFeatTab();
    SelectTab(selected->Visible() ? *selected : *upgradeTab);
}

void HeroInfoDetailsDisplay::AddListeners()
{
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    listen(account.HeroFeatSlotUnlocked, Bind<&HeroInfoDetailsDisplay::FeatsUnlocked>(this));
    listen(account.HeroFeatUnlocked, Bind<&HeroInfoDetailsDisplay::FeatsUnlocked>(this));
    listen(controller->GameInstance().Events().HeroUpgradeAdded, Bind<&HeroInfoDetailsDisplay::UpgradeAdded>(this));
}

void HeroInfoDetailsDisplay::RemoveListeners()
{
    listen.Clear();
    // A refresh that is still waiting must not run after the sheet has closed.
    refreshing.Stop();
    formation->Hide();
}

// Several may come at once, and before the hero has their level.
void HeroInfoDetailsDisplay::UpgradeAdded(ActiveCampaignData&, Hero& changed)
{
    if (&changed == hero)
        refreshing.Start(
            0, Bind<&HeroInfoDetailsDisplay::RefreshUpgrades>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void HeroInfoDetailsDisplay::RefreshUpgrades()
{
    // Asked again when the timer runs, as the tab may have changed since. Another tab needs
    // nothing, because selecting the upgrades fetches the list anew.
    if (selected == upgradeTab)
        upgradeList->Refresh();
}

void HeroInfoDetailsDisplay::FeatsUnlocked(std::int32_t heroID)
{
    if (hero->Def().ID != heroID)
        return;
    // The first slot or feat can make the tab appear while the sheet is open.
    ShowFeatTab();
    if (selected == featTab)
        feats->Refresh();
}

void HeroInfoDetailsDisplay::ShowFeatTab()
{
    const UserFeatHandler& handler = UserData::Instance().FeatHandler();
    const std::int32_t id = hero->Def().ID;
    // Both are needed: a slot without feats, or feats without a slot, leave the tab hidden.
    featTab->SetVisible(handler.HeroHasAnyFeatSlot(id) && handler.HeroHasAnyFeat(id));
    MarkFeatTab();
}

void HeroInfoDetailsDisplay::MarkFeatTab()
{
    featMark->SetVisible(UserData::Instance().FeatHandler().HeroHasAssignableFeat(hero->Def().ID));
}

void HeroInfoDetailsDisplay::FeatsChanged(std::int32_t heroID)
{
    if (hero && hero->Def().ID == heroID)
        MarkFeatTab();
}

void HeroInfoDetailsDisplay::SelectTab(Tab& tab)
{
    // Set first, since PlaceTabs and ShowContents both read it.
    selected = &tab;
    PlaceTabs();
    ShowContents();
}

void HeroInfoDetailsDisplay::ShowContents()
{
    formation->Hide();
    for (const Ref<Tab>& tab : tabs)
        if (tab.Get() != selected)
            tab->contents->RemoveFromParent();
    // One above the background keeps the contents below the tabs, whose edges overlap the panel.
    addChildAt(selected->contents, getChildIndex(background) + 1);
    if (!hero)
        return;
    // The text area is smaller by 2 * (12 - 5) = 14 each way, which gives 314 by 392.
    if (selected == bioTab)
        biography->Init(hero->Def().CharacterDetails.Backstory, contentsWidth - 2 * (textInset - inset),
            contentsHeight - 2 * (textInset - inset));
    else if (selected == upgradeTab)
        upgradeList->Init(hero->GetPurchasedUpgrades(controller->GameInstance()), *controller, *hero,
            HeroInfoUpgradeList::ScrollTo::Top);
    else if (selected == formationTab)
        formation->Init(*hero, *controller, contentsWidth, contentsHeight);
    else {
        feats->Layout(contentsWidth, contentsHeight);
        feats->Init(controller, hero->Def().ID);
    }
}

}
