/*
 * Draws a formation as a group of dots, one for each slot, and marks those that the rules take
 * away or fix. Init measures the slots, places a dot for each, and then sets the marks; a later
 * mark replaces an earlier one, so forced heroes win over locks and locks over escorts.
 */
#include "game/dialogs/campaign_select/campaign_formation_box.h"

#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/rules/game_rules.h"

namespace game
{

namespace
{

constexpr float dotSize = 20, usualWidth = 70;

}

void CampaignFormationBox::Init(GameRules& rules, float width)
{
    RemoveAllChildren();
    const auto& slots = rules.Formation->Slots;
    // Only the distances are scaled, to 8/7 for a width of 80. The dots keep their size.
    const float scale = width / usualWidth;
    Vector2 corner, end;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const Vector2 place = slots[i]->Location * scale;
        // The first slot starts both bounds; otherwise the origin would count as a slot.
        corner = i ? Vector2{std::min(corner.x, place.x), std::min(corner.y, place.y)} : place;
        end = i ? Vector2{std::max(end.x, place.x), std::max(end.y, place.y)} : place;
    }
    // The places are the corners of dots, so one dot is added: places from 10 to 60 give 50 + 20 =
    // 70.
    size = slots.empty() ? Vector2() : end - corner + Vector2{dotSize, dotSize};
    for (std::size_t i = 0; i < slots.size(); ++i) {
        if (i == dots.size())
            dots.push_back(New<engine::Drawable>("UI_FormationDotNew"));
        // Dots are used again, so the marks of the last formation have to go.
        dots[i]->gotoAndStop(std::int32_t(Mark::Free));
        dots[i]->SetPosition(slots[i]->Location * scale - corner);
        addChild(dots[i]);
    }

    const Mark taken = rules.UnknownFormationChanges ? Mark::Unknown : Mark::Blocked;
    for (const Ref<EscortInfo>& info : rules.Escorts->GetAll())
        for (const SlotEscort& escort : info->Escorts)
            SetMark(escort.SlotID, taken);
    if (const LockedSlotInfo* const locked = rules.LockedSlots->GetChangeAtArea(1); locked && locked->Locked)
        for (const std::int32_t slot : locked->LockedSlots)
            SetMark(slot, Mark::Blocked);
    if (rules.ForceUseHeroesInfo)
        for (const Ref<ForcedSlots>& forced : rules.ForceUseHeroesInfo->GetAll())
            for (const auto& [hero, slot] : forced->Forced)
                SetMark(slot, rules.UnknownFormationChanges ? Mark::Unknown : Mark::Forced);
}

void CampaignFormationBox::SetMark(std::int32_t slot, Mark mark)
{
    // Slots outside the list are ignored. One that only a larger, earlier formation had changes a
    // dot that isn't a child now.
    if (slot >= 0 && std::size_t(slot) < dots.size())
        dots[std::size_t(slot)]->gotoAndStop(std::int32_t(mark));
}

}
