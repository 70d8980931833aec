/*
 * Pages through the news in a panel whose height depends on the page. Init sorts the news, makes a
 * number for each and selects the newest; clicks on numbers and TurnPage lead to Select too.
 * Select fills in the page and ends in Layout, which stacks picture, numbers, text and buttons,
 * stores the height and calls ParentLayout so that the owner can resize. Both callbacks are called
 * unchecked, so they have to be bound before use.
 */
#include "game/dialogs/info/news_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_collections.h"
#include "engine/display/drawable_web_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/ostvars_utils.h"
#include "game/defs/features/news_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/scrolling_text_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr float width = 556, gap = 8, inset = 14, textHeight = 240;
// The picture's frame is 6 larger each way, which makes it 556 wide like the panel and leaves a
// border of 3.
constexpr Vector2 pictureSize{550, 212}, numberSize{40, 26}, buttonSize{100, 35};
const Color titleColor = Color::FromHex(0xffeb04);

}

NewsPanel::NewsPanel(std::string_view font)
    : pictureFrame(engine::AddPanel(*this, "BGThin")),
      textFrame(engine::AddPanel(*this, "BGThin")),
      picture(New<engine::DrawableWebGraphic>()),
      title(engine::AddLabel(*this, "", "Zhavarr22", {.width = width - 2 * inset, .color = titleColor})),
      date(engine::AddLabel(*this, "", "Verdana14", {.color = Color{0.7f, 0.7f, 0.7f, 1}})),
      contents(New<ScrollingTextBox>()),
      font(font)
{
    addChild(picture);
    addChild(contents);
    if (!engine::IsConsole())
        return;
    // The pairs hold the addresses of left and right, so the loop can fill the members themselves.
    // Elsewhere than on consoles both stay null.
    for (const auto& [prompt, button] :
        {std::pair(&left, engine::GamepadButton::LeftBump), std::pair(&right, engine::GamepadButton::RightBump)}) {
        *prompt = New<engine::ConsoleButton>();
        (*prompt)->Init(engine::ConsoleButtonData(button, "$", "Zhavarr20", std::int32_t(numberSize.y)));
        addChild(*prompt);
    }
}

float NewsPanel::Width() const
{
    return width;
}

// Can be called again. The numbers hold indexes into news, so the list and its buttons are always
// rebuilt together.
void NewsPanel::Init(UserData& user)
{
    const auto& all = OstvarsGameDataSet::Instance().NewsDefines();
    news.assign(all.begin(), all.end());
    // Stable, so news of the same timestamp keep the order of their definitions and the last one
    // counts as the newest.
    std::ranges::stable_sort(news, {}, &NewsDef::Timestamp);
    for (auto* const old : {&numbers, &buttons})
        for (const Ref<engine::DrawableButton>& button : std::exchange(*old, {}))
            button->RemoveFromParent();
    for (std::size_t i = 0; i < news.size(); ++i) {
        const auto number = engine::AddButton(*this, "Button_SimpleBlue", base::Concat(i + 1), numberSize);
        number->SetIsToggle(true); // lit while its page is read
        number->OnClick = Bind(this, [this, i] { Select(i); });
        numbers.push_back(number);
    }
    for (const Ref<engine::ConsoleButton>& prompt : {left, right})
        if (prompt)
            prompt->SetVisible(news.size() > 1);
    // With no page to select, the apology goes straight to Layout, which hides the picture's frame
    // when there is no news.
    if (news.empty()) {
        engine::ChangeText(*title, game::Text("NEWSPANEL_THERE_NO_TEXT"_sym, "There's no news to display!"));
        engine::ChangeText(*date, "00/00/0000");
        text = game::Text("SORRY_TEXT"_sym, "Sorry!");
        picture->SetVisible(false);
        return Layout();
    }
    user.SetLastNewsSeen(news.back()->ID, news.back()->Timestamp);
    Select(news.size() - 1);
}

