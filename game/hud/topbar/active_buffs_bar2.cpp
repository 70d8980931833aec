/*
 * Keeps the boxes of the active buffs bar in columns, one for each key, and follows buffs, events,
 * the automation core and the area's conditions. Handlers add and remove boxes through AddBuffBox
 * and RemoveBuffBox, which end in Changed. That calls OnBuffBoxesUpdated, or only notes the change
 * while `quiet` is set, so that a batch is reported once. Every entry has an owner, and only that
 * owner can remove it by box or key. The columns are the record of what exists; Layout builds the
 * children from them and has to run before a change can be seen.
 */
#include "game/hud/topbar/active_buffs_bar2.h"

#include "base/scoped.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/hud/topbar/all_active_buffs_box.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_buff_handler.h"

namespace game
{

namespace
{

constexpr float boxSize = ActiveBuffBox::FixedSize;
// This is 66 percent of a box, so each box covers the lower 16.32 of the one above it.
constexpr float overlapping = 31.68f; // how much lower the next box of a column stands
constexpr std::int32_t firstMaskLayer = 3, secondMaskLayer = 4; // neighbours in a column differ

bool HasTag(const AreaLevel* area, Symbol tag)
{
    // No area counts as one without the tag; GameStarted relies on that.
    return area && area->GetAreaDef().HasTag(tag);
}

}

bool BuffBoxKeyOrder::operator()(const BuffBoxKey& a, const BuffBoxKey& b) const
{
    // Type decides first, then the text of the subtype, so columns stand in the same order
    // whatever was added first.
    return std::pair(a.Type, a.SubType.Text()) < std::pair(b.Type, b.SubType.Text());
}

ActiveBuffsBar2::ActiveBuffsBar2(OstvarsGameController& controller)
    : controller(controller),
      allBuffs(New<AllActiveBuffsBox>(controller))
{
    SetName("active buffs");
}

void ActiveBuffsBar2::Init()
{
    {
        // Holds back the reports of the single steps. The block ends before the call below, which
        // then reports everything once, even if nothing changed.
        const base::Scoped several(quiet, true);
        Listen(false);
        // Boxes that others have added stay.
        RemoveOwnBoxes();
        allBuffs->RemoveAllBuffs();
        // Offline the bar gets no boxes of its own and doesn't listen either.
        if (!controller.GameInstance().InOfflineMode())
            AddPartysBoxes();
    }
    OnBuffBoxesUpdated();
}

void ActiveBuffsBar2::AddPartysBoxes()
{
    QuellaneGameInstance& party = controller.GameInstance();
    // Elsewhere this box is there from the start, even without buffs. On a console AddBuff brings
    // it with the first buff, and BuffDeactivated takes it away with the last.
    if (!engine::IsConsole())
        AddAllBuffsBox();
    Listen(true);
    for (BuffDef* const buff : party.BuffHandler().ActiveBuffs())
        AddBuff(*buff);
    for (SpecialEventHandler* const event : controller.GetUserData().SpecialEvents().Events())
        if (event->Active && event->EffectsByOstvar().Count() > 0)
            AddEvent(*event);
    core = controller.GetUserData().TikkorHandler().GetTikkorCoreDataByInstance(party.GameInstanceId());
    ShowCore();
}

void ActiveBuffsBar2::Listen(bool to)
{
    // A repeated call with the same value does nothing, so no handler is subscribed twice.
    if (std::exchange(listens, to) == to)
        return;
    UserEventDispatcher& user = controller.GetUserData().EventDispatcher();
    ActiveCampaignEventDispatcher& party = controller.GameInstance().Events();
    // One list serves both directions, so what is added is also removed. The cast gives both
    // branches the same type.
    const auto change = [to](auto& event, auto listener) { to ? event.Add(listener) : void(event.Remove(listener)); };
    change(user.BuffActivated, Bind<&ActiveBuffsBar2::BuffActivated>(this));
    change(user.BuffDeactivated, Bind<&ActiveBuffsBar2::BuffDeactivated>(this));
    change(user.TikkorCoreSwapped, Bind<&ActiveBuffsBar2::CoreSwapped>(this));
    change(user.TikkorCoreRecalculated, Bind<&ActiveBuffsBar2::CoreRecalculated>(this));
    change(party.EventEffectsAdded, Bind<&ActiveBuffsBar2::EventEffectsAdded>(this));
    change(party.EventEffectsRemoved, Bind<&ActiveBuffsBar2::EventEffectsRemoved>(this));
    change(party.GameStarted, Bind<&ActiveBuffsBar2::GameStarted>(this));
    change(party.AreaChanged, Bind<&ActiveBuffsBar2::AreaChanged>(this));
}

// --- Boxes

void ActiveBuffsBar2::Changed()
{
    // ShowAreaConditions reads this flag after its batch; Init reports in either case.
    if (quiet)
        changedQuietly = true;
    else
        OnBuffBoxesUpdated();
}

ActiveBuffBox& ActiveBuffsBar2::AddBuffBox(BuffBoxKey key, Callback<void(ActiveBuffBox&)> init, base::Object* owner)
{
    const auto box = New<ActiveBuffBox>(controller);
    box->Key = key;
    std::vector<Entry>& column = columns[key];
    // The newest box comes first, which puts it at the top of its column and makes it the one that
    // FindBuffBox returns.
    column.insert(column.begin(), {box, owner ? owner : this});
    init(*box);
    Changed();
    return *box;
}

void ActiveBuffsBar2::RemoveBuffBox(ActiveBuffBox* box, base::Object* owner)
{
    const auto column = box ? columns.find(box->Key) : columns.end();
    if (column == columns.end())
        return;
    const auto entry = std::ranges::find(column->second, box, [](const Entry& one) { return one.Box.Get(); });
    // A box can be removed only by the owner it was added with; without an argument that is the
    // bar itself.
    if (entry == column->second.end() || entry->Owner != (owner ? owner : this))
        return;
    column->second.erase(entry);
    TakeOut(*box);
    Changed();
}

void ActiveBuffsBar2::TakeOut(ActiveBuffBox& box)
{
    box.OnMouseExit();
    box.RemoveFromParent();
    // The box of all buffs is a single object that goes in and out of the columns, so it must keep
    // its contents.
    if (&box != allBuffs)
        box.Clear();
}

void ActiveBuffsBar2::RemoveBuffBox(BuffBoxKey key, base::Object* owner)
{
    // Looks only at the front of the column, the box that was added last.
    RemoveBuffBox(FindBuffBox(key), owner);
}

void ActiveBuffsBar2::RemoveBuffBoxes(BuffBoxType type, base::Object* owner)
{
    // Walks a separate list, because each removal changes the columns.
    for (ActiveBuffBox* const box : GetAllBuffBoxes())
        if (box->Key.Type == type)
            RemoveBuffBox(box, owner);
}

// Includes boxes whose owners are gone.
void ActiveBuffsBar2::RemoveOwnBoxes()
{
    const auto isOurs = [this](const Entry& entry) { return entry.Owner == this || !entry.Owner; };
    for (auto& [key, column] : columns) {
        // The entries leave the column first and are taken out by way of the copy, so handlers
        // that run in Clear no longer find them there.
        const std::vector<Entry> before = column;
        std::erase_if(column, isOurs);
        for (const Entry& entry : before)
            if (isOurs(entry))
                TakeOut(*entry.Box);
    }
}

std::vector<ActiveBuffBox*> ActiveBuffsBar2::GetAllBuffBoxes() const
{
    std::vector<ActiveBuffBox*> all;
    for (const auto& [key, column] : columns)
        for (const Entry& entry : column)
            all.push_back(entry.Box);
    return all;
}

ActiveBuffBox* ActiveBuffsBar2::FindBuffBox(BuffBoxKey key) const
{
    const auto column = columns.find(key);
    // A key stays behind with an empty column when its last box goes, so both cases mean that
    // there is none.
    return column == columns.end() || column->second.empty() ? nullptr : column->second.front().Box.Get();
}

Vector2 ActiveBuffsBar2::GetBuffTargetPosition(BuffBoxKey key) const
{
    const auto column = columns.find(key);
    if (column == columns.end() || column->second.empty())
        return LocalToGlobal({24 - 50 * float(columns.size()), 24});
    // The last entry is the oldest box, the lowest of the column.
    const Rect box = column->second.back().Box->ScreenBounds();
    return box.Position() + Vector2{box.width, box.height} / 2;
}

// --- Buffs of the party

void ActiveBuffsBar2::BuffActivated(QuellaneGameInstance& party, BuffDef& buff)
{
    // Buffs without a duration get no box here, and those of other parties are ignored.
    if (buff.Duration > 0 && &party == &controller.GameInstance())
        AddBuff(buff);
}

void ActiveBuffsBar2::AddAllBuffsBox()
{
    // Makes the column if it is missing. The check below allows calling this for each buff without
    // adding the box again.
    std::vector<Entry>& column = columns[allBuffs->Key];
    if (!column.empty())
        return;
    column.push_back({allBuffs, this});
    Changed();
}

void ActiveBuffsBar2::AddBuff(BuffDef& buff)
{
    if (!buff.ShowOnActiveBuffDisplay)
        return;
    const auto addBox = [this, &buff](BuffBoxKey key) -> ActiveBuffBox& {
        ActiveBuffBox& box = AddBuffBox(key);
        box.Init(buff);
        return box;
    };
    // Empowered buffs share one column under a fixed key and stay out of the box of all buffs.
    if (buff.IsEmpoweredBuff())
        return void(addBox({BuffBoxType::Buff, "empowered"_sym}));
    allBuffs->AddBuff(buff);
    // Elsewhere the buff is shown only inside the box of all buffs and needs none of its own.
    if (!engine::IsConsole())
        return;
    AddAllBuffsBox();
    addBox(buff.GetBuffBoxKey()).HideInTopBuffsBar = true; // the console's list of buffs shows it
    // AddBuffBox reported the new box before it was marked as hidden, so this second report lets a
    // layout leave it out.
    Changed();
}

void ActiveBuffsBar2::BuffDeactivated(QuellaneGameInstance& party, BuffDef& buff)
{
    if (&party != &controller.GameInstance())
        return;
    if (allBuffs->TryRemoveBuff(buff) && engine::IsConsole() && allBuffs->BuffCount() == 0)
        RemoveBuffBox(allBuffs);
    // Compares the buff itself and not the key, since several buffs can stand in one column.
    for (ActiveBuffBox* const box : GetAllBuffBoxes())
        if (box != allBuffs && box->GetBuffDef() == &buff)
            RemoveBuffBox(box);
}

// --- Events

void ActiveBuffsBar2::AddEvent(SpecialEventHandler& event)
{
    AddBuffBox(event.GetBuffBoxKey()).Init(event);
}

void ActiveBuffsBar2::EventEffectsAdded(ActiveCampaignData&, SpecialEventHandler& event)
{
    // The event may already have its box from AddPartysBoxes.
    if (!FindBuffBox(event.GetBuffBoxKey()))
        AddEvent(event);
}

void ActiveBuffsBar2::EventEffectsRemoved(ActiveCampaignData&, SpecialEventHandler& event)
{
    RemoveBuffBox(event.GetBuffBoxKey());
}

// --- The automation core

void ActiveBuffsBar2::CoreSwapped()
{
    TikkorCoreData* const now = controller.GetUserData().TikkorHandler().GetTikkorCoreDataByInstance(
        controller.GameInstance().GameInstanceId());
    // The event doesn't say whose core was swapped. If this party's is still the same, the box is
    // left alone.
    if (std::exchange(core, now) != now)
        ShowCore();
}

void ActiveBuffsBar2::CoreRecalculated(std::int32_t coreID)
{
    if (core && core->CoreID == coreID)
        ShowCore();
}

void ActiveBuffsBar2::ShowCore()
{
    // Builds the box anew each time. Without a core, or with one that has no active tasks, it just
    // goes away.
    RemoveBuffBoxes(BuffBoxType::TikkorAuto);
    if (core && !core->ActiveAutoTasks.empty())
        AddBuffBox(core->GetBuffBoxKey()).Init(*core);
}

// --- Conditions of the area

void ActiveBuffsBar2::GameStarted()
{
    // At the start there is no area before, so each tag of the current one counts as new.
    ShowAreaConditions(nullptr, controller.ActiveCampaign().CurrentArea());
}

void ActiveBuffsBar2::AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to)
{
    ShowAreaConditions(&from, &to);
}

