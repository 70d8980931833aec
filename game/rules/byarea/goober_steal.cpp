/*
 * Redirects activated drops to the escorts in the formation. ApplyEffects subscribes to the goober
 * manager, and from then on GooberActivated checks the current entry, collects the escorts'
 * positions and passes gold or quest items to the matching method. The counters persist between
 * drops, so the outcome for a drop depends on those before it.
 */
#include "game/rules/byarea/goober_steal.h"

#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/drops/goober_payload.h"

namespace game
{

namespace
{

void FlyTo(GooberData& drop, Vector2 thief)
{
    // The drop still flies, but with nothing in it. The caller must have checked that there is a
    // payload.
    drop.Payload->Amount = 0;
    drop.Text.clear();
    drop.GooberFlyLocation = {};
    drop.FlyX = static_cast<std::int32_t>(thief.x);
    drop.FlyY = static_cast<std::int32_t>(thief.y);
}

}

void GooberSteal::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    listen(to.GetGooberManager().OnGooberActivated, Bind<&GooberSteal::GooberActivated>(this));
}

void GooberSteal::RemoveEffects()
{
    listen.Clear();
}

void GooberSteal::GooberActivated(Goober& goober)
{
    const GooberStealAreaInfo* const now = CurrentChange();
    GooberData& drop = goober.Data();
    if (!now || !now->ByEscorts || !drop.Payload)
        return;
    std::vector<Vector2> escorts;
    for (const FormationSlot* const slot : controller->GetFormation().Slots())
        if (slot->HasHero() && slot->GetHero()->IsEscort())
            escorts.push_back(slot->SlotPosition());
    if (drop.Payload->Type == PayloadType::Gold && now->GoldSteal)
        TakeGold(drop, escorts);
    else if (drop.Payload->Type == PayloadType::QuestItem && now->QuestFractionNumer > 0 && !escorts.empty())
        TakeQuestItem(drop, escorts);
}

void GooberSteal::TakeGold(GooberData& drop, const std::vector<Vector2>& escorts)
{
    // Added up before FlyTo sets the amount to 0. With two escorts and three drops of 10, the
    // first two are taken and the third pays out 30. Without escorts each drop pays at once, at
    // least 1.
    takenGold += drop.Payload->Amount;
    if (goldDrops < escorts.size())
        return FlyTo(drop, escorts[goldDrops++]);
    drop.Payload->Amount = Quad::Max(1, takenGold);
    takenGold = 0;
    goldDrops = 0;
}

void GooberSteal::TakeQuestItem(GooberData& drop, const std::vector<Vector2>& escorts)
{
    const GooberStealAreaInfo& now = *CurrentChange();
    if (questDrops < now.QuestFractionNumer) {
        if (AreaLevel* const level = controller->GetArea().GetAreaLevel())
            level->DecrementLootSpawned();
        // The remainder keeps the index valid when there are fewer escorts than at the last theft.
        FlyTo(drop, escorts[questTaker % escorts.size()]);
        questTaker = (questTaker + 1) % escorts.size();
    }
    // Counts drops that are let through too: with 1 of 4, the first is taken, three pass, and the
    // count is 0 again.
    questDrops = (questDrops + 1) % now.QuestFractionDenom;
}

}
