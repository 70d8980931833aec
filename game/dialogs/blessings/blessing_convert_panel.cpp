/*
 * Shows what a favor is converted into, either as an offer or as the record of a past conversion.
 * ShowChoice offers a list of targets, or all of them at once if the favor says ConvertToAll, and
 * ShowRecord lists what was earned. Both empty the tiles with Clear, add one for each target and
 * let Layout place them. The member from is set for an offer and null for a record, and Clear and
 * ConvertClicked depend on that. Whether converting is allowed is decided by the owner through
 * SetCanConvert.
 */
#include "game/dialogs/blessings/blessing_convert_panel.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/blessings/divine_favor_scroll.h"
#include "game/dialogs/blessings/favor_text.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float iconSize = 72, tileWidth = 110, tileHeight = 120;
constexpr float iconsTop = 175;
constexpr Vector2 buttonSize{192, 56};
constexpr float noteWidth = 210, consoleNoteWidth = 270, notePadding = 10, noteMarkSize = 32, margin = 14;
constexpr Color alarm = Color::FromHex(0xff5a50); // pure red is too dark on this ground

// A season takes precedence over a campaign name. With neither, the text is empty.
std::string Origin(const ResetCurrencyDef& favor)
{
    if (favor.IsSeasons)
        return game::Text("season_favor_was_limited"_sym, "$favorName was a limited time favor during a Season",
            {{"$favorName", favor.Name}});
    if (favor.CampaignName.empty())
        return {};
    return game::Text("favor_was_limited_time"_sym,
        "$favorName was a limited time favor during the $campaignName event.",
        {{"$favorName", favor.Name}, {"$campaignName", favor.CampaignName}});
}

}

BlessingConvertPanel::BlessingConvertPanel(Vector2 size)
    : size(size),
      choice(New<DivineFavorScroll>(size.x - 2 * margin, DivineFavorScroll::Arrows::IfNeeded))
{
    const engine::LabelLook centred{.width = size.x, .align = "center", .color = UIConstants::Orange};
    choiceTitle = engine::AddLabel(
        *this, game::Text("BLESSINGCONVERTPANEL_SELECT_A_TEXT"_sym, "Select a Deity"), "Zhavarr18", centred);
    choiceTitle->SetY(18);
    choice->SetPosition({margin, 46});
    choice->OnChosen = Bind<&BlessingConvertPanel::Chosen>(this);
    addChild(choice);
    title = engine::AddLabel(*this, "", "Zhavarr18", centred);
    title->SetY(iconsTop - 36);
    origin = engine::AddLabel(*this, "", "Zhavarr18", {.at = {0, iconsTop - 84}, .width = size.x, .align = "center"});
    fromIcon = engine::AddIcon(*this, "", {iconSize, iconSize});
    arrow = engine::AddGraphic(*this, "BlessingsDialog_Convert_Arrow");
    arrow->SetTint(UIConstants::LightBlue);
    owned = engine::AddLabel(*this, "", "Verdana14", {.width = size.x, .align = "center"});
    owned->SetY(size.y - buttonSize.y - 58);
    noteBox = engine::AddPanel(*this, "FancyInnerContainerBox");
    noteMark = engine::AddIcon(*this, "BlessingDialog_Note", {noteMarkSize, noteMarkSize});
    if (engine::IsConsole())
        note = engine::AddLabel(*this, "", "Verdana15", {.width = consoleNoteWidth});
    else
        note = engine::AddLabel(*this, "", "Verdana12", {.width = noteWidth});
    secondaryNote = engine::AddLabel(*this, "", "Verdana11", {.width = noteWidth, .color = UIConstants::LighterGrey});
    convertButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("CONVERT_TEXT"_sym, "Convert"),
        buttonSize, {std::floor((size.x - buttonSize.x) / 2), size.y - buttonSize.y - margin});
    convertButton->OnClick = Bind<&BlessingConvertPanel::ConvertClicked>(this);
}

