#pragma once

#include "game/names.h"

namespace game
{

// The game that the launcher fetches and starts, unpacked in a folder. Its list "contents.txt" names its version and
// the digest of each file. Beside it lies a signature by the key that is packaged with the launcher, "game_signer.txt":
// nothing else is unpacked or started. tools/release makes all of them.
class DownloadedGame : public base::Object
{
public:
    enum class Result { Unpacked, Damaged, NotSigned };

    explicit DownloadedGame(std::string folder); // with a slash at its end

    std::int32_t Version() const; // 0: there is none
    bool IsWhole() const; // all files are there, as they were signed
    // A zip archive, on a worker, over what is there. An older game leaves a newer one as it is.
    void Unpack(std::string archive, Callback<void(Result)> done);

    // This process becomes the game when its frame has ended. False if there is no program, or none that was signed.
    bool BeginAs(std::int32_t userID, std::string_view hash) const;

private:
    const std::string folder;
};

}
