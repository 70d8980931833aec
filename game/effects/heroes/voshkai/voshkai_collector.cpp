/*
 * Turns kills of monsters into broadcast stacks. A live kill is rolled against the chance and may
 * drop a goober that flies to the hero's slot; its stacks are sent when it is picked up, not when
 * it drops. Kills simulated offline skip both the roll and the drop and send the expected number
 * at once. Both ways end in Tell, which takes the trigger's name and the stacks for each piece
 * from the effect's data.
 */
#include "game/effects/heroes/voshkai/voshkai_collector.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

void VoshkaiCollector::AddEffect()
{
    listen(campaignEvents->MonsterKilled, Bind<&VoshkaiCollector::MonsterKilled>(this));
    listen(campaignEvents->OfflineSimulatedMonstersKilled, Bind<&VoshkaiCollector::KilledOffline>(this));
}

double VoshkaiCollector::Chance() const
{
    // The amount is a percentage: 25 gives a chance of 0.25.
    return static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100;
}

void VoshkaiCollector::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    if (engine::Utils::RandomFloat() > Chance())
        return;
    const Vector2 lantern = SafeRead::Vector2(Data(), "lantern_offset"_sym, {25, -75});
    controller->GetGooberManager().AddGenericGoober(SafeRead::Int(Data(), "goober_graphic_id"_sym, 21158),
        SafeRead::Int(Data(), "goober_graphic_id_large"_sym, 21158), {std::trunc(monster.X()), std::trunc(monster.Y())},
        Bind(this,
            [this, lantern] {
                // Looks the slot up when called, not when the goober drops, so a hero who has
                // changed places is still found. Without a slot it falls back to a default vector.
                return hero && hero->Slot() ? hero->Slot()->GetTargetLocationGlobal() + lantern : Vector2();
            }),
        Bind<&VoshkaiCollector::PickedUp>(this), [](GooberData& drop) {
            drop.FlyTime = 1;
            drop.InitWidth = drop.InitHeight = -1;
        });
}

void VoshkaiCollector::PickedUp()
{
    // A goober that arrives after the hero has left the formation brings nothing. Glow also relies
    // on this check, since it uses the slot unasked.
    if (!hero || !hero->Slot())
        return;
    if (!gameInstance->IsHeadless())
        Glow();
    Tell(1);
}

// Nothing is drawn by chance here: the number is the one to be expected.
void VoshkaiCollector::KilledOffline(ActiveCampaignData&, std::int32_t, std::int32_t kills)
{
    // The cast cuts off the fraction: a chance of 0.25 with 10 kills gives 2.5, told as 2.
    Tell(static_cast<std::int32_t>(Chance() * kills));
}

void VoshkaiCollector::Tell(std::int32_t collected) const
{
    campaignEvents->FireBroadcastStacks(
        SafeRead::GetSymbol(Data(), "broadcast_trigger_name"_sym, "voshkai_star_trigger"_sym),
        collected * SafeRead::Int(Data(), "broadcast_trigger_count"_sym, 1));
}

void VoshkaiCollector::Glow() const
{
    // Makes a tween step that scales the glow between two sizes, twice as much in height as in
    // width.
    const auto grow = [](float from, float to) {
        return [from, to](engine::Drawable& node, float t) {
            const float size = std::lerp(from, to, t);
            node.SetScaleX(0.75f * size);
            node.SetScaleY(1.5f * size);
        };
    };
    const auto glow = New<engine::DrawableAnimator>();
    glow->GetDrawable().SetTint({1, 0.8f, 0, 1});
    glow->AppendActionLoadGraphic("Shop2BubbleBack");
    glow->AppendActionSetPosition(hero->Slot()->SlotPosition() - Vector2{0, 50});
    glow->AppendActionSetParent(&controller->GameScreen().CharacterLayer());
    glow->AppendActionTween(Bind(glow, grow(0, 1)), 0.1f);
    glow->AppendActionTween(Bind(glow, grow(1, 0)), 0.5f);
    glow->StartAnimation();
}

}
