#pragma once

#include "base/singleton.h"
#include "engine/core/simple_timer.h"
#include "engine/data/definitions_cache.h"
#include "engine/data/forward.h"
#include "engine/names.h"
#include "engine/network/forward.h"

namespace engine
{

// Loads the definitions, from the disk where the server agrees.
class GameData : public base::Object, public base::Singleton<GameData>
{
public:
    GameDataSet* CurrentDataSet = nullptr; // what they are read into: the game's, which lives for the whole run
    bool UseIndividualChecksums = false; // set by the play server's answer
    bool CheckingChecksum() const { return checkingChecksum; } // otherwise a download is awaited

    // `loaded` isn't called after an error, which the player has seen, nor when another load begins meanwhile. With
    // hasDefsLoadedAlready the server is asked again until it answers.
    void LoadServerData(Callback<void()> loaded, bool hasDefsLoadedAlready,
        Dictionary<std::string, std::string> parameters = {},
        Callback<void(const WebRequestProgressInfo&)> progress = {});

private:
    struct Load {
        Callback<void()> loaded;
        bool hasDefsLoadedAlready = false;
        Dictionary<std::string, std::string> parameters;
        Callback<void(const WebRequestProgressInfo&)> progress;
    };
    void Request();
    // `text` is what the server sent. It is kept as it came: writing so much data anew would stop the game for half a
    // second.
    void Answered(const Json& answer, std::string text);
    void Confirmed(const Json& answer, std::string text);
    void TablesConfirmed(const Json& answer);
    static void Keep(std::string text);

    Load load;
    std::uint32_t number = 0; // of the load that counts
    DefinitionsCache cache;
    bool checkingChecksum = false;
    SimpleTimer nextTry;
};

}
