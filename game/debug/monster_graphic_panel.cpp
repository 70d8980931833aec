/*
 * Shows one monster's graphic with a column of buttons that play its animations, and lets a ranged
 * monster fire real projectiles. Init chooses the monster, keeps its first attack if that is
 * ranged, fills the text fields from it and loads the graphic. The button handlers then work on
 * this stored state, so Init has to come before any of them runs. An attack arms an event on a
 * frame of the shooting animation, and that event launches the projectiles into the battle
 * screen's UI layer.
 */
#include "game/debug/monster_graphic_panel.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/projectiles/projectile_manager.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr float flight = 1200;

// Gives 0 for text that isn't an integer and for one that doesn't fit 32 bits, so "abc" and
// "3000000000" read alike.
std::int32_t ReadNumber(std::string_view text)
{
    const auto number = base::ParseInteger(text);
    return number && std::in_range<std::int32_t>(*number) ? std::int32_t(*number) : 0;
}

}

MonsterGraphicPanel::MonsterGraphicPanel(OstvarsGameController& controller)
    : controller(controller),
      background(engine::AddPanel(*this, "ContainerBox1Transparent")),
      graphic(New<Drawable>()),
      shooting(New<Drawable>()),
      attackParams(engine::AddLabel(*shooting, "", "Verdana12", {.outlined = true, .color = Color::White})),
      shootFrame(New<engine::TextField>(2, "", 4)),
      totalFrames(engine::AddLabel(*shooting, "", "Verdana12", {.outlined = true, .color = Color::White})),
      shootOffset(New<engine::TextField>(9, "", 4))
{
    background->SetAlpha(0.3f);
    background->SetMouseEnabled(false);
    attackParams->SetText("Shoot frame:\nOffset (x,y):", "Verdana12", "left", 1.8f);
    shootFrame->Layout(22, 22);
    shootOffset->Layout(64, 22);
    shooting->addChild(shootFrame);
    shooting->addChild(shootOffset);
    // Connected once for the panel's whole life, while the graphic is loaded anew for each
    // monster.
    graphic->OnGraphicReady.Add(Bind<&MonsterGraphicPanel::CountFrames>(this));
    addChild(graphic);
    AddAction("idle", Bind<&MonsterGraphicPanel::Idle>(this));
    AddAction("walk", Bind<&MonsterGraphicPanel::Walk>(this));
    AddAction("attack", Bind<&MonsterGraphicPanel::Attack>(this));
    AddAction("hit", Bind<&MonsterGraphicPanel::Hit>(this));
    AddAction("stop", Bind<&MonsterGraphicPanel::Stand>(this));
    addChild(shooting); // large monsters reach over it
}

void MonsterGraphicPanel::AddAction(std::string_view label, Callback<void()> chosen)
{
    buttons.push_back(engine::AddButton(*this, "Button_SimpleBlue", label, {55, 33}));
    buttons.back()->SetButtonText(label, "Verdana14");
    buttons.back()->SetUseDropShadow(true);
    buttons.back()->SetDropShadowTint(UIConstants::ButtonColors::BlueShadow);
    buttons.back()->OnClick = std::move(chosen);
}

// Can be called again for each further monster; what belongs to the previous one is replaced or
// cleared.
void MonsterGraphicPanel::Init(const MonsterDef& def)
{
    // Set before the graphic is loaded, because the handler for its arrival reads the frame
    // numbers from here.
    shown = &def;
    const MonsterAttack* const first = def.AvailableAttacks().empty() ? nullptr : def.AvailableAttacks().front().Get();
    const AttackAnimationInfo* const info = first ? first->GetAttackDef().AnimationInfo() : nullptr;
    // Null if the monster has no attack, if the attack has no animation info or if it isn't
    // ranged. When it is set, info is therefore not null, which the two texts below and Shoot rely
    // on.
    shot = info && info->Type == AttackType::RANGED ? first : nullptr;
    shooting->SetVisible(shot);
    shootFrame->SetText(shot ? base::Concat(info->ShootFrame()) : "");
    shootOffset->SetText(shot ? base::Concat(info->ShootOffsetX(), ",", info->ShootOffsetY()) : "");
    // An event left from the previous monster would call Shoot with this one's attack, which may
    // be null.
    graphic->ClearFrameEvents();
    graphic->LoadFromGraphicID(def.Graphic);
    Idle();
}

void MonsterGraphicPanel::Layout(std::int32_t width, std::int32_t height)
{
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    // The graphic stands a little right of the middle, away from the buttons: a panel of 380 by
    // 250 puts it at (215, 230).
    graphic->SetPosition({float(width / 2 + 25), float(height - 20)});
    attackParams->SetPosition({7, 5});
    const float x = 7 + attackParams->TextWidth() + 4;
    shootFrame->SetPosition({x, 3});
    totalFrames->SetPosition({x + 24, 8});
    shootOffset->SetPosition({x, 28});
    // The buttons are stacked upwards from the bottom in the order they were added. With a height
    // of 250 the first lands at y 213 and the second at 182.
    float y = float(height - 6);
    for (const Ref<engine::DrawableButton>& button : buttons) {
        y -= 31;
        button->SetPosition({5, y});
    }
}

