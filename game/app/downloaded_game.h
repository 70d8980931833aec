#pragma once

#include "game/names.h"

namespace game
{

// The game that the launcher fetches and starts, unpacked in a folder. Its program only starts if "Pellmora.exe.sig"
// beside it is a signature by the key that is packaged with the launcher, "game_signer.txt". tools/release makes both.
class DownloadedGame : public base::Object
{
public:
    explicit DownloadedGame(std::string folder); // with a slash at its end

    std::int32_t Version() const; // 0: there is none, or nobody knows
    // On a worker, over what is there. `done` hears whether all of the zip archive was written.
    void Unpack(std::string archive, std::int32_t version, Callback<void(bool)> done);

    // This process becomes the game when its frame has ended. False if there is no program, or none that was signed.
    bool BeginAs(std::int32_t userID, std::string_view hash) const;

private:
    const std::string folder;
};

}
