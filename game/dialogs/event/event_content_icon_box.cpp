/*
 * Shows one hero, achievement, adventure, item, empty slot or plain picture as a tile. Each Init
 * variant first calls Show, which applies a Look and clears the tooltip and the achievement, and
 * then adds what its own kind needs; that order matters, as Show would wipe out a tooltip set
 * before it. Tooltips are either a text fixed at Init or built by an OnShow callback. The gamepad
 * methods open and close that same tooltip and keep the button prompt in step with it.
 */
#include "game/dialogs/event/event_content_icon_box.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/progress/achievement_def.h"
#include "game/game_text.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float inset = 5; // of the ground; the rim hides its edges
constexpr float stripHeight = 19, tickSize = 22, titleHeight = 26, titleOverhang = 3;
constexpr std::int32_t promptSize = 24;
const Color achievementGround = Color::FromHex(0x6a4a5e);
const Color emptyGround = Color::FromHex(0x2b2042), emptyRim = Color::FromHex(0x6b5b80);
const Color ownHeroRim = Color::FromHex(0xcdf56a);

// The hero that leaves the party when the new one joins it, or could.
std::string SwapPartner(const HeroDef& hero, const OstvarsGameController& party)
{
    // The hero now in the seat comes first. If the seat is empty or this very hero sits in it, the
    // first other owned hero for that seat is taken. Without one the name stays empty, and
    // Describe leaves out the swap sentence.
    const Hero* const seated = party.GameInstance().HeroHandler().GetHeroInSeat(hero.SeatID);
    if (seated && seated->Def().ID != hero.ID)
        return seated->Def().Name();
    for (const Hero* const other : UserData::Instance().HeroHandler().GetHeroesOwnedBySeatID(hero.SeatID))
        if (other->Def().ID != hero.ID)
            return other->Def().Name();
    return {};
}

std::string Describe(const HeroDef& hero, bool isOwned, const SpecialEventYearData& year, const std::string& partner)
{
    std::string text;
    // The check for objectives also guards front(), which must not be called on an empty list.
    // Only the first objective is named.
    if (!isOwned && !year.Objectives.empty())
        text = game::Text("unlock_hero_by_completing_adventure"_sym,
            "Unlock $heroName by completing the adventure $adventureName!",
            {{"$heroName", hero.Name()}, {"$adventureName", year.Objectives.front()->Name}});
    // The blank line is added only after an unlock text, so a swap sentence on its own starts at
    // the top. With neither sentence the result is empty.
    if (!partner.empty())
        text += (text.empty() ? "" : "\n\n")
            + game::Text("hero1_swapped_with_hero2"_sym, "$hero1 can be swapped with $hero2",
                {{"$hero1", hero.Name()}, {"$hero2", partner}});
    return text;
}

}

// Members are built in the order the class declares them, and that is also the order of the
// layers: ground, picture, rim, tick. Reordering the declarations would change what covers what.
EventContentIconBox::EventContentIconBox(Vector2 size)
    : size(size),
      ground(engine::AddBox(*this, {inset, inset, size.x - 2 * inset, size.y - 2 * inset}, Color::White)),
      picture(engine::AddIcon(*this, "", {})),
      rim(engine::AddPanel(*this, "UI_Event_IconContainer", {0, 0, size.x, size.y})),
      tick(engine::AddIcon(*this, "Collections_Checkmark", {tickSize, tickSize}, {size.x - tickSize, 1})),
      tip(*this)
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{picture, rim, tick})
        part->SetMouseEnabled(false);
    if (!engine::IsConsole())
        return;
    // Exists on consoles only, so the gamepad methods test it for null before use.
    prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A, "$", "Zhavarr20", promptSize));
    prompt->SetPosition(size - Vector2{promptSize, promptSize});
    prompt->SetVisible(false);
    addChild(prompt);
}

void EventContentIconBox::AddTitle()
{
    title = engine::AddLabel(*this, "", "Verdana10", {.align = "center"});
}

float EventContentIconBox::Height() const
{
    // Includes the title, so a row that centres its tiles by height centres icon and title
    // together: 74 + 26 = 100 for a small tile.
    return size.y + (title ? titleHeight : 0);
}

