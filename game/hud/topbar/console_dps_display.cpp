/*
 * Arranges gold, damage and favor in three columns, each with an icon, a title, a number and a
 * small caption. The gold and damage texts belong to the base display, which also fills them; the
 * favor column is filled here after each base update. ShowChosenFigures decides which damage
 * numbers are visible, and Layout reads that to stack them. Layout also sets the fonts first,
 * since the rows follow from the text heights.
 */
#include "game/hud/topbar/console_dps_display.h"

#include "base/text.h"
#include "engine/display/ortho_camera.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/widgets/counting_text.h"

namespace game
{

namespace
{

// At this height Layout's scale is 1; other heights scale paddings and icons in proportion.
constexpr float designedHeight = 154, iconSize = 53;
const Color titleColor{1, 1, 0.6f, 1}, gainColor{1, 0.92156863f, 0.015686275f, 1};

Ref<engine::Drawable> AddTitle(engine::Drawable& to, std::string_view text)
{
    return engine::AddLabel(to, text, "Zhavarr14", {.align = "center", .outlined = true, .color = titleColor});
}

}

ConsoleDpsDisplay::ConsoleDpsDisplay(OstvarsGameController& controller) : DpsDisplay(controller)
{
    RemoveAllChildren();
    const bool isStatic = GameSettings::Instance().NewDPS;
    goldIcon = engine::AddGraphic(*this, "DPSBar_Coin");
    dpsIcon = engine::AddGraphic(*this, "DPSBar_Sword");
    favorIcon = engine::AddGraphic(*this, "DPSBar_Favor");
    goldTitle = AddTitle(*this, game::Text("GOLD_TEXT"_sym, "GOLD"));
    dpsTitle = AddTitle(*this,
        isStatic ? game::Text("CONSOLEDPSDISPLAY_STATIC_DPS_TEXT"_sym, "Static DPS")
                 : game::Text("DPS_TEXT"_sym, "DPS"));
    averageTitle = AddTitle(*this, game::Text("CONSOLEDPSDISPLAY_AVERAGE_DPS_TEXT"_sym, "Average DPS"));
    favorTitle = AddTitle(*this, "");
    favorText = engine::AddLabel(*this, "", "Zhavarr26", {.align = "center", .outlined = true});
    favorGain = engine::AddLabel(*this, "", "Verdana14", {.align = "center", .outlined = true, .color = gainColor});
    // These come from the base and went with its other children above, so they are added again.
    // The cast gives the braced list a single element type, without which the loop couldn't deduce
    // it.
    for (engine::Drawable* const text : {goldText.Get(), goldFindText.Get(),
             static_cast<engine::Drawable*>(mainDPSText), averageDPSText.Get(), averageCaption.Get()})
        addChild(text);
    goldFindText->SetTint(gainColor);
    averageCaption->SetTint(gainColor);
    goldFindGap = "\n";
    // Comes last because it sets the visibility of titles made above.
    ShowChosenFigures();
}

void ConsoleDpsDisplay::ShowChosenFigures()
{
    DpsDisplay::ShowChosenFigures();
    // The titles follow the numbers, whose visibility the base call has just settled.
    dpsTitle->SetVisible(mainDPSText->Visible());
    averageTitle->SetVisible(averageDPSText->Visible());
    averageCaption->SetVisible(!GameSettings::Instance().NewDPS);
}

void ConsoleDpsDisplay::UpdateDisplay(ActiveCampaignData* campaign)
{
    DpsDisplay::UpdateDisplay(campaign);
    ShowFavor();
}

void ConsoleDpsDisplay::ShowFavor()
{
    QuellaneGameInstance& party = controller.GameInstance();
    const ResetCurrencyDef* const currency = party.ObjectiveHandler().ResetCurrency();
    // Without a reset currency the whole column disappears, and the texts keep their last content.
    for (engine::Drawable* const node : {favorIcon.Get(), favorTitle.Get(), favorText.Get(), favorGain.Get()})
        node->SetVisible(currency);
    if (!currency)
        return;
    const Quad favor = party.ResetHandler().GenerateCurrentResetInfo()->ResetCurrency, held = currency->CurrentAmount;
    ChangeText(*favorTitle, base::ToUpper(currency->ShortName), titleFont);
    ChangeText(*favorText, base::Concat("+", engine::Utils::FormatBigNumber(favor)), numberFont); // not what is held
    // Nothing held means nothing to compare with, and the division below would be by zero. A favor
    // of 50 with 200 held is an increase of 25 percent.
    favorGain->SetVisible(held != 0);
    if (held != 0)
        ChangeText(*favorGain,
            base::Concat("+", engine::Utils::FormatBigNumber(favor / held * 100), "%\n",
                game::Text("increase_capitalized"_sym, "Increase")),
            captionFont);
}

void ConsoleDpsDisplay::SetFonts()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // The enlarged case matters only to the number font: a screen 720 high gets 18 with it and 14
    // without it, while titles and captions stay at 9.
    const bool isLarge = screen.ScreenHeight >= 1080;
    // An enlarged interface is lower, but draws 18 as large as 26.
    const bool isEnlarged = screen.Default2DCamera && screen.Default2DCamera->PixelSize().y >= 1080;
    titleFont = isLarge ? "Zhavarr14" : "Zhavarr9";
    numberFont = averageFont = isLarge ? "Zhavarr26" : isEnlarged ? "Zhavarr18" : "Zhavarr14";
    captionFont = isLarge ? "Verdana14" : "Verdana9";
    // Puts each text in again unchanged, just to give it the new font.
    const auto use = [this](std::string_view font, std::initializer_list<engine::Drawable*> texts) {
        for (engine::Drawable* const text : texts)
            ChangeText(*text, std::string(text->Text()), font);
    };
    use(titleFont, {goldTitle.Get(), dpsTitle, averageTitle, favorTitle});
    // mainDPSText is left out, as Layout gives it this font after setting up its resizing.
    use(numberFont, {goldText.Get(), averageDPSText, favorText});
    use(captionFont, {goldFindText.Get(), favorGain});
    ChangeText(*averageCaption, game::Text("AVERAGE_TEXT"_sym, "Average"), captionFont);
}

