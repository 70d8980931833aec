#include "engine/display/graphic_factory.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_effect_indicator.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/hud/active_hero_ui_overlay.h"
#include "game/visuals/characters/formation_bubble_circle_stack.h"
#include "game/visuals/characters/formation_bubble_in_circle.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

namespace
{

using Overlays = engine::SharedPool<Overlay>;
using OneTimeClips = engine::SharedPool<Drawable, FormationSlot>;

// Reads the overlay that an effect key shows on the slot while it lasts.
bool ReadPermanentOverlay(const Json& data, OverlayDef& definition)
{
    if (!SafeRead::Bool(data, "always_show_effect_graphic"_sym))
        return false;
    definition.AlwaysShowOnSlot = true;
    if (data.Has("active_graphic_id"_sym))
        definition.GraphicID = SafeRead::Int(data, "active_graphic_id"_sym);
    else if (data.Has("overlay"_sym))
        definition.ReadData(data["overlay"_sym]);
    else
        return false;
    return true;
}

}

// --- Overlays

Overlay* FormationSlot::GetOverlay(const OverlayDef& definition, bool createIfNotFound)
{
    const std::string name = definition.Name();
    if (const Ref<Overlay>* known = overlayGraphics.Find(name))
        return *known;
    if (!createIfNotFound)
        return nullptr;
    const Ref<Overlay> overlay = Overlays::Instance().GetNextObject();
    overlay->Clear();
    overlay->RemoveCallback = Bind<&FormationSlot::OverlayDone>(this);
    overlay->Def = definition;
    overlay->UpdateGraphic();
    overlayGraphics.Add(name, overlay);
    return overlay;
}

Overlay& FormationSlot::AddOverlay(const OverlayDef& definition, Callback<void(Overlay&)> done)
{
    Overlay& overlay = *GetOverlay(definition, true);
    if (done && overlaysWithCallback.Add(&overlay))
        overlay.RemoveCallback.Add(std::move(done));
    AddToOverlay(overlay);
    return overlay;
}

void FormationSlot::AddToOverlay(Overlay& overlay)
{
    if (!overlay.HasParent()) {
        const OverlayDef& definition = overlay.Def;
        const HeroDef* heroDef = GetHeroDef();
        if ((heroDef && heroDef->OverlaysTargetSlot) || definition.Location == SlotOverlayLocation::Slot)
            (definition.SortBottom                ? extrasUnderHeroOverSlot
                    : definition.AlwaysShowOnSlot ? slotExtrasOverAlwaysShow
                                                  : slotExtrasOver)
                ->addChild(&overlay);
        else
            (definition.SortBottom ? heroExtrasUnder : heroExtrasOver)->addChild(&overlay);
    }
    ++overlay.Count;
    overlay.UpdateGraphic();
    if (overlay.Def.SyncAnimations)
        SynchronizeOverlay(overlay);
}

void FormationSlot::RemoveOverlay(const OverlayDef& definition, bool removeAll)
{
    if (Overlay* overlay = GetOverlay(definition))
        RemoveOverlay(*overlay, removeAll);
}

void FormationSlot::RemoveOverlay(Overlay& overlay, bool removeAll)
{
    overlay.Count = removeAll ? 0 : overlay.Count - 1;
    if (overlay.Count >= 1)
        return overlay.UpdateGraphic();
    const Ref<Overlay> ended = &overlay;
    StopSynchronizing(overlay);
    overlay.RemoveFromParent();
    overlaysWithCallback.Remove(&overlay);
    for (const auto& [name, known] : overlayGraphics)
        if (known == ended) {
            overlayGraphics.Remove(std::string(name));
            break;
        }
    overlay.Clear();
    Overlays::Instance().ReturnObject(&overlay);
}

void FormationSlot::OverlayDone(Overlay& overlay)
{
    RemoveOverlay(overlay, false);
}

void FormationSlot::RemoveOverlays()
{
    while (!overlayGraphics.IsEmpty())
        RemoveOverlay(*Ref<Overlay>(overlayGraphics.begin()->value), true);
}

// --- Overlays that move as the hero's graphic does

void FormationSlot::SynchronizeOverlay(Overlay& overlay)
{
    if (!animationSyncedOverlays.Add(&overlay))
        return;
    Drawable& graphic = heroGraphic->HeroGraphic();
    overlay.Graphic().SetSequence(graphic.GetSequence());
    overlay.Graphic().SetAlphaMultiplier(graphic.Alpha());
    if (animationSyncedOverlays.Count() > 1)
        return;
    graphic.OnAlphaChanged.Add(Bind<&FormationSlot::GraphicAlphaChanged>(this));
    graphic.OnXChanged.Add(Bind<&FormationSlot::GraphicXChanged>(this));
    graphic.OnYChanged.Add(Bind<&FormationSlot::GraphicYChanged>(this));
    graphic.OnScaleXChanged.Add(Bind<&FormationSlot::GraphicScaleXChanged>(this));
    graphic.OnScaleYChanged.Add(Bind<&FormationSlot::GraphicScaleYChanged>(this));
    graphic.OnSequenceChanged.Add(Bind<&FormationSlot::GraphicSequenceChanged>(this));
    graphic.OnFrameChanged.Add(Bind<&FormationSlot::GraphicFrameChanged>(this));
}

