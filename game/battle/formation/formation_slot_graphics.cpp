#include "base/text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_effect_indicator.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/hud/active_hero_ui_overlay.h"
#include "game/visuals/characters/formation_bubble_circle_stack.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr float deadAlpha = 0.3f;
constexpr float sortedApart = 9999; // beyond the depths of all other slots

}

// --- The nodes that it places

FormationSlot::Clip* FormationSlot::FindClip(const Drawable& node)
{
    const auto found = std::ranges::find_if(clips, [&](const Clip& clip) { return clip.node == &node; });
    return found == clips.end() ? nullptr : &*found;
}

const FormationSlot::Clip* FormationSlot::FindClip(const Drawable& node) const
{
    return const_cast<FormationSlot*>(this)->FindClip(node);
}

void FormationSlot::RegisterClip(Clip clip)
{
    clip.node->FormationData = this;
    clips.push_back(std::move(clip));
}

void FormationSlot::RemoveClip(Drawable& node)
{
    node.RemoveFromParent();
    std::erase_if(clips, [&](const Clip& clip) { return clip.node == &node; });
}

void FormationSlot::AddClip(Drawable& node)
{
    const Clip* clip = FindClip(node);
    if (!clip || !clip->enabled)
        return;
    node.SetParent(
        clip->layer == ClipLayer::UI ? engine::DialogManager::Instance().UILayer() : heroGraphic->CharacterLayer());
    UpdateClipPosition(node, slotPosition);
}

void FormationSlot::UpdateClipName(const Clip& clip)
{
    if (!clip.name.empty())
        clip.node->SetName(hero ? base::Concat(clip.name, "_", hero->Def().Name()) : std::string(clip.name));
}

void FormationSlot::UpdateFormationSlotClips()
{
    for (std::size_t i = 0; i < clips.size(); ++i) {
        const Clip clip = clips[i];
        UpdateClipName(clip);
        if (clip.enabled && (clip.state == ClipState::AlwaysAdded || (clip.state == ClipState::AddedWithHero && hero)))
            AddClip(*clip.node);
        else
            clip.node->RemoveFromParent();
    }
}

// Leaves out the figures: they must attack also when nobody sees the slot.
void FormationSlot::EnableClips(bool enabled)
{
    for (Clip& clip : clips)
        if (clip.node != heroGraphic && std::ranges::find(companionGraphics, clip.node) == companionGraphics.end())
            clip.enabled = enabled;
}

float FormationSlot::CalculateClipZ(const Drawable& node, float baseY) const
{
    const Clip* clip = FindClip(node);
    if (!clip || clip->layer == ClipLayer::UI)
        return baseY;
    const float apart = Sort == FormationSlotSorting::Top ? sortedApart
        : Sort == FormationSlotSorting::Bottom            ? -sortedApart
                                                          : 0;
    return clip->depthOffset + baseY + apart;
}

void FormationSlot::PlaceClip(const Clip& clip, Vector2 base)
{
    const float scale = clip.layer == ClipLayer::UI ? Controller().GameScreen().PlayAreaScale() : 1;
    Vector2 place = base * scale + clip.offset;
    if (clip.node == heroGraphic)
        place += heroGraphicOffset;
    clip.node->SetPosition(place);
    clip.node->SetZ(CalculateClipZ(*clip.node, base.y * scale));
    if (clip.layer == ClipLayer::UI)
        clip.node->SetScale(scale);
}

void FormationSlot::MoveSlot(Vector2 to)
{
    slotPosition = to;
    for (const Clip& clip : clips)
        PlaceClip(clip, to);
    if (hero)
        Campaign().EventDispatcher().FireFormationHeroSlotMoved(*hero);
}

void FormationSlot::UpdateClipPosition(Drawable& node, Vector2 base)
{
    const Clip* clip = FindClip(node);
    if (!clip || !clip->enabled)
        return;
    // Both layers follow the figure itself, without its constant offset.
    if (&node == heroExtrasOver || &node == heroExtrasUnder)
        base -= heroGraphicOffset;
    PlaceClip(*clip, base);
}

// Figures return there after an attack.
void FormationSlot::RememberPlace(Drawable& node)
{
    if (auto* figure = dynamic_cast<FormationCharacter*>(&node)) {
        figure->DefaultDepth = figure->Z();
        figure->DefaultPosition = figure->Position();
    }
}

void FormationSlot::SetBasePosition(Vector2 to)
{
    slotBasePosition = to;
    MoveSlot(to);
    for (const Clip& clip : clips)
        RememberPlace(*clip.node);
}

void FormationSlot::OverrideClipOffset(Drawable& node, Vector2 offset)
{
    Clip* clip = FindClip(node);
    if (!clip)
        return;
    clip->offset = offset;
    UpdateClipPosition(node, slotPosition);
    RememberPlace(node);
}

void FormationSlot::SetHeroGraphicOffset(Vector2 to)
{
    heroGraphicOffset = to;
    heroGraphic->DefaultPosition = slotBasePosition + to;
    heroGraphic->SetHeroPos(heroGraphic->DefaultPosition, false);
}

// --- Visibility

