/*
 * Builds, combines, inverts and applies 4 × 4 transforms. Pose places objects, while Perspective
 * and Orthographic map view space to clip space; the matrix product chains them, with the right
 * operand acting first. Point and Direction skip the bottom row and suit matrices from Pose,
 * whereas Project uses all four rows and divides by w. Elements that an initialiser leaves out are
 * zero.
 */
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A 4 × 4 matrix for column vectors. <c>mRC</c> is row R, column C. It is stored in column-major order, as in OpenGL.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct Matrix4
{
    /// <summary>
    /// The declaration order is the memory layout, column after column, so reordering these fields
    /// changes what a reader of the raw floats gets.
    /// </summary>
    public float m00, m10, m20, m30, m01, m11, m21, m31, m02, m12, m22, m32, m03, m13, m23, m33;

    public static Matrix4 Identity => new() { m00 = 1f, m11 = 1f, m22 = 1f, m33 = 1f };

    public readonly Vector3 Translation => new(m03, m13, m23);

    /// <summary>
    /// Scales first, then rotates, then moves, because each rotation column is multiplied by one
    /// component of the scale. The rotation terms assume that q has unit length; any other length
    /// distorts the axes.
    /// </summary>
    public static Matrix4 Pose(Vector3 position, Quaternion q, Vector3 scale)
    {
        float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z, xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z,
              wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
        return new Matrix4
        {
            m00 = (1f - 2f * (yy + zz)) * scale.x, m10 = 2f * (xy + wz) * scale.x, m20 = 2f * (xz - wy) * scale.x,
            m01 = 2f * (xy - wz) * scale.y, m11 = (1f - 2f * (xx + zz)) * scale.y, m21 = 2f * (yz + wx) * scale.y,
            m02 = 2f * (xz + wy) * scale.z, m12 = 2f * (yz - wx) * scale.z, m22 = (1f - 2f * (xx + yy)) * scale.z,
            m03 = position.x, m13 = position.y, m23 = position.z, m33 = 1f,
        };
    }

    /// <summary>Returns an OpenGL projection matrix. The camera looks along -z, and depth ranges from -1 to 1.</summary>
    public static Matrix4 Perspective(float verticalDegrees, float aspect, float near, float far)
    {
        var f = 1f / MathF.Tan(verticalDegrees * Maths.DegToRad / 2f);
        // m32 = -1 makes w equal to -z, the distance in front of the camera. A point at z = -near
        // gets clip z = -near and w = near, hence depth -1; at z = -far both are far, hence 1.
        // Near must differ from far, and aspect must not be zero.
        return new Matrix4 { m00 = f / aspect, m11 = f, m22 = (far + near) / (near - far), m23 = 2f * far * near / (near - far), m32 = -1f };
    }

    /// <summary>
    /// Keeps w at 1, so distance does not change size. Left maps to -1, right to 1, and z = -near
    /// to depth -1. The limits of each pair must differ, or the divisions are by zero.
    /// </summary>
    public static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far) => new()
    {
        m00 = 2f / (right - left), m11 = 2f / (top - bottom), m22 = -2f / (far - near), m33 = 1f,
        m03 = -(right + left) / (right - left), m13 = -(top + bottom) / (top - bottom), m23 = -(far + near) / (far - near),
    };

    public static Matrix4 operator *(in Matrix4 a, in Matrix4 b)
    {
        // Each column of r is a applied to the same column of b, so (a * b) * v equals a * (b *
        // v), apart from rounding.
        Matrix4 r;
        r.m00 = a.m00 * b.m00 + a.m01 * b.m10 + a.m02 * b.m20 + a.m03 * b.m30;
        r.m10 = a.m10 * b.m00 + a.m11 * b.m10 + a.m12 * b.m20 + a.m13 * b.m30;
        r.m20 = a.m20 * b.m00 + a.m21 * b.m10 + a.m22 * b.m20 + a.m23 * b.m30;
        r.m30 = a.m30 * b.m00 + a.m31 * b.m10 + a.m32 * b.m20 + a.m33 * b.m30;
        r.m01 = a.m00 * b.m01 + a.m01 * b.m11 + a.m02 * b.m21 + a.m03 * b.m31;
        r.m11 = a.m10 * b.m01 + a.m11 * b.m11 + a.m12 * b.m21 + a.m13 * b.m31;
        r.m21 = a.m20 * b.m01 + a.m21 * b.m11 + a.m22 * b.m21 + a.m23 * b.m31;
        r.m31 = a.m30 * b.m01 + a.m31 * b.m11 + a.m32 * b.m21 + a.m33 * b.m31;
        r.m02 = a.m00 * b.m02 + a.m01 * b.m12 + a.m02 * b.m22 + a.m03 * b.m32;
        r.m12 = a.m10 * b.m02 + a.m11 * b.m12 + a.m12 * b.m22 + a.m13 * b.m32;
        r.m22 = a.m20 * b.m02 + a.m21 * b.m12 + a.m22 * b.m22 + a.m23 * b.m32;
        r.m32 = a.m30 * b.m02 + a.m31 * b.m12 + a.m32 * b.m22 + a.m33 * b.m32;
        r.m03 = a.m00 * b.m03 + a.m01 * b.m13 + a.m02 * b.m23 + a.m03 * b.m33;
        r.m13 = a.m10 * b.m03 + a.m11 * b.m13 + a.m12 * b.m23 + a.m13 * b.m33;
        r.m23 = a.m20 * b.m03 + a.m21 * b.m13 + a.m22 * b.m23 + a.m23 * b.m33;
        r.m33 = a.m30 * b.m03 + a.m31 * b.m13 + a.m32 * b.m23 + a.m33 * b.m33;
        return r;
    }

    public static Vector4 operator *(in Matrix4 m, Vector4 v) => new(
        m.m00 * v.x + m.m01 * v.y + m.m02 * v.z + m.m03 * v.w, m.m10 * v.x + m.m11 * v.y + m.m12 * v.z + m.m13 * v.w,
        m.m20 * v.x + m.m21 * v.y + m.m22 * v.z + m.m23 * v.w, m.m30 * v.x + m.m31 * v.y + m.m32 * v.z + m.m33 * v.w);

    /// <summary>Transforms a point. The matrix must not contain a projection.</summary>
    public readonly Vector3 Point(Vector3 p) => new(
        m00 * p.x + m01 * p.y + m02 * p.z + m03, m10 * p.x + m11 * p.y + m12 * p.z + m13, m20 * p.x + m21 * p.y + m22 * p.z + m23);

    /// <summary>Whether the matrix mirrors objects, which reverses the winding order of their triangles.</summary>
    public readonly bool IsMirrored => m00 * (m11 * m22 - m12 * m21) - m01 * (m10 * m22 - m12 * m20) + m02 * (m10 * m21 - m11 * m20) < 0f;

    /// <summary>
    /// Leaves out the fourth column, so translation has no effect. Scale still applies, and the
    /// result is not normalised.
    /// </summary>
    public readonly Vector3 Direction(Vector3 d) => new(
        m00 * d.x + m01 * d.y + m02 * d.z, m10 * d.x + m11 * d.y + m12 * d.z, m20 * d.x + m21 * d.y + m22 * d.z);

    /// <summary>Transforms a point with a projection and divides it by w.</summary>
    public readonly Vector3 Project(Vector3 p)
    {
        var v = this * new Vector4(p.x, p.y, p.z, 1f);
        // A w of zero has no finite projection and gives the zero vector. With a matrix from
        // Perspective, w is negative behind the camera, and such points still get a result.
        return v.w == 0f ? default : new Vector3(v.x / v.w, v.y / v.w, v.z / v.w);
    }

    /// <summary>Gets the inverse, or the identity if the matrix is not invertible.</summary>
    public readonly Matrix4 Inverse
    {
        get
        {
            // a to f are the 2 × 2 determinants of the top two rows, and g to l those of the
            // bottom two, both over the column pairs 01, 02, 03, 12, 13, 23. The determinant and
            // the sixteen elements below share them.
            float a = m00 * m11 - m01 * m10, b = m00 * m12 - m02 * m10, c = m00 * m13 - m03 * m10, d = m01 * m12 - m02 * m11,
                  e = m01 * m13 - m03 * m11, f = m02 * m13 - m03 * m12, g = m20 * m31 - m21 * m30, h = m20 * m32 - m22 * m30,
                  i = m20 * m33 - m23 * m30, j = m21 * m32 - m22 * m31, k = m21 * m33 - m23 * m31, l = m22 * m33 - m23 * m32;
            var det = a * l - b * k + c * j + d * i - e * h + f * g;
            // Tests for an exact zero, as a scale of 0 on one axis produces. After this, det is
            // reused for the reciprocal.
            if (det == 0f) return Identity;
            det = 1f / det;
            return new Matrix4
            {
                m00 = (m11 * l - m12 * k + m13 * j) * det, m01 = (-m01 * l + m02 * k - m03 * j) * det,
                m02 = (m31 * f - m32 * e + m33 * d) * det, m03 = (-m21 * f + m22 * e - m23 * d) * det,
                m10 = (-m10 * l + m12 * i - m13 * h) * det, m11 = (m00 * l - m02 * i + m03 * h) * det,
                m12 = (-m30 * f + m32 * c - m33 * b) * det, m13 = (m20 * f - m22 * c + m23 * b) * det,
                m20 = (m10 * k - m11 * i + m13 * g) * det, m21 = (-m00 * k + m01 * i - m03 * g) * det,
                m22 = (m30 * e - m31 * c + m33 * a) * det, m23 = (-m20 * e + m21 * c - m23 * a) * det,
                m30 = (-m10 * j + m11 * h - m12 * g) * det, m31 = (m00 * j - m01 * h + m02 * g) * det,
                m32 = (-m30 * d + m31 * b - m32 * a) * det, m33 = (m20 * d - m21 * b + m22 * a) * det,
            };
        }
    }
}
