/*
 * Sums up a hero in a panel: name and kind on top, the two attacks below, and under them as many
 * upgrade tips as fit. Init fills the panel and subscribes to the campaign's events; levelling and
 * purchases rebuild the tips, while changes of area may fade the panel out and remove it. The flag
 * showing pairs FadeIn with FadeOut, so the attack boxes get and lose their listeners once for
 * each showing. Tips are made by ShowTips and have no place until PlaceTips has run.
 */
#include "game/hud/notices/hero_summary_popup.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/hero/hero_info_damage_box_item.h"
#include "game/game_text.h"
#include "game/hud/notices/upgrade_tip.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_options.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr Rect topNine{0.4f, 0.5f, 0.6f, 0.55f};
constexpr float topHeight = 80, margin = 15, attackHeight = 130, tipGap = 6, leastTipHeight = 36, fadeTime = 0.4f;

}

HeroSummaryPopup::HeroSummaryPopup(UIController& ui)
    : ui(ui),
      backgroundTop(engine::AddPanel(*this, "ThickBorderBlueTop")),
      backgroundBottom(engine::AddPanel(*this, "ThickBorderBlue_Bottom")),
      name(engine::AddLabel(*this, "", "Zhavarr26", {.align = "center", .color = Color::White})),
      kind(engine::AddLabel(*this, "", "Zhavarr22", {.align = "center", .color = Color::White})),
      baseAttack(New<HeroInfoDamageBoxItem>()),
      ultimateAttack(New<HeroInfoDamageBoxItem>())
{
    backgroundTop->SetNineRect(topNine);
    addChild(baseAttack);
    addChild(ultimateAttack);
    leftGarnish = engine::AddGraphic(*this, "BorderFlair_2");
    rightGarnish = engine::AddGraphic(*this, "BorderFlair_2");
    rightGarnish->SetScaleX(-1);
    SetMouseEnabled(false);
    SetMouseChildren(false);
    SetAlpha(0);
}

bool HeroSummaryPopup::HasContents() const
{
    // Also false once the hero is gone, since the reference is weak.
    return hero && !hero->IsEscort();
}

void HeroSummaryPopup::Init(Hero* shown)
{
    hero = shown;
    if (!HasContents())
        return;
    OstvarsGameController& controller = *ui.GameController();
    const CharacterSheetDetails& details = hero->Def().CharacterDetails;
    engine::ChangeText(*name, hero->Def().Name());
    kind->SetText(base::Concat(details.Gender, ' ', details.Race, ' ', details.Class, '\n', details.Alignment),
        "Zhavarr22", "center");
    baseAttack->Init(controller, *hero, hero->BaseAttack(), game::Text("base"_sym, "Base"));
    ultimateAttack->Init(controller, *hero, hero->UltimateAttack(), game::Text("ULTIMATE_TEXT"_sym, "Ultimate"));
    ShowTips();
    // Init runs again for each hero; without this, every event would arrive once more for each
    // earlier call.
    listen.Clear();
    ActiveCampaignEventDispatcher& events = controller.GameInstance().Events();
    listen(events.HeroLeveled, Bind<&HeroSummaryPopup::RefreshTips>(this));
    listen(events.UpgradePurchased, Bind<&HeroSummaryPopup::RefreshTips>(this));
    listen(events.AreaChanged, Bind<&HeroSummaryPopup::AreaChanged>(this));
    listen(events.AreaCompleted, Bind<&HeroSummaryPopup::AreaCompleted>(this));
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

// Builds all tips anew. The hero must exist, which both callers make sure of with HasContents.
void HeroSummaryPopup::ShowTips()
{
    for (Drawable* const tip : std::exchange(tips, {}))
        tip->RemoveFromParent();
    nextTip = 0;
    for (const UpgradeTip::Choice& choice : UpgradeTip::ChoicesOf(*hero, ui.GameController()->GameInstance())) {
        const Ref<UpgradeTip>& tip = tips.emplace_back(New<UpgradeTip>());
        tip->Init(*choice.Upgrade, hero, choice.Specialization, choice.DependsOnPreviousSection);
        addChild(tip);
        if (choice.Upgrade->IsPurchased)
            nextTip = tips.size();
    }
}

// Keys level the hero while the pointer rests on it.
void HeroSummaryPopup::RefreshTips()
{
    // The subscriptions outlive FadeOut, so events also come while the popup is hidden.
    if (!showing || !HasContents())
        return;
    ShowTips();
    PlaceTips();
}

// --- Layout

void HeroSummaryPopup::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    backgroundTop->SetWidth(size.x);
    backgroundTop->SetHeight(topHeight);
    backgroundBottom->SetPosition({0, topHeight});
    backgroundBottom->SetWidth(size.x);
    backgroundBottom->SetHeight(size.y - topHeight);
    name->SetTextAreaWidth(size.x);
    name->SetPosition({0, 3});
    kind->SetTextAreaWidth(size.x - 8);
    kind->SetPosition({4, name->Y() + 28});
    // Two lines have to stay within the top panel: the text starts at 31 and may be 40 high, which
    // ends at 71 of 80.
    kind->ScaleTextToFit({}, 40, engine::Utils::GetFontList("Zhavarr22", "Zhavarr12"));

    // The 30 are the margins on both sides. A width of 400 gives 185 each: the base attack from 15
    // to 200, the ultimate from 200 to 385.
    const std::int32_t attackWidth = (width - 30) / 2;
    baseAttack->Layout(attackWidth, std::int32_t(attackHeight));
    baseAttack->SetPosition({margin, topHeight + 6});
    ultimateAttack->Layout(attackWidth, std::int32_t(attackHeight));
    ultimateAttack->SetPosition({margin + float(attackWidth), baseAttack->Y()});
    PlaceTips();
    leftGarnish->SetPosition({-9, size.y - 33});
    rightGarnish->SetPosition({size.x + 7, size.y - 33});
}

