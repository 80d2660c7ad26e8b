namespace Engine;

/// Degrees and directions to quaternions and back. Left-handed: positive yaw turns +z to +x, positive pitch looks down;
/// the order is roll, then pitch, then yaw.
public static class Rotations
{
    public const float Degree = MathF.PI / 180;

    /// Written out: the framework's own reckons with vectors so wide that they are compiled in the middle of a hunt, for 10 ms.
    public static Quaternion Euler(float x, float y, float z)
    {
        const float half = Degree / 2;
        var ((pitch, p), (yaw, h), (roll, r)) = (MathF.SinCos(x * half), MathF.SinCos(y * half), MathF.SinCos(z * half));
        return new(h * pitch * r + yaw * p * roll, yaw * p * r - h * pitch * roll, h * p * roll - yaw * pitch * r, h * p * r + yaw * pitch * roll);
    }
    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);
    public static Quaternion AngleAxis(float degrees, Vector3 axis) => Quaternion.CreateFromAxisAngle(Normal(axis), degrees * Degree);

    /// Angles in [0, 360).
    public static Vector3 ToEuler(Quaternion q)
    {
        var m = Matrix4x4.CreateFromQuaternion(q);
        float level = MathF.Sqrt(m.M31 * m.M31 + m.M33 * m.M33);
        float pitch = MathF.Atan2(-m.M32, level);
        float yaw, roll;
        if (level > .0005f)
        {
            yaw = MathF.Atan2(m.M31, m.M33);
            roll = MathF.Atan2(m.M12, m.M22);
        }
        else                                                  // looking straight up or down, yaw and roll are one
        {
            yaw = MathF.Atan2(-m.M13, m.M11);
            roll = 0;
        }
        return new Vector3(Turn(pitch), Turn(yaw), Turn(roll));

        static float Turn(float radians)
        {
            float degrees = radians / Degree % 360;
            if (degrees < 0) degrees += 360;
            return degrees is >= 359.9999f or < .0001f ? 0 : degrees;
        }
    }

    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// The rotation that turns +z to `forward` and +y as near to `up` as it goes; none for a direction without length.
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        var z = Normal(forward);
        if (z == Vector3.Zero) return Quaternion.Identity;
        var x = Normal(Vector3.Cross(up, z));
        if (x == Vector3.Zero) x = Normal(Vector3.Cross(MathF.Abs(z.Y) > .9f ? Vector3.UnitZ * -MathF.Sign(z.Y) : Vector3.UnitY, z));
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1)));
    }

    /// Zero stays zero.
    public static Vector3 Normal(Vector3 v)
    {
        float length = v.Length();
        return length > 1e-9f ? v / length : Vector3.Zero;
    }
}
