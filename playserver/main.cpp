/*
 * Turns the command line into settings, starts the server, prints its address and waits until it
 * ends. The exit code is 2 for arguments that can't be used and 1 for a failed start.
 */
#include "playserver/parent.h"
#include "playserver/server.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** arguments)
{
    const std::vector<std::string> given(arguments + 1, arguments + count);
    std::string message;
    std::optional<playserver::Settings> settings = playserver::ReadSettings(given, message);
    if (!settings) {
        // A message that begins with the program's name is text that was asked for, not an error,
        // so it goes to standard output with code 0.
        const bool asked = message.starts_with("ostvars-playserver");
        std::fprintf(asked ? stdout : stderr, "%s\n", message.c_str());
        return asked ? 0 : 2;
    }
    if (const char* const token = std::getenv("OSTVARS_TOKEN")) // others can read command lines
        settings->token = token;
    if (settings->parent && !playserver::EndWithParent(settings->parent)) {
        std::fprintf(stderr, "--parent must be the process that started this server\n");
        return 1;
    }
    playserver::Server server(*settings);
    if (!server.Start(message)) {
        std::fprintf(stderr, "%s\n", message.c_str());
        return 1;
    }
    std::printf("%s\n", server.Address().c_str());
    // Output into a pipe is buffered: without this, a program that waits for the address would get
    // nothing while Wait blocks.
    std::fflush(stdout);
    server.Wait();
    return 0;
}