void ConsoleDpsDisplay::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    // Pairs with the decrement at the end; a return in between would leave the count raised.
    IncrementUnbakeableComponents();
    width = toWidth;
    height = toHeight;
    SetFonts();
    const float scale = float(height) / designedHeight, padding = 5 * scale, half = iconSize / 2 * scale;
    // A width of 620 at scale 1 gives a padding of 5, columns of (620 - 20) * 0.33 = 198 and a
    // next of 208, so they start at 0, 208 and 416.
    const float column = (float(width) - 4 * padding) * 0.33f, next = 2 * padding + column;
    const float titleY = padding + 2 * half + padding / 2, numberY = titleY + goldTitle->TextHeight(),
                captionY = numberY + goldText->TextHeight();
    // x is the column's left edge; the area's width is what lets centred text sit in the middle.
    const auto place = [column](engine::Drawable& text, float x, float y) {
        text.SetTextAreaWidth(column);
        text.SetPosition({x, y});
    };
    float x = 0;
    for (engine::Drawable* const icon : {goldIcon.Get(), dpsIcon.Get(), favorIcon.Get()}) {
        icon->SetScale(0.8f * scale);
        icon->SetPosition(Vector2{x + column / 2, padding + half} - icon->Size() / 2);
        x += next;
    }
    place(*goldTitle, 0, titleY);
    place(*goldText, 0, numberY);
    place(*goldFindText, 0, captionY);

    place(*dpsTitle, next, titleY);
    place(*mainDPSText, next, numberY);
    mainDPSText->EnableDynamicResizing(std::int32_t(column), narrowFont);
    mainDPSText->SetText(std::string(mainDPSText->Text()), numberFont);
    const bool isBelow = mainDPSText->Visible(); // the other number
    const float end = float(height) - 4 * scale; // of the room inside the panel's rim
    // Under the main number, the average's title and number would end at 2 * captionY - titleY.
    // What exceeds the room is split over the two gaps. With titleY 60, numberY 75, captionY 110
    // and end 150 the excess is 10 and closer is 5: the title moves from 110 to 105, the number
    // from 125 to 115, and its 35 units end at 150.
    const float closer = isBelow ? std::max(0.f, 2 * captionY - titleY - end) / 2 : 0; // to the text above, for both
    // Without the main number the average takes its rows, level with the other columns.
    const float averageY = isBelow ? captionY - closer : titleY;
    place(*averageTitle, next, averageY);
    place(*averageDPSText, next, averageY + numberY - titleY - closer);
    place(*averageCaption, next, captionY);

    place(*favorTitle, 2 * next, titleY);
    place(*favorText, 2 * next, numberY);
    place(*favorGain, 2 * next, captionY);
    DecrementUnbakeableComponents();
}

Vector2 ConsoleDpsDisplay::GoldIconPosition() const
{
    const Rect icon = goldIcon->ScreenBounds();
    // The middle of the icon's width, four fifths of the way down: an icon of 40 by 40 at (100,
    // 50) gives (120, 82) on the screen.
    return icon.Position() + Vector2{icon.width / 2, icon.height * 0.8f};
}

}
