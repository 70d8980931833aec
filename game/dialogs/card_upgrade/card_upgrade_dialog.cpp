/*
 * Asks the player to confirm a card upgrade, then plays what the server answers. Confirm locks the
 * dialog through Waiting and calls OnConfirm; the answers enter a queue by HandleLootAction, and
 * Answered tells that the reply is complete. ShowNext takes one action at a time, each animation
 * ends by calling it again, and an empty queue leads to Finished, which unlocks the dialog. All
 * animations share one tween, so each step starts the next from its OnFinish.
 */
#include "game/dialogs/card_upgrade/card_upgrade_dialog.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/chest_card.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr std::int32_t width = 672, height = 480;
constexpr float margin = 40;
constexpr Vector2 cardPlace{width / 2, 285}, portraitPlace{width / 4, height - 40}, buttonSize{150, 60};
constexpr float turnTime = 0.2f, flashTime = 0.3f;

}

CardUpgradeDialog::CardUpgradeDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>("", width, height, Bind<&CardUpgradeDialog::Close>(this))),
      portrait(New<engine::Drawable>()),
      cardBack(New<ChestCard>()),
      card(New<ChestCard>())
{
    addChild(frame);
    portrait->SetMouseEnabled(false);
    portrait->SetPosition(portraitPlace);
    portrait->SetScale(2);
    addChild(portrait);
    // Both cards share one place, so that the front can take over from the back in mid-turn.
    for (const Ref<ChestCard>& each : {cardBack, card}) {
        each->SetMouseEnabled(false);
        each->SetMouseChildren(false);
        each->SetPosition(cardPlace);
        addChild(each);
    }
    text = engine::AddLabel(*this, "", "Verdana16", {.width = width - 2 * margin, .align = "center"});
    const Vector2 at{(width - buttonSize.x) / 2, height - buttonSize.y - 30};
    confirmButton = engine::AddButton(*this, "Button_SimpleGreen", " ", buttonSize, at);
    confirmButton->OnClick = Bind<&CardUpgradeDialog::Confirm>(this);
    againButton
        = engine::AddButton(*this, "Button_SimpleGreen", " ", buttonSize, {width - buttonSize.x - margin, at.y});
    againButton->OnClick = Bind<&CardUpgradeDialog::DoAgain>(this);
    DialogWidth = width;
    DialogHeight = height;
    if (!engine::IsConsole())
        return;
    confirmButton->SetConsoleButton(engine::GamepadButton::A);
    againButton->SetConsoleButton(engine::GamepadButton::Y);
    SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
}

void CardUpgradeDialog::Show(OstvarsGameController* of, std::string_view title, std::string_view description,
    std::string_view confirmText, std::string_view doAgainText)
{
    controller = of;
    // The callback of the last use is dropped, so the opener has to set OnConfirm after Show and
    // before the player confirms.
    OnConfirm = nullptr;
    hasAgainText = !doAgainText.empty() && GameSettings::Instance().QOLUpdate;
    frame->SetTitle(title);
    frame->Layout(width, height);
    text->SetPosition({margin, frame->BottomOfTitleBar() + 8});
    engine::ChangeText(*text, description);
    confirmButton->SetButtonText(confirmText, "Zhavarr20");
    againButton->SetButtonText(doAgainText, "Zhavarr20");
    const std::vector<Ref<LootDef>>& items = OstvarsGameDataSet::Instance().LootDefines();
    // The first item just serves to fill the back. Begin keeps a back without a loot definition
    // hidden.
    if (!items.empty())
        cardBack->Init(controller, *items.front()->GetChestCardDef(), false);
    Begin();
    ShowDialog();
}

// Returns to the state before confirming, both for a new showing and for another go. The
// permission to go again is renewed too, until SetBuffsRemaining takes it away.
void CardUpgradeDialog::Begin()
{
    isConfirmed = false;
    mayDoAgain = hasAgainText;
    Waiting = false;
    card->SetVisible(false);
    portrait->SetVisible(false);
    // Hiding the dialog in mid-turn can leave the back narrowed.
    cardBack->SetScale(1);
    cardBack->SetVisible(cardBack->GetLootDef());
    ShowButtons();
}

