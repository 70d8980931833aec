/*
 * Builds the panel that explains a slot: a title, a body and, for slots that take several
 * familiars, a counter. UpdateText chooses the words by the slot's assignment, Layout measures
 * them and sizes the background, and PointAt reads that background height to put the panel above
 * or below the slot. So after a change of text the three have to run in this order.
 */
#include "game/visuals/familiars/familiar_tip.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/items/familiar_def.h"
#include "game/game_text.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

// The width is fixed. The height holds only while the body text is at most 20 high; Layout works
// out another for longer ones.
constexpr Vector2 PanelSize{250, 148};
constexpr float BodyPadding = 8;
// PointAt uses it for both, so a change moves the panel's limits at the sides as well as its gap
// to the slot.
constexpr float Distance = 10; // from the slot, and from the sides of the screen
constexpr Color BodyColor{1, 0.92156863f, 0.015686275f, 1};

struct Words {
    std::string title;
    std::string body;
    // How many familiars the counter counts up to, the second number in "3 / 4".
    std::int32_t places = 0; // 0: no counter
};

// A type without a case gets empty texts and no counter.
Words WordsFor(const FamiliarSlot& slot)
{
    switch (slot.GetAssignmentType()) {
    case AssignmentType::None:
        return {Text("FAMILIARTIP_HIDE_ALL_TEXT"_sym, "Hide All Familiars"),
            Text("familiar_tooltip_slot_none"_sym,
                "Clicking here while holding the F key will return all familiars to your collection. To access your "
                "collection normally, click the icon without the pressing the F key.")};
    case AssignmentType::Ultimates:
        // The 4 at the end has to agree with the "four" in the text and with the number of slots
        // that UltimateBarFamiliarSlots makes.
        return {Text("FAMILIARTIP_RANDOM_ULTIMATE_TEXT"_sym, "Random Ultimate Slot"),
            Text("familiar_tooltip_slot_ultimates"_sym,
                "Place up to four familiars here to automatically activate Ultimate Abilities. Each familiar will "
                "click "
                "an off-cooldown ability every 30 seconds."),
            4};
    case AssignmentType::Clicks:
        return {Text("FAMILIARTIP_CLICKER_SLOT_TEXT"_sym, "Clicker Slot"),
            Text("familiar_tooltip_slot_clicks"_sym,
                "Place familiars here to automatically click enemies for you five times per second. With three or more "
                "familiars, gold will be instantly collected. With five familiars or more, boss sacks will be picked "
                "up "
                "right away. With six familiars assigned, distractions will be automatically clicked."),
            6};
    case AssignmentType::Seat:
        // Click damage shares the Seat type with the heroes, so only this flag tells them apart;
        // it must be set on the slot before the tip asks for its words.
        if (slot.IsClickDamage)
            return {Text("FAMILIARTIP_CLICK_DAMAGE_TEXT"_sym, "Click Damage Slot"),
                Text("familiar_tooltip_slot_seat_click"_sym,
                    "Place one familiar here to automatically spend gold to level up your click damage.")};
        return {Text("FAMILIARTIP_VALDRUN_SLOT_TEXT"_sym, "Valdrun Slot"),
            Text("familiar_tooltip_slot_seat_hero"_sym,
                "Place a familiar on a Valdrun to automatically spend gold to level up that Valdrun. Familiars will "
                "buy "
                "the number of levels selected and pop up the specialization dialog when a specialization choice is "
                "reached.")};
    case AssignmentType::UltimateSpecific:
        return {Text("FAMILIARTIP_SPECIFIC_ULTIMATE_TEXT"_sym, "Specific Ultimate Slot"),
            Text("familiar_tooltip_slot_specific_ultimate"_sym,
                "Place a familiar on a specific Ultimate Ability to automatically activate that ability whenever it is "
                "off-cooldown.")};
    case AssignmentType::BuffType:
        return {Text("FAMILIARTIP_BUFF_TYPE_TEXT"_sym, "Potion Category Slot"),
            Text("familiar_tooltip_slot_buff_type"_sym,
                "Place a familiar here, and when any Potion in this category runs out a fresh one will be activated")};
    case AssignmentType::BuffSpecific:
        return {Text("FAMILIARTIP_BUFF_SPECIFIC_TEXT"_sym, "Potion Slot"),
            Text("familiar_tooltip_slot_buff_specific"_sym,
                "Place a familiar here to activate a fresh Potion when this one runs out")};
    case AssignmentType::AutoProgress:
        return {Text("FAMILIARTIP_AUTO_PROGRESS_TEXT"_sym, "Auto Progress"),
            Text("familiar_tooltip_slot_auto_progress"_sym, "Place a familiar here to keep auto progress on")};
    }
    return {};
}

}