void BlessingConvertPanel::ShowChoice(ResetCurrencyDef& favor)
{
    from = &favor;
    std::vector<ResetCurrencyDef*> targets;
    // IDs without a def are passed over, so targets holds no null and may end up empty.
    for (const std::int32_t id : favor.GetAllConvertToCurrencies())
        if (ResetCurrencyDef* const target = OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(id))
            targets.push_back(target);
    to = targets.empty() ? nullptr : targets.front();
    // Set before Layout runs, which checks whether origin is visible to find the highest row it
    // may use.
    origin->SetVisible(false);
    choiceTitle->SetVisible(!favor.ConvertToAll);
    choice->SetVisible(!favor.ConvertToAll);
    owned->SetVisible(!favor.ConvertToAll);
    convertButton->SetVisible(true);
    // Starts disabled on each call, so the owner has to call SetCanConvert after ShowChoice and
    // not before.
    convertButton->SetEnabled(false);
    if (!favor.ConvertToAll) {
        choice->Init(targets, to);
        ShowTarget();
        return;
    }
    Clear();
    for (const ResetCurrencyDef* const target : targets)
        AddTile(*target, FavorAmount(favor.GetConversionAmount(target->ID, ConvertAmountType::ConvertFullAmount)));
    Layout(game::Text("BLESSINGCONVERTPANEL_YOU_WILL_TEXT"_sym, "You will receive"));
}

void BlessingConvertPanel::ConvertClicked()
{
    // A null target tells the receiver that the favor is converted into all its targets. It is
    // also null if a choice was offered but no target was found.
    if (from) // none while no favor is known
        OnConvert(*from, from->ConvertToAll ? nullptr : to);
}

void BlessingConvertPanel::Chosen(ResetCurrencyDef& target)
{
    to = &target;
    ShowTarget();
}

// Replaces the single tile with one for the chosen target, with a bonus above 0 added in brackets.
// Without a target no tile is made and the line about the amount owned is emptied. If there is a
// target, from must be set, which ShowChoice does before the list can report a choice.
void BlessingConvertPanel::ShowTarget()
{
    Clear();
    if (to) {
        const double bonus = from->GetConversionAmount(to->ID, ConvertAmountType::ConvertBonusAmount);
        std::string amount = FavorAmount(from->GetConversionAmount(to->ID, ConvertAmountType::ConvertBaseAmount));
        if (bonus > 0)
            amount += base::Concat(" (+", engine::Utils::FormatBigNumber(bonus, true), ")");
        AddTile(*to, amount);
        const std::string held = engine::Utils::FormatBigNumber(to->CurrentAmount, true);
        engine::ChangeText(*owned,
            base::Concat(game::Text("BLESSINGCONVERTPANEL_YOU_CURRENTLY_TEXT"_sym, "You currently have"), " x", held,
                " ", to->NameFor(held)));
    } else
        engine::ChangeText(*owned, "");
    Layout(game::Text("BLESSINGCONVERTPANEL_YOU_WILL_TEXT"_sym, "You will receive"));
}

void BlessingConvertPanel::ShowRecord(const ResetCurrencyDef& favor, const ConvertData& record)
{
    // Has to come before Clear, which would otherwise put the icon of the last offered favor back.
    // It also makes ConvertClicked do nothing.
    from = nullptr;
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{choiceTitle, choice, owned, convertButton})
        part->SetVisible(false);
    origin->SetVisible(engine::IsConsole());
    engine::ChangeText(*origin, Origin(favor));
    SetNote("", "");
    Clear();
    for (const auto& [id, amount] : record.EarnedByCurrencyID)
        if (const ResetCurrencyDef* const target = OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(id))
            AddTile(*target, FavorAmount(amount));
    fromIcon->SetGraphicByID(FavorIcon(favor));
    Layout(game::Text("BLESSINGCONVERTEDPANEL_YOU_RECEIVED_TEXT"_sym, "You Received"));
}

void BlessingConvertPanel::Clear()
{
    // The tiles are children of the panel as well as entries of the vector, so they must leave the
    // panel too or they would stay on screen.
    for (const Ref<engine::Drawable>& tile : tiles)
        tile->RemoveFromParent();
    tiles.clear();
    if (from)
        fromIcon->SetGraphicByID(FavorIcon(*from));
}

// The amount must hold at least one character, as substr(1) throws on an empty one.
void BlessingConvertPanel::AddTile(const ResetCurrencyDef& favor, std::string_view amount)
{
    const auto tile = New<engine::Drawable>();
    engine::AddIcon(*tile, "", {iconSize, iconSize}, {(tileWidth - iconSize) / 2, 0})->SetGraphicByID(FavorIcon(favor));
    const engine::LabelLook look{.at = {0, iconSize + 6}, .width = tileWidth, .align = "center", .outlined = true};
    engine::AddLabel(*tile, amount, "Zhavarr18", look);
    engine::AddLabel(*tile, favor.NameFor(amount.substr(1)), "Verdana12", // without its x
        {.at = {0, iconSize + 30}, .width = tileWidth, .align = "center", .color = UIConstants::LightBlue});
    addChild(tile);
    tiles.push_back(tile);
}

