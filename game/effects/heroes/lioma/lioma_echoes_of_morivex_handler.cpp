/*
 * Moves a gaze from hero to hero on a timer and draws it as a shimmering ray. MoveOn takes a hero
 * from ChooseNext, notes the id in met and starts the timer that calls it again. When the gaze
 * reaches the handler's own hero, the count of met becomes the stack count of another key of the
 * effect, and a new round begins. The ray only follows this: Turn starts a tween from the last end
 * point, ShowRay moves the end at each step, and the layers of the ray pulse by themselves.
 */
#include "game/effects/heroes/lioma/lioma_echoes_of_morivex_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/node/display_tree.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/visuals/characters/blur_line.h"

#include <numbers>

namespace game
{

using engine::LooksPart;
using engine::SimpleTween;

namespace
{

constexpr std::int32_t buffKey = 1; // of the effect
constexpr float aboveSlot = 25; // where the gaze meets a hero

Vector2 PlaceOf(const Hero& hero)
{
    return hero.Slot()->SlotPosition() - Vector2{0, aboveSlot};
}

}

// A look from far above: the last part of it shimmers over whom it meets.
class LiomaEchoesOfMorivexHandler::Ray : public engine::Drawable
{
public:
    Ray();
    void PointAt(Vector2);
    void SetGolden(bool); // steady, while it rests on Lioma
    void End(); // leaves its parent

private:
    class Layer;

    std::vector<Ref<Layer>> layers;
};

void LiomaEchoesOfMorivexHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void LiomaEchoesOfMorivexHandler::AddEffect()
{
    UpdateBuff();
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&LiomaEchoesOfMorivexHandler::AmountChanged>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&LiomaEchoesOfMorivexHandler::HeroMoved>(this));
    listen(campaignEvents->AreaChangedTransitionStart, Bind<&LiomaEchoesOfMorivexHandler::HeroesLeave>(this));
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&LiomaEchoesOfMorivexHandler::HeroesArrive>(this));
    met.Clear();
    gazed = nullptr;
    if (!hero->Benched())
        MoveOn();
}

void LiomaEchoesOfMorivexHandler::RemoveEffect()
{
    Stop();
}

IEffectOwner* LiomaEchoesOfMorivexHandler::NewGazeTarget() const
{
    return gazed;
}

void LiomaEchoesOfMorivexHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    // The collection is the hero's, so changes of her other keys arrive here too and are passed
    // over.
    if (&key == effectKey)
        UpdateBuff();
}

void LiomaEchoesOfMorivexHandler::UpdateBuff() const
{
    if (EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(buffKey))
        buff->SetAmount(effectKey->GetDefaultComputedAmount());
}

// --- The gaze

float LiomaEchoesOfMorivexHandler::SecondsToMove() const
{
    return static_cast<float>(SafeRead::Int(Data(), "gaze_time_in_seconds"_sym, 5));
}

// Lioma is never the first, nor before others whom an ability of hers names.
Hero* LiomaEchoesOfMorivexHandler::ChooseNext() const
{
    std::vector<Hero*> unmet;
    for (Hero* const one : formation->GetNonEscortHeroes())
        if (!met.Contains(one->Def().ID))
            unmet.push_back(one);
    const EffectKey* const preference
        = hero->EffectKeys().GetEffectsByKey("lioma_valdruns_of"_sym, ParentMode::IncludeParents).FirstOrDefault();
    const std::string tags = preference ? SafeRead::GetString(preference->Data(), "tag"_sym) : "";
    // She has to wait only while a hero who matches the tags is still unmet; after that she is
    // drawn among the rest.
    const bool othersFirst = !tags.empty()
        && std::ranges::any_of(unmet, [&](const Hero* one) { return one != hero && one->ParseTagExpression(tags); });
    // An empty met means a new round. If she is the only one there, nobody is left and the result
    // is none; MoveOn then asks again when its timer ends.
    if (met.IsEmpty() || othersFirst)
        std::erase(unmet, hero);
    return unmet.empty() ? nullptr
                         : unmet[std::size_t(engine::Utils::GetRandom(0, static_cast<std::int32_t>(unmet.size())))];
}