FamiliarTip::FamiliarTip()
    : background(New<engine::Drawable>("BGThin")),
      leftFlair(New<engine::Drawable>("BorderFlair_4")),
      rightFlair(New<engine::Drawable>("BorderFlair_4")),
      title(New<engine::Drawable>()),
      body(New<engine::Drawable>()),
      counter(New<engine::Drawable>()),
      arrow(New<engine::Drawable>("ToolTip_AboveArrow"))
{
    // Neither the panel nor its parts take the mouse, so the tip can't come between the pointer
    // and the slot it explains.
    SetMouseEnabled(false);
    SetMouseChildren(false);
    background->SetNineRect(DefaultNineRect);
    body->SetTint(BodyColor);
    rightFlair->SetScaleX(-1);
    // The counter is left out here, because Layout adds it when there is something to count.
    for (const Ref<engine::Drawable>& part : {background, title, body, rightFlair, leftFlair, arrow})
        addChild(part);
    Layout();
}

// Changes only the texts and showsCount; sizes and positions stay as they were until Layout runs.
void FamiliarTip::UpdateText(const FamiliarSlot& slot, std::int32_t count)
{
    const Words words = WordsFor(slot);
    // A count of 0 is shown, as "0 / 4". A negative count hides the counter, and so does a slot
    // type without places.
    showsCount = count >= 0 && words.places > 0;
    for (const Ref<engine::Drawable>& text : {title, counter})
        text->SetTextAreaWidth(PanelSize.x);
    // Room for the padding on both sides: 250 - 2 * 8 = 234. The widths are set before the texts
    // that are centred in them.
    body->SetTextAreaWidth(PanelSize.x - 2 * BodyPadding);
    title->SetText(words.title, "Zhavarr14", "center");
    body->SetText(words.body, "Verdana10", "center");
    if (showsCount)
        counter->SetText(base::Concat(count, " / ", words.places), "Verdana12", "center");
}

void FamiliarTip::Layout()
{
    float height = PanelSize.y;
    // The 30 is 10 above the title, 5 between title and body, and 15 below. A title of 20 and a
    // body of 60 give 110.
    if (body->TextHeight() > 20)
        height = body->TextHeight() + title->TextHeight() + 30;
    title->SetPosition({0, 10});
    body->SetPosition({BodyPadding, title->Y() + title->TextHeight() + 5});
    // Taken off first and added again only if wanted, so Layout can run any number of times as the
    // tip passes from slot to slot.
    counter->RemoveFromParent();
    if (showsCount) {
        addChild(counter);
        counter->SetPosition({0, body->Y() + body->TextHeight() + 10});
        // Grows by the counter and the gap above it, which leaves the same margin at the bottom as
        // without a counter.
        height += counter->TextHeight() + 10;
    }
    background->SetWidth(PanelSize.x);
    background->SetHeight(height);
    // Mirrored about its own origin, so 257 on the right matches -7 on the left around the panel's
    // middle at 125.
    rightFlair->SetPosition({PanelSize.x + 7, -9});
    leftFlair->SetPosition({-7, -9});
}

// The place must be in screen coordinates, as it is compared with the screen's width and top.
void FamiliarTip::PointAt(const Rect& place)
{
    const float middle = place.x + place.width / 2;
    const float height = background->Height();
    // A panel 110 high fits above only if the slot starts at 120 or lower down.
    const bool above = place.y >= height + Distance;
    const float farthest = float(engine::EngineSettings::Instance().ScreenWidth) - PanelSize.x - Distance;
    // Centred on the slot, then kept on the screen. On a screen 1280 wide, a slot at 1200 that is
    // 64 wide asks for 1107 and gets 1020. The left limit is applied last, so it wins if the
    // screen is too narrow for both.
    const float x = std::max(Distance, std::min(middle - PanelSize.x / 2, farthest));
    SetPosition({x, above ? place.y - Distance - height : place.y + place.height + Distance});
    arrow->SetScaleY(above ? -1 : 1);
    // Measured from the panel's own left side, so the arrow still points at the slot's middle when
    // the panel was pushed aside: 1232 - 1020 = 212 in that example, 125 when centred.
    arrow->SetPosition({middle - x, above ? height - 6 : 5});
}

}
