/*
 * Keeps a hero's ultimate button in step with the attack behind it. Init binds the hero, hotkey
 * and ultimate; after that Update polls once in a while, and secondsShown remembers the last
 * countdown so that its start and end can be noticed. The end of a cooldown leads back into Init,
 * the start only to a new look at whether the button is enabled. A click is handed on through
 * OnUltimateUsed, as the item fires nothing itself. The tooltip listens for the pointer's release
 * and for changes of the damage only while it is open.
 */
#include "game/hud/bottombar/ultimates_bar_item.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/rules/game_rules.h"

namespace game
{

namespace
{

constexpr float iconSize = 30, iconInset = 3;
// The button's disabled look while the ultimate is queued; otherwise frame 0 is used.
constexpr std::int32_t queuedFrame = 3;

}

UltimatesBarItem::UltimatesBarItem(OstvarsGameController* controller)
    : controller(controller),
      button(engine::AddButton(*this, "UltimatesBarItem_Button", "", {ItemWidth, 38})),
      attackIcon(engine::AddIcon(*this, "", {iconSize, iconSize}, {iconInset, iconInset})),
      cooldownOverlay(engine::AddBox(*this, {iconInset, 0}, Color::Clear)),
      cooldownText(engine::AddLabel(
          *this, "", "Verdana9", {.at = {0, 20}, .width = ItemWidth, .align = "center", .outlined = true})),
      lockIcon(engine::AddGraphic(*this, "Icon_UI_Lock")),
      toolTip(New<ColoredGameToolTip>()),
      toolTipData(controller)
{
    button->SetMinimumClickRegionSize(8);
    button->ClicksAfterLongPress = false;
    button->OnClick = Bind<&UltimatesBarItem::UltimateClicked>(this);
    engine::DrawableEventDispatcher& events = button->Background().Events();
    events.MouseEnter.Add(Bind<&UltimatesBarItem::ShowToolTip>(this));
    events.MouseDown.Add(Bind<&UltimatesBarItem::ShowToolTip>(this));
    events.MouseExit.Add(Bind<&UltimatesBarItem::HideToolTip>(this));
    cooldownOverlay->SetAlpha(0.7f);
    // These lie on top of the button and would otherwise take the pointer from it, and with it the
    // clicks and the tooltip.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{attackIcon, cooldownOverlay, lockIcon}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
}

std::int32_t UltimatesBarItem::GetWidth() const
{
    return std::int32_t(button->Background().Width());
}

// Can be called again for the same or another hero. If the hero has no ultimate, ultimateAttack
// stays null, and the other methods that need it then return early.
void UltimatesBarItem::Init(Hero& of, std::int32_t key)
{
    hero = &of;
    hotkey = key;
    ultimateAttack = of.UltimateAttack();
    if (!ultimateAttack)
        return;
    button->SetName(base::Concat("ultimate ", key));
    attackIcon->SetGraphicByID(ultimateAttack->AttackIconId);
    lockIcon->SetPosition((button->Background().Size() - lockIcon->Size()) / 2);
    lockIcon->SetVisible(IsForbidden());
    // Has to be done here, since UpdateButtonEnabled leaves the button alone while the adventure
    // forbids ultimates.
    if (IsForbidden())
        button->SetEnabled(false);
    UpdateButtonEnabled();
    UpdateCooldownText();
}

void UltimatesBarItem::Update(float elapsed)
{
    const QuellaneGameInstance& party = controller->GameInstance();
    if (!hero || party.IsHeadless() || party.InOfflineMode())
        return;
    // The countdown is refreshed a little less than once a second: the tick must exceed 1, and
    // what is left over is dropped.
    cooldownTick += elapsed;
    if (cooldownTick > 1) {
        cooldownTick = 0;
        UpdateCooldownText();
    }
    // Acts only when the answer differs from the last one. allowedBefore starts as false, so the
    // first update with ultimates allowed refreshes the button.
    if (const bool allowed = hero->ShouldAllowUlts(); std::exchange(allowedBefore, allowed) != allowed)
        UpdateButtonEnabled();
}

// --- Use

bool UltimatesBarItem::IsForbidden() const
{
    const GameRules* const rules = controller->CurrentRules();
    return rules && !rules->AllowUltimates;
}

void UltimatesBarItem::UltimateClicked()
{
    if (!hero || !ultimateAttack || !hero->UltimateAttackEnabled)
        return;
    OnUltimateUsed(*hero, *ultimateAttack);
    // The handler may have fired or queued the attack, so the button is brought up to date at
    // once.
    UpdateButtonEnabled();
}

bool UltimatesBarItem::CanBeTriggered() const
{
    // Looks at the attack and the hero directly, not at the button's enabled state. An effect on
    // the hero can rule out familiars while the player may still click.
    return hero && ultimateAttack && ultimateAttack->Ready() && !ultimateAttack->Queued && hero->Alive()
        && hero->UltimateAttackEnabled && !hero->CheckHasEffect("disallow_roaming_familiar_ult_trigger"_sym, true);
}

// --- State

void UltimatesBarItem::UpdateButtonEnabled()
{
    if (!hero || !ultimateAttack || IsForbidden())
        return;
    const bool able = hero->Alive() && hero->AttacksEnabled() && hero->UltimateAttackEnabled && hero->ShouldAllowUlts();
    const bool running = hero->CurrentAttack() && hero->CurrentAttackId() == ultimateAttack->ID;
    // The frame must be set before SetEnabled below. For a button that is already disabled,
    // enabling it first forces the change that makes the new frame appear.
    const std::int32_t disabledFrame = ultimateAttack->Queued ? queuedFrame : 0;
    if (std::exchange(button->DisabledFrame, disabledFrame) != disabledFrame && !button->Enabled())
        button->SetEnabled(true); // a change from enabled to disabled shows the new frame
    // The icon is grey only if the hero can't use ultimates at all; a mere cooldown, queue or
    // running attack disables the button but leaves the icon in colour.
    button->SetEnabled(able && ultimateAttack->Ready() && !ultimateAttack->Queued && !running);
    attackIcon->SetGreyscale(!able);
}

void UltimatesBarItem::UpdateCooldownText()
{
    if (!ultimateAttack)
        return;
    // Rounded up, so 0.3 seconds left still shows as 1 and the text vanishes only when the timer
    // has run out.
    const auto seconds = std::int32_t(std::ceil(ultimateAttack->CooldownTimer()));
    const bool becameReady = seconds < 1 && secondsShown > 0, began = seconds > 0 && secondsShown < 1;
    // Must be stored before Init is called below. Init comes back to this method, and with the old
    // value it would find the ultimate newly ready again and never end.
    secondsShown = seconds;
    cooldownText->SetVisible(seconds > 0);
    cooldownOverlay->SetVisible(seconds > 0);
    if (seconds > 0)
        ShowCooldown(seconds);
    if (becameReady)
        Init(*hero, hotkey); // the ultimate may be another one by now
    else if (began)
        UpdateButtonEnabled();
}

// The shade sinks as the time runs out.
void UltimatesBarItem::ShowCooldown(std::int32_t seconds)
{
    const auto twoDigits = [](std::int32_t number) { return base::Concat(number < 10 ? "0" : "", number); };
    engine::ChangeText(*cooldownText, base::Concat(twoDigits(seconds / 60), ":", twoDigits(seconds % 60)));
    // With 15 of 60 seconds left the part is 0.25 and the height 7.5, cut to 7. The shade then
    // starts at 3 + 30 - 7 = 26, so its lower edge stays at 33, the icon's bottom. The minimum of
    // 0.01 guards against a cooldown time of zero.
    const float part = ultimateAttack->CooldownTimer() / std::max(ultimateAttack->CooldownTime(), 0.01f);
    const float height = std::trunc(std::clamp(part, 0.f, 1.f) * iconSize);
    cooldownOverlay->Sprite().SetAsBox(std::int32_t(iconSize), std::int32_t(height), Color::Black);
    cooldownOverlay->SetY(iconInset + iconSize - height);
}

// --- Tooltip, while the pointer is on the button

void UltimatesBarItem::ShowToolTip()
{
    if (!hero || !ultimateAttack)
        return;
    // Entering the button and then pressing it comes here twice. Hiding first takes the handlers
    // off before they are added again.
    HideToolTip();
    FillToolTip();
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&UltimatesBarItem::HideToolTip>(this));
    controller->ActiveCampaign().EventDispatcher().UltimateDPSChanged.Add(Bind<&UltimatesBarItem::FillToolTip>(this));
}

void UltimatesBarItem::FillToolTip()
{
    // Also runs on each change of the ultimates' damage while the tooltip is open, so everything
    // is rebuilt from the attack and the hero.
    toolTipData.Clear();
    toolTipData.BuildFrom(*ultimateAttack, *hero);
    toolTip->Init(toolTipData, {.textAlignment = "center"});
    toolTip->SetBackground("BGThin");
    toolTip->SetArrow(true, "ToolTip_AboveArrow");
    toolTip->SetGarnishes(true, true);
    toolTip->Show(
        *engine::DialogManager::Instance().TooltipLayer(), attackIcon->ScreenBounds(), ToolTipPosition::Above, 25);
}

void UltimatesBarItem::HideToolTip()
{
    // Takes off both handlers that ShowToolTip adds. It also runs when no tooltip is open, since
    // ShowToolTip starts with it.
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&UltimatesBarItem::HideToolTip>(this));
    controller->ActiveCampaign().EventDispatcher().UltimateDPSChanged.Remove(
        Bind<&UltimatesBarItem::FillToolTip>(this));
    toolTip->Hide();
}

}
