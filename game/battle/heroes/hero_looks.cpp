/*
 * Works out which skin, pictures and overlays a hero shows, and raises events and hooks when they
 * change. A picture is looked up in layers: an explicit override first, then the skin in force,
 * then the hero's definition. Overlays are counted, so several effects can share one, and it is
 * hidden when the last count is given back; its entry stays in the list for reuse. Effect keys
 * reach overlays through UpdateOverlayFromData, where the caller's shown flag records whether that
 * key holds a count.
 */
#include "base/random.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/hero/random_skin_game_rule.h"
#include "game/effects/generic/stack_to_apply_other_effect_handler.h"
#include "game/effects/generic/stack_with_manual_count_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

// How a hero looks: skin, pictures in its place, and overlays.

// --- Skins

HeroSkinDef* Hero::SkinDef() const
{
    // The newest key wins, and its skin may be null: such an entry hides the hero's own skin and
    // sends the getters below to the definition.
    return skinOverrides.empty() ? skin : skinOverrides.back().Skin;
}

std::int32_t Hero::SkinID() const
{
    // The hero's own choice, even while an override is in force.
    return skinID;
}

bool Hero::IsUsingSkin() const
{
    return SkinDef() != nullptr;
}

void Hero::SkinChanged()
{
    if (campaign)
        campaign->EventDispatcher().FireHeroSkinChanged(*this);
    OnHeroGraphicChanged();
    OnHeroPortraitGraphicChanged();
}

void Hero::SetSkinID(std::int32_t id)
{
    // Stored before the comparison, so the id is kept even when it leads to the definition already
    // worn and no event follows.
    skinID = id;
    HeroSkinDef* const chosen = OstvarsGameDataSet::Instance().GetHeroSkinDefByID(id);
    if (std::exchange(skin, chosen) == chosen)
        return;
    // The new skin may carry its own picture for the effect, so the override is worked out again
    // before the change is announced. This replaces a value stored by SetOverrideHeroGraphic.
    overrideGraphic = GraphicOfEffect();
    SkinChanged();
}

void Hero::SetHeroSkinDef(HeroSkinDef* chosen)
{
    if (!chosen)
        return;
    const RandomSkinMode mode = chosen->IsRandomSkin() ? RandomSkinMode::RandomSkin
        : chosen->IsRandomSkinWithDefault()            ? RandomSkinMode::RandomSkinOrDefault
                                                       : RandomSkinMode::None;
    // A plain skin is put on at once. A random choice leaves the present skin on until
    // TryPickRandomSkin can draw one.
    if (mode == RandomSkinMode::None)
        SetSkinID(chosen->ID);
    randomSkin = mode;
    TryPickRandomSkin();
    MarkAsDirty();
}

bool Hero::IsCurrentSkin(const HeroSkinDef& asked) const
{
    // A random choice matches the entry that stands for it, not the skin that was drawn.
    if (randomSkin == RandomSkinMode::RandomSkinOrDefault)
        return asked.IsRandomSkinWithDefault();
    if (randomSkin == RandomSkinMode::RandomSkin)
        return asked.IsRandomSkin();
    return SkinDef() ? asked.ID == skinID : asked.IsDefaultSkin();
}

// Picks the same skin until the party's seed changes.
void Hero::TryPickRandomSkin()
{
    // If one of these is missing the skin stays as it is. InitActive tries again once there is a
    // controller, so a choice made outside a party is not lost.
    if (randomSkin == RandomSkinMode::None || !Owned || !controller
        || !RandomSkinGameRule::Instance().IsRandomSkinEnabled)
        return;
    std::vector<std::int32_t> skins;
    for (const std::int32_t id : UserData::Instance().HeroHandler().GetUnlockedHeroSkins(def.ID))
        skins.push_back(id);
    if (skins.empty())
        return;
    // The draw is by index, so sorting makes the same unlocked skins give the same pick in
    // whatever order they arrive. Unlocking another skin shifts the indexes and can change the
    // pick.
    std::ranges::sort(skins);
    const std::int64_t seed = controller->GameInstance().StatHandler().StaticRandomSeed;
    // The hero's id is mixed in so that heroes of one party get different seeds: party seed 12 and
    // hero 7 give 120007. The remainder keeps the value within 32 bits for the cast.
    base::SeededRandom random(static_cast<std::int32_t>((seed * 10000 + def.ID) % 2147483647));
    const auto count = static_cast<std::int32_t>(skins.size());
    const std::int32_t pick = skins[random.Next(0, count)];
    // With 4 skins the default takes one chance in 5, and each skin a quarter of the other four
    // fifths, so all five looks are equally likely. The pick is drawn first, so both random modes
    // get the same one from the same seed.
    const bool takesDefault = randomSkin == RandomSkinMode::RandomSkinOrDefault && random.Next(0, count + 1) == 0;
    SetSkinID(takesDefault ? -1 : pick);
}