void FormationSlot::UpdateCharacterHeroShown(FormationCharacter& figure)
{
    figure.SetVisible(heroShown && figure.ShouldBeVisible());
}

void FormationSlot::UpdateClipsVisibility()
{
    UpdateCharacterHeroShown(*heroGraphic);
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        UpdateCharacterHeroShown(*companion);
    for (const Ref<Drawable>& extras : {slotExtrasOver, slotExtrasUnder, heroExtrasOver, heroExtrasUnder})
        extras->SetVisible(heroShown);
    formationCircle->SetVisible(heroShown && formationCircleShown);
    if (!heroUIOverlay)
        return;
    const bool fights = hero && hero->Alive() && !parentFormation.InAreaTransition();
    heroUIOverlay->BubbleStack().SetVisible(fights && heroShown);
    heroUIOverlay->OverLayer().SetVisible(fights && !hideLayers);
    heroUIOverlay->UnderLayer().SetVisible(fights && !hideLayers);
}

void FormationSlot::ShowHero()
{
    heroShown = true;
    UpdateClipsVisibility();
}

void FormationSlot::HideHero()
{
    heroShown = false;
    UpdateClipsVisibility();
}

void FormationSlot::HideLayers(bool hide)
{
    hideLayers = hide;
    UpdateClipsVisibility();
}

void FormationSlot::ShowFormationCircle(bool show, Hero* dragged, bool stickUntilDraggedInto)
{
    if (!show && stickFormationCircleUntilDraggedInto)
        return;
    if (stickUntilDraggedInto)
        stickFormationCircleUntilDraggedInto = true;
    formationCircleShown = show && (!dragged || parentFormation.IsEndDragAllowed(*this, *dragged));
    UpdateClipsVisibility();
}

void FormationSlot::ForceShowFormationCircle()
{
    formationCircleShown = true;
    UpdateClipsVisibility();
}

void FormationSlot::ShowBlockedGraphic(bool show)
{
    if (show)
        AddClip(*blockedGraphic);
    else
        blockedGraphic->RemoveFromParent();
}

void FormationSlot::SetHeroAlpha(std::optional<float> instead)
{
    if (!hero || heroAlphaLocked)
        return;
    const float usual = hero->Alive() ? hero->DefaultAlpha : deadAlpha;
    const float alpha = instead.value_or(usual);
    heroGraphic->HeroGraphic().SetAlpha(alpha);
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        if (companion->HasGraphic()) {
            companion->HeroGraphic().SetFlattenedAlpha(true);
            companion->HeroGraphic().SetAlpha(alpha);
        }
    if (!instead && alpha == 1 && engine::IsConsole() && parentFormation.IsDragging())
        heroGraphic->HeroGraphic().SetAlpha(parentFormation.DraggingSlot() == this ? hero->DefaultAlpha : deadAlpha);
    if (heroUIOverlay)
        heroUIOverlay->BubbleStack().SetAlpha(usual);
}

// --- The hero's displays

void FormationSlot::ShowHeroUIDisplays()
{
    if (!heroUIOverlay)
        return;
    AddClip(heroUIOverlay->OverLayer());
    AddClip(heroUIOverlay->UnderLayer());
}

void FormationSlot::SetUIAlpha(float alpha)
{
    heroUIOverlay->OverLayer().SetAlpha(alpha);
    heroUIOverlay->UnderLayer().SetAlpha(alpha);
}

void FormationSlot::FadeUI(bool show, bool fade)
{
    const bool changes = std::exchange(uiShown, show) != show;
    if (!heroUIOverlay)
        return;
    const float to = show ? 1 : 0;
    if (!fade) {
        uiFadeTween.Stop();
        SetUIAlpha(to);
    } else if (changes) {
        const float from = heroUIOverlay->OverLayer().Alpha();
        uiFadeTween.Init(Bind<&FormationSlot::SetUIAlpha>(this), engine::SimpleTween::EaseLinear, from, to,
            std::abs(to - from) * 0.25f);
    }
}

void FormationSlot::SetDPSMode(DPSDisplayMode mode)
{
    if (heroUIOverlay)
        heroUIOverlay->SetDPSMode(mode);
}

void FormationSlot::UpdateDPSText()
{
    if (heroUIOverlay && !inHeadlessMode)
        heroUIOverlay->UpdateDPS();
}

void FormationSlot::UpdateHeroUpgradeGlow(Quad gold)
{
    if (heroUIOverlay && !inHeadlessMode)
        heroUIOverlay->UpdateHeroUpgradeGlow(gold);
}

void FormationSlot::DoLevelUpFlare()
{
    if (heroUIOverlay && !inHeadlessMode)
        heroUIOverlay->DoLevelUpFlare();
}

// --- Figures

void FormationSlot::SetHeroGraphic()
{
    if (!hero)
        return;
    heroGraphic->RandomFrameOnIdle = false;
    const std::int32_t graphic = hero->HeroGraphic();
    if (graphic == -1) {
        heroGraphic->ClearGraphic();
        dragClip->ClearSprite();
        return;
    }
    heroGraphic->SetHeroGraphicByID(graphic, true);
    heroGraphic->SetAnimationFrames(hero->AnimationFrames());
    dragClip->LoadFromGraphicID(graphic);
}

