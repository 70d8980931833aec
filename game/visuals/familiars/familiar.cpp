/*
 * Shows a familiar with its animation, its hats and its reactions to clicks. Init ties a pooled
 * object to a party and a definition and has to come before the other calls that read the
 * definition; Clear lets go of the graphic and the slot. Click plays the familiar's own action and
 * returns to Idle, while Clicked counts the player's clicks and may bring up another graphic for a
 * while. Update runs down those times and keeps the hats on the moving head.
 */
#include "game/visuals/familiars/familiar.h"

#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/assets/skeletal_animation_sequence_data.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/server_dates.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_options.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr std::int32_t IdleSequence = 0;
constexpr std::int32_t ClickSequence = 1;
constexpr float StillClickTime = 1.5f;
constexpr float SeriesTime = 1;
constexpr Vector2 SecondHatPlace{-0.333f, -0.4f}; // in sizes of the first one
constexpr float SecondHatSize = 0.7f;
constexpr float SecondHatTilt = 30;

// Brings a node in line with whether it is wanted: it is made on first need, used again later, and
// detached and dropped when not wanted. Hats ignore the mouse, so clicks on them don't get caught
// there.
void Ensure(Ref<engine::Drawable>& node, bool wanted, engine::Drawable& parent)
{
    if (!wanted) {
        if (node)
            node->RemoveFromParent();
        node = nullptr;
        return;
    }
    if (!node) {
        node = New<engine::Drawable>();
        node->SetMouseEnabled(false);
        node->SetMouseChildren(false);
    }
    parent.addChild(node);
}

}

Familiar::Familiar() : graphic(New<engine::Drawable>())
{
    graphic->SetName("Unlocked Familiar Graphic");
    graphic->gotoAndPlay(1);
    // Runs again when a graphic is ready, as well as when the option changes, so the setting also
    // holds for newly loaded graphics.
    graphic->OnGraphicReady.Add(Bind<&Familiar::RealTimeOptionChanged>(this));
    addChild(graphic);
    UserOptions::Instance().OnAnimateFamiliarsRealtimeChanged.Add(Bind<&Familiar::RealTimeOptionChanged>(this));
    RealTimeOptionChanged();
}

void Familiar::RealTimeOptionChanged()
{
    graphic->UseRealTime = UserOptions::Instance().AnimateFamiliarsRealtime;
}

FamiliarSkinDef* Familiar::SkinDef() const
{
    return def->SkinDef;
}

void Familiar::SetSkinDef(FamiliarSkinDef* to)
{
    // The skin is stored in the definition itself, so whatever else uses that definition sees the
    // change too.
    def->SkinDef = to;
    LoadGraphic();
}

void Familiar::SetCurrentSlot(FamiliarSlot* to)
{
    slot = to;
}

void Familiar::LoadGraphic()
{
    // The cached head pieces belong to the animation of the old graphic and mustn't outlive it.
    heads.Clear();
    graphic->LoadFromGraphicID(def->LooksID());
    Idle();
}

void Familiar::Init(QuellaneGameInstance* of, FamiliarDef& newDef)
{
    party = of;
    def = &newDef;
    // A pooled familiar may still carry a half-finished series or an alternate graphic from its
    // last use.
    clicksInSeries = 0;
    seriesLeft = alternateGraphicLeft = 0;
    LoadGraphic();
    PutOnHats();
}

void Familiar::PutOnHats()
{
    // Each step may be missing, down to a familiar without a party. Without an event, the general
    // setting alone decides about the first hat.
    OstvarsGameController* const controller = party ? party->Controller() : nullptr;
    const GameRules* const rules = controller ? controller->CurrentRules() : nullptr;
    const FamiliarHatGameRule* const event = rules ? rules->FamiliarHats.Get() : nullptr;
    Ensure(hat, event || GameSettings::Instance().FamiliarHatsEnabled, *this);
    const base::Date now = ServerDates::LocalNow();
    // The first hat has to be settled before this, since the second is placed by it. Both the
    // start and the end date count as part of the event.
    Ensure(secondHat, event && hat && event->StartDate <= now && now <= event->EndDate, *this);
    if (hat) {
        hat->LoadFromGraphicID(def->HatGraphicID);
        hat->SetScale(def->HatScale);
        hat->SetRotation(float(def->HatRotation));
        hat->SetPosition(def->HatPosition);
    }
    if (secondHat) {
        secondHat->LoadFromGraphicID(def->HatGraphicID);
        secondHat->SetScale(def->HatScale * SecondHatSize);
        PlaceSecondHat();
    }
}

// Stops the timer and drops the handler, so that nothing calls Idle on a familiar that is back in
// the pool.
void Familiar::Clear()
{
    clickTimer.Stop();
    clicking = false;
    graphic->AnimationCompleted = {};
    graphic->ClearSprite();
    slot = nullptr;
}

// --- Clicks

