#pragma once

#include "engine/names.h"
#include "engine/network/request_boxes.h"

namespace engine
{

class JSONRequestBase;

// Answer.IsNothing() means failed, and the player has seen why. Gone after the call: copy what you keep. After a few
// failures (old client, lost session) it never comes.
using RequestResponse = Callback<void(const Json& answer)>;

// Handles the answers of all calls: follows the server's orders, shows the player what went wrong, and calls back.
class ServerRequestsBase : public base::Object
{
public:
    // While the game loads: a call that failed and that somebody waits for shows its box with a button that sends it
    // again, and calls back only after that.
    bool AllowRetryOnInternetIssues = false;
    static inline std::string FailedToConnectMessage
        = "Unable to contact server. Check your internet connection and try again.";
    static inline std::string UnansweredPurchaseMessage
        = "The server hasn't answered, and may have booked this already. Shall we ask what became of it?";
    static inline std::string AskString = "Ask";
    static inline std::string CancelString = "Not now";
    static inline std::string GameServerUpdatedMessage = "Game server has been updated. Please update your version.";
    static inline std::string InvalidGameInstanceMessage = "Your game instance is no longer valid. There are several "
                                                           "reasons this could have happened. Please completely "
                                                           "close the game and restart it to continue playing.";
    static inline std::string OKString = "Ok";
    static inline std::string RetryingRequestText = "Retrying Request";

    Callback<void()> NextSuccessCallback; // once, before the callback of the next answer that is a success
    Callback<void()> OpenGamePageUrlCallback; // shows the game in the store that it came from
    const std::string& SystemFailMessage() const { return systemFailMessage; } // the last failure, for reports
    bool IsServerClosed() const { return toldClosed; } // as far as the last answers tell; the player knows
    const std::string& ClosedMessage() const { return closedMessage; } // what it said then, maybe until when

    void ParseAndCallBack(JSONRequestBase& request, const RequestResponse& done);

protected:
    virtual void SendInstanceExpiredMessage() { }
    void ShowConnectionBox(const RequestBoxes::Message& box); // unless one is open

    // The call that reads the account. The server takes no other of the session before from then on, while the game
    // may still wait for the answer.
    Weak<JSONRequestBase> nextSession;

private:
    bool IsOfEarlierSession(const JSONRequestBase& request) const;
    bool SwitchPlayServer(JSONRequestBase& request, const Json& answer);
    void Failed(JSONRequestBase& request, const Json& answer, const RequestResponse& done);
    void ShowFailure(std::string_view text, JSONRequestBase& request, const RequestResponse& done);
    void ShowClosed(const std::string& text, const Json& answer, JSONRequestBase& request, const RequestResponse& done);
    void InvalidInstance();
    void ShowOutdated(const std::string& reason);
    void ShowUntilClosed(RequestBoxes::Message box);
    void OfferToAsk(JSONRequestBase& request, const RequestResponse& done);
    bool OffersToSendAgain(const JSONRequestBase& request, const RequestResponse& done) const;
    void OfferToSendAgain(RequestBoxes::Message box, JSONRequestBase& request);
    void SendAgain();
    void AskOrGiveUp();

    std::string systemFailMessage;
    std::string closedMessage;
    std::vector<Ref<JSONRequestBase>> toSendAgain; // after the player has closed the box
    std::vector<std::pair<Ref<JSONRequestBase>, RequestResponse>> unanswered; // calls that pay, with who waits
    bool asks = false; // what became of them
    bool boxOpen = false; // one about the connection or an old client
    bool toldInvalidInstance = false;
    bool toldClosed = false; // that the server is, or newer than the game, since it last did what it was asked for
};

}
