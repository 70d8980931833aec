#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Moves texts that are higher than their clip slowly up, rests, and moves them back down, and so on until it is
// stopped. Owned by the node that shows the text.
class DescriptionScrollController : public base::Object
{
public:
    void AddText(engine::Drawable& text, float offset); // offset: where it begins
    void Start(float amount, float pixelsPerSecond);
    void Stop();
    void Resume(); // call it when the texts are shown again: it rests while they aren't on the screen
    void Clear(); // also forgets the texts

private:
    void Update(float elapsed);

    struct Text {
        Ref<engine::Drawable> node;
        float offset;
    };
    std::vector<Text> texts;
    float total = 0;
    float speed = 0;
    float position = 0; // 0 … total
    float rested = 0; // seconds
    bool goesDown = true;
};

}
