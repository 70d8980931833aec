#include "game/app/command_line.h"

#include "base/number.h"

namespace game
{

CommandLine::CommandLine(const std::vector<std::string>& arguments)
{
    for (std::size_t i = 1; i + 1 < arguments.size(); ++i) {
        const std::string &name = arguments[i], &value = arguments[i + 1];
        if (name == "--server")
            server = value.ends_with('/') ? value : value + '/';
        else if (name == "--scene")
            scene = value;
        else if (name == "--journey")
            journey = value;
        else if (name == "--pictures")
            pictures = value;
        else if (name == "--shot")
            shot = value;
        else if (name == "--seconds")
            seconds = base::ParseReal(value).value_or(0);
        else
            continue;
        ++i;
    }
}

}