void FormationSlot::StopSynchronizing(Overlay& overlay)
{
    if (!animationSyncedOverlays.Remove(&overlay))
        return;
    overlay.Graphic().SetAlphaMultiplier(1);
    if (!animationSyncedOverlays.IsEmpty())
        return;
    Drawable& graphic = heroGraphic->HeroGraphic();
    graphic.OnAlphaChanged.Remove(Bind<&FormationSlot::GraphicAlphaChanged>(this));
    graphic.OnXChanged.Remove(Bind<&FormationSlot::GraphicXChanged>(this));
    graphic.OnYChanged.Remove(Bind<&FormationSlot::GraphicYChanged>(this));
    graphic.OnScaleXChanged.Remove(Bind<&FormationSlot::GraphicScaleXChanged>(this));
    graphic.OnScaleYChanged.Remove(Bind<&FormationSlot::GraphicScaleYChanged>(this));
    graphic.OnSequenceChanged.Remove(Bind<&FormationSlot::GraphicSequenceChanged>(this));
    graphic.OnFrameChanged.Remove(Bind<&FormationSlot::GraphicFrameChanged>(this));
}

void FormationSlot::GraphicAlphaChanged(float alpha)
{
    for (const Ref<Overlay>& overlay : animationSyncedOverlays)
        overlay->Graphic().SetAlphaMultiplier(alpha);
}

void FormationSlot::GraphicXChanged(float x)
{
    for (const Ref<Overlay>& overlay : animationSyncedOverlays)
        overlay->Graphic().SetX(x);
}

void FormationSlot::GraphicYChanged(float y)
{
    for (const Ref<Overlay>& overlay : animationSyncedOverlays)
        overlay->Graphic().SetY(y);
}

void FormationSlot::GraphicScaleXChanged(float scale)
{
    for (const Ref<Overlay>& overlay : animationSyncedOverlays)
        overlay->Graphic().SetScaleX(scale);
}

void FormationSlot::GraphicScaleYChanged(float scale)
{
    for (const Ref<Overlay>& overlay : animationSyncedOverlays)
        overlay->Graphic().SetScaleY(scale);
}

void FormationSlot::GraphicSequenceChanged(std::int32_t sequence)
{
    for (const Ref<Overlay>& overlay : animationSyncedOverlays)
        overlay->Graphic().SetSequence(sequence);
}

void FormationSlot::GraphicFrameChanged(std::int32_t frame)
{
    for (const Ref<Overlay>& overlay : animationSyncedOverlays)
        overlay->Graphic().gotoAndStop(frame);
}

// --- Overlays of the hero and of effects

bool FormationSlot::OverlayDefOf(const OverlayGraphic& shown, OverlayDef& definition) const
{
    const bool onSlot = GetHeroDef() && GetHeroDef()->OverlaysTargetSlot;
    const OverlayShowFlags mode = onSlot ? OverlayShowFlags::Slot : shown.ShowFlags;
    if ((mode != OverlayShowFlags::Hero && mode != OverlayShowFlags::Slot)
        || (shown.Instance && shown.Instance != &Controller().GameInstance()))
        return false;
    definition = shown.Properties;
    if (definition.GraphicID == 0 && shown.Def)
        definition.GraphicID = shown.Def->ID;
    definition.Location = mode == OverlayShowFlags::Hero ? SlotOverlayLocation::Hero : SlotOverlayLocation::Slot;
    definition.SequenceFromCount = shown.SequenceFromCount;
    return true;
}

void FormationSlot::AddHeroOverlayGraphic(OverlayGraphic& shown)
{
    OverlayDef definition;
    if (!OverlayDefOf(shown, definition))
        return;
    Overlay& overlay = AddOverlay(definition);
    if (shown.DisplayCount)
        overlay.Count = shown.GetDisplayCount() - 1;
    overlay.SetSequenceAndFrame();
}

void FormationSlot::UpdateOverlayGraphicFrame(OverlayGraphic& shown)
{
    OverlayDef definition;
    Overlay* overlay = OverlayDefOf(shown, definition) ? GetOverlay(definition) : nullptr;
    if (!overlay)
        return;
    overlay->Def = definition;
    if (shown.DisplayCount)
        overlay->Count = shown.GetDisplayCount() - 1;
    overlay->UpdateGraphic();
}

void FormationSlot::RemoveHeroOverlayGraphic(OverlayGraphic& shown)
{
    if (OverlayDef definition; OverlayDefOf(shown, definition))
        RemoveOverlay(definition, shown.DisplayCount.has_value()); // its count is then only a number to show
}

void FormationSlot::CheckAddPermanentEffectOverlay(EffectKeyCollection& holder, EffectKey& key)
{
    if (OverlayDef definition; &holder == effects && ReadPermanentOverlay(key.Data(), definition))
        AddOverlay(definition);
}