// The index must lie within news; callers see to that.
void NewsPanel::Select(std::size_t index)
{
    selected = index;
    const NewsDef& shown = *news[index];
    for (std::size_t i = 0; i < numbers.size(); ++i)
        numbers[i]->SetToggled(i == index);
    // The size is set when the picture has arrived, and a failed load leaves it alone.
    if (!shown.PictureURL.empty())
        picture->LoadFromURL(shown.PictureURL, Bind(this, [this](bool loaded) {
            if (!loaded)
                return;
            picture->SetWidth(pictureSize.x);
            picture->SetHeight(pictureSize.y);
        }));
    pictureFrame->SetVisible(!shown.PictureURL.empty());
    // Layout looks at the frame's visibility to decide whether to leave room for a picture.
    picture->SetVisible(pictureFrame->Visible());
    engine::ChangeText(*title, shown.Title);
    engine::ChangeText(*date, shown.StartDate);
    // Kept in a member, because Layout passes it to the text box.
    text = OstvarsUtils::SwitchSanitizeLinks(shown.Content);
    for (const Ref<engine::DrawableButton>& button : std::exchange(buttons, {}))
        button->RemoveFromParent();
    if (engine::IsConsole()) // nothing there selects them
        return Layout();
    for (const NewsButton& entry : shown.Buttons) {
        // Up to 7 units fit the fixed 100 by 35: "Details" does. A longer label such as "Read
        // more" is given no fixed size.
        const bool isLong = base::CountUnits(entry.Text) > 7;
        const auto button
            = engine::AddButton(*this, "Button_SimpleBlue", entry.Text, isLong ? Vector2() : Vector2(buttonSize));
        // Holds its own copy of the entry, not a reference to the loop's variable.
        button->OnClick = Bind(this, [this, entry] { ButtonClicked(entry); });
        buttons.push_back(button);
    }
    Layout();
}

void NewsPanel::TurnPage(std::int32_t by)
{
    // The index becomes signed before the addition, so a step back from 0 gives -1 and is clamped
    // to 0 instead of wrapping. The inner max keeps the upper bound from falling below the lower
    // one when there is no news.
    const std::int32_t to = std::clamp(std::int32_t(selected) + by, 0, std::max(std::int32_t(news.size()) - 1, 0));
    // At either end the page stays the same and isn't filled in again.
    if (!news.empty() && std::size_t(to) != selected)
        Select(std::size_t(to));
}

void NewsPanel::ScrollByGamepad(Vector2 stick)
{
    contents->ScrollByGamepad(stick);
}

// Here y is the lower edge of what has been placed so far. Without a picture the numbers take 26 +
// 8 and the text 240, which makes 274; a row of buttons adds 8 + 35 for 317.
void NewsPanel::Layout()
{
    float y = 0;
    if (pictureFrame->Visible() && !news.empty()) {
        pictureFrame->SetWidth(width);
        pictureFrame->SetHeight(pictureSize.y + 6);
        picture->SetPosition({3, 3});
        y = pictureFrame->Height() + gap;
    } else
        pictureFrame->SetVisible(false);
    if (!numbers.empty()) {
        // Years of news are more than the row holds.
        const std::size_t most = engine::IsConsole() ? 9 : 12, shown = std::min(most, numbers.size());
        // Picks the stretch of numbers to show around the selected one; those outside it are
        // hidden.
        const std::size_t first = engine::Utils::FirstInView(selected, shown, numbers.size());
        for (std::size_t i = 0; i < numbers.size(); ++i)
            numbers[i]->SetVisible(i >= first && i < first + shown);
        const engine::Arrangement row = engine::Row(6, {numbers.begin(), numbers.end()});
        engine::Row(12, {left, row, right}).PlaceInMiddleOf({0, y, width, numberSize.y});
        y += numberSize.y + gap;
    }
    textFrame->SetPosition({0, y});
    textFrame->SetWidth(width);
    textFrame->SetHeight(textHeight);
    title->SetPosition({inset, y + gap});
    date->SetPosition({inset, title->Y() + title->TextHeight()});
    const float top = date->Y() + date->TextHeight() + gap;
    contents->SetPosition({inset, top});
    // The text box gets what title and date leave of the frame. With y = 34 and top = 90 it is 34
    // + 240 - 90 - 8 = 176 high.
    contents->Init(text, std::int32_t(width - 2 * inset), std::int32_t(y + textHeight - top - gap), font);
    y += textHeight;
    if (!buttons.empty()) {
        engine::Row(gap, {buttons.begin(), buttons.end()}).PlaceAt({0, y + gap});
        y += gap + buttonSize.y;
    }
    height = y;
    ParentLayout();
}

// Knows two actions; a button with another one does nothing.
void NewsPanel::ButtonClicked(const NewsButton& button)
{
    if (button.Action == "openChangeLog")
        return ShowChangeLog();
    if (button.Action != "openURL")
        return;
    // The address is copied, since the answer comes later, and it opens only if the player agrees.
    const auto answered = [url = button.URL](bool ok) {
        if (ok)
            Game::Instance().OpenURL(url);
    };
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("CHALLENGEDESCRIPTIONPANEL_LINK_WILL_TEXT"_sym, "Link will open a new browser tab"),
        game::Text("OK_TEXT"_sym, "OK"), game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, answered),
        {.overLayer = true});
}

}
