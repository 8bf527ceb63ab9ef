/*
 * Builds rotations, reads and writes rows and columns, inverts, and moves points by a 4 x 4
 * matrix. Element access goes through operator[], whose column-after-column numbering the row and
 * column helpers rely on. There are two inversions: getInverse stays in fixed point from start to
 * end, while inverse works in floats and exchanges rows. The multiplications and TRS also convert
 * to float types and cut the result back to fixed point.
 */
#include "math/matrix.h"

#include <stdexcept>

// Expects a quaternion of length 1 and is laid out for a column vector on the right. A quarter
// turn about z has w = z = 724 raw: zz and wz round to 512, so m00 is 0 and m10 is 1, taking x to
// y.
XMatrix4x4 XMatrix4x4::rotate(XQuaternion q) {
    const XNumber xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z, xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
    const XNumber wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
    XMatrix4x4 matrix;
    matrix.SetRow(0, {1 - (yy + zz) * 2, (xy - wz) * 2, (xz + wy) * 2, 0});
    matrix.SetRow(1, {(xy + wz) * 2, 1 - (xx + zz) * 2, (yz - wx) * 2, 0});
    matrix.SetRow(2, {(xz - wy) * 2, (yz + wx) * 2, 1 - (xx + yy) * 2, 0});
    matrix.m33 = 1;
    return matrix;
}

XNumber& XMatrix4x4::operator[](int index) {
    // Index is row + 4 * column, so (1, 2) is 9, which is m12. The table must keep this order.
    static constexpr XNumber XMatrix4x4::*elements[] = {
        &XMatrix4x4::m00, &XMatrix4x4::m10, &XMatrix4x4::m20, &XMatrix4x4::m30,
        &XMatrix4x4::m01, &XMatrix4x4::m11, &XMatrix4x4::m21, &XMatrix4x4::m31,
        &XMatrix4x4::m02, &XMatrix4x4::m12, &XMatrix4x4::m22, &XMatrix4x4::m32,
        &XMatrix4x4::m03, &XMatrix4x4::m13, &XMatrix4x4::m23, &XMatrix4x4::m33};
    if (index < 0 || index > 15) throw std::out_of_range("Invalid matrix index!");
    return this->*elements[index];
}

XVector4 XMatrix4x4::line(int first, int step) const {
    const XMatrix4x4& m = *this;
    // Row 2 starts at 2 with step 4: elements 2, 6, 10, 14.
    return {m[first], m[first + step], m[first + 2 * step], m[first + 3 * step]};
}
void XMatrix4x4::setLine(int first, int step, XVector4 v) {
    for (int i = 0; i < 4; ++i) (*this)[first + i * step] = v[i];
}

XMatrix4x4 XMatrix4x4::getInverse() const {
    Expanded rows = getExpandMatrix();
    calculateExpandMatrix(rows);
    return getNewMatrix(rows);
}
XMatrix4x4::Expanded XMatrix4x4::getExpandMatrix() const {
    Expanded rows;
    for (int i = 0; i < 4; ++i) {
        for (int j = 0; j < 4; ++j) rows[i][j] = (*this)(i, j);
        rows[i][i + 4] = 1;
    }
    return rows;
}
void XMatrix4x4::calculateExpandMatrix(Expanded& rows) {
    for (int i = 0; i < 4; ++i) {
        // A copy, since the loop below overwrites the diagonal element while dividing by it.
        const XNumber pivot = rows[i][i];
        for (XNumber& element : rows[i]) element /= pivot;
        for (int r = 0; r < 4; ++r) {
            // Taken before the subtraction turns this element to 0; the later columns still need
            // it.
            const XNumber factor = rows[r][i];
            for (int j = 0; j < 8 && r != i; ++j) rows[r][j] -= rows[i][j] * factor;
        }
    }
}
XMatrix4x4 XMatrix4x4::getNewMatrix(const Expanded& rows) {
    XMatrix4x4 matrix;
    for (int i = 0; i < 4; ++i) matrix.SetRow(i, {rows[i][4], rows[i][5], rows[i][6], rows[i][7]});
    return matrix;
}

XMatrix4x4::XMatrix4x4(const mat4& matrix) {
    const vec4 columns[] = {matrix.x, matrix.y, matrix.z, matrix.w};
    for (int i = 0; i < 4; ++i) {
        const vec4 c = columns[i];
        SetColumn(i, {XNumber(c.x), XNumber(c.y), XNumber(c.z), XNumber(c.w)});
    }
}
XMatrix4x4::operator mat4() const {
    return {toFloat(GetColumn(0)), toFloat(GetColumn(1)), toFloat(GetColumn(2)), toFloat(GetColumn(3))};
}

XMatrix4x4 XMatrix4x4::inverse() const {
    float rows[4][8] = {};
    for (int i = 0; i < 4; ++i) {
        for (int j = 0; j < 4; ++j) rows[i][j] = toFloat((*this)(i, j));
        rows[i][i + 4] = 1;
    }
    for (int i = 0; i < 4; ++i) {
        int best = i;
        // The largest element left in the column becomes the pivot, which keeps float errors
        // small.
        for (int r = i; r < 4; ++r) if (std::abs(rows[r][i]) > std::abs(rows[best][i])) best = r;
        // Only an exact 0 counts as having no inverse; a tiny remainder from rounding goes on.
        if (rows[best][i] == 0) return zero();
        std::swap(rows[i], rows[best]);
        // From the right, so that the pivot itself is divided last; the loop below spares its
        // factor the same way.
        for (int j = 7; j >= i; --j) rows[i][j] /= rows[i][i];
        for (int r = 0; r < 4; ++r)
            for (int j = 7; j >= i && r != i; --j) rows[r][j] -= rows[i][j] * rows[r][i];
    }
    XMatrix4x4 result;
    for (int i = 0; i < 4; ++i)
        for (int j = 0; j < 4; ++j) result(i, j) = XNumber(rows[i][j + 4]);
    return result;
}

XVector3 XMatrix4x4::MultiplyPoint(XVector3 point) const {
    const vec3 p = toFloat(point);
    const vec4 moved = mat4(*this) * vec4{p.x, p.y, p.z, 1};
    return toFixed(moved.xyz() / moved.w);
}
XVector3 XMatrix4x4::MultiplyPoint3x4(XVector3 point) const { return toFixed(mat4(*this).point(toFloat(point))); }
XVector3 XMatrix4x4::MultiplyVector(XVector3 v) const { return toFixed(mat4(*this).direction(toFloat(v))); }
XMatrix4x4 XMatrix4x4::TRS(XVector3 position, quat rotation, XVector3 scale) {
    // The rotation is rebuilt from its Euler angles, not used as given.
    return XMatrix4x4(mat4::place(toFloat(position), quat::euler(rotation.euler()), toFloat(scale)));
}
