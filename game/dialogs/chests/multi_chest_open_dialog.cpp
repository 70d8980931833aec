/*
 * Runs the opening of many chests, from the first flight to the close button. Show groups the loot
 * into stacks, lays out a slot for each and prepares the spin, which starts once both the dialog
 * has arrived and the spin is ready. From then on the spin's callbacks drive everything:
 * DoMoreCards releases the next chest's share of the entries, and FlyCard sends each to the slot
 * of its stack. The close button appears when the spin has ended and the last card has landed, in
 * whichever order that happens. Hide may come at any time before and stops what still runs.
 */
#include "game/dialogs/chests/multi_chest_open_dialog.h"

#include "base/text.h"
#include "engine/display/effects/filter.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/multi_chest/chest_explosion.h"
#include "game/dialogs/multi_chest/multi_chest_slot.h"
#include "game/dialogs/multi_chest/multi_chest_spin_animation.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

constexpr std::int32_t dialogWidth = 900, dialogHeight = 540;
constexpr Rect cardArea{20, 70, 858, 469};
constexpr Vector2 cardBounds{220, 320};
constexpr float padding = 15;

}

MultiChestOpenDialog::MultiChestOpenDialog(Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "TitledBackgroundBoxSolid", {0, 0, dialogWidth, dialogHeight})),
      chestGlow(New<ChestExplosion>()),
      chestSpin(New<MultiChestSpinAnimation>())
{
    DialogWidth = dialogWidth;
    DialogHeight = dialogHeight;
    // Works from the start, while the close button stays hidden until the end. So Hide has to cope
    // with cards that haven't left yet.
    SetClickBackgroundToClose(true);
    background->SetNineRect({0.49f, 0.79f, 0.5f, 0.8f});
    closeButton = engine::AddButton(*this, "CornerCloseButton", "", {42, 42}, {dialogWidth - 42, 0});
    closeButton->SetMinimumClickRegionSize(80);
    closeButton->OnClick = Bind(this, [this] { Hide(); });
    addChild(chestGlow);
    chestGlow->SetPosition({441, 568});
    addChild(chestSpin);
    chestSpin->SetPosition({440, 707});
    chestSpin->OnNewCards = Bind<&MultiChestOpenDialog::DoMoreCards>(this);
    chestSpin->OnGlow = Bind<&MultiChestOpenDialog::ShowGlow>(this);
    chestSpin->OnComplete = Bind<&MultiChestOpenDialog::SpinDone>(this);
    engine::AddLabel(*this,
        game::Text(
            "mult_chest_dialog_title"_sym, game::Text("MULTICHESTOPENDIALOG_MULTI_LOOT_TEXT"_sym, "Multi-Chest Loot")),
        "Zhavarr36", {.at = {0, 10}, .width = dialogWidth, .align = "center", .outlined = true});
}

void MultiChestOpenDialog::Show(OstvarsGameController* of, const ChestTypeDef& type, std::int32_t amount,
    const ChestLootList& loot, Callback<void()> closed)
{
    controller = of;
    callbackFunction = std::move(closed);
    timers.clear();
    // Reset before the spin is prepared, since ReadyToSpin may be called from then on.
    slideDone = readyDone = spinDone = false;
    closeButton->SetVisible(false);
    stacks = ChestLootStacks(loot);
    lootShown = 0;
    chestsLeft = amount;
    // Rounded down; an amount of 0 must not divide.
    lootPerChest = amount > 0 ? std::int32_t(loot.size()) / amount : 0;
    cardsLeft = loot.size();
    PlaceSlots();
    chestSpin->Init(type, amount, Bind<&MultiChestOpenDialog::ReadyToSpin>(this));
    ShowDialog();
}

void MultiChestOpenDialog::PlaceSlots()
{
    for (const Ref<MultiChestSlot>& slot : slots) {
        slot->Clear();
        slot->RemoveFromParent();
    }
    const std::size_t count = stacks.Representatives.size();
    if (count == 0)
        return;
    // How many times more cards fit side by side than on top of each other, about 2.66 here. For
    // 10 stacks the root of 10 / 2.66 rounds to 2 rows, which makes 5 columns. Each cell then has
    // room for 153 by 212, and the height decides the scale: 212 / 320 = 0.6625.
    const float shape = (cardArea.width / cardBounds.x) / (cardArea.height / cardBounds.y);
    const float rows = std::max(std::nearbyint(std::sqrt(float(count) / shape)), 1.f);
    const float columns = std::ceil(float(count) / rows);
    const Vector2 room{std::trunc((cardArea.width - padding * (columns + 1)) / columns),
        std::trunc((cardArea.height - padding * (rows + 1)) / rows)};
    cardScale = std::min(room.x / cardBounds.x, room.y / cardBounds.y);
    // A slot is larger than its cell by the padding on each side, while the step between slots
    // holds the padding once. So neighbours overlap by one padding, and the first column needs no
    // extra offset.
    const Vector2 edges{2 * padding, 2 * padding};
    // Slots are kept between shows. The callback is bound just once, when a slot is made; surplus
    // slots stay without a parent.
    while (slots.size() < count) {
        slots.push_back(New<MultiChestSlot>());
        slots.back()->OnCardDone = Bind<&MultiChestOpenDialog::CardDone>(this);
    }
    // Backwards, so that the first slot is added last among its siblings.
    for (std::size_t i = count; i-- > 0;) {
        MultiChestSlot& slot = *slots[i];
        slot.Init(controller, *stacks.Representatives[i],
            {.total = room + edges, .card = cardBounds * cardScale + edges, .padding = padding}, stacks.Counts[i]);
        const std::size_t column = i % std::size_t(columns), row = i / std::size_t(columns);
        slot.SetPosition(
            {cardArea.x + float(column) * (padding + room.x), cardArea.y + float(row) * (padding + room.y)});
        addChild(&slot);
    }
}

