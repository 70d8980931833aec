/*
 * Builds, multiplies and inverts matrices that keep the translation in their last column.
 * FromTransform writes out directly what Translation * RotationZ * Scaling would give, and Inverse
 * undoes such affine matrices, with the help of Apply.
 */
#include "base/matrix.h"

namespace base
{

Matrix Matrix::Translation(Vector3 by)
{
    return {{{1, 0, 0, by.x}, {0, 1, 0, by.y}, {0, 0, 1, by.z}, {0, 0, 0, 1}}};
}

Matrix Matrix::Scaling(Vector3 by)
{
    return {{{by.x, 0, 0, 0}, {0, by.y, 0, 0}, {0, 0, by.z, 0}, {0, 0, 0, 1}}};
}

// Positive angles turn x towards y: a quarter turn takes (1, 0, 0) to about (0, 1, 0).
Matrix Matrix::RotationZ(float radians)
{
    const float c = std::cos(radians), s = std::sin(radians);
    return {{{c, -s, 0, 0}, {s, c, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};
}

Matrix Matrix::FromTransform(Vector3 position, float radians, Vector3 scale)
{
    const float c = radians == 0 ? 1 : std::cos(radians), s = radians == 0 ? 0 : std::sin(radians);
    return {{{c * scale.x, -s * scale.y, 0, position.x}, {s * scale.x, c * scale.y, 0, position.y},
        {0, 0, scale.z, position.z}, {0, 0, 0, 1}}};
}

Matrix Matrix::operator*(const Matrix& o) const
{
    Matrix result;
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column)
            result.m[row][column] = m[row][0] * o.m[0][column] + m[row][1] * o.m[1][column] + m[row][2] * o.m[2][column]
                + m[row][3] * o.m[3][column];
    return result;
}

Matrix Matrix::Inverse() const
{
    // Inverts the 3 × 3 part by its cofactors, then transforms the translation with it.
    const auto& a = m;
    const float c00 = a[1][1] * a[2][2] - a[1][2] * a[2][1];
    const float c01 = a[1][2] * a[2][0] - a[1][0] * a[2][2];
    const float c02 = a[1][0] * a[2][1] - a[1][1] * a[2][0];
    const float determinant = a[0][0] * c00 + a[0][1] * c01 + a[0][2] * c02;
    // Besides 0, this catches NaN and infinity, which would otherwise spread through the whole
    // result.
    if (determinant == 0 || !std::isfinite(determinant))
        return {{{0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}}};
    const float f = 1 / determinant;
    Matrix r{{{c00 * f, (a[0][2] * a[2][1] - a[0][1] * a[2][2]) * f, (a[0][1] * a[1][2] - a[0][2] * a[1][1]) * f, 0},
        {c01 * f, (a[0][0] * a[2][2] - a[0][2] * a[2][0]) * f, (a[0][2] * a[1][0] - a[0][0] * a[1][2]) * f, 0},
        {c02 * f, (a[0][1] * a[2][0] - a[0][0] * a[2][1]) * f, (a[0][0] * a[1][1] - a[0][1] * a[1][0]) * f, 0},
        {0, 0, 0, 1}}};
    // The last column of r is still 0, so Apply uses only the inverted 3 × 3 part. With a scale of
    // 2 and a translation of 6 along x, back.x is 3 and the inverse takes x to 0.5 * x - 3: 10
    // becomes 2, and 2 * 2 + 6 is 10 again.
    const Vector3 back = r.Apply({a[0][3], a[1][3], a[2][3]});
    r.m[0][3] = -back.x;
    r.m[1][3] = -back.y;
    r.m[2][3] = -back.z;
    return r;
}

}