void MonsterGraphicPanel::CountFrames()
{
    // Shows the number of the last frame rather than the count, in line with Attack: a sequence of
    // 20 frames gives "/19".
    const std::int32_t frames = graphic->GetSequenceLength(shown->AnimationFrames.Shoot());
    engine::ChangeText(*totalFrames, base::Concat("/", frames - 1));
}

// --- Animations

void MonsterGraphicPanel::Animate(std::int32_t sequence, Then then)
{
    // The sequence and the end behaviour are chosen before playback restarts at frame 1, so
    // pressing the same button again starts the animation over.
    graphic->SetSequence(sequence);
    graphic->SetStopAtEnd(then == Then::Stop);
    graphic->gotoAndPlay(1);
}

void MonsterGraphicPanel::Idle()
{
    Animate(shown->AnimationFrames.Idle(), Then::Repeat);
}

void MonsterGraphicPanel::Walk()
{
    Animate(shown->AnimationFrames.Walk(), Then::Repeat);
}

void MonsterGraphicPanel::Hit()
{
    // A graphic without the hit sequence plays its current one once instead of being sent to a
    // sequence it doesn't have.
    const std::int32_t sequence = shown->AnimationFrames.GetHit();
    Animate(sequence < graphic->NumSequences() ? sequence : graphic->GetSequence(), Then::Stop);
}

void MonsterGraphicPanel::Stand()
{
    // Freezes the first idle frame, where Idle would keep it moving.
    graphic->SetSequence(shown->AnimationFrames.Idle());
    graphic->gotoAndStop(1);
}

// --- Shots

void MonsterGraphicPanel::Attack()
{
    const std::int32_t sequence = shown->AnimationFrames.Shoot();
    // Without a shooting sequence the current one is played once, and nothing is fired.
    if (sequence >= graphic->NumSequences())
        return Animate(graphic->GetSequence(), Then::Stop);
    if (shot) {
        const std::int32_t last = graphic->GetSequenceLength(sequence) - 1,
                           own = shot->GetAttackDef().AnimationInfo()->ShootFrame(),
                           frame = own != 0 ? own : std::min(last, ReadNumber(shootFrame->Text()));
        // Drops the event of an earlier press, which may sit on another frame.
        graphic->ClearFrameEvents();
        // An event past the end would never be reached, so the shot is fired at once. With 20
        // frames the last is 19, and a frame of 25 takes this way; so does a sequence of a single
        // frame.
        if (last < 1 || frame > last)
            Shoot();
        else
            graphic->SetFrameEvent(sequence, frame, Bind<&MonsterGraphicPanel::Shoot>(this));
    }
    // Playback starts after the event is armed, so that an early frame can't go by before it.
    Animate(sequence, Then::Stop);
}

// Needs a ranged attack in shot. Attack checks for it, and Init clears the armed event before
// another monster can be played.
void MonsterGraphicPanel::Shoot()
{
    const AttackDef& attack = shot->GetAttackDef();
    const AttackAnimationInfo& info = *attack.AnimationInfo();
    for (std::int32_t i = 0; i < info.GetProjectileCount(attack); ++i)
        FireProjectile(info);
    shot->GetAttackDef().Deactivate();
}

void MonsterGraphicPanel::FireProjectile(const AttackAnimationInfo& info)
{
    engine::Drawable& layer = controller.GameScreen().UILayer();
    // The origin of the graphic is converted into the layer's coordinates, since the projectile
    // flies there and not in this panel. The x offset counts to the left and the y offset
    // downwards: an origin of (500, 400) with "30,-40" starts the shot at (470, 360).
    const Vector2 offset = ShootOffset(), at = layer.GlobalToLocal(graphic->LocalToGlobal({})),
                  from{at.x - offset.x, at.y + offset.y};
    if (!target)
        target = New<Target>();
    // One target is made on first use and moved for each shot. It lies level with the start, so
    // the shot flies straight to the right, here from (470, 360) to (1670, 360).
    target->SetPosition({from.x + flight, from.y});
    ProjectileManager::Instance().FireProjectile(
        controller, info.ProjectileName(), from, layer, *target, {.Details = info.AllData["projectile_details"_sym]});
}

// Both numbers or none.
Vector2 MonsterGraphicPanel::ShootOffset() const
{
    // Parts after the second are ignored, so "30,-40,7" reads as (30, -40). A number that parses
    // but doesn't fit 32 bits counts as 0 without affecting the other.
    const std::vector<std::string_view> parts = base::Split(shootOffset->Text(), ",");
    if (parts.size() < 2 || !base::ParseInteger(parts[0]) || !base::ParseInteger(parts[1]))
        return {};
    return {float(ReadNumber(parts[0])), float(ReadNumber(parts[1]))};
}

}
