#include "engine/network/resource_loader.h"

#include "base/log.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/local_files.h"
#include "engine/foundation/engine_settings.h"
#include "platform/app/worker.h"
#include "platform/web/web_request.h"
#include "tests/support/temporary_folder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

struct Downloads : testing::Test {
    Downloads()
    {
        LocalFiles::Instance().SetCacheDir(folder.Path());
        EngineSettings::Instance().AssetRoot = "https://assets.test/";
        platform::WebRequest::SetScript([this](const std::string& url, const std::string&) {
            asked += url.substr(url.rfind('/') + 1) + " ";
            return platform::WebRequest::Answer{url.find("missing") == url.npos ? 200 : 404, url};
        });
    }
    ~Downloads() override { platform::WebRequest::SetScript({}); }

    struct Receiver : base::Object {
        std::string log;
        void Got(const std::string* bytes, bool fromCache)
        {
            log += !bytes ? "-" : fromCache ? "kept " : "new ";
            if (fails)
                throw std::runtime_error("x");
        }
        bool fails = false;
    };
    std::string Load(const std::string& name, int version, bool force = false)
    {
        receiver->log.clear();
        ResourceLoader::Instance().LoadBytesFromURL(
            EngineSettings::Instance().AssetRoot + name, version, base::Bind<&Receiver::Got>(receiver), force);
        platform::Worker::Deliver();
        return receiver->log;
    }
    std::size_t Copies() const
    {
        const std::filesystem::directory_iterator files(LocalFiles::Instance().CacheDir());
        return static_cast<std::size_t>(std::distance(begin(files), end(files)));
    }

    TemporaryFolder folder;
    std::string asked;
    base::Ref<Receiver> receiver = base::New<Receiver>();
};

TEST_F(Downloads, KeepTheLastVersionOfEachFile)
{
    EXPECT_EQ(Load("a.png", 1), "new ");
    EXPECT_EQ(Load("a.png", 1), "kept ");
    EXPECT_EQ(Load("a.png", 2), "new ");
    EXPECT_EQ(Copies(), 1u);
    EXPECT_EQ(Load("a.png", 2, true), "new ");
    EngineSettings::Instance().AssetRoot = "https://other.test/";
    EXPECT_EQ(Load("a.png", 2), "kept ") << "the assets have moved, that's all";
    EXPECT_EQ(Load("missing", 1), "-");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    EXPECT_EQ(asked, "a.png?v=1 a.png?v=2 a.png?v=2 missing?v=1 ");
}

TEST_F(Downloads, GoOnAfterACallbackThatFails)
{
    EnterFrameManager::Instance().OnException = [](std::exception_ptr) {};
    receiver->fails = true;
    ResourceLoader::Instance().LoadBytesFromURL("https://assets.test/a", 1, base::Bind<&Receiver::Got>(receiver));
    EXPECT_EQ(Load("b", 1), "new ");
    platform::Worker::Deliver();
    EXPECT_EQ(receiver->log, "new new ");
}

}
