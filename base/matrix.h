#pragma once

#include "base/vector.h"

namespace base
{

// A 4 × 4 matrix. Points are column vectors, so A * B applies B first.
struct Matrix {
    float m[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}; // [row][column]

    static Matrix Translation(Vector3 by);
    static Matrix Scaling(Vector3 by);
    static Matrix RotationZ(float radians);
    // Scales, then rotates around z, then translates.
    static Matrix FromTransform(Vector3 position, float radians, Vector3 scale);

    Matrix operator*(const Matrix& o) const;
    // Only for affine matrices.
    Vector3 Apply(Vector3 point) const
    {
        return {m[0][0] * point.x + m[0][1] * point.y + m[0][2] * point.z + m[0][3],
            m[1][0] * point.x + m[1][1] * point.y + m[1][2] * point.z + m[1][3],
            m[2][0] * point.x + m[2][1] * point.y + m[2][2] * point.z + m[2][3]};
    }
    // All zero if the matrix can't be inverted (a scale of 0).
    Matrix Inverse() const;
    friend bool operator==(const Matrix& a, const Matrix& b) { return std::memcmp(&a, &b, sizeof a) == 0; }
};

}
