/*
 * Marks a hero who belongs to another party and explains it in a tooltip. Init greys the icon
 * unless he stands in that party's formation, and prepares the text; hovering runs Init again
 * before the tooltip is shown. Clicks are only passed on to OnClick. The banner keeps a plain
 * pointer to the hero, who must outlive its use here.
 */
#include "game/hud/bottombar/multi_party_banner.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/party/instance_summary.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

MultiPartyBanner::MultiPartyBanner(MultiPartyBannerMode mode, engine::Drawable* hoverNode)
    : mode(mode),
      icon(engine::AddGraphic(
          *this, mode == MultiPartyBannerMode::Banner ? "Icon_Banner_MultiParty" : "Icon_Circle_MultiParty")),
      tooltip(New<ColoredGameToolTip>()),
      originalHeight(icon->Height())
{
    if (mode == MultiPartyBannerMode::Banner) {
        icon->SetNineRect({0.2f, 0.15f, 0.8f, 0.25f});
        icon->SetY(3);
    }
    icon->gotoAndStop(1);
    icon->Events().MouseClick.Add(Bind<&MultiPartyBanner::Clicked>(this));
    // Only hovering moves to the other node; clicks stay on the icon.
    engine::DrawableEventDispatcher& hover = (hoverNode ? hoverNode : icon.Get())->Events();
    hover.MouseEnter.Add(Bind<&MultiPartyBanner::MouseEntered>(this));
    hover.MouseExit.Add(Bind<&MultiPartyBanner::MouseLeft>(this));
}

void MultiPartyBanner::Init(Hero& to)
{
    hero = &to;
    const std::int32_t heroID = hero->Def().ID;
    // A party that isn't found counts as an empty formation, so the icon turns grey and the text
    // says he is not in it.
    const UserInstanceData* const party = UserData::Instance().GetInstanceData(hero->ActiveGameInstanceId);
    const std::vector<std::int32_t> formation
        = party ? party->GetInstanceSummary().Formation : std::vector<std::int32_t>();
    const bool inFormation = std::ranges::find(formation, heroID) != formation.end();
    icon->SetGreyscale(!inFormation);
    const std::string text
        = base::Concat(game::Text("hero_in_different_party"_sym, "$heroName is in a different Party"), "\n",
            game::Text("click_to_recall"_sym, "Click to find them and recall them for your current Party"), "\n",
            inFormation ? game::Text("hero_is_active_in_formation"_sym, "$heroName is active in the other formation")
                        : game::Text("hero_is_not_in_formation"_sym, "$heroName is not in the other formation"));
    tooltipData.Clear();
    // The name is put in after joining, since $heroName stands in more than one line.
    tooltipData.BuildFromDescription(engine::Utils::Replace(text, "$heroName", hero->Def().Name()));
    icon->SetSequence(0);
    icon->play();
}

void MultiPartyBanner::MouseEntered()
{
    // With a separate hover node, events can come while the banner is out of the tree or before
    // Init has given it a hero.
    if (!HasParent() || !hero)
        return;
    Init(*hero); // the hero may have moved since
    tooltip->Init(tooltipData, {.textAlignment = "center", .reduceSpacing = true});
    tooltip->Show(*engine::DialogManager::Instance().GetDialogLayer(), ScreenBounds(), ToolTipPosition::Above, 25);
    GrowTo(originalHeight + 4);
}

void MultiPartyBanner::MouseLeft()
{
    tooltip->Hide();
    GrowTo(originalHeight);
}

void MultiPartyBanner::GrowTo(float height)
{
    // Only the banner form grows; the round icon keeps its height. The tween starts from the
    // present height, so leaving early shrinks it without a jump.
    if (mode == MultiPartyBannerMode::Banner)
        iconGrow.Init(
            Bind<&Drawable::SetHeight>(icon.Get()), engine::SimpleTween::EaseLinear, icon->Height(), height, 0.1f);
}

}