// --- The chests fly once the dialog has arrived and they can be seen

void MultiChestOpenDialog::FinishSlide()
{
    Dialog::FinishSlide();
    slideDone = true;
    CheckStart();
}

void MultiChestOpenDialog::ReadyToSpin()
{
    readyDone = true;
    CheckStart();
}

void MultiChestOpenDialog::CheckStart()
{
    // Called from both sides; the first call finds the other flag still unset and does nothing.
    if (slideDone && readyDone)
        chestSpin->Start();
}

void MultiChestOpenDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    chestSpin->Update(elapsed);
}

void MultiChestOpenDialog::ShowGlow()
{
    chestGlow->StartExplosion();
}

// The last chest holds what didn't divide evenly.
void MultiChestOpenDialog::DoMoreCards()
{
    const std::size_t left = stacks.StackOf.size() - lootShown;
    // 10 entries in 3 chests give 3, 3 and 4. With fewer entries than chests the share is 0 and
    // everything comes out of the last one.
    const std::size_t count = --chestsLeft == 0 ? left : std::min(left, std::size_t(lootPerChest));
    for (std::size_t i = 0; i < count; ++i) {
        const std::size_t entry = lootShown + i;
        if (i == 0)
            FlyCard(entry);
        else
            timers.push_back(New<engine::SimpleTimer>(0.07f * float(i), Bind(this, [this, entry] { FlyCard(entry); })));
    }
    lootShown += count;
}

void MultiChestOpenDialog::FlyCard(std::size_t entry)
{
    const std::int32_t place = stacks.StackOf[entry];
    MultiChestSlot& slot = *slots[std::size_t(place)];
    // Made when the first card of the stack flies, which spreads the work over the show; later
    // cards find it there.
    if (!slot.HasPicture())
        CacheCard(place);
    slot.FlyCard(chestGlow->Position());
}

// Many cards of a kind fly: they share one picture.
void MultiChestOpenDialog::CacheCard(std::int32_t place)
{
    const auto card = New<ChestCard>();
    ChestLootDetails& loot = *stacks.Representatives[std::size_t(place)];
    card->Init(controller, loot, true);
    if (loot.CardLootAction == "disenchant"_sym)
        card->ShowDuplicateStamp(true);
    card->SetScale(cardScale);
    const Vector2 size = Vector2{float(card->FullWidth()), float(card->FullHeight())} * cardScale;
    // The area is centred on the card's origin and uses the scaled size, so the picture is as
    // large as the card appears in its slot.
    slots[std::size_t(place)]->UpdateBitmapData(engine::CacheHelper::Cache(
        *card, {-size.x / 2, -size.y / 2, size.x, size.y}, base::Concat("multi_chest_card_", ++pictures)));
}

// --- The end

void MultiChestOpenDialog::CardDone()
{
    // Counts down from the number of entries, not stacks, so each flown card has to report exactly
    // once. One that didn't would keep the close button hidden.
    --cardsLeft;
    CheckDone();
}

void MultiChestOpenDialog::SpinDone()
{
    spinDone = true;
    CheckDone();
}

void MultiChestOpenDialog::CheckDone()
{
    if (spinDone && cardsLeft == 0)
        closeButton->SetVisible(true);
}

void MultiChestOpenDialog::Hide(bool instant)
{
    // Hiding twice would otherwise repeat the steps below.
    if (!active || hiding)
        return;
    chestSpin->Stop();
    // Pending cards would still take off in a dialog that is closing. The list is emptied before
    // the timers are stopped.
    for (const Ref<engine::SimpleTimer>& timer : std::exchange(timers, {}))
        timer->Stop();
    Dialog::Hide(instant);
    // Comes after the dialog has begun to hide, so the caller can go on to something else from
    // here.
    callbackFunction.CallOnce();
}

}
