/*
 * Plays those sequences of a cinematic that have the wanted type. NextPage fills a page and starts
 * its first line; LineDone steps to the next line or fades the page out, and PageDone then turns
 * to the next page or to Finish. nextLine counts the lines already put on pages, while current is
 * the line being played on this page, so nextLine is normally ahead. An area change or a reset
 * leaves this path through Stop.
 */
#include "game/hud/notices/cinematic_popup.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/game_text.h"
#include "game/hud/notices/cinematic_popup_item.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

constexpr std::size_t mostOnPage = 5;
constexpr std::int32_t lineHeight = 115;
constexpr float roomForLine = 122, gap = 5, fadeTime = 0.4f;

bool IsSpeech(const CinematicSequenceItem& line)
{
    return line.Type == CinematicSequenceItemType::NPC || line.Type == CinematicSequenceItemType::Hero;
}

}

CinematicPopup::CinematicPopup(UIController& ui) : ui(ui), clickRegion(engine::AddBox(*this, {}, Color::Clear))
{
    clickRegion->Events().MouseClick.Add(Bind<&CinematicPopup::Clicked>(this));
}

void CinematicPopup::Show(
    engine::Drawable& parent, CinematicDef& cinematic, Callback<void()> finished, CinematicSequenceType type)
{
    onFinish = std::move(finished);
    sequences.clear();
    for (const Ref<CinematicSequence>& sequence : cinematic.Sequences)
        if (sequence->Type == type && !sequence->SequenceItems.empty())
            sequences.push_back(sequence);
    // Finish also takes down a cinematic that was still running, so replacing it with one that has
    // nothing to play leaves no old page behind.
    if (sequences.empty())
        return Finish();
    showing = true;
    nextLine = 0;
    speeches = 0;
    listen.Clear();
    ActiveCampaignEventDispatcher& events = ui.GameController()->GameInstance().Events();
    listen(events.AreaChanged, Bind<&CinematicPopup::Stop>(this));
    listen(events.AdventureReset, Bind<&CinematicPopup::Stop>(this));
    parent.addChild(this);
    if (engine::IsConsole())
        engine::GamepadManager::Instance().PushOwner(*this);
    NextPage();
}

// --- Pages

void CinematicPopup::NextPage()
{
    // FillPage appends to what the page holds, so the old lines have to go first.
    ClearPage();
    FillPage();
    PlacePage();
    current = 0;
    fade.Stop();
    // The fade of the page before leaves the whole popup at alpha 0.
    SetAlpha(1);
    ShowLine();
}

// The first line is taken whatever its height or ClearDisplay, so that a page is never empty while
// lines are left. With a height of 400 and items 115 high, bottom goes 120, 240, 360; 360 + 122
// exceeds 400, so three lines fit. An action has no height but still counts as a line and adds a
// gap.
void CinematicPopup::FillPage()
{
    const std::vector<Ref<CinematicSequenceItem>>& lines = sequences.front()->SequenceItems;
    float bottom = 0;
    for (const Ref<CinematicPopupItem>& line : page)
        bottom += line->Height() + gap;
    while (nextLine < lines.size() && page.size() < mostOnPage) {
        CinematicSequenceItem& line = *lines[nextLine];
        if (!page.empty() && (line.ClearDisplay || float(height) < bottom + roomForLine))
            break;
        // Speeches are counted from 0, so the first has its portrait on the left and the second on
        // the right. Lines of other types don't change the side.
        const Ref<CinematicPopupItem>& item
            = page.emplace_back(New<CinematicPopupItem>(line, *ui.GameController(), speeches % 2 == 1));
        item->Layout(width, lineHeight);
        bottom += item->Height() + gap;
        speeches += IsSpeech(line);
        ++nextLine;
    }
}

// Lines that nobody has heard yet go to the next page if the room has become too small.
void CinematicPopup::RefillPage()
{
    // The line being played stays. With current 1, four lines on the page and nextLine 6, two are
    // taken back and nextLine becomes 4. They need no removal from the display, since ShowLine
    // adds a line when its turn comes.
    for (; page.size() > current + 1; page.pop_back())
        speeches -= IsSpeech(*sequences.front()->SequenceItems[--nextLine]);
    FillPage();
}

void CinematicPopup::ClearPage()
{
    for (CinematicPopupItem* const line : std::exchange(page, {})) {
        line->Cancel();
        line->RemoveFromParent();
    }
}

