/*
 * StartRemovingHero stores the hero and the callback and hands over to the Start of the chosen
 * animation, which ends in FinishAnimation, where the callback gets the hero. The animations only
 * show the removal or wear the hero down; taking him out is left to the callback. Fading and the
 * graphic are put on the figure of a slot, not on the hero, so they have to be moved when he
 * changes slots and undone before he leaves. AddListeners has to come before a start, as the leap
 * needs the controller.
 */
#include "game/rules/active/remove_hero_animation.h"

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

// DropHero runs while heroToRemove still names the former hero, whose figure it restores. His
// callback is replaced without being called. The new one is in place before Start, which may
// finish at once.
void RemoveHeroAnimation::StartRemovingHero(Hero& hero, Callback<void(Hero&)> done, Monster* by)
{
    DropHero();
    heroToRemove = &hero;
    callback = std::move(done);
    Start(hero, by);
}

// The hero is held weakly: if he is gone by now, there is nobody to hand over and the callback is
// not called.
void RemoveHeroAnimation::FinishAnimation()
{
    if (heroToRemove)
        callback.CallOnce(*heroToRemove);
}

namespace
{

// The callback runs before StartRemovingHero returns.
class AtOnce : public RemoveHeroAnimation
{
    void Start(Hero&, Monster*) override { FinishAnimation(); }
};

// A graphic at the hero's figure, which goes with it to other slots.
class WithGraphic : public RemoveHeroAnimation
{
public:
    WithGraphic(std::int32_t graphicID, float seconds) : graphic(New<engine::Drawable>(graphicID)), seconds(seconds) { }

    void AddListeners(OstvarsGameController& to) override
    {
        RemoveHeroAnimation::AddListeners(to);
        listen(to.ActiveCampaign().EventDispatcher().HeroSlotChangedFromTo, Bind<&WithGraphic::HeroSlotChanged>(this));
    }
    // This only ends the following from slot to slot; a tween under way is not stopped here.
    void RemoveListeners() override { listen.Clear(); }

protected:
    // Called only while the hero exists and stands in a slot, so heroToRemove may be used without
    // a check.
    virtual void Show(FormationSlot&, float left) = 0; // from 1 to 0

private:
    void Start(Hero& hero, Monster*) override
    {
        // The tween also runs for a hero without a slot, so he is still removed after the same
        // time, just unseen.
        tween.Init(Bind<&WithGraphic::Update>(this), engine::SimpleTween::EaseLinear, 1, 0, seconds);
        tween.OnFinish = Bind<&WithGraphic::Finish>(this);
        if (FormationSlot* const slot = hero.Slot()) {
            slot->HeroGraphic().addChild(graphic);
            graphic->SetY(-70);
            graphic->gotoAndPlay(0);
        }
    }
    void Update(float left)
    {
        if (FormationSlot* const slot = heroToRemove ? heroToRemove->Slot() : nullptr)
            Show(*slot, left);
    }
    void Finish()
    {
        // The figure is found through the hero's slot, so it is restored before the callback can
        // take him out of it. The next hero there would otherwise be invisible after a fade.
        Hide();
        FinishAnimation();
    }
    void DropHero() override
    {
        if (tween.Active())
            Hide(); // he stays, and not half faded
    }
    void Hide()
    {
        graphic->RemoveFromParent();
        if (FormationSlot* const slot = heroToRemove ? heroToRemove->Slot() : nullptr)
            slot->HeroGraphic().SetAlpha(1);
    }
    // The two figures swap their alpha. If the hero has faded to 0.4 and moves to a slot at 1, the
    // old slot gets 1 and the new one 0.4. The old value is read first because it is overwritten
    // next. Without a new slot the graphic hangs nowhere until he gets one.
    void HeroSlotChanged(ActiveCampaignData&, Hero& hero, FormationSlot* from, FormationSlot* to)
    {
        if (&hero != heroToRemove || !tween.Active())
            return;
        graphic->RemoveFromParent();
        const float alphaFrom = from ? from->HeroGraphic().Alpha() : 1;
        if (from)
            from->HeroGraphic().SetAlpha(to ? to->HeroGraphic().Alpha() : 1);
        if (to) {
            to->HeroGraphic().SetAlpha(alphaFrom);
            to->HeroGraphic().addChild(graphic);
        }
    }

