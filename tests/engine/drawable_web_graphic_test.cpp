/*
 * Tests a drawable that shows a picture fetched by address, with a script in place of the server.
 * The script notes each name it is asked for, and Wait delivers the worker's results until enough
 * callbacks have left a '+' or '-' in the news. The single test leads its nodes through sharing,
 * replacement, expiry and failure, so each step starts from the state the one before has left.
 */
#include "engine/display/drawable_web_graphic.h"

#include "base/log.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"
#include "tests/engine/display_scene.h"

#include <thread>

namespace engine
{

using base::New;

namespace
{

// The server has a red picture, "red", of 40 x 20 pixels, a green one, "green", that is slow, and a tiny one, "tiny".
class WebGraphics : public DisplayScene
{
protected:
    WebGraphics()
    {
        platform::WebRequest::SetScript([this](const std::string& url, const std::string&) {
            const std::string name = url.substr(url.rfind('/') + 1);
            asked += name + " ";
            const int width = name == "tiny" ? 8 : 40, height = name == "tiny" ? 8 : 20;
            const base::Color32 color = name == "green" ? base::Color32{0, 255, 0, 255} : base::Color32{255, 0, 0, 255};
            const platform::Picture picture{
                width, height, std::vector<base::Color32>(std::size_t(width) * std::size_t(height), color)};
            return platform::WebRequest::Answer{name == "none" ? 404 : 200, picture.ToPng()};
        });
    }
    ~WebGraphics() override
    {
        // The script holds a pointer to this fixture, so it has to go before the members do.
        platform::WebRequest::SetScript({});
        platform::WebRequest::Stop();
        platform::Worker::Stop();
    }

    struct News : base::Object {
        std::string text;
        base::Callback<void(bool)> Note()
        {
            return base::Bind(this, [this](bool shown) { text += shown ? '+' : '-'; });
        }
    };
    std::string Wait(std::size_t answers)
    {
        // Gives up after 2000 rounds of at least a millisecond, so an answer that stays out gives
        // a short text and not a hang.
        for (int i = 0; i < 2000 && news->text.size() < answers; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            platform::Worker::Deliver();
        }
        return std::exchange(news->text, {});
    }

    base::Ref<News> news = New<News>();
    std::string asked;
};

}

TEST_F(WebGraphics, ShowWhatTheyWereAskedForLast)
{
    const auto node = New<DrawableWebGraphic>(""), other = New<DrawableWebGraphic>();
    root->addChild(node);
    node->LoadFromURL("http://web/red", news->Note(), 60);
    other->LoadFromURL("http://web/red", news->Note(), 60);
    EXPECT_EQ(Wait(2), "++");
    EXPECT_EQ(node->GetBounds(), (base::Rect{0, 0, 40, 20}));
    EXPECT_EQ(At(Draw(), 5, 5), "FF0000");
    EXPECT_EQ(At(Draw(), 45, 5), "000000");

    node->LoadFromURL("http://web/green", news->Note());
    EXPECT_EQ(At(Draw(), 5, 5), "000000"); // no longer the one before
    node->LoadFromURL("http://web/red", news->Note()); // known, so it is there first
    // The '+' is red, from what is kept. The '-' is green, which still gets its one answer
    // although the node has moved on.
    EXPECT_EQ(Wait(2), "+-");
    EXPECT_EQ(At(Draw(), 5, 5), "FF0000");
    // Two nodes wanted red at the same time, yet the server was asked for it once.
    EXPECT_EQ(asked, "red green ");

    // After its time an address is asked anew. Its picture stays with those that show it.
    const base::Weak<platform::Texture> picture = node->Sprite().MaterialParams().Texture.Get();
    Pass(0);
    RunPass({0, 61});
    node->SetTint(green);
    node->SetAdditive(true);
    // Red times a green tint is black in each channel.
    EXPECT_EQ(At(Draw(), 5, 5), "000000");
    node->SetTint(base::Color::White);
    EXPECT_EQ(At(Draw(), 5, 5), "FF0000");
    node->SetAdditive(false);
    // This node lets go, so the other one alone keeps the old picture until it takes the new one.
    other->LoadFromURL("");
    ASSERT_TRUE(picture);
    node->LoadFromURL("http://web/red", news->Note());
    EXPECT_EQ(Wait(1), "+");
    EXPECT_EQ(asked, "red green red ");
    other->LoadFromURL("http://web/red", news->Note());
    EXPECT_EQ(Wait(1), "+");
    base::Object::Sweep();
    EXPECT_FALSE(picture);

    // Red comes back before each address, so black proves that a failed load also takes the
    // earlier picture away.
    for (const char* url : {"http://web/tiny", "http://web/none", "/dev/zero", ""}) {
        node->LoadFromURL("http://web/red", news->Note());
        EXPECT_EQ(Wait(1), "+");
        node->LoadFromURL(url, news->Note());
        EXPECT_EQ(Wait(1), "-") << url;
        EXPECT_EQ(At(Draw(), 5, 5), "000000") << url;
    }
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

}