void Familiar::Click()
{
    if (!party)
        return;
    // The still variant plays no sequence: it raises the clicking flag for 1.5 seconds of running
    // game time, and Idle lowers it.
    if (UserOptions::Instance().DisableFlashingEffects || party->InOfflineMode()) {
        clicking = true;
        clickTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(party->Controller());
        clickTimer.Start(StillClickTime, Bind<&Familiar::Idle>(this));
        return;
    }
    // In real time, clicks may come faster than the animation ends. Letting it play out keeps it
    // from starting over each time.
    if (graphic->UseRealTime && graphic->GetSequence() == ClickSequence && graphic->isPlaying())
        return;
    graphic->SetStopAtEnd(true);
    graphic->SetSequence(ClickSequence);
    graphic->AnimationCompleted = Bind<&Familiar::Idle>(this);
    graphic->gotoAndPlay(1);
}

// The handler is removed before the looping sequence starts, or it would stay on from the click.
void Familiar::Idle()
{
    clicking = false;
    graphic->AnimationCompleted = {};
    graphic->SetStopAtEnd(false);
    graphic->SetSequence(IdleSequence);
    graphic->gotoAndPlay(1);
}

void Familiar::Clicked()
{
    seriesLeft = SeriesTime;
    ++clicksInSeries;
    // The count has to match exactly: with Clicks at 5 the fifth click triggers, and the sixth
    // doesn't. For another try the series must first lapse, after a second without a click.
    if (!def->AltGraphicInfo || def->AltGraphicInfo->Trigger != "clicks"_sym
        || def->AltGraphicInfo->Clicks != clicksInSeries)
        return;
    const std::int32_t required = def->AltGraphicInfo->RequiredValdrun;
    const Hero* const hero = slot ? slot->GetAssignedHero() : nullptr;
    // A required value of zero or less means that no special hero is needed. Otherwise the slot
    // must have that hero assigned.
    if (required <= 0 || (hero && hero->Def().ID == required))
        ActivateAlternateGraphic();
}

void Familiar::ActivateAlternateGraphic()
{
    heads.Clear();
    graphic->LoadFromGraphicID(def->AltGraphicInfo->GraphicID);
    alternateGraphicLeft = def->AltGraphicInfo->Time;
}

void Familiar::Update(float elapsed)
{
    // The check for above zero makes the end of each countdown act once, not on every later frame.
    if (seriesLeft > 0) {
        seriesLeft -= elapsed;
        if (seriesLeft <= 0)
            clicksInSeries = 0;
    }
    if (alternateGraphicLeft > 0) {
        alternateGraphicLeft -= elapsed;
        // Loading the usual graphic also returns to the idle sequence, even in the middle of a
        // click animation.
        if (alternateGraphicLeft <= 0)
            LoadGraphic();
    }
    UpdateHatPositions();
}

// --- Hats

const engine::SkeletalAnimationPieceSequenceData* Familiar::TryGetCurrentHeadPiece()
{
    const std::int32_t sequence = graphic->GetSequence();
    // The search for the lowest y value is done once per sequence. While the animation has no data
    // yet, nothing is stored, so the next call tries again.
    if (const auto* known = heads.Find(sequence))
        return *known;
    const engine::SkeletalAnimationControllerBase* const animation = graphic->GetSkelAnim();
    const engine::SkeletalAnimationSequenceData* const data = animation ? animation->CurrentSequence() : nullptr;
    if (!data)
        return nullptr;
    return heads[sequence] = data->GetLowestYValuePiece();
}

void Familiar::UpdateHatPositions()
{
    if (!hat)
        return;
    if (const engine::SkeletalAnimationPieceSequenceData* head = def->MoveHat ? TryGetCurrentHeadPiece() : nullptr) {
        // Looks one frame ahead and wraps: with 30 frames, frame 29 leads to 0. The minimum of 1
        // avoids a division by zero while there are no frames.
        const std::int32_t length = std::max(1, graphic->TotalFrames());
        const std::size_t frame = std::size_t((graphic->CurrentFrame() + 1) % length);
        // Frames without a placement leave the hat where it was last.
        if (frame < head->Frames.size() && head->Frames[frame])
            hat->SetXYUnrounded(def->HatPosition + head->Frames[frame]->Position());
    }
    PlaceSecondHat(); // the hat has no size before its graphic has loaded
}

void Familiar::PlaceSecondHat()
{
    if (!secondHat)
        return;
    // The offsets are parts of the first hat's scaled size: at a base width of 60 and a scale of
    // 1, the second one sits 20 to the left. It is worked out again on each update, so it follows
    // the first.
    secondHat->SetXYUnrounded(hat->X() + hat->BaseWidth() * def->HatScale * SecondHatPlace.x,
        hat->Y() + hat->BaseHeight() * def->HatScale * SecondHatPlace.y);
    secondHat->SetRotation(hat->Rotation() + SecondHatTilt);
}

}
