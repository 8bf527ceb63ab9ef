#pragma once
// A 4 x 4 matrix of fixed-point numbers. No match logic depends on it, and some of it passes through floats.

#include "math/floats.h"
#include "math/rotations.h"

struct XMatrix4x4 {
    // mRC is row R, column C
    XNumber m00, m10, m20, m30, m01, m11, m21, m31, m02, m12, m22, m32, m03, m13, m23, m33;

    static constexpr XMatrix4x4 zero() { return {}; }
    static constexpr XMatrix4x4 identity() { return scale(XVector3::one); }
    /// With the offset in the bottom row: points are rows and stand on the left.
    static constexpr XMatrix4x4 transform(XVector3 offset) {
        XMatrix4x4 matrix = identity();
        matrix.m30 = offset.x;
        matrix.m31 = offset.y;
        matrix.m32 = offset.z;
        return matrix;
    }
    static XMatrix4x4 rotate(XQuaternion q);
    static constexpr XMatrix4x4 scale(XVector3 s) {
        XMatrix4x4 matrix;
        matrix.m00 = s.x;
        matrix.m11 = s.y;
        matrix.m22 = s.z;
        matrix.m33 = 1;
        return matrix;
    }

    /// By the order of declaration, 0..15: column after column. Throws std::out_of_range.
    XNumber& operator[](int index);
    XNumber operator[](int index) const { return const_cast<XMatrix4x4&>(*this)[index]; }
    XNumber& operator()(int row, int column) { return (*this)[row + column * 4]; }
    XNumber operator()(int row, int column) const { return (*this)[row + column * 4]; }
    XVector4 GetColumn(int i) const { return line(4 * i, 1); }
    XVector4 GetRow(int i) const { return line(i, 4); }
    void SetColumn(int i, XVector4 v) { setLine(4 * i, 1, v); }
    void SetRow(int i, XVector4 v) { setLine(i, 4, v); }
    constexpr bool operator==(const XMatrix4x4&) const = default;

    /// In fixed point, without exchanging rows: a 0 on the diagonal on the way makes it meaningless.
    XMatrix4x4 getInverse() const;
    // Its steps: the matrix with the identity on its right, the elimination, and what then stands on the right.
    using Expanded = std::array<std::array<XNumber, 8>, 4>;
    Expanded getExpandMatrix() const;
    static void calculateExpandMatrix(Expanded& rows);
    static XMatrix4x4 getNewMatrix(const Expanded& rows);

    // Through floats, so other machines may get other bits.
    explicit XMatrix4x4(const mat4& matrix);
    explicit operator mat4() const;
    constexpr XMatrix4x4() = default;
    /// Of a matrix without an inverse it is zero.
    XMatrix4x4 inverse() const;
    XVector3 MultiplyPoint(XVector3 point) const;        // with the division by the fourth component
    XVector3 MultiplyPoint3x4(XVector3 point) const;
    XVector3 MultiplyVector(XVector3 direction) const;
    static XMatrix4x4 TRS(XVector3 position, quat rotation, XVector3 scale);
    void SetTRS(XVector3 position, XQuaternion rotation, XVector3 scale) {
        *this = TRS(position, toFloat(rotation), scale);
    }

  private:
    XVector4 line(int first, int step) const;
    void setLine(int first, int step, XVector4 v);
};
