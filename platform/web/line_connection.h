#pragma once

#include "base/object.h"

#include <memory>

namespace platform
{

// A connection to a server that talks in lines of text. A thread of its own connects, writes and reads; all methods
// return at once.
class LineConnection : public base::Object
{
public:
    // "tls://server:port", or "tcp://server:port" without encryption.
    explicit LineConnection(std::string_view address);
    ~LineConnection() override; // closes it

    void Write(std::string_view line); // waits for the connection
    std::vector<std::string> TakeLines(); // lines that came since the last call, without their ends
    std::optional<std::string> Failure() const; // why it has ended; nothing while it lives

private:
    struct Line;

    static void Carry(Line& line);

    std::shared_ptr<Line> line;
};

}
