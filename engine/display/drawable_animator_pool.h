#pragma once

#include "engine/display/drawable_animator.h"
#include "engine/foundation/object_pool.h"

namespace engine
{

// A pool of animators that return by themselves when they are done. To share one among all objects of a class:
//
//     class SparkPool : public engine::DrawableAnimatorPool, public base::Singleton<SparkPool> { };
//     const auto spark = SparkPool::Instance().GetNextObject();
class DrawableAnimatorPool : public ObjectPool<DrawableAnimator, DrawableAnimator::Finished>
{
public:
    base::Ref<DrawableAnimator> GetNextObject()
    {
        return ObjectPool::GetNextObject(base::Bind<&DrawableAnimatorPool::ReturnObject>(this));
    }
};

}