void LiomaEchoesOfMorivexHandler::MoveOn()
{
    const Hero* const before = std::exchange(gazed, ChooseNext());
    if (gazed)
        met.Add(gazed->Def().ID);
    // Her own id is in met by now, so after three others she gets 4 stacks. The count has to be
    // read before met is cleared.
    if (gazed == hero) {
        const EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(buffKey);
        if (EffectStacks* const stacks = buff ? buff->Stacks() : nullptr)
            stacks->SetStackCount(GetCurrentGazeStacks());
        met.Clear();
    }
    // Comes after gazed, met and the stacks have changed, so that a description made from them is
    // up to date.
    effect->FireDescriptionUpdated();
    // A turn needs a hero to leave, still in a slot, and one to go to; otherwise the ray is
    // hidden. If the gaze stays on the same hero, the ray is left as it is.
    if (gazed != before && (!before || !before->Slot() || !gazed)) {
        HideRay();
    } else if (gazed != before) {
        // A new ray starts at the hero whom the gaze leaves. One that exists goes on from its
        // present end, even in the middle of a turn.
        if (!ray)
            rayEnd = PlaceOf(*before);
        Turn();
    }
    StartTimer(rest, SecondsToMove(), Bind<&LiomaEchoesOfMorivexHandler::MoveOn>(this));
}

void LiomaEchoesOfMorivexHandler::Stop()
{
    // Leaves gazed and met alone, so a later MoveOn goes on with the same round.
    rest.Stop();
    HideRay();
}

void LiomaEchoesOfMorivexHandler::HideRay()
{
    turning.Stop();
    // The local reference keeps the ray alive until End has taken it from its parent.
    if (const Ref<Ray> ended = std::exchange(ray, nullptr))
        ended->End();
}

void LiomaEchoesOfMorivexHandler::HeroMoved(ActiveCampaignData&, Hero& moved)
{
    // Her own move to a slot sends the gaze on at once. A move of the hero it rests on only turns
    // the ray after him, and only if there is one.
    if (&moved == hero && hero->Benched())
        Stop();
    else if (&moved == hero)
        MoveOn();
    else if (&moved == gazed && ray)
        Turn();
}

// --- The ray

void LiomaEchoesOfMorivexHandler::HeroesLeave() const
{
    if (ray)
        ray->SetVisible(false); // it would shine on an empty place
}

void LiomaEchoesOfMorivexHandler::HeroesArrive() const
{
    if (ray)
        ray->SetVisible(!controller->Transitioning()); // they may go on to the next area at once
}

void LiomaEchoesOfMorivexHandler::Turn()
{
    // In a background or headless game no ray is made, while the gaze and its stacks go on without
    // it.
    if (!Active() || !gazed || !gazed->Slot() || !gameInstance->IsForgroundInstance() || gameInstance->IsHeadless())
        return;
    if (!ray)
        ray = New<Ray>();
    ray->SetGolden(gazed == hero);
    // The turn takes a fifth of the stay: one second of the default five.
    from = rayEnd;
    turning.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    turning.Init(
        Bind<&LiomaEchoesOfMorivexHandler::ShowRay>(this), &SimpleTween::QuadEaseInOut, 0, 1, SecondsToMove() / 5);
}

void LiomaEchoesOfMorivexHandler::ShowRay(float part)
{
    if (!gazed || !gazed->Slot() || !ray)
        return;
    // The hero's place is read anew at each step, so the ray still ends on him if he moves during
    // the turn.
    rayEnd = Lerp(from, PlaceOf(*gazed), part);
    ray->PointAt(rayEnd);
    // The end lies 25 above the slot, so adding this back gives the y of the slot as depth.
    ray->SetZ(rayEnd.y + aboveSlot); // just behind the hero
    // Joins the layer only after it has been pointed, so it doesn't appear in a wrong place first.
    if (!ray->HasParent())
        CharacterLayer()->addChild(ray);
}

