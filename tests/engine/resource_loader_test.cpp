/*
 * Checks the loading of files over the web, the copies kept on disk, and how the loader notices
 * that a server is gone or back. A scripted server answers each request according to the fixture's
 * flags and notes it in asked, while Receiver notes each callback in its log. Answers arrive
 * through the worker and reach the receiver only when Deliver runs, so tests have to pump it
 * before they look.
 */
#include "engine/network/resource_loader.h"

#include "base/log.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/request_boxes.h"
#include "platform/app/worker.h"
#include "platform/files/files.h"
#include "platform/web/web_request.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>
#include <thread>

using namespace engine;

namespace
{

struct Downloads : testing::Test {
    Downloads()
    {
        LocalFiles::Instance().SetCacheDir(folder.Path());
        EngineSettings::Instance().AssetRoot = "https://assets.test/";
        // The body of a good answer is its URL. The notes in asked keep the part after the last
        // slash, so they show the version asked for but not the host.
        platform::WebRequest::SetScript([this](const std::string& url, const std::string&) {
            asked += url.substr(url.rfind('/') + 1) + " ";
            if (away)
                return platform::WebRequest::Answer{.error = "no connection"};
            if (isBusy)
                return platform::WebRequest::Answer{429};
            if (wantsLogin)
                return platform::WebRequest::Answer{.data = "<html>", .headers = "Content-Type: text/html\r\n"};
            return platform::WebRequest::Answer{url.find("missing") == url.npos ? 200 : 404, url};
        });
    }
    // The script captures this, so it has to go first. The worker is stopped here, while the
    // folder and the receiver still exist, since members are destroyed after this body.
    ~Downloads() override
    {
        platform::WebRequest::SetScript({});
        platform::Worker::Stop();
    }

    struct Receiver : base::Object {
        std::string log;
        void Got(const std::string* bytes, bool fromCache)
        {
            // Null bytes mean that the load failed. The entry is written before the throw, so
            // calls that fail are counted too.
            log += !bytes ? "-" : fromCache ? "kept " : "new ";
            if (fails)
                throw std::runtime_error("x");
        }
        void ServerBack() { log += "back"; }
        bool fails = false;
    };
    static void WaitUntil(const std::function<bool()>& condition)
    {
        // Gives up after some two seconds without an error, so the checks that follow must notice
        // it.
        for (int i = 0; i < 2000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            platform::Worker::Deliver();
        }
    }
    std::string Load(const std::string& name, int version, bool force = false)
    {
        receiver->log.clear();
        ResourceLoader::Instance().LoadBytesFromURL(
            EngineSettings::Instance().AssetRoot + name, version, base::Bind<&Receiver::Got>(receiver), force);
        // Each outcome writes something, failure included, so an empty log means that no answer
        // has come yet.
        WaitUntil([this] { return !receiver->log.empty(); });
        return receiver->log;
    }
    void Keep(const std::string& name, int version)
    {
        ResourceLoader::Instance().KeepCopy(EngineSettings::Instance().AssetRoot + name, version, "x");
        // The copy isn't there at once, so this waits for the one file whose name ends with the
        // version.
        WaitUntil([&] { return Copies("_v" + std::to_string(version)) == 1; });
    }
    static std::size_t Copies(std::string_view ending = "")
    {
        return platform::ListFiles(LocalFiles::Instance().CacheDir(), ending).size();
    }

    TemporaryFolder folder;
    std::string asked;
    bool away = false;
    bool isBusy = false; // the server
    bool wantsLogin = false; // the network
    base::Ref<Receiver> receiver = base::New<Receiver>();
};

TEST_F(Downloads, KeepTheLastVersionOfEachFileThatLoaded)
{
    EXPECT_EQ(Load("a.png", 1), "new ");
    EXPECT_EQ(Load("a.png", 1), "new ") << "nobody said that it was any good";
    Keep("a.png", 1);
    EXPECT_EQ(Load("a.png", 1), "kept ");
    EXPECT_EQ(Load("a.png", 2), "new ");
    Keep("a.png", 2);
    // The copy of version 2 has replaced that of version 1.
    EXPECT_EQ(Copies(), 1u);
    // Forcing skips the copy, although it has the right version.
    EXPECT_EQ(Load("a.png", 2, true), "new ");
    EngineSettings::Instance().AssetRoot = "https://other.test/";
    EXPECT_EQ(Load("a.png", 2), "kept ") << "the assets have moved, that's all";
    EXPECT_EQ(Load("missing", 1), "-");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    // The two loads answered with "kept " are missing here, as they never reached the server.
    EXPECT_EQ(asked, "a.png?v=1 a.png?v=1 a.png?v=2 a.png?v=2 missing?v=1 ");
}

TEST_F(Downloads, GoOnAfterACallbackThatFails)
{
    struct Boxes : RequestBoxes {
        int shown = 0;
        void ShowDownload(std::string_view, platform::WebRequest&) override { ++shown; }
    };
    const base::Ref<Boxes> boxes = base::New<Boxes>();
    RequestBoxes::Install(boxes);
    // Takes the exceptions thrown by the receiver, so that they don't end the test.
    EnterFrameManager::Instance().OnException = [](std::exception_ptr) { };
    receiver->fails = true;
    for (int i = 0; i < 20; ++i)
        ResourceLoader::Instance().LoadBytesFromURL("https://assets.test/a", i, base::Bind<&Receiver::Got>(receiver));
    // Twenty calls add "new " each, 80 characters in all. Fewer would mean that one failing
    // callback had stopped the rest.
    WaitUntil([this] { return receiver->log.size() == 80; });
    EXPECT_EQ(receiver->log.size(), 80u);
    EXPECT_GT(boxes->shown, 1) << "the box leaves with its file, and others still run";
    EXPECT_LT(boxes->shown, 20);
}

TEST_F(Downloads, TellWhenTheServerIsBack)
{
    ResourceLoader& loader = ResourceLoader::Instance();
    loader.OnServerBack.Add(base::Bind<&Receiver::ServerBack>(receiver));
    away = true;
    EXPECT_EQ(Load("a", 1), "-");
    EXPECT_EQ(Load("b", 1), "-");
    EXPECT_TRUE(loader.ServerIsAway());
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u) << "one line for all files";
    receiver->log.clear();
    // Two frames with the time moved on by 20 make the loader try the server once more, then the
    // answer is delivered.
    const auto pass = [this] {
        EnterFrameManager::Instance().EnterFrame(0, 0);
        EnterFrameManager::Instance().EnterFrame(0, 20);
        platform::Worker::Deliver();
        return receiver->log;
    };
    EXPECT_EQ(pass(), "");
    away = false;
    isBusy = true;
    // A busy answer doesn't count as being back, and neither does a login page in place of the
    // file.
    EXPECT_EQ(pass(), "");
    isBusy = false;
    wantsLogin = true;
    EXPECT_EQ(Load("b", 1), "-");
    receiver->log.clear();
    EXPECT_EQ(pass(), "");
    wantsLogin = false;
    EXPECT_EQ(pass(), "back");
    EXPECT_FALSE(loader.ServerIsAway());
    // Each of the four passes repeats the first request that failed, a, and not b.
    EXPECT_EQ(asked, "a?v=1 b?v=1 a?v=1 a?v=1 b?v=1 a?v=1 a?v=1 ");
}

}
