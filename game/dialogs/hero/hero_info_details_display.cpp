#include "game/dialogs/hero/hero_info_details_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_info_upgrade_list.h"
#include "game/dialogs/widgets/scrolling_text_box.h"
#include "game/game_text.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

namespace
{

constexpr std::int32_t tabWidth = 75, tabHeight = 25, selectedTabHeight = 27;
constexpr float firstTab = 3, tabStep = 77;
constexpr float top = 24, height = 416, inset = 5;
constexpr std::int32_t contentsWidth = 328, contentsHeight = 406;
constexpr std::int32_t selectedFrame = 3;

}

// A disabled tab is the selected one.
class HeroInfoDetailsDisplay::Tab : public engine::DrawableButton
{
public:
    Tab(std::string_view iconName, std::string_view toolTipText, Ref<engine::Drawable> shown)
        : DrawableButton("UI_Tab"),
          contents(std::move(shown)),
          text(toolTipText)
    {
        MatchTextSize = false;
        DisabledFrame = selectedFrame;
        SetIcon(iconName, 2);
        SetDimensions(tabWidth, tabHeight);
        Background().Events().MouseEnter.Add(Bind<&Tab::ShowToolTip>(this));
        Background().Events().MouseExit.Add(Bind<&Tab::HideToolTip>(this));
    }
    void SetSelected(bool to)
    {
        SetEnabled(!to);
        SetDimensions(tabWidth, to ? selectedTabHeight : tabHeight);
    }

    const Ref<engine::Drawable> contents;

private:
    void ShowToolTip()
    {
        toolTip.Clear();
        toolTip.BuildFromDescription(text);
        GameDialogs::Instance().InitShowColoredToolTip(toolTip, ScreenBounds(), ToolTipPosition::Above);
    }
    void HideToolTip() { GameDialogs::Instance().HideColoredToolTip(toolTip); }

    std::string text;
    ToolTipData toolTip;
};

HeroInfoDetailsDisplay::HeroInfoDetailsDisplay()
    : background(engine::AddPanel(*this, "ContainerBox1", {0, top, FixedWidth, height})),
      biography(New<ScrollingTextBox>()),
      upgradeList(New<HeroInfoUpgradeList>())
{
    upgradeList->Layout(contentsWidth, contentsHeight);
    bioTab = AddTab("Icon_ValdrunBio", "bio"_sym, "Bio", biography);
    upgradeTab = AddTab("Icon_ValdrunUpgrades", "upgrades"_sym, "Upgrades", upgradeList);
    selected = upgradeTab;
    PlaceTabs();
}

Ref<HeroInfoDetailsDisplay::Tab> HeroInfoDetailsDisplay::AddTab(
    std::string_view icon, Symbol key, std::string_view name, Ref<engine::Drawable> contents)
{
    contents->SetPosition({inset, top + inset});
    const auto tab = New<Tab>(icon, game::Text(key, name), std::move(contents));
    tab->SetName(std::string(key.Text()));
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
        tab->SetPosition({x, top - float(tab.Get() == selected ? selectedTabHeight - 2 : tabHeight - 1)});
        x += tabStep;
    }
}

void HeroInfoDetailsDisplay::Init(Hero& to, OstvarsGameController& party)
{
    hero = &to;
    controller = &party;
    ShowContents();
}

void HeroInfoDetailsDisplay::SelectTab(Tab& tab)
{
    selected = &tab;
    PlaceTabs();
    ShowContents();
}

void HeroInfoDetailsDisplay::ShowContents()
{
    for (const Ref<Tab>& tab : tabs)
        if (tab.Get() != selected)
            tab->contents->RemoveFromParent();
    addChildAt(selected->contents, getChildIndex(background) + 1);
    if (!hero)
        return;
    if (selected == bioTab)
        biography->Init(hero->Def().CharacterDetails.Backstory, contentsWidth - inset, contentsHeight - 2 * inset);
    else if (selected == upgradeTab)
        upgradeList->Init(hero->GetPurchasedUpgrades(controller->GameInstance()), *controller, *hero,
            HeroInfoUpgradeList::ScrollTo::Top);
}

}