void ActiveBuffsBar2::ShowAreaConditions(const AreaLevel* from, const AreaLevel* to)
{
    // May still be set from an earlier batch, such as that of Init, and would cause a report
    // without a change.
    changedQuietly = false;
    {
        const base::Scoped several(quiet, true);
        for (const auto& [tag, effectID] : EffectDef::AreaEffectIDsByAreaTypeTag())
            ShowAreaCondition(tag, effectID, HasTag(from, tag), HasTag(to, tag));
    }
    if (changedQuietly)
        OnBuffBoxesUpdated();
}

void ActiveBuffsBar2::ShowAreaCondition(Symbol tag, std::int32_t effectID, bool before, bool now)
{
    const EffectDef* const effect = OstvarsGameDataSet::Instance().GetEffectDefByID(effectID);
    const BuffBoxKey key{BuffBoxType::Area, tag};
    // Going from an area with tags a and b to one with b and c removes a, leaves the box of b as
    // it is and adds c. If b has no box yet, it gets one now.
    if (effect && now && !FindBuffBox(key))
        AddBuffBox(key).Init(
            effect->GraphicId, effect->Name, effect->GetEffectDescription(&controller, nullptr), {}, {}, {}, false);
    else if (before && !now)
        RemoveBuffBox(key);
}