void FormationSlot::CheckRemovePermanentEffectOverlay(EffectKeyCollection& holder, EffectKey& key)
{
    if (OverlayDef definition; &holder == effects && ReadPermanentOverlay(key.Data(), definition))
        RemoveOverlay(definition);
}

void FormationSlot::PlayOneTimeClip(std::int32_t graphicID, float x, float y, bool followsHero)
{
    if (Controller().GameInstance().InOfflineMode() || inHeadlessMode)
        return;
    const Ref<Drawable> clip = OneTimeClips::Instance().GetNextObject();
    clip->LoadFromGraphicID(graphicID);
    clip->SetPosition({x, y});
    (followsHero ? heroExtrasOver : slotExtrasOver)->addChild(clip);
    clip->SetStopAtEnd(true);
    clip->AnimationCompleted = Bind(clip, [](Drawable& ended) {
        ended.RemoveFromParent();
        OneTimeClips::Instance().ReturnObject(&ended);
    });
    clip->gotoAndPlay(0);
}

// --- Bubbles of the abilities that reach the slot

void FormationSlot::AddFormationAbilityEffect(EffectKeyHandler& handler)
{
    if (formationAbilityEffects.Add(&handler))
        TryAddEffectToBubble(handler);
}

void FormationSlot::TryAddEffectToBubble(EffectKeyHandler& handler)
{
    Effect& effect = handler.Parent();
    if (!ShowsBubbleOf(effect) || !effect.Def().FormationCircleIcon)
        return;
    GetBubble(effect, true)->AddFormationAbilityEffect(handler);
}

// Escorts show only their own.
bool FormationSlot::ShowsBubbleOf(const Effect& effect) const
{
    return hero && !inHeadlessMode && (!hero->IsEscort() || effect.Owner() == hero);
}

void FormationSlot::AddEffectBubble(Effect* effect)
{
    if (effect && ShowsBubbleOf(*effect) && !OstvarsObjects::IsThis<HeroFeatDef>(effect->Source())
        && effect->Def().FormationCircleIcon)
        GetBubble(*effect, true)->HeroStillHasEffects = true;
}

FormationSlotEffectIndicator* FormationSlot::GetBubble(Effect& effect, bool create)
{
    if (const Ref<FormationSlotEffectIndicator>* known = bubblesBySource.Find(&effect))
        return *known;
    if (!create)
        return nullptr;
    const Ref<FormationSlotEffectIndicator> bubble = parentFormation.LendBubble();
    bubble->Init(*this, effect);
    bubblesBySource.Add(&effect, bubble);
    const auto aimsAtItself = [&] {
        const base::SlabVector<Ref<EffectKeyHandler>>& keys = effect.EffectKeyHandlers();
        if (std::ranges::count_if(keys, [](const auto& key) { return !key->Def().StaticDPSOnly; }) != 1)
            return false;
        const EffectTargetParams* target = keys.front()->GetEffectKeyParams().Target;
        return !target || target->IsSelf();
    };
    if (!hero->IsEscort() || aimsAtItself())
        HeroUIOverlay().BubbleStack().AddBubble(*bubble);
    return bubble;
}

void FormationSlot::RemoveEffectBubble(Effect* effect)
{
    if (!effect)
        return;
    if (FormationSlotEffectIndicator* bubble = GetBubble(*effect, false)) {
        bubble->HeroStillHasEffects = false;
        RemoveBubbleIfUnused(*effect);
    }
}

void FormationSlot::RemoveFormationAbilityEffectBubble(EffectKeyHandler& handler)
{
    if (!formationAbilityEffects.Remove(&handler))
        return;
    if (FormationSlotEffectIndicator* bubble = GetBubble(handler.Parent(), false)) {
        bubble->RemoveFormationAbilityEffect(handler);
        RemoveBubbleIfUnused(handler.Parent());
    }
}

void FormationSlot::RemoveBubbleIfUnused(Effect& effect)
{
    FormationSlotEffectIndicator* bubble = GetBubble(effect, false);
    if (bubble->HasEffects() || (hero && hero->IncomingFormationAbilities().HasSource(&effect)))
        return;
    const Ref<FormationSlotEffectIndicator> ended = bubble;
    HeroUIOverlay().BubbleStack().RemoveBubble(*bubble);
    bubblesBySource.Remove(&effect);
    parentFormation.ReturnBubble(*ended);
}

void FormationSlot::ClearBubbles()
{
    if (bubblesBySource.IsEmpty())
        return;
    HeroUIOverlay().BubbleStack().Clear();
    for (const auto& [effect, bubble] : std::exchange(bubblesBySource, {}))
        parentFormation.ReturnBubble(*bubble);
}

void FormationSlot::ShowBubbles()
{
    if (inHeadlessMode)
        return;
    for (const Weak<EffectKeyHandler>& handler : formationAbilityEffects)
        if (handler)
            TryAddEffectToBubble(*handler);
    for (Effect* effect : hero->IncomingFormationAbilities().Sources())
        AddEffectBubble(effect);
}

}
