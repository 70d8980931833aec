/*
 * Shows how strongly a boss or a group of enemies has been powered up, with a bar that fills until
 * the next boost. Init records a monster's multiplier and Deinit forgets it; both lead to
 * ShowMonster when the display has to change. The highest field holds the multiplier on display
 * and decides whether a new one takes over. The text pulse, the bar and the fade each run on a
 * tween of their own. Monsters are held weakly, so entries whose monster is gone are skipped.
 */
#include "game/hud/boss_powerup_popup.h"

#include "engine/core/util/utils_text.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/game_text.h"
#include "game/visuals/effects/battle_text.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::string_view font = "Zhavarr26";
constexpr std::int32_t maskLayer = 53;

}

BossPowerupPopup::BossPowerupPopup()
    : message(New<engine::DropShadowText>()),
      emptyBar(New<engine::Drawable>("BossPowerupBarDark")),
      bar(New<engine::Drawable>("BossPowerupBar")),
      barMask(New<engine::Drawable>())
{
    SetName("boss powerup");
    SetMouseEnabled(false);
    SetMouseChildren(false);
    barMask->SetMask(maskLayer);
    bar->SetMaskedBy(barMask);
    // The dark bar comes first, so that the filled one lies over it.
    for (engine::Drawable* const node : {emptyBar.Get(), barMask.Get(), bar.Get(), Ref<Drawable>(message).Get()})
        addChild(node);
    message->SetColors(BattleText::Critical);
    BattleText::AddEdge(*message); // in place of the shadow
    message->SetText(game::Text("BOSSPOWERUPPOPUP_BOSS_POWERING_TEXT"_sym, "Boss Powering Up: 0x"), font, "center");
    message->SetAlpha(0);
    // The bar's size is needed to place it and is known only once its graphic has loaded.
    bar->OnGraphicLoaded.Add(Bind<&BossPowerupPopup::PlaceBar>(this));
}

void BossPowerupPopup::Init(Monster& monster, double multiplier, bool show)
{
    // With no living monster left, the old multiplier must not keep a smaller new one from being
    // shown.
    if (Empty())
        highest = 0;
    powerups[&monster] = multiplier;
    // With 3 on display, a new 2 is only recorded unless show is set, while a 4 takes over.
    if (show || multiplier > highest)
        ShowMonster(monster, multiplier);
}

bool BossPowerupPopup::Deinit(Monster& monster)
{
    const double* const found = powerups.Find(&monster);
    if (!found)
        return false;
    // Has to be read before the removal, since found points into the map. Another monster with an
    // equal multiplier passes too; the display is then just chosen anew.
    const bool wasShown = *found == highest;
    powerups.Remove(&monster);
    if (wasShown)
        ShowNextHighest();
    return true;
}

bool BossPowerupPopup::Empty() const
{
    for (const auto& [monster, multiplier] : powerups)
        if (monster)
            return false;
    return true;
}

// Shows the monster with the highest multiplier; among equals the one that grows next.
void BossPowerupPopup::ShowNextHighest()
{
    Monster* next = nullptr;
    double most = 0;
    for (const auto& [monster, multiplier] : powerups) {
        if (!monster)
            continue; // the monster has left without an event
        if (!next || multiplier > most
            || (multiplier == most && monster->PowerBoostTimer().TimeLeft() < next->PowerBoostTimer().TimeLeft())) {
            next = monster;
            most = multiplier;
        }
    }
    // If nobody is left, the last text stays as it is; hiding the popup is up to the caller.
    if (next)
        ShowMonster(*next, most);
}

void BossPowerupPopup::ShowMonster(Monster& monster, double multiplier)
{
    const std::string text = monster.Def().HasTag("boss"_sym)
        ? game::Text("boss_powering_up"_sym, "Boss Powering Up: $multiplier")
        : game::Text("enemies_powering_up"_sym, "Enemies Powering Up: $multiplier");
    const bool whole = multiplier >= 10; // the first steps are small: 1.4x would be 1x
    message->SetText(
        engine::Utils::Replace(text, "$multiplier", engine::Utils::FormatBigNumber(multiplier, whole, 4, 4, 1) + "x"),
        font, "center");
    // Must come before highest is overwritten. Falling back from 3 to 2 after a monster has left
    // changes the text without a pulse.
    if (multiplier > highest)
        pulseTween.Init(
            Bind<&BossPowerupPopup::Pulse>(this), engine::SimpleTween::EaseLinear, 0, std::numbers::pi_v<float>, 0.15f);
    highest = multiplier;

    const engine::SimpleTimer& timer = monster.PowerBoostTimer();
    // A timer of 10 with 4 left starts the bar at 0.6, and the tween covers the rest in those 4. A
    // timer without a duration gives a full bar.
    const float filled = timer.Duration() > 0 ? 1 - timer.TimeLeft() / timer.Duration() : 1;
    barTween.PlayCondition = timer.PlayCondition; // the timer rests while the shop is open
    barTween.Init(Bind<&BossPowerupPopup::FillBar>(this), engine::SimpleTween::EaseLinear, filled, 1, timer.TimeLeft());
    barTween.ForceUpdateCall();
}

void BossPowerupPopup::Pulse(float angle)
{
    // The angle runs from 0 to pi, so the scale rises from 1 to 1.0625 halfway and returns to 1.
    const float scale = 1 + 0.0625f * std::sin(angle);
    message->SetScale(scale);
    // Scaling works from the top left corner, so the text is moved back by half its growth to keep
    // its middle in place. At 1.0625 a text area 200 wide moves left by 6.25.
    message->SetPosition(Vector2{message->TextAreaWidth(), message->TextHeight()} * ((1 - scale) / 2));
}

void BossPowerupPopup::FillBar(float part)
{
    // The bar itself never changes size; the mask uncovers its left part. At 0.6 a bar 200 wide
    // shows 120.
    barMask->Sprite().SetAsBox(
        static_cast<std::int32_t>(part * bar->Width()), static_cast<std::int32_t>(bar->Height()), Color::White);
}

void BossPowerupPopup::Layout(std::int32_t toWidth)
{
    // Kept because PlaceBar also runs when the graphic loads, outside any layout.
    width = toWidth;
    message->SetTextAreaWidth(static_cast<float>(width));
    PlaceBar();
}

void BossPowerupPopup::PlaceBar()
{
    emptyBar->SetPosition({static_cast<float>(width / 2), message->TextHeight() + bar->Height() / 2});
    bar->SetPosition(emptyBar->Position());
    // The bar is placed by its middle but the mask box by its top left corner, hence the half
    // size.
    barMask->SetPosition(bar->Position() - bar->Size() / 2);
}

void BossPowerupPopup::FadeIn()
{
    // A fade-out still running would go on lowering the alpha.
    fadeTween.Stop();
    Fade(1);
}

void BossPowerupPopup::FadeOut(Callback<void()> done)
{
    // Starts from the present alpha, so a popup that is already half faded doesn't flash up first.
    fadeTween.Init(Bind<&BossPowerupPopup::Fade>(this), engine::SimpleTween::EaseLinear, message->Alpha(), 0, 0.5f);
    fadeTween.OnFinish = std::move(done);
}

void BossPowerupPopup::Fade(float alpha)
{
    // The mask is left out, as it only cuts the bar to shape.
    for (engine::Drawable* const node : {emptyBar.Get(), bar.Get(), Ref<Drawable>(message).Get()})
        node->SetAlpha(alpha);
}

}