void FormationSlot::SetGraphic()
{
    SetHeroGraphic();
    SetNormalGraphicState(false);
    dragClip->SetSequence(0);
    dragClip->gotoAndStop(0);
    ShowHeroUIDisplays();
}

void FormationSlot::ClearGraphic()
{
    heroGraphic->ClearGraphic();
    heroGraphic->SetAnimationFrames(*New<AnimationSequencesDef>()); // the frames belong to the hero, who may be gone
    dragClip->SetGraphicDef(nullptr);
    for (const Clip& clip : clips)
        clip.node->RemoveFromParent();
    UpdateFormationSlotClips();
}

void FormationSlot::SetNormalGraphicState(bool keepHitAnimation)
{
    const auto isHit = [&](const FormationCharacter& figure) {
        return keepHitAnimation && figure.HeroGraphic().isPlaying()
            && figure.HeroGraphic().GetSequence() == figure.AniFrames().GetHit();
    };
    if (!isHit(*heroGraphic))
        heroGraphic->SetNormalGraphicState();
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        if (companion->HasGraphic() && !companion->IsAttacking() && !isHit(*companion))
            companion->SetNormalGraphicState();
}

void FormationSlot::StartHopAnimation()
{
    heroGraphic->StartHopAnimation();
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        if (companion->HasGraphic() && !companion->IsAttacking())
            companion->StartHopAnimation();
}

void FormationSlot::StopHop()
{
    heroGraphic->StopHop();
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        if (companion->HasGraphic())
            companion->StopHop();
}

void FormationSlot::RestoreAnimation()
{
    heroGraphic->RestoreAnimation();
    for (const Ref<FormationCharacter>& companion : companionGraphics)
        if (companion->HasGraphic())
            companion->RestoreAnimation();
}

FormationCharacter* FormationSlot::Companion() const
{
    return GetCompanion(0);
}

FormationCharacter* FormationSlot::GetCompanion(std::int32_t index) const
{
    return index >= 0 && index < static_cast<std::int32_t>(companionGraphics.size())
        ? companionGraphics[static_cast<std::size_t>(index)].Get()
        : nullptr;
}

FormationCharacter& FormationSlot::AddCompanionGraphic(float x, float y, float depth)
{
    const Ref<FormationCharacter> companion = parentFormation.LendCharacter(*this);
    companionGraphics.push_back(companion);
    RegisterClip({companion, ClipState::AddedWithHero, depth == 0 ? y : depth, {}, ClipLayer::Battlefield, {x, y}});
    PlaceClip(clips.back(), slotBasePosition); // the slot may be on its way
    RememberPlace(*companion);
    AddClip(*companion);
    UpdateCharacterHeroShown(*companion);
    return *companion;
}

void FormationSlot::RemoveCompanion(FormationCharacter& companion)
{
    if (std::erase(companionGraphics, &companion) > 0)
        ReturnCharacter(companion);
}

void FormationSlot::ClearCompanions()
{
    for (const Ref<FormationCharacter>& companion : std::exchange(companionGraphics, {}))
        ReturnCharacter(*companion);
}

void FormationSlot::ReturnCharacter(FormationCharacter& figure)
{
    RemoveClip(figure);
    parentFormation.ReturnCharacter(figure);
}

void FormationSlot::HeroSkinChanged(ActiveCampaignData&, Hero& changed)
{
    if (&changed != hero)
        return;
    if (const HeroSkinDef* skin = hero->SkinDef()) {
        if (skin->Properties.Has("companion_graphic_ids"_sym))
            SetHeroCompanionGraphics(SafeRead::ListInt(skin->Properties, "companion_graphic_ids"_sym));
        return;
    }
    std::vector<std::int32_t> graphics;
    for (const game::Companion& companion : hero->Def().CompanionGraphics)
        graphics.push_back(companion.GraphicId);
    SetHeroCompanionGraphics(graphics);
}

void FormationSlot::SetHeroCompanionGraphics(const std::vector<std::int32_t>& graphicIDs)
{
    for (std::size_t i = 0; i < graphicIDs.size() && i < companionGraphics.size(); ++i)
        companionGraphics[i]->SetHeroGraphicByID(graphicIDs[i], companionGraphics[i]->DefaultVisible);
}

FormationCharacter& FormationSlot::CreateFakeFormationCharacter()
{
    const Ref<FormationCharacter> figure = parentFormation.LendCharacter(*this);
    figure->FormationData = this;
    figure->SetShouldBeVisible(false);
    figure->SetVisible(false);
    fakeCharacters.push_back(figure);
    RememberPlace(*figure);
    return *figure;
}

void FormationSlot::DeleteFakeCharacter(FormationCharacter& figure)
{
    if (std::erase(fakeCharacters, &figure) > 0)
        ReturnCharacter(figure);
}

void FormationSlot::ClearFakeCharacters()
{
    for (const Ref<FormationCharacter>& figure : std::exchange(fakeCharacters, {}))
        ReturnCharacter(*figure);
}

}
