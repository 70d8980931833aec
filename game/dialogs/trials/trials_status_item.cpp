/*
 * Builds and fills one message row: the portrait of the sender's hero on the left, a bubble with
 * name, age and text beside it, and a dot for new messages. The constructor makes the children
 * once and Init only changes what they show. Layout measures the texts, so it has to run after
 * Init, or Height() still belongs to the former message.
 */
#include "game/dialogs/trials/trials_status_item.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_sending_stone_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/dialogs/trials/trials_simple_shapes.h"

namespace game
{

namespace
{

constexpr float side = 48, inset = 4, padding = 8;

}

TrialsStatusItem::TrialsStatusItem()
    : ground(engine::AddPanel(*this, "Trials_Slot", {0, 0, side, side})),
      portrait(engine::AddIcon(*this, "", {side - 2 * inset, side - 2 * inset}, {inset, inset})),
      bubble(New<TrialsSimpleMessageBackground>())
{
    addChild(bubble);
    name = engine::AddLabel(*this, "", "Verdana12", {.color = TrialsLook::Honey});
    age = engine::AddLabel(*this, "", "Verdana10", {.color = TrialsLook::Pale});
    message = engine::AddLabel(*this, "", "Verdana12");
    dot = engine::AddGraphic(*this, "circle_8");
    dot->SetTint(TrialsLook::Lime);
}

// The seat may be empty by now.
void TrialsStatusItem::Init(const TrialsSendingStoneDef& stone, bool isNew)
{
    const std::vector<Ref<TrialsPlayerDef>>& seats = stone.Campaign->Players;
    const auto seat = std::size_t(stone.PlayerIndex);
    // A negative index turns into a huge one by the cast and fails the range check too. An open
    // seat counts as no sender, which leaves the name empty and shows the picture for nobody.
    const TrialsPlayerDef* const sender = seat < seats.size() && !seats[seat]->Open() ? seats[seat].Get() : nullptr;
    const HeroDef* const hero = sender ? sender->GetHeroDef() : nullptr;
    if (hero)
        portrait->SetGraphicByID(hero->PortraitGraphic);
    else
        portrait->SetGraphicByName("Trials_Nobody");
    TrialsLook::ShowPlayerName(*name, sender ? sender->Name() : std::string());
    engine::ChangeText(*age, "- " + stone.TimeAgo());
    TrialsLook::ShowPlayerName(*message, stone.Message);
    dot->SetVisible(isNew);
}

void TrialsStatusItem::Layout(std::int32_t width)
{
    bubble->SetPosition({side + inset, 0});
    // This first pass knows only the width. It comes before BackgroundX() is read; the second pass
    // below adds the height, which depends on the wrapped message.
    bubble->Layout(width - std::int32_t(bubble->X()));
    const float left = bubble->X() + float(bubble->BackgroundX()) + padding;
    message->SetTextAreaWidth(float(width) - left - padding);
    engine::Column(2, {engine::Row(4, {name, age}), message}).PlaceAt({left, 5});
    // Never lower than the portrait's slot of 48. A message at y 22 with a text height of 40.3
    // ends at 62.3, which is rounded up to 63 and gives 70.
    height = std::max(side, std::ceil(message->Y() + message->TextHeight()) + 7);
    bubble->Layout(width - std::int32_t(bubble->X()), std::int32_t(height));
    dot->SetPosition({float(width) - 14, 6});
}

}