    const Ref<engine::Drawable> graphic;
    const float seconds;
    engine::SimpleTween tween;
    base::Subscriptions listen;
};

class Teleport : public WithGraphic
{
public:
    explicit Teleport(const Json& details)
        : WithGraphic(
              SafeRead::Int(details, "fade_graphic_id"_sym, -1), SafeRead::Float(details, "fade_duration"_sym, 2))
    {
    }

private:
    // After 0.5 of 2 seconds the alpha is 0.75.
    void Show(FormationSlot& slot, float left) override { slot.HeroGraphic().SetAlpha(left); }
};

class Explosion : public WithGraphic
{
public:
    explicit Explosion(const Json& details)
        : WithGraphic(SafeRead::Int(details, "graphic_id"_sym, -1), SafeRead::Float(details, "duration"_sym, 2))
    {
    }

private:
    void Show(FormationSlot&, float left) override
    {
        // Health is pressed under a falling line. With 200 at most and 150 left, a part of 0.8
        // allows 160 and does nothing, while 0.5 allows 100 and deals 50. Healing on the way is
        // taken off again by the next update.
        const double damage = heroToRemove->Health() - heroToRemove->MaxHealth() * left;
        if (damage > 0)
            heroToRemove->TakeDamage(damage, nullptr, HeroDamageType::Other);
    }
};

// Something leaps from a monster into the hero's face. Without a monster nothing happens, and the hero stays.
class FaceHug : public RemoveHeroAnimation
{
    static constexpr std::int32_t graphicID = 2759;
    static constexpr std::int32_t leapSequence = 5;

    void Start(Hero& hero, Monster* by) override
    {
        const FormationSlot* const slot = hero.Slot();
        // A hero without a slot is not taken either, as there is no place to leap to.
        if (!by || !slot)
            return;
        from = by->Position();
        // The goal lies above the foot of the slot, since a smaller Y is higher on the screen.
        to = slot->SlotBasePosition() + Vector2{-25, -120};
        if (!graphic)
            graphic = New<engine::Drawable>(graphicID);
        controller->GameScreen().CharacterLayer().addChild(graphic);
        graphic->SetSequence(leapSequence);
        graphic->gotoAndPlay(0);
        // The graphic is mirrored below, so a level leap to the left is 0 degrees. From (500, 300)
        // to (300, 200) it is atan2(-100, 200), about -27.
        graphic->SetRotation(std::atan2(to.y - from.y, from.x - to.x) * 180 / std::numbers::pi_v<float>);
        graphic->SetScaleX(-1);
        graphic->SetZ(9999);
        tween.Init(Bind<&FaceHug::Leap>(this), engine::SimpleTween::EaseLinear, 0, 1, 0.3f);
        // Sets the graphic at the monster before the first regular update.
        tween.ForceUpdateCall();
        tween.OnFinish = Bind<&FaceHug::Arrived>(this);
    }
    void Leap(float part)
    {
        const Vector2 way = to - from;
        // Half a sine wave makes the arc: over a distance of 300 it rises 30 at the middle and is
        // 0 at both ends.
        const float height = std::sin(part * std::numbers::pi_v<float>) * std::hypot(way.x, way.y) / 10;
        graphic->SetPosition(from + way * part - Vector2{0, height});
    }
    void Arrived()
    {
        graphic->RemoveFromParent();
        FinishAnimation();
    }

    Ref<engine::Drawable> graphic;
    Vector2 from, to;
    engine::SimpleTween tween;
};

}

// Each call makes an animation with its own hero and callback, so two of them do not drop each
// other's heroes.
Ref<RemoveHeroAnimation> RemoveHeroAnimation::GetAnimation(const Json& details)
{
    const Symbol type = SafeRead::GetSymbol(details, "type"_sym);
    if (type == "teleport"_sym)
        return New<Teleport>(details);
    if (type == "explosion"_sym)
        return New<Explosion>(details);
    if (type == "face_hug"_sym)
        return New<FaceHug>();
    return New<AtOnce>();
}

}