void Hero::OverrideSkinDef(Symbol key, HeroSkinDef* to)
{
    // A known key changes its skin in place and keeps its rank: with keys A and then B, setting A
    // again leaves B's skin showing.
    const auto same = std::ranges::find(skinOverrides, key, &SkinOverride::Key);
    if (same == skinOverrides.end())
        skinOverrides.push_back({key, to});
    else
        same->Skin = to;
    SkinChanged();
}

void Hero::ClearOverrideSkinDef(Symbol key)
{
    if (std::erase_if(skinOverrides, [key](const SkinOverride& skin) { return skin.Key == key; }) > 0)
        SkinChanged();
}

// --- Pictures

std::int32_t Hero::GraphicID() const
{
    return SkinDef() ? SkinDef()->BaseGraphicID() : def.Graphic;
}

// The skin may have its own picture for the effect.
std::optional<std::int32_t> Hero::GraphicOfEffect() const
{
    const HeroSkinDef* const worn = SkinDef();
    // The skin's own picture goes before the general one. If neither exists the result is empty,
    // and HeroGraphic falls through to the skin or the definition.
    if (worn && overrideSkinKey != Symbol() && worn->Properties.Has(overrideSkinKey))
        return SafeRead::Int(worn->Properties, overrideSkinKey);
    return graphicOfEffect;
}

std::int32_t Hero::GraphicLarge() const
{
    return SkinDef() ? SkinDef()->LargeGraphicID() : def.GraphicLarge();
}

std::int32_t Hero::SkinGraphic(Symbol property, std::int32_t usual) const
{
    return SkinDef() ? SafeRead::Int(SkinDef()->Properties, property, usual) : usual;
}

std::int32_t Hero::PortraitGraphic() const
{
    return SkinDef() ? SkinDef()->PortraitGraphic() : def.PortraitGraphic;
}

std::int32_t Hero::HeroGraphic() const
{
    // With override 50, skin picture 20 and definition 10 the hero shows 50; without the override
    // 20, and without a skin 10.
    return overrideGraphic.value_or(GraphicID());
}

std::int32_t Hero::HeroPortraitGraphic() const
{
    return overridePortraitGraphic.value_or(PortraitGraphic());
}

void Hero::SetOverrideHeroGraphic(std::optional<std::int32_t> graphic)
{
    overrideGraphic = graphic;
    OnHeroGraphicChanged();
}

void Hero::SetOverrideHeroPortraitGraphic(std::optional<std::int32_t> graphic)
{
    overridePortraitGraphic = graphic;
    OnHeroPortraitGraphicChanged();
}

void Hero::SetScaleMod(Symbol key, float scale, bool instant, float seconds, Callback<void()> done)
{
    scaleHandler.SetScaleMod(key, scale, instant, seconds, std::move(done));
}

// --- Overlays

OverlaySource::OverlaySource(const Json& data, QuellaneGameInstance* instance)
    : EffectString(SafeRead::GetString(data, "effect_string"_sym)),
      Instance(instance)
{
    if (data.Has("active_graphic_id"_sym))
        Graphic = engine::GraphicFactory::Instance().GetGraphicDefByID(SafeRead::Int(data, "active_graphic_id"_sym));
    // Read before overlay_location, so a named location wins: this flag together with "portrait"
    // ends as Portrait. An absent or unknown location leaves the earlier choice.
    if (SafeRead::Bool(data, "active_graphic_slot"_sym))
        ShowFlags = OverlayShowFlags::Slot;
    const std::string location = SafeRead::GetString(data, "overlay_location"_sym);
    if (location == "hero")
        ShowFlags = OverlayShowFlags::Hero;
    if (location == "slot")
        ShowFlags = OverlayShowFlags::Slot;
    if (location == "portrait")
        ShowFlags = OverlayShowFlags::Portrait;
}

std::int32_t OverlayGraphic::GetDisplayCount() const
{
    return DisplayCount.value_or(Count);
}

OverlayGraphic* Hero::FindOverlay(const OverlaySource& source) const
{
    // These four fields are an overlay's identity, so another party or effect string means another
    // overlay. The greyscale portrait is skipped because ShowGreyscalePortrait finds it by its
    // flag alone.
    for (const Ref<OverlayGraphic>& overlay : overlays)
        if (!overlay->GreyscalePortrait && overlay->Def == source.Graphic && overlay->ShowFlags == source.ShowFlags
            && overlay->Instance == source.Instance && overlay->EffectString == source.EffectString)
            return overlay;
    return nullptr;
}

