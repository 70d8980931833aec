#pragma once

#include "game/names.h"

namespace game
{

// The questions and answers by which an account is linked with one of Twitch, and streams for drops.
class TwitchLink : public base::Object
{
public:
    bool IsLinked() const;
    bool CanStream() const;
    bool IsStreaming() const;
    Callback<void()> OnChanged;

    void LinkOrUnlink();
    void StartOrStopStream();

private:
    void OpenPage(bool ok);
    void AskForDetails(bool ok);
    void ReadDetails(const Json& answer);
    void OfferRewards();
    void Unlink(bool ok);
    void Unlinked(const Json& answer);
    void StreamAnswered(const Json& answer, bool wasStarted);
};

}