// Many tiles move closer together. If their icons would touch, they become smaller and stand in rows.
void BlessingConvertPanel::Layout(std::string_view heading)
{
    engine::ChangeText(*title, heading);
    constexpr Vector2 arrowSize{53, 30};
    constexpr float gap = 16, highestTop = 60;
    // The source icon, the arrow and two gaps take 72 + 53 + 32 = 157, and room is what remains
    // for the tiles.
    const float head = iconSize + arrowSize.x + 2 * gap, room = size.x - 2 * margin - head;
    const auto count = float(tiles.size());
    // With no tiles the division by count is skipped. In a room of 500, 3 tiles keep the full step
    // of 110, while 5 tiles move together to (500 - 110) / 5 = 78.
    Vector2 step{tiles.empty() ? 0 : std::min(tileWidth, (room - tileWidth) / count), 0};
    float scale = 1, columns = count, top = iconsTop;
    // Below 72 the icons would overlap, so rows are used. 6 tiles in a room of 500 would have a
    // step of 65.
    if (count > 1 && step.x < iconSize) {
        // The rows may begin higher than a single row, unless the origin text stands there.
        top = origin->Visible() ? iconsTop : highestTop;
        const float height = size.y - buttonSize.y - 2 * margin - top;
        const auto places = [&] { return columns * std::floor(height / (tileHeight * scale)); };
        // Shrinks by steps of 0.05 until all tiles have a place or the scale is down to about 0.2.
        // With a room of 500 and a height of 300, full size gives 4 columns by 2 rows. 10 tiles
        // don't fit at 0.95 either, but at 0.9 there are 5 columns by 2 rows.
        for (columns = std::floor(room / tileWidth); places() < count && scale > 0.2f;) {
            scale -= 0.05f;
            columns = std::floor(room / (tileWidth * scale));
        }
        step = Vector2{tileWidth, tileHeight} * scale;
    }
    title->SetY(top - 36);
    // Centres the source icon, arrow and tiles as one block.
    const float x = std::floor((size.x - head - step.x * columns) / 2);
    fromIcon->SetPosition({x, iconsTop});
    arrow->SetPosition({x + iconSize + gap, iconsTop + (iconSize - arrowSize.y) / 2});
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        // Fills row by row: with 5 columns, tile 7 goes to row 1, column 2, both counted from 0.
        const float row = std::floor(float(i) / columns), column = float(i) - row * columns;
        tiles[i]->SetScale(scale);
        tiles[i]->SetPosition({std::floor(x + head + column * step.x), std::floor(top + row * step.y)});
    }
}

void BlessingConvertPanel::SetNote(std::string_view main, std::string_view secondary)
{
    engine::ChangeText(*note, main);
    engine::ChangeText(*secondaryNote, secondary);
    note->SetVisible(!main.empty());
    secondaryNote->SetVisible(!secondary.empty());
    const bool hasNote = !main.empty() || !secondary.empty();
    noteBox->SetVisible(hasNote);
    noteMark->SetVisible(hasNote);
    const engine::Arrangement box = engine::Framed(
        noteBox, notePadding, engine::Row(notePadding, {noteMark, engine::Column(4, {note, secondaryNote})}));
    // The lower edge stays fixed, so a longer note grows upwards.
    box.PlaceAt({margin, size.y - margin - box.Size().y});
}

void BlessingConvertPanel::FlashNote()
{
    // A flash under way is left to finish. Starting anew would take the half reddened tint for the
    // usual one, and the note would keep it.
    if (noteFlash.Active())
        return;
    // The phase runs from 0 to pi, so the sine goes from 0 to 1 and back. The tint reaches full
    // alarm halfway and ends where it began.
    const auto redden
        = [this, usual = note->Tint()](float phase) { note->SetTint(Lerp(usual, alarm, std::sin(phase))); };
    noteFlash.Init(Bind(this, redden), engine::SimpleTween::EaseLinear, 0, std::numbers::pi_v<float>, 0.5f);
}

// The deity buttons are added only while the list is visible, so the gamepad can't reach hidden
// ones.
engine::GamepadElements BlessingConvertPanel::GamepadElements() const
{
    engine::GamepadElements elements{convertButton.Get()};
    if (choice->Visible())
        std::ranges::copy(choice->Buttons(), std::back_inserter(elements));
    return elements;
}

void BlessingConvertPanel::SetCanConvert(bool can)
{
    convertButton->SetEnabled(can);
}

}
