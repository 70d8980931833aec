/*
 * Shows one stack of equal loot as a box that turns from its back to its face and can bring up a
 * full loot card. Init readies a pooled stack and must precede the other calls; Flip then runs a
 * delay, closes the back, opens the face and at last marks the flip complete. From then on the
 * pointer or a held gamepad button can show the loot card, which is placed in the dialog layer and
 * not inside the stack. Clear takes that card away and drops the loot before the stack is reused.
 */
#include "game/dialogs/chests/chest_card_stack.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/button_press_circle.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/chest_card.h"

namespace game
{

using engine::EngineSettings;
using engine::SimpleTween;

namespace
{

constexpr float halfFlip = 0.15f, longestDelay = 0.5f;
// The width at which the back needs no scaling: a stack 104 wide draws it at 0.52.
constexpr float cardBackWidth = 200;

Color BoxColor(Rarity rarity)
{
    constexpr std::array colors{Color{0.3f, 0.3f, 0.3f, 1}, Color{0.65f, 0.65f, 0.65f, 1}, Color{0, 0.624f, 0, 1},
        Color{0.059f, 0.431f, 0.729f, 1}, Color{0.624f, 0, 1, 1}, Color{1, 0.86f, 0, 1}};
    // Rarities outside the table take the nearest end, so a value of 7 gets the last colour, at
    // index 5.
    return colors[std::size_t(std::clamp(int(rarity), 0, int(colors.size()) - 1))];
}

}

ChestCardStack::ChestCardStack()
    : back(New<Drawable>("CardBack")),
      backHolder(New<Drawable>()),
      faceHolder(New<Drawable>())
{
    backHolder->addChild(back);
    const bool isConsole = engine::IsConsole();
    itemBox = engine::AddPanel(*faceHolder, isConsole ? "ConsoleBorder" : "UI_Inventory_ItemBox");
    shinyBox = engine::AddPanel(*faceHolder, "CompactHeroEquipment_Shine");
    icon = engine::AddIcon(*faceHolder, "", {64, 64});
    countText = New<engine::DropShadowText>();
    faceHolder->addChild(countText);
    // These lie over itemBox, which carries the listeners. If they took the mouse, moving across
    // the icon or number would count as leaving the box.
    for (Drawable* const part :
        {static_cast<Drawable*>(icon.Get()), static_cast<Drawable*>(countText.Get()), shinyBox.Get()}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    engine::DrawableEventDispatcher& events = itemBox->Events();
    events.MouseDown.Add(Bind<&ChestCardStack::ShowToolTipAndWaitForMouseUp>(this));
    events.MouseEnter.Add(Bind<&ChestCardStack::ShowToolTipAndWaitForMouseUp>(this));
    events.MouseExit.Add(Bind<&ChestCardStack::HideToolTipAndStopMouseUp>(this));
}

// Undoes what an earlier use may have left: the loot card of other loot, a running flip or delay,
// an open face, and a back that was scaled to nothing.
void ChestCardStack::Init(
    OstvarsGameController* of, ChestLootDetails& shown, float boxWidth, float boxHeight, std::int32_t count)
{
    controller = of;
    loot = &shown;
    totalCount = count;
    hoverCard = nullptr;
    flipComplete = false;
    flip.Stop();
    delay.Stop();
    faceHolder->RemoveFromParent();
    backHolder->SetScaleX(1);
    addChild(backHolder);
    shinyBox->SetVisible(loot->CardShininess > Shininess::Bronze);
    shinyBox->SetSequence(loot->CardShininess == Shininess::Gold ? 1 : 0);
    itemBox->SetTint(BoxColor(loot->CardRarity));
    if (aButton)
        aButton->SetAlpha(0);
    // Has to come before Layout, which places tikkorGraphic only if it exists by then.
    ShowPicture();
    Layout(std::int32_t(boxWidth), std::int32_t(boxHeight));
}

void ChestCardStack::ShowPicture()
{
    icon->SetVisible(!loot->CardTikkor);
    if (tikkorGraphic)
        tikkorGraphic->SetVisible(loot->CardTikkor);
    if (!loot->CardTikkor)
        return icon->SetGraphicByID(loot->CardGraphic);
    // Once made, the graphic is kept for later uses of the stack and merely hidden for other loot.
    // It goes in at the index of countText, so the number stays on top.
    if (!tikkorGraphic) {
        tikkorGraphic = New<TikkorPieceGraphic>();
        tikkorGraphic->SetMouseEnabled(false);
        tikkorGraphic->SetMouseChildren(false);
        faceHolder->addChildAt(tikkorGraphic, faceHolder->getChildIndex(countText));
    }
    tikkorGraphic->Init(loot->CardTikkor);
}

void ChestCardStack::Clear()
{
    // Must run while hoverCard is still held. The card hangs in the dialog layer, so removing the
    // stack from its parent would leave it on the screen, and the MouseUp listener would stay too.
    HideToolTipAndStopMouseUp();
    flip.Stop();
    delay.Stop();
    hoverCard = nullptr;
    loot = nullptr;
    RemoveFromParent();
}

void ChestCardStack::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = float(toWidth);
    height = float(toHeight);
    const bool isConsole = engine::IsConsole();
    // On a console the box is inset: a stack of 104 by 144 gets an edge of 8 and a box of 88 by
    // 128, with left at 8 - 52 = -44.
    const float edge = isConsole ? std::floor(width / 13) : 0; // 8 at full size
    const float left = edge - width / 2; // the holders stand in the middle
    const float boxWidth = width - 2 * edge, boxHeight = height - 2 * edge;
    itemBox->SetPosition({left, edge});
    itemBox->SetWidth(boxWidth);
    itemBox->SetHeight(boxHeight);
    shinyBox->SetPosition({left + 4, edge + 4});
    shinyBox->SetWidth(boxWidth - 8);
    shinyBox->SetHeight(boxHeight - 8);

    const float side = boxWidth - (isConsole ? 8 : 7);
    icon->SetSize(side, side, 1.25f);
    icon->SetPosition({left + (boxWidth - side) / 2, edge + (boxHeight - side) / 2});
    if (tikkorGraphic) {
        // The piece is scaled from a side of 64, so a box 88 wide gives 65 / 64.
        const float pieceSide = boxWidth - 23;
        tikkorGraphic->SetScale(pieceSide / 64);
        tikkorGraphic->SetPosition({left + (boxWidth - pieceSide) / 2, edge + (boxHeight - pieceSide) / 2});
    }
    const bool isLarge = isConsole && EngineSettings::Instance().ScreenHeight >= 1080;
    const std::string amount
        = loot->AddGoldAmount > 0 ? engine::Utils::FormatBigNumber(loot->AddGoldAmount) : base::Concat("x", totalCount);
    countText->SetText(amount, isLarge ? "Zhavarr20" : "Zhavarr18");
    countText->SetPosition({left + boxWidth - countText->TextWidth() - (isConsole ? 8 : 4),
        edge + boxHeight - countText->TextHeight() - (isConsole ? 12 : 3)});
    if (aButton) { // left of the amount, or in the upper corner if that is as wide as gold may be
        const float margin = 4 + std::ceil(aButton->Height() / 5); // for its ring
        // With a button 40 high the margin is 4 + 8 = 12, so the amount must start at least 24
        // plus the button's width from the left of the box. Otherwise the button moves to the top.
        const bool hasRoom = countText->X() >= left + 2 * margin + aButton->Width();
        aButton->SetPosition({left + margin, edge + (hasRoom ? boxHeight - margin - aButton->Height() : margin)});
    }

    back->SetScale(width / cardBackWidth);
    // The back is shifted left by half its width and its holder right by as much, so it covers the
    // stack exactly while its scale works about the middle.
    back->SetX(-width / 2);
    backHolder->SetX(width / 2);
    faceHolder->SetX(width / 2);
}

// --- The flip

void ChestCardStack::Flip()
{
    // The stack must already stand in its place, as the delay comes from its position on the
    // screen: at x 640 of 1280 it waits 0.25 seconds. The clamp keeps stacks beyond the edges
    // within the range, and the max avoids dividing by zero.
    const float part = float(ScreenX()) / float(std::max(EngineSettings::Instance().ScreenWidth, 1));
    delay.Start(std::clamp(part, 0.f, 1.f) * longestDelay, Bind<&ChestCardStack::CloseBack>(this), engine::Repeat::Once,
        engine::FrameTime::Real);
}

void ChestCardStack::CloseBack()
{
    flip.Init(Bind<&Drawable::SetScaleX>(backHolder), SimpleTween::EaseLinear, -1, 0, halfFlip);
    flip.OnFinish = Bind<&ChestCardStack::OpenFace>(this);
}

void ChestCardStack::OpenFace()
{
    backHolder->RemoveFromParent();
    // Set before the face is added, so that it does not appear at full width before the tween
    // begins.
    faceHolder->SetScaleX(0);
    addChild(faceHolder);
    flip.Init(Bind<&Drawable::SetScaleX>(faceHolder), SimpleTween::EaseLinear, 0, 1, halfFlip);
    flip.OnFinish = Bind<&ChestCardStack::FlipFinished>(this);
}

// --- The card under the pointer

void ChestCardStack::ShowToolTipAndWaitForMouseUp()
{
    // Entering the box and then pressing on it both lead here, so the former listener is removed
    // first or it would be added twice.
    HideToolTipAndStopMouseUp();
    // Listens to the mouse as a whole, so a release outside the box hides the card too.
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&ChestCardStack::HideToolTipAndStopMouseUp>(this));
    RollOver();
}

