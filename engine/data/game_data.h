#pragma once

#include "base/singleton.h"
#include "engine/data/forward.h"
#include "engine/names.h"
#include "engine/network/forward.h"

namespace engine
{

// Loads the definitions, from the disk where the server agrees.
class GameData : public base::Object, public base::Singleton<GameData>
{
public:
    GameDataSet* CurrentDataSet = nullptr;
    bool UseIndividualChecksums = false; // set by the play server's answer
    bool CheckingChecksum() const;
    // After an error loaded isn't called.
    void LoadServerData(Callback<void()> loaded, bool hasDefsLoadedAlready,
        Dictionary<std::string, std::string> parameters = {},
        Callback<void(const WebRequestProgressInfo&)> progress = {});
};

}