// Divides the space under the attacks among the tips in view and hides the others. It reads the
// position of baseAttack, so Layout must have set that before.
void HeroSummaryPopup::PlaceTips()
{
    float y = baseAttack->Y() + attackHeight + tipGap;
    const float room = size.y - margin - y;
    // A hero with many abilities has more than can be read here.
    const auto fitting = std::size_t(std::max((room + tipGap) / (leastTipHeight + tipGap), 1.f));
    const std::size_t shown = std::min(fitting, tips.size());
    const std::size_t first = engine::Utils::FirstInView(nextTip, shown, tips.size());
    for (std::size_t i = 0; i < tips.size(); ++i) {
        UpgradeTip* const tip = tips[i];
        tip->SetVisible(i >= first && i < first + shown);
        if (!tip->Visible())
            continue;
        // With no tips shown is 0, but then the loop doesn't run and nothing is divided by it.
        tip->Layout(std::int32_t(size.x - 2 * margin), std::int32_t((room + tipGap) / float(shown) - tipGap));
        tip->SetPosition({margin, y});
        y += float(tip->GetHeight()) + tipGap;
    }
}

std::int32_t HeroSummaryPopup::GetHeight() const
{
    return std::int32_t(size.y);
}

// --- Coming and going

void HeroSummaryPopup::FadeIn()
{
    if (std::exchange(showing, true) || !HasContents())
        return;
    FadeTo(1, {});
    baseAttack->AddListeners();
    ultimateAttack->AddListeners();
}

void HeroSummaryPopup::FadeOut(Callback<void()> done)
{
    // A popup that isn't showing drops the callback, so an area event does nothing to one that is
    // already fading out.
    if (!std::exchange(showing, false))
        return;
    FadeTo(0, std::move(done));
    baseAttack->RemoveListeners();
    ultimateAttack->RemoveListeners();
}

void HeroSummaryPopup::FadeTo(float alpha, Callback<void()> done)
{
    fade.Init(Bind<&Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), alpha, fadeTime);
    fade.OnFinish = std::move(done);
}

void HeroSummaryPopup::AreaChanged()
{
    if (!IsOfBar)
        FadeOut(Bind<&Drawable::RemoveFromParent>(this));
}

void HeroSummaryPopup::AreaCompleted()
{
    // Without auto progress a completed area leaves the popup up; it then goes with AreaChanged.
    if (UserOptions::Instance().ShouldAutoProgress(&ui.GameController()->GameInstance()))
        AreaChanged();
}

}
