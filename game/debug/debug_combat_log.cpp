/*
 * Writes a line for each monster that one campaign reports as killed. Init subscribes to that
 * campaign and Hide unsubscribes, so Init has to come first and the campaign must live until Hide.
 * The text box is not cleared by either, and a later Init goes on below the old entries.
 */
#include "game/debug/debug_combat_log.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/widgets/scrolling_text_box.h"
#include "game/effects/keys/simple_effect_source.h"

namespace game
{

using engine::Utils::FormatBigNumber;

namespace
{

constexpr std::int32_t side = 400, margin = 5;

// Tries the most exact answer first: the hero named in the blow, then a source that is itself a
// hero, then a named effect. What matches none of these is put down to a click.
std::string KillerOf(const LastHitInfo& blow)
{
    if (const Hero* const hero = blow.Hero ? blow.Hero : OstvarsObjects::GetThisAs<Hero>(blow.Source.Get()))
        return hero->Def().Name();
    if (const auto* const source = OstvarsObjects::GetThisAs<SimpleEffectSource>(blow.Source.Get()))
        return source->Name();
    return "click damage";
}

}

DebugCombatLog::DebugCombatLog() : log(New<ScrollingTextBox>())
{
    const Ref<engine::Drawable> background = engine::AddPanel(*this, "circle_32", {0, 0, side, side});
    background->SetNineRect(CenterNineRect);
    background->SetTint(Color::Black);
    background->SetAlpha(0.7f);
    log->Init("", side - 2 * margin, side - 2 * margin);
    log->SetPosition({margin, margin});
    addChild(log);
    // At y 410, just below the panel, which is 400 high.
    engine::AddButton(*this, "Button_Green", "Hide", {}, {side - 80, side + 10})->OnClick
        = Bind<&DebugCombatLog::Hide>(this);
}

void DebugCombatLog::Init(ActiveCampaignData& to)
{
    campaign = &to;
    campaign->EventDispatcher().MonsterKilledPreDeactivate.Add(Bind<&DebugCombatLog::MonsterKilled>(this));
}

void DebugCombatLog::Hide()
{
    // Members are still used after this, so the owner's reference has to outlast the call.
    RemoveFromParent();
    campaign->EventDispatcher().MonsterKilledPreDeactivate.Remove(Bind<&DebugCombatLog::MonsterKilled>(this));
}

void DebugCombatLog::AddLogEntry(std::string_view entry)
{
    log->AddLine(entry);
}

void DebugCombatLog::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    // A blow that carries no damage value is logged as 0.
    AddLogEntry(base::Concat(monster.Def().Name, " (", FormatBigNumber(monster.MaxHealth()), "HP) killed by ",
        KillerOf(blow), " (", FormatBigNumber(blow.Damage.value_or(0)), "DMG)"));
}

}