// --- Layout

// Players who have never reset an adventure don't know of buffs yet.
void ActiveBuffsBar2::Layout()
{
    // Everything is placed anew, and the size is reset before the early return so that a hidden
    // bar takes no room.
    RemoveAllChildren();
    size = {};
    if (controller.HasNoResets())
        return;
    const float gap = engine::IsConsole() ? 10 : 4;
    float x = 0;
    for (const auto& [key, column] : columns) {
        float y = 0;
        std::int32_t layer = firstMaskLayer;
        for (const Entry& entry : column) {
            // A hidden box takes neither height nor a mask layer, so the visible ones still
            // alternate.
            if (entry.Box->HideInTopBuffsBar)
                continue;
            entry.Box->SetPosition({x, y});
            addChild(entry.Box);
            entry.Box->UpdateMaskLayer(layer);
            // Two visible boxes stand at 0 and 31.68, which makes the column 79.68 high.
            size.y = std::max(size.y, y + boxSize);
            layer = layer == firstMaskLayer ? secondMaskLayer : firstMaskLayer;
            y += overlapping;
        }
        // A column that is empty or has only hidden boxes leaves y at 0 and takes no width.
        if (y > 0)
            x += boxSize + gap;
    }
    // Takes off the gap after the last column: two columns with a gap of 4 are 104 - 4 = 100 wide.
    // Without columns this would be negative, hence the limit.
    size.x = std::max(x - gap, 0.f);
}

}
