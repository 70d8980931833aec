#pragma once

#include "platform/graphics/scene_object.h"

namespace engine
{

// Finds a descendant by name; direct children are checked before deeper ones.
platform::SceneObject* FindDeepChild(const platform::SceneObject& parent, std::string_view name);

// Finds the centre and approximate radius of a model made of named parts.
// Nothing in the game makes one yet.
class CenterPointTransformHelper : public base::Object
{
public:
    explicit CenterPointTransformHelper(platform::SceneObject& model) : model(&model) { }

    std::vector<std::string> ObjectNames{"Pelvis", "Spine", "Hips"}; // the last one found is used
    float Radius = 0.5f;

    platform::SceneObject& CenterPoint();
    void GenerateCenterPoint(); // call it again when the model has changed

private:
    base::Weak<platform::SceneObject> model;
    base::Ref<platform::SceneObject> centerObject;
};

}
