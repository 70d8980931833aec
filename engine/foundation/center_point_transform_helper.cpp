/*
 * Attaches a marker object to a named part of a model and estimates the model's radius from the
 * first mesh found in it. CenterPoint generates the marker on first use and returns the same
 * object from then on.
 */
#include "engine/foundation/center_point_transform_helper.h"

#include "platform/graphics/mesh.h"

namespace engine
{

using platform::SceneObject;

SceneObject* FindDeepChild(const SceneObject& parent, std::string_view name)
{
    for (SceneObject* child = parent.FirstChild(); child; child = child->NextSibling())
        if (child->Name() == name)
            return child;
    // This goes down branch by branch: everything below the first child is searched before the
    // children of the second.
    for (SceneObject* child = parent.FirstChild(); child; child = child->NextSibling())
        if (SceneObject* found = FindDeepChild(*child, name))
            return found;
    return nullptr;
}

namespace
{

const platform::Mesh* FirstMesh(const SceneObject& object)
{
    if (object.GetMesh())
        return object.GetMesh();
    for (const SceneObject* child = object.FirstChild(); child; child = child->NextSibling())
        if (const platform::Mesh* mesh = FirstMesh(*child))
            return mesh;
    return nullptr;
}

}

SceneObject& CenterPointTransformHelper::CenterPoint()
{
    if (!centerObject)
        GenerateCenterPoint();
    return *centerObject;
}

void CenterPointTransformHelper::GenerateCenterPoint()
{
    // The marker is made even when the model is gone, because CenterPoint dereferences it in any
    // case.
    if (!centerObject)
        centerObject = base::New<SceneObject>("CenterTarget");
    if (!model)
        return;
    SceneObject* middle = model;
    for (const std::string& name : ObjectNames)
        if (SceneObject* part = FindDeepChild(*model, name))
            middle = part;
    centerObject->SetParent(middle);
    centerObject->SetLocal({}, 0, {1, 1, 1});

    const platform::Mesh* mesh = FirstMesh(*model);
    const base::Vector3 extents = mesh ? mesh->GetBounds().extents : base::Vector3(0.5f, 0.5f, 0.5f);
    // Without a mesh the extents of 0.5 give hypot(0.5, 0.25) * 0.75, about 0.42.
    Radius = std::hypot(extents.x, extents.z / 2) * 0.75f;
}

}