// In the middle of the height.
void CinematicPopup::PlacePage()
{
    // Starts at minus one gap because the loop adds a gap for each line: three lines of 115 make
    // 355, and in a height of 400 they begin at 22. A page that is too tall begins at 0.
    float all = -gap;
    for (const Ref<CinematicPopupItem>& line : page)
        all += line->Height() + gap;
    float y = std::max(0.f, std::floor((float(height) - all) / 2));
    for (CinematicPopupItem* const line : page) {
        line->SetPosition({0, y});
        y += line->Height() + gap;
    }
}

void CinematicPopup::ShowLine()
{
    // At index 0 the line lies behind clickRegion, which goes on receiving the clicks.
    addChildAt(page[current], 0);
    PlacePrompt();
    page[current]->Show(Bind<&CinematicPopup::LineDone>(this));
}

void CinematicPopup::LineDone()
{
    // After Finish there are no sequences left, and the code below reads the first one.
    if (!showing)
        return;
    if (++current < page.size())
        return ShowLine();
    if (sequences.size() == 1 && nextLine == sequences.front()->SequenceItems.size())
        engine::GamepadManager::Instance().RemoveOwner(*this); // the battle answers while the last page fades
    FadeOut(Bind<&CinematicPopup::PageDone>(this));
}

void CinematicPopup::PageDone()
{
    // A sequence may need several pages. The next one starts on a new page, with its first
    // portrait on the left again.
    if (nextLine >= sequences.front()->SequenceItems.size()) {
        sequences.erase(sequences.begin());
        nextLine = 0;
        speeches = 0;
    }
    if (sequences.empty())
        Finish();
    else
        NextPage();
}

void CinematicPopup::Clicked()
{
    // The extra Ref keeps the item alive during its own Finish, which can lead back here and clear
    // the page.
    if (current < page.size())
        Ref(page[current])->Finish();
}

bool CinematicPopup::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::B || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

// --- The end

void CinematicPopup::Stop()
{
    listen.Clear();
    ClearPage();
    RemoveFromParent();
    engine::GamepadManager::Instance().RemoveOwner(*this);
    // Until this fade has ended, CinematicShowing stays true and onFinish is held back.
    FadeOut(Bind<&CinematicPopup::Finish>(this)); // the battle goes on a moment later
}

void CinematicPopup::Finish()
{
    showing = false;
    listen.Clear();
    sequences.clear();
    ClearPage();
    RemoveFromParent();
    engine::GamepadManager::Instance().RemoveOwner(*this);
    // Comes last, so that a callback which starts another cinematic finds this one cleared away.
    onFinish.CallOnce();
}

void CinematicPopup::FadeOut(Callback<void()> done)
{
    // Starts from the present alpha, so a Stop in the middle of a page's fade doesn't make it jump
    // back to full.
    fade.Init(Bind<&engine::Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), 0, fadeTime);
    fade.OnFinish = std::move(done);
}

// --- Layout

void CinematicPopup::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    width = toWidth;
    height = toHeight;
    const std::int32_t screenWidth = engine::EngineSettings::Instance().ScreenWidth;
    // Spans the screen's width but leaves the top eighth free. With a width of 760 on a screen of
    // 1000 it starts at x -120; with a height of 800 it covers 100 to 800.
    clickRegion->Sprite().SetAsBox(screenWidth, height * 7 / 8, Color::Clear);
    clickRegion->SetPosition({float(width - screenWidth) / 2, float(height / 8)});
    for (CinematicPopupItem* const line : page)
        line->Layout(width, lineHeight);
    // While a page fades out, current equals page.size() and its lines are left as they are.
    if (current < page.size())
        RefillPage(); // the first scene begins before the screen has its size
    PlacePage();
    PlacePrompt();
}

void CinematicPopup::PlacePrompt()
{
    if (!engine::IsConsole() || current >= page.size())
        return;
    if (!prompt) {
        prompt = New<engine::GamepadBottomContextMenu>("ConsoleContextBG", true);
        prompt->Init(std::vector{engine::ConsoleButtonData(
            engine::GamepadButton::B, base::Concat('$', game::Text("SKIP_TEXT"_sym, "Skip")), "Zhavarr20", 0)});
    }
    addChild(prompt);
    prompt->Layout();
    prompt->SetPosition({float(width) - prompt->Width(), page[current]->Y() + page[current]->GetContextY()});
}

}
