/*
 * Tells the player about parties that are stuck or complete, with marks that bounce on the parties
 * button and a text for its tooltip. Two sets of party numbers hold the state: the event handlers
 * add and remove numbers, then call UpdatePartyMarks, which rebuilds the display from the sets.
 * The sets are kept up to date while the button is hidden, so the marks are right at the next
 * update after it appears.
 */
#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_data.h"

// Marks on the button of the parties: one in the background is stuck, or has reached its goal.
namespace game
{

namespace
{

constexpr float bounceHeight = 7.5f, halfBounceTime = 0.5f;

// The shadow is added first and so lies behind the graphic. The scales multiply: 0.6 for the
// stalled mark ends as 0.36 and 1.5 for the complete one as 0.9, and the shadow's offset of 3
// becomes 1.8.
Ref<engine::Drawable> MakeMark(std::string_view graphic, float scale, const Color& tint)
{
    const auto mark = New<engine::Drawable>();
    const Ref<engine::Drawable> shadow = engine::AddGraphic(*mark, graphic, {3, 3});
    shadow->SetTint(Color::Black);
    shadow->SetScale(scale);
    engine::AddGraphic(*mark, graphic)->SetScale(scale);
    mark->SetTint(tint);
    mark->SetScale(0.6f);
    return mark;
}

// Empty for no party, the party's number for one, and a count for more: {4} gives "Party 4 has
// stopped making progress!", {2, 4} gives "You have 2 parties that are not making progress!".
std::string AlertText(const Set<std::int32_t>& parties, Symbol one, std::string_view englishOne, Symbol several,
    std::string_view englishSeveral)
{
    if (parties.Count() == 1)
        return game::Text(one, englishOne, {{"$party", *parties.begin()}});
    return parties.IsEmpty() ? "" : game::Text(several, englishSeveral, {{"$count", parties.Count()}});
}

}

void InventoryButton::AddPartyMarks()
{
    partyMarks = New<engine::Drawable>();
    partyMarks->SetMouseEnabled(false);
    partyMarks->SetMouseChildren(false);
    stalledMark = MakeMark("BlessingDialog_Note", 0.6f, {1, 0, 0, 1});
    completeMark = MakeMark("CheckmarkWhite", 1.5f, {0, 1, 0, 1});
    // Shifted so that both marks can be seen when they show together.
    completeMark->SetPosition({10, 4});
}

// --- Events of the parties

void InventoryButton::CheckCompletedParties()
{
    // Only adds. Stuck parties aren't looked for here; they are found when their background
    // progress finishes.
    for (const auto& [id, party] : UserData::Instance().UserGameInstances())
        if (party->GetIsInstanceCompleted())
            completeParties.Add(id);
    UpdatePartyMarks();
}

void InventoryButton::PartyFinishedProgress(std::int32_t partyID)
{
    const UserInstanceData* const party = UserData::Instance().GetInstanceData(partyID);
    if (party && party->GetIsInstanceStuck())
        stalledParties.Add(partyID);
    // Checks for completion as well and refreshes the marks, also when the party is unknown.
    PartyLoaded(partyID);
}

void InventoryButton::PartyLoaded(std::int32_t partyID)
{
    const UserInstanceData* const party = UserData::Instance().GetInstanceData(partyID);
    if (party && party->GetIsInstanceCompleted())
        completeParties.Add(partyID);
    UpdatePartyMarks();
}

void InventoryButton::PartyStarted(std::int32_t partyID)
{
    // The start of a party in the background must leave its marks alone.
    if (partyID != UserData::Instance().ActiveUserGameInstance)
        return;
    stalledParties.Remove(partyID);
    completeParties.Remove(partyID);
    UpdatePartyMarks();
}

void InventoryButton::SwitchingToParty(UserInstanceData& party)
{
    // A completed party keeps its mark here; PartyStarted clears both once the party is the active
    // one.
    stalledParties.Remove(party.InstanceId());
    UpdatePartyMarks();
}

void InventoryButton::TargetAreaLimitChanged(std::int32_t partyID, std::int32_t from, std::int32_t to)
{
    // A lower limit, say 300 after 500, gives a stuck party a new chance. A higher one leaves its
    // mark.
    if (to < from)
        stalledParties.Remove(partyID);
    UpdatePartyMarks();
}

void InventoryButton::PartyResetting(std::int32_t partyID)
{
    completeParties.Remove(partyID);
    UpdatePartyMarks();
}

// --- Display

void InventoryButton::UpdatePartyMarks()
{
    partyMarks->RemoveAllChildren();
    if (!stalledParties.IsEmpty())
        partyMarks->addChild(stalledMark);
    if (!completeParties.IsEmpty())
        partyMarks->addChild(completeMark);
    // With nothing to report or no button to sit on, the bounce must stop too, since it restarts
    // itself.
    if (partyMarks->NumChildren() == 0 || !buttons[Parties]->HasParent()) {
        bounce.Stop();
        partyMarks->RemoveFromParent();
        return;
    }
    addChild(partyMarks);
    setChildIndex(partyMarks, -1);
    // Placed after the children are chosen, because the bounds depend on them.
    PlacePartyMarks();
    if (!bounce.Active())
        BounceMarks(0, bounceHeight);
}

// In the middle of the button's icon.
void InventoryButton::PlacePartyMarks()
{
    const engine::DrawableButton& button = *buttons[Parties];
    const Rect marks = partyMarks->GetBounds();
    // The resting height, kept apart from the current one: a running bounce adds its offset to it
    // at each step, so a new layout takes effect without a restart.
    marksY = button.Y() + (button.Background().Height() - stalledMark->Height()) / 2 - 4;
    // The bounds may not start at 0, so their x is taken off. For a button at 88, 36 wide, and
    // marks with x 10 and width 16, this gives 88 + 10 - 10 + 2 = 90.
    partyMarks->SetX(button.X() + (button.Background().Width() - marks.width) / 2 - marks.x + 2);
    if (!bounce.Active())
        partyMarks->SetY(marksY);
}

void InventoryButton::BounceMarks(float from, float to)
{
    bounce.Init(Bind(this, [this](float y) { partyMarks->SetY(marksY + y); }), engine::SimpleTween::EaseLinear, from,
        to, halfBounceTime);
    // Runs again with the ends swapped, 0 to 7.5 and then 7.5 to 0, until UpdatePartyMarks stops
    // it.
    bounce.OnFinish = Bind(this, [this, from, to] { BounceMarks(to, from); });
}

std::string InventoryButton::PartyAlertText() const
{
    const std::string stalled
        = AlertText(stalledParties, "party_x_stuck"_sym, "Party $party has stopped making progress!",
            "x_parties_stuck"_sym, "You have $count parties that are not making progress!");
    const std::string complete
        = AlertText(completeParties, "party_x_complete"_sym, "Party $party has completed its objective",
            "x_parties_complete"_sym, "You have $count parties that have completed their objective!");
    // The line break appears only between two texts. With both sets empty the result is empty, and
    // ToolTipText falls back to the plain name.
    return base::Concat(stalled, stalled.empty() || complete.empty() ? "" : "\n", complete);
}

}