void ChestCardStack::HideToolTipAndStopMouseUp()
{
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&ChestCardStack::HideToolTipAndStopMouseUp>(this));
    HideRollOver();
}

void ChestCardStack::HideRollOver()
{
    // The card is detached but kept, so showing it again for the same loot needs no new one.
    if (hoverCard)
        hoverCard->RemoveFromParent();
}

void ChestCardStack::RollOver()
{
    constexpr std::int32_t noHoverEdge = 120; // at the bottom, where the buttons are
    const Vector2 screen = EngineSettings::Instance().ScreenSize();
    // On a screen 1080 high, stacks whose top is below 960 show no card.
    if (!flipComplete || float(ScreenY()) > screen.y - noHoverEdge)
        return;
    if (!hoverCard) {
        hoverCard = New<ChestCard>();
        hoverCard->Init(controller, *loot, true);
        hoverCard->SetMouseEnabled(false);
        hoverCard->SetMouseChildren(false);
        // A bronze duplicate is stamped as a duplicate; silver or better counts as upgraded.
        if (loot->CardLootAction == "disenchant"_sym) {
            if (loot->CardShininess == Shininess::Bronze)
                hoverCard->ShowDuplicateStamp(true);
            else
                hoverCard->ShowUpgradedStamp(true);
        }
        if (loot->CardHeroID > 0)
            hoverCard->ShowEquippedHero();
    }
    // The nearest the card's middle may come to the screen's edge: 5% of the screen plus half the
    // card. With a card 300 wide on 1920, x stays between 246 and 1674.
    const Vector2 edge{std::floor(screen.x * 0.05f) + float(hoverCard->FullWidth() / 2),
        std::floor(screen.y * 0.05f) + float(hoverCard->FullHeight() / 2)};
    const Vector2 middle = LocalToGlobal({width / 2, height / 2});
    Drawable& layer = *engine::DialogManager::Instance().GetDialogLayer();
    layer.addChild(hoverCard);
    layer.setChildIndex(hoverCard, -1);
    // The inner max keeps the upper bound from falling below the lower one when the card is too
    // large for the screen, because std::clamp is undefined for such bounds. Converting through
    // global coordinates is needed since the stack and the layer have different parents.
    hoverCard->SetPosition(layer.GlobalToLocal({std::clamp(middle.x, edge.x, std::max(edge.x, screen.x - edge.x)),
        std::clamp(middle.y, edge.y, std::max(edge.y, screen.y - edge.y))}));
}

