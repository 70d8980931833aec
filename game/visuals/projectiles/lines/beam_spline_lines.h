#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class SplinePath;
}

namespace game
{

// A line of copies of a short graphic that plays. Its user moves it in every pass, so copies are only made or returned
// when their number changes, always at its end. With several graphics each copy takes one by chance. Nothing is shown
// until the first has loaded.
class LineOfCopies : public engine::Drawable
{
public:
    virtual void Clear(); // before it goes
    virtual void Update() = 0;

protected:
    LineOfCopies(std::vector<std::int32_t> graphicIDs, float lengthAdjust, bool useFlippedX);
    virtual void Prepare(engine::Drawable&) { } // a new copy
    Ref<engine::Drawable> Take(std::int32_t graphicID);
    float Step(); // from copy to copy; 0: there is nothing to show yet
    void SetLength(float steps); // the last copy is shortened
    void Place(engine::Drawable& copy, Vector2 at, Vector2 direction) const;

    std::vector<Ref<engine::Drawable>> copies;
    const float facing; // −1: mirrored

private:
    void Add();

    const std::vector<std::int32_t> graphicIDs;
    const float lengthAdjust;
    base::Subscriptions listen;
};

// A straight one.
class BeamLine : public LineOfCopies
{
public:
    explicit BeamLine(std::int32_t graphicID, float lengthAdjust = 0, bool useFlippedX = false);
    explicit BeamLine(std::vector<std::int32_t> graphicIDs, float lengthAdjust = 0, bool useFlippedX = false);
    std::optional<std::int32_t> EndcapGraphicId; // of both ends; set it before SetLine
    void SetLine(Vector2); // from its position
    void Update() override;
    void Clear() override;
    void SetFrameByPercentOfSequence(float, std::optional<std::int32_t> sequenceLength = {});

private:
    Vector2 line;
    std::vector<Ref<engine::Drawable>> caps; // the start's, the end's
};

// Along a path.
class SplineLine : public LineOfCopies
{
public:
    explicit SplineLine(std::int32_t graphicID, float lengthAdjust = 0, bool useFlippedX = false);
    explicit SplineLine(std::vector<std::int32_t> graphicIDs, float lengthAdjust = 0, bool useFlippedX = false);
    std::optional<float> OverrideSegementLength; // above 0
    bool StartAtRandomFrame = false;
    bool StartWithYRandomlyFlipped = false;
    void SetPath(engine::SplinePath&); // the whole path; owned by the caller, who keeps it while this is shown
    void SetStartOffsetPercent(float); // 0 to 1
    void SetEndOffsetPercent(float);
    void Update() override; // after points have moved
    void SetFramerate(float targetFPS = 30);
    void SetFrameByPercentOfSequence(float, std::optional<std::int32_t> sequenceLength = {});

private:
    void Prepare(engine::Drawable&) override;

    engine::SplinePath* path = nullptr;
    float start = 0;
    float end = 1;
};

}
