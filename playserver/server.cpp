/*
 * Answers HTTP requests on this machine and passes the game's calls to the desk. Start opens the
 * desk and the port, then runs the HTTP server on a thread of its own, whose requests come to
 * Door::Serve; that picks by path between assets, pages, calls and test controls. Pages, calls and
 * tests share the one desk, so it must be open and know its address before the thread starts. Stop
 * ends the server and joins the thread.
 */
#include "playserver/server.h"

#include "base/codec.h"
#include "base/text.h"
#include "platform/files/files.h"
#include "playserver/assets.h"
#include "playserver/desk.h"
#include "playserver/http_server.h"
#include "playserver/pages.h"

#include <thread>

namespace playserver
{

namespace
{

constexpr std::string_view here = "127.0.0.1";
constexpr std::string_view json = "application/json; charset=utf-8";

// Only programs on this machine that mean this server: a web page that was led here by a name of its own is refused.
bool IsLocal(std::string_view host)
{
    // The port is cut off first: "localhost:8600" gives "localhost". Without a colon the whole
    // text is compared, and an empty host is refused.
    const std::string_view name = host.substr(0, host.find(':'));
    return name == here || name == "localhost";
}

// Browsers tell where a request comes from. The game is no web page.
bool IsFromWebPage(const HttpRequest& http)
{
    // A browser sends "none" when the user opened the address directly, which passes; even
    // "same-origin" counts as coming from a web page.
    const std::string_view site = http.Header("sec-fetch-site");
    return !http.Header("origin").empty() || !http.Header("referer").empty() || !(site.empty() || site == "none");
}

}

struct Server::Door {
    // Members are made in the order of their declaration below, so settings must stay ahead of
    // desk: it copies what desk then moves away.
    explicit Door(Settings given)
        : settings(given),
          desk(std::move(given)),
          http([this](const HttpRequest& request) { return Serve(request); })
    {
    }

    HttpAnswer Serve(const HttpRequest& http);
    HttpAnswer ServeCall(const HttpRequest& http);
    HttpAnswer ServeCall(const Request& request, const std::string& method);
    HttpAnswer ServeAsset(std::string_view path);
    HttpAnswer ServeTests(const HttpRequest& http);

    const Settings settings;
    Desk desk;
    std::string address;
    HttpServer http;
    std::thread thread;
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
    // Port 0 in the settings means any free one, so the address has to be made of the port that
    // comes back.
    const std::uint16_t port = door->http.Open(door->settings.port);
    if (port == 0) {
        error = base::Concat("port ", door->settings.port, " of ", here, " can't be opened");
        return false;
    }
    door->address = base::Concat("http://", here, ":", port, "/");
    door->desk.SetAddress(door->address);
    door->thread = std::thread([this] { door->http.Run(); });
    return true;
}

void Server::Stop()
{
    door->http.Stop();
    Wait();
}

void Server::Wait()
{
    // Not joinable before a successful Start or after an earlier join, so Wait, Stop and the
    // destructor may follow one another. Destroying a thread that is still joinable would end the
    // program.
    if (door->thread.joinable())
        door->thread.join();
}

const std::string& Server::Address() const
{
    return door->address;
}

HttpAnswer Server::Door::Serve(const HttpRequest& request)
{
    constexpr std::string_view assets = "/mobile_assets/", pages = "/pages/";
    if (!IsLocal(request.Header("host")))
        return {403};
    // Assets and pages are served ahead of the check for web pages, so that a browser can load
    // them with a referer. Calls and tests must stay behind it.
    if (request.method == "GET" && request.path.starts_with(assets))
        return ServeAsset(std::string_view(request.path).substr(assets.size()));
    if (request.method == "GET" && request.path.starts_with(pages)) {
        std::optional<std::string> page
            = PageText(desk.GetWorld(), std::string_view(request.path).substr(pages.size()));
        return page ? HttpAnswer{200, "text/html; charset=utf-8", std::move(*page)} : HttpAnswer{404};
    }
    if (IsFromWebPage(request))
        return {403};
    if (request.path == "/post.php" && (request.method == "GET" || request.method == "POST"))
        return ServeCall(request);
    if (request.path.starts_with("/__test/") && !settings.testToken.empty())
        return ServeTests(request);
    return {404};
}

HttpAnswer Server::Door::ServeCall(const HttpRequest& http)
{
    Request request;
    if (!request.Read(http.body) || !request.Read(http.query))
        return {400};
    return ServeCall(request, http.method);
}

HttpAnswer Server::Door::ServeCall(const Request& request, const std::string& method)
{
    if (const std::optional<std::string> against = desk.PasswordToCheck(request)) {
        HttpAnswer later;
        // The check runs in two steps. The first works on its own copy of the request and doesn't
        // touch the desk; the function it returns calls ServeCall again with the result. With
        // nothing to compare against, the result is a new digest; otherwise it is the known digest
        // for a right password and an empty one for a wrong password.
        later.work = [this, request, method, against = *against] {
            Request checked = request;
            const std::string password = request.Text("password");
            checked.password = {against,
                against.empty()                           ? base::PasswordDigest(password)
                    : base::IsPassword(password, against) ? against
                                                          : ""};
            return [this, checked = std::move(checked), method] { return ServeCall(checked, method); };
        };
        return later;
    }
    // Taken after the return for passwords above, so that a call which passes here twice uses up
    // one plan and not two.
    const TestControls::Plan plan = desk.tests.Take(request.Text("call"));
    HttpAnswer answer{200, std::string(json)};
    answer.delay = plan.hang ? std::chrono::hours(1) : std::chrono::milliseconds(plan.delay + settings.late);
    const bool unserved = plan.drop || plan.hang;
    if (unserved)
        answer.cut = 0;
    else if (plan.cut)
        answer.cut = static_cast<std::size_t>(*plan.cut);
    std::string outcome = plan.hang ? "left hanging" : plan.drop ? "dropped" : "as a test wanted";
    // The desk isn't asked when a test sets the text or the call is dropped or left hanging, so
    // such a call changes no account.
    if (plan.text)
        answer.body = *plan.text;
    else if (!unserved)
        answer.body = desk.Serve(request, outcome);
    if (!settings.testToken.empty())
        desk.tests.Note(request, method, outcome);
    return answer;
}

HttpAnswer Server::Door::ServeAsset(std::string_view path)
{
    const std::optional<std::string> file = FindAsset(settings.content + "/mobile_assets", path);
    std::optional<std::string> bytes = file ? platform::ReadFile(*file) : std::nullopt;
    // Without a body: a client would take the text of an error page for the file.
    if (!bytes)
        return {404};
    return {200, path.ends_with(".png") ? "image/png" : "application/octet-stream", std::move(*bytes),
        std::chrono::milliseconds(settings.late)};
}

HttpAnswer Server::Door::ServeTests(const HttpRequest& http)
{
    if (!base::SameSecret(http.Header("test-token"), settings.testToken))
        return {404};
    if (http.path == "/__test/log")
        return {200, std::string(json), desk.tests.Log().Write()};
    // The log was answered before this, as it needs no body. Here a body that is no JSON, an
    // unknown path and a refused plan all give 400.
    const std::optional<Json> wanted = Json::Parse(http.body);
    const bool done = wanted
        && (http.path == "/__test/next"        ? desk.tests.Expect(*wanted)
                : http.path == "/__test/clock" ? desk.tests.MoveClock(*wanted)
                                               : false);
    return {done ? 200 : 400};
}

}
