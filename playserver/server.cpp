#include "playserver/server.h"

#include "base/codec.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "playserver/assets.h"
#include "playserver/desk.h"

#include <condition_variable>
#include <httplib.h>
#include <thread>

namespace playserver
{

namespace
{

constexpr const char* here = "127.0.0.1";
constexpr std::size_t mostBody = 32 << 20;

// Only programs on this machine that mean this server: a web page that was led here by a name of its own is refused.
bool IsLocal(const std::string& host)
{
    const std::string_view name = std::string_view(host).substr(0, host.find(':'));
    return name == here || name == "localhost";
}

std::string_view QueryOf(const std::string& target)
{
    const std::size_t mark = target.find('?');
    return mark == std::string::npos ? std::string_view() : std::string_view(target).substr(mark + 1);
}

}

struct Server::Door {
    explicit Door(Settings given) : settings(given), desk(std::move(given)) { }

    void SetUp();
    void ServeCall(const httplib::Request& http, httplib::Response& response, std::string_view body);
    void ServeAsset(const httplib::Request& http, httplib::Response& response, std::string_view path);
    void ServeTests(const httplib::Request& http, httplib::Response& response, const std::string& body);
    void Sleep(std::chrono::milliseconds time);

    const Settings settings;
    Desk desk;
    std::string address;
    httplib::Server http;
    std::thread thread;

    std::mutex lock;
    std::condition_variable stopped;
    bool stopping = false;
};

Server::Server(Settings settings) : door(std::make_unique<Door>(std::move(settings))) { }

Server::~Server()
{
    Stop();
}

bool Server::Start(std::string& error)
{
    if (!door->desk.Open(error))
        return false;
    door->SetUp();
    const int wanted = door->settings.port;
    const int port = wanted ? (door->http.bind_to_port(here, wanted) ? wanted : -1) : door->http.bind_to_any_port(here);
    if (port <= 0) {
        error = base::Concat("port ", wanted, " of ", here, " can't be opened");
        return false;
    }
    door->address = base::Concat("http://", here, ":", port, "/");
    door->desk.SetAddress(door->address);
    door->thread = std::thread([this] { door->http.listen_after_bind(); });
    while (!door->http.is_running())
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return true;
}

void Server::Stop()
{
    {
        const std::scoped_lock held(door->lock);
        door->stopping = true;
    }
    door->stopped.notify_all();
    door->http.stop();
    Wait();
}

void Server::Wait()
{
    if (door->thread.joinable())
        door->thread.join();
}

const std::string& Server::Address() const
{
    return door->address;
}

void Server::Door::SetUp()
{
    // A client keeps several lines open, and a test may leave some hanging: each takes a thread.
    http.new_task_queue = [] { return new httplib::ThreadPool(32); };
    http.set_payload_max_length(mostBody);
    http.set_tcp_nodelay(true);
    http.set_keep_alive_max_count(1000);
    http.set_keep_alive_timeout(2);
    // The library's own choice would let two servers share a port.
    http.set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });

    using Next = httplib::Server::HandlerResponse;
    http.set_pre_routing_handler([this](const httplib::Request& request, httplib::Response& response) {
        constexpr std::string_view assets = "/mobile_assets/";
        if (!IsLocal(request.get_header_value("Host"))) {
            response.status = 403;
            return Next::Handled;
        }
        if (request.method == "GET" && request.path.starts_with(assets)) {
            ServeAsset(request, response, std::string_view(request.path).substr(assets.size()));
            return Next::Handled;
        }
        return Next::Unhandled;
    });
    http.Get("/post\\.php",
        [this](const httplib::Request& request, httplib::Response& response) { ServeCall(request, response, {}); });
    // Read by ourselves: the library's own reader refuses forms above 8 kB.
    const auto withBody = [](auto serve) {
        return
            [serve](const httplib::Request& request, httplib::Response& response, const httplib::ContentReader& read) {
                std::string body;
                const auto take = [&](const char* data, std::size_t count) {
                    body.append(data, count);
                    return body.size() <= mostBody;
                };
                if (!request.is_multipart_form_data() && read(take))
                    serve(request, response, body);
                else
                    response.status = 400;
            };
    };
    http.Post("/post\\.php", withBody([this](const auto& request, auto& response, const std::string& body) {
        ServeCall(request, response, body);
    }));
    if (settings.testToken.empty())
        return;
    http.Get("/__test/log",
        [this](const httplib::Request& request, httplib::Response& response) { ServeTests(request, response, {}); });
    http.Post("/__test/(next|clock)", withBody([this](const auto& request, auto& response, const std::string& body) {
        ServeTests(request, response, body);
    }));
}

void Server::Door::ServeCall(const httplib::Request& http, httplib::Response& response, std::string_view body)
{
    Request request;
    request.Read(body);
    request.Read(QueryOf(http.target));
    const TestControls::Plan plan = desk.tests.Take(request.Text("call"));
    if (plan.delay)
        Sleep(std::chrono::milliseconds(plan.delay));
    if (plan.hang)
        Sleep(std::chrono::hours(1));
    if (plan.drop || plan.hang) {
        desk.tests.Note(request, http.method, plan.drop ? "dropped" : "left hanging");
        response.set_content_provider(
            1, "application/json", [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
        return;
    }
    std::string answer;
    if (plan.text) {
        answer = *plan.text;
        desk.tests.Note(request, http.method, "as a test wanted");
    } else {
        const Json served = desk.Serve(request);
        answer = served.Write();
        if (!settings.testToken.empty())
            desk.tests.Note(request, http.method,
                IsAccepted(served) ? "accepted" : served.Read("failure_reason"_sym, std::string()));
    }
    response.set_content(answer, "application/json; charset=utf-8");
}

void Server::Door::ServeAsset(const httplib::Request&, httplib::Response& response, std::string_view path)
{
    const std::optional<std::string> file = FindAsset(settings.content + "/mobile_assets", path);
    std::optional<std::string> bytes = file ? platform::ReadFile(*file) : std::nullopt;
    // Without a body: a client would take the text of an error page for the file.
    if (bytes)
        response.set_content(*bytes, "application/octet-stream");
    else
        response.status = 404;
}

void Server::Door::ServeTests(const httplib::Request& http, httplib::Response& response, const std::string& body)
{
    if (!base::SameSecret(http.get_header_value("Test-Token"), settings.testToken)) {
        response.status = 404;
        return;
    }
    if (http.path == "/__test/log") {
        response.set_content(desk.tests.Log().Write(), "application/json; charset=utf-8");
        return;
    }
    const std::optional<Json> wanted = Json::Parse(body);
    if (!wanted || !(http.path == "/__test/next" ? desk.tests.Expect(*wanted) : desk.tests.MoveClock(*wanted)))
        response.status = 400;
}

void Server::Door::Sleep(std::chrono::milliseconds time)
{
    std::unique_lock held(lock);
    stopped.wait_for(held, time, [this] { return stopping; });
}

}