// --- Gamepad

bool ChestCardStack::OnGamepadSelectionChanged(bool selected)
{
    if (!aButton) {
        // Without a button there is no prompt to fade, so losing the selection needs nothing.
        if (!selected)
            return true;
        aButton = New<engine::ConsoleButton>();
        aButton->Init(engine::ConsoleButtonData(engine::GamepadButton::A));
        aButton->SetAlpha(0);
        const auto ring = New<engine::ButtonPressCircle>(); // the card shows while the button is held
        const engine::UniformScaledGraphic& buttonIcon = *aButton->GetEmbed(0);
        ring->SetPosition(buttonIcon.Position() + buttonIcon.Size() / 2);
        ring->ShowRing(buttonIcon.Width());
        aButton->addChildAt(ring, 0);
        faceHolder->addChild(aButton);
        // The new button has no place yet; Layout works it out from the button's size and the
        // amount beside it.
        Layout(std::int32_t(width), std::int32_t(height));
    }
    if (!selected)
        HideRollOver();
    const float from = aButton->Alpha(), to = selected ? 1 : 0;
    // The time follows the distance still to go, so a fade broken off at 0.4 needs 0.06 seconds to
    // reach 1 and not the full 0.1.
    promptFade.Init(Bind<&Drawable::SetAlpha>(aButton), SimpleTween::EaseLinear, from, to, std::abs(to - from) * 0.1f);
    return true;
}

const engine::Drawable* ChestCardStack::RingedPart() const
{
    return hoverCard && hoverCard->Parent() ? hoverCard->RingedPart() : nullptr;
}

bool ChestCardStack::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The prompt must have faded in fully, so a stack that is not selected, or was selected a
    // moment ago, ignores the button.
    if (aButton && button == engine::GamepadButton::A && aButton->Alpha() >= 1) {
        if (mode == engine::GamepadButtonMode::Up)
            HideRollOver();
        else if (mode == engine::GamepadButtonMode::Down)
            RollOver();
    }
    // Reports the press as not handled even when the card was shown or hidden.
    return false;
}

}
