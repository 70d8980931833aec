#include "base/log.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_news_def.h"
#include "game/dialogs/stream/stream_clip_display.h"
#include "game/dialogs/stream/stream_featured_clips_panel.h"
#include "game/dialogs/stream/stream_news_panel.h"
#include "platform/graphics/picture.h"
#include "platform/web/web_request.h"
#include "tests/game/dialogs/dialog_screen.h"

#include <thread>

namespace game
{

namespace
{

// Pictures have 100 x 50 pixels, but for "none".
class StreamPanels : public DialogScreen
{
protected:
    StreamPanels()
    {
        platform::WebRequest::SetScript([](const std::string& url, const std::string&) {
            const platform::Picture picture{100, 50, std::vector<base::Color32>(5000, {255, 0, 0, 255})};
            return platform::WebRequest::Answer{url.ends_with("none") ? 404 : 200, picture.ToPng()};
        });
    }
    ~StreamPanels() override
    {
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }
    static void WaitForPictures()
    {
        for (int i = 0; i < 30; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            Play(0.1f);
        }
    }
};

TEST_F(StreamPanels, ClipsFitTheirPicture)
{
    MakeGraphics({"ContainerBox1", "Stream_PlayButton"});
    const Ref<StreamClipDisplay> clip = New<StreamClipDisplay>();
    root->addChild(clip);
    clip->Layout(208, 0);
    clip->Init("http://web/page", "http://web/none");
    WaitForPictures();
    EXPECT_FALSE(clip->GetAllChildren()[0]->Visible());
    base::Log::TakeWarnings({"no picture from http://web/none: code 404"});
    clip->Init("http://web/page", "http://web/still");
    WaitForPictures();
    EXPECT_TRUE(clip->GetAllChildren()[0]->Visible());
    EXPECT_EQ((Vector2{clip->Width(), clip->Height()}), (Vector2{208, 109}));
    clip->Layout(208, 209);
    EXPECT_EQ(clip->GetAllChildren()[0]->Y(), 50);
}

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

}

}
