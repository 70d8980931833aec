#pragma once

#include "platform/graphics/scene_object.h"

namespace engine
{

// The first below it with that name: its own children come before theirs.
platform::SceneObject* FindDeepChild(const platform::SceneObject& parent, std::string_view name);

// The middle of a model that is made of named parts, and about how far it reaches from there.
// Whoever needs the middle keeps one.
class CenterPointTransformHelper : public base::Object
{
public:
    explicit CenterPointTransformHelper(platform::SceneObject& model) : model(&model) { }

    std::vector<std::string> ObjectNames{"Pelvis", "Spine", "Hips"}; // the last one found is the middle
    float Radius = 0.5f;

    platform::SceneObject& CenterPoint();
    void GenerateCenterPoint(); // again, when the model has changed

private:
    base::Weak<platform::SceneObject> model;
    base::Ref<platform::SceneObject> centerObject;
};

}
