/*
 * Shows graphics over or under a monster for the effects that act on it. Overlays are borrowed
 * from pools and counted by name in overlays, so that several effects can share one.
 * effectOverlays remembers which key shows which overlay, and ShowEffectOverlay keeps the two in
 * step. Most keys are shown when added and hidden when removed; those that depend on the distance
 * to the formation are switched by UpdateEffectsByDistance, which also tags the monster.
 */
#include "base/text.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/hud/monster_health_bar.h"

namespace game
{

namespace
{

constexpr std::string_view slowGraphic = "Effect_ShardRevealBlue";

// One for each graphic, so that an overlay that is lent again has mostly loaded its graphic already.
struct OverlayPools : base::Object, base::Singleton<OverlayPools> {
    Dictionary<std::int32_t, Ref<engine::ObjectPool<Overlay>>> byGraphic;

    static engine::ObjectPool<Overlay>& Of(const OverlayDef& def)
    {
        Ref<engine::ObjectPool<Overlay>>& pool = Instance().byGraphic[def.GraphicID];
        if (!pool)
            pool = New<engine::ObjectPool<Overlay>>();
        return *pool;
    }
};

// Whether these keys act depends on where the monster is, so they aren't shown when added but wait
// for UpdateEffectsByDistance.
bool FollowsDistance(const EffectKey& key)
{
    return key.Key() == "increase_monster_damage_percent_to_party"_sym
        || key.Key() == "increase_incoming_monster_damage_within_range"_sym;
}

bool HasOverlay(const EffectKey& key)
{
    return key.Data().Has("active_graphic_id"_sym) || key.Data().Has("overlay"_sym);
}

}

Overlay* Monster::GetOverlay(const OverlayDef& overlayDef, bool createIfMissing)
{
    const std::string name = overlayDef.Name();
    if (const Ref<Overlay>* known = overlays.Find(name))
        return *known;
    if (!createIfMissing)
        return nullptr;
    const Ref<Overlay> overlay = OverlayPools::Of(overlayDef).GetNextObject();
    // A borrowed overlay may still carry the state of the monster that had it before, so it is
    // cleared before it is set up.
    overlay->Clear();
    overlay->RemoveCallback = Bind<&Monster::OverlayDone>(this);
    overlay->Def = overlayDef;
    overlay->UpdateGraphic();
    overlays[name] = overlay;
    return overlay;
}

// Each call adds one to the overlay's count and needs its own RemoveOverlay: after two calls, one
// removal leaves the overlay in place. It is attached to the monster just the first time.
Overlay& Monster::AddOverlay(const OverlayDef& overlayDef, EffectStacks* stacks)
{
    Overlay& overlay = *GetOverlay(overlayDef, true);
    if (stacks)
        overlay.SetEffectStacks(*stacks);
    if (!overlay.HasParent()) {
        // Goes directly beneath the monster's graphic, or to the very bottom if the graphic isn't
        // a child at the moment.
        if (overlayDef.SortBottom)
            addChildAt(&overlay, contains(graphic) ? getChildIndex(graphic) : 0);
        else if (healthBar)
            healthBar->AddOverlay(overlay);
        else
            addChild(&overlay);
        overlay.SetVisible(!invisible);
    }
    ++overlay.Count;
    overlay.UpdateGraphic();
    return overlay;
}

void Monster::RemoveOverlay(const OverlayDef& overlayDef, bool removeAll)
{
    if (overlays.IsEmpty()) // the usual case; making the name below takes time
        return;
    const std::string name = overlayDef.Name();
    // A Ref of its own, so that the overlay lives on between its removal from the dictionary and
    // its return to the pool.
    const Ref<Overlay> overlay = overlays.Get(name);
    if (!overlay)
        return;
    overlay->Count = removeAll ? 0 : overlay->Count - 1;
    if (overlay->Count >= 1)
        return overlay->UpdateGraphic();
    overlays.Remove(name);
    // Found before Clear and from the overlay's own def, so that it goes back to the pool for its
    // graphic. Visibility is restored too, or the overlay of an invisible monster might stay
    // hidden with its next user.
    engine::ObjectPool<Overlay>& pool = OverlayPools::Of(overlay->Def);
    overlay->SetVisible(true);
    overlay->RemoveFromParent();
    overlay->Clear();
    pool.ReturnObject(overlay);
}

void Monster::OverlayDone(Overlay& overlay)
{
    // Passes a copy, because RemoveOverlay clears the overlay and would otherwise change the def
    // that it was given.
    RemoveOverlay(OverlayDef(overlay.Def), false);
}

void Monster::ShowSlowedAnimation(bool show)
{
    if (show ? IsHeadless() : overlays.IsEmpty())
        return; // the usual case, in nearly every pass
    OverlayDef slowed;
    slowed.GraphicName = slowGraphic;
    slowed.Scale = {2, 2};
    slowed.SortBottom = true;
    // Adds or removes only on a change. The count stays at 1 however often UpdateBaseMoveSpeed
    // asks, and a single removal is enough.
    if (show == (GetOverlay(slowed, false) != nullptr))
        return;
    if (show)
        AddOverlay(slowed);
    else
        RemoveOverlay(slowed, false);
}

// --- Overlays of effect keys

OverlayDef Monster::ReadEffectOverlay(const EffectKey& key) const
{
    const Json& data = key.Data();
    OverlayDef overlay;
    overlay.ReadData(data);
    if (data.Has("overlay"_sym))
        overlay.ReadData(data["overlay"_sym]);
    const float growth
        = SafeRead::Float(data, "active_graphic_scale_by_respawns"_sym) * static_cast<float>(TimesRespawned);
    // At 0.1 for each respawn, a monster that came back 3 times gets 0.3 added to both axes: scale
    // 1 becomes 1.3. An overlay without a scale doesn't grow.
    if (overlay.Scale)
        *overlay.Scale += Vector2{growth, growth};
    return overlay;
}

void Monster::ShowEffectOverlay(EffectKey& key, bool show)
{
    // Calls that change nothing end here, so callers may repeat them freely. Hiding is let through
    // without graphics as well.
    if (show == effectOverlays.Contains(&key) || (show && IsHeadless()))
        return;
    if (!show) {
        const Weak<Overlay> overlay = effectOverlays.Get(&key);
        effectOverlays.Remove(&key);
        // Stacks take the place of the overlay's count.
        const bool wasLast = key.ParentEffectKeyHandler().Stacks()
            && std::ranges::none_of(effectOverlays, [&](const auto& entry) { return entry.value == overlay; });
        // A copy for the same reason as in OverlayDone.
        if (overlay)
            RemoveOverlay(OverlayDef(overlay->Def), wasLast);
        return;
    }
    Overlay& overlay = AddOverlay(ReadEffectOverlay(key), key.ParentEffectKeyHandler().Stacks());
    effectOverlays[&key] = &overlay;
    if (key.Data().Has("active_graphic_amount_frame_range"_sym))
        UpdateOverlayFrame(overlay, key);
    else
        UpdateOverlayCount(overlay);
}

bool Monster::SuitsTag(const EffectKey& key) const
{
    // Keys whose amount depends on a tag suit only monsters that have it. Other keys suit every
    // monster.
    return key.ParentEffectKeyHandler().AmountFuncName() != "if_monster_has_tag"_sym
        || def->HasTag(SafeRead::GetSymbol(key.Data(), "tag"_sym));
}

void Monster::CheckEffectAddedForOverlay(EffectKeyCollection&, EffectKey& key)
{
    if (IsHeadless() || !SuitsTag(key) || FollowsDistance(key))
        return;
    if (HasOverlay(key))
        ShowEffectOverlay(key, true);
    if (key.Data().Has("change_monster_graphic_id"_sym))
        graphic->LoadFromGraphicID(SafeRead::Int(key.Data(), "change_monster_graphic_id"_sym));
}

void Monster::CheckEffectRemovedForOverlay(EffectKeyCollection&, EffectKey& key)
{
    // Needs none of the checks made on adding: for a key that was never shown or tagged, both
    // calls do nothing.
    ShowEffectOverlay(key, false);
    TagInRange(key, false);
    if (!IsHeadless() && key.Data().Has("change_monster_graphic_id"_sym) && SuitsTag(key))
        graphic->LoadFromGraphicID(def->Graphic);
}

void Monster::UpdateEffectsByDistance()
{
    const auto acts
        = [this](const EffectKey& key) { return key.GetComputedAmount("amount"_sym, &Query(), this) != Quad(); };
    if (!IsHeadless())
        for (EffectKey* key :
            effects.GetEffectsByKey("increase_monster_damage_percent_to_party"_sym, ParentMode::IncludeParents))
            if (key->Data().Has("active_graphic_id"_sym))
                ShowEffectOverlay(*key, acts(*key));
    // Runs without graphics too, because TagInRange changes the monster's tags and not just its
    // looks. ShowEffectOverlay itself declines to show anything then.
    for (EffectKey* key :
        effects.GetEffectsByKey("increase_incoming_monster_damage_within_range"_sym, ParentMode::IncludeParents))
        if (key->Data().Has("active_graphic_id"_sym)) {
            const bool inRange = PercentDistanceFromFormationEdge() <= RangeOfIncomingDamage(*key) && acts(*key);
            TagInRange(*key, inRange);
            ShowEffectOverlay(*key, inRange);
        }
}

void Monster::TagInRange(EffectKey& key, bool inRange)
{
    // Goes on only if the set of keys has changed, so the tag is added when the monster comes into
    // range and removed when it leaves, though this is called again and again in between.
    if (inRange ? !keysInRange.Add(&key) : !keysInRange.Remove(&key))
        return;
    const UpgradeDef* upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(key.Source());
    if (!upgrade)
        return;
    const Symbol tag(base::Concat("affected_by_", upgrade->ID));
    inRange ? AddDynamicTag(tag, key) : RemoveDynamicTag(tag, key);
}

void Monster::UpdateOverlayFrame(Overlay& overlay, EffectKey& key)
{
    const auto [from, to] = SafeRead::DoubleRangeNoTag(key.Data(), "active_graphic_amount_frame_range"_sym, -1);
    // Turns the amount into a share of the range: from 10 to 50, an amount of 30 shows 0.5. Equal
    // ends are left out, as they would divide by zero.
    if (from != -1 && to != from)
        overlay.ShowAmount((static_cast<double>(key.GetDefaultComputedAmount()) - from) / (to - from));
}

void Monster::UpdateOverlayCount(Overlay& overlay)
{
    // The count is shown if one of the keys on this overlay is one_per_hero, comes from an
    // upgrade, and has a hero whose limit for such effects was raised. Otherwise both values are
    // -1.
    const bool countsStacks = std::ranges::any_of(effectOverlays, [&overlay](const auto& entry) {
        const EffectKey* key = entry.key;
        if (entry.value != &overlay || !key || !SafeRead::Bool(key->Data(), "one_per_hero"_sym)
            || !OstvarsObjects::IsThis<UpgradeDef>(key->Source()))
            return false;
        Hero* hero = OstvarsObjects::GetThisAs<Hero>(key->Source());
        return hero
            && hero->EffectKeys().HasEffect("increase_monster_effect_limit_max"_sym, ParentMode::IncludeParents);
    });
    overlay.SetSequenceAndFrame(
        countsStacks ? static_cast<std::int32_t>(std::max<std::int64_t>(1, overlay.Count)) : -1, -1);
}

void Monster::UpdateOverlayCounts()
{
    // The answer depends on the heroes' effects too, which can change while the overlays stay as
    // they are.
    for (const auto& [name, overlay] : overlays)
        UpdateOverlayCount(*overlay);
}

}
