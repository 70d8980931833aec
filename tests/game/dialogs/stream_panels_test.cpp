/*
 * Checks how the clip and news panels of the stream dialog take their size from pictures that
 * arrive late, and how a gamepad selects and plays clips. A scripted web request stands in for the
 * network. The tests fill a panel from a StreamDef, lay it out, let the pictures arrive with
 * WaitForPictures() and compare positions, often a second time with pictures that are there from
 * the start. Children are addressed by index in several places, so the order in which the panels
 * add them matters here.
 */
#include "base/log.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_news_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/stream/stream_clip_display.h"
#include "game/dialogs/stream/stream_clips_day_display.h"
#include "game/dialogs/stream/stream_clips_tab.h"
#include "game/dialogs/stream/stream_clips_week_panel.h"
#include "game/dialogs/stream/stream_day_clip_panel.h"
#include "game/dialogs/stream/stream_featured_clips_panel.h"
#include "game/dialogs/stream/stream_news_panel.h"
#include "game/dialogs/stream/stream_vote_graphic.h"
#include "platform/app/system.h"
#include "platform/graphics/picture.h"
#include "platform/web/web_request.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

namespace
{

// Pictures have 100 x 50 pixels, but for "none".
class StreamPanels : public DialogScreen
{
protected:
    // Answers web requests from a script: a URL ending in "none" gets code 404, others the red
    // picture, whose 100 x 50 pixels are the 5000 colours.
    StreamPanels()
    {
        platform::WebRequest::SetScript([](const std::string& url, const std::string&) {
            if (url.find("call=getvideourl") != std::string::npos) // has none: the page opens
                return platform::WebRequest::Answer{200, R"({"success": true, "okay": false})"};
            const platform::Picture picture{100, 50, std::vector<base::Color32>(5000, {255, 0, 0, 255})};
            return platform::WebRequest::Answer{url.ends_with("none") ? 404 : 200, picture.ToPng()};
        });
    }
    // The script and the worker are shared by the whole process, so both are stopped here and the
    // next test starts without this one's requests.
    ~StreamPanels() override
    {
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }
    // Alternates between finishing background work and playing frames, 30 times for 3 seconds in
    // all, since loading a picture takes several turns of both.
    static void WaitForPictures()
    {
        for (int i = 0; i < 30; ++i) {
            platform::Worker::Await();
            Play(0.1f);
        }
    }
};

// A bare parent and gamepad owner. Its empty Show() and Layout() leave the parts on it as the test
// laid them out.
struct Page : DialogPanel {
    void Show() override { }
    void Layout(std::int32_t, std::int32_t) override { }
};

// A clip without a picture hides itself and must come back once it is given one that loads.
TEST_F(StreamPanels, ClipsFitTheirPicture)
{
    MakeGraphics({"ContainerBox1", "Stream_PlayButton"});
    const Ref<StreamClipDisplay> clip = New<StreamClipDisplay>();
    root->addChild(clip);
    clip->Layout(208, 0);
    clip->Init("http://web/page", "http://web/none");
    WaitForPictures();
    EXPECT_FALSE(clip->Visible());
    // Names the one warning that the missing picture is expected to leave.
    base::Log::TakeWarnings({"no picture from http://web/none: code 404"});
    clip->Init("http://web/page", "http://web/still");
    WaitForPictures();
    EXPECT_TRUE(clip->Visible());
    EXPECT_EQ((Vector2{clip->Width(), clip->Height()}), (Vector2{208, 109}));
    // The clip needs 109 of the height of 209. The 100 left over are split evenly, so the content
    // starts at 50.
    clip->Layout(208, 209);
    EXPECT_EQ(clip->GetAllChildren()[0]->Y(), 50);
}

// The second post must move down by 58 when the pictures arrive, and by the same 58, neither twice
// nor not at all, when Init() finds them loaded.
TEST_F(StreamPanels, NewsGrowWithTheirPictures)
{
    MakeGraphics({"ContainerBox1", "Stream_PlayButton", "circle_16"});
    const Ref<StreamDef> stream = New<StreamDef>();
    for (const char* const title : {"First", "Second"}) {
        const Ref<StreamNewsDef> post = New<StreamNewsDef>();
        post->Title = title;
        post->Details = "Text";
        post->ImageUrl = "http://web/still";
        stream->News.push_back(post);
    }
    const Ref<StreamNewsPanel> panel = New<StreamNewsPanel>();
    root->addChild(panel);
    panel->Init(*stream);
    panel->Layout(300, 400);
    const engine::Drawable* const second = FindText(*panel, "Second");
    ASSERT_TRUE(second);
    // Measured before any picture is there; both later positions are compared with this one.
    const auto before = second->ScreenY();
    WaitForPictures();
    EXPECT_EQ(FindText(*panel, "Second")->ScreenY() - before, 58);
    panel->Init(*stream); // with pictures that are there at once
    panel->Layout(300, 400);
    Play(0.1f);
    EXPECT_EQ(FindText(*panel, "Second")->ScreenY() - before, 58);
    panel->Clear();
    EXPECT_FALSE(FindText(*panel, "Second"));
}

// Days 2 and 4 have no clip.
TEST_F(StreamPanels, WeeksOfClipsGrowWithTheirPictures)
{
    MakeGraphics({"ContainerBox1", "ContainerBox3", "Stream_PlayButton"});
    const Ref<StreamDef> stream = New<StreamDef>();
    stream->ReadData(*Json::Parse(R"({"weeks": {"1": {"stream_starts_in": 9, "days": {"1": {}}}}})"));
    const Ref<StreamClipsTab> tab = New<StreamClipsTab>();
    root->addChild(tab);
    tab->Init(*stream);
    tab->Layout(670, 300);
    // The second child is the note that stands in for the clips while there are none.
    EXPECT_TRUE(tab->GetAllChildren()[1]->Visible());
    EXPECT_TRUE(tab->GetAllChildren()[1]->Text().starts_with("Check back after "));

    // Four of the six days have a clip, so two weeks should give eight visible days.
    const std::string clip = R"({"clip_url": "http://web/page", "clip_still_url": "http://web/still"})";
    const std::string week = R"({"days": {"1": )" + clip + R"(, "2": {}, "3": )" + clip + R"(, "4": {}, "5": )" + clip
        + R"(, "6": )" + clip + "}}";
    stream->ReadData(*Json::Parse(R"({"weeks": {"2": )" + week + R"(, "3": )" + week + "}}"));
    tab->Init(*stream);
    tab->Layout(670, 300);
    EXPECT_FALSE(tab->GetAllChildren()[1]->Visible());
    WaitForPictures();
    std::vector<StreamClipsWeekPanel*> weeks;
    std::vector<StreamClipsDayDisplay*> days;
    // Collects the week panels and the visible day displays from the whole tree. The function
    // calls itself, hence std::function instead of auto.
    const std::function<void(engine::Drawable&)> collect = [&](engine::Drawable& in) {
        if (auto* const panel = dynamic_cast<StreamClipsWeekPanel*>(&in))
            weeks.push_back(panel);
        if (auto* const day = dynamic_cast<StreamClipsDayDisplay*>(&in); day && day->Visible())
            days.push_back(day);
        for (engine::Drawable* const child : in.GetAllChildren())
            collect(*child);
    };
    collect(*tab);
    ASSERT_EQ(weeks.size(), 2u);
    ASSERT_EQ(days.size(), 8u);
    // The row height depends on the picture, so the checks are written relative to it. Three clips
    // fit in a row: the third stands level with the first, and the fourth, of day 6, starts a
    // second row 10 below.
    const float row = days[0]->Height();
    EXPECT_GT(row, 90);
    EXPECT_EQ(days[2]->Y(), days[0]->Y());
    EXPECT_EQ(days[3]->Position(), (Vector2{days[0]->X(), days[0]->Y() + std::floor(row) + 10}));
    // Two rows and 30 for the gap and the borders. A row of 96.4, for example, is rounded down to
    // 96 and makes a week 222 high, and the weeks then lie 226 apart.
    EXPECT_EQ(weeks[0]->Height(), 2 * std::floor(row) + 30);
    // The distance is taken without its sign, so the test doesn't depend on which week is on top.
    EXPECT_EQ(std::abs(weeks[1]->Y() - weeks[0]->Y()), weeks[0]->Height() + 4);
    tab->Init(*stream); // with pictures that are there at once
    tab->Layout(670, 300);
    Play(0.2f);
    // `weeks` still holds the panels found before the second Init(), so the tab has to go on using
    // them.
    EXPECT_EQ(std::abs(weeks[1]->Y() - weeks[0]->Y()), 2 * std::floor(row) + 34);
    tab->Clear();
}

// Goes through the featured clips, the news and the tab of clips, and tells from the opened URL
// which of them X has played.
TEST_F(StreamPanels, GamepadsReachAndPlayClips)
{
    MakeGraphics({"ContainerBox1", "ContainerBox3", "Stream_PlayButton", "circle_16", "UI_AdventureItemBox_Arrow"});
    const Ref<StreamDef> stream = New<StreamDef>();
    const auto day = [](const std::string& page) {
        return R"({"clip_url": "http://web/)" + page + R"(", "clip_still_url": "http://web/still"})";
    };
    std::string weeks;
    // Days 1 and 3 of each week have the clips "a" and "b", for instance 1a and 1b. Day 2 has none
    // and has to be stepped over.
    for (const std::string week : {"1", "2", "3"})
        weeks += (weeks.empty() ? "\"" : ", \"") + week + R"(": {"days": {"1": )" + day(week + "a")
            + R"(, "2": {}, "3": )" + day(week + "b") + "}}";
    stream->ReadData(*Json::Parse(R"({"weeks": {)" + weeks + "}}"));
    // The two lists belong together by index. The first clip has no picture, so it isn't shown and
    // the second must be the one selected.
    stream->FeaturedClipUrls = {"http://web/unseen", "http://web/featured"};
    stream->FeaturedClipStillUrls = {"http://web/none", "http://web/still"};
    const Ref<StreamNewsDef> post = New<StreamNewsDef>();
    post->Title = "Tea";
    post->ClickUrlIsClip = true;
    post->ImageClickUrl = "http://web/news";
    post->ImageUrl = "http://web/still";
    stream->News.push_back(post);

    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    const Ref<Page> page = New<Page>();
    root->addChild(page);
    gamepad.PushOwner(*page);
    // Leaves one part alone on the page. Callers pass an object from a temporary Ref, so the page
    // has to hold it from then on. The owner is refreshed after the pictures have arrived, because
    // clips become visible, and so selectable, only then.
    const auto show = [&]<class Part>(Part& part) {
        page->RemoveAllChildren();
        page->addChild(&part);
        part.Init(*stream);
        part.Layout(670, 200);
        WaitForPictures();
        gamepad.RefreshOwner();
    };
    // Waits until the last opened URL changes, for at most 500 turns. Two plays in a row must
    // therefore lead to different URLs, or the second would wait in vain and prove nothing.
    const auto played = [&] {
        const std::string before = platform::System::LastOpenedUrl();
        gamepad.ButtonPressed(engine::GamepadButton::X, engine::GamepadButtonMode::Down);
        for (int i = 0; i < 500 && platform::System::LastOpenedUrl() == before; ++i) {
            platform::Worker::Await();
            Play(0.1f);
        }
        return platform::System::LastOpenedUrl();
    };
    show(*New<StreamFeaturedClipsPanel>());
    EXPECT_EQ(played(), "http://web/featured");
    base::Log::TakeWarnings({"no picture from http://web/none: code 404"});
    // Both lists lose their first entry together, so that the remaining clip keeps its picture.
    stream->FeaturedClipUrls.erase(stream->FeaturedClipUrls.begin());
    stream->FeaturedClipStillUrls.erase(stream->FeaturedClipStillUrls.begin());
    stream->ShowAdGraphicID = 1;
    stream->ShowAdURL = "http://web/offer";
    show(*New<StreamFeaturedClipsPanel>());
    gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, {1, 0});
    EXPECT_EQ(played(), "http://web/offer") << "beside a single clip";
    show(*New<StreamNewsPanel>());
    EXPECT_EQ(played(), "http://web/news");
    EXPECT_EQ(engine::DialogManager::Instance().ActiveDialogCount(), 0) << "the page opens instead of an error";

    const Ref<StreamClipsTab> tab = New<StreamClipsTab>();
    show(*tab);
    EXPECT_EQ(played(), "http://web/1a");
    // Right skips the empty day 2, down goes to the same column of the next week, and left goes
    // back to its first clip.
    for (const auto& [stick, clip] : {std::pair(Vector2{1, 0}, "1b"), {{0, -1}, "2b"}, {{-1, 0}, "2a"}}) {
        gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, stick);
        EXPECT_EQ(played(), std::string("http://web/") + clip);
    }
    // Gives the tab time to scroll the selected clip to its middle.
    Play(1);
    const auto* const selected = dynamic_cast<engine::Drawable*>(gamepad.SelectedElement());
    ASSERT_TRUE(selected);
    EXPECT_NEAR(selected->ScreenBounds().Center().y, tab->ScreenBounds().Center().y, 10) << "scrolled there";
    // The gamepad manager outlives the page and must not keep it as an owner.
    gamepad.RemoveOwner(*page);
}