OverlayGraphic& Hero::EnsureOverlay(const OverlaySource& source)
{
    if (OverlayGraphic* overlay = FindOverlay(source))
        return *overlay;
    const auto overlay = New<OverlayGraphic>();
    overlay->EffectString = source.EffectString;
    overlay->Def = source.Graphic;
    overlay->ShowFlags = source.ShowFlags;
    overlay->Instance = source.Instance;
    overlays.push_back(overlay);
    return *overlay;
}

void Hero::CountUp(OverlayGraphic& overlay)
{
    // Only the step from 0 to 1 makes the overlay appear; higher counts are reported as a change.
    if (++overlay.Count == 1)
        OnAddEffectOverlay(overlay);
    else
        OnEffectOverlayChanged(overlay);
}

OverlayGraphic& Hero::AddOverlayGraphic(
    const OverlaySource& source, bool sequenceFromCount, bool sequenceFromManualStacks, const OverlayDef& properties)
{
    OverlayGraphic& overlay = EnsureOverlay(source);
    if (overlay.Count == 0) { // a hidden overlay forgets its old properties
        overlay.CountFromManualStacks = sequenceFromManualStacks;
        overlay.SequenceFromCount = sequenceFromCount || sequenceFromManualStacks;
        overlay.Properties = properties;
        overlay.DisplayCount.reset();
    }
    // Counting comes last because the first count announces the overlay, which needs its
    // properties by then. While it is shown, properties passed by later callers are ignored.
    CountUp(overlay);
    return overlay;
}

void Hero::RemoveOverlayGraphic(const OverlaySource& source)
{
    if (OverlayGraphic* overlay = FindOverlay(source))
        RemoveOverlayGraphic(*overlay);
}

void Hero::RemoveOverlayGraphic(OverlayGraphic& overlay)
{
    // A surplus removal stops here, so the count can't go negative and swallow a later add. From
    // 2, the first removal reports a change and the second hides the overlay.
    if (overlay.Count < 1)
        return;
    if (--overlay.Count == 0)
        OnRemoveEffectOverlay(overlay);
    else
        OnEffectOverlayChanged(overlay);
}

bool Hero::HasOverlayGraphic(const OverlaySource& source) const
{
    const OverlayGraphic* overlay = FindOverlay(source);
    // Hidden overlays are still found, so the count decides.
    return overlay && overlay->Count > 0;
}

std::vector<OverlayGraphic*> Hero::OverlayGraphics() const
{
    std::vector<OverlayGraphic*> shown;
    for (const Ref<OverlayGraphic>& overlay : overlays)
        if (overlay->Count > 0)
            shown.push_back(overlay);
    return shown;
}

void Hero::OverlayUpdated(OverlayGraphic& overlay)
{
    OnEffectOverlayChanged(overlay);
}

void Hero::RemoveOverlaysForInstance(UserInstanceData& party)
{
    // Walks a copy, since the hooks called in the loop could change the member list; the copied
    // references also keep the overlays alive.
    for (const Ref<OverlayGraphic>& overlay : std::vector(overlays))
        if (overlay->Instance && overlay->Instance->InstanceUserData() == &party)
            RemoveOverlayGraphic(*overlay);
}

void Hero::ShowGreyscalePortrait(bool show)
{
    auto grey = std::ranges::find_if(overlays, &OverlayGraphic::GreyscalePortrait);
    if (grey == overlays.end()) {
        if (!show)
            return;
        const auto overlay = New<OverlayGraphic>();
        overlay->ShowFlags = OverlayShowFlags::Portrait;
        overlay->GreyscalePortrait = true;
        grey = overlays.insert(overlays.end(), overlay);
    }
    // A reference of its own keeps the overlay alive if a hook changes the list.
    const Ref<OverlayGraphic> overlay = *grey;
    if (show)
        CountUp(*overlay);
    else
        RemoveOverlayGraphic(*overlay);
}

OverlaySource Hero::ShowGraphicOverlayFromData(
    const Json& data, bool hasAmount, bool& shown, EffectKeyHandler* handler, EffectKey* key)
{
    return UpdateOverlayFromData(data, hasAmount, true, shown, handler, key);
}

void Hero::HideGraphicOverlayFromData(
    const Json& data, bool hasAmount, bool& shown, EffectKeyHandler* handler, EffectKey* key)
{
    UpdateOverlayFromData(data, hasAmount, false, shown, handler, key);
}