// A line that comes and goes, each time at another place and in another colour.
class LiomaEchoesOfMorivexHandler::Ray::Layer : public BlurLine
{
public:
    Layer()
    {
        UseCenterPivot = true;
        Init("GlowCircle20", 1, engine::LooksRandom().Next(5, 30), true);
        SetAlpha(0);
        Pulse();
    }
    void Show(Vector2 from, Vector2 to)
    {
        start = from;
        end = to;
        SetPosition(start);
        // The line is given relative to its start. The offset shifts only the far end, so the
        // layers share one start and fan out from it.
        SetLine(end + offset - start, true);
    }
    void SetGolden(bool to)
    {
        // Only a real change starts a new pulse; a repeated call would make the line jump in the
        // middle of its glow.
        if (std::exchange(golden, to) != to)
            Pulse();
    }
    void End() { pulse.Stop(); }

private:
    void Pulse()
    {
        constexpr float spread = 30;
        const float angle = 2 * std::numbers::pi_v<float> * LooksPart();
        // Otherwise a random point on a circle of radius 30 around the end. A golden line keeps
        // its last offset, so it stays in place from pulse to pulse.
        if (!golden)
            offset = Vector2{std::cos(angle), std::sin(angle)} * spread;
        Show(start, end);
        SetTint(golden ? Color{0.8f + 0.15f * LooksPart(), 0.75f + 0.05f * LooksPart(), 0.5f + 0.1f * LooksPart(), 1}
                       : Color::FromHsv({LooksPart(), 0.25f, 1}));
        const float seconds = golden ? 1.f : static_cast<float>(engine::LooksRandom().Next(5, 10));
        // From 0 to pi the sine rises to 1 and falls back, which makes one glow. OnFinish then
        // starts the next pulse with new values, until End stops the tween.
        pulse.Init(Bind<&Layer::Glow>(this), &SimpleTween::QuadEaseInOut, 0, std::numbers::pi_v<float>, seconds);
        pulse.OnFinish = Bind<&Layer::Pulse>(this);
    }
    void Glow(float phase)
    {
        constexpr float brightest = 0.6f;
        // Golden lines glow between 0.3 and 0.6, the others between 0 and 0.6. The clamp removes a
        // sine that rounding takes just below 0 at the end.
        SetAlpha(std::lerp(golden ? brightest / 2 : 0, brightest, std::clamp(std::sin(phase), 0.f, 1.f)));
    }

    SimpleTween pulse;
    Vector2 start, end, offset;
    bool golden = false;
};

LiomaEchoesOfMorivexHandler::Ray::Ray()
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    for (std::int32_t i = 0; i < 15; ++i) {
        layers.push_back(New<Layer>());
        addChild(layers.back());
    }
}

void LiomaEchoesOfMorivexHandler::Ray::PointAt(Vector2 end)
{
    constexpr Vector2 eye{100, -2500};
    constexpr float hidden = 0.75f; // of the way
    // Only the last quarter of the way is drawn: with the end at (300, 500) the line starts at
    // (250, -250).
    for (const Ref<Layer>& layer : layers)
        layer->Show(Lerp(eye, end, hidden), end);
}

void LiomaEchoesOfMorivexHandler::Ray::SetGolden(bool to)
{
    for (const Ref<Layer>& layer : layers)
        layer->SetGolden(to);
}

void LiomaEchoesOfMorivexHandler::Ray::End()
{
    // The pulses renew themselves, so they have to be stopped before the ray goes.
    for (const Ref<Layer>& layer : layers)
        layer->End();
    RemoveFromParent();
}

}