void EventContentIconBox::Show(std::int32_t graphicID, const Look& look)
{
    SetName(look.name);
    if (title) {
        // Wider than the tile by 3 on both sides: 78 for a small one, starting at x = -3.
        const float width = size.x + 2 * titleOverhang;
        title->SetText(look.name, width, titleHeight, {"Verdana10", "Verdana9", "Verdana8"}, "center");
        title->SetPosition({-titleOverhang, size.y + 1});
    }
    // A tile may be filled again with something else. If the old achievement stayed, Update would
    // go on setting the tick from it.
    achievement = nullptr;
    tip.OnShow = nullptr;
    tip.SetText("");
    ground->SetTint(look.ground);
    rim->SetTint(look.rim);
    picture->SetSize(look.pictureSize, look.pictureSize, 2);
    // Centred in the tile: a picture of 50 in 72 by 74 lands at (11, 12).
    picture->SetPosition((size - Vector2{look.pictureSize, look.pictureSize}) / 2);
    picture->SetGraphicByID(graphicID);
    tick->SetVisible(look.isComplete);
}

void EventContentIconBox::Init(std::int32_t graphicID)
{
    Show(graphicID, {});
}

void EventContentIconBox::Init(HeroDef& hero, const SpecialEventYearData& year, OstvarsGameController& party)
{
    const Hero* const own = UserData::Instance().HeroHandler().GetHeroByID(hero.ID);
    // A hero may have an entry without being owned, so finding one isn't enough.
    const bool isOwned = own && own->Owned;
    Show(hero.PortraitGraphic,
        {.name = hero.Name(),
            .pictureSize = size.x - 2 * inset,
            .rim = isOwned ? ownHeroRim : Look().rim,
            .isComplete = isOwned});
    // The swap partner is looked up now, so the text keeps the party as it was at Init until the
    // next Init.
    tip.SetText(Describe(hero, isOwned, year, SwapPartner(hero, party)));
}

void EventContentIconBox::Init(AchievementDef& shown)
{
    const UserAchievementHandler& achievements = UserData::Instance().AchievementHandler();
    Show(shown.Graphic,
        {.name = shown.Name,
            .ground = achievementGround,
            .rim = Color::White,
            .isComplete = achievements.IsAchievementUnlocked(shown.ID)});
    rim->LoadFromGraphicName("UI_Event_IconContainer_Gold");
    // Only the pointer is kept, so the definition must outlive its use here. It is set after Show,
    // which clears it.
    achievement = &shown;
    tip.OnShow = Bind(this, [this](ToolTipData& data) {
        // Noted so that Update can tell when the open tooltip has fallen behind.
        shownValue = UserData::Instance().AchievementHandler().GetUserAchievementValue(achievement->ID);
        data.BuildFrom(*achievement);
    });
}

void EventContentIconBox::Update()
{
    if (!achievement)
        return;
    const UserAchievementHandler& achievements = UserData::Instance().AchievementHandler();
    tick->SetVisible(achievements.IsAchievementUnlocked(achievement->ID));
    // Shows the tooltip again only if it is open and the value has moved, say from 3 to 4, not at
    // each update.
    if (tip.IsShown() && shownValue != achievements.GetUserAchievementValue(achievement->ID))
        tip.Show();
}

void EventContentIconBox::Init(AdventureDef& adventure, const SpecialEventHandler& event)
{
    const bool isComplete = std::ranges::count(event.CompletedAdventureIDs, adventure.ID) > 0;
    Show(adventure.GraphicID, {.name = adventure.Name, .pictureSize = size.x - 2 * inset, .isComplete = isComplete});
    if (event.EventToken)
        ShowCost(adventure, *event.EventToken);
    // The adventure is captured by reference and must outlive this callback. Completion is
    // captured by value, so tick and tooltip both keep the state found at Init.
    tip.OnShow = Bind(this, [&adventure, isComplete](ToolTipData& data) {
        data.BuildFrom(adventure, !isComplete, !adventure.IsVariant());
        data.Description += base::Concat( // the tile looks as if it started the adventure
            "\n\n", game::Text("adventures_start_on_map"_sym, "Adventures start on the Campaign Map."));
    });
}