// One panel serves a day without a clip and then a day with one. The note has to give way, and X
// must do nothing while there is no clip.
TEST_F(StreamPanels, ADayShowsItsClipOrWhenThereIsOne)
{
    MakeGraphics({"ContainerBox1", "ContainerBox3", "Stream_PlayButton"});
    const Ref<StreamDef> stream = New<StreamDef>();
    stream->ReadData(*Json::Parse(R"({"weeks": {"1": {"days": {"1": {},
        "2": {"clip_url": "http://web/page", "clip_still_url": "http://web/still"}}}}})"));
    const Ref<StreamDayClipPanel> panel = New<StreamDayClipPanel>();
    root->addChild(panel);
    const auto& days = stream->Weeks.Get(1)->Days;
    panel->Init(*days.Get(1));
    panel->Layout(300, 200);
    const engine::Drawable& note = *panel->GetAllChildren()[1];
    EXPECT_TRUE(note.Visible());
    EXPECT_FALSE(panel->OnGamepadButton(engine::GamepadButton::X, engine::GamepadButtonMode::Up));
    panel->Init(*days.Get(2));
    panel->Layout(300, 200);
    WaitForPictures();
    EXPECT_FALSE(note.Visible());
    // The clip is laid out 280 wide in a panel of 300.
    EXPECT_EQ(panel->GetAllChildren()[3]->Width(), 280);
}

// The picture keeps its 100 x 50 pixels and is centred in 300 x 200: (300 - 100) / 2 = 100 and
// (200 - 50) / 2 = 75. What the first child shows until then is hidden.
TEST_F(StreamPanels, PicturesOfAnswersStandInTheMiddle)
{
    const Ref<StreamVoteGraphic> graphic = New<StreamVoteGraphic>();
    root->addChild(graphic);
    graphic->Init("http://web/still", 0, 1);
    graphic->Layout(300, 200);
    WaitForPictures();
    EXPECT_FALSE(graphic->GetAllChildren()[0]->Visible());
    EXPECT_EQ(graphic->GetAllChildren()[1]->Position(), (Vector2{100, 75}));
}

}

}