// The buttons follow from the flags: first confirm alone, then nothing to press while waiting,
// then the again button if allowed. Call this after changing a flag, since nothing else updates
// them.
void CardUpgradeDialog::ShowButtons()
{
    confirmButton->SetVisible(!isConfirmed);
    againButton->SetVisible(isConfirmed && mayDoAgain && !Waiting);
    frame->CloseButton().SetVisible(!Waiting);
    if (BottomContextMenu())
        BottomContextMenu()->SetVisible(!Waiting);
    AllowClose = !Waiting;
}

// --- The player's actions

void CardUpgradeDialog::Confirm()
{
    // The gamepad calls this directly, whether or not the button is visible, so the state is
    // tested here as well.
    if (Waiting || isConfirmed)
        return;
    isConfirmed = true;
    Waiting = true;
    ShowButtons();
    // The flags are set before the call, because an answer that came within it would clear
    // Waiting, and setting it afterwards would lock the dialog for good.
    OnConfirm();
}

void CardUpgradeDialog::DoAgain()
{
    if (Waiting || !isConfirmed || !mayDoAgain)
        return;
    // Begin clears isConfirmed, without which Confirm would return at once.
    Begin();
    Confirm();
}

void CardUpgradeDialog::SetBuffsRemaining(std::int32_t count)
{
    // This can only take the permission away; a later positive count doesn't bring it back before
    // the next Begin. The button itself changes with the next ShowButtons, for example in
    // Finished.
    mayDoAgain = mayDoAgain && count > 0;
}

void CardUpgradeDialog::Close()
{
    if (!Waiting)
        Hide();
}

void CardUpgradeDialog::FinishHide()
{
    // The tween and the timer hold callbacks that use the shown item, so they stop before it is
    // released. Actions not yet played are dropped.
    tween.Stop();
    timer.Stop();
    actions.clear();
    isPlaying = false;
    Waiting = false;
    shown = nullptr;
    Dialog::FinishHide();
}

bool CardUpgradeDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode == engine::GamepadButtonMode::Down && button == engine::GamepadButton::A)
        Confirm();
    else if (mode == engine::GamepadButtonMode::Down && button == engine::GamepadButton::Y)
        DoAgain();
    else
        return Waiting || Dialog::OnGamepadOwnerButton(button, mode);
    return true;
}

// --- Answers of the server

void CardUpgradeDialog::HandleLootAction(const Json& action)
{
    // During an animation the action just waits in the queue, and the end of that animation picks
    // it up.
    actions.push_back(action);
    if (!isPlaying)
        ShowNext();
}

void CardUpgradeDialog::Answered()
{
    // If an animation is still running, the lock stays until the queue has been played.
    if (!isPlaying)
        Finished();
}

void CardUpgradeDialog::Finished()
{
    isPlaying = false;
    Waiting = false;
    ShowButtons();
}

void CardUpgradeDialog::ShowNext()
{
    if (actions.empty()) {
        Finished();
        return;
    }
    // The action leaves the queue before it is examined, so one that is skipped can't come up
    // again.
    const Json action = std::move(actions.front());
    actions.pop_front();
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(SafeRead::Int(action, "hero_id"_sym));
    const LootDef* const item = hero ? hero->GetLootBySlotID(SafeRead::Int(action, "slot_id"_sym)) : nullptr;
    const std::string kind = SafeRead::GetString(action, "action"_sym);
    // Actions of other kinds, or for a hero or item that isn't found, are passed over in favor of
    // the next one.
    if (!item || (kind != "level_up_loot" && kind != "gild_loot")) {
        ShowNext();
        return;
    }
    isPlaying = true;
    // The animation changes level, rarity and gild on a copy, so the hero's own item stays as it
    // is.
    shown = item->Copy();
    const std::int32_t level = SafeRead::Int(action, "enchant_level"_sym);
    if (kind == "level_up_loot") {
        // The server sends the level after the upgrade: level 12 with an amount of 5 starts the
        // count at 7. An amount above the level starts it at 0.
        const std::int32_t before = std::max(level - SafeRead::Int(action, "amount"_sym), 0);
        shown->Enchant = before;
        ShowCard();
        tween.Init(Bind<&engine::Drawable::SetAlpha>(card.Get()), SimpleTween::EaseLinear, 0, 1, 0.8f);
        // ShowCard has just made the card opaque; applying the first step now keeps it from
        // appearing in full before it fades in.
        tween.ForceUpdateCall();
        tween.OnFinish = Bind(this, [this, before, level] { CountLevels(before, level); });
    } else {
        shown->Enchant = level;
        shown->SetRarity(GetRarity(SafeRead::Int(action, "new_rarity"_sym, -1), Rarity::Common));
        // The new gild is held back until the shake is over, so the card turns up with its old
        // one. The clamp keeps the number within 0 to 2 before the cast.
        newGild = Shininess(std::clamp(SafeRead::Int(action, "gild_level"_sym), 0, 2));
        TurnOver();
    }
}