OverlaySource Hero::UpdateOverlayFromData(
    const Json& data, bool hasAmount, bool active, bool& shown, EffectKeyHandler* handler, EffectKey* key)
{
    // The identity comes from the outer data even when the display settings sit in a nested
    // "overlay" object, so calls with the same data reach the same overlay.
    const OverlaySource source(data);
    const Json& wanted = data.Has("overlay"_sym) ? data["overlay"_sym] : data;
    if (!controller) {
        ReportNoParty("ShowGraphicOverlayFromData");
        return source;
    }
    // Like the return above, this leaves shown untouched, so a later call can carry on from the
    // same state.
    if (!controller->Inited())
        return source;
    // The exchange gives back the one count this key holds, once: hiding again, or hiding what was
    // never shown, removes nothing.
    if (!active || (!hasAmount && SafeRead::Bool(wanted, "active_graphic_with_amount_only"_sym))) {
        if (std::exchange(shown, false))
            RemoveOverlayGraphic(source);
        return source;
    }

    // Frame, alpha and count may depend on the key's amount or stacks.
    std::optional<std::int32_t> frame = SafeRead::NullableInt(wanted, "active_graphic_frame"_sym);
    if (!frame && wanted.Has("active_graphic_any_amount_frame"_sym))
        frame = hasAmount ? SafeRead::Int(wanted, "active_graphic_any_amount_frame"_sym) : 0;
    const EffectStacks* stacks = handler ? handler->Stacks() : nullptr;
    const std::optional<std::int64_t> max = stacks ? stacks->MaxStacks() : std::nullopt;
    const double most = static_cast<double>(max.value_or(SafeRead::Int(wanted, "active_graphic_max_stacks"_sym)));
    const double count = stacks ? static_cast<double>(handler->GetStackCount()) : 0;
    const auto part = [](double value, double all) { return all != 0 ? value / all : 0; };
    std::optional<double> framePercent, sequencePercent, alpha;
    // With 3 of 5 stacks this gives 0.6, or with the offset (3 - 1) / (5 - 1) = 0.5, so that the
    // first stack stands at 0 and the last at 1. A limit of 1 with the offset leaves a divisor of
    // 0, which part turns into 0. The stacks must have their own limit here, while alpha can also
    // use the configured one.
    if (max && SafeRead::Bool(wanted, "active_graphic_frame_from_stacks"_sym)) {
        const double offset = SafeRead::Bool(wanted, "active_graphic_frame_offset"_sym) ? 1 : 0;
        framePercent = part(count - offset, most - offset);
    }
    const bool alphaFromStacks = stacks && SafeRead::Bool(wanted, "active_graphic_alpha_from_stacks"_sym);
    // Capped, so 7 stacks of 5 give 1 and not 1.4. Without a limit alpha stays empty.
    if (alphaFromStacks && most > 0)
        alpha = std::min(1., part(count, most));
    if (key && SafeRead::Bool(wanted, "active_graphic_sequence_percent_of_max"_sym))
        if (const AmountFunction amount = key->ParentEffectKeyHandler().AmountCalculator())
            sequencePercent = static_cast<double>(
                amount(key, controller->ControllerQueryParams(), key->FirstCollection(), 1, campaign));
    const bool manualStacks = SafeRead::Bool(wanted, "active_graphic_use_manual_stacks"_sym);
    const bool stackToEffect = SafeRead::Bool(wanted, "active_graphic_use_stack_to_effect"_sym);
    std::optional<std::int32_t> displayCount;
    if (key && manualStacks)
        if (const auto* counter = key->GetActiveEffectKeyHandler<StackWithManualCountHandler>();
            counter && !counter->WillBeRemoved())
            displayCount = counter->Count();
    // Read second, so this counter wins when both are asked for and present.
    if (key && stackToEffect)
        if (const auto* counter = key->GetActiveEffectKeyHandler<StackToApplyOtherEffectHandler>();
            counter && !counter->WillBeRemoved())
            displayCount = counter->Count();

    OverlayGraphic* overlay = FindOverlay(source);
    // The first show takes a count for this key. Later updates refresh the overlay without
    // counting, or each change of the amount would add a holder.
    const bool isNew = !std::exchange(shown, true);
    if (isNew) {
        OverlayDef properties;
        properties.ReadData(wanted);
        overlay = &AddOverlayGraphic(
            source, SafeRead::Bool(wanted, "active_graphic_use_count"_sym), manualStacks || stackToEffect, properties);
    }
    // The overlay may have left the list since this key showed it, as after a full clear in
    // Remove.
    if (!overlay)
        return source;
    // Without a counter the last display count stays, whereas the values below are overwritten
    // even when empty, so no old frame or alpha lingers. When keys share an overlay, the last one
    // updated sets them.
    if (displayCount)
        overlay->DisplayCount = displayCount;
    overlay->Properties.Frame = frame;
    overlay->Properties.FramePercent = framePercent;
    overlay->Properties.SequencePercent = sequencePercent;
    overlay->Properties.StackPercent = alpha;
    overlay->Properties.AlphaFromStackPercent = alphaFromStacks;
    // A new overlay was announced before these values were set, so this call is needed to pass
    // them on.
    OnEffectOverlayChanged(*overlay);
    return source;
}

}
