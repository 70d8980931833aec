#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

class ConsoleCountingText;

// A line that tells by how much a kind of damage has changed, stays for five seconds and fades. Changes meanwhile begin
// the time anew. Nothing in the game makes one yet.
class ConsoleDamageMessage : public engine::Drawable
{
public:
    bool Active() const { return holding.Active() || fading.Active(); }
    bool Enabled = true;

protected:
    struct Words {
        std::string rise;
        std::string fall;
    };
    explicit ConsoleDamageMessage(Words words);
    void Tell(Quad from, Quad to);
    virtual void Faded() = 0;

private:
    void Fade();
    void End();

    const Words words;
    const Ref<ConsoleCountingText> text;
    engine::SimpleTimer holding;
    engine::SimpleTween fading;
};

}