// Builds the front anew from the shown copy, and undoes the fading, scaling and shifting of
// earlier animations.
void CardUpgradeDialog::ShowCard()
{
    card->Init(controller, *shown->GetChestCardDef(), true, shown->Enchant);
    card->SetVisible(true);
    card->SetAlpha(1);
    card->SetScale(1);
    card->SetPosition(cardPlace);
}

void CardUpgradeDialog::CountLevels(std::int32_t from, std::int32_t to)
{
    tween.Init(Bind(this,
                   [this](float level) {
                       // The tween passes fractions, and the card is refreshed only when the whole
                       // level changes.
                       if (const double whole = std::floor(level); shown->Enchant != whole) {
                           shown->Enchant = whole;
                           card->SetEnchantmentValue(whole);
                           card->SetEffectDescription(shown);
                       }
                   }),
        SimpleTween::QuadEaseIn, float(from), float(to), float(to - from) * 0.05f + 0.5f);
    tween.OnFinish = Bind(this, [this, to] {
        shown->Enchant = to;
        ShowCard();
        card->Flash(flashTime, Color::White);
        ShowNext();
    });
}

// The back closes, and the front opens in its place.
void CardUpgradeDialog::TurnOver()
{
    ShowCard();
    const auto scale = [this](float open) {
        for (const Ref<ChestCard>& each : {cardBack, card}) {
            each->SetScaleX(open);
            // The card grows to 1.15 of its height as it narrows to its edge, and is back at 1
            // when fully open.
            each->SetScaleY(1.15f - 0.15f * open);
        }
    };
    // If the back is already gone, as for a second gilding in the same queue, the front itself
    // closes and opens.
    card->SetVisible(!cardBack->Visible());
    tween.Init(Bind(this, scale), SimpleTween::EaseLinear, 1, 0, turnTime);
    tween.OnFinish = Bind(this, [this, scale] {
        cardBack->SetVisible(false);
        card->SetVisible(true);
        tween.Init(Bind(this, scale), SimpleTween::EaseLinear, 0, 1, turnTime);
        tween.OnFinish = Bind<&CardUpgradeDialog::Shake>(this);
    });
}

void CardUpgradeDialog::Shake()
{
    if (const HeroDef* const wearer = OstvarsGameDataSet::Instance().GetHeroDefByID(shown->HeroID)) {
        portrait->LoadFromGraphicID(wearer->GraphicLarge());
        portrait->gotoAndPlay(0);
        portrait->SetVisible(true);
    }
    tween.Init(Bind(this,
                   [this](float left) {
                       // As left goes from 1 to 0 the angle falls from 20π to 0, which makes ten
                       // swings that slow down. Their reach shrinks from 12 to 0, so the card ends
                       // at its place.
                       const float turns = 20 * std::numbers::pi_v<float> * left * (0.75f + 0.25f * left);
                       card->SetY(cardPlace.y + 12 * left * std::sin(turns));
                   }),
        SimpleTween::EaseLinear, 1, 0, 0.7f);
    tween.OnFinish = Bind(this, [this] {
        // After a pause of half a second the card is rebuilt with its new gild, and the flash
        // covers the change.
        timer.Start(0.5f, Bind(this, [this] {
            shown->Gild = newGild;
            ShowCard();
            card->Flash(flashTime, Color::White);
            ShowNext();
        }));
    });
}

}
