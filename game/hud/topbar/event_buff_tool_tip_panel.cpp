/*
 * Fills a tooltip for one special event: its name, a hint, a row for each hero with the effects on
 * that hero, and how long the buff lasts. Init sets the texts and makes the rows before it calls
 * Layout, which stacks them by their final heights. DescribeEffects is static and works without a
 * panel.
 */
#include "game/hud/topbar/event_buff_tool_tip_panel.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/game_text.h"
#include "game/hud/topbar/season_buff_item.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_buff_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 320;
constexpr float gap = 8, pictureSize = 38;
const Color ground = Color::FromHex(0x242424);

}

EventBuffToolTipPanel::EventBuffToolTipPanel()
    : title(engine::AddLabel(*this, "", "Zhavarr16", {.width = width, .align = "center"})),
      hint(engine::AddLabel(*this, "", "Verdana10", {.width = width, .align = "center"})),
      duration(engine::AddLabel(*this, "", "Zhavarr12", {.width = width, .align = "center"}))
{
}

float EventBuffToolTipPanel::Width() const
{
    return width;
}

void EventBuffToolTipPanel::Init(SpecialEventHandler& event, OstvarsGameController& controller)
{
    // An event without buff info goes by the general name, which the hint below then uses too.
    const std::string name = event.BuffInfo ? event.BuffInfo->Title : game::Text("weekend_promo"_sym, "Weekend Promo");
    engine::ChangeText(*title, name);
    engine::ChangeText(*hint,
        game::Text("see_top_notification"_sym, "See the notification at the top for more details about the $name.",
            {{"$name", name}}));
    // The buff is null if the event has no info or the handler finds no active one; the duration
    // is then left empty. A missing ID is looked up as 0.
    const BuffDef* const buff = event.BuffInfo
        ? controller.GameInstance().BuffHandler().GetActiveBuff(event.BuffInfo->BuffID.value_or(0))
        : nullptr;
    engine::ChangeText(*duration,
        buff ? base::Concat(
                   game::Text("CONSOLEBUFFITEM_DURATION_TEXT"_sym, "Duration:"), " ", buff->GetLastsUntilString(true))
             : "");
    MakeItems(event, controller);
    Layout();
}

// Puts each effect on a line of its own. The effects are found by the hero's ID, and a hero
// without an entry gives an empty string.
std::string EventBuffToolTipPanel::DescribeEffects(
    const SpecialEventHandler& event, const HeroDef& hero, OstvarsGameController& controller)
{
    std::string effects;
    if (const auto* const all = event.EffectsByOstvar().Find(hero.ID))
        for (const std::string& effect : *all) {
            EffectDescription text(&controller, controller.GetUserData().HeroHandler().GetHeroByID(hero.ID));
            text.InitFromEffectString(effect);
            effects += (effects.empty() ? "" : "\n") + text.GetDescription();
        }
    return effects;
}

void EventBuffToolTipPanel::MakeItems(const SpecialEventHandler& event, OstvarsGameController& controller)
{
    // The old rows leave the display before their references are dropped, so that none is left
    // beside the new ones.
    for (SeasonBuffItem* const item : items)
        item->RemoveFromParent();
    items.clear();
    for (const HeroDef* const hero : event.Heroes()) {
        const auto item = New<SeasonBuffItem>(pictureSize);
        item->Init(hero->PortraitGraphic, DescribeEffects(event, *hero, controller), "Verdana10", ground);
        addChild(item);
        items.push_back(item);
    }
}

// Walks down the panel, each part starting a gap below the one before. A row's height is read only
// after its own Layout has wrapped it to the width.
void EventBuffToolTipPanel::Layout()
{
    hint->SetY(title->TextHeight() + gap);
    float y = hint->Y() + hint->TextHeight() + gap;
    for (SeasonBuffItem* const item : items) {
        item->Layout(width);
        item->SetPosition({0, y});
        y += item->Height() + gap;
    }
    duration->SetY(y);
    // Height() reports this: 12 below the top of the duration line.
    height = y + 12;
}

}