// At the lower edge.
void EventContentIconBox::ShowCost(const AdventureDef& adventure, const SpecialEventTokenInfo& token)
{
    // For a small tile 74 - 5 - 19 - 1 = 49, so the strip ends just above the lower edge of the
    // ground.
    const float y = size.y - inset - stripHeight - 1;
    const auto strip = New<engine::Drawable>();
    strip->SetMouseEnabled(false);
    // Taking the rim's index puts the strip over the picture but under the rim and the tick.
    addChildAt(strip, getChildIndex(rim));
    engine::AddBox(*strip, {inset, y, size.x - 2 * inset, stripHeight}, {0.12f, 0.07f, 0.15f, 0.75f})
        ->SetMouseEnabled(false);
    const auto icon = engine::AddIcon(*strip, "", {stripHeight, stripHeight}, {inset + 3, y});
    icon->SetMouseEnabled(false);
    icon->SetGraphicByID(token.MiniGraphicID);
    engine::AddLabel(*strip, engine::Utils::FormatBigNumber(adventure.EventTokenCost), "Verdana12",
        {.at = {inset + stripHeight + 6, y + 1}});
}

void EventContentIconBox::Init(LootDef& item, bool isWorn)
{
    const Color colour = UIConstants::RarityColors::GetRarityColor(std::int32_t(item.RarityValue()));
    // The rim takes the rarity's full colour, the ground only about a third of it, mixed into the
    // default.
    Show(item.Graphic,
        {.name = item.Name, .ground = Lerp(Look().ground, colour, 0.34f), .rim = colour, .isComplete = isWorn});
    // The callback holds its own Ref to the item, so it doesn't rely on the caller keeping one.
    tip.OnShow = Bind(this, [item = Ref(&item)](ToolTipData& data) { data.BuildFrom(*item); });
}

void EventContentIconBox::InitEmptySlot(std::int32_t silhouetteID, std::string_view heroName)
{
    // No name and no tick: both keep the defaults of Look. Grey and alpha are set on the picture
    // afterwards, as Look has no fields for them.
    Show(silhouetteID, {.ground = emptyGround, .rim = emptyRim});
    picture->SetGreyscale(true);
    picture->SetAlpha(0.38f);
    tip.SetText(game::Text(
        "gear_up_hero"_sym, "Gear up $heroName by opening event chests!", {{"$heroName", std::string(heroName)}}));
}

// --- Gamepad

bool EventContentIconBox::OnGamepadSelectionChanged(bool selected)
{
    if (prompt)
        prompt->SetVisible(selected);
    if (!selected)
        tip.Hide();
    return true; // the usual ring goes round it, and that's enough
}

bool EventContentIconBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // A toggles the tooltip. Other buttons are taken only while it is open, and then just close
    // it; otherwise they are left unhandled.
    if (mode != engine::GamepadButtonMode::Down || (button != engine::GamepadButton::A && !tip.IsShown()))
        return false;
    // With a screen height of 720, a tile whose y is 400 gets its tooltip above, one at 300 below.
    const bool isLow = ScreenBounds().y > float(engine::EngineSettings::Instance().ScreenHeight) / 2;
    tip.Position = isLow ? ToolTipPosition::Above : ToolTipPosition::Below; // cards are high
    if (tip.IsShown())
        tip.Hide();
    else
        tip.Show();
    // Hidden while the tooltip is open, and back once it closes.
    if (prompt)
        prompt->SetVisible(!tip.IsShown());
    return true;
}

// The stick puts the tooltip away, also where it leads nowhere.
bool EventContentIconBox::OnGamepadAxis(engine::GamepadAxis, engine::GamepadAxisMode mode, Vector2)
{
    if (mode == engine::GamepadAxisMode::Impulse && tip.IsShown()) {
        tip.Hide();
        if (prompt)
            prompt->SetVisible(true);
    }
    // Not reported as handled even when a tooltip was closed, so the same push can still move the
    // selection.
    return false;
}

}
